#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Math.h"

#include <memory>
#include <optional>

class CCharacter;
class CCharacterData;
class CNodeCharacterInfo;
class ZCharacter;
class ZUserProfile;

// How a character comes onto the field.
struct Entrance {
    VORN::ETeam team = VORN::ETeam::TeamA;
    bool castsByItself = false;
    bool isShown = true;
    // Otherwise it looks the way that its side attacks.
    std::optional<engine::Vector3> lookAt;
    // In place of its unit's level, and of a copy of its definition.
    std::optional<int> level;
    std::shared_ptr<CCharacterData> data;
};

// Turns line-up units into the characters of a battle.
namespace Fighters {

// The unit of a character that somebody owns, and the same for a slot of a layout, which keeps its place.
std::shared_ptr<CNodeCharacterInfo> UnitOf(const ZCharacter& owned, uint16_t index, engine::Vector3 position);
void FillSlot(CNodeCharacterInfo& slot, const ZCharacter& owned);

// Creates it with its level and stars, and tells the replay. None, and a line in the log, when it has no
// definition or no model.
CCharacter* LoadCharacter(const std::shared_ptr<CNodeCharacterInfo>& unit, Entrance entrance);
// What its owner has added: quality, grade, items, cheer and training.
void ApplyBonuses(CCharacter& character, const ZCharacter& owned);
// What quality and grade add to somebody of a layout.
void ApplyRank(CCharacter& character);
// A character that a player has raised, as a whole: created, with its bonuses, and on its side. None when it
// could not be created.
CCharacter* LoadOwned(const ZCharacter& owned, size_t place, engine::Vector3 position, Entrance entrance);
// Into the lists of its side, with its health bar and shadow.
void Enlist(CCharacter& character);
// The light in which somebody appears in the middle of a battle.
void ShowArrival(CCharacter& character);
// Only those two, for guests and fusions, who have lists of their own.
void GiveBarAndShadow(CCharacter& character);

// The slots of its definition; those of its gem tablet behind them; and the start of the passive ones.
void LoadSkills(CCharacter& character);
// One more slot. It stays empty when there is no such skill.
void AddSkill(CCharacter& character, uint32_t skillID);
void LoadTabletSkills(CCharacter& hero, const ZUserProfile& owner);
void StartPassiveSkills(CCharacter& character);

}  // namespace Fighters
