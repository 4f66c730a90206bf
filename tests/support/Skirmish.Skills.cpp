/*
 * Gives orders to single fighters of a running skirmish: to stand elsewhere, carry a buff, cast a
 * skill, or fall and rise again. Names are looked up through operator[], which throws for an
 * unknown one.
 */
#include "support/Skirmish.h"

#include "battle/buffs/BuffTypes.h"
#include "battle/buffs/CBuffBase.h"
#include "battle/entities/character/CCharacter.h"
#include "presentation/pools/CPoolerSkill.h"

void Skirmish::Place(std::string_view name, engine::Vector3 position) const {
    (*this)[name].SetPosition(position);
    (*this)[name].SetTargetPoint(position);
}

engine::Ref<CBuffBase> Skirmish::Buff(std::string_view name, BuffType type, Params params) {
    params.try_emplace("SkillLevel", "1");
    for (const char* key : {"Caster", "Target"}) {
        // A value that was given is kept. The name of a fighter is replaced by its UDID; other
        // text passes unchanged.
        std::string& who = params.try_emplace(key, name).first->second;
        if (mFighters.contains(who)) who = engine::ToText((*this)[who].UDID());
    }
    return &(*this)[name].ActionAddBuff(type, std::move(params));
}

void Skirmish::Revive(std::string_view name, int health) {
    CCharacter& character = (*this)[name];
    character.SetHealth(0);
    // Takes 40 steps, so that the battle runs with the fighter at 0 health before it gets any
    // back.
    Pass(1s);
    character.SetHealth(static_cast<float>(health));
    character.SetRevival(true);
    Pass(1s);
}

void Skirmish::Cast(std::string_view name, uint32_t skillID, std::string_view target, uint16_t level) {
    if (target.empty()) return (*this)[name].ActiveSkillID(skillID, level);
    CPoolerSkill::GetInstance()->SpawnSkill((*this)[name].UDID(), skillID, level, (*this)[target].UDID(),
                                            VORN::EAction::SKILL_SPAWN_TARGETENTITY);
}
