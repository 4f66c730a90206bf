#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ZClientV2 {

// The fields of a request, in the order in which they were first set. One without a value is not sent.
class FormData {
public:
    using Value = std::optional<std::string>;
    using Field = std::pair<std::string, Value>;

    FormData() = default;
    FormData(std::initializer_list<Field> fields) {
        for (const Field& field : fields) Set(field.first, field.second);
    }

    // Replaces the value that the field has.
    void Set(std::string_view name, Value value);

    auto begin() const { return mFields.begin(); }
    auto end() const { return mFields.end(); }

private:
    std::vector<Field> mFields;
};

}  // namespace ZClientV2
