/*
 * Drags a finger over a small field and checks what the player sees on the way and what the hero
 * does afterwards. Finger moves the pointer and steps the battle; the touch input picks the hero,
 * shows rings, a circle and a path line, and on lifting gives a move or an attack through the
 * input controller. The fixture lays the ground, the walkable area and the border as colliders,
 * and the tests then compare shown particles, shaders, positions and counts.
 */
#include "battle/control/input/CInputController.h"
#include "battle/control/input/CTouchInput.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Scene.h"
#include "engine/world/Collider.h"
#include "engine/world/ParticleSystem.h"
#include "engine/world/Skin.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "support/Dummies.h"
#include "support/Finger.h"
#include "support/Sight.h"

using engine::SceneObject;
using engine::Vector3;
using namespace TouchParticles;

namespace {

// At least 170 from where each of the four fighters starts, so a drag to here meets nobody.
constexpr Vector3 OpenGround{-50, 0, -130};
// The walkable box is centred on z -35 and 330 deep, so it ends at 130, where the border begins.
constexpr float FarEdge = 130;

void Lay(int layer, Vector3 center, Vector3 size) {
    SceneObject* object = SceneObject::Create("Field");
    object->SetLayer(layer);
    auto* box = object->Add<engine::Collider>();
    box->center = center;
    box->size = size;
}

// Particles come from pools and share one type, so the kind is told by the ID.
std::vector<CPoolerObjectParticle*> Shown(uint16_t particleID) {
    auto effects = Sight::AllShown<CPoolerObjectParticle>();
    std::erase_if(effects, [=](const auto* effect) { return effect->ParticleInfo.ID != particleID; });
    return effects;
}

float Opacity(const CPoolerObjectParticle* ring) {
    return ring->Owner()->GetBelow<engine::ParticleSystem>()->startColor.a;
}

// A character without a material gives an empty name, which differs from both outline shaders.
std::string ShaderOf(const CCharacter& character) {
    const auto& material = engine::Skin::Of(*character.SceneObject())->material;
    return material ? material->Shader() : "";
}

class Touch : public testing::Test {
protected:
    // The members below already exist when this body runs, so the field is laid after the fighters
    // are placed but before the first step.
    Touch() {
        // Centred at -5 and 10 high, the boxes have their upper side at height 0, where the
        // fighters stand.
        Lay(BattleLayers::Ground, {0, -5, 0}, {9000, 10, 6000});
        Lay(BattleLayers::WalkableMap, {0, -5, -35}, {1600, 10, 330});
        Lay(BattleLayers::MapBorder, {0, 0, FarEdge + 5}, {1600, 200, 10});
        fight.Step(2);
    }

    // The archer shoots the nearer one by himself.
    Skirmish fight{{{.name = "archer", .position = Vector3{-150, 0, 10}, .like = "h18"},
                    DummyHero("friend", {}, Vector3{-250, 0, -90})},
                   {Dummy("near", {}, Vector3{50, 0, 50}), Dummy("far", {}, Vector3{170, 0, -150})}};
    CCharacter& hero = fight["archer"];
    CInputController& hand = *hero.InputController();
    // Every gesture also moves the battle on, through this callback.
    Finger finger{[this] { fight.Step(); }};
};

TEST_F(Touch, AHeroWalksWhereHeIsDraggedAndTakesOnTheEnemyNearestToIt) {
    // Exactly 100 from "far" and about 200 from "near", so the forecast has to fall on "far",
    // although the archer would choose "near" by himself.
    constexpr Vector3 Place{70, 0, -150};
    // One ring for each hero who can be sent; both vanish while one of them is dragged and return
    // on lifting.
    EXPECT_EQ(Shown(Ready).size(), 2u);
    finger.Touch(hero).DragTo(Place);
    EXPECT_EQ(ShaderOf(hero), "Vorn/Outline");
    EXPECT_TRUE(Shown(Ready).empty());
    EXPECT_EQ(Shown(Chosen).size(), 2u) << "his ring, and the circle under the finger";
    EXPECT_EQ(Shown(Forecast).at(0)->charUDID, fight["far"].UDID());

    finger.Lift();
    EXPECT_NE(ShaderOf(hero), "Vorn/Outline");
    EXPECT_EQ(Shown(Ready).size(), 2u);
    // The marker is compared with some tolerance because the ordered point need not be the exact
    // point under the finger.
    EXPECT_LT(Distance(Shown(Marker).at(0)->Owner()->Position(), Place), 20);
    ASSERT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 6s));
    EXPECT_LT(Distance(hero.GetPosition(), Place), 20);
    // Marker and forecast last as long as the walk and are gone once the hero has arrived and
    // shot.
    EXPECT_TRUE(Shown(Marker).empty());
    EXPECT_TRUE(Shown(Forecast).empty());
}

TEST_F(Touch, AHeroAttacksTheEnemyHeIsDraggedOnto) {
    CCharacter& enemy = fight["far"];
    finger.Touch(hero)
        .DragTo(enemy.GetPosition() - Vector3{60, 0, 0})
        .DragTo(enemy.GetPosition() - Vector3{45, 0, 0});
    EXPECT_TRUE(hand.GetTouchInput()->IsColliding());
    EXPECT_FALSE(hand.GetTouchInput()->IsAutoSnapping());
    finger.DragTo(enemy.GetPosition());
    // Lets the circle finish its slide onto the enemy before the rings are counted.
    fight.Pass(0.3s);
    EXPECT_EQ(ShaderOf(enemy), "Vorn/OutlineCreep");
    EXPECT_EQ(Shown(Chosen).size(), 1u) << "the circle has given way";

    finger.Lift();
    EXPECT_TRUE(Shown(Aim).empty());
    EXPECT_NE(ShaderOf(enemy), "Vorn/OutlineCreep");
    EXPECT_TRUE(fight.PassUntil([&] { return fight.HealthLost("far") > 0; }, 4s));
}

TEST_F(Touch, AHeroWhoIsDroppedOnAnEnemysBodyAttacksHimAsLongAsHeLives) {
    CCharacter& enemy = fight["far"];
    // A point 90 above the feet lies on the body, so the finger's ray meets the enemy before it
    // meets the ground.
    const Vector3 head = enemy.GetPosition() + Vector3{0, 90, 0};
    finger.Touch(hero).DragTo(head);
    EXPECT_TRUE(hand.GetTouchInput()->IsAutoSnapping());
    finger.Lift();
    // Known right after lifting, without a further step by the test.
    EXPECT_EQ(hero.GetTargetEntity(), &enemy);

    fight.Pass(1s);
    enemy.SetHealth(0);
    fight.Pass(1s);
    finger.Touch(hero).DragTo(head).Lift();
    // Once he is dead the ray goes through to the ground, which it meets farther back: more than
    // 60 beyond his feet.
    EXPECT_GT(hero.GetTargetPoint().z, enemy.GetPosition().z + 60) << "the ground behind him";
}

TEST_F(Touch, TheCircleSlidesOntoAnEnemyAndComesBackWhenTheFingerLeaves) {
    const CTouchInput& touch = *hand.GetTouchInput();
    const Vector3 enemy = fight["far"].GetPosition();
    const auto circle = [] { return engine::Scene::Find("DirectionalCircle")->Position(); };
    finger.Touch(hero);
    // The enemy is approached in small steps, so that the slide has just begun when the finger
    // stops 33 away from him.
    for (const float gap : {60.0f, 38.0f, 33.0f}) finger.DragTo(enemy - Vector3{gap, 0, 0});
    ASSERT_TRUE(touch.DoAnimatedDirectionalCircle());
    // Closer to the enemy than the finger is, so the circle has left the finger and moves by
    // itself.
    EXPECT_LT(Distance(circle(), enemy), 30);
    ASSERT_EQ(Shown(Aim).size(), 1u);
    // The aim ring is still nearly clear, as it fades in during the slide.
    EXPECT_LT(Opacity(Shown(Aim)[0]), 0.2f);

    // Leaving in the middle of the slide has to undo all of it: the circle is back under the
    // finger, the aim ring is gone, and both chosen rings are clearly visible again.
    finger.DragTo(OpenGround);
    EXPECT_FALSE(touch.DoAnimatedDirectionalCircle());
    EXPECT_LT(Distance(circle(), OpenGround), 1);
    EXPECT_TRUE(Shown(Aim).empty());
    ASSERT_EQ(Shown(Chosen).size(), 2u);
    for (const auto* ring : Shown(Chosen)) EXPECT_GT(Opacity(ring), 0.5f);
}

TEST_F(Touch, TheCircleSlidesOntoTheSameEnemyAgainAndAgain) {
    const CTouchInput& touch = *hand.GetTouchInput();
    // Starts a slide from the beginning and tells whether it runs. Anything left over from an
    // earlier drag would keep it from starting again, whether that drag ended during the slide or
    // after it.
    const auto slides = [&] {
        finger.Touch(hero);
        for (const float gap : {60.0f, 38.0f, 33.0f})
            finger.DragTo(fight["far"].GetPosition() - Vector3{gap, 0, 0});
        return touch.DoAnimatedDirectionalCircle();
    };
    EXPECT_TRUE(slides());
    finger.Lift();
    EXPECT_TRUE(slides()) << "he let go while it slid";
    fight.Pass(0.5s);
    finger.Lift();
    EXPECT_TRUE(slides()) << "he let go when it had arrived";
}

TEST_F(Touch, AHeroWhoIsSentOntoAFriendStopsBesideHim) {
    const Vector3 ally = fight["friend"].GetPosition();
    // The finger lifts 10 from the friend, which is too close to stand, so the goal is moved out
    // to about COLLISION_RANGE from him.
    finger.Touch(hero).DragTo(ally + Vector3{10, 0, 0}).Lift();
    const Vector3 goal = hero.GetTargetPoint();
    EXPECT_NEAR(Distance(goal, ally), CTouchInput::COLLISION_RANGE, 15);

    const SceneObject& marker = *engine::Scene::Find("Marker");
    // The marker starts off the corrected goal and slides there within the second that follows.
    EXPECT_GT(Distance(marker.Position(), goal), 15);
    fight.Pass(1s);
    EXPECT_LT(Distance(marker.Position(), goal), 5);
}

TEST_F(Touch, ADragEndsAtTheBorderOfTheMap) {
    // The finger goes to z 300, far beyond the border at 130, and the order keeps to the border.
    finger.Touch(hero).DragTo({-150, 0, 300}).Lift();
    EXPECT_NEAR(hero.GetTargetPoint().z, FarEdge, 20);
}

TEST_F(Touch, SomeGesturesOrderNothing) {
    const std::pair<const char*, std::function<void()>> gestures[] = {
        {"a tap", [&] { finger.Touch(hero); }},
        {"from an enemy", [&] { finger.Touch(fight["far"]).DragTo(OpenGround); }},
        {"back to his feet", [&] { finger.Touch(hero).DragTo(OpenGround).DragTo(hero.GetPosition()); }},
        {"onto his target", [&] { finger.Touch(hero).DragTo(fight["near"].GetPosition()); }},
        {"to the edge of the screen",
         [&] {
             finger.Touch(hero).DragOnScreen({10, 500});
         }},
        {"while locked",
         [&] {
             // The lock is on when the finger touches and off before it lifts: what counts is that
             // he could not be picked up at the start.
             hero.AddLockInput();
             finger.Touch(hero).DragTo(OpenGround);
             hero.CleanLockInput();
         }},
        {"as he falls",
         [&] {
             finger.Touch(hero).DragTo(OpenGround);
             // He dies between the drag and the lifting, so an order that was already being shown
             // must not be sent. This gesture has to stay the last, as the others need him alive.
             hero.SetHealth(0);
         }},
    };
    // By then the archer has taken "near" as his target, which the drag onto his target depends
    // on.
    fight.Pass(1s);
    for (const auto& [name, gesture] : gestures) {
        gesture();
        finger.Lift();
        fight.Pass(1.5s);
        // The count runs through all the gestures, so it has to be 0 after each of them.
        EXPECT_EQ(hand.GetNumOfMoveAction(), 0) << name;
        EXPECT_TRUE(Shown(Chosen).empty()) << name;
    }
}

TEST_F(Touch, RingsTellWhoCanBeSent) {
    hero.AddLockInput();
    fight["friend"].SetHealth(0);
    fight.Step();
    ASSERT_EQ(Shown(Ready).size(), 1u);
    // A locked hero keeps his ring, but it is fully clear; the fallen friend has none at all.
    EXPECT_EQ(Opacity(Shown(Ready)[0]), 0);

    // Without a move to spend nobody shows a ring, and the drag that follows picks up no one,
    // though the lock is gone.
    hand.Input->SetCommandSkillValue(0);
    hero.CleanLockInput();
    fight.Step(2);
    EXPECT_TRUE(Shown(Ready).empty());
    finger.Touch(hero).DragTo(OpenGround).Lift();
    EXPECT_EQ(hand.GetTouchInput()->MainSelectedCharEntity(), nullptr);

    // A single move is enough to bring the ring back, and taking control away hides it again
    // whatever is in the gauge.
    hand.AddMoveCommandStack();
    fight.Step(2);
    EXPECT_GT(Opacity(Shown(Ready).at(0)), 0.5f);
    hand.DisableControl(true);
    fight.Step();
    EXPECT_TRUE(Shown(Ready).empty());
}

TEST_F(Touch, TheOtherRingsFadeAsTheChosenHeroIsLeftBehind) {
    finger.Touch(hero);
    const float full = Opacity(Shown(Ready).at(0));
    // Called directly to see one turn of the fading: the chosen hero's ring is gone, and the
    // friend's has become fainter than it was.
    hand.GetTouchInput()->ProcessFadeReadyChar();
    ASSERT_EQ(Shown(Ready).size(), 1u);
    EXPECT_EQ(Shown(Ready)[0]->charUDID, fight["friend"].UDID());
    EXPECT_LT(Opacity(Shown(Ready)[0]), full);
}

TEST_F(Touch, ThePathLineRunsFromTheHeroToTheFinger) {
    finger.Touch(hero).DragTo(OpenGround);
    // Brings the line up to date by hand, after the drag has set where the finger is.
    hand.GetTouchInput()->UpdateDirectionalLine();
    const CCustomLineRenderer& line = *Sight::AllShown<CCustomLineRenderer>().at(0);
    // The ends keep some distance from what they join: about 22.2 from the finger here, and 7.5
    // from the hero on the next line.
    EXPECT_NEAR(Distance(line.endTransform->Position(), OpenGround), 100 / 4.5f, 1);
    EXPECT_NEAR(Distance(line.startTransform->Position(), hero.GetPosition()), 30 / 4.0f, 1);
}

}  // namespace
