/*
 * Builds the parameters of a state from its fields, filling in the macros that the caller knows.
 */
#include "battle/entities/fsm/CStateInfo.h"

#include "engine/Log.h"
#include "engine/Text.h"

namespace {

// A few macros that contain each other could otherwise fill the memory.
constexpr size_t LongestValue = 1 << 20;

size_t Count(std::string_view text, std::string_view what) {
    size_t count = 0;
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += what.size()) ++count;
    return count;
}

std::string FillIn(const CStateField& field, const CStateInfo::Params& macros) {
    std::string value = field.Value;
    for (const std::string& macro : field.Macro) {
        const auto known = macros.find(macro);
        // An unknown macro stays in the text as written. An empty one must be skipped, because
        // Count would never advance past it.
        if (known == macros.end() || macro.empty()) continue;
        // The estimate leaves out the text that is removed: 10 characters with 3 places for a text
        // of 5 count as 25.
        if (value.size() + Count(value, macro) * known->second.size() > LongestValue) {
            engine::LogError("The macros of " + field.Name + " make it too long.");
            break;
        }
        // Macros are applied in order, so a later one also replaces matches inside text that an
        // earlier one put in.
        value = engine::Replace(value, macro, known->second);
    }
    return value;
}

}  // namespace

void CStateInfo::GetFunctionParam(Params& param, const Params* macro) const {
    param.clear();
    for (const CStateField& field : StateFields)
        param[field.Name] = macro ? FillIn(field, *macro) : field.Value;
}
