/*
 * Leads the guild through a war: registration, matching and the report with both teams, of which
 * Lay shows one at a time. Two records are compared throughout: Me().Guild().War, what the guild
 * knows of its present war, and War(), the battle as last loaded. OnVisible picks the scene, if
 * need be after asking for the rank. The report loads the battle unless it is held already, then
 * the cards, then the attackers and the defenders one after the other. From then on OnUpdateUx
 * drives the clock and the quiet refreshes through Tick.
 */
#include "ui/screens/war/CGuildWarReportPanel.h"

#include "core/CGameUtility.Text.h"
#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"
#include "features/ZGuildManager.h"
#include "features/chat/ZChatManager.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/war/CGuildWarPanel.h"
#include "ui/screens/war/WarMemberPopups.h"
#include "ui/screens/war/WarRows.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;

namespace {

// Places for checkpoints on the star bar, Target_0 to Target_4.
constexpr int Marks = 5;
// Seconds between the news of a war and the loading of its report.
constexpr float StartDelay = 2;
// The error by which the server says that there is no war.
constexpr int NoWar = 404;
// Whom the guild would like to fight; servers choose by themselves.
constexpr std::string_view TargetID = "000000000000000000000000";

ZGuildWar& War() { return Me().GuildWar(); }

// Leaders and elders.
bool Commands() {
    const auto me = Me().Guild().MyInfo;
    return me && me->Role != "junior";
}

bool IsWarRunning() {
    const ZGuild::WarInfo& war = Me().Guild().War;
    // Needs an ID, a state other than "idle" and time left. The very moment of EndTime no longer
    // counts, which agrees with IsShownWarOver.
    return !war._ID.empty() && war.State != "idle" && ZTimeManager::GetServerTimeNow() < war.EndTime;
}

// The war that was shown last: its time is up, the guild retreated, all stars are taken, or it was that of
// another guild.
bool IsShownWarOver() {
    const ZGuild::WarInfo& war = Me().Guild().War;
    return War().EndTime <= ZTimeManager::GetServerTimeNow() || war._ID != War()._ID || war.EndTime == 0;
}

}  // namespace

CGuildWarReportPanel::CGuildWarReportPanel(CGuildWarPanel& screen, engine::SceneObject* root)
    : UxPart(root), mScreen(screen) {
    OnTap("Registration/Register", &CGuildWarReportPanel::OnClickGuildWarRegister);
    OnTap("Matching/Find", &CGuildWarReportPanel::OnClickGuildWarMatching);
    OnTap("WarReport//Retreat", &CGuildWarReportPanel::OnClickGuildWarRetreat);
    // A connection of the chat is the occasion to look for a war that began unheard.
    ZServerManager::Find<ZChatManager>()->OnChatConnected.Add(this, &CGuildWarReportPanel::LookForWar);
    Lay(Scene::Empty);
}

void CGuildWarReportPanel::SetActive(bool isActive) {
    // Dropped on showing as well as on hiding, since OnVisible decides anew what to show.
    mTimerDelayStart.reset();
    Show(isActive);
    if (isActive) OnVisible();
}

void CGuildWarReportPanel::OnVisible() {
    const auto own = GuildHall::CardOf(Me().ID());
    // The rows draw from the cards, so the player's own card gets his current avatar and frame
    // before any scene is laid.
    if (Me().CheckAvatarExpire() && own) {
        own->ManualUpdateAvatar(Me().AvatarID());
        own->ManualUpdateFrame(Me().FrameID());
    }
    // Must come before the test below: whatever ID is left afterwards belongs to the guild's
    // present war, so an old one cannot pass for a record.
    if (IsShownWarOver()) War().Clear();
    const bool hasRecord = !War()._ID.empty() && Commands() && Me().Guild().War.Rank != -1;
    if (IsWarRunning() || hasRecord) return _LoadWarReportScene();
    Lay(Scene::Empty);
    // The next news of a war shall bring it up.
    ZGuildManager::JustUpdatedGuildWar();
    GuildHall::Requests().GuildWarCheckRank(AwaitAnswer(&CGuildWarReportPanel::_OnGuildWarCheckRankComplete));
}

// Scene::Empty matches none of the three and so hides them all.
void CGuildWarReportPanel::Lay(Scene scene) const {
    Need("Registration").Show(scene == Scene::Registration);
    Need("Matching").Show(scene == Scene::Matching);
    Need("WarReport").Show(scene == Scene::WarReport);
}

void CGuildWarReportPanel::_OnGuildWarCheckRankComplete() {
    // A rank of -1 leads to registration, before any war is considered.
    if (Me().Guild().War.Rank == -1) return _LoadRegistrationScene();
    if (!IsWarRunning() || !Commands()) return _LoadMatchingScene();
    _LoadWarReportScene();
}

void CGuildWarReportPanel::_LoadRegistrationScene() {
    Lay(Scene::Registration);
    // Juniors see the scene, but cannot use its button.
    Need<CUxButton>("Registration/Register")->SetUsable(Commands());
}

void CGuildWarReportPanel::OnClickGuildWarRegister() {
    const int needed = GuildHall::Rules().War.RegisterNumValidMember;
    if (Me().Guild().GetNumValidGuildWarMember() < needed) {
        // The message names the number of members needed and the level that unlocks the war, or 1
        // if no such level is set.
        return Dialogs::Refuse("_g_titleGWInvalidRegisterCondition",
                               LoadKey("_g_contentGWInvalidRegisterCondition", needed,
                                       Lobby::UnlockLevel("Unlock_GuildWar").value_or(1)));
    }
    GuildHall::Requests().GuildWarRegister(
        AwaitAnswer([this] { Me().Guild().War.Rank < 1 ? _LoadRegistrationScene() : _LoadMatchingScene(); }));
}

void CGuildWarReportPanel::_LoadMatchingScene() {
    Lay(Scene::Matching);
    const int price = GuildHall::Rules().War.RegisterGuildPoint, points = Me().Guild().GuildPoint;
    SetText("Matching//Cost", LoadKey("_g_txtGWCostPoint", price));
    SetText("Matching//Amount", LoadKey("_g_txtGWCurrentPoint", points));
    // The exact price suffices: with a price of 100, 100 points enable the button for those in
    // command and 99 do not.
    Need<CUxButton>("Matching/Find")->SetUsable(Commands() && points >= price);
}

void CGuildWarReportPanel::OnClickGuildWarMatching() {
    GuildHall::Requests().GuildWarMatching(TargetID, AwaitAnswer([this] {
                                               Dialogs::Tell("_g_titleGWRegisterSuccessful",
                                                             LoadKey("_g_contentGWRegisterSuccessful"));
                                               // Keeps the guild from asking twice while it waits.
                                               // The scene stays until news of a war arrives or the
                                               // panel is shown again.
                                               Need<CUxButton>("Matching/Find")->SetUsable(false);
                                           }));
}

void CGuildWarReportPanel::GuildWarStarted() {
    // OnUpdateUx counts this down and then loads the report. Further news before that starts the
    // delay afresh, and a report already shown is left alone.
    if (IsActive() && !IsWarShown()) mTimerDelayStart.emplace().SetCountDown(StartDelay);
}

void CGuildWarReportPanel::_LoadWarReportScene() {
    CUxManager::Instance()->HideAllPopup();
    Lay(Scene::WarReport);
    Need<CUxButton>("WarReport//Retreat")->SetUsable(Commands());
    // The battle is already loaded, so no request is needed. The test for an empty ID matters, as
    // two empty ones would match too.
    if (!War()._ID.empty() && War()._ID == Me().Guild().War._ID) return _OnQuerryMembers();
    GuildHall::Requests().GuildWarBattleInfo(
        AwaitAnswer(&CGuildWarReportPanel::TakeWar, &CGuildWarReportPanel::OnWarRefused));
}

// Only the server knows that a war is over. After any other refusal the next visit asks again.
void CGuildWarReportPanel::OnWarRefused(const Answer& answer) {
    if (answer.Error == NoWar) return AwaitNextWar();
    Lay(Scene::Empty);
    UxWork::ShowRefusal(answer);
}

// Clears the loaded battle and empties the guild's record as well; otherwise the ended war could
// still pass for a running one on the next visit.
void CGuildWarReportPanel::AwaitNextWar() {
    War().Clear();
    Me().Guild().War.ManualUpdate("", 0);
    ZGuildManager::JustUpdatedGuildWar();
    _LoadMatchingScene();
}

void CGuildWarReportPanel::TakeWar(const Answer& answer) {
    // If the answer has no battle, the report is drawn from what War() holds.
    if (const engine::Json* war = answer.ProfilePart("GWBattle")) War().LoadJSON(*war);
    _OnQuerryMembers();
}

void CGuildWarReportPanel::_OnQuerryMembers() {
    SetText("WarReport//Team", engine::Plain(War().MyGuildName));
    SetText("WarReport//Enemy", engine::Plain(War().EnemyGuildName));
    // Names and stars need no cards and are shown at once; the rows wait for the query.
    _LoadProgress();
    GuildHall::QueryCards(War().GetAllMemberIDs(),
                          Await<const GuildHall::Cards&>(&CGuildWarReportPanel::ShowAttackers));
}

void CGuildWarReportPanel::ShowAttackers() {
    using Member = std::shared_ptr<ZGuildWar::MyMemberInfo>;
    // A tap on a member without a card or without matches does nothing, so the popup is never
    // opened empty-handed.
    const auto show = [this](CUxGuildWarMyMember& row, const Member& member) {
        const auto card = GuildHall::CardOf(member->_ID);
        row.SetData(member, card);
        row.Refresh(true);
        OnTap(row.BG(), [member, card] {
            if (!card || War().GetMyMemberMatchs(member->Index).empty()) return;
            const auto popup = ShowPopup<CGuildWarPersonalReportPopup>("GuildWarPersonalReportPopup");
            if (popup) popup->SetData(member, card);
        });
    };
    // The defenders follow when this list has been filled, so the two lists are not built at the
    // same time.
    Need<CUxScrollView>("WarReport/ScrollTeam")
        ->Fill<CUxGuildWarMyMember>(this, War().ListMyMember, show,
                                    Own(&CGuildWarReportPanel::ShowDefenders));
}

void CGuildWarReportPanel::ShowDefenders() {
    using Member = std::shared_ptr<ZGuildWar::EnemyMemberInfo>;
    const auto show = [this](CUxGuildWarEnemyMember& row, const Member& member) {
        const auto card = GuildHall::CardOf(member->_ID);
        row.SetData(member, card);
        row.RefreshInfo();
        row.RefreshStatus();
        // Reads the member from the row at the time of the tap, not from when the row was filled,
        // so the popup gets what the row holds by then.
        OnTap(row.BG(), [&row, card] {
            const auto& present = row.MemberData();
            if (!card || !present || War().GetEnemyMemberMatchs(present->Index).empty()) return;
            const auto popup = ShowPopup<CGuildWarPersonalReportPopup>("GuildWarPersonalReportPopup");
            if (popup) popup->SetData(present, card);
        });
        OnTap(row.Fight(), [&row, card] {
            const auto popup = ShowPopup<CGuildWarEnemyMemberPopup>("GuildWarEnemyMemberPopup");
            if (popup) popup->SetData(row.MemberData(), card);
        });
    };
    // Runs after the last list, so the notice to a player who has no part in this war comes when
    // the report is complete.
    const auto shown = [] {
        if (!War().MyInfo)
            Dialogs::Tell("_g_titleGWNotParticipateIn", LoadKey("_g_contentGWNotParticipateIn"));
    };
    Need<CUxScrollView>("WarReport/ScrollEnemy")
        ->Fill<CUxGuildWarEnemyMember>(this, War().ListEnemyMember, show, Own(shown));
}

void CGuildWarReportPanel::_LoadProgress() {
    const int total = War().TotalStar, current = War().CurrentStar;
    const engine::Bound<> bar = Need("WarReport//StarBar");
    engine::Need<engine::Slider>(bar, "Fill")->SetValue(Fraction(current, total));
    SetText("WarReport//StarBar/Stars", Format("{0}/{1}", current, total));
    const float width = engine::Need<engine::Rectangle>(bar, "Box")->Size().x;
    for (int mark = 0; mark < Marks; ++mark) {
        const engine::Bound<> place = engine::Need(bar, Format("Target_{0}", mark));
        // Places beyond the war's checkpoints are hidden and skipped, which also keeps the index
        // below within the list.
        place.Show(mark < std::ssize(War().Checkpoints));
        if (mark >= std::ssize(War().Checkpoints)) continue;
        const int stars = War().Checkpoints[static_cast<size_t>(mark)];
        // The position counts from the middle of the bar, hence the 0.5. On a bar 400 wide, a
        // checkpoint at 45 of 60 stars sits at 400 * (0.75 - 0.5) = 100, and one at 30 sits at 0.
        engine::Need<engine::Rectangle>(place, "")->SetAnchoredPosition(
            {width * (Fraction(stars, total) - 0.5f), 0});
        SetText(*place.Get(), "Star", ToText(stars));
        engine::Need(place, "Icon").Show(current >= stars);
    }
    // Makes the next frame tick at once, so the time left appears without a second's wait.
    mTimer.SetCountDown(0);
}

void CGuildWarReportPanel::OnUpdateUx(float seconds) {
    // The clock rests while rows are being made, because a tick may refresh those rows or leave
    // the screen. Without a loaded battle there is nothing to count.
    const bool isFilling = Need<CUxScrollView>("WarReport/ScrollTeam")->IsFilling() ||
                           Need<CUxScrollView>("WarReport/ScrollEnemy")->IsFilling();
    if (!isFilling && !War()._ID.empty()) {
        mTimer.Update(seconds);
        if (mTimer.IsDone()) Tick();
    }
    // Counted apart from the clock above, as a war that has just begun may have no battle loaded
    // yet.
    if (!mTimerDelayStart) return;
    mTimerDelayStart->Update(seconds);
    if (!mTimerDelayStart->IsDone()) return;
    // Cleared before the report is loaded, so that it is loaded once and not again on each frame.
    mTimerDelayStart.reset();
    _LoadWarReportScene();
}

// The guild may have gone to war while the player was away.
void CGuildWarReportPanel::LookForWar() {
    if (!IsActive() || IsWarShown()) return;
    ZGuildManager::JustUpdatedGuildWar();
    GuildHall::Requests().GetGuild(AwaitQuietly<const Answer*>([this] {
        // Tested again, since the player may have left or the report may have come up before the
        // answer did.
        if (IsActive() && !IsWarShown()) OnVisible();
    }));
}

void CGuildWarReportPanel::Tick() {
    // Times are in milliseconds and the division drops the rest: 1999 left make 1 second, while
    // 999 make 0 and end the war here.
    const int64_t left = (War().EndTime - ZTimeManager::GetServerTimeNow()) / 1000;
    if (left <= 0) return ForgetWar();
    SetText("WarReport//Time",
            LoadKey("_g_txtGWRetreatTime", CGameUtility::ConvertTime(static_cast<int>(left), false)));
    mTimer.SetCountDown(1);
    if (!ZGuildManager::IsNeedUpdateGuildWar()) return;
    // Noted before the answer is there, so that the ticks of the following seconds do not send the
    // same request again.
    ZGuildManager::JustUpdatedGuildWar();
    GuildHall::Requests().GuildWarBattleInfo(AwaitQuietly<const Answer*>([this](const Answer* answer) {
        // No answer at all is passed over in silence; the rows stay as they are.
        if (answer) answer->Error == NoWar ? AwaitNextWar() : RefreshRows(*answer);
    }));
}

void CGuildWarReportPanel::RefreshRows(const Answer& answer) {
    const engine::Json* war = answer.ProfilePart("GWBattle");
    if (!war) return;
    // LoadJSON overwrites the ID, so the old one is kept for comparison. A different war needs new
    // names, cards and rows; for the same one the existing rows are refreshed in place.
    const std::string before = War()._ID;
    War().LoadJSON(*war);
    if (War()._ID != before) return _OnQuerryMembers();
    _LoadProgress();
    for (auto* row : Need("WarReport/ScrollTeam")->GetAllBelow<CUxGuildWarMyMember>()) row->Refresh(false);
    for (auto* row : Need("WarReport/ScrollEnemy")->GetAllBelow<CUxGuildWarEnemyMember>())
        row->RefreshStatus();
}

// Reached when the time has run out and after a retreat. The emptied ID also stops the clock in
// OnUpdateUx, so this is not repeated while the screen closes.
void CGuildWarReportPanel::ForgetWar() {
    War().Clear();
    mScreen.OnClickBack();
}

void CGuildWarReportPanel::OnClickGuildWarRetreat() {
    const auto isFought = [](const auto& member) { return member->Status != "idle"; };
    // Looks at the enemies after the first consent. If one of them has a status other than "idle",
    // a second question warns of the existing match; otherwise the retreat goes ahead.
    const auto confirmed = [this, isFought] {
        if (std::ranges::none_of(War().ListEnemyMember, isFought)) return Retreat();
        Dialogs::AskYesNo("_g_titleGWExistedMatchConfirm", LoadKey("_g_contentGWExistedMatchConfirm"),
                          Own(&CGuildWarReportPanel::Retreat));
    };
    Dialogs::AskYesNo("_g_titleGWRetreatConfirm", LoadKey("_g_contentGWRetreatConfirm"), Own(confirmed));
}

void CGuildWarReportPanel::Retreat() {
    // The war is forgotten only when the server has accepted the retreat, so a refusal leaves the
    // report standing.
    GuildHall::Requests().GuildWarEnd(AwaitAnswer(&CGuildWarReportPanel::ForgetWar));
}
