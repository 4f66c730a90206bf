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

const std::string* FormData::Get(std::string_view name) const {
    for (const auto& [field, value] : mFields) {
        if (field == name) return value ? &*value : nullptr;
    }
    return nullptr;
}

}  // namespace ZClientV2
