/*
 * Applies each change to the items and logs it, then sends the log, which the receiver replays on
 * its own copy. An index means the place at the time of the change, so the entries have to be
 * replayed in the order they were made. Changes are not merged: two edits of one item are two
 * entries.
 */
#include "netstate/ZList.h"

#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectState.h"

namespace ZNetworkLayer {

template <class T>
bool ZList<T>::Add(const Value& value) {
    const std::optional<T> item = value.To<T>();
    if (!item || mData.size() == MaxItems) return false;
    mData.push_back(*item);
    // The index is unused for an addition, since the receiver appends. The converted item is
    // logged, so both sides hold the same type.
    mChangeLog.push_back({RevisionOpCode::Add, 0, *item});
    return true;
}

template <class T>
bool ZList<T>::Remove(const Value& value) {
    if (value.Type() != ValueTypeOf<T>()) return false;
    const auto found = std::find(mData.begin(), mData.end(), *value.To<T>());
    // The cast loses nothing: with at most 255 items the highest index is 254.
    return found != mData.end() && RemoveAt(static_cast<uint8_t>(found - mData.begin()));
}

template <class T>
bool ZList<T>::RemoveAt(uint8_t index) {
    if (index >= mData.size()) return false;
    mData.erase(mData.begin() + index);
    // The empty value fills the entry's third part, which the receiver reads for every operation.
    // Removing index 0 twice from a, b, c logs 0 both times and leaves c.
    mChangeLog.push_back({RevisionOpCode::Remove, index, T()});
    return true;
}

template <class T>
bool ZList<T>::Set(uint8_t index, const Value& value) {
    const std::optional<T> item = value.To<T>();
    if (!item || index >= mData.size()) return false;
    mData[index] = *item;
    mChangeLog.push_back({RevisionOpCode::Edit, index, *item});
    return true;
}

template <class T>
std::string ZList<T>::ToString() const {
    std::string text;
    for (const T& item : mData) text += Value(item).Text() + ", ";
    return text;
}

template <class T>
void ZList<T>::Serialize(ZMessageBuffer& message) {
    // The count is sent as one byte. Of 300 changes the oldest 255 go out now and 45 stay in the
    // log.
    const size_t count = std::min<size_t>(mChangeLog.size(), UINT8_MAX);
    message.Write(static_cast<uint8_t>(count));
    for (size_t i = 0; i < count; ++i) {
        message.Write(static_cast<uint8_t>(mChangeLog[i].OpCode));
        message.Write(mChangeLog[i].Index);
        ZObjectState::_Write(message, mChangeLog[i].Data);
    }
    mChangeLog.erase(mChangeLog.begin(), mChangeLog.begin() + static_cast<ptrdiff_t>(count));
}

template <class T>
bool ZList<T>::Deserialize(ZMessageBuffer& message, bool isApplyValue) {
    const auto count = message.Read<uint8_t>();
    for (int i = 0; i < count; ++i) {
        const auto operation = static_cast<RevisionOpCode>(message.Read<uint8_t>());
        const auto index = message.Read<uint8_t>();
        // Read even when nothing is applied, as the next entry starts right behind it.
        const Value value = ZObjectState::_Read(message, ValueTypeOf<T>(), {});
        // Entries before a bad one may have been applied already. A caller who wants all or
        // nothing first runs through the message without applying.
        if (!message.Ok() || operation > RevisionOpCode::Edit || value.Type() != ValueTypeOf<T>())
            return false;
        if (!isApplyValue) continue;
        if (operation == RevisionOpCode::Add) {
            // An addition to a full list, like an index out of range below, is passed over without
            // failing the message.
            if (mData.size() < MaxItems) mData.push_back(*value.To<T>());
        } else if (index >= mData.size()) {
            continue;
        } else if (operation == RevisionOpCode::Remove) {
            mData.erase(mData.begin() + index);
        } else {
            mData[index] = *value.To<T>();
        }
    }
    return message.Ok();
}

// The members are defined in this file, so a list of another type needs its own line here to link.
template class ZList<bool>;
template class ZList<uint8_t>;
template class ZList<int16_t>;
template class ZList<uint16_t>;
template class ZList<int32_t>;
template class ZList<uint32_t>;
template class ZList<float>;
template class ZList<std::string>;
template class ZList<engine::Vector3>;

}  // namespace ZNetworkLayer
