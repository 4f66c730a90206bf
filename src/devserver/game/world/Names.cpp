/*
 * Checks a proposed name for its length, its letters and forbidden words.
 */
#include "devserver/game/world/Names.h"

#include "core/NameRules.h"
#include "core/ZTextHelper.h"
#include "devserver/game/world/World.h"

namespace devserver {

bool IsDecentName(World& world, const std::string& name) {
    constexpr int Longest = 24;
    const int length = engine::Length16(name);
    if (length < NameRules::Shortest || length > Longest || engine::Trim(name).empty()) return false;
    const std::string small = engine::ToLower(name);
    // Only the name is put into small letters; the words of the table are compared as they stand,
    // anywhere in it.
    const auto isInIt = [&](Data word) { return ZCore::ZTextHelper::Contains(small, word.Text()); };
    return NameRules::HasOnlyAllowedLetters(name) &&
           std::ranges::none_of(world.Table("ForbiddenName").Items(), isInIt);
}

}  // namespace devserver
