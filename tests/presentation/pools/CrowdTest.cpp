/*
 * Crowds three fighters together on the screen and checks that they are drawn apart while the
 * battle still knows them at their old places. The constructor lets them be seen once and gives
 * them time to spread. The tests then compare the drawn places from Crowd::Shown with battle
 * positions, health bars, effects, touches and floating numbers.
 */
#include "battle/entities/character/CCharacter.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/Crowd.h"
#include "engine/world/WorldShape.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "support/Dummies.h"
#include "support/Skirmish.h"

namespace {

using namespace engine;

// Two heroes and a boar, each hiding the next.
class Huddle : public testing::Test {
protected:
    // Who is not looked at stays where he is.
    Huddle() {
        // The order matters: after a second without a picture the boar is still drawn where it
        // stands. Painting once makes the fighters count as seen, and the three seconds after it
        // let them drift apart.
        fight.Pass(1s);
        EXPECT_EQ(Shown("boar"), fight["boar"].GetPosition());
        PaintPicture(64, 36, PaintWorld);
        fight.Pass(3s);
    }
    Vector3 Shown(std::string_view name) { return Crowd::Shown(fight[name].GetPosition()); }

    static constexpr Vector3 Front{0, 0, -80};
    Skirmish fight{{Dummy("front", {}, Front, "h2"), Dummy("back", {}, Vector3{-5, 0, 0}, "h3")},
                   {Dummy("boar", {}, Vector3{10, 0, -40}, "c3")}};
};

TEST_F(Huddle, IsDrawnApartAndComesToRestThoughNobodyMoves) {
    // In the battle the boar stands only 10 to the right of the front hero and 15 to the right of
    // the back one, so these gaps exist in the drawing alone.
    EXPECT_GT(Shown("boar").x - Shown("front").x, 40);
    EXPECT_GT(Shown("boar").x - Shown("back").x, 60);
    EXPECT_EQ(fight["front"].GetPosition(), Front);

    const Vector3 before = Shown("boar");
    // The spreading has to settle: after the three seconds one more step moves the boar by less
    // than 0.1, so nobody trembles.
    fight.Step();
    EXPECT_LT(Distance(Shown("boar"), before), 0.1f);

    // With one neighbour far away and the other dead, nothing pushes the front hero any more, and
    // he drifts back to where he really stands.
    fight.Place("back", {-300, 0, 0});
    fight["boar"].SetHealth(0);
    fight.Pass(3s);
    EXPECT_LT(Distance(Shown("front"), Front), 1);
}

TEST_F(Huddle, BarsEffectsAndFingersGoByThePicture) {
    const Camera& camera = *Camera::Main();
    const Vector3 feet = camera.ToScreen(Shown("boar"));
    const auto barOf = [this](const char* name) { return fight[name].FilledChase->Owner()->Position(); };
    EXPECT_NEAR(barOf("boar").x, feet.x, 2);
    constexpr float BarWidth = 100, BarHeight = 18;
    for (const auto& [one, other] : {std::pair{"boar", "front"}, {"boar", "back"}, {"front", "back"}}) {
        const Vector3 apart = barOf(one) - barOf(other);
        // Bars may share a column or a row, but not both: being a full width or a full height
        // apart is enough.
        EXPECT_TRUE(std::abs(apart.x) >= BarWidth || std::abs(apart.y) >= BarHeight) << one << other;
    }

    const SceneObject* hit = CPoolerManager::Instance()->UseParticle(&fight["boar"], 101, 0, nullptr);
    auto* star = hit->FindChild("Star")->Get<WorldShape>();
    // The shape is placed by the drawn boar once it has been told to follow the crowd.
    star->FollowCrowd();
    EXPECT_NEAR(star->ShownPlace().x, Shown("boar").x, 1);

    // The ray starts from the drawn feet, moved by 10 and 30 so that it meets the body. The mask
    // lets it hit the boar's layer only, and the owner tells which fighter of that layer it was.
    const std::optional<RayHit> touched = CastRay(camera.RayThrough({feet.x + 10, feet.y + 30}), 5000,
                                                  1u << fight["boar"].SceneObject()->Layer());
    ASSERT_TRUE(touched);
    EXPECT_EQ(touched->collider->Owner(), fight["boar"].SceneObject());
}

TEST_F(Huddle, OlderNumbersMakeRoomForNewOnes) {
    constexpr int Size = 40;
    std::vector<const SceneObject*> numbers;
    // All three appear at the same moment over the same fighter. Each older one must end up higher
    // than the next by more than 0.85 of the text size, here 34.
    for (const char* value : {"120", "70", "4000"}) {
        numbers.push_back(CPoolerManager::Instance()
                              ->UseUx_Text(&fight["boar"], "Text", value, {}, Size, "Text_Default", "")
                              ->FindChild("Text"));
    }
    fight.Pass(0.3s);
    EXPECT_GT(numbers[0]->Position().y - numbers[1]->Position().y, 0.85f * Size);
    EXPECT_GT(numbers[1]->Position().y - numbers[2]->Position().y, 0.85f * Size);
}

}  // namespace
