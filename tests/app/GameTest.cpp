/*
 * Loads scenes and templates through the game's own registration and checks that they open with
 * nothing missing and that a scene takes its objects with it. The fixture registers the game and
 * empties the list of missing things before a test, and resets the frame after it.
 */
#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "support/TestLog.h"

namespace {

using namespace engine;

class GameTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterGame();
        TakeMissing();
    }
    void TearDown() override { Frame::Reset(); }

    static void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) Frame::Advance(0.05f);
    }
};

// Collects the objects and their components down the whole tree. A Ref does not keep its target
// alive and turns null when it dies, which the test relies on.
void HoldAll(std::span<SceneObject* const> objects, std::vector<Ref<SceneObject>>& held,
             std::vector<Ref<Component>>& heldComponents) {
    for (SceneObject* object : objects) {
        held.emplace_back(object);
        for (const auto& component : object->Components()) heldComponents.emplace_back(component.get());
        HoldAll(object->Children(), held, heldComponents);
    }
}

TEST_F(GameTest, NothingOutlivesItsScene) {
    ASSERT_TRUE(Scene::Load("MainMenuScene"));
    ASSERT_TRUE(Build("Prefabs/Characters/h2"));
    ASSERT_TRUE(Build("Prefabs/Ux/PopupOption", Scene::Find("Canvas")));
    Pass(1);
    std::vector<Ref<SceneObject>> objects;
    std::vector<Ref<Component>> components;
    HoldAll(Scene::Roots(), objects, components);
    // Each(nullptr) also passes on an empty list, so the counts prove that something was held.
    EXPECT_GT(objects.size(), 15u);
    EXPECT_GT(components.size(), 20u);
    ASSERT_TRUE(Scene::Load("MainMenuScene"));
    EXPECT_THAT(objects, testing::Each(nullptr));
    EXPECT_THAT(components, testing::Each(nullptr));
    EXPECT_TRUE(Scene::Find("CanvasOnTop"));
    EXPECT_THAT(TakeMissing(), testing::IsEmpty());
}

TEST_F(GameTest, EveryTemplateOpens) {
    for (const std::string& path : AssetStore::BuiltIn().Paths()) {
        const std::string name = path.substr(0, path.rfind('.'));
        // Stays true for a path that is neither prefab nor scene, which has nothing to open here.
        bool opened = true;
        if (name.starts_with("Prefabs/")) opened = Build(name);
        if (name.starts_with("Scenes/")) opened = Scene::Load(name.substr(7));
        EXPECT_TRUE(opened) << path;
        Frame::Advance(0.1f);
        EXPECT_THAT(TakeMissing(), testing::IsEmpty()) << path;
        Frame::Reset();
    }
    EXPECT_THAT(TestLog::Text(), testing::Not(testing::HasSubstr("No picture")));
}

}  // namespace
