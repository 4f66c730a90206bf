/*
 * Runs tables of small fights in which one buff works on the hero and the health of five fighters
 * is the result. RunTrials builds a new TrialGround for each row, so nothing carries over; it
 * calls the row's before, gives the buff, calls meanwhile, waits, and compares HealthChanges with
 * the row. The functions that return Params build a row's keys and are joined with +, while Hit,
 * LetGo, Land, Stun and Walk serve the callbacks.
 */
#include "battle/buffs/Trials.h"

#include "battle/buffs/BuffArea.h"
#include "battle/buffs/CBuffBase.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/TestSkills.h"
#include "presentation/pools/CPooler.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* Names[] = {"hero", "friend", "ahead", "right", "far"};

// The first edge whose condition holds is taken, so a cast with a target does not hurt its caster
// as well.
constexpr std::string_view SubSkillGraph = R"(
    "OnActivate": { "> FuncApplyDamage": "targetudid > 0", "> FuncApplyDamage#2": "True" },
    "FuncApplyDamage": { "Caster": "{mc}", "Target": "{targetudid}", "hit.*": "", "> FuncDestroy": "True" },
    "FuncApplyDamage#2": { "Caster": "{mc}", "Target": "{mc}", "hit.*": "", "> FuncDestroy": "True" },
    "FuncDestroy": {})";

}  // namespace

TrialGround::TrialGround()
    : Skirmish({Post("hero", {}), Post("friend", {-100, 0, 0})},
               {Post("ahead", {0, 0, 100}), Post("right", {100, 0, 0}), Post("far", {0, 0, 400})}) {
    DefineSkill(
        DefineGraph(SubSkillGraph),
        R"("hit.UseDamageMode": 0, "hit.Percent": 0, "hit.Damage": 7, "hit.KeyOfReadDamage": "Stored")");
    // At half health a heal shows as well as a wound. HealthChanges goes through the same list, so
    // a fighter missing from it would change unseen.
    for (const char* name : Names) (*this)[name].SetHealth(FirstHealth);
    (*this)["hero"].SetRotation({});
}

TrialGround::Changes TrialGround::HealthChanges() const {
    Changes changes;
    for (const char* name : Names) {
        // The unchanged are left out, so comparing with a row's map also proves that nobody else
        // was touched. 470 health gives -30, and a death -500.
        if (Health(name) != FirstHealth) changes[name] = Health(name) - FirstHealth;
    }
    return changes;
}

void TrialGround::Hit(std::string_view attacker, std::string_view victim, int damage) const {
    CGameUtility::ApplyDamage(&(*this)[attacker], &(*this)[victim], {VORN::ElementDamages::InAll(damage)});
}

void TrialGround::LetGo(std::string_view attacker, std::string_view victim) const {
    (*this)[attacker].OnPreAttackTrigger((*this)[victim], VORN::EHitType::Normal);
}

void TrialGround::Land(std::string_view attacker, std::string_view victim) const {
    (*this)[attacker].OnPosAttackTrigger((*this)[victim], VORN::EHitType::Normal);
}

void TrialGround::Stun(std::string_view name) const {
    (*this)[name].SetStunPhysicalValue({{"stuntype", "0"}});
    (*this)[name].AddStun();
}

void TrialGround::Walk(std::string_view name) const { (*this)[name].SetTargetPoint({-600, 0, 200}); }

void RunTrials(const std::vector<Trial>& trials) {
    for (const Trial& trial : trials) {
        SCOPED_TRACE(
            engine::Format("row {0}, type {1}", &trial - trials.data() + 1, static_cast<int>(trial.type)));
        TrialGround ground;
        if (trial.before) trial.before(ground);
        const engine::Ref<CBuffBase> buff = ground.Buff("hero", trial.type, trial.params);
        ground.Step();
        EXPECT_EQ(buff->BadKey(), "");
        // With the step above this makes twelve. The first update comes in the fourth, so nine
        // have run when meanwhile is called.
        ground.Step(11);
        if (trial.meanwhile) trial.meanwhile(ground);
        ground.Pass(4s);
        EXPECT_EQ(ground.HealthChanges(), trial.healthChanges);
        // The reference turns false once the buff is gone, so this fails for one that outlives its
        // row.
        EXPECT_FALSE(buff);
    }
}

void StunHero(TrialGround& ground) { ground.Stun("hero"); }
void KillHero(TrialGround& ground) { ground["hero"].SetHealth(0); }

Params operator+(Params params, const Params& more) {
    for (const auto& [key, value] : more) params[key] = value;
    return params;
}

Params Hits(int damage) {
    return {{"UseDamageMode", "0"}, {"Percent", "0"}, {"Damage", engine::ToText(damage)}};
}

Params FlatHits(int damage) {
    Params params;
    // The other elements get their key too, with 0, so that none is missing: FlatHits(10) is 10
    // Physical and 0 elsewhere.
    for (const auto& [element, key] : FlatDamageKeys)
        params[key] = engine::ToText(element == VORN::EElemental::Physical ? damage : 0);
    return params;
}

Params Enemies(int range) { return {{"Range", engine::ToText(range)}, {"ScanMode", "1"}}; }

Params Allies(int range) { return {{"Range", engine::ToText(range)}, {"ScanMode", "3"}}; }

int ParticlesOut(int id) {
    const CPooler* pool = CPoolerManager::Instance()->Pooler(engine::ToText(id));
    return pool ? static_cast<int>(pool->PoolerOccupied().size()) : 0;
}
