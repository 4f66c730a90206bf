/*
 * Keeps the properties and collections of an entity in sending order and turns them into messages
 * and back. A property is known by its place: Renumber() gives it the index that stands in
 * messages and that is also its bit in mChanged. Serialize() and SerializeFullSync() write the
 * same layout, a count, pairs of index and value, then a bit for each collection with its data if
 * set, so Deserialize() reads both. IsStateChange() restarts the count of turns that
 * WriteCollections() advances.
 */
#include "netstate/ZObjectState.h"

#include "core/containers/ZSet.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Text.h"
#include "netstate/ZCollectionBase.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZSerializeProperties.h"

namespace ZNetworkLayer {

namespace {

template <class List>
auto FindNamed(const List& list, std::string_view name) -> typename List::value_type {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](auto* entry) { return entry->Name() == name; });
    return found == list.end() ? nullptr : *found;
}

}  // namespace

ZObjectState::~ZObjectState() {
    // Whatever outlives the state must not keep a pointer to it: the destructor of a property
    // would call UnRegister() on it.
    Clear();
    for (ZCollectionBase* collection : mCollectionList) collection->mState = nullptr;
}

bool ZObjectState::Register(ZSerializeProperties* property) {
    if (!_IsSupportedType(property->GetObjectType())) {
        engine::LogError("[ZObjectState]Unsupport Type");
        return false;
    }
    // Done before the room is checked, so a property registered again in a full state frees its
    // own place and goes to the end.
    if (property->mState) property->mState->UnRegister(property);
    if (mData.size() == MaxProperties) {
        engine::LogError("[ZObjectState] No room for " + property->Name());
        return false;
    }
    property->mState = this;
    // Modifiers refer to the property; prepared here, this costs the first of them no allocation.
    property->Watch();
    mData.push_back(property);
    Renumber(mData.size() - 1);
    return true;
}

void ZObjectState::Register(ZCollectionBase* collection) {
    if (collection->mState) collection->mState->UnRegister(collection);
    collection->mState = this;
    mCollectionList.push_back(collection);
}

void ZObjectState::UnRegister(ZSerializeProperties* property) {
    const auto found = std::find(mData.begin(), mData.end(), property);
    // One that belongs to another state is not found here and keeps its pointer.
    if (found == mData.end()) return;
    property->mState = nullptr;
    Renumber(static_cast<size_t>(mData.erase(found) - mData.begin()));
}

void ZObjectState::UnRegister(ZCollectionBase* collection) {
    if (std::erase(mCollectionList, collection)) collection->mState = nullptr;
}

void ZObjectState::Clear() {
    for (ZSerializeProperties* property : mData) property->mState = nullptr;
    mData.clear();
    Renumber(0);
}

// Makes the places from `from` on the new indexes and moves the change bits along. With five
// properties and the second taken out, `from` is 1: the old 2, 3 and 4 become 1, 2 and 3, and bit
// 4 is cleared.
void ZObjectState::Renumber(size_t from) {
    for (size_t i = from; i < mData.size(); ++i) {
        mData[i]->mIndex = static_cast<uint8_t>(i);
        mChanged.Set(mData[i]->mIndex, mData[i]->HasChange());
    }
    // The place behind the last may have just become free.
    mChanged.Set(static_cast<uint8_t>(mData.size()), false);
    // With no property left, only bit 0 has been cleared so far; the others may still stand for
    // properties that are gone.
    if (mData.empty()) mChanged.Clear();
    ++mLayoutVersion;
}

ZSerializeProperties* ZObjectState::FindProperty(std::string_view name) const {
    return FindNamed(mData, name);
}

ZCollectionBase* ZObjectState::FindCollection(std::string_view name) const {
    return FindNamed(mCollectionList, name);
}

// Asking while something has changed starts the turns anew. With MaxConfirmTurn at 5, sending the
// change raises the count from 0 to 1; then 1, 2 and 3 still answer true and 4 answers false,
// which makes three more sends.
bool ZObjectState::IsStateChange() {
    const auto changed = [](const ZCollectionBase* collection) { return collection->HasChange(); };
    if (mChanged.Any() || std::any_of(mCollectionList.begin(), mCollectionList.end(), changed)) {
        mConfirmTurnCount = 0;
        return true;
    }
    return mConfirmTurnCount < MaxConfirmTurn - 1;
}

std::string ZObjectState::ListStateChange() const {
    std::string names;
    mChanged.ForEach([&](uint8_t index) { names += "," + mData[index]->Name(); });
    for (const ZCollectionBase* collection : mCollectionList) {
        if (collection->HasChange()) names += "," + collection->Name();
    }
    return names;
}

// The flags go down as the values are written, so the next call leaves these properties out unless
// they change again. Without collections, a single changed bool takes 8 + 8 + 1 = 17 bits.
void ZObjectState::Serialize(ZMessageBuffer& message) {
    message.Write(mChanged.Count());
    mChanged.ForEach([&](uint8_t index) {
        message.Write(index);
        _Write(message, mData[index]->GetObjectValue());
        mData[index]->SetChangeFlag(false);
    });
    WriteCollections(message);
}

// Leaves the change flags of the properties alone, so a later Serialize() still sends those
// changes.
void ZObjectState::SerializeFullSync(ZMessageBuffer& message) {
    message.Write(static_cast<uint8_t>(mData.size()));
    for (const ZSerializeProperties* property : mData) {
        message.Write(property->mIndex);
        _Write(message, property->GetObjectValue());
    }
    WriteCollections(message);
}

void ZObjectState::WriteCollections(ZMessageBuffer& message) {
    // Without collections nobody counts the turns.
    if (mCollectionList.empty()) return;
    // An unchanged collection costs its bit too, because Read() takes one for each collection in
    // its own list.
    for (ZCollectionBase* collection : mCollectionList) {
        const bool changed = collection->HasChange();
        message.Write(changed);
        if (changed) collection->Serialize(message);
    }
    mLastChangeHashTag = CalculateHashTag();
    ++mConfirmTurnCount;
}

int64_t ZObjectState::CalculateHashTag() const {
    // Unsigned, because the sum may wrap around, which is undefined for signed numbers. Times of
    // 3.9 and 5.2 add up to 3 + 5 = 8.
    uint64_t sum = 0;
    for (const ZSerializeProperties* property : mData) {
        if (property->ReadOnly() || property->Name() == "m_SimulateTime") continue;
        sum += static_cast<uint64_t>(engine::Truncate<int64_t>(property->TimeLastChange()));
    }
    return static_cast<int64_t>(sum);
}

// The first pass only checks and the second applies, so a bad entry near the end cannot leave the
// earlier ones applied. After a failure the position is back at the beginning, which also forgets
// the failure; after a success it stands behind what was read.
bool ZObjectState::Deserialize(ZMessageBuffer& message, bool isApplyValue) {
    const size_t begin = message.Position();
    if (!Read(message, false)) {
        message.SetPosition(begin);
        return false;
    }
    if (!isApplyValue) return true;
    message.SetPosition(begin);
    return Read(message, true);
}

bool ZObjectState::Read(ZMessageBuffer& message, bool apply) {
    const auto count = message.Read<uint8_t>();
    for (int entry = 0; entry < count; ++entry) {
        const auto index = message.Read<uint8_t>();
        // An index that could not be read is 0 and would pass for the first property, so the range
        // alone is not enough.
        if (!message.Ok() || index >= mData.size()) return false;
        ZSerializeProperties& property = *mData[index];
        const Value current = apply ? property.GetObjectValue() : Value();
        const Value value = _Read(message, property.GetObjectType(), current);
        if (!message.Ok()) return false;
        if (value.Type() != property.GetObjectType()) {
            engine::LogError("[ZObjectState] Deserialize mismatching data Type at " + std::to_string(entry));
            return false;
        }
        // With true, the value gets past read-only and raises no change flag, so what was received
        // is not sent back.
        if (apply) property.SetObjectValue(value, true);
    }
    for (ZCollectionBase* collection : mCollectionList) {
        if (message.Read<bool>() && !collection->Deserialize(message, apply)) return false;
    }
    return message.Ok();
}

bool ZObjectState::FletchingSimulateTime(ZMessageBuffer& message, float& time) const {
    const size_t begin = message.Position();
    const auto count = message.Read<uint8_t>();
    std::optional<float> found;
    std::string_view fault = ReadSimulateTime(message, count, found);
    // Has to be asked before the position is set back, since that forgets the failure.
    if (!message.Ok()) fault = "the message is too short";
    message.SetPosition(begin);
    if (!fault.empty()) {
        engine::LogError(
            engine::Format("FletchingSimulateTime Exception {0} - {1} - {2}", count, mData.size(), fault));
    }
    time = found.value_or(-1.0f);
    return found.has_value();
}

// Answers what is wrong with the message, if anything is.
std::string_view ZObjectState::ReadSimulateTime(ZMessageBuffer& message, int count,
                                                std::optional<float>& time) const {
    for (int entry = 0; entry < count; ++entry) {
        const auto index = message.Read<uint8_t>();
        if (index >= mData.size()) return "there is no such property";
        const ValueType type = mData[index]->GetObjectType();
        // Nothing tells how long a value is, so each one has to be read to reach the next.
        const Value value = _Read(message, type, {});
        if (!message.Ok() || value.Type() != type) return "";
        // The index is 255 until a property has been named, and that matches none: places end at
        // 254.
        if (index != mSimulateTimeIndex) continue;
        if (type != ValueType::Float) return "the simulate time is no float";
        time = value.To<float>();
        return "";
    }
    return "";
}

// The property has to be registered already. An unknown name leaves the index as it was; of
// several with the same name, the last counts.
void ZObjectState::UpdateSimulateTimeIndex(std::string_view propName) {
    for (const ZSerializeProperties* property : mData) {
        if (property->Name() == propName) mSimulateTimeIndex = property->mIndex;
    }
}

void ZObjectState::SetDirtyChange(bool change) {
    for (ZSerializeProperties* property : mData) property->SetChangeFlag(change);
}

bool ZObjectState::LoadChangeFlag(const std::vector<bool>& flags) {
    // Checked first, so that a list that is too short changes no flag. Entries beyond the last
    // property are ignored.
    if (flags.size() < mData.size()) return false;
    for (size_t i = 0; i < mData.size(); ++i) mData[i]->SetChangeFlag(flags[i]);
    return true;
}

void ZObjectState::LoadChangeFlag(const ZCore::ZSet& flags) {
    for (ZSerializeProperties* property : mData) property->SetChangeFlag(flags.Get(property->mIndex));
}

std::map<std::string, Value> ZObjectState::GetObjectStateAtSimulateTime(float time) const {
    std::map<std::string, Value> values;
    for (const ZSerializeProperties* property : mData) {
        // Properties of the same name share one entry, and the last of them wins.
        values[property->Name()] = property->GetObjectValueAtSimulateTime(time);
    }
    return values;
}

std::map<std::string, Value> ZObjectState::GetObjectCurrentValue() const {
    std::map<std::string, Value> values;
    // The star becomes part of the key, so looking up the plain name misses a changed entry.
    const auto shown = [](const auto* entry) { return (entry->HasChange() ? "*" : "") + entry->Name(); };
    for (const ZSerializeProperties* property : mData) values[shown(property)] = property->GetObjectValue();
    for (const ZCollectionBase* collection : mCollectionList)
        values[shown(collection)] = collection->ToString();
    return values;
}

}  // namespace ZNetworkLayer
