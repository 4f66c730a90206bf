#pragma once

#include "battle/entities/fsm/ExpressionExecution.h"
#include "battle/entities/fsm/IContext.h"
#include "battle/entities/fsm/INotification.h"

#include <memory>

class CCharacterController;
class IState;

// The character's side of its state machine: the graph says when, the state objects here say what. The
// conditions are those of the controller.
class CCharacterFSM final : public IContext, public INotification {
public:
    explicit CCharacterFSM(CCharacterController& controller);
    CCharacterFSM(const CCharacterFSM&) = delete;
    ~CCharacterFSM();

    // What a character's graph may name.
    static bool HasState(ZFSM::Name name);
    static bool HasFunction(ZFSM::Name name);

    bool Eval(const CTransitionInfo& transition) override;
    // An unknown one is logged, and false.
    std::optional<double> EvaluateFunction(ZFSM::Name name) override;
    std::optional<double> EvaluateVariable(ZFSM::Name /*name*/) override { return 0; }

    void DoEnter(const CStateInfo& state, const CStateInfo* previous) override;
    void DoUpdate(const CStateInfo& state, float dt) override;
    void DoExit(const CStateInfo& state) override;
    // Characters have neither function states nor events.
    void DoExcuteFunction(const CStateInfo&, float) override {}
    void DoBeginEvent() override {}
    void DoEndEvent() override {}

private:
    IState* Find(const CStateInfo& state) const;

    CCharacterController& mController;
    const ZFSM::NameTable<bool (*)(CCharacterController&)>& mFunctions;  // the same for all
    ZFSM::ExpressionExecution mExecutor;
    std::vector<std::unique_ptr<IState>> mStates;
    ZFSM::NameTable<IState*> mStateNamed;
};
