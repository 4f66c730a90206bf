// What players may say to rooms of either kind, and rooms to the game. The input is a row of messages, each
// behind a byte that tells its length and who says it.

#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "realtime/CClientController.h"
#include "realtime/server/GameRoomCompoment.h"
#include "realtime/server/ZFPSServer.h"
#include "realtime/server/ZLockStepServer.h"

#include <cstdlib>

namespace {

using namespace ZNetworkLayer;
using Bytes = std::vector<uint8_t>;

std::vector<Bytes> MessagesIn(std::span<const uint8_t> input) {
    std::vector<Bytes> messages;
    while (!input.empty()) {
        const size_t length = std::min<size_t>(input[0] / 2u + 1, input.size());
        messages.emplace_back(input.begin(), input.begin() + static_cast<ptrdiff_t>(length));
        input = input.subspan(length);
    }
    return messages;
}

// Two players who are there without a network.
template <class Server>
void TellRoom(const std::vector<Bytes>& messages) {
    GameRoomCompoment room(1000);
    Server server("RUDV2", 0, room, 10);
    ZConnection players[2];
    for (uint64_t id : {0, 1}) {
        players[id] = std::make_shared<engine::UdpConnection>(id);
        room.AddConnection(std::make_shared<ZUserInfo>(players[id], ToConnectionID(id), "Unknow"));
    }
    for (const Bytes& message : messages) {
        ZReceivedMessage received(
            {.connection = players[message[0] % 2], .bytes = {message.begin() + 1, message.end()}});
        server.MessageProcessing(received);
        server.Update(0.07f);
    }
    if (room.Users().size() != 2) abort();
}

// A real room, because the game hears nothing else.
class Broadcast {
public:
    Broadcast() {
        mServer.Start();
        mPlayer->StartClient("127.0.0.1", mServer.GetServerPort(), "test:player");
        mPlayer->OnLogicMessageRecieve.Add(mPlayer, [](ZFPSMessageHeader, ZReceivedMessage&) {});
        while (mServer.GetConnectionCount() == 0) Step();
    }
    void Tell(const std::vector<Bytes>& messages) {
        for (const Bytes& message : messages) {
            ZMessageBuffer told({message.begin() + 1, message.end()});
            mServer.SendMessageToAll(told, MessageChannel::Room);
        }
        // What comes last tells that all has come.
        const std::string last = engine::ToText(++mRound);
        ZMessageBuffer accept = CreateMessage(CommonMessageHeader::ConnectionAccept);
        accept.Write(last);
        mServer.SendMessageToAll(accept, MessageChannel::Room);
        while (mPlayer->GetMyUDID() != last) Step();
    }

private:
    void Step() {
        mServer.Update(0);
        engine::Frame::Advance(0.001);
        if (CClientController::Existing() != mPlayer) abort();
    }

    ZBaseGameServer mServer{"RUDV2", 0, false, 10};
    CClientController* const mPlayer = CClientController::Instance();
    int mRound = 0;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    const std::vector<Bytes> messages = MessagesIn({data, size});
    TellRoom<ZFPSServer>(messages);
    TellRoom<ZLockStepServer>(messages);
    static Broadcast broadcast;
    broadcast.Tell(messages);
    return 0;
}
