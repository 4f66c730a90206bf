#include "session/library/Documents.h"

#include <boost/json.hpp>

namespace ZClientV2::Documents {

using engine::Json;

engine::SharedJson ParseObject(std::string_view text) {
    engine::SharedJson document = engine::ParseShared(text);
    return document && document->is_object() ? document : nullptr;
}

template <class T>
std::optional<T> Exactly(const Json& value) {
    if constexpr (std::is_same_v<T, bool>) {
        if (value.is_bool()) return value.get_bool();
    } else if constexpr (std::is_same_v<T, int64_t>) {
        if (value.is_int64()) return value.get_int64();
    } else if constexpr (std::is_same_v<T, double>) {
        if (value.is_double()) return value.get_double();
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (value.is_string()) return engine::Text(value);
    } else {
        if (value.is_object()) return engine::Share(value);
    }
    return std::nullopt;
}

template std::optional<bool> Exactly(const Json&);
template std::optional<int64_t> Exactly(const Json&);
template std::optional<double> Exactly(const Json&);
template std::optional<std::string> Exactly(const Json&);
template std::optional<engine::SharedJson> Exactly(const Json&);

}  // namespace ZClientV2::Documents
