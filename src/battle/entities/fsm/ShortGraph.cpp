/*
 * Reads a graph in its short written form, an object of states, into lists of states and
 * transitions. In a state, keys that begin with '>' become transitions with compiled conditions,
 * the others fields. Both lists are appended to, and what was added stays there when a fault is
 * thrown.
 */
#include "battle/entities/fsm/ShortGraph.h"

#include "battle/entities/fsm/CStateInfo.h"
#include "battle/entities/fsm/CTransitionInfo.h"
#include "battle/entities/fsm/ExpressionCompiler.h"

namespace {

// The id carries the settings: "OnHit#2" is a trigger state named "OnHit", while its id keeps the
// "#2".
CStateInfo MakeState(std::string_view id, bool isDefault) {
    return {.StateDefault = engine::ToText(isDefault),
            .StateTrigger = engine::ToText(id.starts_with("On")),
            .StateFunction = engine::ToText(id.starts_with("Func")),
            .StateName = id.substr(0, id.find('#')),
            .StateID = id};
}

CStateField MakeField(std::string_view name, const std::string& value) {
    CStateField field{std::string(name), value, {}};
    // "a{x}b{y}" yields "{x}" and "{y}"; a brace that is never closed yields nothing.
    for (size_t open = value.find('{'); open != value.npos; open = value.find('{', open + 1)) {
        const size_t close = value.find('}', open);
        if (close != value.npos) field.Macro.push_back(value.substr(open, close - open + 1));
    }
    return field;
}

CTransitionInfo MakeTransition(std::string_view from, std::string_view to, const std::string& condition) {
    CTransitionInfo transition{.StateIDFrom = from, .StateIDTo = to, .Condition = condition};
    // New for each transition, so that the byte code equals what CheckGraph compiles for the same
    // condition.
    ZFSM::ExpressionCompiler compiler;
    if (const std::optional<engine::ParseError> error = compiler.Compile(condition)) {
        throw engine::ParseError{transition.UniqueKey() + ", \"" + condition + "\": " + error->text};
    }
    transition.ByteCode = compiler.GetString();
    return transition;
}

}  // namespace

void ReadShortGraph(const engine::Json& written, std::vector<CStateInfo>& states,
                    std::vector<CTransitionInfo>& transitions) {
    if (!engine::IsObject(written)) throw engine::ParseError{"States is no object"};
    for (const auto& [id, entries] : engine::Members(written)) {
        // Only the first state put into an empty list becomes the default.
        CStateInfo state = MakeState(id, states.empty());
        for (const auto& [key, value] : engine::Members(entries)) {
            if (key.starts_with('>')) {
                // The target isn't looked up, so it may be a state written further down.
                transitions.push_back(MakeTransition(id, engine::Trim(key.substr(1)), engine::Text(value)));
            } else {
                state.StateFields.push_back(MakeField(key, engine::Text(value)));
            }
        }
        states.push_back(std::move(state));
    }
}
