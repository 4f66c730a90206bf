/*
 * Takes characters off the front of the text until one is neither a letter, a decimal digit nor
 * listed in `besides`; empty text passes.
 */
#include "engine/LettersAndDigits.h"

#include "engine/Utf8.h"

#include <utf8proc.h>

namespace engine {

namespace {

bool IsLetterOrDigit(char32_t code) {
    const utf8proc_category_t kind = utf8proc_category(static_cast<utf8proc_int32_t>(code));
    return (kind >= UTF8PROC_CATEGORY_LU && kind <= UTF8PROC_CATEGORY_LO) || kind == UTF8PROC_CATEGORY_ND;
}

}  // namespace

bool HasOnlyLettersAndDigits(std::string_view text, std::string_view besides) {
    while (!text.empty()) {
        const Utf8Character character = FirstCharacter(text);
        // Only the first byte is looked up in `besides`, which is enough for ASCII signs, as they
        // have one byte.
        if (!IsLetterOrDigit(character.code) && besides.find(text.front()) == besides.npos) return false;
        text.remove_prefix(character.bytes);
    }
    return true;
}

}  // namespace engine
