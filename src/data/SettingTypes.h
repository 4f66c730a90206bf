#pragma once

#include "engine/Enum.h"

// Enumerations that the device's memory shares with screens and battles.
namespace VORN {

enum class ELanguage { EN, CN, VI };
BOOST_DESCRIBE_ENUM(ELanguage, EN, CN, VI)

// The kind of battle that is being prepared or fought.
enum class EGameMode : uint8_t {
    None = 0,
    Hook = 1,
    Campaign = 2,
    Crusade = 3,
    AssaultV2 = 4,
    GuildWar = 5,
    Boss = 6,
    Robbery = 7,
    Castle = 8,
    ArenaV1_Attack = 11,
    ArenaV1_Defense = 12,
    ArenaV1_Tournament = 13,
    ArenaV1_GuildPK = 14,
    Assault = 21,
    Arena = 22,
    TestCampaign = 23,
    Solo = 24,
    Multi = 25
};
BOOST_DESCRIBE_ENUM(EGameMode, None, Hook, Campaign, Crusade, AssaultV2, GuildWar, Boss, Robbery, Castle,
                    ArenaV1_Attack, ArenaV1_Defense, ArenaV1_Tournament, ArenaV1_GuildPK, Assault, Arena,
                    TestCampaign, Solo, Multi)

// What the team selection does next.
enum class EGameAction { SetAttackTeam, SetDefenseTeam, SetCurrentTeam, ShowVORNChapterInfo };
BOOST_DESCRIBE_ENUM(EGameAction, SetAttackTeam, SetDefenseTeam, SetCurrentTeam, ShowVORNChapterInfo)

}  // namespace VORN

// Each screen takes its own over: `using EBoardType = ECharacterBoardType;`.
enum class ECharacterBoardType { All, Tanker, Supporter, Nuker, DamageDealer, Unowned };
BOOST_DESCRIBE_ENUM(ECharacterBoardType, All, Tanker, Supporter, Nuker, DamageDealer, Unowned)

enum class EInventoryBoardType {
    Consumable,
    Equipable,
    SoulStone,
    Gem,
    Recipe,
    RecipeItem,
    GiftBox,
    Material
};
BOOST_DESCRIBE_ENUM(EInventoryBoardType, Consumable, Equipable, SoulStone, Gem, Recipe, RecipeItem, GiftBox,
                    Material)

enum class ETrainingMode { Low = 1, High, Extreme };
BOOST_DESCRIBE_ENUM(ETrainingMode, Low, High, Extreme)
