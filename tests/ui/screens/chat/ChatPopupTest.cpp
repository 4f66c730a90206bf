/*
 * Puts chat lines in by two ways, as parsed JSON handed to CChatEvent and as text typed into the
 * popup, and reads them back from the chat box and the popup's grid.
 */
#include "engine/scene/SceneObject.h"
#include "features/chat/ZChatInfo.h"
#include "support/StorySteps.h"
#include "ui/screens/common/CChatEvent.h"

namespace {

// The line is pasted into the JSON unescaped, so it must hold no quotes or backslashes.
void Hear(const std::string& line) {
    const std::string text = R"({"c": {"n": "Lan", "c": ")" + line + "\"}}";
    CChatEvent::OnChatReceived(engine::ParseShared(text), ZChatInfo::EType::Chat, ZChatInfo::ERoom::Global);
}

TEST(ChatPopup, OnlyTheNeighboursSpeakInKeys) {
    Player player{Profile()};
    player.Tap("ChatBox");
    Hear("_talk_kettle");
    EXPECT_TRUE(player.Settle().Sees("PopupChat/Good evening, all. Is the kettle on?"));
    // This begins like a key too, but has to appear exactly as it was sent.
    Hear("_txtWin");
    player.Step();
    EXPECT_TRUE(player.Sees("PopupChat/_txtWin"));
    EXPECT_THAT(player.Reads("HUDPanel/ChatBox"), testing::HasSubstr("_txtWin"));
}

TEST(ChatPopup, TheReturnKeySendsAlsoWithoutTheCursor) {
    Player player{Profile()};
    player.Tap("ChatBox").Type("PopupChat/ChatBox", "One").Tap("PopupChat/Send");
    player.Type("PopupChat/ChatBox", "Two").Tap("PopupChat/Send").Tap("Close").clock.Pass(60);
    PressReturn(player).WaitFor("PopupChat/Chats/Two");
}

TEST(ChatPopup, ShowsTheLastLinesAndNoMore) {
    Player player{Profile()};
    const auto hear = [](int number) { Hear("line " + std::to_string(number)); };
    // Ten lines come before the popup is opened and thirty while it is open, so both ways of
    // filling the grid are used.
    for (int i = 0; i < 10; ++i) hear(i);
    player.Tap("ChatBox");
    EXPECT_TRUE(player.Sees("line 9"));
    for (int i = 10; i < 40; ++i) hear(i);
    player.Settle();
    EXPECT_TRUE(player.Sees("line 39"));
    EXPECT_EQ(player.Find("PopupChat//Grid")->ChildCount(), CChatEvent::Length);
    player.Type("PopupChat/ChatBox", std::string(300, 'o'));
    EXPECT_EQ(player.Reads("PopupChat/ChatBox").size(), 200u) << "as much as the server lets through";
    player.PressBack();
    // Opening the popup again must not add the kept lines a second time.
    EXPECT_EQ(player.Tap("ChatBox").Find("PopupChat//Grid")->ChildCount(), CChatEvent::Length);
}

}  // namespace
