/*
 * Connects a character's state graph with the code that acts it out. The constructor builds one
 * state object for each entry of States, files it by name, and hooks the two evaluation handlers
 * into the executor. From then on Eval hands a transition to that executor, whose questions come
 * back through EvaluateFunction and end in a condition of the controller. DoEnter, DoUpdate and
 * DoExit look up the state object by the graph's state name and forward to it. The table of
 * conditions is built once and shared, while the state objects belong to one instance each.
 */
#include "battle/entities/controller/CCharacterFSM.h"

#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/states/CCharacter_Move.h"
#include "battle/entities/controller/states/CCharacter_NormalAttack.h"
#include "battle/entities/controller/states/HelplessStates.h"
#include "battle/entities/controller/states/StandingStates.h"
#include "battle/entities/fsm/CStateInfo.h"
#include "battle/entities/fsm/CTransitionInfo.h"
#include "engine/Log.h"

namespace {

// Gives the state classes one common signature, so that their construction can sit in States as a
// plain function pointer.
template <class State>
std::unique_ptr<IState> Make(CCharacterController& controller) {
    return std::make_unique<State>(controller);
}

// Ready and Confine are served by the same class as Idle, yet each entry gets an object of its
// own, so the three share no data. A name that is missing here makes HasState answer false and
// DoEnter log an error.
constexpr struct {
    std::string_view name;
    std::unique_ptr<IState> (*make)(CCharacterController&);
} States[] = {
    {"Die", Make<CCharacter_Die>},
    {"Idle", Make<CCharacter_Idle>},
    {"Ready", Make<CCharacter_Idle>},
    {"Move", Make<CCharacter_Move>},
    {"Confine", Make<CCharacter_Idle>},
    {"Stun", Make<CCharacter_Stun>},
    {"Sleep", Make<CCharacter_Sleep>},
    {"Freeze", Make<CCharacter_Freeze>},
    {"Action", Make<CCharacter_Action>},
    {"NormalAttack", Make<CCharacter_NormalAttack>},
    {"UltimateSkill", Make<CCharacter_UltimateSkill>},
    {"CombinationSkill", Make<CCharacter_CombinationSkill>},
    {"AdjustPosition", Make<CCharacter_AdjustPosition>},
};

using Predicate = bool (*)(CCharacterController&);

// The method is a template argument, so each one yields a plain function of its own and no member
// pointer has to be stored: Ask<&Controller::IsStun> calls controller.IsStun().
template <auto Condition>
bool Ask(CCharacterController& controller) {
    return (controller.*Condition)();
}

ZFSM::NameTable<Predicate> RegisterFunctionMap() {
    using Controller = CCharacterController;
    // These are the names by which a graph asks, and they need not equal the method's:
    // IsPlayUltimateSkill calls IsOnIsPlayUltimateSkill. After renaming an entry, a graph that
    // still uses the old name gets 0 and a logged error.
    constexpr std::pair<const char*, Predicate> Functions[] = {
        {"IsBreakAnim", Ask<&Controller::IsBreakAnim>},
        {"IsOnDie", Ask<&Controller::IsOnDie>},
        {"IsPlayUltimateSkill", Ask<&Controller::IsOnIsPlayUltimateSkill>},
        {"IsCancelUltimateSkill", Ask<&Controller::IsOnCancelUltimateSkill>},
        {"IsPlayCombinationSkill", Ask<&Controller::IsOnIsPlayCombinationSkill>},
        {"IsCancelCombinationSkill", Ask<&Controller::IsOnCancelCombinationSkill>},
        {"IsConfine", Ask<&Controller::IsConfine>},
        {"IsCancelConfine", Ask<&Controller::IsCancelConfine>},
        {"IsStun", Ask<&Controller::IsStun>},
        {"IsSleep", Ask<&Controller::IsSleep>},
        {"IsFreeze", Ask<&Controller::IsFreeze>},
        {"IsCancelStun", Ask<&Controller::IsCancelStun>},
        {"IsCancelSleep", Ask<&Controller::IsCancelSleep>},
        {"IsCancelFreeze", Ask<&Controller::IsCancelFreeze>},
        {"IsTargetEnemy", Ask<&Controller::IsTargetEnemy>},
        {"IsTargetAlly", Ask<&Controller::IsTargetAlly>},
        {"IsTargetNull", Ask<&Controller::IsTargetNull>},
        {"IsReachTargetPoint", Ask<&Controller::IsReachTargetPoint>},
        {"IsCanAttack", Ask<&Controller::IsCanAttack>},
        {"IsCanMove", Ask<&Controller::IsCanMove>},
        {"IsTargetOutOfRange", Ask<&Controller::IsTargetOutOfRange>},
        {"IsTargetOutOfSight", Ask<&Controller::IsTargetOutOfSight>},
        {"IsLostTarget", Ask<&Controller::IsLostTarget>},
        {"IsInFightingZone", Ask<&Controller::IsInFightingZone>},
        {"IsPosValid", Ask<&Controller::IsPosValid>},
        {"IsBreakAdjustPosition", Ask<&Controller::IsBreakAdjustPosition>},
    };
    ZFSM::NameTable<Predicate> table;
    for (const auto& [name, predicate] : Functions) table.Set(name, predicate);
    return table;
}

// Built on the first call, so it does not depend on the order in which globals are initialised. It
// lives until the program ends, which lets every CCharacterFSM keep a mere reference to it.
const ZFSM::NameTable<Predicate>& Functions() {
    static const ZFSM::NameTable<Predicate> functions = RegisterFunctionMap();
    return functions;
}

// Apart, or the room for its words would be made at every question.
[[gnu::noinline]] void ReportUnknown(ZFSM::Name function) {
    engine::LogError("[CCharacterFSM] Could not found function " + function.Text() +
                     "\nCharacters have no such function.");
}

}  // namespace

CCharacterFSM::CCharacterFSM(CCharacterController& controller)
    : mController(controller), mFunctions(Functions()) {
    for (const auto& [name, make] : States) {
        mStates.push_back(make(controller));
        // The table holds bare pointers to what mStates owns. They stay valid while the vector
        // grows, because only the unique_ptr is moved and not the state behind it.
        mStateNamed.Set(name, mStates.back().get());
    }
    // Both handlers hold this, so the object has to stay where it was built. The deleted copy
    // constructor sees to that, as it rules out moving too.
    mExecutor.FunctionEvalHandler = [this](ZFSM::Name name) { return EvaluateFunction(name); };
    mExecutor.VariableEvalHandler = [this](ZFSM::Name name) { return EvaluateVariable(name); };
}

CCharacterFSM::~CCharacterFSM() = default;

bool CCharacterFSM::HasState(ZFSM::Name name) {
    return std::ranges::any_of(States, [&](const auto& state) { return state.name == name.Text(); });
}

bool CCharacterFSM::HasFunction(ZFSM::Name name) { return Functions().Get(name) != nullptr; }

bool CCharacterFSM::Eval(const CTransitionInfo& transition) { return transition.Holds(mExecutor); }

// The answers are ready made, and handed on as they are: putting one together takes longer than most of the
// questions.
[[gnu::noinline]] std::optional<double> CCharacterFSM::EvaluateFunction(ZFSM::Name name) {
    static constexpr std::optional<double> Answers[] = {0, 1};
    // The bool serves as the index: false picks Answers[0], which is 0, and true picks Answers[1],
    // which is 1. An unknown name gives 0 as well and not an empty optional, so the expression
    // still gets a number.
    if (const Predicate predicate = mFunctions.Get(name)) return Answers[predicate(mController)];
    ReportUnknown(name);
    return 0;
}

IState* CCharacterFSM::Find(const CStateInfo& state) const { return mStateNamed.Get(state.StateName); }

void CCharacterFSM::DoEnter(const CStateInfo& state, const CStateInfo* /*previous*/) {
    // Only entering reports an unknown state. DoUpdate and DoExit pass over it in silence, or the
    // log would get a line with every update.
    if (IState* object = Find(state)) return object->EnterState();
    engine::LogError("[CCharacterFSM] Characters have no state " + state.StateName.Text());
}

void CCharacterFSM::DoUpdate(const CStateInfo& state, float dt) {
    if (IState* object = Find(state)) object->UpdateState(dt);
}

void CCharacterFSM::DoExit(const CStateInfo& state) {
    if (IState* object = Find(state)) object->ExitState();
}
