/*
 * Splits a key at '|': with the word "Rank", "Rank|4|10" gives ranks 4 to 10.
 */
#include "model/modes/RankRewards.h"

std::optional<RankRange> RankRangeOf(std::string_view key, std::string_view word) {
    const std::vector<std::string_view> pieces = engine::Split(key, '|');
    if (pieces.size() != 3 || pieces[0] != word) return std::nullopt;
    return RankRange{Reading::Number(pieces[1]), Reading::Number(pieces[2])};
}
