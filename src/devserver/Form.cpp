/*
 * Turns the text that a client posts into decoded fields, and refuses it as a whole when one of
 * them is malformed, so callers never see half a form.
 */
#include "devserver/Form.h"

#include "engine/Text.h"
#include "engine/device/Http.h"

#include <utf8proc.h>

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

// The check follows the decoding, since an escape such as %00 becomes a zero byte only then.
std::optional<std::string> ReadText(std::string_view encoded) {
    std::optional<std::string> text = engine::UrlDecode(encoded);
    return text && IsSoundText(*text) ? text : std::nullopt;
}

}  // namespace

std::optional<Form> Form::Read(std::string_view text) {
    Form form;
    // No fields at all is a valid form; in the loop, a piece without '=' refuses everything.
    if (text.empty()) return form;
    for (const std::string_view field : engine::Split(text, '&')) {
        // Only the first '=' divides: "a=b=c" is the field "a" with the value "b=c".
        const size_t equals = field.find('=');
        if (equals == field.npos) return std::nullopt;
        std::optional<std::string> name = ReadText(field.substr(0, equals));
        std::optional<std::string> value = ReadText(field.substr(equals + 1));
        // A name that comes twice fails to emplace and refuses the form, so no value silently
        // wins.
        if (!name || !value || !form.mFields.emplace(*name, *value).second) return std::nullopt;
    }
    return form;
}

// The view points into this form and must not outlive it.
std::string_view Form::operator[](std::string_view name) const {
    const auto field = mFields.find(name);
    return field == mFields.end() ? std::string_view() : field->second;
}

}  // namespace devserver
