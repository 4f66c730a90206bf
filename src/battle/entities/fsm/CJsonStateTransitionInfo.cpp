/*
 * Turns configuration text into lists of states and transitions and keeps every graph that
 * LoadFromResource could read. A path is looked up among the known graphs first; only then is the
 * text source asked and the text parsed. Parse takes the short form if there is a "States" member
 * and the long form otherwise. The helpers for the long form throw ParseError at the first fault,
 * and Parse hands it back as a value, so callers need not catch it.
 */
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"

#include "battle/entities/fsm/ShortGraph.h"
#include "core/CGameUtility.Text.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/assets/Asset.h"

#include <boost/json.hpp>

using engine::Json;
using engine::ParseError;

namespace {

std::optional<std::string> ReadBuiltIn(const std::string& resourcePath) {
    const auto* text = engine::AssetStore::BuiltIn().Load<engine::TextAsset>(resourcePath);
    return text ? std::optional(text->text) : std::nullopt;
}

CJsonStateTransitionInfo::TextSource& SourceInUse() {
    // Being local, it is set up at the first call, so SetTextSource works even from another file's
    // static initialisation.
    static CJsonStateTransitionInfo::TextSource source = ReadBuiltIn;
    return source;
}

// Machines refer to these graphs, so none leaves before the game ends.
struct KnownGraphs : engine::Singleton<KnownGraphs> {
    // No entry is erased here, and each graph sits behind its own pointer, so addresses handed out
    // stay valid while the map grows.
    std::unordered_map<std::string, std::unique_ptr<const CJsonStateTransitionInfo>> byPath;
};

const Json& Member(const Json& in, std::string_view key) {
    const Json* value = engine::Find(in, key);
    if (!value) throw ParseError{std::string(key) + " is missing"};
    return *value;
}

const engine::JsonArray& ListAt(const Json& in, std::string_view key) {
    const engine::JsonArray* list = Member(in, key).if_array();
    if (!list) throw ParseError{std::string(key) + " is no list"};
    return *list;
}

std::string TextAt(const Json& in, std::string_view key) {
    const boost::json::string* text = Member(in, key).if_string();
    if (!text) throw ParseError{std::string(key) + " is no text"};
    return std::string(*text);
}

// People and spreadsheets write "1,234.5", "(2)", "3-" and "¤4" as well.
float PlaceAt(const Json& in, std::string_view key) {
    // A missing place counts as 0, but one that is present must be text. "(1,234.5)" loses its
    // brackets and is marked negative, then loses the comma before the point, and gives -1234.5.
    if (!engine::Find(in, key)) return 0;
    const std::string written = TextAt(in, key);
    std::string number(engine::Trim(engine::Replace(written, "¤", "")));
    // At least one character must stand between the brackets.
    bool negative = number.size() > 2 && number.front() == '(' && number.back() == ')';
    if (negative) number = number.substr(1, number.size() - 2);
    if (number.size() > 1 && (number.back() == '-' || number.back() == '+')) {
        // A minus at the end flips the sign instead of setting it: "3-" gives -3, and "(3-)" gives
        // 3.
        negative ^= number.back() == '-';
        number.pop_back();
    }
    // Without a point, find returns npos, and the second substr would throw. The minimum makes it
    // the length, so that the rest is empty. Commas are removed only before the point.
    const size_t whole = std::min(number.find('.'), number.size());
    number = engine::Replace(number.substr(0, whole), ",", "") + number.substr(whole);
    const std::optional<float> value = engine::ParseNumber<float>(number);
    if (!value) throw ParseError{std::string(key) + " is no number: " + written};
    return negative ? -*value : *value;
}

CStateField ReadField(const Json& from) {
    CStateField field{engine::Text(Member(from, "FieldName")), engine::Text(Member(from, "Value")), {}};
    if (!engine::Find(from, "Macro")) return field;
    for (const Json& macro : ListAt(from, "Macro")) field.Macro.push_back(engine::Text(macro));
    return field;
}

CStateInfo ReadState(const Json& from) {
    CStateInfo state;
    state.StateDefault = TextAt(from, "StateDefault");
    state.StateName = TextAt(from, "StateName");
    state.StateTrigger = TextAt(from, "StateTrigger");
    state.StateFunction = TextAt(from, "StateFunction");
    state.X = PlaceAt(from, "X");
    state.Y = PlaceAt(from, "Y");
    for (const Json& field : ListAt(from, "Fields")) {
        // The field called ID names the state for transitions and is kept out of the parameters.
        // If there are several, the last one counts.
        if (Member(field, "FieldName") == "ID") {
            state.StateID = TextAt(field, "Value");
        } else {
            state.StateFields.push_back(ReadField(field));
        }
    }
    return state;
}

// The byte code may be missing and is then empty; the other three members are required.
CTransitionInfo ReadTransition(const Json& from) {
    return {.StateIDFrom = TextAt(from, "StateIDFrom"),
            .StateIDTo = TextAt(from, "StateIDTo"),
            .Condition = TextAt(from, "ConditionValue"),
            .ByteCode = engine::Find(from, "ByteCode") ? TextAt(from, "ByteCode") : ""};
}

}  // namespace

void CJsonStateTransitionInfo::SetTextSource(TextSource source) {
    // A null source brings back the built-in content. Graphs that are already known are not read
    // again, so a new source affects only paths not yet loaded.
    SourceInUse() = source ? source : ReadBuiltIn;
}

const CJsonStateTransitionInfo* CJsonStateTransitionInfo::LoadFromResource(const std::string& resourcePath) {
    auto& database = KnownGraphs::Instance()->byPath;
    const auto known = database.find(resourcePath);
    if (known != database.end()) return known->second.get();

    const std::optional<std::string> text = SourceInUse()(resourcePath);
    // Neither a missing text nor a faulty one is remembered, so the next call for the same path
    // tries again.
    if (!text) return nullptr;
    auto graph = std::make_unique<CJsonStateTransitionInfo>();
    if (const std::optional<ParseError> error = graph->Parse(*text)) {
        engine::LogError(resourcePath + " is no state machine: " + error->text);
        return nullptr;
    }
    // Stored only after a successful parse, so a half-read graph never reaches a machine.
    return (database[resourcePath] = std::move(graph)).get();
}

CJsonStateTransitionInfo::CJsonStateTransitionInfo(std::string_view content) {
    if (const std::optional<ParseError> error = Parse(content)) {
        engine::LogError("This is no state machine: " + error->text);
    }
}

std::optional<ParseError> CJsonStateTransitionInfo::Parse(std::string_view content) {
    // Clearing the lists invalidates pointers to their items. Graphs from LoadFromResource are
    // const, which keeps callers from parsing them again under a running machine.
    mStateList.clear();
    mTransitionList.clear();
    std::string why;
    const std::optional<Json> json = engine::ParseJson(content, &why, engine::JsonComments::Allow);
    if (!json) return ParseError{why};
    try {
        // The short form wins when both members are present; "FiniteStateMachine" is then not
        // looked at.
        if (const Json* states = engine::Find(*json, "States")) {
            ReadShortGraph(*states, mStateList, mTransitionList);
            return std::nullopt;
        }
        const Json& machine = Member(*json, "FiniteStateMachine");
        for (const Json& state : ListAt(machine, "State")) mStateList.push_back(ReadState(state));
        for (const Json& transition : ListAt(machine, "Condition")) {
            mTransitionList.push_back(ReadTransition(transition));
        }
    } catch (const ParseError& error) {
        return error;
    }
    return std::nullopt;
}

std::optional<std::vector<uint8_t>> CJsonStateTransitionInfo::ConvertStringtoByteArray(
    std::string_view text) {
    std::string digits(text);
    // Braces and blanks are dropped wherever they stand, so "{1, 2, 255}" becomes "1,2,255" before
    // it is split at the commas.
    std::erase_if(digits, [](char c) { return c == '{' || c == '}' || c == ' '; });
    return CGameUtility::ConvertStringToArrayByte(digits, ',');
}
