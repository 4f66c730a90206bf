/*
 * Gives the hero boards their root, the current grade's items and the grade-up event, working from
 * the character chosen at that moment.
 */
#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"

CHeroInfoBaseBoard::CHeroInfoBaseBoard(CHeroInfoPanel& screen, EBoardType type)
    : UxPart(engine::Need(screen.ParentPanel, "//Board_" + engine::EnumName(type))),
      BoardType(type),
      mScreen(screen) {}

std::span<const std::string> CHeroInfoBaseBoard::GetCurrentGradeItemList() {
    const auto hero = GetChosenChar();
    if (!hero || !hero->IsHero() || !hero->Info()) return {};
    const std::span<const std::string> items = hero->Info()->GetGradeItemIDs(hero->Grade());
    // A list of another length counts as none, so callers may index every slot once it isn't
    // empty.
    return items.size() == ZCharacter::ItemSlotCount ? items : items.first(0);
}

void CHeroInfoBaseBoard::RaiseOnGradeUpEvent() {
    if (!OnGradeUp.Any()) return;
    OnGradeUp.Raise();
    // Comes after the listeners, which may still read the added attributes.
    if (const auto hero = GetChosenChar()) hero->AdditionalData().RemoveAttributes();
}

void CHeroInfoBaseBoard::Restart(const engine::Bound<>& effect) {
    // Hiding first makes an effect that is already visible start over.
    effect.Hide();
    effect.Show();
}
