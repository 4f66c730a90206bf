#pragma once

#include <memory>

namespace ZNetworkLayer {

class ZMessageBuffer;

// Changes messages on their way. Both ends must use the same. A message that cannot be changed is dropped.
class CompressionMethod {
public:
    virtual ~CompressionMethod() = default;
    virtual bool Compress(ZMessageBuffer& message) const = 0;
    virtual bool Decompress(ZMessageBuffer& message) const = 0;
};

// Leaves them as they are.
std::shared_ptr<const CompressionMethod> NoCompression();
std::shared_ptr<const CompressionMethod> ZlibCompression();

}  // namespace ZNetworkLayer
