/*
 * Decodes and encodes single characters with utf8proc.
 */
#include "engine/Utf8.h"

#include <utf8proc.h>

namespace engine {

Utf8Character FirstCharacter(std::string_view text) {
    const auto* bytes = reinterpret_cast<const utf8proc_uint8_t*>(text.data());
    const bool isAscii = bytes[0] < 0x80;
    // ASCII needs no decoder. Reading this byte is why the text must not be empty.
    if (isAscii) return {bytes[0], 1};
    utf8proc_int32_t code = 0;
    const utf8proc_ssize_t length = utf8proc_iterate(bytes, std::ssize(text), &code);
    // The default result is one damaged byte long, so callers that step by `bytes` always move on.
    if (length <= 0) return {};
    return {static_cast<char32_t>(code), static_cast<size_t>(length)};
}

std::string ToUtf8(char32_t code) {
    utf8proc_uint8_t bytes[4];
    const utf8proc_ssize_t length = utf8proc_encode_char(static_cast<utf8proc_int32_t>(code), bytes);
    return {bytes, bytes + length};
}

}  // namespace engine
