/*
 * Shows the player's heroes under role tabs and hands the chosen one to the screen that opened the
 * popup. Open carries the last filter over and sets the callback, OnEnter builds a cell for each
 * hero, and taps on tabs or cells change the filter or the choice. ReloadCharacterState then
 * brings the cells and the Accept button in line with that choice.
 */
#include "ui/screens/training/CSelectCharacterPopup.h"

#include "data/CUserCache.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CCharacterSmall.h"
#include "ui/framework/lists/CUxScrollView.h"

namespace {

// In the order of the tabs.
constexpr std::string_view Roles[] = {"All", "DamageDealer", "Nuker", "Supporter", "Tanker"};

}  // namespace

CSelectCharacterPopup::CSelectCharacterPopup() = default;
CSelectCharacterPopup::~CSelectCharacterPopup() = default;

void CSelectCharacterPopup::Open(std::shared_ptr<CSelectCharacterPopup>& held,
                                 const engine::Callback<const std::shared_ptr<ZCharacter>&>& accepted) {
    // Read before ShowPopup replaces the held popup, or the filter would be lost. The first
    // opening starts at 0, the tab for all.
    const int filter = held ? held->m_filter : 0;
    held = ShowPopup<CSelectCharacterPopup>("SelectCharacterPopup");
    if (!held) return;
    held->m_filter = filter;
    held->OnAcceptCharacter = accepted.Weak();  // the screen holds the popup already
}

void CSelectCharacterPopup::OnInit() {
    m_scvCharacter = Need<CUxScrollView>("CharacterView/Frame");
    m_tabsFilter.Bind(Need("CharacterView/Filter"),
                      {{Roles[0]}, {Roles[1]}, {Roles[2]}, {Roles[3]}, {Roles[4]}},
                      Own<int>(&CSelectCharacterPopup::ActionFilter));
    CloseWith({"Dim", "CharacterView/Exit"});
    OnTap("CharacterView/Accept", &CSelectCharacterPopup::ActionAccept);
}

void CSelectCharacterPopup::OnEnter() {
    m_scvCharacter->Fill<engine::SceneObject>(
        this, Me().ListHero(), [this](engine::SceneObject& row, const std::shared_ptr<ZCharacter>& hero) {
            m_lsCharacter.push_back(std::make_unique<CCharacterSmall>(&row, hero));
            // Heroes outside the filter get a cell too, only hidden, so a change of tab merely
            // switches cells on and off.
            m_lsCharacter.back()->SetActive(IsWanted(*hero));
            OnTap(engine::Need<CUxButton>(&row, ""), [this, hero] { ActionSelectCharacter(hero); });
        });
    m_tabsFilter.Select(m_filter);
}

bool CSelectCharacterPopup::IsWanted(const ZCharacter& hero) const {
    const auto info = hero.Info();
    // A tab's index is its place in Roles: tab 2 wants heroes whose role is named "Nuker". A hero
    // without info shows up under tab 0 alone.
    return m_filter == 0 || (info && engine::EnumName(info->Role()) == Roles[m_filter]);
}

void CSelectCharacterPopup::ActionFilter(int filter) {
    m_filter = filter;
    for (const auto& cell : m_lsCharacter) cell->SetActive(IsWanted(*cell->Character()));
    // The new tab may hide the hero who was picked, so the choice is dropped and Accept stays
    // unusable until the next tap.
    m_pCharacter = nullptr;
    ReloadCharacterState();
}

void CSelectCharacterPopup::ActionSelectCharacter(const std::shared_ptr<ZCharacter>& hero) {
    if (!hero->Info()) return;
    m_pCharacter = hero;
    // Stored at the tap and not at Accept, so leaving the popup without accepting does not undo
    // it.
    CUserCache::SetSelectedHero(hero->_ID());
    ReloadCharacterState();
}

void CSelectCharacterPopup::ReloadCharacterState() const {
    using enum CCharacterSmall::EButtonState;
    for (const auto& cell : m_lsCharacter)
        cell->SetState(cell->Character() == m_pCharacter ? Selected : Enable);
    Need<CUxButton>("CharacterView/Accept")->SetUsable(m_pCharacter != nullptr);
}

void CSelectCharacterPopup::ActionAccept() {
    OnAcceptCharacter(m_pCharacter);
    Close();
}
