/*
 * Checks how parts of a screen talk to the server, and how the spinner behaves meanwhile. A small
 * part sends requests, and its callbacks write the answers into a list owned by the test. The
 * tests then compare that list with what the player sees: a popup, a spinner or neither.
 */
#include "engine/scene/Scene.h"
#include "engine/widgets/CanvasGroup.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxView.h"

#include <boost/json.hpp>

namespace {

// A tab that asks for several things at once.
class CuriousTab : public UxPart {
public:
    // Keeps a reference to the list, which must therefore outlive the tab.
    explicit CuriousTab(std::vector<std::string>& heard)
        : UxPart(engine::Scene::Find("Canvas")), mHeard(heard) {}

    void AskForName(std::string name) {
        // The name is captured by value, as the answer comes after this method has returned.
        Send(EOnlineAction::CheckName, {{"name", name}}, [this, name](const Answer& answer) {
            mHeard.push_back(name + ": " + engine::Text(*answer.ProfilePart("result")));
        });
    }
    void TryCode() {
        // The last callback takes the refusal, so no popup tells the player of it.
        SendQuietly(EOnlineAction::SendGiftCode, {{"giftCode", "nonsense"}}, nullptr,
                    [this](const Answer& answer) { mHeard.push_back(engine::ToText(answer.Error)); });
    }
    // Nobody hears the refusal, so the player does.
    void TryCodeAloud() { Send(EOnlineAction::SendGiftCode, {{"giftCode", "nonsense"}}); }

private:
    std::vector<std::string>& mHeard;
};

TEST(UxParts, HearTheirOwnAnswersWhateverElseIsUnderWay) {
    Player player{Profile()};
    ExpectError("There is no such code, or you have used it.");
    std::vector<std::string> heard;
    CuriousTab tab(heard);
    tab.AskForName("Quillon");
    tab.TryCode();
    tab.AskForName("Hob Ferry");
    player.WaitUntil([&] { return heard.size() == 3; }).Settle();
    // Order is left open, since three requests are under way at once. What matters is that each
    // name stands beside its own result.
    EXPECT_THAT(heard, testing::UnorderedElementsAre("Quillon: True", "4090", "Hob Ferry: False"));
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
    tab.TryCodeAloud();
    EXPECT_EQ(player.Wait(0.5f).Settle().Reads("Content"), "There is no such code, or you have used it.");
}

TEST(UxParts, ThatAreGoneLeaveNoSpinnerBehind) {
    Player player{Profile()};
    std::vector<std::string> heard;
    // The tab dies at the end of this statement, with its request still under way. The spinner
    // must close all the same, and nothing may be written to the list.
    std::make_unique<CuriousTab>(heard)->AskForName("Quillon");
    EXPECT_TRUE(CUxManager::Instance()->IsWaiting());
    player.Settle();
    EXPECT_FALSE(CUxManager::Instance()->IsWaiting());
    EXPECT_THAT(heard, testing::IsEmpty());
}

TEST(Spinner, GoesOnWhenOneRequestFollowsAnother) {
    Player player{Profile()};
    const auto strength = [&] {
        const engine::SceneObject* sign = player.Find("Loading/Sign");
        // No sign in the scene counts as no strength, so a spinner that was taken away fails the
        // comparison below.
        return sign ? sign->Get<engine::CanvasGroup>()->opacity : 0;
    };
    CUxManager* screens = CUxManager::Instance();
    const auto first = screens->ShowLoading();
    player.Wait(0.6f);
    const float before = strength();
    EXPECT_GT(before, 0.5f);
    first->Close();
    // Opened before the next frame. If the spinner began anew, its opacity would fall below
    // `before`.
    const auto second = screens->ShowLoading();
    for (int frame = 0; frame < 5; ++frame) {
        player.Step();
        EXPECT_GE(strength(), before);
    }
    second->Close();
    player.Settle();
}

}  // namespace
