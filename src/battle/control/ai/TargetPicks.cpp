/*
 * Picks one of a span of candidates by distance, health, damage, resistance or chance. Apart from
 * the random draw, a rule is a measure handed to Pick, which drops the unfit and leaves the search
 * for the least or the most to PickExtreme. Distance picks of melee fighters also read and update
 * TargetLog, which all choosers share, so that one fighter's choice affects the next one's.
 * ResetTargetLog drops it, so that the picks of one battle do not weigh on another.
 */
#include "battle/control/ai/TargetPicks.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/PickExtreme.h"
#include "core/CGameUtility.Random.h"
#include "core/ZMathHelper.h"
#include "engine/Singleton.h"

namespace VORN::NPC {

namespace {

constexpr int MostMeleeAttackers = 2;

// Whom each melee fighter has picked last, both by their UDIDs.
struct TargetLog : engine::Singleton<TargetLog> {
    // Entries of fallen or vanished attackers may stay in the map: they are not counted, so their
    // place beside the victim is free again without any tidying.
    int LivingAttackersOf(const CCharacter& victim) const {
        return static_cast<int>(std::ranges::count_if(picks, [&](const auto& pick) {
            const CCharacter* attacker = pick.second == victim.UDID() ? FindCharacter(pick.first) : nullptr;
            return attacker && attacker->IsAlive();
        }));
    }

    std::map<uint16_t, uint16_t> picks;
};

// The dead, the ignored and those who measure less than 0 are out of the question.
template <class Measure>
CCharacter* Pick(Candidates candidates, Extreme extreme, Measure measure) {
    return PickExtreme(candidates, extreme, [&](const CCharacter& candidate) -> std::optional<float> {
        if (!candidate.IsAlive() || candidate.IsIgnore()) return std::nullopt;
        // Through std::invoke a measure can be a lambda or a member function such as GetHealth.
        const auto value = static_cast<float>(std::invoke(measure, candidate));
        // Zero still counts as a measure. A caller can thus rule out a candidate by answering -1,
        // as the melee pick does.
        return value < 0 ? std::nullopt : std::optional(value);
    });
}

CCharacter* PickByDistance(const CCharacter& chooser, Candidates candidates, Extreme extreme) {
    const auto distance = [&](const CCharacter& candidate) {
        return ZCore::ZMathHelper::GroundDistance(chooser.GetPosition(), candidate.GetPosition());
    };
    if (!IsMelee(chooser)) return Pick(candidates, extreme, distance);
    TargetLog& log = *TargetLog::Instance();
    // The chooser's own earlier pick must not count against it. If it and one other are on a
    // victim, the count is now 1 and it may stay; with its entry left in, the count would be 2 and
    // drive it away.
    log.picks.erase(chooser.UDID());
    CCharacter* picked = Pick(candidates, extreme, [&](const CCharacter& candidate) {
        return log.LivingAttackersOf(candidate) < MostMeleeAttackers ? distance(candidate) : -1;
    });
    // When everyone in question already has two attackers, the limit is dropped, so that the
    // fighter still gets a target, as its third attacker.
    if (!picked) picked = Pick(candidates, extreme, distance);
    // One entry for each attacker, replaced by its next pick. If nobody was found, the entry stays
    // erased.
    if (picked) log.picks[chooser.UDID()] = picked->UDID();
    return picked;
}

// The element is captured by value, since the measure is used after this function has returned.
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
    return PickByDistance(chooser, candidates, Extreme::Least);
}

CCharacter* GetFarthestCharacter(const CCharacter& chooser, Candidates candidates) {
    return PickByDistance(chooser, candidates, Extreme::Most);
}

void ResetTargetLog() { TargetLog::Drop(); }

CCharacter* GetLowestHealthCharacter(Candidates candidates) {
    return Pick(candidates, Extreme::Least, &CCharacter::GetHealth);
}

CCharacter* GetHighestHealthCharacter(Candidates candidates) {
    return Pick(candidates, Extreme::Most, &CCharacter::GetHealth);
}

// Differs from the pick by health: of 50 out of 100 and 80 out of 400, that one takes the 50, this
// one the 80, which is only 20 percent.
CCharacter* GetLowestPercentHPCharacter(Candidates candidates) {
    return Pick(candidates, Extreme::Least, &CCharacter::GetHealthPercentage);
}

CCharacter* GetHighestPercentHPCharacter(Candidates candidates) {
    return Pick(candidates, Extreme::Most, &CCharacter::GetHealthPercentage);
}

CCharacter* GetLowestDamageCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Extreme::Least, DamageIn(element));
}

CCharacter* GetHighestDamageCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Extreme::Most, DamageIn(element));
}

CCharacter* GetLowestResistanceCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Extreme::Least, ResistanceTo(element));
}

CCharacter* GetHighestResistanceCharacter(Candidates candidates, EElemental element) {
    return Pick(candidates, Extreme::Most, ResistanceTo(element));
}

CCharacter* GetRandomCharacter(Candidates candidates) {
    // Also keeps the remainder below from dividing by zero.
    if (candidates.empty()) return nullptr;
    // The draw is from 0 to 99 whatever the number of candidates, and the remainder makes it an
    // index: with 3 candidates, a draw of 50 gives index 2.
    return candidates[static_cast<size_t>(CGameUtility::LogicalRandomInRange(0, 99)) % candidates.size()];
}

}  // namespace VORN::NPC
