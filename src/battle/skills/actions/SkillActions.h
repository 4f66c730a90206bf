#pragma once

#include "battle/entities/fsm/Name.h"
#include "battle/rules/ParamReader.h"

class CSkillController;
class SkillCall;

// How actions complain. In these patterns {0} is the skill, {1} a key, {2} what is wrong with it, {3} its
// text and {4} the action.
namespace Complaint {

// About a parameter that is missing or does not parse.
constexpr std::string_view Silent = "";
constexpr std::string_view KeyAndText = "[CSkillController] {4}(). SkillID: {0}. {1}: {3}";
constexpr std::string_view CheckConfig =
    "[CSkillController] {4}(). SkillID: {0}. Please check config: {1}. {2}.";
// The action has no words of its own, and all its parameters are logged.
constexpr std::string_view Everything = "*";

// About a "Caster" or "Target" that is nobody.
constexpr std::string_view IsNull = "[CSkillController] {4}(): {1} is null.";
constexpr std::string_view ActionIsNull = "[CSkillController.Action] {4}(): {1} is null.";
constexpr std::string_view CheckUDID = "[CSkillController] {4}(): Please check {1}UDID.";

}  // namespace Complaint

// What a state of a skill's graph does, in every step for which the graph stays there.
struct SkillAction {
    std::string_view state;
    void (*run)(SkillCall& call);
    std::string_view logName = "";
    std::string_view onBadParam = Complaint::Silent;
    std::string_view onNobody = Complaint::Silent;
};

// What a transition may ask. None when it cannot tell.
using SkillCondition = std::optional<bool> (*)(const CSkillController& cast);

// None for an unknown name.
const SkillAction* FindSkillAction(ZFSM::Name state);
SkillCondition FindSkillCondition(ZFSM::Name name);

// The actions by topic.
std::span<const SkillAction> FlowActions();
std::span<const SkillAction> DamageActions();
std::span<const SkillAction> BuffActions();
std::span<const SkillAction> HealActions();
std::span<const SkillAction> SpawnActions();

// One run of an action. The action reads its parameters from it, and simply returns when one is bad: the call
// then complains as the action's row says.
class SkillCall : public ParamReader {
public:
    SkillCall(const SkillAction& action, CSkillController& controller, const Params& params)
        : ParamReader(params), cast(controller), mAction(action) {}

    void Run();

    // Draws against the parameter "Chance", even when that is 100.
    bool PassesChance();
    // Reads "Caster" and "Target" into `caster` and `target`, and tells whether both are there.
    bool NeedParties();
    // Whether somebody is there. Complains when not.
    bool IsThere(const void* somebody, std::string_view key) const;
    // Fails for a reason that the action has no words for.
    void Abort(std::string reason);
    // Logs one of the patterns.
    void Complain(std::string_view pattern, std::string_view key = "") const;
    uint32_t SkillID() const;

    CSkillController& cast;
    engine::Ref<CCharacter> caster;
    engine::Ref<CCharacter> target;

private:
    void LogEverything() const;

    const SkillAction& mAction;
    bool mIsAborted = false;
};
