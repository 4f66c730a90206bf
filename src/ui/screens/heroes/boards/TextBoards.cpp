/*
 * Builds the rich text of two boards from the chosen character. The attribute board turns each
 * displayed field into a coloured line with its base value and, if there is one, the bonus on top.
 * Both boards show an empty text when the character has no info.
 */
#include "ui/screens/heroes/boards/TextBoards.h"

#include "battle/rules/CGameUtility.Attributes.h"
#include "data/CLanguageManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/CAbility.h"
#include "tables/CDataManager.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/heroes/HeroNumbers.h"

using CLanguageManager::LoadKey;
using engine::Format;
using VORN::EEntityDataFields;

namespace {

constexpr std::string_view MainColor = "#FFE516FF", MinorColor = "#32BBFFFF";

// Halves go to the even neighbour.
float Rounded(float value, int digits) {
    // With 2 digits, 0.125 becomes 12.5, then 12, then 0.12.
    const double shift = std::pow(10.0, digits);
    return static_cast<float>(std::nearbyint(value * shift) / shift);
}

std::string NumberText(float value, int digits) {
    if (digits == 0) return engine::ToText(value);
    // The '#' places appear only when they are needed. Two or more digits share the second format.
    return Format(digits == 1 ? "{0:0.0##}" : "{0:0.00##}", value);
}

std::string StatLine(ZCharacter& character, EEntityDataFields field, std::string_view color) {
    const int digits = CDataManager::Instance()->GetAttributeDecimalDigits(engine::EnumName(field));
    const auto stat = HeroNumbers::StatOf(character, field, character.Star(), character.Quality());
    // Both are rounded before they are compared, so the bonus matches the numbers on screen: with
    // 0 digits, 10.4 and 10.6 give 10 and (+1), while 10.1 and 10.4 give no bonus.
    const float base = Rounded(stat.base, digits), total = Rounded(stat.total, digits);
    std::string line = Format("<color={0}>{1}:</color> <color=#FFF5E6FF>{2}</color>", color,
                              CAbility::GetFieldLocalize(field), NumberText(base, digits));
    if (total != base) line += Format("<color=#00C800FF>(+{0})</color>", NumberText(total - base, digits));
    return line;
}

}  // namespace

void CHeroInfoAttributeBoard::OnEnter() {
    const auto character = GetChosenChar();
    std::vector<std::string> lines;
    std::string_view color = MainColor;
    for (const EEntityDataFields field : CGameUtility::GetAttributeDisplay()) {
        // None in the list is a separator: it leaves a blank line and switches all later lines to
        // the minor colour.
        const bool isGap = field == EEntityDataFields::None;
        if (isGap) color = MinorColor;
        lines.push_back(isGap ? "" : StatLine(*character, field, color));
    }
    SetText("//Attribute", engine::Join(lines, "\n"));
    SetText("//Description", character->Info() ? LoadKey(character->Info()->Description()) : "");
}

void CHeroInfoStoryBoard::OnEnter() {
    const auto info = GetChosenChar()->Info();
    SetText("//StoryText", info ? LoadKey(info->Story()) : "");
}
