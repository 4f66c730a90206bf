#pragma once

// What can be asked of the game server.
enum class EOnlineAction {
    None = 0,
    CraftItem = 7,
    CharacterEvolveGrade = 25,
    ChacacrerSkillLevelUp = 29,
    GemEquip = 139,
    GemRemove = 140,
    GemUpgrade = 141,
    RecipeEquip = 142,
    RecipeRemove = 143,
    GemSell = 144,
    RecipeSell = 145,
};
