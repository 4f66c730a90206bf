/*
 * Moves one machine through a graph that it shares with others. Update starts a waiting event,
 * lets the notification run the current state, then checks transitions, those of AnyState before
 * the state's own. A transition or an event calls Exit, changes the state, then calls Enter, so
 * the listener hears of the old state before the new one. States and transitions are held as
 * pointers into the graph's lists, which therefore must not change while a machine uses them.
 */
#include "battle/entities/fsm/CFSMSystem.h"

#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/entities/fsm/IContext.h"
#include "battle/entities/fsm/INotification.h"
#include "engine/Log.h"

namespace {

// Stands in when there is no graph, so mGraph is never null and the list getters need no check.
const CJsonStateTransitionInfo& EmptyGraph() {
    static const CJsonStateTransitionInfo graph;
    return graph;
}

}  // namespace

CFSMSystem::CFSMSystem(INotification* notify, IContext* context)
    : mNotification(notify), mContext(context), mGraph(&EmptyGraph()) {}

void CFSMSystem::SetContext(INotification* notify, IContext* context) {
    mNotification = notify;
    mContext = context;
}

const std::vector<CStateInfo>& CFSMSystem::GetStateList() const { return mGraph->StateList(); }
const std::vector<CTransitionInfo>& CFSMSystem::GetTransitionList() const { return mGraph->TransitionList(); }

void CFSMSystem::Load(const std::string& resourcePath) {
    const std::string path = "Configs/FSM/" + resourcePath;
    mGraph = CJsonStateTransitionInfo::LoadFromResource(path);
    if (!mGraph) {
        engine::LogError("There is no state machine " + path);
        mGraph = &EmptyGraph();
    }
    // Events belong to the graph for which they were sent.
    mInterrupted.reset();
    mEventQueue.clear();
    SetDefaultStateInfo();
    // The first DoEnter after a load gets no previous state, since the old pointer belongs to the
    // former graph.
    mPreviousState = nullptr;
    Enter();
}

void CFSMSystem::SetDefaultStateInfo() {
    static const ZFSM::Name AnyState = "AnyState";
    const CStateInfo* anyState = nullptr;
    mCurrentState = nullptr;
    mCurrentStateIndex = 0;
    // The loop runs to the end, so the last state marked "True" wins. One named AnyState is never
    // the default, whatever its mark.
    for (const CStateInfo& state : GetStateList()) {
        if (state.StateName == AnyState) {
            anyState = &state;
        } else if (state.StateDefault == "True") {
            mCurrentState = &state;
            mCurrentStateIndex = mLastStateIndex = static_cast<int>(&state - GetStateList().data());
        }
    }
    Collect(mCurrentTransitions, mCurrentState);
    // A machine without a default state gets no AnyState transitions either.
    Collect(mAnyStateTransitions, mCurrentState ? anyState : nullptr);
}

void CFSMSystem::Collect(Transitions& transitions, const CStateInfo* from) const {
    transitions.clear();
    // An empty id would otherwise match every transition whose origin is empty. The order of the
    // graph is kept, and it decides which transition is tried first.
    if (!from || from->StateID.Empty()) return;
    for (const CTransitionInfo& transition : GetTransitionList()) {
        if (transition.StateIDFrom == from->StateID) transitions.push_back(&transition);
    }
}

void CFSMSystem::Update(float dt) {
    static const ZFSM::Name False = "False";
    UpdateEvent();
    if (!mCurrentState) return;
    if (mNotification) {
        if (mCurrentState->StateFunction == False) {
            mNotification->DoUpdate(*mCurrentState, dt);
        } else {
            mNotification->DoExcuteFunction(*mCurrentState, dt);
        }
    }
    // A transition taken from AnyState ends the step, so the new state's own transitions wait for
    // the next Update. With checks disabled, a running event does not end either.
    if (!EnableTransitionCheck || TakeFirstThatHolds(mAnyStateTransitions)) return;
    if (mCurrentTransitions.empty()) {
        // A state without transitions ends the event. If the event's own state has none, it is
        // entered, run once and left within a single Update, unless an AnyState transition takes
        // over.
        if (mInterrupted) EndEventProcessing();
        return;
    }
    TakeFirstThatHolds(mCurrentTransitions);
}

// By position, because a condition may move the machine and so replace the list.
bool CFSMSystem::TakeFirstThatHolds(const Transitions& transitions) {
    // The context is tested in each round, because a condition may also replace it through
    // SetContext. The transition itself lies in the graph and stays valid when the list changes.
    for (size_t i = 0; mContext && i < transitions.size(); ++i) {
        const CTransitionInfo& transition = *transitions[i];
        if (!mContext->Eval(transition)) continue;
        Exit();
        SetNextStateInfo(transition.StateIDTo);
        Enter();
        return true;
    }
    return false;
}

// An id that no state has leaves the machine where it is.
void CFSMSystem::SetNextStateInfo(ZFSM::Name id) {
    for (const CStateInfo& state : GetStateList()) {
        // An empty id matches no state. The callers still call Enter afterwards, so an unknown id
        // leaves and enters the same state again.
        if (id.Empty() || state.StateID != id) continue;
        mCurrentState = &state;
        mCurrentStateIndex = static_cast<int>(&state - GetStateList().data());
        break;
    }
    Collect(mCurrentTransitions, mCurrentState);
}

void CFSMSystem::Enter() {
    if (mNotification && mCurrentState) mNotification->DoEnter(*mCurrentState, mPreviousState);
}

void CFSMSystem::Exit() {
    if (!mNotification || !mCurrentState) return;
    // Held in a local, so that the state recorded as previous is the one that was told, even if
    // the listener moves the machine during DoExit.
    const CStateInfo* left = mCurrentState;
    mNotification->DoExit(*left);
    mPreviousState = left;
}

bool CFSMSystem::HasEvent(ZFSM::Name name) const {
    const std::vector<CStateInfo>& states = GetStateList();
    return std::any_of(states.begin(), states.end(), [&](const CStateInfo& state) {
        return state.StateName == name && state.StateTrigger == "True";
    });
}

void CFSMSystem::UpdateEvent() {
    // One event runs at a time; the others keep their order in the queue until it has ended.
    if (!EnableEvent || mInterrupted || mEventQueue.empty()) return;
    const CStateInfo* state = FindEventState(mEventQueue.front());
    // The name is removed before its state is entered, and also when no state has it, so an
    // unknown event cannot block the queue.
    mEventQueue.erase(mEventQueue.begin());
    if (state) BeginProcessingEvent(*state);
}

const CStateInfo* CFSMSystem::FindEventState(ZFSM::Name name) const {
    for (const CStateInfo& state : GetStateList()) {
        if (state.StateName == name) return &state;
    }
    return nullptr;
}

void CFSMSystem::BeginProcessingEvent(const CStateInfo& state) {
    // The optional counts as set even when it holds a null pointer. An event that starts without a
    // current state thus still holds back the others, and later ends in no state.
    mInterrupted = mCurrentState;
    Exit();
    SetNextStateInfo(state.StateID);
    Enter();
    if (mNotification) mNotification->DoBeginEvent();
}

void CFSMSystem::EndEventProcessing() {
    const CStateInfo* interrupted = *mInterrupted;
    mInterrupted.reset();
    Exit();
    if (interrupted) {
        SetNextStateInfo(interrupted->StateID);
        Enter();
    } else {
        mCurrentState = nullptr;
        mCurrentStateIndex = 0;
        mCurrentTransitions.clear();
    }
    if (mNotification) mNotification->DoEndEvent();
}

void CFSMSystem::SetStateIndex(uint8_t index) {
    // A repeated position is ignored, so replicating the same value does not restart the state.
    if (index == mCurrentStateIndex || index >= GetStateList().size()) return;
    const CStateInfo* left = mCurrentState;
    const CStateInfo& entered = GetStateList()[index];
    // Set before DoExit: a listener that asks for the index there already gets the new one, while
    // GetCurrentState still gives the old state.
    mCurrentStateIndex = index;
    if (mNotification && left) mNotification->DoExit(*left);
    mCurrentState = &entered;
    if (mNotification) mNotification->DoEnter(entered, left);
    Collect(mCurrentTransitions, mCurrentState);
}

void CFSMSystem::SetCurrentStateIndex(uint8_t index) {
    const CStateInfo* entered = index < GetStateList().size() ? &GetStateList()[index] : nullptr;
    Exit();
    // A position outside the list keeps the current state, which is then left and entered again.
    if (entered) {
        mCurrentStateIndex = index;
        mCurrentState = entered;
        Collect(mCurrentTransitions, mCurrentState);
    }
    Enter();
}
