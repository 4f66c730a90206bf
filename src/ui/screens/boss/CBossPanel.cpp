/*
 * Shows the boss whose window is open, or else the next one, and lets the guild register for him.
 * Entering picks the window and its turning time, becoming visible draws the texts and buttons and
 * may start the registration by itself. After that the update loop compares the clock and the
 * guild's data with what is drawn, and goes back to entering when they differ. The requests to the
 * guild hall carry no data into this class: their answers only cause a redraw, which reads the
 * player's guild again.
 */
#include "ui/screens/boss/CBossPanel.h"

#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/widgets/Image.h"
#include "features/ZGuildManager.h"
#include "model/boss/BossRows.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerConfig.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/boss/BossLair.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/post/CLeaderboardPopup.h"

using CLanguageManager::LoadKey;
using Lobby::Me;

namespace {

// As the player's own clock shows it.
std::string HourOf(std::optional<int64_t> utc) {
    // No time gives an empty text. The hour is not padded but the minute is, so five past nine
    // reads 9:05.
    if (!utc) return "";
    const engine::Date date = engine::ToDate(engine::ToLocal(*utc));
    return engine::Format("{0}:{1:D2}", date.hour, date.minute);
}

int Price() { return CDataManager::Instance()->GeneralInfo().Boss.RegisterGuildPoint; }

bool CanPay() { return Me().Guild().GuildPoint >= Price(); }

// Decides whether the button can be used before the guild is registered. A player whose own member
// entry is missing counts as not allowed, just like a junior.
bool MayRegister() {
    const auto me = Me().Guild().MyInfo;
    return Lobby::IsInGuild() && me && me->Role != "junior" && CanPay();
}

// The fight begins as soon as a member looks in.
bool StartsItself() {
    // Does not ask whether a boss is awake; StartByItself checks that before it comes here or
    // loads the guild.
    const ZGuild& guild = Me().Guild();
    return Lobby::IsInGuild() && !guild.Boss.IsEnable && guild.IsBossAutoRegister && CanPay();
}

}  // namespace

void CBossPanel::OnInit() {
    OnTap("//Buttons/Rule", [] { ShowPopup("BossRulePopup"); });
    OnTap("//Buttons/Rank", &CBossPanel::OnClickLeaderboard);
    OnTap("//Buttons/Go", &CBossPanel::OnClickMain);
}

void CBossPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Diamond, GuildPoint, BossTicket}, Own(&CBossPanel::OnClickBack));
    ChooseWindow();
    // With neither an open nor a coming window there is nothing to draw, and the background below
    // needs a package.
    if (!mBossPackageInfo) return OnClickBack();
    BossLair::ShowBackground(*Need<engine::Image>("Background/BossBG"), *mBossPackageInfo);
}

void CBossPanel::ChooseWindow() {
    // Cleared first, so that the early return without server hours leaves no boss from an earlier
    // visit.
    mBossPackageInfo = nullptr;
    mIsAvailable = false;
    const ZServerConfig* hours = ZServerConfig::Instance();
    if (!hours) return;
    const auto packageOf = [](const ZServerConfig::PackageTime* window) {
        return window ? CDataManager::Instance()->GetBossPackageInfo(window->Pack) : nullptr;
    };
    const ZServerConfig::PackageTime* open = hours->GetCurrentBossPackagePack();
    mBossPackageInfo = packageOf(open);
    // An open window counts only if its package is in the tables. Otherwise the next window is
    // tried, and the boss is shown as asleep.
    mIsAvailable = mBossPackageInfo != nullptr;
    if (mIsAvailable) {
        mTurn = open->GetCurrentEndTime();
        return;
    }
    const ZServerConfig::PackageTime* next = hours->GetNextBossPackagePack();
    mBossPackageInfo = packageOf(next);
    if (mBossPackageInfo) mTurn = next->GetNextBeginTime();
}

bool CBossPanel::OnVisible() {
    // Also during a nap, so that the lesson goes on.
    Lobby::SaveTutorialCheckPoint("boss", true);
    // Draws what is known already, so the panel is filled while a request from StartByItself is
    // still on its way.
    _LoadInfo();
    StartByItself();
    return true;
}

// Some wait here until he wakes up, or until somebody registers the guild; and at midnight the registration
// ends.
void CBossPanel::OnUpdateUx(float /*seconds*/) {
    // Passing the turning time means another window must be chosen, so the panel enters again. The
    // registration is compared only while he is awake, because mIsRegistered is recorded only
    // then, in ShowRegistration.
    const bool hasTurned = mTurn && ZTimeManager::GetServerTimeNowAsDateTime() > *mTurn;
    if (hasTurned || (mIsAvailable && IsRegistered() != mIsRegistered)) State = UxState::OnEnter;
    // Skipped once the time has turned, since the boss chosen here is then about to be replaced.
    if (!hasTurned && ZGuildManager::IsNeedUpdateGuild()) StartByItself();
}

void CBossPanel::_LoadInfo() {
    if (!mBossPackageInfo) return;
    // He sleeps indoors.
    Need("//Miller").Show(mIsAvailable);
    const char* line = mIsAvailable ? "_b_txtBossGoToSleep" : "_b_txtBossWakeUp";
    SetText("//Info/Time", LoadKey(line, mBossPackageInfo->Name(), HourOf(mTurn)));
    // Hidden first in both cases. While he is awake ShowRegistration brings back those that fit,
    // and while he sleeps they stay away.
    for (const char* part : {"//Info/Register", "//Info/Registered", "//Buttons/Cost", "//Buttons/Go"})
        Need(part).Show(false);
    if (mIsAvailable) ShowRegistration();
}

bool CBossPanel::IsRegistered() const {
    const ZGuild::BossInfo& boss = Me().Guild().Boss;
    return boss.IsEnable && mBossPackageInfo && boss.Pack == mBossPackageInfo->_Pack;
}

void CBossPanel::ShowRegistration() {
    // Recorded as drawn, so that OnUpdateUx can notice when the guild's data no longer agrees with
    // the screen.
    mIsRegistered = IsRegistered();
    Need("//Info/Registered").Show(mIsRegistered);
    Need("//Info/Register").Show(!mIsRegistered);
    Need("//Buttons/Cost").Show(!mIsRegistered);
    const auto go = Need<CUxButton>("//Buttons/Go");
    go.Show();
    SetText("//Buttons/Cost/Price", engine::ToText(Price()));
    // Once registered, the button leads to the fight and needs neither role nor points. Before
    // that, a price of 100 with 80 guild points leaves it unusable.
    go->SetUsable(mIsRegistered || MayRegister());
    SetText("//Buttons/Go/Text", LoadKey(mIsRegistered ? "_main_btnGo" : "_main_btnRegister"));
}

void CBossPanel::StartByItself() {
    if (!mIsAvailable || !Lobby::IsInGuild() || Me().Guild().Boss.IsEnable) return;
    if (ZGuildManager::IsNeedUpdateGuild()) {
        // The answer says nothing of a guild that has not changed.
        ZGuildManager::JustUpdatedGuild();
        _OnGuildLoad();
    } else if (StartsItself()) {
        _OnGuildBossAutoStart();
    }
}

void CBossPanel::_OnGuildLoad() {
    const auto loaded = [this] { StartsItself() ? _OnGuildBossAutoStart() : _LoadInfo(); };
    // A refusal marks the guild for another update and then goes on with the data already at hand.
    const auto refused = [loaded] {
        ZGuildManager::RemindUpdateGuild(/*isHighPriority=*/false);
        loaded();
    };
    GuildHall::Requests().GetGuild(AwaitAnswer(loaded, refused));
}

// Another member may have been quicker, so nobody hears of a refusal.
void CBossPanel::_OnGuildBossAutoStart() {
    GuildHall::Requests().GuildBossAutoStart(AwaitAnswer(&CBossPanel::_LoadInfo, &CBossPanel::_LoadInfo));
}

void CBossPanel::OnClickMain() { IsRegistered() ? ShowPanel("BossFightPanel") : OnClickRegister(); }

void CBossPanel::OnClickRegister() {
    // The points are checked again at the tap, as they may have changed since the button was
    // drawn.
    if (!CanPay()) return Dialogs::TellNotEnoughMoney();
    GuildHall::Requests().GuildBossStart(AwaitAnswer(&CBossPanel::_LoadInfo));
}

void CBossPanel::OnClickLeaderboard() {
    Lobby::HideTutorial();
    if (const auto boards = ShowPopup<CLeaderboardPopup>("LeaderboardPopup"))
        boards->SetDefaultTab(CLeaderboardPopup::ETab::BossFight);
}

void CBossPanel::OnClickBack() { CUxManager::Instance()->GoBack(); }
