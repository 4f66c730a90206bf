/*
 * Joins a column of roles to the grid of characters and keeps the chosen role while the player
 * visits a hero. A role tab reaches the grid as a name; a tapped character comes back through
 * ShowHeroInfo, which stores the choice and the role before it leaves. On the next entry the role
 * is restored first and the grid filled after it.
 */
#include "ui/screens/heroes/CCharacterSelectionPanel.h"

#include "data/CUserCache.h"
#include "ui/framework/CUxManager.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/heroes/CCharacterSelectMainPanel.h"

// Both are defined here, where the main panel's type is complete; the unique_ptr in the header
// couldn't destroy a type that is merely declared.
CCharacterSelectionPanel::CCharacterSelectionPanel() = default;
CCharacterSelectionPanel::~CCharacterSelectionPanel() = default;

void CCharacterSelectionPanel::OnInit() {
    // Until the grid is filled.
    IsTurnOffPreload = true;
    // Binding doesn't yet select a tab. The handler uses the main panel, which is made just below,
    // so a selection must wait until OnEnter.
    mLeftPanel.Bind(Need("LeftBar"), {{"All"}, {"Tanker"}, {"Supporter"}, {"Nuker"}, {"DamageDealer"}},
                    Own<int>(&CCharacterSelectionPanel::LeftPanel_OnRequestChangeBoard));
    mMainPanel = std::make_unique<CCharacterSelectMainPanel>(*this);
}

void CCharacterSelectionPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond});
    mLeftPanel.Select(static_cast<int>(CUserCache::MemCache_RoleCharacterSelectionIndex));
    mMainPanel->OnEnter();
}

void CCharacterSelectionPanel::OnExit() { Lobby::HideTutorial(); }

void CCharacterSelectionPanel::OnBack() { CUxManager::Instance()->GoBack(); }

void CCharacterSelectionPanel::LeftPanel_OnRequestChangeBoard(int board) {
    // The tab's position is read as an enum value, and that value's name is the role to filter by.
    // Moving a tab without the enum would filter by the wrong role.
    mMainPanel->SetCharRole(engine::EnumName(static_cast<ECharacterBoardType>(board)));
}

void CCharacterSelectionPanel::ShowHeroInfo(const ZCharacter& character) {
    SetChosenChar(character);
    CUserCache::MemCache_RoleCharacterSelectionIndex = static_cast<ECharacterBoardType>(mLeftPanel.Current());
    CUxManager::Instance()->ShowPanelOfScene("HeroInfoPanel");
}
