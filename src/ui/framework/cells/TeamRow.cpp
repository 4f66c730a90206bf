/*
 * Walks the children of a row and the members of a team in step, filling the portrait of each
 * place that has a member and hiding the others.
 */
#include "ui/framework/cells/TeamRow.h"

#include "engine/templates/Template.h"
#include "model/heroes/ZCharacter.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

void ShowTeam(engine::SceneObject* row, std::span<const std::shared_ptr<ZCharacter>> team, bool isVisible) {
    size_t place = 0;
    for (engine::SceneObject* cell : row->Children()) {
        const std::shared_ptr<ZCharacter> member = place < team.size() ? team[place] : nullptr;
        // Counted before the skip below, so an empty place does not shift later members.
        ++place;
        cell->SetActive(member != nullptr);
        if (!member) continue;
        const auto portrait = engine::Need<CUxButtonCharacter>(cell, "");
        portrait->Init();
        portrait->SetData(member, !isVisible);
        portrait->SetEnable(false);
    }
}
