/*
 * Records a short match between two guests and plays it back into a second room that has no
 * players. A server that notes down each object message is used both times, so the replay is right
 * when both lists are equal. The recording room must be gone before the playback begins, and the
 * damaged file is tried last because it overwrites the good one.
 */
#include "engine/device/Files.h"
#include "realtime/server/NetworkReplayCompoment.h"
#include "support/RoomTable.h"

#include <boost/json.hpp>

namespace {

using namespace ZNetworkLayer;
using Header = ZFPSMessageHeader;

// A server that remembers what it was told of the players' objects.
class Witness final : public ZFPSServer {
public:
    using ZFPSServer::ZFPSServer;

    void AddNewObject(ZUserInfo& user, ZReceivedMessage& message) override {
        // The sender's ID is noted with the text, so a replay must bring back who spoke as well as
        // what was said. The base method isn't called, and the other guest still hears the
        // message.
        seen.push_back(user.ID() + " made " + message.Read<std::string>());
    }
    void UpdateObjectInfo(ZUserInfo& user, ZReceivedMessage& message) override {
        seen.push_back(user.ID() + " moved " + message.Read<std::string>());
    }

    std::vector<std::string> seen;
};

ZMessageBuffer About(Header header, std::string_view object) {
    ZMessageBuffer message = CreateMessage(header);
    message.Write(object);
    return message;
}

// A recorded match runs while the room fights, so a player who is not there gets ready and loads.
void BeginWithoutPlayers(RoomTable<Witness>& table) {
    const auto nobody = std::make_shared<ZUserInfo>(std::make_shared<engine::UdpConnection>(1), "nobody", "");
    table.room.AddConnection(nobody);
    // The room moves on one stage at a time: it must see the ready flag in an update before the
    // loading flag means anything, hence an update after each.
    for (const std::string_view flag : {"ready", "loadingComplete"}) {
        nobody->SetUserData(flag, engine::Json(true));
        table.room.Update(0);
    }
}

TEST(RoomStories, ARecordedMatchIsPlayedAgain) {
    const std::filesystem::path file = engine::GameFolders().persistent / "match.replay";
    std::vector<std::string> seen;
    {
        RoomTable<Witness> table(false, true);
        table.server.SetReplayName("match.replay");
        RoomGuest left, right;
        table.Seat(left);
        table.Seat(right);
        table.BeginBattle();
        left.Say(About(Header::SpawnObject, "a hero"), MessageChannel::Room);
        ASSERT_TRUE(table.Until([&] { return right.Heard(Header::SpawnObject) == 1; }));
        EXPECT_EQ(right.Take(Header::SpawnObject).Read<std::string>(), "a hero");
        right.Say(About(Header::ObjectInfo, "a pet"), MessageChannel::Room);
        ASSERT_TRUE(table.Until([&] { return left.Heard(Header::ObjectInfo) == 1; }));
        EXPECT_EQ(left.Heard(Header::SpawnObject), 0) << "He knows what he has said";
        EXPECT_FALSE(std::filesystem::exists(file)) << "It is written once a minute";
        // A step of 60 seconds brings the minute to its end at once, so the file is written
        // without waiting.
        table.server.Update(60);
        seen = table.server.seen;
    }
    ASSERT_EQ(seen.size(), 2u);
    ASSERT_TRUE(std::filesystem::exists(file));

    RoomTable<Witness> table;
    table.server.StartReplay("match.replay");
    NetworkReplayCompoment replay(true);
    replay.SetGameServer(&table.server);
    ASSERT_TRUE(replay.Load("match.replay"));
    BeginWithoutPlayers(table);
    // No time has passed yet, so not even the first message may be played.
    replay.Update(0);
    EXPECT_TRUE(table.server.seen.empty());
    ASSERT_TRUE(table.Until([&] {
        // The replay advances by the same step as the room, which keeps both on one clock.
        replay.Update(table.step);
        return replay.IsReplayEnd();
    }));
    EXPECT_EQ(table.server.seen, seen);

    // A damaged file plays up to the damage.
    std::string content = *engine::ReadFile(file);
    // Cutting the file in half leaves a start that can be read and an end that is missing. Load
    // must answer false for this, just as for a file that isn't there.
    engine::WriteFile(file, content.substr(0, content.size() / 2));
    EXPECT_FALSE(replay.Load("match.replay"));
    EXPECT_FALSE(replay.Load("none.replay"));
}

}  // namespace
