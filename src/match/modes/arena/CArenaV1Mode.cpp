/*
 * Runs an arena bout from its stored record to the report of its result. TeamDuelMode is given the
 * settings and the record, and Judge decides the bout from the two sides in CEntityManager.
 * _UpdateEnding then shows the result once, and closing it or leaving a message leads to
 * OnRequestResult. The answer to that report takes the player back to the arena panel. Two flags
 * keep the popup and the report from happening twice.
 */
#include "match/modes/arena/CArenaV1Mode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "model/arena/ZArena.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/arena/CArenaResultPopup.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/arena/CLeaveMessagePopup.h"

#include <boost/json.hpp>

namespace {

constexpr float SecondsBetweenChecks = 0.5f;

CDataManager& Data() { return *CDataManager::Instance(); }

// Of those whom the player brought along.
struct Standing {
    int alive = 0;
    int damage = 0;

    // Compares the members in the order of their declaration, so those alive come first and damage
    // breaks a tie: 3 alive with 100 damage beat 2 alive with 9000.
    auto operator<=>(const Standing&) const = default;
};

Standing StandingOf(const std::vector<CCharacter*>& side, const ZUserProfile* player) {
    // Counts just as many characters from the front of the side as the profile has heroes and
    // pets. With 5 heroes and 1 pet, the last two of a side of 8 are left out. Without a profile
    // the standing is zero for both numbers. The order of the side therefore matters: those
    // brought along must stand first.
    const size_t owned = player ? player->ListHero().size() + player->ListPet().size() : 0;
    Standing standing;
    for (const CCharacter* character : std::span(side).first(std::min(owned, side.size()))) {
        // Health below 1 counts as fallen, even if it is not quite 0.
        standing.alive += character->GetHealth() >= 1;
        standing.damage += character->StatisticalComponent()->TotalDamage;
    }
    return standing;
}

std::string ReplayName(const CArenaMatchV1Info& record) {
    // A record without a node still gets a name, made from the values of a default ZNodeInfo.
    const ZNodeInfo node = record.NodeInfo ? *record.NodeInfo : ZNodeInfo();
    return engine::Format("{0}.{1}.{2}", node.SceneID, record.MatchID, node._ID);
}

}  // namespace

void RegisterArenaMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::ArenaV1,
         .isPrepared = [] { return Data().ArenaMatchV1Info != nullptr; },
         .name = [] { return std::string("ArenaV1"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CArenaV1Mode>(); },
         .hud = HudParts{.pooler = true,
                         .skill = true,
                         .time = true,
                         .speed = true,
                         .stackcount = true,
                         .ultimate = true},
         .canPause = true});
}

CArenaV1Mode::CArenaV1Mode()
    : TeamDuelMode({.record = Data().ArenaMatchV1Info,
                    .replayType = EReplayGameType::ArenaV1,
                    .replayName = ReplayName(*Data().ArenaMatchV1Info),
                    .matchTimeMs = Data().GeneralInfo().Arena.MatchTimeMs,
                    .secondsBetweenChecks = SecondsBetweenChecks,
                    .speed = CUserCache::GetPKXSpeed()}),
      mRecord(Data().ArenaMatchV1Info) {}

std::vector<std::string> CArenaV1Mode::TeamOf(const ZUserProfile& player) const {
    return player.Arena().ListDefenseCharacterID;
}

const CArenaNodeConfig& CArenaV1Mode::Layout() const { return *Data().ArenaV1Config; }

// When the time is up, more of his team have to stand than of the other; when as many do, they must have
// dealt more damage. A bout in which both teams fall together is lost.
std::optional<bool> CArenaV1Mode::Judge() const {
    const CEntityManager* entities = CEntityManager::Instance();
    if (IsTimeUp()) {
        // The comparison is strict, so a full tie when the time is up counts as lost.
        return StandingOf(entities->OwnerCharacters, Data().FakeProfileA.get()) >
               StandingOf(entities->EnemyCharacters, Data().FakeProfileB.get());
    }
    // The player's own side is tested first, and that makes a common fall a defeat.
    if (AreAllDown(entities->OwnerCharacters)) return false;
    if (AreAllDown(entities->EnemyCharacters)) return true;
    // No verdict yet: there is time left and both sides still have someone standing.
    return std::nullopt;
}

bool CArenaV1Mode::ShowPauseDialog() {
    // Without a screen manager no question can be asked, and false tells the caller so.
    if (!CUxManager::Existing()) return false;
    Dialogs::AskYesNo("_main_titleQuit", CLanguageManager::LoadKey("_main_contentQuit"),
                      {this, &CArenaV1Mode::_ClickButtonQuit}, {this, &CArenaV1Mode::_ClickResume});
    return true;
}

// Goes straight to the main menu and does not pass through OnRequestResult.
void CArenaV1Mode::_ClickButtonQuit() { LeaveTo("MainMenuPanel", true); }

void CArenaV1Mode::_UpdateEnding(float /*dt*/) {
    CUxManager* screens = CUxManager::Existing();
    // The flag is set even when there are no screens, so later frames return here at once.
    if (std::exchange(mIsResultShown, true) || !screens) return;
    KeepOwnedCharacters();
    const auto popup = screens->ShowPopup<CArenaResultPopup>("ArenaResultPopup");
    // With no popup to close, the bout is reported right away; otherwise the mode would wait for a
    // tap that cannot come.
    if (!popup) return _OnClickClose();
    popup->SetData(Data().FakeProfileA, Data().FakeProfileB, mResult);
    popup->SetStatistics(CEntityManager::Instance()->OwnerCharacters,
                         CEntityManager::Instance()->EnemyCharacters);
    engine::Callback<> leaveMessage;
    // The callback stays empty after a defeat, so a message can be left only by the winner.
    if (IsWon()) leaveMessage = {this, &CArenaV1Mode::_OnClickMessage};
    popup->SetAction({this, &CArenaV1Mode::_OnClickClose}, leaveMessage);
}

void CArenaV1Mode::_OnClickClose() {
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    CAudioManager::Instance()->OnActionpharseEnd();
    OnRequestResult("");
}

// Does not report yet. The message popup calls OnRequestResult with the ID of the chosen message,
// so the report and the message travel together.
void CArenaV1Mode::_OnClickMessage() {
    CAudioManager::Instance()->StopAllSFX2D();
    CAudioManager::Instance()->StopAllSFX3D();
    const auto popup = CUxManager::Instance()->ShowPopupOnTop<CLeaveMessagePopup>("LeaveMessagePopup");
    if (popup) popup->SetAction({this, &CArenaV1Mode::OnRequestResult});
}

void CArenaV1Mode::OnRequestResult(const std::string& pokeID) {
    const ZUserProfile* player = ZUserProfile::Instance();
    // Two taps report the bout only once.
    if (!player || std::exchange(mIsReported, true)) return;
    const auto idOf = [](const auto& profile) { return profile ? profile->ID() : ""; };
    const bool isAmongGuildmates =
        player->Guild().CheckGuildmates(idOf(Data().FakeProfileA), idOf(Data().FakeProfileB));
    ZAccount* account = ZAccount::Instance();
    account->AddOnlineAction(EOnlineAction::ArenaV1EndMatch,
                             {{"attacker", CGameUtility::ConvertName(player->Name())},
                              {"matchID", mRecord->MatchID},
                              {"isGuildPost", isAmongGuildmates ? 1 : 0},
                              {"status", mResult},
                              {"replayID", mReplayID},
                              {"pokeID", pokeID}});
    account->FlushAction({this, &CArenaV1Mode::_OnArenaRequestResultComplete});
}

// Leaves for the arena panel whether or not the server accepted the report, so a refusal does not
// hold the player here.
void CArenaV1Mode::_OnArenaRequestResultComplete(bool /*isAccepted*/) {
    if (const ZUserProfile* player = ZUserProfile::Instance()) player->Notice().PKHistory = 2;
    LeaveTo("ArenaV1Panel", true, CArenaV1Panel::Turning(CArenaV1Panel::EPanel::Single));
}
