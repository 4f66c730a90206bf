#pragma once

#include "engine/Math.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

class CCharacter;
class CEntity;

// What buffs, skills, minds and modes all ask about characters.

// The character with this UDID; none for nobody, and for entities of other kinds.
CCharacter* FindCharacter(uint16_t udid);
// 0 for none.
uint16_t UDIDOf(const CEntity* entity);
// Whom it fights; none without a target, and when that is no character.
CCharacter* TargetOf(const CEntity& entity);

// Where it looks.
engine::Vector3 FacingOf(const CCharacter& character);
// Whether its state machine is in the state of that name: "Move".
bool IsInState(const CCharacter& character, std::string_view state);
// It fights hand to hand.
bool IsMelee(const CCharacter& character);

// Makes its ultimate ready.
void FillFury(CCharacter& character);

// Two heroes who have a combination skill.
struct HeroPair {
    CCharacter* alpha;
    CCharacter* beta;
};
// Of several, the last.
std::optional<HeroPair> FindPair(std::span<CCharacter* const> heroes);
