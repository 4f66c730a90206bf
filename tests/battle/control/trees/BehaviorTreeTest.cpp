/*
 * Runs behaviour trees against scripted leaves and compares their answers, written as one letter
 * per call. Over and ByUtility build small trees directly, and Answers steps them by 0.25 seconds
 * at a time. Box and Build take the other route, through the JSON text of a diagram that
 * ZDataReader turns into a tree. Faults inside a leaf show up as answers of the running tree,
 * while faults in a diagram leave Build without a tree.
 */
#include "battle/control/trees/Composites.h"
#include "battle/control/trees/Decorators.h"
#include "battle/control/trees/Leaves.h"
#include "battle/control/trees/UtilitySelector.h"
#include "battle/control/trees/ZDataReader.h"
#include "support/TestLog.h"

namespace {

using namespace ZBehaviorTree;
using namespace Components;
using namespace Composites;
using namespace Decorators;
using Child = BehaviorComponent::Child;

// By BehaviorReturnCode.
constexpr std::string_view Letters = "FSR";

// Answers by its letters, the last one over and over; at 'E' it cannot do its work.
struct Scripted final : BehaviorComponent {
    // The view does not own its letters, so they must outlive the leaf, as string literals do. The
    // script must not be empty, since Behave reads its front.
    explicit Scripted(std::string_view letters) : script(letters) {}
    BehaviorReturnCode Behave(float) override {
        const char letter = script.front();
        if (script.size() > 1) script.remove_prefix(1);
        if (letter == 'E') throw engine::ParseError{"broken"};
        // The position in Letters is the code itself, so the string has to follow the numeric
        // order of the enumerators.
        return static_cast<BehaviorReturnCode>(Letters.find(letter));
    }
    std::string_view script;
};

Child Leaf(std::string_view script) { return std::make_unique<Scripted>(script); }

// A kind that can be constructed with a Child is a decorator here and gets one leaf with the whole
// text as its script. Any other kind gets a leaf for each word, so an empty text makes a composite
// without children.
template <class Kind, class... Arguments>
Child Over(std::string_view scripts, Arguments... arguments) {
    if constexpr (std::is_constructible_v<Kind, Arguments..., Child>) {
        return std::make_unique<Kind>(arguments..., Leaf(scripts));
    } else {
        Child parent = std::make_unique<Kind>(arguments...);
        for (const std::string_view script : engine::Split(scripts, ' ')) {
            if (!script.empty()) parent->Add(Leaf(script));
        }
        return parent;
    }
}

std::string Answers(ZBehavior& tree, size_t calls) {
    std::string answers;
    while (answers.size() < calls) answers += Letters[static_cast<size_t>(tree.Behave(0.25f))];
    return answers;
}

// Lengths of the vectors do not count, only how well the directions agree. For {1, 1} plain
// products would be 1 and 5 and favour R, yet both directions agree equally and the first pair
// wins with S. {0, 0} has no direction and fails.
Child ByUtility(std::vector<float> situation) {
    std::vector<Utility::UtilityPair> pairs;
    pairs.push_back({{{1, 0}}, Leaf("S")});
    pairs.push_back({{{0, 5}}, Leaf("R")});
    return std::make_unique<Utility::UtilitySelector>([=] { return Utility::UtilityVector{situation}; },
                                                      std::move(pairs));
}

TEST(BehaviorTree, EachKindCombinesItsChildrenByItsRule) {
    // StatefulSelector with "ES RRF" shows how a row is read: E counts as a failure and the second
    // child answers R, the next two calls resume there for R and F, and the fourth starts over
    // with S. The plain Sequence begins anew at each call and goes on past a running child: R and
    // F give F, R and S give R. PartialSelector asks one child a call, so three failures give RRR
    // and F follows on a call of its own.
    std::pair<Child, std::string> cases[] = {
        {Over<Selector>(""), "F"},
        {Over<Selector>("FSE RF"), "RSF"},
        {Over<Sequence>(""), "S"},
        {Over<Sequence>("RRSE FS"), "FRSF"},
        {Over<StatefulSelector>("ES RRF"), "RRFS"},
        {Over<StatefulSequence>("SF RRS"), "RRSF"},
        {Over<PartialSelector>("F F F"), "RRRFR"},
        {Over<PartialSelector>("E S"), "FSF"},
        {Over<PartialSequence>("S RSE"), "RRRSRFR"},
        {Over<IndexSelector>("F S", [] { return 1; }), "S"},
        {Over<IndexSelector>("S", [] { return -1; }), "F"},
        {Over<RandomSelector>("S S"), "SSS"},
        {Over<Counter>("S", 2), "RRSRRS"},
        {Over<Timer>("S", 0.5f), "RSRS"},
        {Over<Inverter>("SFRE"), "FSRS"},
        {Over<RandomDecorator>("S", 0.5f, [] { return 0.5f; }), "S"},
        {Over<RandomDecorator>("S", 0.5f, [] { return 0.6f; }), "R"},
        {Over<Repeater>("SFE"), "RRF"},
        {Over<RepeatUntilFail>("SRF"), "RRF"},
        {Over<Succeeder>("FRE"), "SRF"},
        {ByUtility({1, 2}), "R"},
        {ByUtility({1, 1}), "S"},
        {ByUtility({0, 0}), "F"},
    };
    // By reference, because the tree takes ownership of the root and a Child can only be moved.
    for (size_t row = 0; auto& [root, expected] : cases) {
        ZBehavior tree(std::move(root));
        EXPECT_EQ(Answers(tree, expected.size()), expected) << "row " << row++;
    }
}

// The box with ID 1 is the root. Children and info are pasted in as raw JSON, so they must be a
// valid list and valid pairs; doubled braces are literal ones for Format.
std::string Box(int id, std::string_view type, std::string_view name, std::string_view children = "",
                std::string_view info = "") {
    return engine::Format(
        R"({{"ID": {0}, "IsRoot": {1}, "Type": "{2}", "Name": "{3}", "Con": [{4}], "Info": {{{5}}}}})", id,
        id == 1 ? "true" : "false", type, name, children, info);
}

// The action writes into the caller's string, which must outlive the tree. The maps and the reader
// end with this function, yet the tree is run later, so it cannot depend on them.
std::unique_ptr<ZBehavior> Build(const std::vector<std::string>& boxes, std::string& said) {
    ActionMap actions;
    actions["Say"] = [&said](BehaviorComponent& box) {
        said += box.GetMetaData("word");
        return BehaviorReturnCode::Success;
    };
    ConditionMap conditions;
    conditions["Always"] = [](BehaviorComponent&) { return true; };
    IO::ZDataReader reader;
    reader.Load("[" + engine::Join(boxes, ",") + "]");
    return reader.CreateTree(actions, conditions);
}

TEST(BehaviorTree, IsBuiltFromADiagram) {
    std::string said;
    const auto tree =
        Build({Box(1, "Sequence", "", "2, 2, 3"), Box(2, "Timer", "", "4", R"("time": 0.5)"),
               Box(3, "Condition", "Always", "4, 5"), Box(4, "Action", "Say", "", R"("word": "a")"),
               Box(5, "Action", "Say", "", R"("word": 7)")},
              said);
    // Timers from a diagram are due on the first call, unlike the one in the table above. The
    // second call brings them to 0.25 of 0.5 seconds, so they stay silent and answer R, but the
    // sequence still reaches the condition. One timer shared by both connections would gather 0.5
    // seconds in every call.
    EXPECT_EQ(Answers(*tree, 3), "SRS");
    EXPECT_EQ(said,
              "aa7"
              "7"
              "aa7")
        << "each connection has a timer of its own; a condition keeps its last child";
    EXPECT_EQ(Answers(*Build({Box(1, "Action", "Say")}, said), 1), "F") << "a parameter is missing";
}

TEST(BehaviorTree, RefusesBrokenDiagrams) {
    // An unknown type name such as "sequence" makes its box count as missing, whereas "5" gets
    // past the reading and is refused as a type. The last row is a circle from 1 to 2 and back.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{Box(1, "sequence", "")}, "root or a connected node is missing"},
        {{Box(1, "Sequence", "", "9")}, "root or a connected node is missing"},
        {{Box(1, "Action", "Sing")}, "Could not found Action name Sing"},
        {{Box(1, "Action", "Say", "2"), Box(2, "Condition", "Ever")}, "Could not found Condition name Ever"},
        {{Box(1, "Sequence", "", "2"), Box(2, "5", "")}, "Type not support 5"},
        {{Box(1, "Timer", "", "", R"("time": "soon")")}, "No time for Timer"},
        {{Box(1, "Selector", "Top", "2"), Box(2, "Selector", "", "1")}, "lead back to Selector:Top"},
    };
    for (const auto& [boxes, complaint] : cases) {
        std::string said;
        ExpectError(complaint);
        EXPECT_EQ(Build(boxes, said), nullptr) << complaint;
    }
}

}  // namespace
