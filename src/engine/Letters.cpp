/*
 * Walks through UTF-8 text one character at a time and asks utf8proc for the category of each.
 * Empty text passes; text with broken UTF-8 does not.
 */
#include "engine/Letters.h"

#include <utf8proc.h>

namespace engine {

namespace {

bool IsLetterOrDigit(utf8proc_int32_t character) {
    const utf8proc_category_t kind = utf8proc_category(character);
    // The letter categories stand side by side from LU to LO. Combining marks lie outside them and
    // so do not count as letters.
    return (kind >= UTF8PROC_CATEGORY_LU && kind <= UTF8PROC_CATEGORY_LO) || kind == UTF8PROC_CATEGORY_ND;
}

}  // namespace

bool HasOnlyLettersAndDigits(std::string_view text, std::string_view besides) {
    while (!text.empty()) {
        utf8proc_int32_t character = 0;
        const auto* bytes = reinterpret_cast<const utf8proc_uint8_t*>(text.data());
        const utf8proc_ssize_t length = utf8proc_iterate(bytes, std::ssize(text), &character);
        // utf8proc_iterate answers with a negative number for invalid bytes, so this test must
        // come before `character` is used.
        if (length <= 0 || (!IsLetterOrDigit(character) && besides.find(text.front()) == besides.npos))
            return false;
        text.remove_prefix(static_cast<size_t>(length));
    }
    return true;
}

}  // namespace engine
