/*
 * Runs a skill's state graph on behalf of its cast. PerformScript raises an entry's event, and the
 * graph system calls back here: DoEnter and the two event hooks keep the controller's wait in
 * step, DoExcuteFunction calls the action named like the state, and Eval puts a transition to the
 * two handlers set in the constructor. mIsReady falls in PerformScript and rises in DoEndEvent or
 * Clear, so entries that come in between are dropped.
 */
#include "battle/skills/CSkillFSM.h"

#include "battle/entities/fsm/CStateInfo.h"
#include "battle/entities/fsm/CTransitionInfo.h"
#include "battle/skills/CSkillController.h"
#include "battle/skills/actions/SkillActions.h"
#include "engine/Log.h"

namespace {

// A field "buff.*" stands for all figures of the skill whose keys begin so: "buff.BuffTime" becomes the
// parameter "BuffTime". So one graph serves buffs of every type, whatever keys they have.
void SpreadFigures(const CStateField& field, const Params& macros, Params& params) {
    const std::string prefix = "{" + field.Name.substr(0, field.Name.size() - 1);
    // Macro keys are sorted and keep their braces, so for "buff.*" the walk covers the neighbours
    // that begin with "{buff." and ends at the first other key.
    for (auto macro = macros.lower_bound(prefix); macro != macros.end(); ++macro) {
        const auto& [key, value] = *macro;
        if (!key.starts_with(prefix)) break;
        // A figure may stand for another macro: "buff.Target": "{mc}".
        const auto named = macros.find(value);
        // Cuts off the prefix and the closing brace: of the 15 characters of "{buff.BuffTime}", 6
        // are prefix and 1 is the brace, which leaves "BuffTime". The value is looked up once, so
        // a macro that names a further macro is not followed.
        params[key.substr(prefix.size(), key.size() - prefix.size() - 1)] =
            named == macros.end() ? value : named->second;
    }
    params.erase(field.Name);
}

}  // namespace

CSkillFSM::CSkillFSM(CSkillController& controller) : mController(controller) {
    mExe.FunctionEvalHandler = [this](ZFSM::Name name) { return EvaluateFunction(name); };
    mExe.VariableEvalHandler = [this](ZFSM::Name name) { return EvaluateVariable(name); };
}

void CSkillFSM::Clear() {
    mFSMSystem = CFSMSystem(this, this);
    // An event that was running went with its graph and can no longer reach DoEndEvent. Without
    // this line PerformScript would refuse every later entry.
    mIsReady = true;
}

bool CSkillFSM::IsEntryActive(VORN::ESkillEntry entry) const {
    return mFSMSystem.HasEvent(engine::EnumName(entry));
}

void CSkillFSM::PerformScript(VORN::ESkillEntry entry) {
    if (!mIsReady || !IsEntryActive(entry)) return;
    mIsReady = false;
    mFSMSystem.RaiseEvent(engine::EnumName(entry));
}

void CSkillFSM::DoEnter(const CStateInfo& state, const CStateInfo* /*previous*/) {
    static const ZFSM::Name WaitState = "FuncSetWaitTime";
    if (state.StateName == WaitState) mController.RestartWait();
}

void CSkillFSM::DoBeginEvent() { mController.SetWaitAside(); }

// The interrupted state has just been entered again, but its wait is not a new one.
void CSkillFSM::DoEndEvent() {
    mController.ResumeWait();
    mIsReady = true;
}

void CSkillFSM::DoExcuteFunction(const CStateInfo& state, float /*dt*/) {
    const SkillAction* action = FindSkillAction(state.StateName);
    if (!action) {
        engine::LogError("[CSkillInfo] DoExcuteFunction Does not contain Function " + state.StateName.Text());
        return;
    }
    FillParams(state);
    SkillCall(*action, mController, mParams).Run();
}

void CSkillFSM::FillParams(const CStateInfo& state) {
    // The plain parameters come first, because SpreadFigures then replaces those of the same name
    // and erases the pattern itself.
    state.GetFunctionParam(mParams, &mController.Macros());
    for (const CStateField& field : state.StateFields) {
        if (field.Name.ends_with(".*")) SpreadFigures(field, mController.Macros(), mParams);
    }
}

bool CSkillFSM::Eval(const CTransitionInfo& transition) { return transition.Holds(mExe); }

std::optional<double> CSkillFSM::EvaluateFunction(ZFSM::Name name) {
    const SkillCondition condition = FindSkillCondition(name);
    const std::optional<bool> answer = condition ? condition(mController) : std::nullopt;
    // Empty either because no condition has this name or because the condition could not read a
    // macro. Both are logged and count as 0, so the expression still gets a value.
    if (!answer) {
        engine::LogError(
            "[HeroFSM] Could not found function " + name.Text() + "\n" +
            (condition ? "A macro that it reads is no UDID." : "Skills have no such condition."));
    }
    return answer.value_or(false);
}

std::optional<double> CSkillFSM::EvaluateVariable(ZFSM::Name name) {
    static const ZFSM::Name True = "True";
    return name == True ? 1 : mController.EvaluateVariable(name.Text());
}
