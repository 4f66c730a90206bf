/*
 * Tries out the smaller widgets: bound references, buttons, tabs, countdowns, draggable items,
 * followers and input fields. Each test builds a page from a short template, fetches the parts it
 * needs by path and lets the simulated player or direct calls act on them. Results are read from
 * the widgets themselves or from local counters filled by callbacks, and time passes only as the
 * test steps it.
 */
#include "engine/drawing/Sprite.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Tab.h"
#include "engine/world/AudioSource.h"
#include "engine/world/Camera.h"
#include "presentation/audio/CAudioManager.h"
#include "support/TestLog.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/buttons/ButtonParts.h"
#include "ui/framework/buttons/CButton.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/framework/widgets/CUxCountDown.h"
#include "ui/framework/widgets/CUxFollow.h"

#include <gtest/gtest-spi.h>

namespace {

using engine::Need;
using engine::SceneObject;
using Widgets = EmptyLobby;

TEST_F(Widgets, ThatAreMissingOrDestroyedCanBeUsed) {
    SceneObject* root = Put("Page", R"({"Name": "text"})");
    // The path matches no child, so the lookup reports this error. It is announced before the
    // lookup, and the reference that comes back is empty.
    ExpectError("Page has no Label at 'Nmae'");
    const auto missing = Need<engine::Label>(root, "Nmae");
    const auto destroyed = Need<engine::Label>(root, "Name");
    // The second reference was valid when fetched and loses its target here. From now on both must
    // behave alike.
    root->Destroy();
    const size_t roots = engine::Scene::Roots().size();
    for (const engine::Bound<engine::Label>& label : {missing, destroyed}) {
        // Calls through an empty reference must have no effect: the text stays empty, no new root
        // appears, and the attempt to set a parent puts nothing under the canvas.
        label->SetText("Lost");
        label->Owner()->SetActive(true);
        label.Owner()->SetParent(engine::Scene::Find("Canvas"));
        label.Show();
        EXPECT_FALSE(label);
        EXPECT_EQ(label->Text(), "");
    }
    EXPECT_EQ(engine::Scene::Roots().size(), roots);
    EXPECT_EQ(engine::Scene::Find("Canvas")->ChildCount(), 0);
    engine::TakeMissing();
}

TEST_F(Widgets, ButtonsClickAnimateAndHold) {
    SceneObject* page = Put("Page", R"({".": "panel", "More": {".": "button", ".states": {"Up": 0, "Down": 0},
        ".CUxAnimation": {"OnPressAnimation": "Down"}, "Enable, Disable": "icon @plus"}})");
    std::string sounds;
    // Collects the names of click sounds in one string, so a sound played twice would show up as a
    // repeated name.
    CAudioManager::Instance()->AddAudioEvent("SfxClick", this,
                                             [&](std::string_view name) { sounds += name; });
    int holds = 0, clicks = 0;
    const auto button = Need<CUxButton>(page, "More");
    button->OnButtonHold().Add(this, [&](auto) { ++holds; });
    // Wraps the same object that already carries the other button component, so both have to react
    // to one press.
    CButton more(button.Owner(), "more");
    more.OnClick = {this, [&](CButton&) { ++clicks; }};
    more.AddListener();

    // Gray changes the look only: the press still plays its sound, its animation and the hold
    // events, about one every 0.05 seconds.
    button->SetGray(true);
    player.Hold("More", 1);
    EXPECT_NEAR(holds, 20, 1);
    EXPECT_EQ(sounds, "sfx_button_click");
    EXPECT_EQ(Need<engine::Animator>(page, "More")->State(), "Down");
    // In this state the object can still be tapped, but the Enable picture is hidden and the hold
    // and this tap together give just one click. SetEnable(false) goes further and takes the
    // button out of the player's reach.
    more.SetState(CButton::EButtonState::Disable);
    EXPECT_FALSE(player.Tap("More").Sees("Enable"));
    EXPECT_EQ(clicks, 1);
    button->SetEnable(false);
    EXPECT_FALSE(player.CanTap("More"));
}

TEST_F(Widgets, WhatIsHiddenAsSoonAsItIsBuiltIsOnlyHeardWhenItShows) {
    // Lets a few frames go by before counting the sources that are playing, so a sound that starts
    // late is noticed as well.
    const auto sounds = [this] {
        player.Wait(0.1f);
        return std::ranges::count_if(CAudioManager::Instance()->Owner()->GetAllBelow<engine::AudioSource>(),
                                     &engine::AudioSource::IsPlaying);
    };
    SceneObject* page =
        Put("Page", R"({".": "panel", ".CAudioPlayAudioOnEnable": {"SFX2D": ["sfx_reward"]}})");
    // Hidden before a single frame has passed, so the sound tied to enabling must stay silent
    // until the page is really shown.
    page->SetActive(false);
    EXPECT_EQ(sounds(), 0);
    page->SetActive(true);
    EXPECT_EQ(sounds(), 1);
}

TEST_F(Widgets, TabsShowTheirPages) {
    SceneObject* page = Put("Page", R"({".": "panel", "All, Gems": "tab", "AllPage, GemPage": "card"})");
    std::vector<int> selected;
    UxTabs tabs;
    // Binding the same page again must replace the earlier binding; otherwise each selection would
    // be reported twice.
    for (int visit = 0; visit < 2; ++visit) {
        tabs.Bind(page, {{"All", "AllPage"}, {"Gems", "GemPage"}},
                  {this, [&](int tab) { selected.push_back(tab); }});
    }
    tabs.Select(0);
    // The second tap hits the tab that is already current and reports nothing, which leaves 0 from
    // the call above and 1 from the first tap.
    player.Tap("Gems").Tap("Gems");
    EXPECT_THAT(selected, testing::ElementsAre(0, 1));
    EXPECT_TRUE(player.Sees("GemPage") && !player.Sees("AllPage"));
    EXPECT_TRUE(Need<engine::Tab>(page, "Gems")->IsCurrent() && !Need<engine::Tab>(page, "All")->IsCurrent());
}

TEST_F(Widgets, CountDownsGoByTheClock) {
    SceneObject* page = Put("Page", R"({".": "panel", "Time": {".": "text", ".CUxCountDown": {}}})");
    int ends = 0;
    Need<CUxCountDown>(page, "Time")->Start(7200, {this, [&] { ++ends; }});
    EXPECT_EQ(player.Wait(1.5f).Reads("Time"), "01:59:59");
    // The clock jumps two hours without frames in between. The remaining time must come from the
    // clock, stop at zero although the end is overshot, and report the end once.
    player.clock.Pass(7200);
    EXPECT_EQ(player.Wait(1).Reads("Time"), "00:00:00");
    EXPECT_EQ(ends, 1);
}

TEST_F(Widgets, DraggedOnesGoHomeAndFollowersStayOnTop) {
    SceneObject* page = Put("Page", R"({".": "panel", "Gem": {".": "cell left", ".CUxDraggable": {}}})");
    const auto gem = Need(page, "Gem");
    const engine::Vector3 home = gem->Position();
    CUxFollow* follower = Ux().FollowUI();
    // The follower is tied to the gem, so it has to come back with it when the drag is over.
    follower->ObjectUI = gem;
    follower->Owner()->SetActive(true);
    player.Drag("Gem", {500, 100});
    // The gem must again be a child of its page, not merely stand in the right place.
    EXPECT_EQ(gem->Parent(), page);
    EXPECT_TRUE(Close(gem->Position(), home) && Close(follower->Owner()->Position(), home));
}

TEST_F(Widgets, ThePlayerTypesAndSaysWhatIsInTheWay) {
    Put("Page", R"({".": "panel", "Name": "input", "Send": "button = Send it"})");
    // Typing replaces what the field held, so the second name stands alone, accents included.
    EXPECT_EQ(player.Type("Name", "Lan").Type("Name", "Sương").Reads("Name"), "Sương");
    Put("Cover", R"({".": "popup", "Dim": "dim"})");
    // The tap fails on purpose: the macro catches the recorded failure and passes only if its
    // message contains this text. The button is looked up by its label but reported by its object
    // name.
    EXPECT_NONFATAL_FAILURE(player.Tap("Send it"), "[Send] out of reach");
}

TEST_F(Widgets, FollowersStandWhereTheCameraSeesTheirTarget) {
    auto* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
    SceneObject* fighter = SceneObject::Create("Fighter");
    fighter->SetPosition({3, 1, 10});
    CUxFollow* follower = Ux().FollowUI();
    follower->Type = CUxFollow::TypeFollow::Type3D;
    follower->Oject3D = fighter;
    // Two cameras are involved: one sees the fighter in the world, the other draws the interface.
    // The follower is activated only after both cameras and its target are set.
    follower->MainCamera = camera;
    follower->UICamera = engine::Scene::Find("UICamera")->Get<engine::Camera>();
    follower->Owner()->SetActive(true);
    player.Wait(0.1f);
    const engine::Vector3 seen = camera->ToScreen(fighter->Position());
    // Allows one unit of difference from the point where the world camera projects the fighter.
    EXPECT_NEAR(follower->Owner()->Position().x, seen.x, 1);
    EXPECT_NEAR(follower->Owner()->Position().y, seen.y, 1);
}

TEST_F(Widgets, TheSmallOnesTakeTheirPartsFromTheTemplate) {
    SceneObject* page = Put("Page", R"({".": "panel",
        "Charge": {".": "300x80", ".CUxButtonWithSlider": {},
                   "Slider": {".": "300x20", ".Slider": {}, "Background": {"Fill": "image cover"}}},
        "Star": {".": "image 90x90", ".CUxButtonSpriteSwitcher": {"NormalSprite": "Icon_star02_b", "ActiveSprite": "Star_normal"}},
        "Menu": {".": "300x80", ".CUxPopupList": {"Panel": "Choices", "Button": "Open", "Position": "Bottom"},
                 "Open": "button 300x80", "Choices": "card 300x200"}})");
    // The colour changes only when the slider is completely full: at 0.999 the fill is still
    // green, at 1 blue is added.
    for (const float charge : {0.999f, 1.0f}) {
        Need<engine::Slider>(page, "Charge/Slider")->SetValue(charge);
        player.Wait(0.1f);
        EXPECT_EQ(Need<engine::Image>(page, "//Fill")->color,
                  (engine::Color{0, 1, charge == 1 ? 1.0f : 0.0f, 1}));
    }

    const auto star = Need<CUxButtonSpriteSwitcher>(page, "Star");
    star->SetActive(true);
    EXPECT_EQ(Need<engine::Image>(page, "Star")->GetSprite()->Name(), "Star_normal");

    const auto edges = [&](std::string_view path) { return Need<engine::Rectangle>(page, path)->OnCanvas(); };
    // With Position set to Bottom, the panel's upper edge touches the lower edge of the menu,
    // without gap or overlap.
    EXPECT_EQ(edges("Menu/Choices").Top(), edges("Menu").y);
}

}  // namespace
