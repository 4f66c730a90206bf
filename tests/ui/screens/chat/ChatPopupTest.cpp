#include "engine/scene/SceneObject.h"
#include "features/chat/ZChatInfo.h"
#include "support/Player.h"
#include "ui/screens/common/CChatEvent.h"

namespace {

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
