#pragma once

#include "core/Value.h"
#include "netstate/ZChangedProperties.h"

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ZCore {
class ZSet;
}

namespace ZNetworkLayer {

class ZCollectionBase;
class ZExternalFunction;
class ZMessageBuffer;
class ZSerializeProperties;

// How a value is written, where a message says it.
enum class ZObjectStateDataType : uint8_t {
    ZByte = 1,
    ZSByte,
    ZShort,
    ZUShort,
    ZInt,
    ZUInt,
    ZLong,
    ZULong,
    ZString,
    ZFloat,
    ZVector2,
    ZVector3,
    ZQuaternion,
    ZBool,
    ZCount,
};

// The replicated properties and collections of an entity, in the order in which they are sent: both sides
// have to register the same ones in the same order. It owns none of them; a destroyed one leaves it by
// itself.
class ZObjectState {
public:
    // Counts and indexes take one byte.
    static constexpr size_t MaxProperties = 255;

    ZObjectState() = default;
    ZObjectState(const ZObjectState&) = delete;
    ZObjectState& operator=(const ZObjectState&) = delete;
    ~ZObjectState();

    // False when the type cannot be sent, or when it is one too many.
    bool Register(ZSerializeProperties* property);
    void Register(ZCollectionBase* collection);
    // Those behind it move up.
    void UnRegister(ZSerializeProperties* property);
    void UnRegister(ZCollectionBase* collection);
    // Takes the properties out; the collections stay.
    void Clear();

    std::span<ZSerializeProperties* const> Properties() const { return mData; }
    // The first with exactly this name, or none. For look-ups that are done once, not in every step.
    ZSerializeProperties* FindProperty(std::string_view name) const;
    ZCollectionBase* FindCollection(std::string_view name) const;
    // Grows whenever a property is registered or taken out.
    uint32_t LayoutVersion() const { return mLayoutVersion; }

    // Whether there is something to send. A state with collections says so for some turns after its last
    // change, in case a message is lost; one without says so always.
    bool IsStateChange();
    uint8_t MaxConfirmTurn = 5;
    uint8_t CountActiveProperties() const { return mChanged.Count(); }
    // ",Team,m_Position"
    std::string ListStateChange() const;
    int64_t LastChangeHashTag() const { return mLastChangeHashTag; }
    uint8_t ConfirmTurnCount() const { return mConfirmTurnCount; }

    // What has changed since the last time.
    void Serialize(ZMessageBuffer& message);
    // The values of all properties, and what has changed in the collections.
    void SerializeFullSync(ZMessageBuffer& message);
    // Reads either. A message that cannot be read to its end changes nothing, and the answer is false.
    bool Deserialize(ZMessageBuffer& message, bool isApplyValue);

    // The simulate time in a message, or -1 and false when it has none. The reading position stays.
    bool FletchingSimulateTime(ZMessageBuffer& message, float& time) const;
    // Names the property that carries it.
    void UpdateSimulateTimeIndex(std::string_view propName);

    // Both leave disabled and read-only properties as they are. The flags have to cover all properties.
    void SetDirtyChange(bool change);
    bool LoadChangeFlag(const std::vector<bool>& flags);
    void LoadChangeFlag(const ZCore::ZSet& flags);

    // None where a property no longer knows.
    std::map<std::string, Value> GetObjectStateAtSimulateTime(float time) const;
    // For inspection: changed ones have a "*" before their name.
    std::map<std::string, Value> GetObjectCurrentValue() const;

    // The coder of all other types.
    static const ZExternalFunction* ExternalModule() { return sExternalModule; }
    static void SetExternalModule(const ZExternalFunction* module) { sExternalModule = module; }
    static bool _IsSupportedType(ValueType type);
    static uint8_t _MappingTypeCode(ValueType type);
    static void _Write(ZMessageBuffer& message, const Value& value);
    // None, and nothing is read, for other codes.
    static Value _Read(ZMessageBuffer& message, uint8_t code);
    // Asks the external module for codes that are not its own.
    static Value _Read(ZMessageBuffer& message, ValueType type, const Value& current);

private:
    friend class ZSerializeProperties;

    void Renumber(size_t from);
    void WriteCollections(ZMessageBuffer& message);
    bool Read(ZMessageBuffer& message, bool apply);
    std::string_view ReadSimulateTime(ZMessageBuffer& message, int count, std::optional<float>& time) const;
    int64_t CalculateHashTag() const;

    static inline const ZExternalFunction* sExternalModule = nullptr;

    std::vector<ZSerializeProperties*> mData;
    std::vector<ZCollectionBase*> mCollectionList;
    ZChangedProperties mChanged;
    int64_t mLastChangeHashTag = 0;
    uint32_t mLayoutVersion = 0;
    uint8_t mConfirmTurnCount = 0;
    uint8_t mSimulateTimeIndex = 255;
};

}  // namespace ZNetworkLayer
