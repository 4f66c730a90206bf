/*
 * Checks helpers that search and group scene objects, follow animations and keep shared
 * dictionaries by name. The scene tests build small trees of objects and look where things are
 * found or put. The animation test moves the frame clock by hand, and the library test works on
 * entries that outlive a single call, which is why it clears them first.
 */
#include "core/CGameUtility.Battle.h"
#include "core/CGameUtility.Scene.h"
#include "engine/Frame.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace {

using namespace CGameUtility;
using engine::SceneObject;

enum class Kind { Hero, Character };
// Makes the enumerators' names available to the program, from which the group name
// "Entity.Character" is built.
BOOST_DESCRIBE_ENUM(Kind, Hero, Character)

class SceneHelpersTest : public testing::Test {
protected:
    // The frame state is static and would carry over into the next test.
    void TearDown() override { engine::Frame::Reset(); }
};

TEST_F(SceneHelpersTest, FindObjects) {
    SceneObject* a = SceneObject::Create("a");
    SceneObject* b = SceneObject::Create("b", a);
    SceneObject* effect = SceneObject::Create("Effect_01", b);
    SceneObject* d = SceneObject::Create("d", a);
    EXPECT_EQ(FindObject(a, "d"), d);
    // The search covers what lies below the starting object, not that object itself.
    EXPECT_EQ(FindObject(a, "a"), nullptr);
    EXPECT_EQ(FindObject(nullptr, "a"), nullptr);
    // The effect is a grandchild of a, so this search goes down all levels, whereas
    // FindObjectChild below stops at direct children.
    EXPECT_EQ(FindObjectStartWith(a, "Effect"), effect);
    EXPECT_EQ(FindObjectChild(a, "Effect_01"), nullptr);
    EXPECT_EQ(FindObjectChild(b, "effect", engine::Case::Ignore), effect);
    EXPECT_EQ(FindObjectChild(b, "effect", engine::Case::Exact), nullptr);
}

TEST_F(SceneHelpersTest, GroupObjects) {
    SceneObject* objects[] = {SceneObject::Create("1"), SceneObject::Create("2"), SceneObject::Create("3")};
    OrganizeHierarchy("Battle", objects[0]);
    OrganizeHierarchy("Battle", Kind::Character, objects[1]);
    // A second object of the same kind must join the existing group instead of opening another.
    OrganizeHierarchy("Battle", Kind::Character, objects[2]);
    SceneObject* root = engine::Scene::Find("Battle");
    ASSERT_NE(root, nullptr);
    EXPECT_EQ(objects[0]->Parent(), root);
    EXPECT_EQ(objects[1]->Parent()->Name(), "Entity.Character");
    EXPECT_EQ(objects[1]->Parent()->Parent(), root);
    EXPECT_EQ(objects[2]->Parent(), objects[1]->Parent());
}

TEST_F(SceneHelpersTest, FollowAnimations) {
    // A missing animator counts both as playing and as done, so code that waits for either does
    // not wait for ever.
    EXPECT_TRUE(IsAnimationPlaying(nullptr, "FadeIn"));
    EXPECT_TRUE(CheckAnimationDone(nullptr, "FadeIn"));
    auto* animator = SceneObject::Create("Panel")->Add<engine::Animator>();
    animator->SetStates({{.name = "FadeIn", .seconds = 0.1f, .loops = true}, {.name = "FadeOut"}});
    EXPECT_TRUE(IsAnimationPlaying(animator, "FadeIn"));
    EXPECT_FALSE(CheckAnimationDone(animator, "FadeIn"));
    engine::Frame::Advance(0.15f);
    // 0.15 s is more than one run of 0.1 s, so a looping state counts as done after its first
    // round.
    EXPECT_TRUE(CheckAnimationDone(animator, "FadeIn"));
    EXPECT_FALSE(CheckAnimationDone(animator, "FadeOut"));
    // Puts another clip into the state, which keeps its name. Of the 10 s only 0.15 have passed
    // below, so it is playing and not done.
    SetCurrentAnimation(animator, "FadeIn", {.name = "Slow", .seconds = 10});
    engine::Frame::Advance(0.15f);
    EXPECT_TRUE(IsAnimationPlaying(animator, "FadeIn"));
    EXPECT_FALSE(CheckAnimationDone(animator, "FadeIn"));
}

TEST_F(SceneHelpersTest, LibraryKeepsTheDictionaryItself) {
    ClearLibrary();
    EXPECT_EQ(GetInfoFromLibrary("point"), nullptr);
    const auto info = std::make_shared<InfoDictionary>();
    // The second save replaces this one, and the null after it must leave that entry alone.
    SaveInfoToLibrary(std::make_shared<InfoDictionary>(), "point");
    SaveInfoToLibrary(info, "point");
    SaveInfoToLibrary(nullptr, "point");
    (*info)["TargetX"] = 2.5f;
    // The value was written after saving, so it shows up only if the library holds the same
    // dictionary and not a copy.
    EXPECT_EQ(GetInfoFromLibrary("point")->at("TargetX").To<float>(), 2.5f);
    EXPECT_TRUE(RemoveInfoFromLibrary("point"));
    // The result tells whether there was an entry to remove, so a second removal gives false.
    EXPECT_FALSE(RemoveInfoFromLibrary("point"));
}

}  // namespace
