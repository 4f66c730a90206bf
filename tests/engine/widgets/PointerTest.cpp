/*
 * Feeds pointer samples and wheel turns to the input, advances frames by hand and compares what
 * buttons and lists did with what is expected. The fixture builds one canvas, and the buttons it
 * places append a short note per event to a shared string, which a test reads and empties in one
 * call. Fed samples are taken up as frames advance, so the order of feeding, advancing and reading
 * decides the results. The last test uses a component instead of the string, to count presses in
 * frame steps and in fixed steps.
 */
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"

namespace {

using namespace engine;

constexpr float FrameLength = 0.1f;

class PointerTest : public testing::Test {
protected:
    void SetUp() override {
        mCanvas = SceneObject::Create("Canvas");
        mCanvas->Add<Canvas>();
    }
    void TearDown() override { Frame::Reset(); }

    // Takes a lower left corner and a size, while the object is positioned by its centre: {100,
    // 100, 200, 100} puts the centre at (200, 150). The image gives the pointer something to meet.
    static SceneObject* Place(std::string name, SceneObject* parent, Rect place) {
        SceneObject* object = SceneObject::Create(std::move(name), parent);
        object->Add<Image>();
        object->Rect()->SetSize({place.width, place.height});
        object->SetPosition({place.Center().x, place.Center().y, 0});
        return object;
    }
    Button* PlaceButton(std::string name, SceneObject* parent, Rect place) {
        SceneObject* object = Place(std::move(name), parent, place);
        auto* button = object->Add<Button>();
        // Makes a listener that logs the pressed object's name and a mark. "@" and the name under
        // the pointer follow only where the two differ, and "!" only while dragging, so a release
        // off the button reads "Fight-@nothing " and one caused by a drag reads "Row-! ".
        const auto note = [this](const char* what) {
            return [this, what](const PointerEvent* event) {
                const std::string under = event->under ? event->under->Name() : "nothing";
                mHeard += event->pressed->Name() + what +
                          (under == event->pressed->Name() ? "" : "@" + under) +
                          (event->dragging ? "! " : " ");
            };
        };
        button->onPress.Add(button, note("+"));
        button->onRelease.Add(button, note("-"));
        button->onClick.Add(button, note(" clicked"));
        button->onHold.Add(button, note(" held"));
        return button;
    }

    // One frame with the pointer there.
    void Point(float x, float y, bool down) {
        Input::FeedPointer({x, y}, down);
        Frame::Advance(FrameLength);
    }
    std::string Heard() { return std::exchange(mHeard, ""); }

    SceneObject* mCanvas = nullptr;
    std::string mHeard;
};

TEST_F(PointerTest, AButtonIsPressedHeldReleasedAndClicked) {
    Button* button = PlaceButton("Fight", mCanvas, {100, 100, 200, 100});
    // Both samples arrive before a frame runs. One frame takes the press and the next takes the
    // release, so a tap shorter than a frame is not lost.
    Input::FeedPointer({150, 150}, true);
    Input::FeedPointer({150, 150}, false);
    Frame::Advance(FrameLength);
    EXPECT_EQ(Heard(), "Fight+ ");
    EXPECT_TRUE(button->IsPressed());
    Frame::Advance(FrameLength);
    EXPECT_EQ(Heard(), "Fight- Fight clicked ");

    Point(150, 150, true);
    // These frames make 0.6 seconds since the press, so the hold is told twice, at 0.5 and at 0.6.
    for (int i = 0; i < 6; ++i) Frame::Advance(FrameLength);
    EXPECT_EQ(Heard(), "Fight+ Fight held Fight held ") << "after half a second, then each frame";
    Point(500, 500, false);
    EXPECT_EQ(Heard(), "Fight-@nothing ") << "released elsewhere";

    Point(150, 150, true);
    Heard();
    // Switching the button off between press and release swallows the release and the click, but
    // the pressed state must still end.
    button->interactable = false;
    Point(150, 150, false);
    EXPECT_EQ(Heard(), "");
    EXPECT_FALSE(button->IsPressed());
    button->interactable = button->gray = true;
    Point(150, 150, true);
    EXPECT_EQ(Heard(), "Fight+ ") << "grey is only a look";
}

TEST_F(PointerTest, TheGuardIsAskedBeforeThePressAndBeforeTheClick) {
    PlaceButton("Fight", mCanvas, {100, 100, 200, 100});
    bool isHeard = false;
    // The answer flips in the middle of a tap. The first tap is refused at the press, so its
    // release has nothing to finish; the second is let in, then refused before the click, and
    // still gets its release.
    EventSystem::SetGuard([&](const SceneObject&) { return isHeard; });
    const auto tap = [&] {
        Point(150, 150, true);
        isHeard = !isHeard;
        Point(150, 150, false);
        return Heard();
    };
    EXPECT_EQ(tap(), "");
    EXPECT_EQ(tap(), "Fight+ Fight- ");
}

TEST_F(PointerTest, WhatLiesOnTopIsMetFirst) {
    PlaceButton("Below", mCanvas, {100, 100, 200, 100});
    const auto tap = [&] {
        Point(150, 150, true);
        Point(150, 150, false);
        return Heard();
    };
    // A later sibling lies above an earlier one, so the cover meets the pointer before the button
    // does, although it has no handler of its own.
    SceneObject* cover = Place("Cover", mCanvas, {0, 0, 1000, 1000});
    EXPECT_EQ(tap(), "") << "a cover keeps taps away";
    cover->Get<Image>()->hitTest = false;
    EXPECT_EQ(tap(), "Below+ Below- Below clicked ");
    Button* above = PlaceButton("Above", cover, {100, 100, 200, 100});
    Place("Icon", above->Owner(), {100, 100, 200, 100});
    EXPECT_EQ(tap(), "Above+ Above- Above clicked ") << "also through a picture on it";
    above->hitTest = false;
    EXPECT_EQ(tap(), "") << "the picture still covers what lies below";
    // The group switches off the whole branch under the cover, the icon included, which the
    // button's own flag could not do.
    cover->Add<CanvasGroup>()->hitTest = false;
    EXPECT_EQ(tap(), "Below+ Below- Below clicked ");
    cover->Get<CanvasGroup>()->hitTest = above->hitTest = true;
    // The cover shrinks around its centre to 450..550 on both axes. The button above keeps its
    // place at 100..300, outside the clipped area, so the tap passes on to the one below.
    cover->Rect()->SetSize({100, 100});
    cover->Rect()->clips = true;
    EXPECT_EQ(tap(), "Below+ Below- Below clicked ") << "what is cut off is not met";
    PlaceButton("Inner", SceneObject::Create("Folder", mCanvas), {100, 100, 200, 100});
    EXPECT_EQ(tap(), "Inner+ Inner- Inner clicked ") << "also below an object without a rectangle";
}

TEST_F(PointerTest, HandlersMayHideMoveAndDestroy) {
    Button* moved = PlaceButton("Moved", mCanvas, {100, 100, 100, 100});
    // Added after the logging listener, so the press is in the log before the button moves away.
    moved->onPress.Add(moved, [&](const PointerEvent*) { moved->Owner()->SetPosition({800, 800, 0}); });
    Point(150, 150, true);
    Point(150, 150, false);
    EXPECT_EQ(Heard(), "Moved+ Moved-@nothing ") << "no click where it no longer is";

    Button* hidden = PlaceButton("Hidden", mCanvas, {100, 100, 100, 100});
    hidden->onPress.Add(hidden, [&](const PointerEvent*) { hidden->Owner()->SetActive(false); });
    Point(150, 150, true);
    Point(150, 150, false);
    EXPECT_EQ(Heard(), "Hidden+ ");
    EXPECT_FALSE(hidden->IsPressed());

    Button* gone = PlaceButton("Gone", mCanvas, {100, 100, 100, 100});
    gone->onRelease.Add(gone, [&](const PointerEvent*) { gone->Owner()->Destroy(); });
    Point(150, 150, true);
    Point(150, 150, false);
    EXPECT_EQ(Heard(), "Gone+ Gone- ");
}

TEST_F(PointerTest, AListTakesTheDragFromItsButtons) {
    SceneObject* list = Place("List", mCanvas, {0, 0, 400, 400});
    auto* scroll = list->Add<ScrollRect>();
    SceneObject* rows = SceneObject::Create("Grid", list);
    rows->Add<Rectangle>()->SetSize({400, 1000});
    // The rows reach from -600 to 400, so their upper edge meets that of the list, which is
    // position 1. With 1000 of rows in a list of 400, there are 600 to scroll.
    rows->SetPosition({200, -100, 0});
    Frame::Advance(FrameLength);
    PlaceButton("Row", rows, {0, 200, 400, 100});
    EXPECT_FLOAT_EQ(scroll->Vertical(), 1);

    Point(200, 250, true);
    Point(200, 255, true);
    EXPECT_EQ(Heard(), "Row+ ");
    // Five units from the press were still a tap, thirty are a drag. The movement that starts the
    // drag does not scroll: only the next 60 units count, and 60 of 600 brings the position from 1
    // to 0.9.
    Point(200, 280, true);
    EXPECT_EQ(Heard(), "Row-! ") << "let go, without a click";
    Point(200, 340, true);
    EXPECT_FLOAT_EQ(scroll->Vertical(), 0.9f);
    EXPECT_FLOAT_EQ(rows->Rect()->OnCanvas().y, -540);
    Point(200, 340, false);
    EXPECT_EQ(Heard(), "");

    const auto wave = [](float y, bool down) {
        // Short frames with steps of 30 units give the list a speed of 1500 units a second at
        // release.
        Input::FeedPointer({200, y}, down);
        Frame::Advance(0.02f);
    };
    const auto fling = [&] {
        for (const float y : {50.0f, 80.0f, 110.0f, 140.0f}) wave(y, true);
        wave(140, false);
    };
    fling();
    const float flung = scroll->Vertical();
    wave(140, false);
    EXPECT_LT(scroll->Vertical(), flung) << "it glides on";
    wave(50, true);
    const float touched = scroll->Vertical();
    wave(50, true);
    EXPECT_EQ(scroll->Vertical(), touched) << "and stops under the finger";
    wave(50, false);

    fling();
    // Hiding the list must end the glide, or it would go on once the list is shown again.
    list->SetActive(false);
    list->SetActive(true);
    const float shownAgain = scroll->Vertical();
    wave(140, false);
    EXPECT_EQ(scroll->Vertical(), shownAgain) << "or when it is hidden";
    Heard();

    scroll->SetVertical(0);
    Point(200, 50, true);
    Point(200, 100, true);
    // From the lower end, dragging further up brings the position below 0. The list allows this
    // while the pointer is down and returns to 0 after the release.
    Point(200, 300, true);
    EXPECT_LT(scroll->Vertical(), -0.1f) << "pulled beyond its end";
    Point(200, 300, false);
    for (int i = 0; i < 20; ++i) Frame::Advance(FrameLength);
    EXPECT_FLOAT_EQ(scroll->Vertical(), 0) << "and back";

    Frame::SetTimeScale(0);
    // Time is stopped, yet the move advances: after 0.5 of its 1 second it is halfway from 0 to
    // 0.5, at 0.25.
    scroll->MoveTo({0, 0.5f}, 1);
    for (int i = 0; i < 5; ++i) Frame::Advance(FrameLength);
    EXPECT_NEAR(scroll->Vertical(), 0.25f, 0.01f) << "in real time";
    for (int i = 0; i < 7; ++i) Frame::Advance(FrameLength);
    EXPECT_FLOAT_EQ(scroll->Vertical(), 0.5f);
    Input::FeedWheel(1);
    Frame::Advance(FrameLength);
    EXPECT_FLOAT_EQ(scroll->Vertical(), 0.7f);

    // At 0.7 the rows have moved up by 0.3 * 600 = 180, so their top is at 580. Growing must keep
    // that edge and extend the lower one, or the rows in view would jump.
    rows->Rect()->SetSize({400, 1600});
    EXPECT_FLOAT_EQ(rows->Rect()->OnCanvas().Top(), 580) << "new rows come at the end";
}

TEST_F(PointerTest, AListCanBeScrolledBeforeItHasGrown) {
    SceneObject* list = Place("List", mCanvas, {0, 0, 400, 400});
    auto* scroll = list->Add<ScrollRect>();
    scroll->padding = 16;
    SceneObject* rows = SceneObject::Create("Grid", list);
    rows->Add<Rectangle>()->SetSize({400, 1000});
    // A popup that grows sets its lists up before anything can be seen.
    list->SetLocalScale({0, 0, 1});
    // The position has to be kept while the list has no extent on the canvas. Once it has its full
    // scale, the rows end 16 above its lower edge, which is the padding.
    scroll->SetVertical(0);
    EXPECT_EQ(scroll->Vertical(), 0);
    Frame::Advance(FrameLength);
    list->SetLocalScale(Vector3::One());
    Frame::Advance(FrameLength);
    EXPECT_FLOAT_EQ(scroll->Vertical(), 0);
    EXPECT_FLOAT_EQ(rows->Rect()->OnCanvas().y, 16);
}

class PressCounter : public Component {
public:
    int frames = 0, fixed = 0;

protected:
    void FrameStep(float) override { frames += Input::PointerWentDown(); }
    // A press counts 1 and a release 10, so the sum shows which of them the steps saw: 11 means
    // one of each.
    void FixedStep(float) override { fixed += Input::PointerWentDown() + 10 * Input::PointerWentUp(); }
};

TEST_F(PointerTest, EachPressIsSeenByOneFrameAndOneFixedStep) {
    auto* counter = mCanvas->Add<PressCounter>();
    // Fixed steps fall due at 0.25, 0.5 and 0.75 seconds. Press and release both come within the
    // first 0.2, yet they are handed to separate steps, and the third step sees neither.
    Frame::SetFixedSeconds(0.25f);
    Point(5, 5, true);
    Point(5, 5, false);
    EXPECT_EQ(counter->frames, 1);
    EXPECT_EQ(counter->fixed, 0) << "none has run yet";
    Frame::Advance(FrameLength);
    EXPECT_EQ(counter->fixed, 1) << "the press";
    Frame::Advance(0.3f);
    EXPECT_EQ(counter->fixed, 11) << "then the release";
    Frame::Advance(0.3f);
    EXPECT_EQ(counter->frames, 1);
    EXPECT_EQ(counter->fixed, 11);
}

}  // namespace
