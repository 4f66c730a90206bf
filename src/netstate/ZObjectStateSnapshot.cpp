/*
 * Reduces the values of an object state to hashes and compares them place by place, which tells
 * the caller which properties differ. Both sides need the same properties in the same order, as
 * only their number is checked. NotMatch is answered before `differs` is touched, so it then still
 * holds what the caller had in it.
 */
#include "netstate/ZObjectStateSnapshot.h"

#include "core/containers/ZSet.h"
#include "netstate/ZObjectState.h"
#include "netstate/ZSerializeProperties.h"

namespace ZNetworkLayer {

void ZObjectStateSnapshot::Load(const ZObjectState& state) {
    mData.clear();
    CheckSum = 0;
    for (const ZSerializeProperties* property : state.Properties()) {
        mData.push_back(property->GetObjectValue().Hash());
        // Summed in 64 bits, as two hashes of 2,000,000,000 already exceed 32.
        CheckSum += mData.back();
    }
}

ZObjectStateSnapshot::ECompareResult ZObjectStateSnapshot::Compare(const ZObjectStateSnapshot& a,
                                                                   const ZObjectStateSnapshot& b,
                                                                   ZCore::ZSet& differs) {
    if (a.mData.size() != b.mData.size()) return ECompareResult::NotMatch;
    for (size_t i = 0; i < a.mData.size(); ++i) {
        if (a.mData[i] != b.mData[i]) differs.Set(static_cast<int>(i));
    }
    return a.mData == b.mData ? ECompareResult::Equal : ECompareResult::NotEqual;
}

ZObjectStateSnapshot::ECompareResult ZObjectStateSnapshot::Compare(const ZObjectStateSnapshot& a,
                                                                   const ZObjectState& b,
                                                                   std::vector<bool>& differs) {
    // Hashes the values of this moment, so one that changed and changed back counts as equal.
    const ZObjectStateSnapshot now(b);
    if (a.mData.size() != now.mData.size()) return ECompareResult::NotMatch;
    differs.clear();
    // Hashes 7, 5 against 7, 6 give false, true, and the answer is NotEqual.
    for (size_t i = 0; i < a.mData.size(); ++i) differs.push_back(a.mData[i] != now.mData[i]);
    return a.mData == now.mData ? ECompareResult::Equal : ECompareResult::NotEqual;
}

ZObjectStateSnapshot::ECompareResult ZObjectStateSnapshot::Compare(const ZObjectState& a,
                                                                   const ZObjectState& b,
                                                                   std::vector<bool>& differs) {
    const auto left = a.Properties(), right = b.Properties();
    if (left.size() != right.size()) return ECompareResult::NotMatch;
    differs.clear();
    for (size_t i = 0; i < left.size(); ++i) {
        const Value one = left[i]->GetObjectValue(), other = right[i]->GetObjectValue();
        // Two vectors may share a hash.
        differs.push_back(one.Hash() != other.Hash() || one != other);
    }
    // The flags decide here, since hashes alone would miss different values that share one.
    const bool any = std::find(differs.begin(), differs.end(), true) != differs.end();
    return any ? ECompareResult::NotEqual : ECompareResult::Equal;
}

}  // namespace ZNetworkLayer
