/*
 * Unpacks and packs zlib data in memory, unpacking piece by piece against a limit and packing in a
 * single call.
 */
#include "core/Inflate.h"

#include <zlib.h>

namespace ZCore {

namespace {

// Largest window, and either kind of header.
constexpr int AnyHeader = 15 + 32;

}  // namespace

std::optional<std::string> Inflate(std::string_view compressed, size_t longest) {
    z_stream stream{};
    if (inflateInit2(&stream, AnyHeader) != Z_OK) return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = static_cast<uInt>(compressed.size());
    std::string text;
    int result = Z_OK;
    // Input that breaks off ends the loop with an error code instead of Z_STREAM_END, and so gives
    // none. The text can pass `longest` by at most one part of 16384 bytes before the loop stops.
    while (result == Z_OK && text.size() <= longest) {
        char part[1 << 14];
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END || text.size() > longest) return std::nullopt;
    return text;
}

std::string Deflate(std::string_view text) {
    // compressBound gives the worst case, so one call is enough; compress2 then puts the real
    // length into `size`.
    uLongf size = compressBound(text.size());
    std::string compressed(size, '\0');
    const int result =
        compress2(reinterpret_cast<Bytef*>(compressed.data()), &size,
                  reinterpret_cast<const Bytef*>(text.data()), text.size(), Z_BEST_COMPRESSION);
    compressed.resize(result == Z_OK ? size : 0);
    return compressed;
}

}  // namespace ZCore
