// Actions that hurt: one target, or all in an area.

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/actions/SkillActions.h"
#include "battle/skills/actions/SkillArea.h"
#include "match/CMatchManager.h"

using Shape = SkillArea::Shape;

namespace {

// Of a hit that fades.
constexpr uint16_t PercentAtTheEdge = 0;

// Works the hit out from the stats of caster or target, and shakes the camera for it.
std::optional<VORN::Hit> PrepareHit(SkillCall& call, VORN::EHitType type) {
    // Without the parameter the caster's stats count. One that cannot be read cancels the hit
    // before any damage or shaking.
    bool isByTarget = false;
    if (!call.May("ByTargetAttribute", isByTarget)) return std::nullopt;
    VORN::Hit hit{.type = type};
    // Callers run NeedParties first, because either party may be asked for its stats here.
    CGameUtility::CalculateDamage((isByTarget ? call.target : call.caster).Get(), call.All(), hit,
                                  call.SkillID());
    // The camera shakes before anyone is struck, so an area hit shakes it even when the scan finds
    // nobody.
    CMatchManager::ShakeIntensity(hit.shakeIntensity);
    return hit;
}

void ApplyDamage(SkillCall& call) {
    if (!call.PassesChance() || !call.NeedParties()) return;
    if (const std::optional<VORN::Hit> hit = PrepareHit(call, VORN::EHitType::Skill)) {
        CGameUtility::ApplyDamage(call.caster.Get(), call.target.Get(), *hit);
    }
}

// The common path of all area hits. The hit is worked out once and dealt to everyone found, so
// with "ByTargetAttribute" the stats are those of the call's target, not of each character struck.
void HitArea(SkillCall& call, Shape shape) {
    if (!call.NeedParties()) return;
    const SkillArea area(shape, SkillArea::Use::Damage, call);
    const std::optional<VORN::Hit> hit = PrepareHit(call, VORN::EHitType::AoeSkill);
    if (!hit) return;
    if (shape != Shape::FadingCircle) {
        CGameUtility::ApplyDamageAOE(call.caster.Get(), area.Scan(), *hit);
    } else if (area.Range() > 0) {
        CGameUtility::ApplyDamageAOEWithRadius(call.caster.Get(), area.Scan(), area.Centre(), area.Range(),
                                               PercentAtTheEdge, *hit);
    }
    area.Show();
}

// The one that leaves nothing to chance, whatever it is told.
void ApplyDamageAOE(SkillCall& call) {
    uint16_t ignored = 0;
    // The chance is read and then dropped: a readable one changes nothing, even 0, while an
    // unreadable one stops the action.
    if (call.May("Chance", ignored)) HitArea(call, Shape::Circle);
}

// Puts the draw of chance before the hit and binds the shape at compile time, which gives each row
// below a function of the same signature.
template <Shape shape>
void ApplyDamageIn(SkillCall& call) {
    if (call.PassesChance()) HitArea(call, shape);
}

using namespace Complaint;
constexpr std::string_view IDIsNull = "[CSkillController] {4}(): {1}ID={3} is null.";
constexpr std::string_view CheckPlus =
    "[CSkillController] ApplyDamageAOEWithPlus(). SkillID: {0}. Please check config: {1}. {2}";

// State names do not follow one pattern: the sector is "FuncApplyDamageArcAOE", while band and
// plus end in "With" and their shape. Graphs find an action by this exact text.
constexpr SkillAction Actions[] = {
    {"FuncApplyDamage", ApplyDamage, "ApplyDamage", KeyAndText, IDIsNull},
    {"FuncApplyDamageAOE", ApplyDamageAOE, "ApplyDamageAOE", CheckConfig, CheckUDID},
    {"FuncApplyDamageAOERadius", ApplyDamageIn<Shape::FadingCircle>, "ApplyDamageAOEWithRadius", KeyAndText,
     IDIsNull},
    {"FuncApplyDamageArcAOE", ApplyDamageIn<Shape::Sector>, "ApplyDamageAOEWithArc", KeyAndText, IDIsNull},
    {"FuncApplyDamageAOEWithStraight", ApplyDamageIn<Shape::Band>, "ApplyDamageAOEWithStraight", KeyAndText,
     IDIsNull},
    {"FuncApplyDamageAOEWithPlus", ApplyDamageIn<Shape::Plus>, "ApplyDamageAOEWithPlus", CheckPlus, IDIsNull},
};

}  // namespace

// The span points into the constant table, which lives as long as the program, so callers may keep
// it.
std::span<const SkillAction> DamageActions() { return Actions; }
