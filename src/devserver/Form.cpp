#include "devserver/Form.h"

#include "engine/Text.h"

#include <utf8proc.h>

#include <charconv>

namespace devserver {

namespace {

bool IsSoundText(std::string_view text) {
    while (!text.empty()) {
        utf8proc_int32_t character = 0;
        const utf8proc_ssize_t size =
            utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(text.data()),
                             static_cast<utf8proc_ssize_t>(text.size()), &character);
        if (size <= 0 || character == 0) return false;
        text.remove_prefix(static_cast<size_t>(size));
    }
    return true;
}

// "a+b%26" is "a b&".
std::optional<std::string> UrlDecode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            decoded += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        const char* const end = digits.data() + digits.size();
        if (digits.size() < 2 || std::from_chars(digits.data(), end, byte, 16).ptr != end)
            return std::nullopt;
        decoded += static_cast<char>(byte);
        i += 2;
    }
    if (!IsSoundText(decoded)) return std::nullopt;
    return decoded;
}

}  // namespace

std::optional<Form> Form::Read(std::string_view text) {
    Form form;
    if (text.empty()) return form;
    for (const std::string_view field : engine::Split(text, '&')) {
        const size_t equals = field.find('=');
        if (equals == field.npos) return std::nullopt;
        std::optional<std::string> name = UrlDecode(field.substr(0, equals));
        std::optional<std::string> value = UrlDecode(field.substr(equals + 1));
        if (!name || !value || !form.mFields.emplace(*name, *value).second) return std::nullopt;
    }
    return form;
}

std::string_view Form::operator[](std::string_view name) const {
    const auto field = mFields.find(name);
    return field == mFields.end() ? std::string_view() : field->second;
}

}  // namespace devserver
