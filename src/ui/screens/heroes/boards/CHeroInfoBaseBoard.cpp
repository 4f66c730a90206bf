#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

#include "engine/widgets/Label.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/ChosenCharacter.h"

CHeroInfoBaseBoard::CHeroInfoBaseBoard(CHeroInfoPanel& screen, EBoardType type)
    : BoardType(type),
      Board(engine::Need(screen.ParentPanel, "//Board_" + engine::EnumName(type))),
      mScreen(screen) {}

std::span<const std::string> CHeroInfoBaseBoard::GetCurrentGradeItemList() {
    const auto hero = GetChosenChar();
    if (!hero || !hero->IsHero() || !hero->Info()) return {};
    const std::span<const std::string> items = hero->Info()->GetGradeItemIDs(hero->Grade());
    return items.size() == ZCharacter::ItemSlotCount ? items : items.first(0);
}

void CHeroInfoBaseBoard::RaiseOnGradeUpEvent() {
    if (!OnGradeUp.Any()) return;
    OnGradeUp.Raise();
    if (const auto hero = GetChosenChar()) hero->AdditionalData().RemoveAttributes();
}

void CHeroInfoBaseBoard::SetText(std::string_view path, std::string text) const {
    Need<engine::Label>(path)->SetText(std::move(text));
}

void CHeroInfoBaseBoard::OnTap(std::string_view path, const engine::Callback<>& action) const {
    OnTap(Need<CUxButton>(path), action);
}

void CHeroInfoBaseBoard::OnTap(CUxButton* button, const engine::Callback<>& action) const {
    mScreen.OnTap(button, [action] { action(); });
}

void CHeroInfoBaseBoard::Restart(const engine::Bound<>& effect) {
    effect.Hide();
    effect.Show();
}
