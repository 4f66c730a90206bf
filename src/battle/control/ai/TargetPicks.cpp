#include "battle/control/ai/TargetPicks.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/ParamReader.h"
#include "core/CGameUtility.Random.h"
#include "core/ZMathHelper.h"
#include "engine/Singleton.h"

namespace VORN::NPC {

namespace {

constexpr int MostMeleeAttackers = 2;

enum class Prefer { Lowest, Highest };

// Whom each melee fighter has picked last, both by their UDIDs.
struct TargetLog : engine::Singleton<TargetLog> {
    int LivingAttackersOf(const CCharacter& victim) const {
        return static_cast<int>(std::ranges::count_if(picks, [&](const auto& pick) {
            const CCharacter* attacker = pick.second == victim.UDID() ? FindCharacter(pick.first) : nullptr;
            return attacker && attacker->IsAlive();
        }));
    }

    std::map<uint16_t, uint16_t> picks;
};

// A candidate that measures less than 0 is out of the question.
template <class Measure>
CCharacter* Pick(Candidates candidates, Prefer prefer, Measure measure) {
    CCharacter* picked = nullptr;
    float best = 0;
    for (CCharacter* candidate : candidates) {
        if (!candidate->IsAlive() || candidate->IsIgnore()) continue;
        const auto value = static_cast<float>(std::invoke(measure, *candidate));
        const bool isAsGood = !picked || (prefer == Prefer::Lowest ? value <= best : value >= best);
        if (value < 0 || !isAsGood) continue;
        picked = candidate;
        best = value;
    }
    return picked;
}

CCharacter* PickByDistance(const CCharacter& chooser, Candidates candidates, Prefer prefer) {
    const auto distance = [&](const CCharacter& candidate) {
        return ZCore::ZMathHelper::GroundDistance(chooser.GetPosition(), candidate.GetPosition());
    };
    if (chooser.GetCharacterData()->GetCharacterAttackType() != ECharacterAttackType::Melee) {
        return Pick(candidates, prefer, distance);
    }
    TargetLog& log = *TargetLog::Instance();
    log.picks.erase(chooser.UDID());
    CCharacter* picked = Pick(candidates, prefer, [&](const CCharacter& candidate) {
        return log.LivingAttackersOf(candidate) < MostMeleeAttackers ? distance(candidate) : -1;
    });
    if (!picked) picked = Pick(candidates, prefer, distance);
    if (picked) log.picks[chooser.UDID()] = picked->UDID();
    return picked;
}

auto DamageIn(EElemental element) {
    return
        [element](const CCharacter& candidate) { return candidate.GetCharacterData()->GetDamage(element); };
}

auto ResistanceTo(EElemental element) {
    return [element](const CCharacter& candidate) {
        return candidate.GetCharacterData()->GetRealResistance(element);
    };
}

}  // namespace

CCharacter* GetClosestCharacter(const CCharacter& chooser, Candidates candidates) {
    return PickByDistance(chooser, candidates, Prefer::Lowest);
}

CCharacter* GetFarthestCharacter(const CCharacter& chooser, Candidates candidates) {
    return PickByDistance(chooser, candidates, Prefer::Highest);
}

void ResetTargetLog() { TargetLog::Drop(); }

CCharacter* GetLowestHealthCharacter(Candidates candidates) {
    return Pick(candidates, Prefer::Lowest, &CCharacter::GetHealth);
}

CCharacter* GetHighestHealthCharacter(Candidates candidates) {
    return Pick(candidates, Prefer::Highest, &CCharacter::GetHealth);
}

CCharacter* GetLowestPercentHPCharacter(Candidates candidates) {
    return Pick(candidates, Prefer::Lowest, &CCharacter::GetHealthPercentage);
}

CCharacter* GetHighestPercentHPCharacter(Candidates candidates) {
    return Pick(candidates, Prefer::Highest, &CCharacter::GetHealthPercentage);
}

CCharacter* GetLowestDamageCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Prefer::Lowest, DamageIn(element));
}

CCharacter* GetHighestDamageCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Prefer::Highest, DamageIn(element));
}

CCharacter* GetLowestResistanceCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Prefer::Lowest, ResistanceTo(element));
}

CCharacter* GetHighestResistanceCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Prefer::Highest, ResistanceTo(element));
}

CCharacter* GetRandomCharacter(Candidates candidates) {
    if (candidates.empty()) return nullptr;
    return candidates[static_cast<size_t>(CGameUtility::LogicalRandomInRange(0, 99)) % candidates.size()];
}

}  // namespace VORN::NPC
