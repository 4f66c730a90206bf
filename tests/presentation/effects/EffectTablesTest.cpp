/*
 * Feeds particle, projectile, floating-text and beam tables to their readers and checks which rows
 * survive and what values come out. Most tests ship a small config through an OwnContent that
 * stays in scope while they look things up by ID. The last test ships nothing: it walks the game's
 * own tables and asks the pool manager to build what they name.
 */
#include "battle/skills/ProjectileInfo.h"
#include "engine/Json.h"
#include "engine/templates/Template.h"
#include "presentation/PresentationFixture.h"
#include "presentation/effects/CLineRendererUtility.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/pools/ZTextAP.h"
#include "support/OwnContent.h"

namespace {

using namespace ZParticleUtility;
using EffectTables = PresentationFixture;

// The damaged rows below are made by replacing pieces of this text, so the spelling and spacing of
// those pieces matter: a piece that is no longer found would leave its row good.
constexpr std::string_view GoodParticle =
    R"json({"id": "12", "prefab": "Fx/Fire/Ember.prefab", "name": "ember",
    "duration": 1.5, "profile": [
    {"id_profile": 0, "name": "low", "dummy": 4, "isfollow": true, "isrotate": false, "loop": false,
     "offsetposition": "(1.5, 0, -2)", "offsetrotation": "0,0,0", "nextparticle": "5-0-0"},
    {"id_profile": 7, "name": "high", "dummy": 3, "isfollow": false, "isrotate": false, "loop": true,
     "offsetposition": "0,0,0", "offsetrotation": "0,0,0", "nextparticle": "12-1-2,13-2-1"}]})json";

TEST_F(EffectTables, GiveAParticleOneProfileAndTheChainOfItsLast) {
    const OwnContent content;
    content.Ship("Configs/Particles/NewParticlesConfig.txt", engine::Format("[{0}]", GoodParticle));
    // Only the profile asked for stays in ListProfile, but the chain is that of the last profile.
    // Profile 0 names 5-0-0 itself, yet the result holds 12-1-2 and 13-2-1. The third number turns
    // into a flag: 2 gives false, 1 gives true.
    const ParticleInfo ember = GetParticleByID(12, 0);
    ASSERT_EQ(ember.ListProfile.size(), 1u);
    EXPECT_EQ(ember.ListProfile[0].OffSetPosition, (engine::Vector3{1.5f, 0, -2}));
    EXPECT_THAT(ember.ListNextParticle,
                testing::ElementsAre(testing::FieldsAre(12, 1, false), testing::FieldsAre(13, 2, true)));
    // The folder and the extension are dropped from Fx/Fire/Ember.prefab. An unknown profile then
    // gives a particle without profiles, and an unknown particle gives one with ID 0.
    EXPECT_EQ(GetPrefabNameByID(12), "Ember");
    EXPECT_TRUE(GetParticleByID(12, 1).ListProfile.empty());
    EXPECT_EQ(GetParticleByID(13, 0).ID, 0);

    EXPECT_EQ(GetParticleNameByID(12), "ember");
    EXPECT_EQ(GetProfileNameByID(12, 7), "high");
    // Reading the whole table keeps both profiles, hence the highest ID 7, and leaves the chain of
    // the particle itself empty. Only the lookup by ID fills that in.
    const ParticleInfo edited = ReadAndParseParticleConfig()->front();
    EXPECT_EQ(FindMaxID(edited.ListProfile), 7);
    EXPECT_TRUE(edited.ListNextParticle.empty());
}

TEST_F(EffectTables, LoseOnlyTheirBadRows) {
    // One fault for each row: a flag written as text, a vector of two numbers, an empty link after
    // the comma of a chain, and a missing duration.
    const std::pair<const char*, const char*> damages[] = {{R"("isfollow": true)", R"("isfollow": "true")"},
                                                           {"(1.5, 0, -2)", "1,2"},
                                                           {"13-2-1", ""},
                                                           {"duration", "time"}};
    std::string rows;
    // All five rows share ID 12 and the good one comes last, so the lookup at the end finds it
    // only if the four before it were dropped. Rows are counted from 1 in the errors.
    for (const auto& [good, bad] : damages) rows += engine::Replace(GoodParticle, good, bad) + ",";
    const OwnContent content;
    content.Ship("Configs/Particles/NewParticlesConfig.txt", engine::Format("[{0}{1}]", rows, GoodParticle));
    for (const char* row : {"row 1", "row 2", "row 3", "row 4"}) ExpectError(row);
    EXPECT_EQ(GetParticleByID(12, 7).ListNextParticle.size(), 2u);
}

TEST_F(EffectTables, ReadATrajectoryOnlyForProjectilesThatHaveOne) {
    const OwnContent content;
    // Row 1 has an empty Type, so its trajectory and height 9 are read as Zero and 0. Two rows
    // share ID 2 and the first one wins, with its height 9 and its Extra. Type names are
    // case-sensitive: "follow" costs row 4 its place, and ID 3 is then not found.
    content.Ship("Configs/Particles/ProjectileBuilderConfig.txt", R"({"projectile": [
        {"ID": 1, "Speed": 5, "Type": "", "Trajectory": "Throw", "Height": 9},
        {"ID": 2, "Speed": 0, "Type": 1, "Trajectory": "Throw", "Height": 9, "Extra": {"DurationFlex": "2_10"}},
        {"ID": 2, "Speed": 7, "Type": "Follow"},
        {"ID": 3, "Speed": 7, "Type": "follow"}]})");
    ExpectError("row 4");
    EXPECT_EQ(GetInfoProjectile(1)->tranjectoryType, ZAnimationPath::ETrajectoryType::Zero);
    EXPECT_EQ(GetInfoProjectile(1)->trajectoryHeight, 0);
    EXPECT_EQ(GetInfoProjectile(2)->trajectoryHeight, 9);
    EXPECT_EQ(GetInfoProjectile(2)->extra.at("DurationFlex"), "2_10");
    EXPECT_FALSE(GetInfoProjectile(3));
}

TEST_F(EffectTables, ReadAStyleOfFloatingText) {
    ZTextAP style;
    // LoadJSON answers true when something was wrong, here a colour of three parts instead of
    // four. Parts are divided by 255, so 51 becomes an alpha of 0.2.
    EXPECT_FALSE(style.LoadJSON(*engine::ParseShared(R"({"Color": "255|0|0|51", "DataFields": "HP|Fury"})")));
    EXPECT_EQ(style.Color, (engine::Color{1, 0, 0, 0.2f}));
    EXPECT_THAT(style.DataFields, testing::ElementsAre("HP", "Fury"));
    EXPECT_TRUE(style.LoadJSON(*engine::ParseShared(R"({"Color": "255|0|0"})")));
}

TEST_F(EffectTables, OfTheGameNameOnlyWhatCanBeShown) {
    const std::vector<ParticleInfo> particles = ReadAndParseParticleConfig().value();
    for (const ParticleInfo& particle : particles) {
        EXPECT_TRUE(Manager().UseParticle(engine::Vector3(), engine::ToText(particle.ID), 0, nullptr));
    }
    const std::string_view folder = "Configs/Characters/";
    for (const std::string& path : engine::AssetStore::BuiltIn().Paths()) {
        if (!path.starts_with(folder)) continue;
        // The ID is what stands between the folder and the first dot. For
        // Configs/Characters/h2.json the dot is at 21 and the folder takes 19 characters, which
        // leaves the two of "h2".
        const std::string id = path.substr(folder.size(), path.find('.') - folder.size());
        SCOPED_TRACE(id);
        // A character without a beam gives null and is passed over; only a beam that is named must
        // also load.
        if (const EntityLineRenderer* beam = CLineRendererUtility::GetEntityLineRenderer(id)) {
            EXPECT_TRUE(Manager().LoadLineRenderer(beam->normal, 0));
        }
    }
}

}  // namespace
