/*
 * Picks characters from the entity manager's list by scan mode, distance and shape. A mode is
 * first turned into a set of demands, which Search checks for each candidate before its distance
 * is measured. The arc, plus and straight scans run the ring scan and then erase whoever stands
 * outside their shape, so they can only narrow its result. The single picks, apart from the random
 * one, scan without an ignore list and choose the extreme of one measure. Erasing keeps the order
 * of creation, on which the choice among equals depends.
 */
#include "battle/rules/CGameUtility.Targets.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/rules/PickExtreme.h"
#include "core/CGameUtility.Random.h"
#include "core/ZMathHelper.h"

using engine::Vector3;
using VORN::EScanMode;
namespace ZMathHelper = ZCore::ZMathHelper;

namespace CGameUtility {
namespace {

// What a scan mode asks of a character; a set of flags.
enum Demand : unsigned {
    // Each value is a bit of its own, so demands add up: Enemy, Alive and Hero make 1 + 4 + 32 =
    // 37. A candidate has to meet all that are set.
    Enemy = 1,
    Ally = 2,
    Alive = 4,
    NotCaster = 8,
    SameElement = 16,
    Hero = 32,
    Pet = 64
};

unsigned DemandsOf(EScanMode mode) {
    using enum EScanMode;
    // Three modes that share their demands and differ only in the Hero or Pet bit, which DemandsOf
    // adds. A new mode needs a place in a row, or it demands nothing.
    struct Family {
        EScanMode anybody, heroes, pets;
        unsigned demands;
    };
    static constexpr Family Families[] = {
        {AllEnemyAlive, AllEnemyAlive_Hero, AllEnemyAlive_Pet, Enemy | Alive},
        {AllEnemy, AllEnemy_Hero, AllEnemy_Pet, Enemy},
        {AllEnemyElementAlive, AllEnemyElementAlive_Hero, AllEnemyElementAlive_Pet,
         Enemy | Alive | SameElement},
        {AllAlive, AllAlive_Hero, AllAlive_Pet, Alive},
        {AllAlliance, AllAlliance_Hero, AllAlliance_Pet, Ally},
        {AllAllianceAlive, AllAllianceAlive_Hero, AllAllianceAlive_Pet, Ally | Alive},
        {AllAllianceAliveWithOutMC, AllAllianceAliveWithOutMC_Hero, AllAllianceAliveWithOutMC_Pet,
         Ally | Alive | NotCaster},
        {AllAllianceElementAlive, AllAllianceElementAlive_Hero, AllAllianceElementAlive_Pet,
         Ally | Alive | SameElement},
        {AllAllianceAliveElementWithOutMC, AllAllianceAliveElementWithOutMC_Hero,
         AllAllianceAliveElementWithOutMC_Pet, Ally | Alive | SameElement | NotCaster},
    };
    for (const Family& family : Families) {
        if (mode == family.anybody) return family.demands;
        if (mode == family.heroes) return family.demands | Hero;
        if (mode == family.pets) return family.demands | Pet;
    }
    // With no demands, Accepts turns away only the ignored: both teams, the dead and the caster
    // pass.
    return 0;
}

// Who is looked for, and by whom. The caster is needed only by the demands that speak of it.
struct Search {
    unsigned demands;
    VORN::ETeam team;
    // May be null only while neither NotCaster nor SameElement is set, since Accepts reads it for
    // these two without a check.
    const CEntity* caster;
    // A view of the caller's list, which has to outlive the search.
    IgnoredUDIDs ignored;

    bool Accepts(const CCharacter& candidate) const {
        if (demands & Enemy && candidate.GetTeam() == team) return false;
        if (demands & Ally && candidate.GetTeam() != team) return false;
        if (demands & Alive && !candidate.IsAlive()) return false;
        if (demands & NotCaster && candidate.UDID() == caster->UDID()) return false;
        if (demands & SameElement && candidate.GetElement() != caster->GetElement()) return false;
        if (demands & Hero && !candidate.IsHero()) return false;
        // Creeps count as pets here, so a Pet mode finds both.
        if (demands & Pet && !candidate.IsPet() && !candidate.IsCreep()) return false;
        return std::ranges::find(ignored, candidate.UDID()) == ignored.end();
    }
};

float BodyRadius(const CCharacter& character) {
    // Without a stat block the body shrinks to a point, and only its position counts for the ring
    // and the shapes.
    const CCharacterData* stats = character.GetCharacterData();
    return stats ? stats->GetBodyRadius() : 0;
}

Targets Scan(const CEntity* caster, Vector3 point, EScanMode mode, uint16_t rangeMax, uint16_t rangeMin) {
    Targets found;
    // The answer can be dropped: for a null caster the list stays empty, and the picks then have
    // no candidates.
    FindTargetAOE(caster, point, mode, found, {}, rangeMax, rangeMin);
    return found;
}

CCharacter* PickByDistance(const Targets& candidates, Extreme extreme, Vector3 point) {
    // Measures to the middle of the body, while the scan before it counted the body's edge. A
    // large body can thus be in range by its edge and still lose to a smaller one whose middle is
    // nearer.
    return PickExtreme(candidates, extreme, [point](const CCharacter& candidate) {
        return ZMathHelper::Distance(point, candidate.GetPosition());
    });
}

CCharacter* PickByStat(const Targets& candidates, Extreme extreme, VORN::EEntityDataFields field) {
    return PickExtreme(candidates, extreme, [field](const CCharacter& candidate) {
        // A missing stat competes as 0, so among positive values it wins the search for the least
        // and loses the one for the most.
        return ReadStat(candidate, field).value_or(0);
    });
}

// Takes its own copy of the list because it erases from it. As soon as one hero is among the
// candidates, all others drop out before fury is compared: a hero with 10 beats a pet with 90 even
// when the most is wanted. Without heroes, everyone found competes.
CCharacter* PickByFury(Targets candidates, Extreme extreme) {
    if (std::ranges::any_of(candidates, &CCharacter::IsHero))
        std::erase_if(candidates, std::not_fn(&CCharacter::IsHero));
    return PickExtreme(candidates, extreme, &CCharacter::GetFury);
}

}  // namespace

bool FindTargetAOE(const CEntity* character, Vector3 actionPosition, EScanMode scanMode, Targets& lsTarget,
                   IgnoredUDIDs lsIgnoreUDID, uint16_t rangeMax, uint16_t rangeMin) {
    // Cleared before the check for a caster, so a failed scan never leaves old targets behind.
    lsTarget.clear();
    if (!character) return false;
    const Search search{DemandsOf(scanMode), character->GetTeam(), character, lsIgnoreUDID};
    for (CCharacter* candidate : CEntityManager::Instance()->Characters) {
        if (!search.Accepts(*candidate)) continue;
        const float distance = ZMathHelper::Distance(actionPosition, candidate->GetPosition());
        const float radius = BodyRadius(*candidate);
        // Either edge of the body may reach into the ring. With a radius of 50 and a rangeMax of
        // 500, a middle at 540 is found, as 490 is within range; with a rangeMin of 100, a middle
        // at 60 is found too, as its far edge lies at 110.
        if (distance - radius <= rangeMax && distance + radius >= rangeMin) lsTarget.push_back(candidate);
    }
    return true;
}

bool FindTargetAOE(VORN::ETeam team, Vector3 actionPosition, EScanMode scanMode, Targets& lsTarget,
                   IgnoredUDIDs lsIgnoreUDID, uint16_t rangeMax, uint16_t rangeMin) {
    lsTarget.clear();
    Search search{DemandsOf(scanMode), team, nullptr, lsIgnoreUDID};
    // There is no caster to compare with, so these modes lose every demand but Hero and Pet,
    // including those for team and life. AllAllianceAliveWithOutMC_Hero goes from 2 + 4 + 8 + 32 =
    // 46 to 32 and finds heroes of both teams, dead or alive. This also keeps Accepts from reading
    // the null caster.
    if (search.demands & (NotCaster | SameElement)) search.demands &= Hero | Pet;
    for (CCharacter* candidate : CEntityManager::Instance()->Characters) {
        if (!search.Accepts(*candidate)) continue;
        const float distance = ZMathHelper::Distance(actionPosition, candidate->GetPosition());
        // Only the near edge counts, and it is 0 when the point lies inside the body. With a
        // radius of 50 and a rangeMin of 100, a middle at 60 gives 10 and is left out, though the
        // scan with a caster would find it.
        const float toEdge = std::max(distance - BodyRadius(*candidate), 0.0f);
        if (toEdge <= rangeMax && toEdge >= rangeMin) lsTarget.push_back(candidate);
    }
    return true;
}

bool FindTargetAOEWithArc(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                          Vector3 actionPosition, EScanMode scanMode, float arcAngle, engine::Quaternion quat,
                          uint16_t rangeMax, uint16_t rangeMin) {
    if (!FindTargetAOE(character, actionPosition, scanMode, lsTarget, lsIgnoreUDID, rangeMax, rangeMin))
        return false;
    // The sector is checked for the living only; the dead whom the mode lets through stay wherever
    // they lie in the ring. CheckInView demands the two last arguments, but their values are not
    // used here.
    std::erase_if(lsTarget, [&](const CCharacter* target) {
        Vector3 relative;
        float distance = 0;
        return target->IsAlive() && !ZMathHelper::CheckInView(actionPosition, quat, target->GetPosition(),
                                                              arcAngle, rangeMax, relative, distance);
    });
    return true;
}

bool FindTargetAOEWithPlus(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                           Vector3 actionPosition, EScanMode scanMode, uint16_t thick, uint16_t rangeMax,
                           uint16_t rangeMin) {
    if (!FindTargetAOE(character, actionPosition, scanMode, lsTarget, lsIgnoreUDID, rangeMax, rangeMin))
        return false;
    std::erase_if(lsTarget, [&](const CCharacter* target) {
        const Vector3 offset = target->GetPosition() - actionPosition;
        // The smaller of the two offsets is the distance to the middle line of the nearer arm.
        const float toNearerArm = std::min(std::abs(offset.x), std::abs(offset.z));
        // Halving the distance doubles the reach of an arm, and of the body radius with it. With a
        // thick of 100 and a radius of 50, an offset of 280 gives 140 - 50 = 90 and stays, while
        // 320 gives 110 and goes; the limit is 300, against 150 for the straight band.
        return 0.5f * toNearerArm - BodyRadius(*target) > thick;
    });
    return true;
}

bool FindTargetAOEWithStraight(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                               Vector3 actionPosition, EScanMode scanMode, Vector3 direction, uint16_t thick,
                               uint16_t rangeMax, uint16_t rangeMin) {
    if (!FindTargetAOE(character, actionPosition, scanMode, lsTarget, lsIgnoreUDID, rangeMax, rangeMin))
        return false;
    std::erase_if(lsTarget, [&](const CCharacter* target) {
        const Vector3 offset = target->GetPosition() - actionPosition;
        // Whoever has the middle behind the starting point is out, even if the body reaches across
        // it. Exactly sideways gives 0 and stays.
        if (engine::Dot(direction, offset) < 0) return true;
        // The cross product on the ground plane, divided by the length, gives the distance to the
        // line, so the direction need not be normalized. For direction (0, 0, 2) and offset (30,
        // 0, 40) it is 60 / 2 = 30.
        const float toLine =
            std::abs(offset.z * direction.x - offset.x * direction.z) / engine::Length(direction);
        return toLine - BodyRadius(*target) > thick;
    });
    return true;
}

CCharacter* FindTargetRandom(const CEntity* character, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition,
                             EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin) {
    constexpr int HighestLot = 1000;
    Targets found;
    FindTargetAOE(character, actionPosition, scanMode, found, lsIgnoreUDID, rangeMax, rangeMin);
    // Has to come before the draw: an empty list would mean a division by zero below, and the
    // generator stays untouched when nobody is found.
    if (found.empty()) return nullptr;
    // The remainder turns the lot into an index: a lot of 7 among 3 candidates picks index 1. The
    // order of the list therefore decides who is hit by a given draw.
    return found[static_cast<size_t>(LogicalRandomInRange(0, HighestLot)) % found.size()];
}

CCharacter* FindTargetClosest(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                              uint16_t rangeMax, uint16_t rangeMin) {
    return PickByDistance(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Least,
                          actionPosition);
}

CCharacter* FindTargetFarthest(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                               uint16_t rangeMax, uint16_t rangeMin) {
    return PickByDistance(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Most,
                          actionPosition);
}

// Compares shares rather than points: 300 of 1000 is 30 percent and goes before 200 of 400, which
// FindTargetMinHealth would pick.
CCharacter* FindTargetMinHealthPercentage(const CEntity* character, Vector3 actionPosition,
                                          EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin) {
    return PickExtreme(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Least,
                       &CCharacter::GetHealthPercentage);
}

CCharacter* FindTargetMaxHealthPercentage(const CEntity* character, Vector3 actionPosition,
                                          EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin) {
    return PickExtreme(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Most,
                       &CCharacter::GetHealthPercentage);
}

CCharacter* FindTargetMinHealth(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                                uint16_t rangeMax, uint16_t rangeMin) {
    return PickExtreme(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Least,
                       &CCharacter::GetHealth);
}

CCharacter* FindTargetMaxHealth(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                                uint16_t rangeMax, uint16_t rangeMin) {
    return PickExtreme(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Most,
                       &CCharacter::GetHealth);
}

CCharacter* FindTargetMinFury(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                              uint16_t rangeMax, uint16_t rangeMin) {
    return PickByFury(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Least);
}

CCharacter* FindTargetMaxFury(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                              uint16_t rangeMax, uint16_t rangeMin) {
    return PickByFury(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Most);
}

CCharacter* FindTargetMinStat(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                              VORN::EEntityDataFields field, uint16_t rangeMax, uint16_t rangeMin) {
    return PickByStat(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Least, field);
}

CCharacter* FindTargetMaxStat(const CEntity* character, Vector3 actionPosition, EScanMode scanMode,
                              VORN::EEntityDataFields field, uint16_t rangeMax, uint16_t rangeMin) {
    return PickByStat(Scan(character, actionPosition, scanMode, rangeMax, rangeMin), Extreme::Most, field);
}

CCharacter* FindTargetAtCrowded(const CEntity* character, EScanMode scanMode, uint16_t rangeMax,
                                uint16_t rangeMin) {
    // Checked here because the position is read before Scan could deal with a null caster.
    if (!character) return nullptr;
    const Targets crowd = Scan(character, character->GetPosition(), scanMode, rangeMax, rangeMin);
    // Keeps the average below from dividing by zero.
    if (crowd.empty()) return nullptr;
    Vector3 sum;
    for (const CCharacter* member : crowd) sum += member->GetPosition();
    // The middle is the average of all positions, not the densest spot: members at 0, 10 and 50
    // along one axis give 20, and the one at 10 is picked. The caster counts, and can be picked
    // itself, when the mode lets it in.
    return PickByDistance(crowd, Extreme::Least, sum / static_cast<float>(crowd.size()));
}

}  // namespace CGameUtility
