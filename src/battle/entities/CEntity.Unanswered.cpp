/*
 * Fallbacks for entity kinds that do not override these methods. Each logs an error naming the
 * operation and the entity, then carries on: setters leave the entity unchanged, and getters
 * return a default value. A caller therefore cannot tell from the result alone that the question
 * went unanswered.
 */
#include "battle/entities/CEntity.h"

#include "engine/Log.h"

// Questions that only some kinds can answer: asking another one is a mistake of the caller.

namespace {

// ToString is virtual, so the log shows the entity as its own kind describes itself.
void NotImplemented(const CEntity& entity, std::string_view operation) {
    engine::LogError(std::string(operation) + " is not implemented by " + entity.ToString());
}

}  // namespace

void CEntity::SetHealth(float) { NotImplemented(*this, "SetHealth"); }
void CEntity::SetFury(float) { NotImplemented(*this, "SetFury"); }
void CEntity::SetShield(VORN::EElemental, uint16_t) { NotImplemented(*this, "SetShield"); }
void CEntity::SetDefaultIAS() { NotImplemented(*this, "SetDefaultIAS"); }
void CEntity::SetAutoPlaySkill(bool) { NotImplemented(*this, "SetAutoPlaySkill"); }
void CEntity::SetStunPhysicalValue(const Texts&) { NotImplemented(*this, "SetStunPhysicalValue"); }
void CEntity::SetTurnToMove(int) { NotImplemented(*this, "SetTurnToMove"); }
void CEntity::SetCommandSkillUIValue(float) { NotImplemented(*this, "SetCommandSkillUIValue"); }
void CEntity::OnDataCompomentChange() { NotImplemented(*this, "OnDataCompomentChange"); }

engine::Vector3 CEntity::GetTargetPoint() const {
    NotImplemented(*this, "GetTargetPoint");
    return {};
}

// None is also a valid target type, so only the log sets this answer apart.
VORN::ETargetType CEntity::GetTargetType() const {
    NotImplemented(*this, "GetTargetType");
    return VORN::ETargetType::None;
}

// An empty map, which callers can walk through without a special case.
CEntity::Texts CEntity::GetStunPhysicalValue() const {
    NotImplemented(*this, "GetStunPhysicalValue");
    return {};
}
