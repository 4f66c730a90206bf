#pragma once

// What can be asked of the game server.
enum class EOnlineAction {
    None = 0,
    CraftItem = 7,
    CharacterEvolveGrade = 25,
    ChacacrerSkillLevelUp = 29,
};
