/*
 * Checks single JSON values and converts them, throwing a ParseError that names the missing key or
 * quotes the bad text.
 */
#include "model/nodes/NodeValues.h"

#include "core/CGameUtility.Text.h"

namespace NodeValues {

using engine::Json;
using engine::ParseError;

// The reference leads into `object`, which has to outlive it.
const Json& Required(const Json& object, std::string_view key) {
    if (const Json* value = engine::Find(object, key)) return *value;
    throw ParseError{std::string(key) + " is missing"};
}

// The items are references too, so `value` has to outlive the list.
std::vector<std::reference_wrapper<const Json>> List(const Json& value) {
    if (!engine::IsList(value)) throw ParseError{"not a list: " + engine::Text(value)};
    return engine::Items(value);
}

engine::Vector3 Place(const Json& value) {
    const std::string text = engine::Text(value);
    if (const auto place = CGameUtility::ConvertStringToVector3(text, ' ')) return *place;
    throw ParseError{"not a place: " + text};
}

std::vector<engine::Vector3> Places(const Json& value) {
    const std::string text = engine::Text(value);
    if (const auto places = CGameUtility::ConvertStringToArrayVector3(text, '|', ' ')) return *places;
    throw ParseError{"not a list of places: " + text};
}

}  // namespace NodeValues
