// Actions that give buffs. The buffs get the action's parameters as theirs.

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Buffs.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/actions/SkillActions.h"
#include "battle/skills/actions/SkillArea.h"

using Shape = SkillArea::Shape;

namespace {

// The level of a buff is that of the cast, and no state may name another.
constexpr char LevelTwice[] = "SkillLevel is not for a state to give";

// Looks only at whether the keys are there; their values are read later by Need and NeedParties.
bool HasCriticalKeys(const SkillCall& call) {
    if (call.Has("BuffID") && call.Has("Caster") && call.Has("Target")) return true;
    call.Complain("[CSkillController] {4}() Missing critical paramaters. SkillID: {0}");
    return false;
}

void ApplyBuff(SkillCall& call) {
    // The chance is drawn first, so a cast that fails it ends here without a complaint about
    // missing keys.
    if (!call.PassesChance() || !HasCriticalKeys(call)) return;
    uint16_t type = 0;
    if (!call.Need("BuffID", type) || !call.NeedParties()) return;
    if (call.Has("SkillLevel")) return call.Fail(LevelTwice);
    CGameUtility::ApplyBuff(call.caster.Get(), call.target.Get(), call.cast.Skill().GetSkillLevel(), type,
                            call.All());
}

// One body for all area shapes. The shape is a template argument, so each instance is a plain
// function that fits the table below.
template <Shape shape>
void ApplyBuffIn(SkillCall& call) {
    // The circle skips the check for critical keys and relies on Need and NeedParties alone.
    if (!call.PassesChance() || (shape != Shape::Circle && !HasCriticalKeys(call))) return;
    uint16_t type = 0;
    if (!call.Need("BuffID", type) || !call.NeedParties()) return;
    const SkillArea area(shape, SkillArea::Use::Buff, call);
    // The area is built from the call's parameters, so the call is tested again before anything is
    // scanned.
    if (!call) return;

    const CGameUtility::Targets targets = area.Scan();
    // A state that names a level is stopped only when somebody stands in the area. Over an empty
    // area the action runs on to its end, and a circle is still shown.
    if (!targets.empty() && call.Has("SkillLevel")) {
        if (shape == Shape::Circle) return call.Abort(LevelTwice);
        return call.Fail(LevelTwice, shape == Shape::Plus ? "Apply Buff" : "");
    }
    CGameUtility::ApplyBuffAOE(call.caster.Get(), targets, call.cast.Skill().GetSkillLevel(), type,
                               call.All());
    if (shape == Shape::Circle) area.Show();
}

// These three draw nothing, and give no level.
void FuncAddBuff(SkillCall& call) {
    BuffType type{};
    // The udid may be readable and yet leave no target; then no buff is given. The type is read as
    // a 16-bit number and stored as a BuffType.
    if (call.Need("udid", call.target).Need<uint16_t>("id", type) && call.target)
        call.target->ActionAddBuff(type, call.All());
}

// Finds its targets around the skill's own position and by the skill's team, so it needs neither
// caster nor target from the call.
void FuncAddBuffAOE(SkillCall& call) {
    uint16_t range = 0;
    VORN::EScanMode mode{};
    BuffType type{};
    if (!call.Need("range", range).Need<uint16_t>("scanmode", mode).Need<uint16_t>("id", type)) return;
    const CSkill& skill = call.cast.Skill();
    CGameUtility::Targets targets;
    CGameUtility::FindTargetAOE(skill.GetTeam(), skill.GetPosition(), mode, targets, {}, range);
    // Copied once before the loop, so all targets are handed the same set of parameters.
    const SharedParams values = std::make_shared<Params>(call.All());
    for (CCharacter* target : targets) target->ActionAddBuff(type, values);
}

// Its circle lies around the skill all the same; the two are named for the buff's sake.
void FuncAddBuffAOEAtTarget(SkillCall& call) {
    uint16_t type = 0;
    // The three reads serve as a check and fill in the call's caster and target. The type is
    // dropped, since FuncAddBuffAOE reads "id" again for itself.
    if (call.Need("attacker", call.caster).Need("target", call.target).Need("id", type)) FuncAddBuffAOE(call);
}

using namespace Complaint;
constexpr std::string_view KeyOnly = "[CSkillController] {4}(). SkillID: {0}. {1}";
constexpr std::string_view CheckPlus =
    "[CSkillController] ApplyBuffAOEWithPlus(). SkillID: {0}. Please check: {1}. {2}";

// Graphs have several names for these two, by what they use them for.
constexpr SkillAction Applying(std::string_view state) {
    // States made here differ in name alone: "FuncSuicide" and "FuncSetAnim" run the same
    // ApplyBuff as "FuncApplyBuff", and what they bring about rests on the BuffID they give.
    return {state, ApplyBuff, "ApplyBuff",
            "[CSkillController] ApplyBuff(). SkillID: {0}. Please check: {1}. {2}.",
            "[CSkillController] ApplyBuff(): {1}ID is null. SkillID: {0}."};
}
// The same holds here: even the names with "AOE" in them give the buff to the one character under
// "udid".
constexpr SkillAction Adding(std::string_view state) {
    return {state, FuncAddBuff, "FuncAddBuff", KeyAndText};
}

// The first text of each row is the state name that a graph must use, so changing it cuts off the
// graphs that have it.
constexpr SkillAction Actions[] = {
    Applying("FuncApplyBuff"),
    Applying("FuncStatistical"),
    Applying("FuncSuicide"),
    Applying("FuncSetAnim"),
    {"FuncApplyBuffAOE", ApplyBuffIn<Shape::Circle>, "ApplyBuffAOE", CheckConfig, CheckUDID},
    {"FuncApplyBuffAOEWithArc", ApplyBuffIn<Shape::Sector>, "ApplyBuffAOEWithArc", KeyOnly, IsNull},
    {"FuncApplyBuffAOEWithStraight", ApplyBuffIn<Shape::Band>, "ApplyBuffAOEWithStraight", KeyOnly, IsNull},
    {"FuncApplyBuffAOEWithPlus", ApplyBuffIn<Shape::Plus>, "ApplyBuffAOEWithPlus", CheckPlus, IsNull},
    Adding("FuncAddBuff"),
    Adding("FuncAddBuffPoison"),
    Adding("FuncAddBuffPoisonAOE"),
    Adding("FuncAddBuffPoisonAOEType1"),
    Adding("FuncAddBuffPoisonAOEType2"),
    Adding("FuncAddCatchInterrupt"),
    {"FuncAddBuffAOE", FuncAddBuffAOE, "FuncAddBuffAOE", KeyAndText},
    {"FuncAddBuffAOEAtTarget", FuncAddBuffAOEAtTarget, "FuncAddBuffAOEAtTarget", KeyAndText},
};

}  // namespace

std::span<const SkillAction> BuffActions() { return Actions; }
