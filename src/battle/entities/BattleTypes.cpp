/*
 * Gives two enums their text names by hand, because None is written "NULL" there. The numbers must
 * stay equal to the enumerators' values in the header, so a new enumerator needs an entry here.
 */
#include "battle/entities/BattleTypes.h"

template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::ETargetType>() {
    static constexpr EnumEntry Entries[] = {{0, "NULL"}, {1, "ENEMY"}, {2, "ALLY"}, {3, "RUNE"}};
    return Entries;
}

template <>
std::span<const engine::EnumEntry> engine::EnumEntries<VORN::ESkillSlotType>() {
    static constexpr EnumEntry Entries[] = {
        {0, "NULL"},  {1, "PASSIVE"},    {2, "UNIT"}, {3, "INSTANT"}, {4, "INSTANT_NOT_INTERRUPT"},
        {5, "POINT"}, {6, "COMBINATION"}};
    return Entries;
}
