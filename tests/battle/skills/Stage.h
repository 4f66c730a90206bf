#pragma once

#include "battle/entities/EEntityDataFields.h"
#include "support/Skirmish.h"

#include <set>

namespace VORN {
enum class EStatus : uint8_t;
}

// Where one shipped skill shows what it does. Its owner, "me", has learnt only that one and fights by itself,
// with the figures of its definition; it never misses, and gains no fury. The others only stand, without
// resistance: an "ally" behind it, the "foe" before it, a "second" behind that one, and one "far" away.
class Stage : public engine::Object {
public:
    using Name = std::string_view;
    // So many hits of so much.
    struct Blows {
        int count;
        float damage;
    };

    static constexpr int Level = 9;  // of the skill
    static constexpr int FullHealth = 20000;

    explicit Stage(uint32_t skillID);

    // A figure of the skill, as its description shows it; that percentage of my skill power.
    float operator[](Name figure) const;
    float Power(Name figure) const;
    CCharacter& Who(Name name) const { return mFight[name == "me" ? mOwner : name]; }

    // What happens.
    Stage& Ultimate();
    // As a pair's button or a line-up does it.
    Stage& Cast(uint32_t skillID);
    Stage& Wound(Name name, float shareLeft);
    // I fall, and am revived.
    Stage& Revive();
    // One normal attack of the foe, past all resistance.
    Stage& Strike(Name victim, int damage = 10);
    Stage& Pass(float seconds);
    Stage& Until(const std::function<bool()>& holds, Name what);
    // I swing no more.
    Stage& Rest();

    // What is expected. Each waits for it, and all but the last two leave me resting.
    Stage& Hits(Name victim, const std::vector<Blows>& expected);
    Stage& Holds(Name victim, VORN::EStatus status, float seconds);
    Stage& Heals(Name patient, float points);
    Stage& Has(Name name, VORN::EEntityDataFields stat, float value);
    Stage& HasFury(Name name, float fury);

    // All damage but that of normal attacks, hit by hit; and theirs.
    std::vector<int> SkillHits(Name victim) { return mSkillHits[&Who(victim)]; }
    std::vector<int> NormalHits(Name victim) { return mNormalHits[&Who(victim)]; }
    const std::set<uint32_t>& SkillsCast() const { return mSkillsCast; }

private:
    void Step();

    const uint32_t mSkillID;
    const std::string mOwner;
    Skirmish mFight;
    std::map<const CCharacter*, std::vector<int>> mSkillHits, mNormalHits;
    std::map<const CCharacter*, int> mHealed;
    std::map<std::pair<const CCharacter*, VORN::EStatus>, int> mStepsHeld;
    std::set<uint32_t> mSkillsCast;
};
