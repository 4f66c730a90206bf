/*
 * Fills a popup with the heroes that hold one base and the sum of their power. ShowBase does this
 * for both popups: it hides the cells, then shows those of the defenders found in the profile and,
 * on the base with the tower, the guard. The popup for the player's own base also leads to the
 * choice of a new team.
 */
#include "ui/screens/assault/AssaultBasePopups.h"

#include "battle/entities/character/CCharacterData.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

namespace {

constexpr size_t Cells = 6;

void ShowGuard(CUxButtonCharacter& cell, const ZAssaultV2Info::TowerInfo& tower,
               const CCharacterData& guard) {
    cell.SetActive(true);
    // A guard is no hero of a profile, so the cell gets no character and its looks are set one by
    // one.
    cell.SetData(nullptr);
    cell.SetAvatar(guard.GetAvatarID());
    cell.SetLevel(tower.Level);
    cell.SetStar(tower.Star);
    cell.SetQuality(1);
    cell.SetGrade(CUxButtonCharacter::Hidden);
}

}  // namespace

void AssaultBasePopup::OnInit() { CloseWith({"Dim", "Panel/Exit"}); }

void AssaultBasePopup::ShowBase(const ZUserProfile& owner, int base) {
    std::vector<engine::Bound<CUxButtonCharacter>> cells;
    for (size_t index = 0; index < Cells; ++index) {
        const auto& cell =
            cells.emplace_back(Need<CUxButtonCharacter>("Panel/Team/Hero_" + engine::ToText(index)));
        cell->Init();
        cell->SetEnable(false);
        cell.Hide();
    }
    int64_t power = 0;
    const std::span<const std::string> team = owner.AssaultV2().GetDefenderIDs(base);
    // Defenders beyond the cells are cut off. One who is not in the profile leaves his cell
    // hidden, and the others keep their places.
    for (size_t index = 0; index < std::min(team.size(), Cells); ++index) {
        const auto defender = owner.GetCharacter(team[index]);
        if (!defender) continue;
        cells[index].Show();
        cells[index]->SetData(defender);
        defender->UpdatePower();
        power += defender->Power();
    }
    const auto tower = base == ZAssaultV2::BaseWithTower ? owner.AssaultV2().TowerInfo() : nullptr;
    if (const auto guard =
            tower ? CDataManager::Instance()->GetCharacterData(tower->CharID, false) : nullptr) {
        // The guard takes the last cell, and the tower counts towards the sum only if his data was
        // found.
        ShowGuard(*cells.back(), *tower, *guard);
        power += tower->GetPower();
    }
    SetText("Panel/Power/Power", engine::ToText(power));
}

void CAssaultV2EnemyBasePopup::SetData(const std::shared_ptr<const ZUserProfile>& profile, int base) {
    if (profile) ShowBase(*profile, base);
}

void CAssaultV2MyBasePopup::SetData(int base) {
    ShowBase(Me(), base);
    OnTap("Panel/Edit", [base] {
        // Stored before the panel opens, since that panel reads the base from the cache.
        CUserCache::SetAssaultV2SelectedBase(base);
        ShowPanel("AssaultV2DefenseTeamSelection2DPanel");
    });
}
