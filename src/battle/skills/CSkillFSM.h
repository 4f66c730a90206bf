#pragma once

#include "battle/entities/fsm/CFSMSystem.h"
#include "battle/entities/fsm/CStateInfo.h"
#include "battle/entities/fsm/ExpressionExecution.h"
#include "battle/entities/fsm/IContext.h"
#include "battle/entities/fsm/INotification.h"
#include "battle/rules/Params.h"
#include "battle/skills/SkillTypes.h"

class CSkillController;

// The graph of a cast as it runs: each state calls the action of its name, each transition asks the cast.
class CSkillFSM final : private INotification, private IContext {
public:
    explicit CSkillFSM(CSkillController& controller);
    CSkillFSM(const CSkillFSM&) = delete;

    // Forgets the graph, and whatever ran in it.
    void Clear();
    void LoadData(const std::string& name) { mFSMSystem.Load(name); }
    bool HasGraph() const { return !mFSMSystem.GetStateList().empty(); }
    void Update(float dt) { mFSMSystem.Update(dt); }

    // No entry's event is running.
    bool IsReady() const { return mIsReady; }
    // Whether the graph has an event state for it.
    bool IsEntryActive(VORN::ESkillEntry entry) const;
    // Starts its event with the next update. The entry is lost when the graph is not ready, or has no such
    // event.
    void PerformScript(VORN::ESkillEntry entry);

private:
    void DoEnter(const CStateInfo& state, const CStateInfo* previous) override;
    void DoUpdate(const CStateInfo&, float) override {}
    void DoExcuteFunction(const CStateInfo& state, float dt) override;
    void DoExit(const CStateInfo&) override {}
    void DoBeginEvent() override;
    void DoEndEvent() override;

    bool Eval(const CTransitionInfo& transition) override;
    std::optional<double> EvaluateFunction(ZFSM::Name name) override;
    std::optional<double> EvaluateVariable(ZFSM::Name name) override;

    void FillParams(const CStateInfo& state);

    CSkillController& mController;
    CFSMSystem mFSMSystem{this, this};
    ZFSM::ExpressionExecution mExe;
    Params mParams;  // of the action that runs
    bool mIsReady = true;
};
