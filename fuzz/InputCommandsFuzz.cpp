#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputCommandList.h"
#include "engine/Log.h"
#include "netstate/ZMessageBuffer.h"

#include <algorithm>
#include <cstdlib>

using ZNetworkLayer::ZMessageBuffer;

// Reads the input as a list of commands, into one that holds a command already. A list that is accepted is
// written as the bytes it came from; one that is refused changes nothing. A record that leaked would drain
// the pool, and its error ends the run.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) { abort(); });
    CInputCommandList list;
    list.AddCommand(*CInputCommand::Create(VORN::EInputCommand::SELECT_OWNER));
    ZMessageBuffer before;
    list.Serialize(before);

    ZMessageBuffer message({data, data + size});
    const bool isAccepted = list.Deserialize(message);
    ZMessageBuffer after;
    list.Serialize(after);
    const std::span expected =
        isAccepted ? std::span(data, message.Position() / 8) : std::span(before.Bytes());
    if (!std::ranges::equal(after.Bytes(), expected)) abort();
    return 0;
}
