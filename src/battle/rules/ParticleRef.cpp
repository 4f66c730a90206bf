/*
 * Turns content's text into particle references: Parse reads one strictly, while the list skips
 * entries that Parse rejects.
 */
#include "battle/rules/ParticleRef.h"

#include "engine/Text.h"

std::optional<ParticleRef> ParticleRef::Parse(std::string_view text) {
    const std::vector<std::string_view> parts = engine::Split(text, '-');
    // "12-1-5" gives 12 and 1; "12" alone gives none.
    if (parts.size() < 2) return std::nullopt;
    const std::optional<uint16_t> id = engine::ParseNumber<uint16_t>(parts[0]);
    const std::optional<uint16_t> profile = engine::ParseNumber<uint16_t>(parts[1]);
    if (!id || !profile) return std::nullopt;
    return ParticleRef{*id, *profile};
}

ParticleList::ParticleList(std::string_view text) {
    // One separator is left to split by: "12-1,x|14-3" gives two particles.
    const std::string entries = engine::Replace(text, ",", "|");
    for (const std::string_view entry : engine::Split(entries, '|')) {
        if (const std::optional<ParticleRef> particle = ParticleRef::Parse(entry)) push_back(*particle);
    }
}
