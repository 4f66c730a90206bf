// Chat frames, whatever they hold, heard by the server and by the game. What the server passes on is heard by
// the game as well.

#include "app/Registration.h"
#include "core/web/SocketIOPacket.h"
#include "devserver/chat/ChatRooms.h"
#include "devserver/game/world/World.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "features/chat/ZChatManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"

#include <boost/json.hpp>
#include <unistd.h>

namespace {

void Draw(const engine::SharedJson& message, ZChatInfo::EType type, ZChatInfo::ERoom) {
    ZChatInfo line;
    // The room is the one GetRoom finds in the message; the one the event passes has no name here
    // and goes unused.
    line.SetData(message, line.GetRoom(message.get()), type);
    line.ParseJSON();
}

std::filesystem::path StartGame() {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    // The process id keeps fuzzers that run side by side out of each other's database.
    const auto folder = std::filesystem::temp_directory_path() / ("vorn-chat-" + engine::ToText(getpid()));
    std::filesystem::create_directories(folder);
    engine::SetGameFolders({engine::GameFolders().content, folder, folder});
    RegisterGame();
    // ZChatManager is looked up through ZServerManager below, so this component has to exist
    // first.
    engine::SceneObject::Create("ServerManager")->Add<ZServerManager>();
    std::make_shared<ZUserProfile>()->CreateInstance();
    ZServerManager::Find<ZChatManager>()->OnChatReceived.Add(Draw);
    return folder;
}

void GameHears(std::string frame) {
    const SocketIOPacket packet = SocketIOPacket::Parse(frame);
    ZChatManager* chat = ZServerManager::Find<ZChatManager>();
    // An error packet is handed over under the fixed name "error" instead of packet.name.
    chat->Receive(packet.kind == SocketIOPacket::Kind::Error ? "error" : packet.name, packet.argument);
    chat->Update(0);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Made on the first input and kept for the whole run: the game starts once and the database
    // carries over from input to input, while the rooms below are new each time.
    static devserver::World world(StartGame() / "players.sqlite");
    const std::string input(reinterpret_cast<const char*>(data), size);

    devserver::ChatRooms rooms(world);
    devserver::Chatter speaker{.player = -1, .send = GameHears}, listener{.player = -2, .send = GameHears};
    rooms.Enter(speaker);
    rooms.Enter(listener);
    rooms.Identify(input);
    rooms.Hear(speaker, input);
    GameHears(input);

    // Random bytes are seldom an event, so they are also tried as the argument of each.
    for (const char* event : {"chat message", "chat group", "chat single", "joinroom"}) {
        // The input goes in as raw text: {"a":1} with joinroom gives 42["joinroom",{"a":1}].
        rooms.Hear(speaker, R"(42[")" + std::string(event) + "\"," + input + "]");
    }
    // Here the input is wrapped as one JSON string, so text that is not JSON still reaches the
    // event as its argument.
    for (const char* event : {"public", "notice"})
        GameHears(SocketIOPacket::WriteEvent(event, engine::Json(input)));
    return 0;
}
