/*
 * Sets a request field by searching the list for its name: a known name keeps its place and takes
 * the new value, a new one goes to the end.
 */
#include "core/web/FormData.h"

namespace ZClientV2 {

void FormData::Set(std::string_view name, Value value) {
    const auto field = std::find_if(mFields.begin(), mFields.end(),
                                    [name](const Field& candidate) { return candidate.first == name; });
    if (field == mFields.end()) {
        mFields.emplace_back(name, std::move(value));
    } else {
        field->second = std::move(value);
    }
}

}  // namespace ZClientV2
