#include "devserver/DevServer.h"
#include "engine/device/Http.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/InputField.h"
#include "features/chat/SocketIOClient.h"
#include "features/chat/ZChatInfo.h"
#include "support/LogIn.h"
#include "support/Player.h"
#include "support/servers/PlainClient.h"
#include "ui/screens/chat/CChatEvent.h"

namespace {

// Somebody else on the server, who only talks and listens.
class Neighbour {
public:
    explicit Neighbour(Player& player)
        : mPlayer(player),
          mGuest(player.Server().Address(), "Mai"),
          mSocket(ChatAddress(player) + "&token=" + engine::UrlEncode(mGuest.token), {}) {
        AwaitNetwork(mPlayer, [this] { return !Listen().empty(); });
    }
    void Say(const std::string& text) {
        mSocket.Emit("chat message", {{"c", text}});
        AwaitNetwork(mPlayer, [&] {
            Listen();
            return mPlayer.Sees(text);
        });
    }
    // All that she has heard, in one piece.
    const std::string& Listen() {
        for (const SocketIOClient::Event& event : mSocket.Pump())
            mHeard += event.name + (event.argument ? engine::Text(*event.argument) : "");
        return mHeard;
    }

private:
    Player& mPlayer;
    Guest mGuest;
    SocketIOClient mSocket;
    std::string mHeard;
};

TEST(ChatPopup, TwoPlayersTalk) {
    Player player{Profile()};
    Neighbour mai(player);
    player.Tap("ChatBox").WaitFor("You have joined the chat.");
    mai.Say("<b>Good morning");
    EXPECT_TRUE(player.Sees("User/<b>Good morning"));

    const auto field = [&] { return player.Find("PopupChat/ChatBox")->Get<engine::InputField>()->Text(); };
    player.Type("PopupChat/ChatBox", "!test").Tap("Send");
    EXPECT_EQ(field(), "!test") << "A command is not said aloud";
    player.Type("PopupChat/ChatBox", "Hello, Mai").Tap("Send");
    EXPECT_EQ(field(), "");
    AwaitNetwork(player, [&] { return player.Sees("Me/Hello, Mai"); });
    AwaitNetwork(player, [&] { return mai.Listen().find("Hello, Mai") != std::string::npos; });
    EXPECT_EQ(mai.Listen().find("!test"), std::string::npos);
    player.Picture("Talk");

    player.Type("PopupChat/ChatBox", "And another thing").Tap("Send");
    EXPECT_TRUE(player.Sees("Dialog1Button")) << "Nobody may talk without a pause";
    player.Tap("Close").Wait(5).Tap("Send");
    EXPECT_EQ(field(), "");
}

TEST(ChatPopup, ShowsTheLastLinesAndNoMore) {
    Player player{Profile()};
    const auto hear = [](int number) {
        const std::string text = R"({"c": {"n": "Lan", "c": "line )" + std::to_string(number) + "\"}}";
        CChatEvent::OnChatReceived(engine::ParseShared(text), ZChatInfo::EType::Chat,
                                   ZChatInfo::ERoom::Global);
    };
    for (int i = 0; i < 10; ++i) hear(i);
    player.Tap("ChatBox");
    EXPECT_TRUE(player.Sees("line 9"));
    for (int i = 10; i < 40; ++i) hear(i);
    player.Settle();
    EXPECT_TRUE(player.Sees("line 39"));
    EXPECT_EQ(player.Find("PopupChat//Grid")->ChildCount(), CChatEvent::Length);
    player.PressBack();
    EXPECT_EQ(player.Tap("ChatBox").Find("PopupChat//Grid")->ChildCount(), CChatEvent::Length);
}

}  // namespace
