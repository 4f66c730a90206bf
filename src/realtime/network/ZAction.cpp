/*
 * Writes actions to messages and reads them back, and lends them out from one shared pool.
 * Serialize and DeSerialize must agree on the layout and on the order of Types, whose positions
 * travel as type codes.
 */
#include "realtime/network/ZAction.h"

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectState.h"

namespace ZNetworkLayer {

namespace {

constexpr int MaxActions = 1000;
// The count travels as a single byte.
constexpr size_t MaxArguments = 255;

// The types of arguments, each at the place that is its code.
constexpr ValueType Types[] = {ValueType::None,   ValueType::Byte,  ValueType::Short,
                               ValueType::UShort, ValueType::Int,   ValueType::UInt,
                               ValueType::Long,   ValueType::ULong, ValueType::Text};

// Int gives 4; a type that is not listed gives the size of the table, 9, which AddArgument
// refuses.
size_t CodeOf(ValueType type) { return static_cast<size_t>(std::ranges::find(Types, type) - Types); }

class Pool final : public engine::Singleton<Pool> {
public:
    ZObjectPool<ZAction> actions{MaxActions};
};

}  // namespace

bool ZAction::AddArgument(const Value& value) {
    if (!value || CodeOf(value.Type()) == std::size(Types) || Args.size() == MaxArguments) {
        engine::LogError("ZAction.AddArgument - don't supported type");
        return false;
    }
    Args.push_back(value);
    return true;
}

void ZAction::Serialize(ZMessageBuffer& message) const {
    message.Write(Type);
    message.Write(ArgsCount());
    for (const Value& value : Args) {
        message.Write(static_cast<uint8_t>(CodeOf(value.Type())));
        ZObjectState::_Write(message, value);
    }
}

bool ZAction::DeSerialize(ZMessageBuffer& message) {
    Type = message.Read<int16_t>();
    const int count = message.Read<uint8_t>();
    Args.clear();
    while (message.Ok() && ArgsCount() < count) {
        const size_t code = message.Read<uint8_t>();
        // Code 0 carries no value and codes from 9 on lie outside the table. Leaving early keeps
        // the count short, so the check below fails.
        if (code == 0 || code >= std::size(Types)) break;
        Value value = ZObjectState::_Read(message, static_cast<uint8_t>(Types[code]));
        if (message.Ok()) Args.push_back(std::move(value));
    }
    if (message.Ok() && ArgsCount() == count) return true;
    engine::LogError("ZAction.DeSerialize - Data Wrong Format");
    return false;
}

void ZAction::Reset() {
    Type = -1;
    Args.clear();
    ZPoolableObject::Reset();
}

ZAction* ZActionPool::Create() { return Pool::Instance()->actions.Create(); }

void ZActionPool::Destroy(const ZAction* action) {
    // Asks for the existing pool, so that giving back an action late does not create a new one.
    if (Pool* const pool = Pool::Existing()) pool->actions.Destroy(action);
}

}  // namespace ZNetworkLayer
