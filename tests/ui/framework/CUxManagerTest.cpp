/*
 * Drives the panel manager through a simulated player and judges it by the steps that the panels
 * leave in a shared log. A panel of these tests writes its lifecycle callbacks there; the fixture
 * lets the game settle, then takes the log and leaves it empty, so an expectation sees what came
 * since the last emptying. Panels are registered before the game starts, and their templates are
 * put on the canvas again whenever a scene loads. The tests at the end need none of this and look
 * at background loading, the start of the game and the choice of a screen format.
 */
#include "data/CUserCache.h"
#include "data/DataClasses.h"
#include "engine/device/Input.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/CGameUtility.Ux.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Outlives a single test, being global, so the fixture has to empty it before the next one writes.
std::vector<std::string> steps;

// Notes its steps, and asks for something at a tap.
class Witness : public CUxBase {
public:
    // Holds the answer that is still to come. It keeps its panel alive, so a test that does not
    // use it up must set it to null.
    engine::Callback<bool> request;
    // Counts the requests that were sent, not the taps.
    int asked = 0;

private:
    void OnInit() override {
        Note("init");
        // Wired once, with the panel's first loading. OnEnter runs again at a later showing, as
        // HandsOverWithinAScene proves with a second "enter" and no second "init".
        OnTap("Ask", &Witness::Ask);
    }
    void OnEnter() override {
        Note("enter");
        // Puts the panel on the way back that GoBack follows. Without it FindsTheWayBack would
        // have nothing to return to.
        CUxManager::Instance()->PushFlow(this);
        OnTap("Back", &Witness::OnBack);
        // Three cells without content: a test needs just their number, to see that the list is
        // empty once the panel has been left.
        Need<CUxScrollView>("List")->Fill<engine::SceneObject>(this, std::vector<int>(3), [](auto&, int) {});
    }
    bool OnVisible() override { return Note("visible"); }
    void OnExit() override { Note("exit"); }
    bool OnInvisible() override { return Note("invisible"); }
    void OnDestroy() override { Note("destroy"); }
    void OnReturn() override { Note("return"); }
    void OnBack() override { CUxManager::Instance()->GoBack(); }

    void Ask() {
        // A tap while an answer is due sends nothing, so two quick taps leave `asked` at 1.
        // HideLoading ends the waiting too, and then the next tap asks again.
        if (IsWaiting()) return;
        ++asked;
        // Await gives back a callback; whoever calls it plays the server, and "answered" is noted
        // if the panel still listens.
        request = Await<bool>([this](bool) { Note("answered"); });
    }
    // Returns true so that OnVisible and OnInvisible, which must return a bool, can pass it on.
    // The line reads like "ShopPanel init".
    bool Note(const char* step) {
        steps.push_back(Name + " " + step);
        return true;
    }
};

// A lobby in which the panels are Witnesses, so that the order of their callbacks can be compared
// word for word.
class UxManager : public UxFixture {
protected:
    // Members are built before this body runs, so the start of the game in `player` has already
    // logged its steps. They are dropped here, and a test begins with an empty log and the main
    // menu in view.
    UxManager() { steps.clear(); }

    void Prepare() {
        // The game's own panels go first; those registered next take over their names.
        ForgetPanels();
        for (const char* name :
             {"LoginPanel", "MainMenuPanel", "ShopPanel", "LotteryPanel", "NodeInfoPanel", "PlayPanel"}) {
            RegisterPanel<Witness>(name);
        }
        // A scene takes its objects with it when it goes, so the templates are built anew at every
        // load, not once.
        engine::Scene::OnLoad().Add(this, &UxManager::PutPanels);
    }
    void PutPanels() {
        // NodeInfoPanel is registered above but gets no template here.
        for (const char* name : {"LoginPanel", "MainMenuPanel", "ShopPanel", "LotteryPanel", "Play"}) {
            // These are the names that Witness looks up: "List" must exist when it enters, "Ask"
            // and "Back" are what the tests tap.
            Put(name, R"({".": "panel hidden", "Ask, Back": "button", "List": "list of SampleItem"})");
        }
    }

    std::vector<std::string> StepsUntilRest() {
        player.Settle();
        // Hands over the log and empties it in one go, so that steps are not counted twice.
        return std::exchange(steps, {});
    }
    // For the way to a starting point: the steps it causes are thrown away.
    void Show(std::string_view panel) {
        Ux().ShowPanelOfScene(panel);
        StepsUntilRest();
    }
    static Witness& Panel(std::string_view name) { return *Ux().GetPanel<Witness>(name); }
    engine::Callback<> Noting(std::string line) {
        // The line is captured by value, since the callback may run long after this call has
        // returned. Its place in the log tells when the manager called it.
        return {this, [line] { steps.push_back(line); }};
    }

    Player player{"MainMenuScene", [this] { Prepare(); }};
};

TEST_F(UxManager, HandsOverWithinAScene) {
    // The callback comes once the new panel is initialised and before the old one leaves. The old
    // panel is gone before the new one enters.
    Ux().ShowPanelOfScene("ShopPanel", Noting("chosen"));
    Ux().ShowPanelOfScene("LotteryPanel");  // dropped: a template is loading
    EXPECT_THAT(StepsUntilRest(),
                ElementsAre("ShopPanel init", "chosen", "MainMenuPanel exit", "MainMenuPanel invisible",
                            "ShopPanel enter", "ShopPanel visible"));
    EXPECT_FALSE(player.Sees("MainMenuPanel"));
    EXPECT_TRUE(player.CanTap("ShopPanel/Ask")) << "the curtain has lifted";
    // Its three cells were taken away when it was left.
    EXPECT_EQ(engine::Need<CUxScrollView>(Panel("MainMenuPanel").ParentPanel, "List")->Count(), 0);

    // A panel that is already in view enters again, but is neither initialised nor left.
    Ux().ShowPanelOfScene("ShopPanel");
    EXPECT_THAT(StepsUntilRest(), ElementsAre("ShopPanel enter", "ShopPanel visible"));
    // Prepare registers neither name, and such a wish must change nothing.
    Ux().ShowPanelOfScene("GuildPanel");
    Ux().ShowPanelOfScene("Nonsense");
    EXPECT_THAT(StepsUntilRest(), IsEmpty());
}

TEST_F(UxManager, HandsOverAcrossScenes) {
    // This panel belongs to another scene. The old panels are destroyed before the new one is
    // initialised, and here the callback comes last, after "visible", unlike within a scene.
    Ux().ShowPanelOfScene("LoginPanel", Noting("shown"));
    EXPECT_THAT(StepsUntilRest(),
                ElementsAre("MainMenuPanel exit", "MainMenuPanel invisible", "MainMenuPanel destroy",
                            "LotteryPanel destroy", "ShopPanel destroy", "NodeInfoPanel destroy",
                            "LoginPanel init", "LoginPanel enter", "LoginPanel visible", "shown"));
    EXPECT_EQ(engine::Scene::Name(), "StartingupScene");
    EXPECT_EQ(engine::EventSystem::DragThreshold(), 31);

    Ux().ShowPanelOfScene("ShopPanel");
    // Asks for two steps in whatever order, since the other panels of the lobby log theirs as
    // well.
    EXPECT_THAT(StepsUntilRest(), testing::IsSupersetOf({"MainMenuPanel init", "ShopPanel visible"}));
    EXPECT_EQ(player.Screen(), "ShopPanel");
    EXPECT_TRUE(player.CanTap("Ask"));
}

// While it exists the game has one more scene, "EmptyField": a canvas, and no battle behind it.
class EmptyField {
public:
    EmptyField() {
        std::string why;
        sScene = engine::LoadTemplate("EmptyField", R"({"Canvas": "canvas"})", why);
        // Answers for the one additional path and passes other paths to the built-in store. What
        // it hands out is a bare pointer; the asset stays owned by sScene.
        engine::SetAssetResolver([](std::string_view path, engine::AssetKind kind) {
            return path == "Scenes/EmptyField" ? sScene.get()
                                               : engine::AssetStore::BuiltIn().Load(path, kind);
        });
    }
    ~EmptyField() {
        // The resolver is replaced before the asset goes, otherwise a load in between would get
        // null for this scene.
        RegisterDataClasses();  // with the game's own resolver
        sScene = nullptr;
    }

private:
    // Static, so that the resolver can reach it without a capture. Two EmptyFields at a time would
    // therefore share it.
    static inline std::unique_ptr<engine::Asset> sScene;
};

TEST_F(UxManager, EntersAndLeavesABattle) {
    const EmptyField field;
    // As ShopPanel cannot be shown there, the battle's PlayPanel comes up instead.
    Ux().SwitchPlayScene("EmptyField", "ShopPanel");  // no panel of that scene
    player.Settle();
    EXPECT_EQ(engine::Scene::Name(), "EmptyField");
    EXPECT_EQ(player.Screen(), "PlayPanel");
    Dialogs::Tell("Paused");  // in a scene without a canvas for popups
    player.Tap("Close");
    // PopFlow yields the name of the panel to go back to, and that name decides which scene is
    // loaded.
    Ux().ShowPanelOfScene(Ux().PopFlow("MainMenuPanel"), false);
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel");
    EXPECT_EQ(CUserCache::GetLoadingTheme(), -1);
}

TEST_F(UxManager, FollowsAWishThatComesWhileASceneLoads) {
    Ux().ShowPanelOfScene("LoginPanel");
    // Stops in the middle of the change, when the scene is there but its panel is not yet in view.
    // The later wish must win.
    player.WaitUntil([] { return Ux().GetCurrentUxScene()->State == UxSceneState::PosLoad; });
    Ux().ShowPanelOfScene("ShopPanel");
    EXPECT_EQ(player.Settle().Screen(), "ShopPanel");
}

TEST_F(UxManager, GoesOnWhenATemplateIsMissing) {
    // Changed after the registration, so the manager knows the panel but finds no template under
    // its name.
    Panel("NodeInfoPanel").PrefabName = "LostPanel";
    ExpectError("LostPanel is not found");
    Show("NodeInfoPanel");
    // The old panel can still be tapped, and the next wish is met: a failed load must not leave
    // the manager busy.
    EXPECT_TRUE(player.CanTap("MainMenuPanel/Ask"));
    Show("ShopPanel");
    EXPECT_EQ(player.Screen(), "ShopPanel");
}

TEST_F(UxManager, FindsTheWayBack) {
    Show("ShopPanel");
    Show("LotteryPanel");
    // Shown twice, yet it stands on the way back once: a single step leads from it to ShopPanel.
    Show("LotteryPanel");
    Dialogs::Tell("In front");
    EXPECT_EQ(player.PressBack().Screen(), "LotteryPanel") << "the key is for the popup alone";
    EXPECT_EQ(player.PressBack().Screen(), "ShopPanel");
    // PressBack leaves the log alone, so it still holds what came since the last Show.
    EXPECT_THAT(steps, testing::Contains("ShopPanel return"));
    EXPECT_FALSE(Ux().CheckFlowExist("LotteryPanel"));

    Show("LotteryPanel");
    // Both calls come before the game moves on. Taken as two steps they would lead past ShopPanel
    // to MainMenuPanel.
    Ux().GoBack();
    Ux().GoBack();
    EXPECT_EQ(player.Settle().Screen(), "ShopPanel") << "two taps are one step";
    EXPECT_EQ(Ux().PopFlow("ShopPanel"), "ShopPanel");
    EXPECT_TRUE(Ux().CheckFlowExist("MainMenuPanel"));
    EXPECT_EQ(player.Tap("Back").Screen(), "MainMenuPanel");
    EXPECT_EQ(Ux().GetPopFlow(), "MainMenuPanel");
}

TEST_F(UxManager, AsksOnceBehindTheSpinner) {
    Witness& menu = Panel("MainMenuPanel");
    // The place is noted while the button is free. The second tap goes to that spot, whatever
    // covers it by then.
    const engine::Vector2 button = PlaceOf(player, "Ask");
    Poke(Poke(player, button), button);
    player.Wait(1).Picture("Spinner");
    EXPECT_EQ(menu.asked, 1);
    EXPECT_FALSE(player.CanTap("Ask"));
    menu.request(true);
    EXPECT_THAT(StepsUntilRest(), ElementsAre("MainMenuPanel answered"));

    Poke(player, button);
    Ux().HideLoading();  // the connection is lost, and no answer comes
    Poke(player, PlaceOf(player, "Ask"));
    // One request from the double tap, one that lost its answer and one after HideLoading make
    // three.
    EXPECT_EQ(menu.asked, 3);
    menu.request = nullptr;  // it would keep the panel that holds it
}

TEST_F(UxManager, LeavesPopupsAndAnswersBehindWithTheScene) {
    Witness& menu = Panel("MainMenuPanel");
    const auto dialog = Ux().ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    dialog->SetAction(Noting("read"));
    Dialogs::Tell("Waiting", Noting("read"));
    Dialogs::Toast("Passing");
    // Raised directly, since the popups lie in front of the button and would catch a real tap.
    engine::Need<CUxButton>(menu.ParentPanel, "Ask")->onClick.Raise(nullptr);
    Ux().AddUxComponent(menu.ParentPanel);
    player.Wait(0.2f);
    // Empties the log after the change of scene, so a late "read" or "answered" would stand out
    // below.
    Show("LoginPanel");

    // The answer comes when its panel is already destroyed, and must not reach it. Until here the
    // request has kept `menu` valid.
    std::exchange(menu.request, nullptr)(true);  // it would keep the panel that holds it
    dialog->SetContent("Too late");
    EXPECT_THAT(StepsUntilRest(), IsEmpty());
    EXPECT_EQ(player.Screen(), "LoginPanel");
    EXPECT_FALSE(dialog->IsOpen() || player.Sees("Too late") || Ux().GetUxObjectByName("MainMenuPanel"));
}

TEST_F(UxManager, ShowsADebugTextWhereALabelIsKnownForIt) {
    // No label is known yet, so this text goes nowhere and must do no harm.
    CGameUtility::SetDebugText("Nobody reads this.");
    engine::SceneObject* object = engine::SceneObject::Create("DebugText");
    const auto* label = object->Add<engine::Label>();
    // Makes the object known under its name; from here on the debug text finds its label.
    Ux().AddUxComponent(object);
    CGameUtility::SetDebugText("42 steps");
    EXPECT_EQ(label->Text(), "42 steps");
}

TEST_F(UxFixture, PanelsLoadInTheBackgroundWhereTheDeviceKeepsThem) {
    Player player("MainMenuScene", [this] {
        ForgetPanels();
        // Must be set before the game starts, hence a player of its own in place of the fixture's.
        ZAutoQualitySetting::GetInstance()->cacheGUIPanel = true;
        for (const char* name : {"MainMenuPanel", "LotteryPanel", "ShopPanel"}) RegisterPanel<CUxBase>(name);
        engine::Scene::OnLoad().Add(this, [] {
            for (const char* name : {"MainMenuPanel", "LotteryPanel"}) Put(name, R"({".": "panel hidden"})");
        });
    });
    EXPECT_TRUE(Ux().GetPanel("LotteryPanel")->IsLoaded);
    // Registered but without a template: it stays unloaded and does not hold up the others.
    EXPECT_FALSE(Ux().GetPanel("ShopPanel")->IsLoaded);
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST(UxStart, ComesWithTheSceneAfterTheBoot) {
    Player player;
    player.WaitUntil([] { return CUxManager::Existing() != nullptr; });
    EXPECT_EQ(engine::Scene::Name(), "StartingupScene");
}

TEST(UxScreenSolution, IsTheNearest) {
    // Width by height gives 1.33, 1.78 and 1.6 for the first three, which fit exactly. The last
    // gives 3.0, wider than the formats here, and falls to the nearest, 16:9.
    const std::pair<engine::Vector2, std::string_view> cases[] = {{{2048, 1536}, "ss4x3"},
                                                                  {{1920, 1080}, "ss16x9"},
                                                                  {{2560, 1600}, "ss16x10"},
                                                                  {{3000, 1000}, "ss16x9"}};
    for (const auto& [size, name] : cases) {
        engine::Input::FeedScreen(size, 320);
        engine::Input::BeginFrame();
        EXPECT_EQ(CUxManager::RefreshScreenSolution(), name);
    }
    // Works with the screen that the loop fed last.
    CUxManager::SetDragThresholdByResolution();
    EXPECT_EQ(engine::EventSystem::DragThreshold(), 62);
}

}  // namespace
