// Actions that give or take health and fury.

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/actions/SkillActions.h"
#include "engine/Numbers.h"

namespace {

VORN::Heal CalculateHeal(const SkillCall& call) {
    VORN::Heal heal;
    // All parameters of the call go into the calculation, so the keys that shape a heal are read
    // there and not in these actions.
    CGameUtility::CalculateHeal(call.All(), heal, call.SkillID());
    return heal;
}

void ApplyHeal(SkillCall& call) {
    // The chance is drawn first, so a lost draw ends the action before caster and target are read,
    // and nothing is logged.
    if (call.PassesChance() && call.NeedParties())
        CGameUtility::ApplyHeal(call.caster.Get(), call.target.Get(), CalculateHeal(call));
}

// The heal counts once for each percent of fury that the target lacks.
void ApplyHealByPercentFuryLost(SkillCall& call) {
    if (!call.NeedParties()) return;
    const CCharacterData* data = call.target->GetCharacterData();
    const float fullFury = data ? data->GetFury() : 0;
    // Without character data, or with a full fury of 0, the loss counts as 0, which also avoids a
    // division by zero. With 50 of 200 fury the target lacks 100 - 50 / 200 * 100 = 75 percent.
    const float lost = fullFury > 0 ? 100 - static_cast<float>(call.target->GetFury()) / fullFury * 100 : 0;
    VORN::Heal heal = CalculateHeal(call);
    // Rounding comes after the product, so fractions of a percent still count. A heal of 4 at a
    // loss of 75 becomes 300, and at full fury it becomes 0.
    heal.value = engine::Round(lost * static_cast<float>(heal.value));
    CGameUtility::ApplyHeal(call.caster.Get(), call.target.Get(), heal);
}

void ApplyFury(SkillCall& call) {
    float fury = 0;
    // The caster has to parse although only the target is used afterwards.
    if (!call.Need("Caster", call.caster).Need("Target", call.target).Need("fury", fury)) return;
    if (!call.target) return call.Fail("The target is not a character");
    call.target->ApplyFury(fury);
}

// Caster and target may be entities of any kind.
void ApplyFuryAOE(SkillCall& call) {
    uint16_t casterUDID = 0, targetUDID = 0, range = 0;
    VORN::EScanMode mode{};
    float fury = 0;
    // The result is not tested here because a failure stays in the call and the next line catches
    // it.
    call.Need("Caster", casterUDID).Need("Target", targetUDID).Need("range", range);
    if (!call.Need<uint16_t>("scanmode", mode).Need("fury", fury)) return;
    const CEntityManager& entities = *CEntityManager::Instance();
    const CEntity* centre = entities.FindEntityByUDID(targetUDID);
    if (!centre) return call.Fail("There is no such target");

    CGameUtility::Targets found;
    CGameUtility::FindTargetAOE(entities.FindEntityByUDID(casterUDID), centre->GetPosition(), mode, found, {},
                                range);
    // Everybody found gets the full amount; it is not shared out.
    for (CCharacter* character : found) character->ApplyFury(fury);
}

constexpr std::string_view Check = "[CSkillController] {4}(). SkillID: {0}. Please check : {1}. {2}";
// A caster with the text 7 that is nobody gives "[CSkillController] ApplyHeal(): CasterID =7 is
// null."
constexpr std::string_view IDIsNull = "[CSkillController] {4}(): {1}ID ={3} is null.";

constexpr SkillAction Actions[] = {
    {"FuncApplyHeal", ApplyHeal, "ApplyHeal", Check, IDIsNull},
    {"FuncApplyHealByPercentFuryLost", ApplyHealByPercentFuryLost, "ApplyHealByPercentFuryLost", Check,
     IDIsNull},
    {"FuncApplyFury", ApplyFury, "FuncApplyFury", Complaint::KeyAndText},
    {"FuncApplyFuryAOE", ApplyFuryAOE, "FuncApplyFuryAOE", Complaint::KeyAndText},
};

}  // namespace

std::span<const SkillAction> HealActions() { return Actions; }
