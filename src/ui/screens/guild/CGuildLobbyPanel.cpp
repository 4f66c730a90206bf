/*
 * Shows the guild's sign, notice and points of the day, and runs the activity board with its chat
 * line. Reload fetches the guild and goes on to Refresh, which fetches the past activities if
 * needed and then the members' cards; only after the cards are the rows built. From then on a
 * short timer in OnUpdateUx takes new activities one at a time through RevealNext and Reveal.
 * mIsUpdateOldActivity and mIsUpdateNewActivity keep the two streams apart, and a refused request
 * leads back to Refresh after a longer wait.
 */
#include "ui/screens/guild/CGuildLobbyPanel.h"

#include "core/Fraction.h"
#include "core/Milliseconds.h"
#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "engine/device/Input.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"
#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "features/chat/ZChatManager.h"
#include "model/account/AvatarRows.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/account/CChangeAvatarPopup.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildFeedRows.h"
#include "ui/screens/guild/GuildHall.h"

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

constexpr float RevealSeconds = 0.1f, ScrollSeconds = 0.25f, PatienceSeconds = 10;
constexpr int Marks = 5;  // on the bar of the day

using FoundCards = ZVCardManager::Found<ZUserVCard>;

ZVCardManager& Cards() { return *ZServerManager::Find<ZVCardManager>(); }

// Invalid IDs alone are no refusal: if the response came without an error, asking again is not
// worthwhile. Only a missing response or an error makes the callers try later.
bool AreRefused(const FoundCards& found) {
    return !found.invalidIDs.empty() && (!found.response || found.response->Error > 0);
}

}  // namespace

CGuildLobbyPanel::CGuildLobbyPanel(CGuildPanel& hall, engine::SceneObject* root)
    : GuildTab(hall, root), mBoard(Need<CUxScrollView>("Activities")) {
    OnTap("Info/Notice", [] { ShowPopup("GuildNoticePopup"); });
    OnTap("Info/imgGuildPoint", [] { ShowPopup("GuildPointPopup"); });
    OnTap("Info/Avatar", &CGuildLobbyPanel::OnClickChangeAvatar);
    OnTap("Info/Refresh", &CGuildLobbyPanel::Reload);
    OnTap("Chat/Send", &CGuildLobbyPanel::OnClickChat);
    ZGuildManager::RemindUpdateGuildActivity();
}

void CGuildLobbyPanel::OnVisible() {
    mActivityTimer.SetCountDown(RevealSeconds);
    // What still hangs there is a former guild's.
    if (Me().GuildActitity().ListHistoryActivity().empty()) ClearBoard();
    // Draws what is already known at once; the answers to the requests below draw it again.
    _LoadInfo();
    ZGuildManager::IsNeedUpdateGuild() ? Reload() : Refresh();
}

void CGuildLobbyPanel::_LoadInfo() const {
    const ZGuild& guild = Me().Guild();
    const auto me = guild.MyInfo;
    SetText("Info/Name", engine::Plain(guild.Name()));
    SetText("Info/Member", Format("{0}: {1}/{2}", LoadKey("_g_txtMember"), guild.CountMember(),
                                  GuildHall::Rules().Base.MaxMember));
    RefreshAvatar();
    RefreshNotice();
    _LoadGuildPoint();
    Need("Info/Notice").Show(me && (me->Role == "admin" || me->Role == "senior"));
}

void CGuildLobbyPanel::_LoadGuildPoint() const {
    const ZGuildInfo::BaseInfo& base = GuildHall::Rules().Base;
    // The most that a day can bring if every place in the guild is taken, not only those filled
    // now.
    const int most = base.MaxMember * base.MemberMaxPointPerDay, points = Me().Guild().GuildPointToday;
    SetText("Info/GuildPoint/Point", Format("{0}/{1}", points, most));
    Need<engine::Slider>("Info/GuildPoint/Fill")->SetValue(Fraction(points, most));

    const float width = Need<engine::Rectangle>("Info/GuildPoint/Box")->Size().x;
    const std::vector<int> targets = ZGuildInfo::GetGuildPointTargets();
    for (int mark = 0; mark < Marks; ++mark) {
        const engine::Bound<> place = Need(Format("Info/GuildPoint/Target_{0}", mark));
        place.Show(mark < std::ssize(targets));
        if (mark >= std::ssize(targets)) continue;
        const int target = targets[static_cast<size_t>(mark)];
        // The position counts from the middle of the box. With most at 1000 and a box 400 wide, a
        // target of 250 stands at 400 * (0.25 - 0.5) = -100, and one of 500 at 0.
        engine::Need<engine::Rectangle>(place, "")->SetAnchoredPosition(
            {width * (Fraction(target, most) - 0.5f), 0});
        engine::Need(place, "On").Show(points >= target);
    }
}

void CGuildLobbyPanel::RefreshAvatar() const {
    const ZGuild& guild = Me().Guild();
    ShowPlayerPicture(Need("Info/Avatar"), guild.AvatarInfo().get(), guild.FrameInfo().get());
    // Without MyInfo, or in any role but admin, the picture is shown but cannot be tapped.
    Need<CUxButton>("Info/Avatar")->SetEnable(guild.MyInfo && guild.MyInfo->Role == "admin");
}

void CGuildLobbyPanel::RefreshNotice() const {
    const std::string& notice = Me().Guild().Notice;
    SetText("Info/NoticeBox/Text",
            notice.empty() ? LoadKey("_g_txtNoNotice") : engine::Plain(CGameUtility::ReadSpeech(notice)));
}

void CGuildLobbyPanel::Reload() {
    const auto refused = [this](const Answer& answer) { mHall.OnRefused(answer); };
    GuildHall::Requests().GetGuild(AwaitAnswer(&CGuildLobbyPanel::Refresh, refused));
}

void CGuildLobbyPanel::Refresh() {
    // An empty history is fetched even when no update is pending, since there is nothing to build
    // the board from.
    if (ZGuildManager::IsNeedUpdateGuildActivity() || Me().GuildActitity().ListHistoryActivity().empty()) {
        _OnGuildActivityLoad();
    } else {
        _OnQuerryMembers();
    }
}

void CGuildLobbyPanel::_OnGuildActivityLoad() {
    const int64_t now = ZTimeManager::GetServerTimeNow();
    // Stops OnUpdateUx from revealing entries while the past is on its way; _LoadHistoryActivities
    // or LoadAgainLater lets it go on.
    mIsUpdateNewActivity = false;
    // A card query begun by RevealNext may still be answered. It compares its entry with this
    // pointer, so clearing it makes that answer do nothing.
    mNextGuildActivityInfo = nullptr;
    Me().GuildActitity().ClearNewActivities();
    const auto take = [this](const Answer& answer) {
        if (const engine::Json* past = answer.ProfilePart("ghistoryv2")) {
            mIsUpdateOldActivity = true;
            // Cleared a second time, because entries may have arrived while the request was under
            // way, and the past just loaded would show them twice.
            Me().GuildActitity().ClearNewActivities();
            Me().GuildActitity().LoadJSON(*past);
        }
        _OnQuerryMembers();
    };
    const auto refused = [this] {
        LoadAgainLater();
        _OnQuerryMembers();
    };
    // Three days back, and one minute ahead of this clock, so that an entry stamped slightly later
    // than now still falls within the range.
    GuildHall::Requests().GuildHistoryV2(now - 3 * Milliseconds::Day, now + Milliseconds::Minute,
                                         AwaitAnswer(take, refused));
}

// Sets up the retry: after ten seconds the timer calls RevealNext, which sees the pending update
// and calls Refresh. The last flag is needed because OnUpdateUx does not run the timer without it.
void CGuildLobbyPanel::LoadAgainLater() {
    ZGuildManager::RemindUpdateGuildActivity();
    mActivityTimer.SetCountDown(PatienceSeconds);
    mIsUpdateNewActivity = true;
}

// The rows take names and levels from the cards.
void CGuildLobbyPanel::_OnQuerryMembers() {
    Cards().QueryUserVCards(Me().Guild().GetNewAndOldMemberIDs(),
                            Await<const FoundCards&>([this](const FoundCards& found) {
                                _LoadInfo();
                                // The rows are still built below with the cards that did come; the
                                // retry replaces them later.
                                if (AreRefused(found)) LoadAgainLater();
                                if (mIsUpdateOldActivity) return _LoadHistoryActivities();
                                // Others have spoken while another tab was open.
                                mBoard->Reposition();
                                mBoard->MoveToEnd(ScrollSeconds);
                            }));
}

void CGuildLobbyPanel::ClearBoard() {
    mBoard->RemoveAllItem();
    mListGuildActivity.clear();
    // Otherwise the first row of the new board would be compared with the last of the old one and
    // might get a day break above it.
    mLastGuildActivityInfo = nullptr;
}

void CGuildLobbyPanel::_LoadHistoryActivities() {
    ClearBoard();
    const ZGuildActivity::Activities& past = Me().GuildActitity().ListHistoryActivity();
    // Walked from the back, so that the front entry of the history becomes the lowest row, where
    // MoveToEnd scrolls to.
    for (auto info = past.rbegin(); info != past.rend(); ++info) _LoadActivity(*info);
    mBoard->Reposition();
    mBoard->MoveToEnd(ScrollSeconds);
    mIsUpdateOldActivity = false;
    mIsUpdateNewActivity = true;
}

void CGuildLobbyPanel::_LoadActivity(const std::shared_ptr<ZGuildActivity::ActivityInfo>& info) {
    CPoolerManager* pool = CPoolerManager::Instance();
    const auto last = std::exchange(mLastGuildActivityInfo, info);
    // A break goes between two entries of different days, as between day 12 and day 13. A Day of 0
    // on either side gives none, nor does the first entry of the board.
    if (last && last->Day() > 0 && info->Day() > 0 && last->Day() != info->Day())
        mBoard->AddItem(pool->UseUx("GuildActivityBreak"));
    engine::SceneObject* row = pool->UseUx(CUxGuildActivity::RowFor(*info));
    auto* entry = row ? row->Get<CUxGuildActivity>() : nullptr;
    if (!entry) return;
    entry->SetData(info, true);
    mBoard->AddItem(row);
    mListGuildActivity.emplace_back(entry);
}

void CGuildLobbyPanel::OnUpdateUx(float seconds) {
    // Stands before the early return, so the wait for the next chat line runs on while the board
    // is being fetched.
    if (mChatTimer) mChatTimer->Update(seconds);
    if (mChatTimer && mChatTimer->IsJustDone()) mChatTimer.reset();
    if (!mIsUpdateNewActivity) return;
    mActivityTimer.Update(seconds);
    // Ticks with a reveal due spend their time on that; the others bring the times on the rows up
    // to date.
    mActivityTimer.IsJustDone() ? RevealNext() : _RefreshActivities();
    const bool isInFront = IsActive() && !CUxManager::Instance()->IsPopupOnScene();
    if (isInFront && engine::Input::WentDown(engine::Input::Key::Return)) OnClickChat();
}

void CGuildLobbyPanel::FollowGuild() {
    if (!IsActive()) return;
    _LoadInfo();
    // Nothing is asked while another answer is awaited, while no update is pending, or when the
    // player has no guild.
    if (IsWaiting() || !ZGuildManager::IsNeedUpdateGuild() || Me().Guild()._ID.empty()) return;
    // The answer says nothing of a guild that has not changed.
    ZGuildManager::JustUpdatedGuild();
    // The mark was taken back before asking, so a refusal has to set it again, or the next call
    // would not ask.
    const auto refused = [] { ZGuildManager::RemindUpdateGuild(/*isHighPriority=*/false); };
    GuildHall::Requests().GetGuild(UxWork::Sort(UxWait::Quietly(), nullptr, Own<const Answer&>(refused)));
}

void CGuildLobbyPanel::RevealNext() {
    // Restarted before anything else, because every path below, even one that does nothing, relies
    // on a next tick.
    mActivityTimer.SetCountDown(RevealSeconds);
    if (ZGuildManager::IsNeedUpdateGuildActivity()) {
        // On a hidden tab the update stays pending and is checked again each tenth of a second; no
        // new entry is revealed until it is done.
        if (IsActive()) Refresh();
        return;
    }
    // One entry at a time: the next waits until this one's cards are answered, which keeps the
    // rows in the order of the news.
    if (mNextGuildActivityInfo) return;
    const auto info = mNextGuildActivityInfo = Me().GuildActitity().GetNextNewActivity();
    if (!info) return;
    // Whoever has just joined, or was silent for long, has no card at hand.
    Cards().QueryUserVCards(info->MemberIDs(),
                            AwaitQuietly<const FoundCards&>([this, info](const FoundCards& found) {
                                // The board was loaded anew in the meantime, and this entry is no
                                // longer the one awaited.
                                if (info != mNextGuildActivityInfo) return;
                                if (AreRefused(found)) LoadAgainLater();
                                Reveal();
                            }));
}

void CGuildLobbyPanel::Reveal() {
    // Empties the place first, so that the next tick can take another entry.
    const auto info = std::exchange(mNextGuildActivityInfo, nullptr);
    _LoadActivity(info);
    if (!IsActive()) return;
    mBoard->Reposition();
    // Only talk scrolls the board down; other news leaves the reader where he is.
    if (info->Type == "CHAT") return mBoard->MoveToEnd(ScrollSeconds);
    // Whatever was done has earned points.
    ZGuildManager::RemindUpdateGuild(/*isHighPriority=*/true);
}

// The newest five, and of the others five by turns.
void CGuildLobbyPanel::_RefreshActivities() {
    constexpr size_t AtOnce = 5;
    // With 12 rows, older is 7: rows 7 to 11 are refreshed on each call, rows 0 to 4 on the first,
    // then 5, 6, 0, 1 and 2. With five rows or fewer older is 0, and the check in the second loop
    // keeps the remainder from dividing by zero.
    const size_t count = mListGuildActivity.size(), older = count - std::min(count, AtOnce);
    const auto refresh = [this](size_t index) {
        if (const auto& row = mListGuildActivity[index]) row->RefreshTime();
    };
    for (size_t index = older; index < count; ++index) refresh(index);
    for (size_t step = 0; older > 0 && step < AtOnce; ++step) refresh(mActivityIndex++ % older);
}

void CGuildLobbyPanel::OnClickChangeAvatar() {
    using enum CChangeAvatarPopup::EElementType;
    using enum CChangeAvatarPopup::EDataType;
    const auto popup = ShowPopup<CChangeAvatarPopup>("ChangeAvatarPopup");
    if (!popup) return;
    popup->SetType(Avatar, Guild);
    popup->OnGuildAvatarChange.Add(this, &CGuildLobbyPanel::RefreshAvatar);
}

void CGuildLobbyPanel::OnClickChat() {
    const auto input = Need<engine::InputField>("Chat/ChatBox");
    const std::string line = input->Text();
    if (line.empty()) return;
    if (mChatTimer) {
        // Whole seconds, but at least one: 3.9 is told as 3, and 0.4 as 1 instead of 0. The line
        // stays in the box, to be sent later.
        const int left = std::max(engine::Truncate(mChatTimer->GetExistTime()), 1);
        return Dialogs::Refuse(LoadKey("_main_txtWarningChatDelay", left));
    }
    input->SetText("");
    // A line of blanks is wiped from the box but neither sent nor followed by a wait.
    if (engine::Trim(line).empty()) return;
    ZServerManager::Find<ZChatManager>()->SendChatRoom("guild_" + Me().Guild()._ID,
                                                       CDataManager::Instance()->ConvertForbiddenText(line));
    const float delay = CDataManager::Instance()->GeneralInfo().Chat.GuildDelaySecond;
    // With a delay of zero the timer stays empty, and the next line may go at once.
    if (delay > 0) mChatTimer.emplace().SetCountDown(delay);
}
