/*
 * Changes the bytes of a message in place, either not at all or by deflating and inflating them.
 * The methods hold no state, so one shared instance of each serves all callers.
 */
#include "realtime/network/CompressionMethod.h"

#include "core/Inflate.h"
#include "netstate/ZMessageBuffer.h"

namespace ZNetworkLayer {

namespace {

// A few bytes from outside must not fill the memory.
constexpr size_t LargestMessage = 1 << 20;

class None final : public CompressionMethod {
    bool Compress(ZMessageBuffer&) const override { return true; }
    bool Decompress(ZMessageBuffer&) const override { return true; }
};

std::string_view TextOf(const ZMessageBuffer& message) {
    return {reinterpret_cast<const char*>(message.Bytes().data()), message.Bytes().size()};
}

// The bytes must not point into the message itself, because it is cleared before they are written.
void Replace(ZMessageBuffer& message, std::string_view bytes) {
    message.Clear();
    message.WriteBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

class Zlib final : public CompressionMethod {
    bool Compress(ZMessageBuffer& message) const override {
        const std::string packed = ZCore::Deflate(TextOf(message));
        Replace(message, packed);
        // An empty result counts as failure; the message has been emptied by then.
        return !packed.empty();
    }
    bool Decompress(ZMessageBuffer& message) const override {
        // Inflate is given a limit of 1 << 20, or 1048576 bytes. When it fails, the message keeps
        // its packed bytes.
        const std::optional<std::string> bytes = ZCore::Inflate(TextOf(message), LargestMessage);
        if (bytes) Replace(message, *bytes);
        return bytes.has_value();
    }
};

}  // namespace

std::shared_ptr<const CompressionMethod> NoCompression() {
    static const auto method = std::make_shared<const None>();
    return method;
}

std::shared_ptr<const CompressionMethod> ZlibCompression() {
    static const auto method = std::make_shared<const Zlib>();
    return method;
}

}  // namespace ZNetworkLayer
