/*
 * Walks a name one UTF-8 character at a time and stops at the first whose Unicode category or sign
 * is not allowed; an empty name passes.
 */
#include "core/NameRules.h"

#include "engine/Utf8.h"

#include <utf8proc.h>

namespace {

bool IsAllowed(char32_t code) {
    constexpr std::u32string_view Signs = U" -_[]";
    const utf8proc_category_t kind = utf8proc_category(static_cast<utf8proc_int32_t>(code));
    // The letter categories are numbered in a row from LU to LO, so two comparisons cover them.
    const bool isLetter = kind >= UTF8PROC_CATEGORY_LU && kind <= UTF8PROC_CATEGORY_LO;
    return isLetter || kind == UTF8PROC_CATEGORY_ND || Signs.find(code) != Signs.npos;
}

}  // namespace

bool NameRules::HasOnlyAllowedLetters(std::string_view name) {
    while (!name.empty()) {
        const engine::Utf8Character character = engine::FirstCharacter(name);
        if (!IsAllowed(character.code)) return false;
        name.remove_prefix(character.bytes);
    }
    return true;
}
