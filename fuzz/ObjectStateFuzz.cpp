// Messages of a peer, whatever they hold: an object state either takes one whole or stays as it was.

#include "battle/entities/CActionList.h"
#include "engine/Log.h"
#include "match/CVORN.h"
#include "netstate/ZList.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectProperties.h"
#include "netstate/ZObjectState.h"

#include <cstdlib>

using namespace ZNetworkLayer;

namespace {

// Properties of seven types and two lists under one state. The state is declared last, so it is
// destroyed before the members whose addresses it was given.
struct Entity {
    ZObjectProperties<bool> flag{"Flag", false};
    ZObjectProperties<int32_t> number{"Number", 1};
    ZObjectProperties<engine::Vector3> position{"Position", {}};
    ZObjectProperties<engine::Quaternion> orientation{"Orientation", {}};
    ZObjectProperties<float> time{"m_SimulateTime", 0};
    ZObjectProperties<std::string> text{"Text", "text"};
    ZObjectProperties<uint8_t> byte{"Byte", 2};
    ZList<uint16_t> items{"Items"};
    ZList<std::string> names{"Names"};
    ZObjectState state;

    Entity() {
        state.Register(&flag);
        state.Register(&number);
        state.Register(&position);
        state.Register(&orientation);
        state.Register(&time);
        state.Register(&text);
        state.Register(&byte);
        state.Register(&items);
        state.Register(&names);
        state.UpdateSimulateTimeIndex("m_SimulateTime");
        // One item from the start, so that a message that empties or replaces the list makes a
        // difference that All() shows.
        items.Add(3);
        items.ForgetChanges();
    }

    // The lists are added as text, so that their contents count in a comparison whatever the full
    // sync writes of them.
    std::vector<uint8_t> All() {
        ZMessageBuffer message;
        state.SerializeFullSync(message);
        message.Write(items.ToString());
        message.Write(names.ToString());
        return message.Bytes();
    }
};

void Require(bool holds) {
    if (!holds) std::abort();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    CVORN::Instance();
    Entity entity;
    const std::vector<uint8_t> before = entity.All();

    ZMessageBuffer message({data, data + size});
    float time = 0;
    // Nothing rewinds the message after this call, so it has to leave the reading position alone;
    // otherwise the next two reads would not end at the same place.
    entity.state.FletchingSimulateTime(message, time);
    // With false the message is only checked: the verdict is given, but the entity must not
    // change.
    const bool sound = entity.state.Deserialize(message, false);
    Require(entity.All() == before);
    const size_t end = message.Position();
    message.SetPosition(0);
    // The read that applies the message must agree with the check, both in its verdict and in
    // where it stops.
    Require(entity.state.Deserialize(message, true) == sound);
    Require(message.Position() == end);
    if (!sound) Require(entity.All() == before);

    CActionList actions;
    message.SetPosition(0);
    // A refused list must look like a new one, without commands and at version 0.
    if (!actions.Deserialize(message)) Require(actions.Commands.empty() && actions.Version == 0);
    return 0;
}
