#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// A particle and one of its profiles, as content writes them: "12-1".
struct ParticleRef {
    uint16_t id = 0;
    uint16_t profile = 0;

    // Further parts are ignored.
    static std::optional<ParticleRef> Parse(std::string_view text);
    bool operator==(const ParticleRef&) const = default;
};

// Any number of them: "12-1,13-2|14-3".
struct ParticleList : std::vector<ParticleRef> {
    ParticleList() = default;
    ParticleList(ParticleRef only) : vector{only} {}
    // Entries that name no particle are left out, so every text is a list.
    explicit ParticleList(std::string_view text);

    static std::optional<ParticleList> Parse(std::string_view text) { return ParticleList(text); }
};
