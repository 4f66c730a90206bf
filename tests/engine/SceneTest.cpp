/*
 * Checks the life of scene objects: the order of component steps, lookup, placement, routines,
 * tweens and animators. Walker writes a word into the shared log for each callback, and a test
 * compares the words taken since its last look. Time moves only through Frame::Advance, so each
 * delay is exact and no test really waits. The fixture resets the frame and the log before each
 * test.
 */
#include "engine/Animator.h"
#include "engine/ComponentClass.h"
#include "engine/Event.h"
#include "engine/Frame.h"
#include "engine/Routine.h"
#include "engine/Scene.h"
#include "engine/Tween.h"

namespace {

using namespace engine;

// Words are separated and ended by one space, which is why the expected texts end with a space.
std::string steps;

class Walker : public Component {
public:
    // Appended to each callback's word, so that several walkers could be told apart: with the mark
    // "B", Created logs "createdB".
    std::string mark;
    Ref<SceneObject> mate;

    // Publishes Say under a name, by which the animator's events can call it with a text.
    static void Describe(ClassTable<Walker>& table) {
        table.Field("Mark", &Walker::mark).Field("Mate", &Walker::mate).Call("Say", &Walker::Say);
    }
    void Say(std::string_view what) { steps += std::string(what) + " "; }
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
};

class SceneTest : public testing::Test {
protected:
    void SetUp() override {
        Frame::Reset();
        steps.clear();
    }
    void TearDown() override { Frame::Reset(); }

    // Empties the log as it returns it, so the next check sees only newer words. Some tests call
    // it just to discard the words of their setup.
    static std::string Taken() { return std::exchange(steps, ""); }
};

TEST_F(SceneTest, StepsComeInTheirOrder) {
    SceneObject* object = SceneObject::Create("Walker");
    const Ref<SceneObject> ref = object;
    auto* walker = object->Add<Walker>();
    EXPECT_EQ(Taken(), "created enabled ");
    Frame::Advance(0.1f);
    // Started waits for the first frame, although Created and Enabled ran inside Add. The 0.1
    // seconds make room for two fixed steps, which run before the frame step.
    EXPECT_EQ(Taken(), "started fixed fixed frame late ");
    Frame::SetTimeScale(0);
    Frame::Advance(0.1f);
    // At a time scale of 0 no game time passes, so the fixed steps stop while frame and late steps
    // go on.
    EXPECT_EQ(Taken(), "frame late ");
    object->SetActive(false);
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "disabled ");
    object->SetActive(true);
    // Enabled comes at once, without a frame, and Started is not repeated.
    EXPECT_EQ(Taken(), "enabled ");
    Event<> event;
    event.Add(walker, [] { steps += "heard "; });
    object->Destroy();
    // Destroy takes effect in two stages. At once the reference is empty, Find misses the object
    // and its event listener stays silent; Disabled and Destroyed follow in the next frame.
    EXPECT_FALSE(ref);
    EXPECT_EQ(Scene::Find("Walker"), nullptr);
    event.Raise();
    EXPECT_EQ(Taken(), "");
    Frame::Advance(0.1f);
    EXPECT_EQ(Taken(), "disabled destroyed ");
}

TEST_F(SceneTest, DestroyingInsideAStepIsSafe) {
    class Killer : public Component {
    public:
        Ref<SceneObject> victim;
        void FrameStep(float) override {
            // The killer was created first, so it steps first and removes the victim in the middle
            // of the round. The victim has started by then but must not get its own frame step, so
            // "frame" is absent from the log.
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
    // The search goes depth first: the Text below Time is found before the direct child of the
    // same name, even though Time is inactive.
    EXPECT_EQ(root->FindDescendant("Text"), text);
    EXPECT_EQ(root->FindChild("Text"), last);
    EXPECT_EQ(root->FindPath("Time/Text"), text);
    // With a leading slash the path reaches the deeper Text, not the direct child that FindChild
    // returns.
    EXPECT_EQ(root->FindPath("/Text"), text);
    EXPECT_EQ(root->FindDescendant("Root"), nullptr);
    EXPECT_EQ(Scene::Find("Root/Time//Text"), text);
    // An index below the range counts as 0, so this child becomes the first and Time moves to
    // index 1.
    last->SetSiblingIndex(-5);
    EXPECT_EQ(root->Child(0), last);
    EXPECT_EQ(time->SiblingIndex(), 1);
}

TEST_F(SceneTest, PlacesFollowTheirParents) {
    SceneObject* parent = SceneObject::Create("Parent");
    parent->SetLocalPosition({10, 0, 0});
    parent->SetLocalRotation(Quaternion::FromEuler({0, 90, 0}));
    parent->SetLocalScale({2, 2, 2});
    SceneObject* child = SceneObject::Create("Child", parent);
    child->SetLocalPosition({0, 0, 1});
    // The local z of 1 is doubled by the scale, turned onto x and added to the parent's 10, which
    // gives 12.
    EXPECT_TRUE(Distance(child->Position(), {12, 0, 0}) < 1e-5f);  // a quarter turn leads from z to x
    // Keeping the world place turns the inherited position and scale into local values. The plain
    // SetParent further down keeps the local values instead, so 12 stays 12 although the object
    // moves in the world.
    child->SetParent(nullptr, Keep::World);
    EXPECT_TRUE(Distance(child->LocalPosition(), {12, 0, 0}) < 1e-5f);
    EXPECT_TRUE(Distance(child->LocalScale(), {2, 2, 2}) < 1e-5f);
    child->SetParent(parent);
    EXPECT_TRUE(Distance(child->LocalPosition(), {12, 0, 0}) < 1e-5f);
}

TEST_F(SceneTest, RoutinesAndTweensEndWithTheirObject) {
    SceneObject* object = SceneObject::Create("Object");
    auto* walker = object->Add<Walker>();
    // A disabled component gets no steps but still runs routines, so the log holds the routine's
    // words alone.
    walker->SetEnabled(false);
    Taken();
    walker->StartRoutine(walker->Count());
    Tween::Move(*object, {8, 0, 0}, {.seconds = 0.2f, .ease = Ease::Linear});
    Frame::Advance(0.05f);
    // After 0.05 of 0.2 seconds a linear tween has covered a quarter of the way to 8.
    EXPECT_EQ(object->LocalPosition().x, 2);
    Frame::Advance(0.05f);
    EXPECT_EQ(Taken(), "one two ");
    object->Destroy();
    Frame::Advance(0.2f);
    // The routine's "three" must not appear, since it ended with the object. There is no
    // "disabled" either, because the walker was disabled before.
    EXPECT_EQ(Taken(), "destroyed ");
}

TEST_F(SceneTest, RoutinesWaitForOperations) {
    // A routine can wait for any such type through a shared pointer; here Done is what tells it to
    // go on.
    struct Load {
        bool done = false;
        bool Done() const { return done; }
    };
    const auto load = std::make_shared<Load>();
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
    // The finished routine has let go of its copies of the pointer, so only the test's own is
    // left.
    EXPECT_EQ(load.use_count(), 1);
}

TEST_F(SceneTest, AnimatorsCallOperationsAndFollowParameters) {
    RegisterComponent<Walker>("Walker");
    SceneObject* object = SceneObject::Create("Animated");
    SceneObject* menu = SceneObject::Create("Menu", object);
    menu->SetActive(false);
    object->Add<Walker>()->SetEnabled(false);
    auto* animator = object->Add<Animator>();
    // Idle lasts 0.1 seconds and speaks at its start, so 0.25 seconds give three words, at 0, 0.1
    // and 0.2. Hit speaks at its very end and then leads back to Idle.
    animator->SetStates({{.name = "Idle", .seconds = 0.1f, .loops = true, .events = {{0, "Say", "idle"}}},
                         {.name = "Hit",
                          .seconds = 0.1f,
                          .next = "Idle",
                          .rules = {{"State", 3}},
                          .actions = {{AnimatorAction::Kind::Show, "Menu"}},
                          .events = {{0.1f, "Say", "hit"}}}});
    Taken();
    Frame::Advance(0.25f);
    EXPECT_EQ(Taken(), "idle idle idle ");
    animator->SetInteger("State", 3);
    // The rule is applied within SetInteger: Hit has begun and its action has shown the menu
    // before any frame passes.
    EXPECT_TRUE(menu->IsActive());
    EXPECT_FALSE(IsAnimationDone(object, "Hit"));
    Frame::Advance(0.1f);
    // An event at the exact end of a state still fires before the next state takes over.
    EXPECT_EQ(Taken(), "hit ");
    EXPECT_EQ(animator->State(), "Idle");
    animator->Play("Unknown");
    // An unknown state counts as done, and so does any name on an object without an animator. Code
    // that waits for such an animation goes on instead of waiting forever.
    EXPECT_TRUE(IsAnimationDone(object, "Unknown"));
    EXPECT_TRUE(IsAnimationDone(menu, "Anything"));
}

}  // namespace
