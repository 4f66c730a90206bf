/*
 * Drives a scene by hand, one Frame::Advance after another, and checks in which order its
 * components are called and what loads, messages, routines, tweens and animators do to them.
 * Walker writes a word into a shared string for each call it gets; a test takes that string and
 * compares it with the sequence it expects. Frame::Reset after each test keeps its objects and its
 * time from reaching the next one.
 */
#include "engine/Event.h"
#include "engine/Frame.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/CanvasGroup.h"
#include "support/TestLog.h"

#include <thread>

namespace {

using namespace engine;

// A plain string without a lock, so it may be written by the test's own thread alone.
std::string steps;

// Reports each of its calls by a word with a space behind it. Switched off, it has no frame steps
// to report but can still be called by name and run routines, which several tests use to keep the
// log short.
class Walker : public Component {
public:
    // Comes behind the name of a step to tell two Walkers apart. Tests set it after Add, too late
    // for the first \"created\" and \"enabled\".
    std::string mark;
    Ref<SceneObject> mate;

    static void Describe(ClassTable<Walker>& table) {
        // Messages and animator events find Say by this text, once the class is registered.
        table.Field("Mark", &Walker::mark).Field("Mate", &Walker::mate).Call("Say", &Walker::Say);
    }
    void Say(std::string_view what) { steps += std::string(what) + " "; }
    // Says \"one\" at the start, \"two\" when 0.1 seconds are over and \"three\" a frame after
    // that, so a test can tell how far it came.
    Routine Count() {
        Say("one");
        co_await Seconds(0.1f);
        Say("two");
        co_await NextFrame();
        Say("three");
    }

protected:
    void Created() override { Say("created" + mark); }
    void Enabled() override { Say("enabled" + mark); }
    void Started() override { Say("started" + mark); }
    void FixedStep(float) override { Say("fixed" + mark); }
    void FrameStep(float) override { Say("frame" + mark); }
    void LateStep(float) override { Say("late" + mark); }
    void Disabled() override { Say("disabled" + mark); }
    void Destroyed() override { Say("destroyed" + mark); }
    void ApplicationPause(bool begins) override { Say(begins ? "pause" : "resume"); }
    void ApplicationQuit() override { Say("quit"); }
};

class SceneTest : public testing::Test {
protected:
    // Objects that go in TearDown may still speak after the last Taken; their words must not open
    // the next test.
    void SetUp() override { steps.clear(); }
    void TearDown() override { Frame::Reset(); }

    // Reads and empties in one go, so each check sees just what was said since the one before.
    static std::string Taken() { return std::exchange(steps, ""); }
};

TEST_F(SceneTest, StepsComeInTheirOrder) {
    SceneObject* object = SceneObject::Create("Walker");
    const Ref<SceneObject> ref = object;
    auto* walker = object->Add<Walker>();
    EXPECT_EQ(Taken(), "created enabled ");
    Frame::Advance(0.1f);
    // Started waits for the first frame instead of coming with Add. The fixed steps follow game
    // time, and 0.1 seconds hold two of them.
    EXPECT_EQ(Taken(), "started fixed fixed frame late ");
    Frame::SetTimeScale(0);
    Frame::Advance(0.1f);
    // With time at a standstill the fixed steps stop, but frame and late steps go on.
    EXPECT_EQ(Taken(), "frame late ");
    object->SetActive(false);
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "disabled ");
    object->SetActive(true);
    EXPECT_EQ(Taken(), "enabled ");
    Event<> event;
    event.Add(walker, [] { steps += "heard "; });
    object->Destroy();
    // From here on the object counts as gone: references are empty, searches miss it, its events
    // stay silent and switching it does nothing. The memory has to last until the next frame,
    // which also brings \"disabled\" and \"destroyed\".
    EXPECT_FALSE(ref);
    EXPECT_EQ(Scene::Find("Walker"), nullptr);
    event.Raise();
    object->SetActive(false);
    walker->SetEnabled(true);
    EXPECT_EQ(Taken(), "");
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "disabled destroyed ");
}

TEST_F(SceneTest, WhoIsShownInsideAStepKeepsHisTurn) {
    struct Usher : Component {
        void FrameStep(float) override {
            steps += "usher ";
            for (SceneObject* object : Scene::Roots()) object->SetActive(true);
        }
    };
    auto* older = SceneObject::Create("Older")->Add<Walker>();
    auto* usher = SceneObject::Create("Usher")->Add<Usher>();
    auto* younger = SceneObject::Create("Younger")->Add<Walker>();
    older->mark = "Older";
    younger->mark = "Younger";
    // Gets \"started\" out of the way, which comes once in a component's life and would otherwise
    // turn up in the frame that is checked.
    Frame::Advance(0);
    usher->SetEnabled(false);
    for (const Walker* walker : {older, younger}) walker->Owner()->SetActive(false);
    Frame::Advance(0);
    Taken();

    usher->SetEnabled(true);
    Frame::Advance(0);
    // Steps go in the order of creation. When the usher shows both Walkers, Older's turn in this
    // round has passed and Younger's is still to come, so just Younger gets a frame step. The late
    // steps are a round of their own and reach both.
    EXPECT_EQ(Taken(), "usher enabledOlder enabledYounger frameYounger lateOlder lateYounger ");
}

TEST_F(SceneTest, DestroyingInsideAStepIsSafe) {
    class Killer : public Component {
    public:
        Ref<SceneObject> victim;
        void FrameStep(float) override {
            // DestroyNow acts at once, in the middle of the round: the victim, created later, has
            // been started but never gets its frame step. Destroy on the killer itself waits until
            // its own step has returned.
            if (victim) victim->DestroyNow();
            Owner()->Destroy();
        }
    };
    auto* killer = SceneObject::Create("Killer")->Add<Killer>();
    killer->victim = SceneObject::Create("Victim");
    killer->victim->Add<Walker>();
    Frame::Advance(0.01f);
    EXPECT_EQ(Taken(), "created enabled started disabled destroyed ");
    EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(SceneTest, FindsByNameAndPath) {
    SceneObject* root = SceneObject::Create("Root");
    SceneObject* time = SceneObject::Create("Time", root);
    SceneObject* text = SceneObject::Create("Text", time);
    SceneObject* last = SceneObject::Create("Text", root);
    time->SetActive(false);
    // Goes down into Time before it looks at the next child, so it meets the deeper Text first.
    // FindChild looks at direct children alone. That Time is hidden matters to neither.
    EXPECT_EQ(root->FindDescendant("Text"), text);
    EXPECT_EQ(root->FindChild("Text"), last);
    EXPECT_EQ(root->FindPath("Time/Text"), text);
    // An empty part of a path stands for any depth, here at the front and further down in the
    // middle.
    EXPECT_EQ(root->FindPath("/Text"), text);
    EXPECT_EQ(root->FindDescendant("Root"), nullptr);
    text->SetTag("Clock");
    EXPECT_EQ(Scene::FindTagged("Clock"), text);
    EXPECT_EQ(Scene::Find("Root/Time//Text"), text);
    // An index below zero counts as 0, and Time moves on to 1.
    last->SetSiblingIndex(-5);
    EXPECT_EQ(root->Child(0), last);
    EXPECT_EQ(time->SiblingIndex(), 1);
}

TEST_F(SceneTest, AFaultInOneStepStopsNobodyElse) {
    ExpectError("Faulty failed");
    class Faulty : public Component {
        void FrameStep(float) override { throw std::runtime_error("a fault"); }
        void ApplicationPause(bool) override { throw std::runtime_error("a fault"); }
    };
    // Created first, so that its fault comes before the Walker's turn.
    SceneObject::Create("Faulty")->Add<Faulty>();
    SceneObject* object = SceneObject::Create("Walker");
    object->Add<Walker>();
    Frame::Advance(0.01f);
    EXPECT_EQ(Taken(), "created enabled started frame late ");
    object->SetActive(false);
    Frame::Pause(true);
    Frame::Pause(false);
    Frame::Quit();
    // A second Quit must not be told again: the log holds a single \"quit\".
    Frame::Quit();
    EXPECT_EQ(Taken(), "disabled pause resume quit ") << "hidden objects are told as well";
    EXPECT_TRUE(Frame::HasQuit());
}

TEST_F(SceneTest, LoadsFromInsideAStepWhileSurvivorsGoOn) {
    ExpectError("there is no scene");
    class Traveller : public Component {
    public:
        Ref<SceneObject> before;
        bool arrived = false;

        Routine Travel() {
            const auto load = Scene::LoadAsync("Nowhere");
            co_await Finished(load);
            arrived = true;
        }

    protected:
        void FrameStep(float) override {
            // Empty after the first load, which keeps later frames from loading once more.
            if (!before) return;
            // There is no such scene, which is reported, yet the old objects are cleared away and
            // the name changes all the same. This happens inside the call, as the check below it
            // shows.
            Scene::Load("Anywhere");
            EXPECT_FALSE(before);
            SceneObject::Create("New")->Add<Walker>();
        }
    };
    SceneObject* old = SceneObject::Create("Old");
    SceneObject* survivor = SceneObject::Create("Survivor", old);
    // Its parent goes with the load, so the survivor has to be taken out of it first and ends up
    // as a root.
    survivor->SurviveSceneLoads();
    auto* traveller = survivor->Add<Traveller>();
    // Added after the Traveller, whose frame step therefore comes first and takes this Walker away
    // before it can say \"frame\". The Walker created by the load is started in the same frame but
    // has missed the frame round too, and joins in with \"late\".
    old->Add<Walker>();
    traveller->before = old;
    Frame::Advance(0.01f);
    EXPECT_EQ(Taken(), "created enabled started disabled destroyed created enabled started late ");
    EXPECT_EQ(Scene::Name(), "Anywhere");
    EXPECT_EQ(Scene::Roots().size(), 2u);

    traveller->StartRoutine(traveller->Travel());
    // The load needs some frames to finish and the routine one to notice. New did not ask to
    // survive, so just the survivor is left.
    for (int i = 0; i < 3; ++i) Frame::Advance(0.01f);
    EXPECT_TRUE(traveller->arrived);
    EXPECT_EQ(Scene::Name(), "Nowhere");
    EXPECT_THAT(Scene::Roots(), testing::ElementsAre(survivor));
}

TEST_F(SceneTest, MessagesOfOtherThreadsComeWithTheNextFrame) {
    RegisterComponent<Walker>("Walker");
    SceneObject::Create("Bridge")->Add<Walker>()->SetEnabled(false);
    Taken();
    // Joined at once, so the message has surely been sent before the log is read. It waits there,
    // and Say runs on the test's thread with the next frame.
    std::thread([] { Scene::Send("Bridge", "Say", "paid"); }).join();
    EXPECT_EQ(Taken(), "");
    Frame::Advance(0.01f);
    EXPECT_EQ(Taken(), "paid ");
    Scene::Send("Bridge", "Say", "late");
    // Drops messages still waiting. The new object has the same name and would otherwise receive
    // this one.
    Frame::Reset();
    SceneObject::Create("Bridge")->Add<Walker>()->SetEnabled(false);
    Taken();
    Frame::Advance(0.01f);
    EXPECT_EQ(Taken(), "") << "it was meant for the game that has ended";
}

TEST_F(SceneTest, PlacesFollowTheirParents) {
    SceneObject* parent = SceneObject::Create("Parent");
    parent->SetLocalPosition({10, 0, 0});
    parent->SetLocalRotation(Quaternion::FromEuler({0, 90, 0}));
    parent->SetLocalScale({2, 2, 2});
    SceneObject* child = SceneObject::Create("Child", parent);
    // One step along z, doubled by the parent's scale and turned to x, is added to the parent's
    // 10: 10 + 2 = 12.
    child->SetLocalPosition({0, 0, 1});
    EXPECT_TRUE(Distance(child->Position(), {12, 0, 0}) < 1e-5f);  // a quarter turn leads from z to x
    // The child stays where it is in the world, so its local values take over what came from the
    // parent. SetParent without Keep::World does the opposite and leaves the local values as they
    // are.
    child->SetParent(nullptr, Keep::World);
    EXPECT_TRUE(Distance(child->LocalPosition(), {12, 0, 0}) < 1e-5f);
    EXPECT_TRUE(Distance(child->LocalScale(), {2, 2, 2}) < 1e-5f);
    child->SetParent(parent);
    EXPECT_TRUE(Distance(child->LocalPosition(), {12, 0, 0}) < 1e-5f);
}

TEST_F(SceneTest, RoutinesAndTweensEndWithTheirObject) {
    SceneObject* object = SceneObject::Create("Object");
    auto* walker = object->Add<Walker>();
    walker->SetEnabled(false);
    Taken();
    walker->StartRoutine(walker->Count());
    Tween::Move(*object, {8, 0, 0}, {.seconds = 0.2f, .ease = Ease::Linear});
    Frame::Advance(0.05f);
    // A quarter of 0.2 seconds has passed, so a quarter of the way to 8.
    EXPECT_EQ(object->LocalPosition().x, 2);
    Frame::Advance(0.05f);
    EXPECT_EQ(Taken(), "one two ");
    object->Destroy();
    Frame::Advance(0.2f);
    // The routine stood just before \"three\" and would have said it in this frame. There is no
    // \"disabled\" either, since the Walker was switched off already.
    EXPECT_EQ(Taken(), "destroyed ");
}

TEST_F(SceneTest, TweensRepeatPauseAndGiveWay) {
    SceneObject* object = SceneObject::Create("Object");
    float value = -1;
    const auto start = [&](TweenPlan plan) {
        plan.seconds = 0.1f;
        plan.ease = Ease::Linear;
        // A tween of the same name on the same object replaces the one before, so the endless ones
        // from earlier runs do not disturb the next.
        return Tween::Start(
            *object, "value", 0, 100, [&value](float now) { value = now; }, plan);
    };
    // What it is after 0.05, 0.15 and 0.25 seconds.
    const auto run = [&](TweenPlan plan) {
        start(plan);
        std::vector<float> values;
        for (const float seconds : {0.05f, 0.1f, 0.1f}) {
            Frame::Advance(seconds);
            values.push_back(std::round(value));
        }
        return values;
    };
    EXPECT_THAT(run({}), testing::ElementsAre(50, 100, 100));
    EXPECT_THAT(run({.delay = 0.1f}), testing::ElementsAre(0, 50, 100));
    EXPECT_THAT(run({.repeat = Repeat::FromStart}), testing::ElementsAre(50, 50, 50));
    // The first 0.05 seconds go into the delay, the next 0.1 lead up to 100 and the last 0.1 back
    // to 0.
    EXPECT_THAT(run({.delay = 0.05f, .repeat = Repeat::BackAndForth}), testing::ElementsAre(0, 100, 0));

    // The tween before it stands at 0 with another round to go. Were it still running, the next
    // frame would make it 50.
    const Ref<Tween> paused = start({.paused = true});
    Frame::Advance(0.05f);
    EXPECT_EQ(value, 0) << "the tween before it is gone";
    paused->Play();
    Frame::Advance(0.05f);
    EXPECT_EQ(value, 50);
    // Takes effect at once, without a frame.
    paused->Rewind();
    EXPECT_EQ(value, 0);

    Frame::SetTimeScale(0);
    Frame::Advance(0.05f);
    EXPECT_EQ(value, 0);
    bool done = false;
    // Runs on although game time stands still, and takes the place of the paused one, whose
    // reference is then empty.
    start({.realTime = true, .done = {object, [&done] { done = true; }}});
    EXPECT_FALSE(paused);
    Frame::Advance(0.1f);
    EXPECT_EQ(value, 100);
    EXPECT_TRUE(done);
    start({.realTime = true});
    // Stopping neither finishes the tween nor calls it once more: the value stays at the 100 of
    // the tween before.
    Tween::StopAll(*object);
    Frame::Advance(0.05f);
    EXPECT_EQ(value, 100);
    start({.realTime = true});
    Tween::Move(*object, {8, 0, 0}, {.realTime = true});
    Frame::Advance(0.05f);
    EXPECT_EQ(value, 50) << "one of another property leaves it alone";
}

TEST_F(SceneTest, RoutinesWaitForOperations) {
    struct Load {
        bool done = false;
        bool Done() const { return done; }
    };
    const auto load = std::make_shared<Load>();
    // The operation is a parameter because a coroutine copies its parameters into its own frame,
    // where they live as long as it does.
    const auto wait = [](std::shared_ptr<Load> operation) -> Routine {
        co_await Finished(operation);
        steps += "loaded ";
    };
    auto* walker = SceneObject::Create("Object")->Add<Walker>();
    walker->SetEnabled(false);
    Taken();
    walker->StartRoutine(wait(load));
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "");
    load->done = true;
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "loaded ");
    // The finished routine has let go of its copy, and just the one in this test is left.
    EXPECT_EQ(load.use_count(), 1);
}

TEST_F(SceneTest, AnimatorsCallOperationsAndFollowParameters) {
    RegisterComponent<Walker>("Walker");
    SceneObject* object = SceneObject::Create("Animated");
    SceneObject* menu = SceneObject::Create("Menu", object);
    menu->SetActive(false);
    object->Add<Walker>()->SetEnabled(false);
    auto* animator = object->Add<Animator>();
    animator->SetStates({{.name = "Idle", .seconds = 0.1f, .loops = true, .events = {{0, "Say", "idle"}}},
                         {.name = "Hit",
                          .seconds = 0.1f,
                          .next = "Idle",
                          .rules = {{"State", 3}},
                          .actions = {{AnimatorAction::Kind::Show, "Menu"}},
                          .events = {{0.1f, "Say", "hit"}}}});
    Taken();
    Frame::Advance(0.25f);
    // The rounds begin at 0, 0.1 and 0.2 seconds, so 0.25 seconds hold three events.
    EXPECT_EQ(Taken(), "idle idle idle ");
    // The rule of Hit is checked right here: the menu is in view before another frame has passed.
    animator->SetInteger("State", 3);
    EXPECT_TRUE(menu->IsActive());
    EXPECT_FALSE(IsAnimationDone(object, "Hit"));
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "hit ");
    EXPECT_EQ(animator->State(), "Idle");
    // A state that does not exist counts as done, as does an object without an Animator, so nobody
    // waits for them in vain.
    animator->Play("Unknown");
    EXPECT_TRUE(IsAnimationDone(object, "Unknown"));
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_EQ(animator->State(), "Idle") << "showing it begins anew";
    EXPECT_TRUE(IsAnimationDone(menu, "Anything"));
}

TEST_F(SceneTest, WhatAnAnimatorShowsMayPlayAnotherState) {
    class Leaver : public Component {
    public:
        Ref<Animator> animator;
        void Enabled() override {
            if (animator) animator->Play("Unknown");
        }
    };
    SceneObject* object = SceneObject::Create("Animated");
    SceneObject* menu = SceneObject::Create("Menu", object);
    SceneObject* board = SceneObject::Create("Board", object);
    auto* animator = object->Add<Animator>();
    // Add calls Enabled while the reference is still empty, so nothing is played yet. It happens
    // when the menu is shown again.
    menu->Add<Leaver>()->animator = animator;
    menu->SetActive(false);
    board->SetActive(false);
    using Kind = AnimatorAction::Kind;
    animator->SetStates(
        {{.name = "Idle"}, {.name = "Open", .actions = {{Kind::Show, "Menu"}, {Kind::Show, "Board"}}}});
    // Showing the menu calls Enabled, which plays another state while the actions of Open are
    // still under way. The board comes after the menu and must then be left out.
    animator->Play("Open");
    EXPECT_EQ(animator->State(), "Unknown");
    EXPECT_FALSE(board->IsActive()) << "the rest of the state that was left";
}

TEST_F(SceneTest, EachRoundOfALoopBeginsWithWhatItsStateDoes) {
    SceneObject* object = SceneObject::Create("Animated");
    SceneObject* shine = SceneObject::Create("Shine", object);
    auto* animator = object->Add<Animator>();
    using Kind = AnimatorAction::Kind;
    animator->SetStates({{.name = "Dark", .actions = {{Kind::Hide, "Shine"}}},
                         {.name = "Ready",
                          .seconds = 0.5f,
                          .loops = true,
                          .actions = {{Kind::Show, "Shine"}, {Kind::FadeOut, "Shine"}}}});
    animator->Play("Ready");
    // Shine was created bare, so the group that holds its opacity has come with the animator's
    // work.
    const auto* light = shine->Get<CanvasGroup>();
    // Each turn takes 0.6 seconds and so passes one end of a round, at 0.5, 1.0 and 1.5. Without a
    // new Show the light would stay faded from the second turn on.
    for (int round = 0; round < 3; ++round) {
        EXPECT_EQ(light->opacity, 1) << round;
        Frame::Advance(0.3f);
        EXPECT_LT(light->opacity, 0.5f) << round;
        Frame::Advance(0.3f);
    }
    object->SetActive(false);
    // Begins again with the first state, Dark, which hides Shine. The two frames would be enough
    // for the round of Ready to end and show it again.
    object->SetActive(true);
    Frame::Advance(0.3f);
    Frame::Advance(0.3f);
    EXPECT_FALSE(shine->IsActive()) << "the round that was left does not end";
}

}  // namespace
