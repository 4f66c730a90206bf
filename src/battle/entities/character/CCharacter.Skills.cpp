/*
 * Keeps a character's skills in slots and casts them. The ActiveSkill methods find a skill by slot
 * or ID, remember it in mSkillData and pass it to Cast, which checks that it is learnt, picks a
 * target and has CPoolerSkill spawn it. GetSkillData fills missing slots from the data tables, so
 * a cast by ID may lengthen the slot list. Buff calls are handed on to mBuffManager.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/buffs/CBuffManager.h"
#include "battle/control/selectors/CSelectCharacterFactory.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/Characters.h"
#include "battle/skills/CSkillComponentData.h"
#include "presentation/pools/CPoolerSkill.h"
#include "tables/CDataManager.h"

using namespace VORN;

namespace {

// NONE for the kinds that a character does not cast by itself.
EAction SpawnCommandOf(ESkillSlotType type) {
    switch (type) {
        case ESkillSlotType::PASSIVE:
        case ESkillSlotType::INSTANT:
        case ESkillSlotType::INSTANT_NOT_INTERRUPT: return EAction::SKILL_SPAWN_INSTANCE;
        case ESkillSlotType::UNIT: return EAction::SKILL_SPAWN_TARGETENTITY;
        default: return EAction::NONE;
    }
}

bool IsLearnt(const CSkillComponentData* skill) {
    return skill && CCharacter::IsSkillActive(skill->SkillID, skill->GetSkillLevel());
}

}  // namespace

void CCharacter::SetAutoPlaySkill(bool value) {
    mAutoPlaySkill.SetValue(value ? 1 : 0);
    OnFuryChangeTrigger();
}

CSkillComponentData* CCharacter::GetSkillSlot(int index) const {
    // A negative index turns into a huge unsigned number and fails the size check, so -1 gives
    // null like any slot beyond the end.
    const auto slot = static_cast<size_t>(index);
    return slot < SkillComponentDataList.size() ? SkillComponentDataList[slot].get() : nullptr;
}

void CCharacter::SetSkillComponent(int index, const CSkillComponentData& data) {
    const auto slot = static_cast<size_t>(index);
    uint16_t level = 0;
    // With levels {3, 5}, slot 1 gets 5 and slot 2, which has no entry, gets 1. Without a list of
    // levels the skill gets 0. Statistical skills get 1 in either case.
    if (mSkillLevels) level = slot < mSkillLevels->size() ? (*mSkillLevels)[slot] : 1;
    SetSkillComponent(index, data, data.IsStatisticalSkill() ? 1 : level);
}

CCharacter::SkillSlot CCharacter::SetSkillComponent(int index, const CSkillComponentData& data,
                                                    uint16_t level) {
    if (index < 0) return nullptr;
    // The slot holds a clone, so setting the level leaves the source data as it was.
    const auto skill = std::make_shared<CSkillComponentData>(CSkillComponentData::Clone(data));
    skill->SetUserSkillLevel(level);
    const auto slot = static_cast<size_t>(index);
    // Slots skipped by the resize stay null, which is why readers of the list check each entry.
    if (SkillComponentDataList.size() <= slot) SkillComponentDataList.resize(slot + 1);
    return SkillComponentDataList[slot] = skill;
}

// A skill already in a slot comes back with the level it has there; the level given here is used
// only when the skill is added from the tables.
CCharacter::SkillSlot CCharacter::GetSkillData(uint32_t skillID, uint16_t level) {
    SkillSlot found;
    for (const SkillSlot& slot : SkillComponentDataList) {
        // No early exit: if two slots share the ID, the later one wins.
        if (slot && slot->SkillID == skillID) found = slot;
    }
    if (found) return found;
    for (const auto& skill : CDataManager::Instance()->ListSkillComponentData()) {
        if (skill->SkillID != skillID) continue;
        // Appended behind the last slot, so existing indices keep their meaning.
        found = SetSkillComponent(static_cast<int>(SkillComponentDataList.size()), *skill, level);
    }
    return found;
}

bool CCharacter::IsSkillActive(int index) const { return IsLearnt(GetSkillSlot(index)); }

void CCharacter::ActiveSkillIndex(int index, SkillParameters parameters) {
    mSkillData = GetSkillSlot(index) ? SkillComponentDataList[static_cast<size_t>(index)] : nullptr;
    if (mSkillData) Cast(*mSkillData, *mSkillData, 0, parameters);
}

void CCharacter::ActiveSkillID(uint32_t skillID, uint16_t level, SkillParameters parameters) {
    mSkillData = GetSkillData(skillID, level);
    if (mSkillData) Cast(*mSkillData, *mSkillData, 0, parameters);
}

void CCharacter::ActiveSubSkill(uint32_t skillID, uint32_t subSkillID, uint16_t targetUDID,
                                SkillParameters parameters) {
    mSkillData = GetSkillData(skillID, 1);
    if (!mSkillData) return;
    // The part takes over the level of its main skill if it has to be added.
    mSubSkillData = GetSkillData(subSkillID, mSkillData->GetSkillLevel());
    if (mSubSkillData) Cast(*mSkillData, *mSubSkillData, targetUDID, parameters);
}

// The main skill decides whether the cast is allowed, its kind and its level; the part supplies
// the ID to spawn and the selectors for the target. For plain casts both are the same skill.
void CCharacter::Cast(const CSkillComponentData& skill, const CSkillComponentData& part, uint16_t targetUDID,
                      const SkillParameters& parameters) {
    if (!IsLearnt(&skill)) return;
    const CEntity* target = SkillSelectTarget(part, targetUDID);
    SpawnSkill(skill.SkillType, part.SkillID, skill.GetSkillLevel(), target, parameters);
}

CEntity* CCharacter::SkillSelectTarget(const CSkillComponentData& skillData, uint16_t targetUDID) {
    // A target that was named and found is taken without asking the selectors.
    if (CEntity* given = CEntityManager::Instance()->FindEntityByUDID(targetUDID)) return given;
    CEntity* chosen = nullptr;
    for (const auto& description : skillData.ListTargetSelector) {
        // Selectors are tried in order until one yields a living entity. If none does, the last
        // result stands, which may be null or dead.
        if (chosen && chosen->IsAlive()) break;
        if (INpcSelector* selector = CSelectCharacterFactory::Create(*description))
            chosen = selector->SelectUnit(this);
    }
    return chosen;
}

void CCharacter::SpawnSkill(ESkillSlotType skillType, uint32_t skillID, uint16_t skillLevel,
                            const CEntity* target, const SkillParameters& parameters) {
    const EAction command = SpawnCommandOf(skillType);
    CPoolerSkill* pool = CPoolerSkill::Instance();
    // Kinds without a spawn command end here quietly.
    if (command == EAction::NONE || !pool) return;
    pool->SpawnSkill(UDID(), skillID, skillLevel, UDIDOf(target), command, parameters.get());
}

void CCharacter::CancelSkill(const CSkillComponentData* skillData, std::string_view conditionDisable) {
    // Searches for a piece of text, so a longer word that contains the condition matches too.
    if (skillData && skillData->CancelBy.find(conditionDisable) != std::string::npos)
        SetSkillType(ESkillSlotType::None);
}

CBuffBase& CCharacter::ActionAddBuff(BuffType buffType, SharedParams values) {
    return mBuffManager->AddBuff(buffType, std::move(values));
}

CBuffBase& CCharacter::ActionAddBuff(BuffType buffType, Params values) {
    // The values become shared and constant, the form that the other overload takes.
    return ActionAddBuff(buffType, std::make_shared<const Params>(std::move(values)));
}

void CCharacter::ActionRemoveBuff(uint16_t buffID) { mBuffManager->RemoveBuff(buffID); }

void CCharacter::ActionRemoveAllBuff() { mBuffManager->RemoveAllBuff(); }

void CCharacter::ActionRemoveNonePassiveBuffs() { mBuffManager->RemoveNonePassiveBuff(); }
