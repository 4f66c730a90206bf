#pragma once

#include "battle/entities/BattleTypes.h"

#include <span>

class CCharacter;

// The rules by which a mind picks one of its candidates. The dead and the ignored are passed over, of equals
// the last is taken, and the answer is none when nobody is left.
namespace VORN::NPC {

using Candidates = std::span<CCharacter* const>;

// Those who fight hand to hand spread out: no candidate gets a third of them while another has fewer.
CCharacter* GetClosestCharacter(const CCharacter& chooser, Candidates candidates);
CCharacter* GetFarthestCharacter(const CCharacter& chooser, Candidates candidates);
// For the end of a battle: forgets who of them has picked whom.
void ResetTargetLog();

CCharacter* GetLowestHealthCharacter(Candidates candidates);
CCharacter* GetHighestHealthCharacter(Candidates candidates);
CCharacter* GetLowestPercentHPCharacter(Candidates candidates);
CCharacter* GetHighestPercentHPCharacter(Candidates candidates);
CCharacter* GetLowestDamageCharacter(Candidates candidates, EElemental element);
CCharacter* GetHighestDamageCharacter(Candidates candidates, EElemental element);
CCharacter* GetLowestResistanceCharacter(Candidates candidates, EElemental element);
CCharacter* GetHighestResistanceCharacter(Candidates candidates, EElemental element);
// By the battle's draw. This one passes nobody over.
CCharacter* GetRandomCharacter(Candidates candidates);

}  // namespace VORN::NPC
