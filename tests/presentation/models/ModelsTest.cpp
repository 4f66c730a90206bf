/*
 * Checks how character models are loaded, dressed, changed, merged and switched between levels of
 * detail. Asynchronous loads hand their model to the callback from Keep, which stores it in
 * mArrived, and AwaitModel drives time and downloads until one is there. Tests that need parts
 * ship a tiny skeleton and a few skins first, so the results do not hang on the game's own models.
 */
#include "data/CDlcUtility.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "engine/templates/Template.h"
#include "engine/world/Mesh.h"
#include "engine/world/Skin.h"
#include "presentation/PresentationFixture.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/models/CLODUtility.h"
#include "presentation/models/CSkinManager.h"
#include "presentation/models/CSkinnedMeshUtility.h"
#include "support/GameTime.h"
#include "support/OwnContent.h"

namespace {

using engine::SceneObject;
using engine::Skin;
using testing::ElementsAre;

// The fixture is an engine object as well, because a ModelCallback takes one beside its function.
class Models : public PresentationFixture, public engine::Object {
protected:
    static CSkinnedMeshUtility& Loader() { return *CSkinnedMeshUtility::Instance(); }

    CSkinnedMeshUtility::ModelCallback Keep() {
        return {this, [this](SceneObject* model) { mArrived.push_back(model); }};
    }
    // Downloads are updated by hand on each turn of the wait. If nothing arrives in time, the
    // failed expectation does not stop the test, but at(0) throws instead of reading from an empty
    // list.
    SceneObject& AwaitModel() {
        EXPECT_TRUE(AdvanceUntil([this] {
            CDlcUtility::Update(0);
            return !mArrived.empty();
        }));
        return *mArrived.at(0);
    }

    // The skeleton has arm_l below spine1. Each part comes with a text that names its bones in the
    // order in which its skin uses them. 1021 and 1022 compete for the same slot, and 1011 has
    // another.
    static void ShipParts(const OwnContent& content) {
        content.Ship("Prefabs/Characters/1_shop.json", R"({ ".": "world", "spine1": { "arm_l": "" } })");
        for (const std::string part : {"1011", "1021", "1022"}) {
            content.Ship("Prefabs/Skins/1/LOD2/" + part + ".json", R"({ ".": "world" })");
            content.Ship("Prefabs/Skins/1/LOD2/" + part + "_bone.txt", "bones:spine1,arm_l,");
        }
    }

    std::vector<SceneObject*> mArrived;
};

TEST_F(Models, ShowTheLookThatFitsBest) {
    struct Case {
        std::vector<std::string> looks;
        std::string shown;
    };
    // Level 2 and variant 3 are asked for. An exact match wins; without one, LOD_2_1 beats both
    // LOD_3_3 and the plain LOD_2. The third case prefers LOD_3_1 to LOD_1_3 while the fourth
    // prefers LOD_1 to LOD_3_2, so neither the higher nor the lower level wins by itself.
    const Case cases[] = {{{"LOD_2_1", "LOD_2_3", "LOD_3_3"}, "LOD_2_3"},
                          {{"LOD_3_3", "LOD_2_1", "LOD_2"}, "LOD_2_1"},
                          {{"LOD_1_3", "LOD_3_1", "LOD_3"}, "LOD_3_1"},
                          {{"LOD_1", "LOD_3_2"}, "LOD_1"}};
    for (const auto& [looks, shown] : cases) {
        SceneObject* model = SceneObject::Create("h1");
        for (const std::string& look : looks) SceneObject::Create(look, model)->Add<Skin>();
        CLODUtility::_SwitchLOD(*model, 2, 3, false, false, "Default");
        for (const SceneObject* look : model->Children()) EXPECT_EQ(look->IsActive(), look->Name() == shown);
    }
    // A model without a single look is reported by its name.
    ExpectError("[h9] is wrong LOD Format");
    CLODUtility::_SwitchLOD(*SceneObject::Create("h9"), 2, 3, false, false, "Default");
}

TEST_F(Models, StandInThemselvesForPointsThatTheyLack) {
    SceneObject* model = SceneObject::Create("c1");
    SceneObject* tenth = SceneObject::Create("Dummy_Effect_10", model);
    SceneObject* eleventh = SceneObject::Create("Dummy_Effect_11", tenth);
    const CDummyMapping& dummies = *model->Add<CDummyMapping>();
    // Numbers do not follow the names by a fixed distance: 109 means Dummy_Effect_10 and 111 means
    // Dummy_Effect_11. The eleventh hangs below the tenth, so the search must go deeper than
    // direct children. For 110 and 5 there is no point, and the model itself is the answer.
    const std::pair<int, SceneObject*> points[] = {{109, tenth}, {111, eleventh}, {110, model}, {5, model}};
    for (const auto& [number, point] : points)
        EXPECT_EQ(dummies.GetDummy(static_cast<EDummyType>(number)), point);
}

TEST_F(Models, ForMenusArriveHiddenAndDressed) {
    Loader().LoadAcsync("h2", 1, false, false, Keep());
    // The callback does not run inside the call that asks for the model. The model then arrives
    // inactive, so whoever asked for it has to show it.
    EXPECT_TRUE(mArrived.empty());
    const SceneObject& model = AwaitModel();
    EXPECT_FALSE(model.IsActive());
    EXPECT_FALSE(Skin::Of(model)->castsShadow);
}

TEST_F(Models, OfPartsArriveOnceAndChangeTheirClothesBySlot) {
    const OwnContent content;
    ShipParts(content);
    // Part 1099 was not shipped. It is left out, and the callback still comes once for the whole
    // model instead of once for each part.
    Loader().LoadAcsync(2, "1", {1011, 1099, 1021}, {}, Keep());
    SceneObject& model = AwaitModel();
    EXPECT_EQ(mArrived.size(), 1u);
    // Bones are found by name in the skeleton, at any depth. The comma at the end of
    // "spine1,arm_l," adds no third bone.
    EXPECT_THAT(model.FindChild("1011")->Get<Skin>()->bones,
                ElementsAre(model.FindChild("spine1"), model.FindDescendant("arm_l")));

    // 1031 was not shipped, so asking for it leaves no trace in the result, while 1022 takes the
    // slot from 1021. A slot that nothing fills, such as 3, answers -1.
    Loader().Change(model, 2, 1031, {});
    Loader().Change(model, 2, 1022, {});
    EXPECT_EQ(Loader().GetSkinnedMeshesString(model), "1011_1022");
    EXPECT_EQ(Loader().GetSkinnedMeshID(model, 3), -1);
}

TEST_F(Models, MergeTheirPartsIntoOneSkinWithOneTexture) {
    const OwnContent content;
    ShipParts(content);
    const int parts[] = {1011, 1021};
    SceneObject& model = *Loader().Load(2, "1", parts, {});
    // Away from the origin, a merge in world space would show: the vertices would be off by 40.
    model.SetPosition({40, 0, 0});
    // Materials are given plain pointers, so this list has to keep the textures alive until the
    // merge is done.
    std::vector<std::unique_ptr<engine::Sprite>> textures;
    for (Skin* part : model.GetAllBelow<Skin>()) {
        part->material = engine::Material::Create("Cloth");
        part->material->SetTexture("_MainTex", textures.emplace_back(engine::MakeSprite("", "red")).get());
        // One vertex for each part, at the far edge of its texture and tied to the second of its
        // two bones.
        part->mesh = std::make_shared<engine::Mesh>(engine::Mesh{.vertices = {{{1, 2, 3}, {1, 1}, {1}}}});
    }

    ASSERT_TRUE(Loader().Combine(model, false, true, false));
    const engine::Mesh& mesh = *model.Get<Skin>()->mesh;
    EXPECT_TRUE(Loader().GetSkinnedMeshIDs(model).empty());
    EXPECT_EQ(model.Position().x, 40);
    ASSERT_EQ(mesh.vertices.size(), 2u);
    // The two textures lie side by side, so a horizontal coordinate u of part i becomes (i + u) /
    // 2: 0.5 for the first part and 1 for the second. The vertical one stays.
    EXPECT_EQ(mesh.vertices[0].uv, (engine::Vector2{0.5f, 1}));
    EXPECT_EQ(mesh.vertices[1].uv, (engine::Vector2{1, 1}));
    EXPECT_EQ(mesh.vertices[1].position, (engine::Vector3{1, 2, 3}));
    // Bones of the second part are numbered after the two of the first, so its bone 1 becomes 3.
    // Both parts bring their own two bind poses, which makes four.
    EXPECT_EQ(mesh.vertices[1].bones[0], 3);
    EXPECT_EQ(mesh.bindPoses.size(), 4u);
}

TEST_F(Models, HaveDefaultSkins) {
    EXPECT_THAT(*CSkinManager::GetDefaultSkins("h3"), ElementsAre("3121"));
    EXPECT_THAT(*CSkinManager::GetDefaultSkins("h27"), ElementsAre("27011"));
    // The string form has no answer for h27 although the list form has one, so the two cannot
    // stand in for each other. The list itself is absent for p1.
    EXPECT_FALSE(CSkinManager::GetStringDefaultSkins("h27"));
    EXPECT_FALSE(CSkinManager::GetDefaultSkins("p1"));
}

}  // namespace
