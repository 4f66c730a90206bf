/*
 * Takes the player from a typed name to the choice of his attack team, in two popups. The first
 * looks the name up and stores the profile as FakeProfileB. The second picks it up on entry, shows
 * both teams with their power and passes the opponent on to the team selection, so the profile
 * must be stored before that popup opens.
 */
#include "ui/screens/arena/PKFightPopups.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "model/arena/ZArena.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/arena/PKTeamSelections.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;

void CArenaV1MatchPopup::OnInit() {
    mInput = Need<engine::InputField>("BG//Input");
    mInput->onChange.Set(this, [this](const std::string&) { OnEndEditName(); });
    mConfirm = OnTap("BG//Confirm", &CArenaV1MatchPopup::OnClickCheck);
    CloseWith({"Dim", "BG//Exit"});
}

void CArenaV1MatchPopup::OnEnter() {
    SetText("BG//Confirm/Text", LoadKey("_main_btnCheck"));
    // The input reports only changes, so the button's state for the text that is there at the
    // start is set here.
    OnEndEditName();
}

void CArenaV1MatchPopup::SetEnemyName(std::string_view name) const { mInput->SetText(name); }

void CArenaV1MatchPopup::OnEndEditName() const { mConfirm->SetUsable(!mInput->Text().empty()); }

void CArenaV1MatchPopup::OnClickCheck() {
    Challenges::LookUp(mInput->Text(),
                       Own<const std::shared_ptr<ZUserProfile>&>(&CArenaV1MatchPopup::ShowEnemy));
}

void CArenaV1MatchPopup::ShowEnemy(const std::shared_ptr<ZUserProfile>& enemy) {
    CDataManager::Instance()->FakeProfileB = enemy;
    Close();
    ShowPopupOnTop("ArenaV1FightPopup");
}

void CArenaV1FightPopup::OnInit() {
    CloseWith({"Dim", "BG//Exit"});
    OnTap("BG//Change", &CArenaV1FightPopup::OnClickChange);
    OnTap("BG//Fight", &CArenaV1FightPopup::OnClickFight);
}

void CArenaV1FightPopup::OnEnter() {
    // Keeps a share in the profile, so that the opponent stays the same for OnClickChange even if
    // FakeProfileB is replaced meanwhile.
    mEnemyFakeProfile = CDataManager::Instance()->FakeProfileB;
    _LoadTeam("BG//Left", Me(), CUserCache::GetPKTeamAttack());
    if (mEnemyFakeProfile)
        _LoadTeam("BG//Right", *mEnemyFakeProfile, mEnemyFakeProfile->Arena().ListDefenseCharacterID);
}

void CArenaV1FightPopup::_LoadTeam(std::string_view side, const ZUserProfile& player,
                                   std::span<const std::string> ids) const {
    engine::SceneObject* root = Need(side);
    std::vector<std::shared_ptr<ZCharacter>> team;
    int power = 0;
    for (const std::string& id : ids) {
        // A hero whom the profile does not know stays in the list as null, so the others keep
        // their places. He adds no power: 1200, null and 800 make 2000.
        const auto member = team.emplace_back(player.GetCharacter(id));
        if (!member) continue;
        member->UpdatePower(true);
        power += member->Power();
    }
    ShowTeam(engine::Need(root, "//Team"), team);
    // A sum of 0 counts as nobody, as with no IDs at all or none that the profile knows.
    engine::Need(root, "//Nobody").Show(power == 0);
    SetText(*root, "//PowerBG/Name", engine::Plain(player.Name()));
    SetText(*root, "//PowerBG//Power", engine::ToText(power));
}

// Also the last step of OnClickFight, once its checks are passed.
void CArenaV1FightPopup::OnClickChange() {
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
    Close();
    CPKAttackTeamSelection2DPanel::Open(mEnemyFakeProfile);
}

// The team is chosen, or confirmed, where the bout begins.
void CArenaV1FightPopup::OnClickFight() {
    Lobby::HideTutorial();
    // Ticket, team and opponent are checked in this order, and the first that is wanting ends the
    // tap with its own message.
    if (Me().PkTicket() < 1) return Challenges::OfferTickets();
    const std::vector<std::string> team = CUserCache::GetPKTeamAttack();
    // A list may have places with nobody in them, so an empty first place is refused just like an
    // empty list.
    if (team.empty() || team.front().empty()) return Dialogs::Refuse(LoadKey("_arenaV1_txtEmptyParty"));
    if (!mEnemyFakeProfile) return Dialogs::Refuse(LoadKey("_arenaV1_txtNoProfile"));
    OnClickChange();
}
