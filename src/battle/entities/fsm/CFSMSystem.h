#pragma once

#include "battle/entities/fsm/Name.h"

#include <optional>

class CJsonStateTransitionInfo;
class IContext;
class INotification;
struct CStateInfo;
struct CTransitionInfo;

// A state machine that content describes. A state named "AnyState" holds transitions that are checked from
// every state. An event leaves the current state for the one of its name, and returns there once it has come
// to a state without transitions.
class CFSMSystem {
public:
    // Both outlive the machine; they are usually its owner.
    CFSMSystem(INotification* notify, IContext* context);
    void SetContext(INotification* notify, IContext* context);
    // Who hears what the machine does, and who knows its conditions.
    INotification* CurrentState() const { return mNotification; }
    IContext* Context() const { return mContext; }

    // Takes the graph "Configs/FSM/" + `resourcePath` and enters its default state. Events that wait or run
    // are dropped. Without such a graph the machine has no state.
    void Load(const std::string& resourcePath);
    void Update(float dt);
    bool EnableTransitionCheck = true;
    bool EnableEvent = true;

    void RaiseEvent(ZFSM::Name eventName) { mEventQueue.push_back(eventName); }
    // Whether a raised event waits for its turn.
    bool IsEventProcessing() const { return !mEventQueue.empty(); }
    // Whether the graph marks a state of this name as one for events. RaiseEvent starts the others as well.
    bool HasEvent(ZFSM::Name name) const;

    // Positions in the list of states, as they are replicated.
    uint8_t GetStateIndex() const { return static_cast<uint8_t>(mCurrentStateIndex); }
    // That of the default state, until somebody sets another.
    uint8_t GetLastStateIndex() const { return static_cast<uint8_t>(mLastStateIndex); }
    void SetLastStateIndex(uint8_t index) { mLastStateIndex = index; }
    // Follows a replicated position; one that the graph lacks is ignored.
    void SetStateIndex(uint8_t index);
    // Leaves and enters again even when the position is the same.
    void SetCurrentStateIndex(uint8_t index);

    const std::vector<CStateInfo>& GetStateList() const;
    const std::vector<CTransitionInfo>& GetTransitionList() const;
    const CStateInfo* GetCurrentState() const { return mCurrentState; }

private:
    using Transitions = std::vector<const CTransitionInfo*>;

    void SetDefaultStateInfo();
    void UpdateEvent();
    const CStateInfo* FindEventState(ZFSM::Name name) const;
    void BeginProcessingEvent(const CStateInfo& state);
    void EndEventProcessing();
    void SetNextStateInfo(ZFSM::Name id);
    bool TakeFirstThatHolds(const Transitions& transitions);
    void Collect(Transitions& transitions, const CStateInfo* from) const;
    void Enter();
    void Exit();

    INotification* mNotification;
    IContext* mContext;
    const CJsonStateTransitionInfo* mGraph;
    const CStateInfo* mCurrentState = nullptr;
    const CStateInfo* mPreviousState = nullptr;
    int mCurrentStateIndex = 0;
    int mLastStateIndex = 0;
    Transitions mCurrentTransitions;
    Transitions mAnyStateTransitions;
    std::vector<ZFSM::Name> mEventQueue;
    // While an event runs: the state it returns to, which may be none.
    std::optional<const CStateInfo*> mInterrupted;
};
