#include "app/Registration.h"
#include "engine/Animator.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/device/Input.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/Slider.h"
#include "engine/world/Figure.h"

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

void HoldAll(std::span<SceneObject* const> objects, std::vector<Ref<SceneObject>>& held,
             std::vector<Ref<Component>>& heldComponents) {
    for (SceneObject* object : objects) {
        held.emplace_back(object);
        for (const auto& component : object->Components()) heldComponents.emplace_back(component.get());
        HoldAll(object->Children(), held, heldComponents);
    }
}

TEST_F(GameTest, HeroesAnswerTheHornUntilTheSceneEnds) {
    ASSERT_TRUE(Scene::Load("Welcome"));
    SceneObject* screen = Scene::Find("Canvas/Screen");
    const auto horn = Need<Button>(screen, "Horn");
    const auto breath = Need<Slider>(screen, "Breath");
    const auto hero = Need<Figure>(Scene::Find("Heroes"), "Sương");
    ASSERT_TRUE(horn && breath && hero);
    const Vector3 post = hero->Owner()->Position();

    Pass(1);
    EXPECT_FALSE(IsAnimationDone(screen, "Arrive"));
    EXPECT_FALSE(horn->interactable);
    Pass(4);
    EXPECT_TRUE(IsAnimationDone(screen, "Arrive"));
    EXPECT_EQ(breath->Value(), 1);
    EXPECT_GT(hero->Owner()->Position().x, post.x + 10);

    const Vector2 middle = horn->Owner()->Rect()->OnCanvas().Center();
    Input::FeedPointer(middle, true);
    Input::FeedPointer(middle, false);
    Pass(1);
    EXPECT_LT(breath->Value(), 0.5f);
    EXPECT_EQ(hero->caption, "Có mặt!");
    Pass(2);
    EXPECT_EQ(hero->caption, "Sương");

    std::vector<Ref<SceneObject>> objects;
    std::vector<Ref<Component>> components;
    HoldAll(Scene::Roots(), objects, components);
    EXPECT_GT(objects.size(), 15u);
    EXPECT_GT(components.size(), 20u);
    ASSERT_TRUE(Scene::Load("SampleBattle"));
    EXPECT_THAT(objects, testing::Each(nullptr));
    EXPECT_THAT(components, testing::Each(nullptr));
    EXPECT_TRUE(Scene::Find("Snuffer"));
    EXPECT_THAT(TakeMissing(), testing::IsEmpty());
}

TEST_F(GameTest, EveryTemplateOpens) {
    for (const std::string& path : AssetStore::BuiltIn().Paths()) {
        const std::string name = path.substr(0, path.rfind('.'));
        bool opened = true;
        if (name.starts_with("Prefabs/")) opened = Build(name);
        if (name.starts_with("Scenes/")) opened = Scene::Load(name.substr(7));
        EXPECT_TRUE(opened) << path;
        Frame::Advance(0.1f);
        EXPECT_THAT(TakeMissing(), testing::IsEmpty()) << path;
        Frame::Reset();
    }
}

}  // namespace
