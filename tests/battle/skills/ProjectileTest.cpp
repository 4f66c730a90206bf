/*
 * Fires projectiles, directly or out of a skill, and checks where they end, how long they take and
 * whom they hurt. Shoot() goes straight to the pool and deals 10, Cast() runs a skill graph that
 * deals 25, so the health lost tells which of them has struck. Arrival, damage and the end of the
 * skill fall in different steps, which is why the tests step the fight before they look. Shots and
 * casts are both pooled, and several tests check that a reused one brings nothing along.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/CProjectileController.h"
#include "battle/skills/ProjectileInfo.h"
#include "battle/skills/TestSkills.h"
#include "battle/skills/actions/SkillArea.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerProjectile.h"
#include "support/TestLog.h"

#include <gtest/gtest.h>

namespace {

using VORN::EHitType;
using VORN::EProjectileState;
using ZAnimationPath::ETrajectoryType;

// A shipped projectile that flies so; without a trajectory, one that follows.
const ProjectileInfo& Flying(std::optional<ETrajectoryType> trajectory) {
    // Takes the first match by id, and the ids may have gaps.
    for (int id = 1; id < 1000; ++id) {
        const ProjectileInfo* info = ZParticleUtility::GetInfoProjectile(id);
        if (!info) continue;
        const bool follows = info->type == VORN::EProjectileFlyType::Follow;
        // The type is asked first, since a projectile that follows has a trajectory field as well,
        // which must not make it match.
        if (trajectory ? !follows && info->tranjectoryType == trajectory : follows) return *info;
    }
    throw std::runtime_error("No projectile flies so");
}

int ShotsUnderWay() {
    return static_cast<int>(CPoolerProjectile::Instance()->Pooler().UsingCollection().size());
}

class Projectile : public testing::Test {
protected:
    CProjectile& Shoot(int id, EHitType type = EHitType::Normal) {
        return *CPoolerProjectile::Instance()->SpawnProjectile(
            static_cast<uint16_t>(id), fight["mage"].UDID(), fight["foe"].UDID(),
            {{VORN::EElemental::Physical, 10}}, type, EDummyType::ProjectileOutput);
    }
    // The extra figures are joined to the JSON text as they are, so they must begin with a comma.
    void Cast(std::string_view graph, const ProjectileInfo& projectile, std::string figures = "") {
        DefineSkill(graph, R"("hit": 25, "idprojectile": )" + std::to_string(projectile.id) + figures);
        fight.Cast("mage", TestSkill, "foe");
    }

    // "friend", "foe" and "behind" stand on one line from the mage, and "aside" is level with the
    // foe but 150 off that line.
    Skirmish fight{{Post("mage", {0, 0, 0}), Post("friend", {100, 0, 0})},
                   {Post("foe", {300, 0, 0}), Post("behind", {450, 0, 0}), Post("aside", {300, 0, 150})}};
};

TEST_F(Projectile, OnEveryPathItArrivesInItsTime) {
    std::vector<std::optional<ETrajectoryType>> paths{std::nullopt};
    for (const engine::EnumEntry& entry : engine::EnumEntries<ETrajectoryType>())
        paths.push_back(static_cast<ETrajectoryType>(entry.value));
    for (const auto path : paths) {
        SCOPED_TRACE(path ? engine::EnumName(*path) : "Follow");
        const ProjectileInfo& info = Flying(path);
        // The same foe is shot on each path, so losses and steps are measured from here.
        const int lostBefore = fight.HealthLost("foe"), start = fight.StepsTaken();
        const CProjectile& shot = Shoot(info.id);
        fight.Step();
        EXPECT_EQ(shot.GetProjectileLifeCircle(), EProjectileState::Flying);
        // A path brings its own duration; a shot that follows needs the 300 units to the foe
        // divided by its speed.
        const float seconds =
            path ? shot.GetPathAnimationDuration() : 300.0f / static_cast<float>(info.speed);

        fight.PassUntil([] { return ShotsUnderWay() == 0; });
        // One step to start, one to notice the arrival, one to end.
        EXPECT_NEAR(fight.StepsTaken() - start, 3 + seconds / Skirmish::StepSeconds + 0.5f, 0.51f);
        if (path != ETrajectoryType::Zero) {
            EXPECT_NEAR(shot.GetPosition().x, 300, 1);
        }
        // The damage reaches the health one step after the shot has gone.
        fight.Step();
        EXPECT_EQ(fight.HealthLost("foe") - lostBefore, 10);
        EXPECT_FALSE(shot.IsInAnimationPathMode() || shot.Controller()->IsActive());
    }
}

TEST_F(Projectile, ItsTargetCannotRunAwayButMayDie) {
    Shoot(Flying(std::nullopt).id);
    fight.Step(2);
    // Moved during the flight: a shot that aimed at the old place would miss.
    fight.Place("foe", {300, 0, -150});
    fight.Pass(3s);
    EXPECT_EQ(fight.HealthLost("foe"), 10);

    fight.Place("foe", {300, 0, 0});
    // "behind" stands 150 from the foe, so at 140 the splash reaches only its body and not its
    // middle.
    fight["mage"].GetCharacterData()->SetAoeRange(140);
    Shoot(Flying(std::nullopt).id);
    Shoot(Flying(ETrajectoryType::Throw).id, EHitType::AoeNormal);
    fight.Step(2);
    // Dies while both shots are in the air. They must still finish, and the single hit counted
    // below is the one from before.
    fight["foe"].SetHealth(0);
    fight.Pass(3s);
    EXPECT_EQ(ShotsUnderWay(), 0);
    EXPECT_EQ(fight["foe"].CountHit(), 1);
    EXPECT_EQ(fight.HealthLost("behind"), 10) << "the splash comes all the same";
}

TEST_F(Projectile, ASkillActsWhenItsShotArrives) {
    Cast("shot", Flying(std::nullopt));
    fight.Step(8);
    EXPECT_EQ(ShotsUnderWay(), 1);
    fight.PassUntil([] { return ShotsUnderWay() == 0; });
    // The shot itself does no damage here. Its arrival wakes the skill, which needs a few more
    // steps to strike and end.
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    fight.Step(8);
    EXPECT_EQ(fight.HealthLost("foe"), 25);
    EXPECT_EQ(CastsUnderWay(), 0);
}

TEST_F(Projectile, AStraightShotHitsTheEnemiesItPassesAndNoneWhereTheLastOneEnded) {
    // Every pooled shot and cast has been at "aside" before.
    DefineSkill("shot", R"("idprojectile": )" + std::to_string(Flying(std::nullopt).id));
    // No "hit" is defined for these, so they cost "aside" nothing and the sum of 0 at the end can
    // include them.
    for (int i = 0; i < 10; ++i) fight.Cast("mage", TestSkill, "aside");
    fight.Pass(3s);

    Cast("pierce", Flying(ETrajectoryType::Linear));
    fight.Pass(5s);
    // The shot flies on through the foe to the one behind him. The friend at 100 is on the line
    // too, but is no enemy.
    EXPECT_EQ(fight.HealthLost("foe"), 25);
    EXPECT_EQ(fight.HealthLost("behind"), 25);
    EXPECT_EQ(fight.HealthLost("aside") + fight.HealthLost("friend"), 0);
    EXPECT_EQ(CastsUnderWay() + ShotsUnderWay(), 0);
}

TEST_F(Projectile, ASweepCrossesTheFightingZone) {
    auto& corners = fight["mage"].CharController()->RadaComponent()->BoundaryList;
    // Two opposite corners span the zone.
    corners = {engine::SceneObject::Create("Lower"), engine::SceneObject::Create("Upper")};
    corners[0]->SetPosition({-500, 0, -200});
    corners[1]->SetPosition({500, 0, 200});
    // The sweep runs along z = 150, through "aside" and past the foe at z = 0.
    Cast("pierce", Flying(ETrajectoryType::Linear), R"(, "sweeps": 1, "sweeps.PosZ": 150)");
    fight.Pass(5s);
    EXPECT_EQ(fight.HealthLost("aside"), 25);
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    EXPECT_EQ(CastsUnderWay(), 0);
}

TEST_F(Projectile, EachWayOfShootingHasItsOwnAim) {
    CCharacter& mage = fight["mage"];
    // Turned around, the mage faces away from the z axis, so a shot by his own direction ends at
    // -1000. The hand is read only after the turn, since it turns with him.
    mage.SetRotation(engine::Quaternion::FromEuler({0, 180, 0}));
    const engine::Vector3 hand = CGameUtility::GetDummyPosition(&mage, EDummyType::ProjectileOutput);
    const struct {
        std::string action, fields;
        engine::Vector3 end;
    } cases[] = {
        {"FuncSpawnProjectileWithStraightNonTarget", R"("Caster": "{mc}", "dummytype": 2)",
         hand + engine::Vector3{0, 0, -1000}},
        {"FuncSpawnProjectileDropDown", R"("attacker": "{targetudid}")", {299, 0, 0}},
        {"FuncSpawnSubProjectileHorizontal", R"("distance": 100)",
         fight["foe"].GetPosition() + OnGrid({0, 0, -100}).value()},
    };
    for (const auto& [action, fields, end] : cases) {
        SCOPED_TRACE(action);
        Cast(DefineOneAction(action, fields + R"(, "idprojectile": "{idprojectile}")"),
             Flying(ETrajectoryType::Linear));
        // Late enough for the shot to have left and early enough for it to be still on its way.
        fight.Step(6);
        ASSERT_EQ(ShotsUnderWay(), 1);
        const CProjectile& shot = *CPoolerProjectile::Instance()->Pooler().UsingCollection().back();
        EXPECT_LT(engine::Distance(shot.GetPathAnimationEnd(), end), 0.1f);
        // The next case counts one shot only, so this one must be gone completely.
        EXPECT_TRUE(fight.PassUntil([] { return CastsUnderWay() + ShotsUnderWay() == 0; }));
    }
    EXPECT_EQ(fight.HealthLost("foe"), 0);
}

TEST_F(Projectile, ItIsCriticalAsOftenAsABlow) {
    constexpr int Shots = 200;
    fight["mage"].SetPropertyValue(VORN::EEntityDataFields::Chance_Critical, 0.5f);
    int criticals = 0;
    for (int i = 0; i < Shots; ++i) {
        // Refilled before each shot, so that the loss below is that of this shot alone; more than
        // 10 means a critical one.
        fight["foe"].SetHealth(1000);
        Shoot(Flying(std::nullopt).id);
        fight.PassUntil([this] { return fight.HealthLost("foe") > 0; });
        criticals += fight.HealthLost("foe") > 10;
    }
    // Two draws at 0.5 both fail in a quarter of the cases, which leaves 150 of 200. The tolerance
    // of 25 is about four standard deviations, so chance alone hardly breaks it.
    EXPECT_NEAR(criticals, Shots * 3 / 4, Shots / 8) << "what fails is drawn once more";
}

TEST_F(Projectile, ASkillTakesBackOnlyItsOwnShot) {
    // The skill is not attached to its shot and takes it back after "wait" seconds.
    const std::string graph = DefineGraph(R"json("OnActivate": {"> FuncSpawnProjectile": "True"},
        "FuncSpawnProjectile": {"idprojectile": "{idprojectile}", "AttachSkillToProjectile": 0, "> FuncSetWaitTime": "True"},
        "FuncSetWaitTime": {"time": "{wait}", "> FuncUnspawnProjectile": "WaitTimeDone()"},
        "FuncUnspawnProjectile": {"> FuncDestroy": "True"}, "FuncDestroy": {})json");
    const ProjectileInfo& arrow = Flying(std::nullopt);
    Cast(graph, arrow, R"(, "wait": 0)");
    fight.Step(5);
    EXPECT_EQ(ShotsUnderWay(), 1);
    // With no wait the shot is recalled long before it could arrive.
    fight.Step(2);
    EXPECT_EQ(ShotsUnderWay(), 0);

    Cast(graph, arrow, R"(, "wait": 3)");
    fight.Pass(3s);
    // By now the skill's own shot has arrived and gone back to the pool, where the ten new ones
    // can pick it up. The recall that follows must not take any of them.
    for (int i = 0; i < 10; ++i) Shoot(arrow.id);
    fight.Step(9);
    EXPECT_EQ(CastsUnderWay(), 0);
    EXPECT_EQ(ShotsUnderWay(), 10);
}

TEST_F(Projectile, OneOfNoKnownKindStrandsNoCast) {
    ExpectError("Projectile ID not found 999");
    // Only the id is filled in, as nothing else of it is used. The shot never starts, yet the
    // skill that would wait for it must end.
    Cast("shot", {.id = 999});
    fight.Pass(0.5s);
    EXPECT_EQ(CastsUnderWay() + ShotsUnderWay(), 0);
}

}  // namespace
