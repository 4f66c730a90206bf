/*
 * Borrows interface rows, particles and lines from the pool manager, lets time pass and checks
 * when they end, what they leave behind and whether they come back as new. The fixture ships its
 * own tiny prefabs and particle table, so the durations and sizes in the tests can be traced to
 * it. Many tests hold a Handle instead of a pointer, because a handle turns false once its loan is
 * over, even though the pooled object may live on.
 */
#include "battle/entities/CEntity.h"
#include "engine/drawing/Material.h"
#include "engine/templates/Template.h"
#include "engine/world/LineRenderer.h"
#include "engine/world/ParticleSystem.h"
#include "presentation/PresentationFixture.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "support/OwnContent.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;

// Doubled braces come out of Format as single ones. The particle lasts 0.5 seconds and follows
// dummy 3. An empty chain is allowed and means that nothing comes after it.
std::string Particle(int id, bool loops, std::string_view next = "") {
    return engine::Format(R"({{"id": {0}, "prefab": "Spark", "name": "", "duration": 0.5, "profile": [
        {{"id_profile": 0, "name": "", "dummy": 3, "isfollow": true, "isrotate": false, "loop": {1},
          "offsetposition": "0,0,0", "offsetrotation": "0,0,0", "nextparticle": "{2}"}} ]}})",
                          id, loops ? "true" : "false", next);
}

class Pools : public PresentationFixture {
protected:
    static constexpr uint16_t Once = 1, Looping = 2, Chained = 3;

    Pools() {
        mContent.Ship("Prefabs/Ux/Row.json", R"({ "Name": "text" })");
        // The chain of the third particle has a link of each kind: 2-0-0 begins when the particle
        // is stopped, and 1-0-1 when it has fully ended.
        mContent.Ship("Configs/Particles/NewParticlesConfig.txt",
                      "[" + Particle(Once, false) + "," + Particle(Looping, true) + "," +
                          Particle(Chained, true, "2-0-0,1-0-1") + "]");
        // Low, Medium and High become three children, of which the quality level decides what is
        // shown.
        mContent.Ship("Prefabs/Particles/Spark.json",
                      R"({ ".": "world", ".ParticleSystem": { "StartSize": 10 }, "Low, Medium, High": "" })");
        mContent.Ship("Prefabs/LineRenderers/Shrinks.json", R"({ ".": "world",
            ".CCustomLineRenderer": { "Speed": 400, "ParticleEnd": "2-0" } })");
        mContent.Ship("Prefabs/LineRenderers/Fades.json", R"({ ".": "world",
            ".CCustomLineRenderer": { "StyleStop": "StopFade", "TimeFade": 0.25, "TimeCountdown": 1 } })");
    }

    // The place is relative to the parent, if there is one, and a world position otherwise.
    static SceneObject* At(Vector3 place, SceneObject* parent = nullptr, std::string name = "Point") {
        SceneObject* object = SceneObject::Create(std::move(name), parent);
        object->SetLocalPosition(place);
        return object;
    }

    OwnContent mContent;
};

TEST_F(Pools, HandOutAgainWhatCameBackAndForgetItsOldHandles) {
    SceneObject* first = Manager().UseUx("Row");
    const Handle stale = first;
    Manager().ReturnUx(first);
    // Giving an object back twice must not put it on the free list twice, or two later borrowers
    // would share it.
    Manager().ReturnUx(first);
    EXPECT_EQ(Manager().CountFreeUx("Row"), 1);
    EXPECT_FALSE(first->IsActive());

    // CreateUx builds a new object even though one is free. The free one stays where it is and is
    // handed out by the next UseUx.
    EXPECT_NE(Manager().CreateUx("Row"), first);
    EXPECT_EQ(Manager().UseUx("Row"), first);
    // The handle was made for the first loan. The object is now on its second, so the late return
    // must not take it from its new user.
    Manager().ReturnUx(stale);
    EXPECT_TRUE(first->IsActive());
}

TEST_F(Pools, PassOverFreeObjectsThatWereShownOrDestroyed) {
    SceneObject* shown = Manager().UseUx("Row");
    SceneObject* destroyed = Manager().UseUx("Row");
    Manager().ReturnUx(destroyed);
    Manager().ReturnUx(shown);
    // Both are on the free list when this happens. Handing out the first would give a dead object,
    // and the second is visibly in use again, so a third has to be built.
    destroyed->Destroy();
    shown->SetActive(true);
    EXPECT_THAT(Manager().UseUx("Row"), testing::Not(testing::AnyOf(nullptr, shown, destroyed)));
    EXPECT_EQ(Manager().CountFreeUx("Row"), 1);
}

TEST_F(Pools, OfTheInterfaceTakeOverWhatAForgottenManagerLeft) {
    SceneObject* row = Manager().UseUx("Row");
    Manager().ReturnUx(row);
    // The row outlives the manager that made it, and the next manager picks it up instead of
    // building another.
    CPoolerManager::DestroyInstance();
    EXPECT_EQ(Manager().UseUx("Row"), row);
}

TEST_F(Pools, AnswerNoneForWhatCannotBeBuilt) {
    // The three errors belong to the three calls below, in this order: a missing prefab, a missing
    // particle, and a prefab that exists but is no text.
    ExpectError("Prefabs/Ux/Nothing is not found");
    ExpectError("no particle 99");
    ExpectError("Row is not of the kind");
    EXPECT_FALSE(Manager().UseUx("Nothing"));
    EXPECT_FALSE(Manager().UseParticle(Vector3(), 99, 0, nullptr));
    EXPECT_FALSE(Manager().UseUx_Text(Vector3(), "Row", "1", {}, 30, "", ""));
}

TEST_F(Pools, ParticlesEndAfterTheirDurationUnlessTheyLoop) {
    const Handle once = Manager().UseParticle(Vector3(), Once, 0, nullptr);
    const Handle looping = Manager().UseParticle(Vector3(), Looping, 0, nullptr);
    // At the middle quality, Medium is shown and High stays off.
    EXPECT_TRUE(once->FindChild("Medium")->IsActive());
    EXPECT_FALSE(once->FindChild("High")->IsActive());
    Pass(0.45f);
    EXPECT_TRUE(once);
    Pass(2);
    EXPECT_FALSE(once);

    // A looping particle does not end by itself. Returning it only stops it from emitting; what is
    // already in the air gets the usual duration, so it is still there at 0.45 seconds and gone at
    // 0.55.
    Manager().ReturnParticle(looping);
    Pass(0.45f);
    ASSERT_TRUE(looping);
    EXPECT_FALSE(looping->Get<engine::ParticleSystem>()->emits);
    Pass(0.1f);
    EXPECT_FALSE(looping);
}

TEST_F(Pools, ParticlesFollowTheirEntityAtItsScaleAndComeBackAsNew) {
    SceneObject* model = At({10, 0, 0});
    // This is the point that dummy 3 of the particle table stands for, so the aura floats 100
    // above wherever the model goes.
    At({0, 100, 0}, model, "Dummy_AboveParticle");
    model->Add<CDummyMapping>();
    CEntity giant(VORN::EEntityType::Character, "c1", model, true, false);
    giant.ParticleScaleRatio = 2;

    SceneObject* aura = Manager().UseParticle(&giant, Looping, 0, &giant);
    const auto* system = aura->Get<engine::ParticleSystem>();
    // The prefab's start size of 10 times the entity's ratio of 2.
    EXPECT_EQ(system->startSize, 20);
    model->SetPosition({50, 0, 0});
    Pass(StepSeconds);
    EXPECT_EQ(aura->Position(), (Vector3{50, 100, 0}));

    // The ratio changes while the particle is out. Undoing the scale with the new ratio would give
    // 20 / 3, so the expected 10 shows that the original size is restored.
    giant.ParticleScaleRatio = 3;
    Manager().ReturnParticle(aura);
    // ReturnParticle alone would leave it fading for its duration. ReturnParticleInstance puts it
    // back at once, so the next use gets the same object.
    Manager().ReturnParticleInstance(aura);
    ASSERT_EQ(Manager().UseParticle(Vector3{1, 2, 3}, Looping, 0, nullptr), aura);
    // One step gives a leftover bond to the old entity the chance to pull the particle away.
    Pass(StepSeconds);
    EXPECT_EQ(system->startSize, 10);
    EXPECT_EQ(aura->Position(), (Vector3{1, 2, 3}));
    EXPECT_FALSE(aura->Get<CPoolerObjectParticle>()->GetOwner());
}

TEST_F(Pools, AChainBeginsAtTheStopAndGoesOnAtTheEnd) {
    // Stopping the particle starts 2 at its place immediately. 1 has to wait until the stopped
    // particle has used up its 0.5 seconds, so it is out at 0.55.
    Manager().ReturnParticle(Manager().UseParticle(Vector3{7, 0, 0}, Chained, 0, nullptr));
    EXPECT_EQ(Manager().FindParticle("2")->Position(), (Vector3{7, 0, 0}));
    EXPECT_EQ(HandedOut("1"), 0u);
    Pass(0.55f);
    EXPECT_EQ(HandedOut("1"), 1u);
}

TEST_F(Pools, ASharedParticleStopsWithItsLastUserAndAllIsRecorded) {
    // The replay manager has to be ready before the first particle, since the test counts what was
    // recorded from then on.
    CReplayManager::Instance()->Init();
    CEntity shot(VORN::EEntityType::Projectile, "shot", At({}), true, false);
    // The projectile data makes this use count as a SpawnProjectile. The two uses after it add
    // just one SpawnParticles.
    Manager().UseParticle(&shot, Once, 0, &shot, false,
                          {.ProjectileTargetUDID = 5, .speed = 9, .projectileType = 1});
    Manager().UseParticle(&shot, Once, 0, &shot, true);
    SceneObject* aura = Manager().UseParticle(&shot, Looping, 0, &shot);
    auto* particle = aura->Get<CPoolerObjectParticle>();
    EXPECT_EQ(Manager().FindParticleByUDID(particle->UDID(), "2"), aura);

    // Two users share the aura. The first return only lowers the count, and the second one stops
    // the particle.
    particle->countParticle = 2;
    Manager().ReturnParticleByCount(aura);
    EXPECT_TRUE(particle->isAlive);
    Manager().ReturnParticleByCount(aura);
    EXPECT_FALSE(particle->isAlive);
    EXPECT_EQ(Recorded(EReplayCommandHeader::SpawnProjectile), 1);
    EXPECT_EQ(Recorded(EReplayCommandHeader::SpawnParticles), 1);
    EXPECT_EQ(Recorded(EReplayCommandHeader::UnSpawnParticles), 3);
}

TEST_F(Pools, AreFilledInBatches) {
    const CPoolerManager::PreloadItem particles[] = {{"1", 3}, {"1", 2}, {"2", 1}};
    // The arguments are the first item and the size of the batch. This answers false as soon as a
    // batch reaches the end, as the one from item 2 of 3 does.
    EXPECT_TRUE(Manager().PreloadParticles(particles, 0, 2));
    EXPECT_FALSE(Manager().Pooler("2"));
    EXPECT_FALSE(Manager().PreloadParticles(particles, 2, 2));
    // The two entries for "1" add up to 5. Repeating the first batch adds nothing, where plain
    // adding would end at 8.
    Manager().PreloadParticles(particles, 0, 1);
    EXPECT_EQ(Manager().Pooler("1")->PoolerFree().size(), 5u);
    EXPECT_EQ(HandedOut("1") + HandedOut("2"), 0u);

    const CPoolerManager::PreloadItem lines[] = {{"Fades", 2}};
    // Lines answer differently from particles: the batch that takes the last item still answers
    // true, and false comes only when the start lies beyond the list. A loop over them makes one
    // call more.
    EXPECT_TRUE(Manager().PreloadLineRenderers(lines, 0, 5));
    EXPECT_FALSE(Manager().PreloadLineRenderers(lines, 5, 5));
    EXPECT_EQ(Manager().Pooler("Fades")->PoolerFree().size(), 2u);
}

TEST_F(Pools, ALineThatLosesItsEndShrinksToItsStartAndLeavesNothingBehind) {
    SceneObject* end = At({100, 0, 0});
    const Handle line = Manager().UseLineRenderer(At({}), end, "Shrinks", 0);
    const std::vector<Vector3>& points = line->Get<engine::LineRenderer>()->points;
    // The line follows its end point, and so does the particle that its prefab puts there.
    end->SetPosition({200, 0, 0});
    Pass(StepSeconds);
    EXPECT_EQ(Manager().FindParticle("2")->Position(), (Vector3{200, 0, 0}));

    // Without its end the line draws back to its start at 400 a second: after 0.25 seconds the far
    // point has gone from 200 to 100. When it is used up, the particle at its end has to go back
    // as well.
    end->SetActive(false);
    Pass(0.25f);
    EXPECT_EQ(points.front(), Vector3());
    EXPECT_NEAR(points.back().x, 100, 0.01f);
    Pass(1);
    EXPECT_FALSE(line);
    EXPECT_EQ(HandedOut("2"), 0u);
}

TEST_F(Pools, ALineRunsThroughThePathThatItsOwnerChanges) {
    // The line shares this list and reads it as it goes, so points that are filled in after its
    // creation still count. The last point of the path gives way to the line's own end, which is
    // why 3, 0, 3 is missing below.
    const auto path = std::make_shared<std::vector<Vector3>>();
    const Handle line = Manager().UseLineRenderer(At({}), At({9, 0, 0}), path, "Fades", 0);
    *path = {{1, 0, 1}, {2, 0, 2}, {3, 0, 3}};
    Pass(StepSeconds);
    EXPECT_THAT(line->Get<engine::LineRenderer>()->points,
                ElementsAre(Vector3(), Vector3{1, 0, 1}, Vector3{2, 0, 2}, Vector3{9, 0, 0}));
}

TEST_F(Pools, ALineRepeatsItsTextureAlongItsLengthAndScrollsIt) {
    const Handle line = Manager().UseLineRenderer(At({}), Vector3{50, 0, 0}, "Fades", 0);
    const engine::Material& material = *line->Get<engine::LineRenderer>()->material;
    Pass(StepSeconds);
    // One step has already scrolled the texture, so only the difference is compared: -3 in half a
    // second. The length of 50 repeats the texture 5 times, once for every 10.
    const float before = material.TextureOffset("_MainTex").x;
    Pass(0.5f);
    EXPECT_EQ(material.TextureScale("_MainTex"), (engine::Vector2{5, 1}));
    EXPECT_NEAR(material.TextureOffset("_MainTex").x - before, -3, 0.01f);
}

TEST_F(Pools, AReusedLineKnowsNothingOfItsLastLifetimeAndFade) {
    // This one has a lifetime of 0.1 and is given back at 0.2, in the middle of its fade of 0.25.
    SceneObject* first = Manager().UseLineRenderer(At({}), Vector3{50, 0, 0}, "Fades", 0.1f);
    Pass(0.2f);
    Manager().ReturnLineRenderer(first);

    const Handle second = Manager().UseLineRenderer(At({}), Vector3{50, 0, 0}, "Fades", 0);
    ASSERT_EQ(second, first);
    // A lifetime of 0 leaves the prefab's countdown of 1 second in force. At 1.1 the line is
    // fading and at 1.35 it is gone. With the old 0.1 kept, it would have ended at 0.35.
    Pass(1.1f);
    ASSERT_TRUE(second);
    EXPECT_LT(second->Get<engine::LineRenderer>()->startColor.a, 1);
    Pass(0.25f);
    EXPECT_FALSE(second);
}

}  // namespace
