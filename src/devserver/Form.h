#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace devserver {

// The fields that a client has posted. All are UTF-8.
class Form {
public:
    // None when it is not written as forms are.
    static std::optional<Form> Read(std::string_view text);

    // Empty when there is no such field.
    std::string_view operator[](std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> mFields;
};

}  // namespace devserver
