#pragma once

#include <cstdint>
#include <vector>

namespace ZCore {
class ZSet;
}

namespace ZNetworkLayer {

class ZObjectState;

// What the values of an object state were, as hashes: enough to tell which ones differ.
class ZObjectStateSnapshot {
public:
    // NotMatch: they don't have the same number of properties.
    enum class ECompareResult { Equal, NotMatch, NotEqual };

    ZObjectStateSnapshot() = default;
    explicit ZObjectStateSnapshot(const ZObjectState& state) { Load(state); }
    void Load(const ZObjectState& state);

    const std::vector<int32_t>& Data() const { return mData; }
    int64_t CheckSum = 0;

    // Adds the indexes that differ to `differs`.
    static ECompareResult Compare(const ZObjectStateSnapshot& a, const ZObjectStateSnapshot& b,
                                  ZCore::ZSet& differs);
    // `differs` gets an entry for each property, as ZObjectState::LoadChangeFlag takes them.
    static ECompareResult Compare(const ZObjectStateSnapshot& a, const ZObjectState& b,
                                  std::vector<bool>& differs);
    static ECompareResult Compare(const ZObjectState& a, const ZObjectState& b, std::vector<bool>& differs);

private:
    std::vector<int32_t> mData;
};

}  // namespace ZNetworkLayer
