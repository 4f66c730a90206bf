/*
 * Stages a fight around one shipped skill and keeps a tally of what it does, so that a test can
 * state the outcome as a chain of calls. The constructor picks the skill's owner, strips it of its
 * other skills and chance effects, and listens to the damage that everybody receives. Time moves
 * through Step, which adds up casts, healing and held statuses. The expectations wait on those
 * tallies with Until and then compare them. Tallies run from the start of the stage and are not
 * cleared between calls.
 */
#include "battle/skills/Stage.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/TestSkills.h"
#include "engine/Numbers.h"
#include "model/skills/CAbility.h"
#include "presentation/pools/CPoolerSkill.h"
#include "support/Dummies.h"
#include "tables/CDataManager.h"

using VORN::EEntityDataFields;
using VORN::EStatus;

namespace {

// Names as Stage::Who takes them, where "me" stands for the owner. Step and the constructor go
// through this list, so a fighter left out of it would have no tallies.
constexpr const char* Everybody[] = {"me", "ally", "foe", "second", "far"};
constexpr uint32_t FirstAbility = 100000, HiddenSlot = 5;
constexpr uint32_t TailSweep = 31301;  // another slot of its boss casts it
// In seconds: how long Until waits before it gives up, and how long Hits and Heals let the effect
// run on after its first sign.
constexpr float LongestWait = 60, LongestEffect = 6;

// Anybody may have a gem, a tablet or a fate.
std::string OwnerOf(uint32_t skillID) { return skillID < FirstAbility ? OwnerOfSkill(skillID) : "h2"; }

// Its slots, emptied of all but this skill, the ultimate and the hidden one.
std::string SlotsFor(uint32_t skillID) {
    // Such a skill belongs to no character's slots, so its bearer gets none at all and the
    // constructor casts it directly.
    if (skillID >= FirstAbility) return "0";
    std::vector<std::string> slots;
    const auto owner = CDataManager::Instance()->GetCharacterData(OwnerOf(skillID), false);
    for (const uint32_t own : owner->GetSkillID()) {
        // A dropped skill becomes 0 instead of being left out, so the kept ones stay in their
        // slots. For 10203 that keeps 10203 itself, 10200 and 10205.
        const bool isKept = own == skillID || own % 100 == 0 || own % 100 == HiddenSlot || own == TailSweep;
        slots.push_back(engine::ToText(isKept ? own : 0));
    }
    return engine::Join(slots, ",");
}

Fighter Performer(uint32_t skillID) {
    Fighter performer{.name = OwnerOf(skillID),
                      .stats = {{"SkillID", SlotsFor(skillID)}, {"Chance_Accuracy", "1"}},
                      .position = engine::Vector3(),
                      .skillLevel = Stage::Level};
    // Critical hits would blur the damage that Hits compares to within one point, and fury gained
    // by fighting would bring on an ultimate that the test did not ask for.
    for (const char* stat : {"Chance_Critical", "FuryRegen", "FuryChargeForEveryAttack",
                             "FuryChargeForEveryLastHit", "FuryChargeForEveryPercentHPLost"})
        performer.stats[stat] = "0";
    // Here even a raider goes for the foe before him.
    if (CDataManager::Instance()->GetCharacterData(performer.name, false)->GetBehaviourTree() == "Raider")
        performer.stats["BehaviourTree_v002"] = "Fighter";
    return performer;
}

Fighter Extra(const char* name, const char* element, engine::Vector3 position, const char* like = "") {
    return Dummy(name,
                 {{"HP", engine::ToText(Stage::FullHealth)},
                  {"Elemental", element},
                  {"FuryRegen", "0"},
                  {"FuryChargeForEveryPercentHPLost", "0"},
                  {"SkillPower_Physical", "100"}},
                 position, like);
}

}  // namespace

Stage::Stage(uint32_t skillID)
    : mSkillID(skillID),
      mOwner(OwnerOf(skillID)),
      mFight({Performer(skillID), Extra("ally", "Fire", {-100, 0, 0}, "h2")},
             {Extra("foe", "Arcane", {55, 0, 0}), Extra("second", "Ice", {110, 0, 0}),
              Extra("far", "Ice", {-200, 0, 240})}) {
    for (const char* name : Everybody) {
        const CCharacter* victim = &Who(name);
        // Sorts each hit by its type as it lands, under the one who received it. Lists keep the
        // order of the hits, which Hits relies on.
        Who(name).OnReceiveDamage.Add(this, [this, victim](CCharacter&, int damage, VORN::EHitType type) {
            (VORN::IsNormalHit(type) ? mNormalHits : mSkillHits)[victim].push_back(damage);
        });
    }
    if (skillID >= FirstAbility) Cast(skillID);
    Pass(0.3f);
}

// Searches the skill's configuration at Level. An unknown name throws, and so does a skill without
// configuration, so a misspelt figure cannot pass as 0.
float Stage::operator[](Name figure) const {
    for (const auto& [key, value] : CAbility::GetSkillConfig(mSkillID, Level).value_or(SkillValues())) {
        if (key == figure) return engine::ParseNumber<float>(value).value();
    }
    throw std::runtime_error("the skill has no figure " + std::string(figure));
}

// Reads my skill power at the moment of the call, so a buff active then counts. A figure of 150
// with 200 skill power gives 300.
float Stage::Power(Name figure) const {
    return (*this)[figure] / 100 * Who("me").GetStat(EEntityDataFields::SkillPower_Physical);
}

// Casts are noted before the fight moves on, so one that starts during a step is seen at the
// beginning of the next.
void Stage::Step() {
    for (const auto& cast : CPoolerSkill::GetInstance()->Pooler().UsingCollection())
        mSkillsCast.insert(cast->GetSkillID());
    std::map<const CCharacter*, int> before;
    for (const char* name : Everybody) before[&Who(name)] = Who(name).GetHealth();
    mFight.Step();
    for (const auto& [character, health] : before) {
        // Counts the net gain of a step: 50 healed and 30 lost in the same step make 20. Health
        // that Wound sets between steps is not taken for healing.
        mHealed[character] += std::max(character->GetHealth() - health, 0);
        for (int index = 0; index < static_cast<int>(EStatus::Count); ++index) {
            const auto status = static_cast<EStatus>(index);
            if (character->HasStatus(status)) ++mStepsHeld[{character, status}];
        }
    }
}

// Goes through Step rather than the fight's own Pass, which would leave the tallies behind. The
// time is rounded to whole steps.
Stage& Stage::Pass(float seconds) {
    for (int steps = engine::Round(seconds / Skirmish::StepSeconds); steps > 0; --steps) Step();
    return *this;
}

// Looks before each step, so a condition that already holds takes no time. After LongestWait the
// test is marked as failed, but the chain goes on.
Stage& Stage::Until(const std::function<bool()>& holds, Name what) {
    for (int steps = engine::Round(LongestWait / Skirmish::StepSeconds); steps > 0 && !holds(); --steps)
        Step();
    EXPECT_TRUE(holds()) << "never came: " << what;
    return *this;
}

Stage& Stage::Ultimate() {
    CCharacter& me = Who("me");
    me.SetAutoPlaySkill(true);
    me.SetFury(me.GetStat(EEntityDataFields::FuryMax));
    // Dividing and multiplying by 100 clears the slot digits: 10203 becomes 10200, the ultimate of
    // the same owner.
    return Until([this] { return mSkillsCast.contains(mSkillID / 100 * 100); }, "the ultimate").Pass(0.3f);
}

Stage& Stage::Cast(uint32_t skillID) {
    Who("me").ActiveSkillID(skillID, Level);
    return Pass(0.3f);
}

Stage& Stage::Wound(Name name, float shareLeft) {
    Who(name).SetHealth(Who(name).GetStat(EEntityDataFields::HP) * shareLeft);
    return Pass(0.5f);
}

Stage& Stage::Revive() {
    mFight.Revive(mOwner, Who("me").GetHealth());
    return *this;
}

// Applies the damage directly, without waiting for the foe to swing. Its normal type files it with
// the normal hits, away from those that Hits checks.
Stage& Stage::Strike(Name victim, int damage) {
    CGameUtility::ApplyDamage(&Who("foe"), &Who(victim),
                              {.damage = VORN::ElementDamages::InAll(damage),
                               .type = VORN::EHitType::Normal,
                               .flags = {.isPierceResistance = VORN::HitFlags::Yes}});
    return Pass(0.1f);
}

Stage& Stage::Rest() {
    Who("me").AddStatus(EStatus::LockAttack);
    return *this;
}

// With nothing expected it neither waits nor rests, and checks that no hit has come so far.
// Otherwise it waits for the first hit, stops my attacks and lets the rest of the effect play out.
Stage& Stage::Hits(Name victim, const std::vector<Blows>& expected) {
    if (!expected.empty())
        Until([&] { return !SkillHits(victim).empty(); }, "a hit").Rest().Pass(LongestEffect);
    std::vector<testing::Matcher<double>> matchers;
    // Spreads each entry into single hits: {{2, 50}, {1, 80}} expects 50, 50, 80 in that order and
    // nothing more, each within 1.
    for (const auto& [count, damage] : expected)
        matchers.insert(matchers.end(), static_cast<size_t>(count), testing::DoubleNear(damage, 1));
    const std::vector<int> hits = SkillHits(victim);
    EXPECT_THAT(std::vector<double>(hits.begin(), hits.end()), testing::ElementsAreArray(matchers)) << victim;
    return *this;
}

Stage& Stage::Holds(Name victim, EStatus status, float seconds) {
    // The reference creates the entry at 0 if need be and stays valid while the map grows, so the
    // wait below sees Step count it up.
    const int& steps = mStepsHeld[{&Who(victim), status}];
    Until([&] { return steps > 0; }, "the status").Rest();
    Until([&] { return !Who(victim).HasStatus(status); }, "the end of the status");
    // Compares the sum of all steps with the status since the stage began, so an earlier spell of
    // it counts as well.
    EXPECT_NEAR(static_cast<float>(steps) * Skirmish::StepSeconds, seconds, 0.11) << victim;
    return *this;
}

Stage& Stage::Heals(Name patient, float points) {
    const int& healed = mHealed[&Who(patient)];
    Until([&] { return healed > 0; }, "a heal").Rest().Pass(LongestEffect);
    EXPECT_NEAR(healed, points, 1) << patient;
    return *this;
}

// The tolerance is a thousandth of the value, 0.2 for 200, so an expected 0 has to be met exactly.
Stage& Stage::Has(Name name, EEntityDataFields stat, float value) {
    return Until([&] { return std::abs(Who(name).GetStat(stat) - value) <= value * 0.001f; },
                 engine::Format("{0} {1} for {2}", engine::EnumName(stat), value, name));
}

Stage& Stage::HasFury(Name name, float fury) {
    return Until([&] { return Who(name).GetFury() == engine::Round(fury); },
                 engine::Format("{0} fury for {1}", fury, name));
}
