/*
 * Runs the state machine on shipped and home-made graphs and checks the order of its callbacks.
 * The Owner both listens to the machine and answers its conditions; it writes the callbacks into
 * one line of text, which a test reads and empties step by step. One fixture feeds graphs as JSON
 * text, the one built on it lets two fighters answer the conditions of shipped graphs. The last
 * tests do without the machine and look at parsing and at the faults reported for a graph.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/fsm/CFSMSystem.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/entities/fsm/ExpressionExecution.h"
#include "battle/entities/fsm/GraphCheck.h"
#include "battle/entities/fsm/IContext.h"
#include "battle/entities/fsm/INotification.h"
#include "engine/Frame.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "match/CVORN.h"
#include "support/TestLog.h"

namespace {

// Writes down what the machine tells it, and answers conditions from functions or values that a test sets.
class Owner final : public INotification, public IContext {
public:
    Owner() {
        // Eval hands mExe to the transition, and mExe comes back through these handlers for the
        // names it meets. They hold this, so an Owner must stay where it was built.
        mExe.FunctionEvalHandler = [this](ZFSM::Name name) { return EvaluateFunction(name); };
        mExe.VariableEvalHandler = [this](ZFSM::Name name) { return EvaluateVariable(name); };
    }

    void DoEnter(const CStateInfo& state, const CStateInfo*) override { Add("+" + state.StateName.Text()); }
    void DoUpdate(const CStateInfo& state, float) override { Add(state.StateName.Text()); }
    void DoExcuteFunction(const CStateInfo& state, float) override { Add(state.StateName.Text() + "()"); }
    void DoExit(const CStateInfo& state) override { Add("-" + state.StateName.Text()); }
    void DoBeginEvent() override { Add("begin"); }
    void DoEndEvent() override { Add("end"); }

    bool Eval(const CTransitionInfo& transition) override { return transition.Holds(mExe); }
    std::optional<double> EvaluateFunction(ZFSM::Name name) override {
        // A function set by a test goes before a fixed number of the same name, and its true or
        // false becomes 1 or 0.
        const std::function<bool()> function = functions.Get(name);
        return function ? function() : conditions.Get(name);
    }
    std::optional<double> EvaluateVariable(ZFSM::Name name) override { return name == ZFSM::Name("True"); }

    // What happened since the last question.
    std::string Heard() { return std::exchange(mHeard, ""); }
    std::string Update() {
        // Whatever was written before this update and not yet read stands at the front of the
        // answer. Tests call Heard first when they want the update alone.
        machine.Update(0.025f);
        return Heard();
    }

    ZFSM::NameTable<std::function<bool()>> functions;
    ZFSM::NameTable<double> conditions;
    // The machine gets both pointers while the Owner is still being built, ahead of mExe and
    // mHeard, so it must not call back before the Owner is complete.
    CFSMSystem machine{this, this};

private:
    void Add(const std::string& what) { mHeard += (mHeard.empty() ? "" : " ") + what; }

    ZFSM::ExpressionExecution mExe;
    std::string mHeard;
};

// A graph of states (name, id, StateDefault, StateTrigger, StateFunction) and transitions (from, to, and the
// name of the function that is their condition).
std::string GraphText(const std::vector<std::array<const char*, 5>>& states,
                      const std::vector<std::array<const char*, 3>>& transitions) {
    std::vector<std::string> stateTexts, transitionTexts;
    for (const auto& [name, id, isDefault, trigger, function] : states) {
        stateTexts.push_back(engine::Format(
            R"j({"StateName": "{0}", "Fields": [{"FieldName": "ID", "Value": "{1}"}],
                 "StateDefault": "{2}", "StateTrigger": "{3}", "StateFunction": "{4}"})j",
            name, id, isDefault, trigger, function));
    }
    for (const auto& [from, to, function] : transitions) {
        // ByteCode is what the compiler makes of a condition that is a single call: for go() it is
        // 1,go,0,2,13,0:15,,0,0. The machine depends on the code, while the graph check compares
        // it with the text, so both have to be written.
        transitionTexts.push_back(engine::Format(
            R"j({"StateIDFrom": "{0}", "StateIDTo": "{1}", "ConditionValue": "{2}()",
                 "ByteCode": "1,{2},0,2,13,0:15,,0,0"})j",
            from, to, function));
    }
    return R"({"FiniteStateMachine": {"State": [)" + engine::Join(stateTexts, ",") + R"(], "Condition": [)" +
           engine::Join(transitionTexts, ",") + "]}}";
}

class StateMachine : public testing::Test {
protected:
    // The source is static. Left in place, it would answer the next test that loads a shipped
    // graph with the text of this one.
    ~StateMachine() override { CJsonStateTransitionInfo::SetTextSource(nullptr); }

    // Every graph has a name of its own, because they are kept for the whole test.
    void Load(const std::string& text) {
        static std::string served;
        served = text;
        CJsonStateTransitionInfo::SetTextSource([](const std::string&) { return std::optional(served); });
        static int count = 0;
        mOwner.machine.Load("Test" + std::to_string(++count));
    }

    Owner mOwner;
    CFSMSystem& mMachine = mOwner.machine;
};

// A hero and its target, whose own values answer the conditions of the shipped graphs.
class FighterMachine : public StateMachine {
protected:
    FighterMachine() {
        hero.RegisterObjectProperties();
        hero.RegisterObjectState(range, true);
        target.RegisterObjectProperties();
        // IsOnDie and IsStun turn false once the machine is in their state, so they cannot send it
        // there again while the hero stays dead or stunned. The lambdas look at the fighters when
        // asked, so a test just changes a value and takes a step.
        const std::pair<const char*, std::function<bool()>> functions[] = {
            {"IsOnDie", [this] { return !hero.IsAlive() && !IsIn("Die"); }},
            {"IsStun", [this] { return hero.IsStun() && !IsIn("Stun"); }},
            {"IsCancelStun", [this] { return !hero.IsStun(); }},
            {"IsCancelFreeze", [this] { return !hero.IsFreeze(); }},
            {"IsCancelSleep", [this] { return !hero.IsSleep(); }},
            {"IsTargetEnemy", [this] { return target.GetTeam() != hero.GetTeam(); }},
            {"IsLostTarget", [this] { return !target.IsAlive(); }},
            {"IsTargetOutOfRange", [this] { return IsOutOfRange(); }},
            {"IsReachTargetPoint", [this] { return !target.IsAlive(); }},
            {"IsCanMove", [this] { return !hero.IsTie(); }},
            {"IsCanAttack", [this] { return !hero.IsLockAttack(); }},
            {"IsBreakAnim", [] { return true; }},
            {"IsPosValid", [] { return true; }},
            {"IsOwnerAlive", [this] { return hero.IsAlive(); }},
            {"IsOwnerDead", [this] { return hero.GetHealth() < 1; }},
            {"IsOwnerSilent", [this] { return hero.IsSilent(); }},
        };
        for (const auto& [name, function] : functions) mOwner.functions.Set(name, function);
        target.SetTeam(VORN::ETeam::TeamB);
        target.SetPosition({300, 0, 0});
    }
    // Clears what tests share through statics. This body runs while hero and target still exist,
    // since members are destroyed after it.
    ~FighterMachine() override {
        CVORN::DestroyInstance();
        CEntity::Reset();
        engine::Frame::Reset();
    }

    bool IsIn(const char* state) const { return mMachine.GetCurrentState()->StateName == ZFSM::Name(state); }
    bool IsOutOfRange() const {
        // A dead target counts as out of range wherever it stands. The comparison is strict, so a
        // target at exactly the full reach is still in range.
        const auto reach = hero.GetPropertyValue(VORN::EEntityDataFields::AttackRange).To<float>();
        return !target.IsAlive() || engine::Distance(hero.GetPosition(), target.GetPosition()) > *reach;
    }
    static void SetHealth(CCharacter& character, int health) {
        character.GetObjectState().FindProperty("Health")->SetObjectValue(health, false);
    }
    // One step of the battle.
    std::string Step() {
        // The fighters are updated first, so that the conditions see the values of this step and
        // not those of the step before.
        hero.FixedUpdate(0.025f);
        target.FixedUpdate(0.025f);
        return mOwner.Update();
    }

    CCharacter hero{
        VORN::EEntityType::Character, "h001", engine::SceneObject::Create("h001"), true, false, 0};
    CCharacter target{
        VORN::EEntityType::Character, "c001", engine::SceneObject::Create("c001"), true, false, 1};
    ZNetworkLayer::ZObjectProperties<float> range{"AttackRange", 50};
};

TEST_F(FighterMachine, HeroFollowsTheValuesOfTheFighters) {
    mMachine.Load("Hero");
    EXPECT_EQ(mOwner.Heard(), "+Ready");
    EXPECT_EQ(Step(), "Ready -Ready +Move");
    hero.SceneObject()->SetPosition({200, 0, 0});
    EXPECT_EQ(Step(), "Move");
    // A buff lengthens its arm.
    const CEntity::Modifier buff = hero.GetPropertyModifier("AttackRange", true);
    // The fighters are 100 apart, more than the reach of 50, which kept the hero in Move. The
    // bonus has to bring the reach to at least 100; equal is enough for IsOutOfRange.
    buff->SetValue(1.0f);
    EXPECT_EQ(Step(), "Move -Move +AdjustPosition");
    EXPECT_EQ(Step(), "AdjustPosition -AdjustPosition +Ready");
    EXPECT_EQ(Step(), "Ready -Ready +NormalAttack");
    hero.AddStun();
    EXPECT_EQ(Step(), "NormalAttack -NormalAttack +Stun");
    EXPECT_EQ(Step(), "Stun");
    hero.RemoveStun(1);
    EXPECT_EQ(Step(), "Stun -Stun +Ready");
    SetHealth(target, 0);
    EXPECT_EQ(Step(), "Ready");
    SetHealth(hero, 0);
    EXPECT_EQ(Step(), "Ready -Ready +Die");
    EXPECT_EQ(mMachine.GetStateIndex(), 10);
    // Setting the position works at once, without an update, and takes the hero out of Die
    // although its health is still 0.
    mMachine.SetStateIndex(0);
    EXPECT_EQ(mOwner.Heard(), "-Die +Ready");
}

TEST_F(FighterMachine, SkillRunsItsEventsOneStateAStep) {
    mMachine.Load("hit_one");
    EXPECT_TRUE(mMachine.HasEvent("OnActivate"));
    EXPECT_FALSE(mMachine.HasEvent("FuncApplyDamage"));
    mMachine.RaiseEvent("OnActivate");
    // The second event has to wait its turn: below, OnExit starts one step after the end of the
    // first.
    mMachine.RaiseEvent("OnExit");
    EXPECT_EQ(mOwner.Heard(), "+Wait");
    // Entered, run and left within a single update.
    EXPECT_EQ(Step(), "-Wait +OnActivate begin OnActivate -OnActivate +FuncLookAtTarget");
    EXPECT_EQ(Step(), "FuncLookAtTarget() -FuncLookAtTarget +FuncApplyDamage");
    EXPECT_EQ(Step(), "FuncApplyDamage() -FuncApplyDamage +FuncDestroy");
    EXPECT_EQ(Step(), "FuncDestroy() -FuncDestroy +Wait end");
    EXPECT_EQ(Step(), "-Wait +OnExit begin OnExit -OnExit +Wait end");
    // Whoever has died strikes no more.
    SetHealth(hero, 0);
    mMachine.RaiseEvent("OnActivate");
    EXPECT_EQ(Step(), "-Wait +OnActivate begin OnActivate -OnActivate +FuncDestroy");

    CStateInfo::Params params;
    const CStateInfo::Params macros = {{"{mc}", "12"}, {"{damage}", "50"}};
    // Macros are replaced inside the values. {targetudid} has no entry in the table, so it stays
    // as written and does not become empty.
    mMachine.GetStateList()[3].GetFunctionParam(params, &macros);
    EXPECT_EQ(params, (CStateInfo::Params{{"Caster", "12"},
                                          {"Target", "{targetudid}"},
                                          {"UseDamageMode", "0"},
                                          {"Damage", "50"},
                                          {"Percent", "0"}}));
}

TEST_F(StateMachine, AnyStateComesFirstAndSwitchesCanBeOff) {
    Load(GraphText({{"AnyState", "0", "True", "False", "False"},
                    {"A", "1", "True", "False", "False"},
                    {"B", "2", "True", "False", ""},
                    {"C", "3", "False", "False", "False"}},
                   {{"2", "1", "go"}, {"0", "3", "go"}, {"3", "nowhere", "stay"}}));
    // AnyState, A and B are all marked as default, and the last of them wins.
    EXPECT_EQ(mOwner.Heard(), "+B");
    mOwner.conditions.Set("go", 1);
    mMachine.EnableTransitionCheck = false;
    EXPECT_EQ(mOwner.Update(), "B()");
    mMachine.EnableTransitionCheck = true;
    // go opens two ways, from B to A and from AnyState to C. The latter is taken although it comes
    // second in the graph.
    EXPECT_EQ(mOwner.Update(), "B() -B +C");
    mOwner.conditions.Set("go", 0.5);
    mOwner.conditions.Set("stay", 1);
    EXPECT_EQ(mOwner.Update(), "C -C +C");
    mMachine.EnableEvent = false;
    mMachine.RaiseEvent("A");
    mOwner.Update();
    EXPECT_TRUE(mMachine.IsEventProcessing());

    // Another graph brings other transitions.
    Load(GraphText({{"D", "1", "True", "False", "False"}}, {}));
    mOwner.conditions.Set("go", 1);
    EXPECT_EQ(mOwner.Heard(), "+D");
    EXPECT_EQ(mOwner.Update(), "D");
}

TEST_F(StateMachine, EventsRunWithoutADefaultState) {
    Load(GraphText({{"E", "1", "False", "True", "False"}}, {}));
    EXPECT_EQ(mOwner.Update(), "");
    mMachine.RaiseEvent("Unknown");
    EXPECT_EQ(mOwner.Update(), "");
    mMachine.RaiseEvent("E");
    // The event runs from begin to end in one update, as its state has no transition to wait for.
    // Without a default state there is none to return to, so the machine is again in no state.
    EXPECT_EQ(mOwner.Update(), "+E begin E -E end");
    EXPECT_EQ(mMachine.GetCurrentState(), nullptr);
}

TEST_F(StateMachine, ARunningEventEndsWithItsGraph) {
    Load(GraphText({{"A", "1", "True", "False", "False"}, {"E", "2", "False", "True", "False"}},
                   {{"2", "1", "never"}}));
    mMachine.RaiseEvent("E");
    mOwner.Update();
    // The condition never is set nowhere, so E is still running here. New takes position 1, which
    // was E's; unless loading ends the event, the machine could take New for a part of it.
    Load(GraphText({{"Old", "1", "False", "False", "False"}, {"New", "2", "True", "False", "False"}}, {}));
    mOwner.Heard();
    EXPECT_EQ(mOwner.Update(), "New");
    EXPECT_EQ(mOwner.Update(), "New");
}

TEST_F(StateMachine, IgnoresPositionsThatTheGraphLacks) {
    mMachine.SetStateIndex(3);
    mMachine.SetCurrentStateIndex(3);
    Load(GraphText({{"A", "1", "True", "False", "False"}, {"B", "2", "False", "False", "False"}}, {}));
    mOwner.Heard();
    // SetStateIndex does nothing for the position the machine is already at, nor for 200, which is
    // out of range. SetCurrentStateIndex below leaves and enters the same state again.
    mMachine.SetStateIndex(0);
    mMachine.SetStateIndex(200);
    EXPECT_EQ(mOwner.Heard(), "");
    mMachine.SetCurrentStateIndex(0);
    EXPECT_EQ(mOwner.Heard(), "-A +A");
    mMachine.SetStateIndex(1);
    EXPECT_EQ(mOwner.Heard(), "-A +B");
    EXPECT_EQ(mMachine.GetLastStateIndex(), 0);
}

TEST_F(StateMachine, SurvivesDamagedGraphs) {
    ExpectError("no state machine");
    ExpectError("has no byte code");
    // The texts go from nothing at all to a number in place of a state. With each, the machine is
    // left without a state and an update tells the owner nothing.
    for (const char* text : {"", "[]", "{}", R"({"FiniteStateMachine": {"State": [1], "Condition": []}})",
                             R"({"FiniteStateMachine": {"State": {}, "Condition": []}})"}) {
        Load(text);
        EXPECT_EQ(mOwner.Update(), "") << text;
    }
    // A transition without byte code never fires.
    Load(engine::Replace(GraphText({{"A", "1", "True", "False", "False"}}, {{"1", "1", "go"}}), "ByteCode",
                         "None"));
    mOwner.Heard();
    // With its byte code this transition from A to itself would show as A -A +A. Its key has been
    // renamed, so A just goes on.
    mOwner.conditions.Set("go", 1);
    EXPECT_EQ(mOwner.Update(), "A");
    EXPECT_EQ(mOwner.Update(), "A");
}

TEST(Graph, ReadsWhatPeopleWrite) {
    CJsonStateTransitionInfo graph;
    const char* text =
        R"({"FiniteStateMachine": {"Condition": [], "State": [{"StateDefault": "", "StateName": "S",
        "StateTrigger": "", "StateFunction": "", "X": " (1,234.5) ", "Fields": [
        {"FieldName": 5, "Value": 2.5, "Macro": [7]}, {"FieldName": "v", "Value": "{A}+{A}", "Macro": ["{A}"]}]}]}})";
    ASSERT_EQ(graph.Parse(text), std::nullopt);
    const CStateInfo& state = graph.StateList()[0];
    // Brackets make a number negative and the comma groups thousands, so (1,234.5) is read as
    // -1234.5. Y is not in the text and stays 0.
    EXPECT_EQ(state.X, -1234.5f);
    EXPECT_EQ(state.Y, 0);
    CStateInfo::Params params;
    state.GetFunctionParam(params, nullptr);
    // Numbers are accepted as names and values and become text. Without a macro table the {A}
    // marks stay.
    EXPECT_EQ(params, (CStateInfo::Params{{"5", "2.5"}, {"v", "{A}+{A}"}}));

    EXPECT_EQ(CJsonStateTransitionInfo::ConvertStringtoByteArray("{1, 2,255}"),
              (std::vector<uint8_t>{1, 2, 255}));
    // A byte ends at 255, so one number too large voids the whole list.
    EXPECT_EQ(CJsonStateTransitionInfo::ConvertStringtoByteArray("256"), std::nullopt);
}

TEST(Graph, ConditionsOfTheContentCompile) {
    EXPECT_EQ(CheckGraphs(engine::GameFolders().content), std::vector<std::string>());
}

TEST(Graph, FaultsNameGraphAndTransition) {
    std::string text =
        GraphText({{"A", "1", "True", "False", "False"}, {"B", "2", "False", "False", "False"}},
                  {{"1", "2", "go"}, {"2", "1", "a%b"}, {"2", "3", "go"}});
    // The byte code now calls gone while the condition still says go(), so the two disagree. The
    // fault then quotes the code that the condition itself compiles to.
    text = engine::Replace(text, "1,go,0", "1,gone,0");
    EXPECT_EQ(CheckGraph("G", text),
              (std::vector<std::string>{
                  "G, 1:2 (A to B), \"go()\": The byte code belongs to another condition. It is "
                  "1,go,0,2,13,0:15,,0,0",
                  "G, 2:1 (B to A), \"a%b()\": _GetOpCode Not Found %",
                  "G, 2:3 (B to ?), \"go()\": No state has one of the ids.",
              }));
}

}  // namespace
