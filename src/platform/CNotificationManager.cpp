/*
 * Feeds the game's notification line from two sources: system texts, which wait in two queues, and
 * sentences from the server's configuration. Panels drive it through UpdateInGameNotification,
 * which first looks for news of castles and the tournament when their period is over, and then
 * shows at most one text if the line is free. Important texts go before ordinary ones, and a
 * configured sentence gets its turn only when both queues are empty. The queues and times live in
 * the one Ticker.
 */
#include "platform/CNotificationManager.h"

#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "features/ZCastleManager.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/tournament/ZTournament.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

namespace CNotificationManager {

namespace {

using engine::Format;
using ZTimeManager::GetServerTimeNow;

// The longest that each queue may grow; beyond it the oldest text is dropped.
constexpr size_t MostImportant = 2, MostOrdinary = 9;
// While one of these panels calls, nothing is looked up or shown, though texts can still be
// queued.
constexpr std::string_view QuietPanels[] = {"PlayPanel", "LoginPanel", "DLCPanel"};

// Times are server milliseconds.
struct Ticker : engine::Singleton<Ticker> {
    // Where the next round of castles goes on. It may lie beyond the list, and is wrapped before
    // use.
    size_t mCastleOwnerIndex = 0;
    // Empty until the first update that finds a server configuration.
    std::optional<int64_t> mNextSystemNotiTime, mNextConfigNotiTime;
    std::deque<std::string> mListImportantSystemNoti, mListSystemNoti;
    int mBusyUntilFrame = 0;
};

// None before the server has sent its configuration.
std::optional<int64_t> DelayTime() {
    const ZServerConfig* config = ZServerConfig::Instance();
    return config ? std::optional<int64_t>(config->InGameNotification().DelayTime) : std::nullopt;
}

// False unless the owner has held the castle for a notable number of hours just now.
bool Praise(const ZCastleOwner& owner) {
    constexpr int Leeway = 180;  // seconds
    const std::shared_ptr<ZCastle::Node> held = owner.NodeData();
    if (!held || !owner.Profile || !owner.NodeInfo() || held->BeginTime <= 0) return false;
    const auto seconds = static_cast<int>((GetServerTimeNow() - held->BeginTime) / 1000);
    const int hours = CDataManager::Instance()->GeneralInfo().Castle.GetDefenseHoursToNoti(seconds, Leeway);
    if (hours <= 0) return false;
    const std::string pattern = CLanguageManager::LoadKey("_cas_notiGoodDefender");
    AddSystemNotification(
        Format(pattern, engine::Plain(owner.Profile->Name()), owner.NodeInfo()->Name(), hours), false);
    return true;
}

// Looks at three owners at most in each round and stops at the first praise. If there are five and
// none earns praise, the first round sees 0, 1, 2 and the next 3, 4, 0.
void LookAtCastles(Ticker& ticker) {
    constexpr size_t OwnersAtOnce = 3;
    const auto& owners = ZCastleManager::Instance()->ListCastleOwner();
    for (size_t seen = 0; seen < std::min(owners.size(), OwnersAtOnce); ++seen, ++ticker.mCastleOwnerIndex) {
        // Checked before each access, as the list may have become shorter since the last round.
        if (ticker.mCastleOwnerIndex >= owners.size()) ticker.mCastleOwnerIndex = 0;
        const auto& owner = owners[ticker.mCastleOwnerIndex];
        if (owner && Praise(*owner)) return;
    }
}

void LookAtTournament() {
    constexpr int64_t Day = 24 * 3600;
    const auto tour = ZTournament::Instance()->General.MainTourInfo;
    if (!tour) return;
    // The tournament's dates are local.
    const int64_t next = ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(tour->NextStateTime);
    const int64_t seconds = (next - GetServerTimeNow()) / 1000;
    // It has begun, and the next overview will tell.
    if (seconds <= 0) return;
    if (tour->State == VORN::ETournamentState::PREPARE) {
        const std::string wait = CGameUtility::ConvertTime(static_cast<int>(seconds), false);
        AddSystemNotification(CLanguageManager::LoadKey("_a1_txtNextRoundWillStartIn", wait), true);
    } else if (tour->State == VORN::ETournamentState::INIT) {
        const engine::Date start = engine::ToDate(tour->NextStateTime);
        // A start within a day reads "08:05", a later one "08:05 3/11", with the day before the
        // month.
        const std::string when = Format(seconds < Day ? "{0:D2}:{1:D2}" : "{0:D2}:{1:D2} {2}/{3}", start.hour,
                                        start.minute, start.day, start.month);
        AddSystemNotification(CLanguageManager::LoadKey("_a1_txtTourWillStartAt", when), true);
    }
}

void _UpdateSystemNotification(Ticker& ticker) {
    constexpr int64_t ShortestPeriod = 30'000, LongestPeriod = 180'000;
    const std::optional<int64_t> delay = DelayTime();
    if (!delay) return;
    // Twice the configured delay, within limits: 10,000 is raised to 30,000, 60,000 gives 120,000,
    // and 100,000 is cut to 180,000.
    const int64_t next = GetServerTimeNow() + std::clamp(2 * *delay, ShortestPeriod, LongestPeriod);
    // The first call only starts the clock, so the first look comes a whole period later.
    if (!ticker.mNextSystemNotiTime) ticker.mNextSystemNotiTime = next;
    if (GetServerTimeNow() <= *ticker.mNextSystemNotiTime) return;
    // Set before looking, so a round that finds nothing also waits for the next period.
    ticker.mNextSystemNotiTime = next;
    LookAtCastles(ticker);
    LookAtTournament();
}

// The line reads as idle for the frames that it takes to set out; the next text must not replace this one.
void Show(Ticker& ticker, std::string text) {
    constexpr int FramesToSetOut = 3;
    // Shown in frame 100, a text keeps the line busy through frame 102; from 103 on the line's own
    // state decides.
    ticker.mBusyUntilFrame = engine::Frame::Count() + FramesToSetOut;
    CUxManager::Instance()->ShowNotification(std::move(text));
}

bool IsBusy(const Ticker& ticker) {
    return engine::Frame::Count() < ticker.mBusyUntilFrame || !CUxManager::Instance()->IsNotitificationIdle();
}

// False when none waits.
bool _ShowSystemNotification(Ticker& ticker) {
    // Ordinary texts wait until no important one is left.
    auto& texts =
        ticker.mListImportantSystemNoti.empty() ? ticker.mListSystemNoti : ticker.mListImportantSystemNoti;
    if (texts.empty()) return false;
    Show(ticker, std::move(texts.front()));
    texts.pop_front();
    return true;
}

void _UpdateConfigNotificationTime(Ticker& ticker) {
    // Half the delay, so 60,000 brings the next sentence after 30 seconds. Without a configuration
    // the old time stays.
    if (const std::optional<int64_t> delay = DelayTime())
        ticker.mNextConfigNotiTime = GetServerTimeNow() + *delay / 2;
}

// Needs the server configuration to be there, which the caller has checked through DelayTime.
void _ShowConfigNotification(Ticker& ticker) {
    const std::optional<std::string> sentence = ZServerConfig::Instance()->GetInGameNotification();
    if (sentence && *sentence != "[#tournament]") Show(ticker, engine::Plain(*sentence));
}

}  // namespace

void AddSystemNotification(std::string content, bool isHighPriority) {
    Ticker& ticker = *Ticker::Instance();
    auto& texts = isHighPriority ? ticker.mListImportantSystemNoti : ticker.mListSystemNoti;
    texts.push_back(std::move(content));
    // Trimmed after adding, so the newest text stays: a third important one pushes out the first.
    if (texts.size() > (isHighPriority ? MostImportant : MostOrdinary)) texts.pop_front();
}

void UpdateInGameNotification(const CUxBase& panel) {
    if (std::ranges::count(QuietPanels, panel.Name) > 0) return;
    Ticker& ticker = *Ticker::Instance();
    _UpdateSystemNotification(ticker);
    // The first call with a configuration only sets the time and shows nothing. Later calls rely
    // on this when they read that time.
    if (!ticker.mNextConfigNotiTime && DelayTime()) return _UpdateConfigNotificationTime(ticker);
    if (IsBusy(ticker) || _ShowSystemNotification(ticker)) return;
    if (!DelayTime() || GetServerTimeNow() < *ticker.mNextConfigNotiTime) return;
    // Moved on before showing, so a turn without a sentence to show is spent too and not tried
    // again in the next update.
    _UpdateConfigNotificationTime(ticker);
    _ShowConfigNotification(ticker);
}

}  // namespace CNotificationManager
