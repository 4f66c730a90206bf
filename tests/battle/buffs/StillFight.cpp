/*
 * Sets up a fight of five fighters held still, so that a change in health, a stat or the particles
 * can be put down to the buff under test. The constructor places and locks them, Give puts a buff
 * on the hero and runs the fight until it works, and Strike, Power and Particles measure the
 * effect. The methods that change the fight also step it, so a test can measure right after the
 * call.
 */
#include "battle/buffs/StillFight.h"

#include "engine/scene/SceneObject.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "support/Dummies.h"
#include "support/Sight.h"

namespace {

Fighter Still(std::string name, std::string like, const std::string& element, const char* power,
              engine::Vector3 position) {
    // Health and fury do not come back by themselves, which would blur the differences a test
    // measures.
    return Dummy(std::move(name),
                 {{"Elemental", element},
                  {"Damage_" + element, "10"},
                  {"DamagePower_Fire", "1"},
                  {"SkillPower_Physical", power},
                  {"HPRegen", "0"},
                  {"FuryMax", "1000"},
                  {"FuryRegen", "0"}},
                 position, std::move(like));
}

}  // namespace

StillFight::StillFight()
    : Skirmish(
          {Still("hero", "h2", "Fire", "100", {0, 0, 0}), Still("ally", "c1", "Fire", "100", {-100, 0, 0})},
          {Still("brute", "c1", "Physical", "200", {200, 0, 0}),
           Still("archer", "c5", "Ice", "50", {300, 0, 100}),
           Still("tower", "t1", "Physical", "100", {400, 0, -100})}) {
    // With a target they would set out.
    for (CCharacter* character : {&hero, &ally, &brute, &archer, &tower}) {
        character->AddLockMove();
        character->AddLockAttack();
    }
}

engine::Ref<CBuffBase> StillFight::Give(BuffType type, Params params) {
    // Buffs differ in how they spell this key. try_emplace keeps what the caller has set: with
    // BuffTime 5, the other two spellings still become 100.
    for (const char* key : {"BuffTime", "Bufftime", "bufftime"}) params.try_emplace(key, "100");
    const engine::Ref<CBuffBase> buff = Buff("hero", type, std::move(params));
    Step(4);
    return buff;
}

void StillFight::RemoveBuffs() {
    hero.ActionRemoveAllBuff();
    Step(2);
}

int StillFight::Strike(CCharacter& attacker, CCharacter& victim, VORN::DamageByElement damage,
                       VORN::EHitType type) {
    const int before = victim.GetHealth();
    victim.ApplyDamage(&attacker, type, damage, VORN::EApllyDamageCondition::isAccuracy, false);
    // Stepping before the second reading lets what a buff does in answer to the blow count too.
    Step();
    return before - victim.GetHealth();
}

float StillFight::Power(const CCharacter& character) {
    return character.GetStat(VORN::EEntityDataFields::SkillPower_Physical);
}

int StillFight::Particles(uint16_t id) {
    int count = 0;
    for (const auto* particle : Sight::AllShown<CPoolerObjectParticle>())
        count += particle->isAlive && particle->ParticleInfo.ID == id;
    return count;
}
