#pragma once

#include "netstate/ZCollectionBase.h"

namespace ZNetworkLayer {

// A replicated list, which sends its additions, removals and edits instead of all its items.
template <class T>
class ZList final : public ZCollectionBase {
public:
    using ZCollectionBase::ZCollectionBase;

    // Counts and indexes take one byte.
    static constexpr size_t MaxItems = 255;

    const std::vector<T>& Items() const { return mData; }

    // False, too, when the list is full.
    bool Add(const Value& value) override;
    // The first item that equals the value, which has to be of the list's own type.
    bool Remove(const Value& value) override;
    bool RemoveAt(uint8_t index) override;
    bool Set(uint8_t index, const Value& value) override;
    Value Get(uint8_t index) const override { return index < mData.size() ? Value(mData[index]) : Value(); }
    int Count() const override { return static_cast<int>(mData.size()); }
    // Every item is followed by ", ".
    std::string ToString() const override;

    void Serialize(ZMessageBuffer& message) override;
    bool Deserialize(ZMessageBuffer& message, bool isApplyValue) override;

private:
    std::vector<T> mData;
};

extern template class ZList<bool>;
extern template class ZList<uint8_t>;
extern template class ZList<int16_t>;
extern template class ZList<uint16_t>;
extern template class ZList<int32_t>;
extern template class ZList<uint32_t>;
extern template class ZList<float>;
extern template class ZList<std::string>;
extern template class ZList<engine::Vector3>;

}  // namespace ZNetworkLayer
