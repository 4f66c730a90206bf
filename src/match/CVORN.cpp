/*
 * Keeps the battle clock, steps entities and timed jobs, and translates vectors, yaw and command
 * lists to and from network messages. On construction it registers itself with the property layer,
 * which then asks it for the time and for the types it cannot send itself. MappingExternalType
 * gives the code of a type, WriteExternalType packs the value, and ReadExternalType unpacks it by
 * that code. Writer and reader must agree on order, width and scale, so a change to one needs the
 * same change to the other.
 */
#include "match/CVORN.h"

#include "battle/control/input/CInputCommandList.h"
#include "battle/control/paths/PathFindBoard.h"
#include "battle/entities/CEntityManager.h"
#include "core/CGameUtility.Battle.h"
#include "core/CJobScheduler.h"
#include "engine/Enum.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectState.h"

using ZNetworkLayer::ZMessageBuffer;
using ZNetworkLayer::ZObjectState;
using ZNetworkLayer::ZObjectStateDataType;
using ZNetworkLayer::ZSerializeProperties;

namespace {

// The only object that is ever sent.
constexpr uint8_t CommandListCode = 0;

// A position is one word: twelve bits of x, twelve of z, and eight of the height in half units.
constexpr int ZShift = 12, HeightShift = 24;
constexpr uint32_t CoordinateMask = 0xFFF;
constexpr float CoordinateOffset = 2000;
// Doubled this is 250, which still fits the eight bits of the height.
constexpr float GreatestHeight = 125;

// The offset makes the range start at zero: -2000 becomes 0 and 2095 becomes 4095, the largest
// twelve-bit number. The fraction is lost, so 10.7 becomes 2010 and comes back as 10.
uint32_t PackCoordinate(float value) {
    return std::min(engine::Truncate<uint32_t>(value + CoordinateOffset), CoordinateMask);
}

float UnpackCoordinate(uint32_t bits) { return static_cast<float>(bits & CoordinateMask) - CoordinateOffset; }

// For x 10.7, height 3.2 and z -5 the parts are 2010, 6 and 1995, which unpack to 10, 3 and -5.
uint32_t PackVector3(engine::Vector3 place) {
    const auto height = engine::Truncate<uint32_t>(std::min(place.y, GreatestHeight) * 2);
    return PackCoordinate(place.x) | PackCoordinate(place.z) << ZShift | height << HeightShift;
}

engine::Vector3 UnpackVector3(uint32_t word) {
    return {UnpackCoordinate(word), static_cast<float>(word >> HeightShift) * 0.5f,
            UnpackCoordinate(word >> ZShift)};
}

// Without a list to fill, it only tells whether the message is sound.
Value ReadCommandList(ZMessageBuffer& message, const Value& current) {
    // The message is read in either case, which moves it past the list. A list that exists is
    // filled in place, and a failed reading gives an empty value.
    const engine::Ref<CInputCommandList> list = current.ToObject<CInputCommandList>();
    CInputCommandList trial;
    return (list ? *list : trial).Deserialize(message) ? Value(list) : Value();
}

}  // namespace

CVORN::CVORN() {
    ZSerializeProperties::SetTimeDelegate(this);
    ZObjectState::SetExternalModule(this);
}

CVORN::~CVORN() {
    // Each registration is withdrawn only if it is still this object's, so that a successor's is
    // not removed.
    if (ZSerializeProperties::TimeDelegate() == this) ZSerializeProperties::SetTimeDelegate(nullptr);
    if (ZObjectState::ExternalModule() == this) ZObjectState::SetExternalModule(nullptr);
}

void CVORN::FixedUpdate(float dt) {
    // The clock moves before the entities, so they see the time of the step they are in. A step of
    // 0.02 seconds adds 20.
    if (IsSingleMode && CGameUtility::isUpdateActionPhase) mSimulateTime += dt * 1000;
    CEntityManager::Instance()->FixedUpdate(dt);
    CJobScheduler::Instance()->FixedUpdate(dt);
}

void CVORN::UpdatePathfindingObstacle() { PathFindBoard::RefreshBoard(); }

bool CVORN::IsExternalTypeSupport(ValueType type) const {
    return type == ValueType::Vector3 || type == ValueType::Vector2 || type == ValueType::Quaternion ||
           type == ValueType::Object;
}

// Apart from objects, the code is the number of the ValueType, while ReadExternalType takes it for
// a ZObjectStateDataType. The two enums must therefore agree on these types, and none of them may
// be 0, the code of the command list.
uint8_t CVORN::MappingExternalType(ValueType type) const {
    if (type == ValueType::Object) return CommandListCode;
    if (IsExternalTypeSupport(type)) return static_cast<uint8_t>(type);
    engine::LogError("MappingExternalType not support " + engine::EnumName(type));
    return 255;
}

void CVORN::WriteExternalType(ZMessageBuffer& message, const Value& value) const {
    if (value.Type() == ValueType::Vector3) {
        message.WriteVariable(PackVector3(*value.To<engine::Vector3>()));
    } else if (value.Type() == ValueType::Vector2) {
        const engine::Vector2 flat = *value.To<engine::Vector2>();
        // Tenths in sixteen bits: 1.26 is sent as 12 and read as 1.2, and the range ends near 3276
        // on both sides.
        message.Write(engine::Truncate<int16_t>(flat.x * 10));
        message.Write(engine::Truncate<int16_t>(flat.y * 10));
    } else if (value.Type() == ValueType::Quaternion) {
        const float yaw = engine::ToEuler(*value.To<engine::Quaternion>()).y;
        message.Write(engine::Truncate<uint16_t>(yaw * 10));
    } else if (const auto commands = value.ToObject<CInputCommandList>()) {
        commands->Serialize(message);
    }
}

Value CVORN::ReadExternalType(ZMessageBuffer& message, uint8_t code, const Value& current) const {
    if (code == CommandListCode) return ReadCommandList(message, current);
    switch (static_cast<ZObjectStateDataType>(code)) {
        case ZObjectStateDataType::ZVector3: return UnpackVector3(message.ReadVariable());
        case ZObjectStateDataType::ZVector2: {
            // Separate statements keep the reading in the order of writing, x before y.
            const auto x = message.Read<int16_t>();
            const auto y = message.Read<int16_t>();
            return engine::Vector2{static_cast<float>(x) / 10, static_cast<float>(y) / 10};
        }
        case ZObjectStateDataType::ZQuaternion:
            return engine::Quaternion::FromEuler({0, static_cast<float>(message.Read<uint16_t>()) * 0.1f, 0});
        default: return {};
    }
}
