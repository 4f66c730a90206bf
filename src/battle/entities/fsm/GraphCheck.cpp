/*
 * Checks graph files for ids and conditions that don't fit together and collects a line of text
 * for each fault. CheckGraphs finds the files and hands their texts to CheckGraph, which first
 * learns the states, then tests the transitions against them and has FaultOfCondition compile the
 * conditions. A fault doesn't end the check, except in a text that can't be parsed as a graph.
 */
#include "battle/entities/fsm/GraphCheck.h"

#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/entities/fsm/ExpressionCompiler.h"
#include "engine/device/Files.h"

#include <boost/json.hpp>
#include <fmt/format.h>

namespace {

std::string FaultOfCondition(const CTransitionInfo& transition) {
    // New for each condition: slots are shared until Reset, so a compiler used before could number
    // them differently and the texts wouldn't match.
    ZFSM::ExpressionCompiler compiler;
    if (const std::optional<engine::ParseError> error = compiler.Compile(transition.Condition)) {
        return error->text;
    }
    const std::string expected = compiler.GetString();
    if (transition.ByteCode.empty()) return "The byte code is missing. It is " + expected;
    // Compared as text, so byte code that computes the same in another form is a fault too.
    if (transition.ByteCode != expected)
        return "The byte code belongs to another condition. It is " + expected;
    return "";
}

}  // namespace

std::vector<std::string> CheckGraph(const std::string& name, const std::string& text) {
    CJsonStateTransitionInfo graph;
    if (const std::optional<engine::ParseError> error = graph.Parse(text)) return {name + ": " + error->text};

    std::vector<std::string> faults;
    ZFSM::NameTable<std::string> states;
    for (const CStateInfo& state : graph.StateList()) {
        // The second test finds an id that an earlier state has taken: Get answers an empty text
        // for an id not yet set.
        if (state.StateID.Empty() || !states.Get(state.StateID).empty()) {
            faults.push_back(
                fmt::format("{}, {}: The state has no id of its own.", name, state.StateName.Text()));
        }
        // A repeated id takes the later name, which then appears in the lines about transitions.
        states.Set(state.StateID, state.StateName.Text());
    }
    for (const CTransitionInfo& transition : graph.TransitionList()) {
        const std::string from = states.Get(transition.StateIDFrom), to = states.Get(transition.StateIDTo);
        // The condition is compiled only when both ids are known, so a transition gives one line
        // at most.
        const std::string fault =
            from.empty() || to.empty() ? "No state has one of the ids." : FaultOfCondition(transition);
        if (fault.empty()) continue;
        faults.push_back(fmt::format("{}, {} ({} to {}), \"{}\": {}", name, transition.UniqueKey(),
                                     from.empty() ? "?" : from, to.empty() ? "?" : to, transition.Condition,
                                     fault));
    }
    return faults;
}

std::vector<std::string> CheckGraphs(const std::filesystem::path& content) {
    std::vector<std::string> paths;
    std::error_code error;
    // With the error code, a folder that can't be opened gives no entries instead of an exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content, error)) {
        // The generic form has forward slashes on every platform, which the search below needs.
        const std::string path = entry.path().generic_string();
        if (entry.is_regular_file() && path.find("/Configs/FSM/") != path.npos) paths.push_back(path);
    }
    // Directory entries come in no specified order; sorting keeps the report the same from run to
    // run.
    std::sort(paths.begin(), paths.end());

    std::vector<std::string> faults;
    for (const std::string& path : paths) {
        const std::string text = engine::ReadFile(path).value_or("");
        // The diagrams of behaviour trees stand in the same folder; they are lists.
        const std::optional<engine::Json> json =
            engine::ParseJson(text, nullptr, engine::JsonComments::Allow);
        // A text that is no JSON goes on to CheckGraph, whose own parse tells what is wrong.
        if (json && json->is_array()) continue;
        const std::vector<std::string> found = CheckGraph(std::filesystem::path(path).stem().string(), text);
        faults.insert(faults.end(), found.begin(), found.end());
    }
    return faults;
}
