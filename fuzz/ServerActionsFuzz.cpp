#include "devserver/actions/Actions.h"
#include "devserver/game/world/Turn.h"
#include "engine/Log.h"

#include <unistd.h>

using namespace devserver;

namespace {

World& TheWorld() {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    static const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("vorn-actions-" + engine::ToText(getpid()));
    static World world(file);
    return world;
}

// With something to spend, so that actions get past their first check.
Player& RichPlayer(World& world) {
    Player& player = world.Welcome(1);
    for (const Data item : world.Table("ItemInfo").Items()) player.AddItem(item["_ID"].Text(), 50);
    player.Receive("Diamond", 10'000);
    return player;
}

}  // namespace

// The first byte picks an action, the rest are its arguments. It may be refused, but nothing else may go
// wrong.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < 1) return 0;
    const std::optional<engine::Json> arguments =
        engine::ParseJson({reinterpret_cast<const char*>(data) + 1, size - 1});
    if (!arguments) return 0;
    const Action& action =
        std::next(AllActions().begin(), static_cast<ptrdiff_t>(data[0] % AllActions().size()))->second;
    const Turn undone(TheWorld());
    Player& player = RichPlayer(TheWorld());
    try {
        action.run(player, *arguments);
    } catch (const Refusal&) {
        // As good an end as any.
    }
    return 0;
}
