/*
 * Drives dialogs, toasts and the news line through a simulated player and checks what can be read,
 * seen or tapped afterwards. Tests open popups through the Dialogs helpers or straight through
 * Ux(), let time pass with Settle or Wait, then act by widget name or by bare screen position.
 * Actions given to dialogs leave letters in one shared string, so a single comparison proves which
 * of them ran, how often and in what order.
 */
#include "data/CLanguageManager.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CDialog0ButtonToastPopup.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

namespace {

class Popups : public EmptyLobby {
protected:
    // The callback is bound to the fixture and appends its letter when run, so the string keeps
    // order and repeats: a double run would show as a doubled letter.
    engine::Callback<> Noting(char letter) {
        return {this, [this, letter] { done += letter; }};
    }
    static int Roots() { return engine::Scene::Find("CanvasOnTop/Popup")->ChildCount(); }

    std::string done;
};

TEST_F(Popups, QueueUpEachWithItsOwnTextAndAction) {
    Dialogs::Tell("First", Noting('1'));
    Dialogs::Tell("Second", Noting('2'));
    EXPECT_EQ(player.Settle().Reads("Content"), "First");
    EXPECT_FALSE(player.Sees("Second"));

    // This one overtakes the queue: it is read at once although two others came before it. Closing
    // it brings back "First", hence the order T, 1, 2 in the record.
    Dialogs::Tell("_main_titleError", "On top", Noting('T'));
    EXPECT_EQ(player.Settle().Reads("Content"), "On top");
    EXPECT_EQ(player.Tap("Close").Reads("Content"), "First");
    // The back key closes a dialog with one button and runs its action too, or the 1 would be
    // absent below.
    EXPECT_EQ(player.PressBack().Reads("Content"), "Second");
    EXPECT_FALSE(player.Tap("Close").Sees("Content"));
    EXPECT_EQ(done, "T12");

    // Counted while no dialog is open. An equal count after the next Tell means that a closed root
    // was used again instead of a new one being built.
    const int roots = Roots();
    Dialogs::Tell("Once more");
    EXPECT_EQ(Roots(), roots) << "a free root serves again";
}

TEST_F(Popups, RunTheirActionOnce) {
    Dialogs::Ask("_main_titleNotification",
                 "Sell the sword of your grandfather for 1,200 gold? It will be gone.", Noting('Y'),
                 Noting('N'));
    EXPECT_EQ(player.PressBack().Reads("Title"), "NOTICE") << "the back key answers no question";
    // Both places are taken while the dialog stands, because the taps below go to positions and
    // not to names. The second and third land after the answer has been given and must add
    // nothing: "Y", not "YYN".
    const engine::Vector2 yes = PlaceOf(player, "Button_1"), no = PlaceOf(player, "Button_2");
    for (const engine::Vector2 place : {yes, yes, no}) Poke(player, place);
    EXPECT_EQ(done, "Y");
}

TEST_F(Popups, ThatAreClosedNoLongerDraw) {
    // Shown in lower case here and hidden in mixed case below: popup names match either way.
    const auto first = Ux().ShowPopup<CDialog1ButtonPopup>("dialog1buttonpopup");
    first->SetAction(Noting('1'));
    first->SetContent("Well done", "Your hero has risen.", "Fine");
    first->SetEffect(false, true);
    EXPECT_TRUE(player.Settle().Sees("GradeUp"));
    Ux().HidePopup("Dialog1ButtonPopup");
    player.Settle();
    Dialogs::Tell("Second");
    // The handle outlives the popup's time on screen. Writing through it now must not change the
    // text of the dialog that has taken over, and hiding by name must not have run the action.
    first->SetContent("Late");
    EXPECT_EQ(player.Settle().Reads("Content"), "Second");
    EXPECT_EQ(done, "");
}

TEST_F(Popups, ThatAreLeavingAreNotSeenBelowAnother) {
    Dialogs::Tell("First", {this, [] {
                                // Opened from within the closing action of the first, so the two
                                // overlap for as long as the first is on its way out.
                                const auto second = Ux().ShowPopupOnTop("Dialog1ButtonPopup");
                                static_cast<CDialog1ButtonPopup&>(*second).SetContent("Second");
                            }});
    player.Settle().Tap("Close").Settle();
    EXPECT_TRUE(player.Sees("Second") && !player.Sees("First"));
}

TEST_F(Popups, TakeNoSecondTapForHalfASecond) {
    Dialogs::Tell("First");
    Dialogs::Tell("Second");
    const engine::Vector2 button = PlaceOf(player, "Button_1");
    // Two taps on one spot, 0.3 seconds apart. If the second one counted, it would close the
    // dialog that has just come up, and its text could no longer be read.
    const auto tapTwice = [&] {
        Poke(player, button);
        Poke(player.Wait(0.3f), button);
        return player.Settle().Reads("Content");
    };
    EXPECT_EQ(tapTwice(), "Second");
    Dialogs::Tell("On top");
    PlaceOf(player, "Button_1");
    EXPECT_EQ(tapTwice(), "Second") << "also where another one has just gone";
    player.Tap("Button_1");

    // A tap at the zero position comes in between, so the next tap on the button is no repeat on
    // the same spot and counts after only 0.3 seconds.
    Poke(player, {});
    Dialogs::Tell("Elsewhere");
    Poke(player.Wait(0.3f), button);
    EXPECT_FALSE(player.Settle().Sees("Content")) << "whoever has moved there means it";
}

TEST_F(Popups, ThatAreUnknownOrNotInTheGameAreNone) {
    ExpectError("Wrong popup name: ShopPanel");
    EXPECT_FALSE(Ux().ShowPopup("ShopPanel"));
    // Without its registry entry even this popup cannot be shown. Both failed calls must return
    // nothing and leave nothing pending.
    UxRegistry::Get().entries.erase("RewardPopup");
    EXPECT_FALSE(Ux().ShowPopupOnTop("RewardPopup"));
    EXPECT_TRUE(Ux().IsAtRest());
}

TEST_F(Popups, ExplainARefusal) {
    // Each pair holds a raw answer and the title and text expected for it. With error 9999 the
    // reason is split at the bar into title and text, and "No" without a bar serves as both. Error
    // 412 takes its text from the map passed in, not from the reason. Other reasons appear as they
    // are, colour tag included, and without a reason the error number is shown.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"err": 9999, "reason": {"en": "Closed|Come back at noon"}})", "CLOSED Come back at noon"},
        {R"({"err": 9999, "reason": {"en": "No"}})", "NO No"},
        {R"({"err": 412, "reason": "known"})", "ERROR Friend"},
        {R"({"err": 7, "reason": "<color=#FF0000>Red"})", "ERROR <color=#FF0000>Red"},
        {R"({"err": 7})", "ERROR The server refused that (error 7)."},
        {"", "ERROR The server did not answer. Please try again."},
    };
    for (const auto& [answer, shown] : cases) {
        const auto response = ZClientV2::ZResponse::Parse(answer);
        ZAccount::Instance()->LastFlushActionResponse = response;
        // An empty answer parses to nothing, so the Missing response takes its place.
        Dialogs::ShowRefusal(response ? *response : ZClientV2::ZResponse::Missing(),
                             {{412, "_main_txtFriend"}});
        // The board reads as title, text and button label joined by spaces, hence the added "
        // Close".
        EXPECT_EQ(player.Settle().Reads("Board"), shown + std::string(" Close"));
        EXPECT_FALSE(response && response->hasCustomDisplayError);
        player.Tap("Close");
    }
    CLanguageManager::LoadLanguage(VORN::ELanguage::CN);
    const auto known = ZClientV2::ZResponse::Parse(R"({"err": 400, "reason": "You do not have that."})");
    EXPECT_EQ(Dialogs::ReasonOf(*known), "你没有这件东西。");
}

TEST_F(Popups, ToastsFollowEachOtherBesideTheDialogs) {
    Dialogs::Toast("Quest done: win three battles", 3);
    Dialogs::Toast("Next");
    Dialogs::Tell("A dialog");
    // The dialog's button can be reached while a toast is up. The first toast still stands after 1
    // + 2.2 = 3.2 seconds, the next has replaced it by 4.2 and is gone by 6.7.
    EXPECT_TRUE(player.Wait(1).Picture("Toast").CanTap("Close"));
    EXPECT_TRUE(player.Wait(2.2f).Sees("Quest done: win three battles"));
    EXPECT_FALSE(player.Sees("Next"));
    EXPECT_TRUE(player.Wait(1).Sees("Next"));
    EXPECT_FALSE(player.Wait(2.5f).Sees("Next"));
}

TEST_F(Popups, WithoutButtonsGoByThemselvesAndBlockNobody) {
    const auto toast = Ux().ShowPopup<CDialog0ButtonToastPopup>("Dialog0ButtonToastPopup");
    toast->SetContent("Saved");
    toast->SetAction(Noting('T'));
    Ux().ShowPopup("Dialog0ButtonToastPopup")->Close();  // before it is ever entered
    // Waits until the toast has left by itself, which also runs the toast's action. The second
    // showing, closed straight away, must not hold it up.
    Dialogs::Tell("Behind");
    EXPECT_TRUE(player.Settle().Wait(0.5f).Sees("Saved"));
    player.WaitFor("Behind", 1);
    EXPECT_EQ(done, "T");
}

TEST_F(Popups, NewsPassThroughTheirLine) {
    Ux().ShowNotification("The tournament begins at noon");
    // Still idle right after the call: the news is only taken up as time passes.
    EXPECT_TRUE(Ux().IsNotitificationIdle());
    player.Wait(3).Picture("News");
    EXPECT_FALSE(Ux().IsNotitificationIdle());
    // 450 units of line and about as many of text, at 120 a second.
    EXPECT_TRUE(player.Wait(3).Sees("Mask/Text"));
    // About 900 units at 120 a second take 7.5 seconds, so the text is still passing after 6 and
    // through after 9.
    player.Wait(3);
    EXPECT_TRUE(Ux().IsNotitificationIdle());
}

}  // namespace
