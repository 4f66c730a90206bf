/*
 * Plays the chat through a development server: the game's ZChatManager on one side, bare sockets
 * of other players on the other. Shown turns a message into one line of text, so what the manager
 * reported in lines can be compared with what a Device has in heard. Messages arrive only while
 * the network is awaited, so the tests wait for a count before they compare. To show that
 * something was not delivered, they send a harmless line after it and check that only this one
 * came. The later tests are about mails and notices, and about single frames of the socket
 * protocol.
 */
#include "core/ZLog.h"
#include "core/web/SocketIOPacket.h"
#include "devserver/game/guilds/Guilds.h"
#include "engine/Frame.h"
#include "engine/device/Files.h"
#include "features/ZCastleManager.h"
#include "features/ZGuildManager.h"
#include "features/chat/SocketIOClient.h"
#include "features/chat/ZChatManager.h"
#include "features/mail/ZEmailManager.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/profile/ProfileRecords.h"
#include "session/OnlineActionTypes.h"
#include "session/OnlineFixture.h"
#include "session/connection/ZServerConnector.h"
#include "support/Profile.h"
#include "support/servers/PlainClient.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using EType = ZChatInfo::EType;
using ERoom = ZChatInfo::ERoom;

// "Guild Player 2: Hello"
std::string Shown(const engine::SharedJson& message, ERoom room) {
    // The value of the room is the index here, so the names must stand in the order of ERoom.
    static constexpr const char* Rooms[] = {"Unidentify", "Global", "Guild", "Private"};
    ZChatInfo line;
    // The manager's listener is told the room. A bare socket is not and passes Unidentify, and
    // then the room is worked out from the message itself.
    line.SetData(message, room == ERoom::Unidentify ? line.GetRoom(message.get()) : room, EType::Chat);
    line.ParseJSON();
    return engine::Format("{0} {1}: {2}", Rooms[static_cast<int>(line.Room())], line.Name(),
                          line.StringContent());
}

// Somebody at another device, with nothing but the socket.
struct Device {
    // The token becomes part of a query, where characters such as + or & would change its meaning
    // if they were not encoded.
    Device(const std::string& address, const std::string& token)
        : socket(address + "&token=" + engine::UrlEncode(token), {}) {}

    // Whether so many events have come.
    bool HasHeard(size_t count) {
        // Each call adds what has come since the last one, so the count is a total since the
        // device was made and includes the "open" at the start.
        for (const auto& [name, argument] : socket.Pump()) {
            const bool isLine = name == "public" || name == "private";
            // The argument of a chat line is itself JSON written as text and has to be parsed once
            // more. Of other events only the name is kept, and their argument is not touched, as
            // it may be absent.
            heard.push_back(isLine ? Shown(engine::ParseShared(engine::Text(*argument)), ERoom::Unidentify)
                                   : name);
        }
        return heard.size() >= count;
    }

    SocketIOClient socket;
    std::vector<std::string> heard;
};

class Chat : public OnlineFixture {
protected:
    Chat() {
        chat.OnChatReceived.Set(this, [this](const engine::SharedJson& message, EType type, ERoom room) {
            if (type == EType::Connected) ++connections;
            if (type == EType::Chat) lines.push_back(Shown(message, room));
        });
    }

    void Connect() {
        // Connections are counted over the whole test, so a second Connect has to wait for one
        // more than before, not for the first.
        const int before = connections;
        chat.OnLoginComplete();
        AwaitNetwork(player, [&] { return connections > before; });
    }
    std::unique_ptr<Device> Join(const Guest& guest) {
        auto device = std::make_unique<Device>(ChatAddress(player), guest.token);
        // The first event is "open". Without this wait the others could speak before the device is
        // in the room, and it would miss their lines.
        AwaitHeard(*device, 1);
        return device;
    }
    void AwaitHeard(Device& device, size_t count) {
        AwaitNetwork(player, [&] { return device.HasHeard(count); });
    }
    void AwaitLines(size_t count) {
        AwaitNetwork(player, [&] { return lines.size() >= count; });
    }
    void Notice(const engine::Json& content) {
        // Goes straight into the manager without a server. The content is wrapped under "c" and
        // written as text inside a JSON string, the form in which Receive gets its argument.
        chat.Receive("notice", engine::Share(engine::Json(engine::WriteJson({{"c", content}}))));
    }

    ZChatManager& chat = The<ZChatManager>();
    int connections = 0;
    std::vector<std::string> lines;
};

TEST_F(Chat, TwoPlayersTalkInPublicAndInPrivate) {
    // The level is raised just for the connecting, so that "Begin Connect" is logged and the check
    // on the token has something to look through.
    ZCore::ZLog::LogLevel = ZCore::ZLog::LOG_OTHER;
    Connect();
    ZCore::ZLog::LogLevel = ZCore::ZLog::LOG_EXCEPTION;
    const std::string token = ZClientV2::ZServerConnector::GetInstance()->AccessToken();
    // The start of the token is enough to look for: a log that shortened it would be noticed too.
    EXPECT_THAT(TestLog::Text(),
                testing::AllOf(HasSubstr("Begin Connect"), testing::Not(HasSubstr(token.substr(0, 20)))));
    const Guest mai(player.Server().Address(), "Mai"), tam(player.Server().Address(), "Tam");
    const auto maisDevice = Join(mai), tamsDevice = Join(tam);

    chat.SendChatTo(mai.id, "Psst");
    // Quotes and accents come back as they were typed, while the backslash is gone: \o/ is shown
    // as o/.
    chat.SendChat(R"(Say "chào" \o/)");
    AwaitHeard(*maisDevice, 3);
    // The name sent along has no effect. The line appears under the name of the account the token
    // belongs to, "Player 2".
    maisDevice->socket.Emit("chat message", {{"n", "The King"}, {"c", "Kneel"}});
    AwaitLines(3);
    EXPECT_THAT(lines, ElementsAre("Private Player 1: Psst", R"(Global Player 1: Say "chào" o/)",
                                   "Global Player 2: Kneel"));
    // Mai has three events, "open" and two lines, and Tam has three as well, but without the
    // private one. The sender gets his own lines back, too, and in the same words.
    EXPECT_EQ(maisDevice->heard[1], lines[0]);
    AwaitHeard(*tamsDevice, 3);
    EXPECT_THAT(tamsDevice->heard, ElementsAre("open", lines[1], lines[2]));
}

TEST_F(Chat, AGuildsRoomIsForItsMembers) {
    world.Change(ID(),
                 [](devserver::Player& account) { devserver::Guild(account.world, "g1").Admit(account); });
    // The server knows the membership from the admission above, the game from this ID. It is set
    // before Connect, so that the player is in the guild's room once connected.
    Profile().Guild()._ID = "g1";
    Connect();
    const auto spy = Join(Guest(player.Server().Address(), "Spy"));
    // Neither entering the room nor speaking in it works for one who is no member. The public line
    // after them is the marker: it is the spy's second event, so nothing came of the two before.
    spy->socket.Emit("joinroom", "RUD_BETA.guild_g1");
    spy->socket.Emit("chat group", {{"r", "RUD_BETA.guild_g1"}, {"c", {{"c", "Let me in"}}}});
    spy->socket.Emit("chat message", {{"c", "Anybody?"}});
    AwaitHeard(*spy, 2);

    chat.SendChatRoom("guild_g1", "At dawn");
    // Still a member, the player has left the room, and what is said there afterwards reaches not
    // even the speaker.
    chat.LeaveRoom("guild_g1");
    chat.SendChatRoom("guild_g1", "Unheard");
    chat.SendChat("Bye");
    AwaitLines(3);
    EXPECT_THAT(lines,
                ElementsAre("Global Player 2: Anybody?", "Guild Player 1: At dawn", "Global Player 1: Bye"));
    AwaitHeard(*spy, 3);
    EXPECT_EQ(spy->heard[2], lines[2]);
}

TEST_F(Chat, WhoJoinsAGuildEntersItsRoom) {
    Connect();
    world.Change(ID(),
                 [](devserver::Player& account) { devserver::Guild(account.world, "g1").Admit(account); });
    // A guild that is merely looked at is loaded with false and opens no room. Loading the
    // player's own with true does, without a new connection.
    ZGuild().LoadJSON({{"_id", "g1"}}, false);
    chat.SendChatRoom("guild_g1", "Only browsing");
    Profile().Guild().LoadJSON({{"_id", "g1"}}, true);
    chat.SendChatRoom("guild_g1", "Here I am");
    AwaitLines(1);
    EXPECT_THAT(lines, ElementsAre("Guild Player 1: Here I am"));
}

TEST_F(Chat, ASecondLoginThrowsTheFirstOut) {
    Connect();
    Connect();  // the same device does not
    ExpectError("409");
    EXPECT_FALSE(chat.IsSameAccountLogin);
    // The guest carries the player's own name and so logs in to the same account, which is why its
    // line below is shown as "Player 1".
    const auto second = Join(Guest(player.Server().Address(), "Lan"));
    AwaitNetwork(player, [&] { return chat.IsSameAccountLogin; });

    // The flag is set by now, and what is said goes nowhere. The wait gives the line time to
    // arrive, so its absence from both lists means something.
    chat.SendChat("Still here");
    player.Wait(10);
    second->socket.Emit("chat message", {{"c", "Mine now"}});
    AwaitHeard(*second, 2);
    EXPECT_THAT(second->heard, ElementsAre("open", "Global Player 1: Mine now"));
    EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(Chat, ADeviceThatSleptThroughASecondLoginIsTheOneThatLeaves) {
    ExpectError("409");
    // Puts a second between the two logins. The player's chat connects last but with the older
    // login, and it is the login that counts: the player is thrown out and the other device stays.
    world.MoveClock(devserver::Second);
    const auto second = Join(Guest(player.Server().Address(), "Lan"));
    chat.OnApplicationResume();
    AwaitNetwork(player, [&] { return chat.IsSameAccountLogin; });
    second->socket.Emit("chat message", {{"c", "Still mine"}});
    AwaitHeard(*second, 2);
    EXPECT_THAT(second->heard, ElementsAre("open", "Global Player 1: Still mine"));
}

TEST_F(Chat, EndsWithItsToken) {
    Connect();
    // Mai logs in after the clock has moved, so her token is good while the player's has run out.
    // He can neither be heard nor hear her.
    world.MoveClock(2 * devserver::Day);
    const auto mai = Join(Guest(player.Server().Address(), "Mai"));
    chat.SendChat("From yesterday");
    player.Wait(10);
    mai->socket.Emit("chat message", {{"c", "Good morning"}});
    AwaitHeard(*mai, 2);
    EXPECT_THAT(mai->heard, ElementsAre("open", "Global Player 2: Good morning"));
    player.Wait(1);
    EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(Chat, NeedsAValidToken) {
    Device stranger(ChatAddress(player), "made up");
    AwaitHeard(stranger, 1);
    EXPECT_THAT(stranger.heard, ElementsAre("error"));
}

TEST_F(Chat, ConnectsAgainAfterAPauseAndWhenItsServerComesBack) {
    // It knows the player, and can go without the game's own.
    const std::filesystem::path folder = engine::GameFolders().persistent / "other server";
    // The copy brings the accounts along, so the second server accepts the player's token.
    std::filesystem::copy(folder.parent_path() / "server", folder);
    auto server = devserver::DevServer::Start(folder);
    const std::string port = server->Address().substr(server->Address().rfind(':') + 1);
    chat.OnInit("ws://127.0.0.1:" + port + "/socket.io/?EIO=3&transport=websocket");
    Connect();
    engine::Frame::Pause(true);
    engine::Frame::Pause(false);
    AwaitNetwork(player, [&] { return connections == 2; });

    ExpectError("Disconnect");
    // Ends the server and frees its port. The next line waits until the loss has been noticed, as
    // the server could otherwise be back before the chat knew it was gone.
    server = nullptr;
    AwaitNetwork(player, [] { return !TestLog::Errors().empty(); });
    // A line spoken without a connection is not kept for later: only "Back" arrives. Actions still
    // succeed meanwhile, since they go to the game's own server.
    chat.SendChat("Lost");
    EXPECT_TRUE(Act(EOnlineAction::GameResume));
    server = devserver::DevServer::Start(folder, engine::ParseNumber<uint16_t>(port).value());
    AwaitNetwork(player, [&] { return connections == 3; });
    chat.SendChat("Back");
    AwaitLines(1);
    EXPECT_THAT(lines, ElementsAre("Global Player 1: Back"));
}

TEST_F(Chat, TellsOfANewMail) {
    Connect();
    EXPECT_FALSE(The<ZEmailManager>().HasNewEmail());
    SendMail({{"Gold", 1}});
    AwaitNetwork(player, [] { return The<ZEmailManager>().HasNewEmail(); });
}

TEST_F(Chat, TellsAlsoOfAMailThatCameDuringAPause) {
    // The pause falls once into a standing connection and once into one that has only been asked
    // for. In both cases the mail must be found on return, though its notice may have been missed.
    for (const bool hasBeenConnected : {true, false}) {
        hasBeenConnected ? Connect() : chat.OnLoginComplete();
        engine::Frame::Pause(true);
        // The mark from the first round must be gone before the second mail is sent, or the wait
        // below would end at once.
        The<ZEmailManager>().OnAccountChanged();
        SendMail({{"Gold", 1}});
        engine::Frame::Pause(false);
        AwaitNetwork(player, [] { return The<ZEmailManager>().HasNewEmail(); });
    }
}

TEST_F(Chat, HandlesOneEventAFrameAndMostNoticesOnlyWithAListener) {
    Notice({{"t", "rob_end"}, {"attacker", "nobody"}, {"status", "win"}});
    Notice("ut");
    // One step handles one event: the robbery counts, and "ut" stays in the queue.
    player.Step();
    // Reads the count and sets it back to 0, so that the check at the end sees only what the
    // second notice did.
    EXPECT_EQ(std::exchange(Profile().Notice().RobberyHistory, 0), 1);
    EXPECT_EQ(Profile().Notice().Tournament, 0);
    // Without a listener the second robbery is dropped, whereas "ut", still waiting from before,
    // marks the tournament all the same.
    chat.OnChatReceived.Clear();
    Notice({{"t", "rob_end"}, {"attacker", "nobody"}, {"status", "win"}});
    player.Wait(1);
    EXPECT_EQ(Profile().Notice().Tournament, 1);
    EXPECT_EQ(Profile().Notice().RobberyHistory, 0);
}

TEST_F(Chat, AnAttackIsToldWithTheAttackersName) {
    const Guest mai(player.Server().Address(), "Mai");
    // The notice has only the ID, so the name must be fetched before the text can appear. The
    // status is the attacker's: his "WIN" is the player's loss.
    Notice({{"t", "pk_end"}, {"attacker", mai.id}, {"status", "WIN"}});
    player.WaitFor("Player 2 challenged you in the arena: you lost").Wait(5);
    Notice({{"t", "rob_end"}, {"attacker", mai.id}, {"status", "lose"}});
    player.WaitFor("Your guards have driven Player 2 off.");
}

TEST(Notices, ReachTheTickerTheCastlesAndTheGuildFromTheServer) {
    constexpr int Castle = 22008;
    Player player(Profile().Level(9));
    // A notice has no answer, so its effect is what is waited for. Each condition must therefore
    // be false before its notice is sent.
    const auto notify = [&](const engine::JsonObject& notice, const std::function<bool()>& hasArrived) {
        player.Server().GameWorld().sendNotice(devserver::Everybody, notice);
        AwaitNetwork(player, hasArrived);
    };
    ZChatManager& chat = *ZServerManager::Find<ZChatManager>();
    struct : engine::Object {
        bool isConnected = false;
    } watcher;
    // Added before the login, so that the connection cannot come unnoticed.
    chat.OnChatConnected.Add(&watcher, [&] { watcher.isConnected = true; });
    chat.OnLoginComplete();
    AwaitNetwork(player, [&] { return watcher.isConnected; });
    const auto owner = ZCastleManager::Instance()->GetCastleOwners(1).at(0);

    // The three build on each other: the beginning sets the end time to 99, the lost attack clears
    // it, and the won one sets the update time to 0, which makes the castle due for loading.
    notify({{"t", "castlematchbegin"}, {"nod", Castle}, {"end", 99}}, [&] { return owner->EndTime == 99; });
    notify({{"t", "castlematchend"}, {"nod", Castle}, {"st", "lose"}}, [&] { return owner->EndTime == 0; });
    notify({{"t", "castlematchend"}, {"nod", Castle}, {"st", "win"}, {"me", "s1:Bo"}, {"tar", "s1:An"}},
           [&] { return owner->UpdateTime == 0; });
    player.WaitFor("Bo has taken " + owner->NodeInfo()->Name() + " from An!");
    // The lobby would answer a mark of the guild at once, and so wipe it out.
    player.Tap("Campaign");
    // Sent without a wait, since it only reaches the ticker. It is checked at the very end, where
    // the name appears without its "s1:".
    player.Server().GameWorld().sendNotice(
        devserver::Everybody,
        {{"t", "noticetext"}, {"text", "Hail {name}"}, {"arg", engine::JsonObject{{"name", "s1:Bo"}}}});
    notify({{"t", "ghistory"}, {"k", "CHAT"}, {"d", engine::JsonObject()}},
           [] { return !ZUserProfile::Instance()->GuildActitity().ListNewActivity().empty(); });
    // Clears the mark, so that the notice that follows is what sets it.
    ZGuildManager::JustUpdatedGuildWar();
    notify({{"t", "gwmatchbegin"}, {"mname", "Owls"}}, ZGuildManager::IsNeedUpdateGuildWar);
    player.WaitFor("Hail Bo ");  // each word of an announcement has a blank behind it
}

TEST(SocketIOPacket, ReadsWhatTheGameHasUseFor) {
    using enum SocketIOPacket::Kind;
    // A frame starts with the digit of its type, and 4, a message, has a second one: 42 is an
    // event, 44 an error. In 4217 the 17 is the number of an acknowledgement and is skipped.
    // Events of another namespace and broken frames become Other instead of throwing.
    const struct {
        const char* frame;
        SocketIOPacket::Kind kind;
        const char* content;
    } cases[] = {
        {R"(0{"sid":"a"})", Open, R"({"sid":"a"})"},
        {"3probe", Pong, ""},
        {R"(42["public","hi",2])", Event, "publichi"},
        {R"(4217["system"])", Event, "system"},
        {R"(44"409 again")", Error, "409 again"},
        {R"(42/admin,["public","hi"])", Other, ""},
        {"42[7]", Other, ""},
        {"42[", Other, ""},
        {"4", Other, ""},
        {"", Other, ""},
    };
    for (const auto& [frame, kind, content] : cases) {
        const SocketIOPacket packet = SocketIOPacket::Parse(frame);
        EXPECT_EQ(packet.kind, kind) << frame;
        // The content is the name with the first argument behind it: "public" and "hi" make
        // "publichi", and the 2 is left out. "system" has no argument, hence the check for null.
        EXPECT_EQ(packet.name + (packet.argument ? engine::Text(*packet.argument) : ""), content) << frame;
    }
}

}  // namespace
