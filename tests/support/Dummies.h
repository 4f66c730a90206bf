#pragma once

#include "support/Skirmish.h"

// A made-up fighter that only stands where it is put, for tests that deal the blows themselves.
inline Fighter Dummy(std::string name, std::map<std::string, std::string> stats = {},
                     std::optional<engine::Vector3> position = std::nullopt, std::string like = "") {
    return {.name = std::move(name),
            .stats = std::move(stats),
            .position = position,
            .like = std::move(like),
            .standsStill = true};
}

// The same as a hero.
inline Fighter DummyHero(std::string name, std::map<std::string, std::string> stats = {},
                         std::optional<engine::Vector3> position = std::nullopt) {
    return Dummy(std::move(name), std::move(stats), position, "h2");
}
