/*
 * Checks the functions that look up and rewrite the particle and projectile settings. The first
 * test reads the game's own files; the others ship small files through OwnContent, call the
 * editing functions and compare the text that is then on disk, so key order, quoting and spacing
 * all count.
 */
#include "battle/skills/ProjectileInfo.h"
#include "presentation/effects/ZParticleUtility.Authoring.h"
#include "support/OwnContent.h"

#include <boost/json.hpp>

namespace {

using namespace ZParticleUtility;

const std::string ProjectileFile = "Configs/Particles/ProjectileBuilderConfig.txt";

std::string Projectiles() {
    // A file that cannot be read gives an empty text, which fails the comparison instead of
    // throwing.
    return engine::ReadFile(engine::GameFolders().content / ProjectileFile).value_or("");
}

TEST(Authoring, ReadsTheShippedFiles) {
    EXPECT_EQ(GetParticleByPrefab("RingChosen").value().ID, 2);
    EXPECT_GE(GetProfileParticleById(2).value().size(), 2u);
    EXPECT_FALSE(GetParticleByPrefab("Nothing") || GetProfileParticleById(-1));
    EXPECT_EQ(GetProjectileConfigEditor().at(0).name, GetEntityProjectileEditor().at(0).name);
    EXPECT_EQ(GetCurrentProjectile("h3", "Normal", "Name"), "Pellowin");
    EXPECT_EQ(GetCurrentProjectile("h3", "Normal", "Colour"), "");
}

TEST(Authoring, RewritesProjectiles) {
    const OwnContent content;
    content.Ship(ProjectileFile, R"({"projectile": [{"ID": 7, "Speed": 1.5}, {"ID": "3"}, {"ID": 3}]})");
    content.Ship("Configs/Particles/EntityProjectileConfig.txt", R"({"EntityProjectile": [{"ID": "h1"}]})");
    EditProjectile(7, "Line", "2", "1-0", {{"SoundFX", "whirr"}});
    AddParticleToProjectile("3", "2-0");
    AddNewProjectile("dart", "Line", "9", "3-0");
    AddNewTrajectoryProjectile("lob", "AnimationPath", "4-0", {{"Height", 140}});
    // An edit replaces a value where it stands and puts new keys at the end. The id "3" finds both
    // the text and the number 3. New entries take the highest id plus one, here 8 and 9, and the
    // height 140 is written as text.
    EXPECT_EQ(
        Projectiles(),
        R"({"projectile":[{"ID":7,"Speed":"2","Type":"Line","Particle":"1-0","SoundFX":"whirr"},)"
        R"({"ID":"3","Particle":"2-0"},{"ID":3,"Particle":"2-0"},)"
        R"({"ID":8,"Name":"dart","Type":"Line","Speed":"9","Particle":"3-0"},)"
        R"({"ID":9,"Name":"lob","Type":"AnimationPath","Speed":"0","Particle":"4-0","Height":"140"}]})");
    AddProjectileToSkill("h1", "Ultimate", "9");
    EXPECT_EQ(GetCurrentProjectile("h1", "Ultimate", "Height"), "140");
}

TEST(Authoring, AFaultLeavesTheFileAsItWas) {
    const OwnContent content;
    EXPECT_THROW(ReadConfigEditor(), engine::ParseError);
    // In the second text the wanted entry comes before the bad id, so the whole list has to be
    // checked before anything is written.
    for (const char* text :
         {"{", R"({"projectile": [{"ID": 1}, {"ID": "x"}]})", R"({"projectile": [ 5 ]})"}) {
        content.Ship(ProjectileFile, text);
        EXPECT_THROW(AddParticleToProjectile("1", "2-0"), engine::ParseError) << text;
        EXPECT_EQ(Projectiles(), text);
    }
    content.Ship(ProjectileFile, R"({"projectile": []})");
    // Speed is a key the function writes itself, so it is refused as an extra. The highest id
    // stays 0, which shows that nothing was added.
    EXPECT_THROW(AddNewTrajectoryProjectile("lob", "", "", {{"Speed", 1}}), engine::ParseError);
    EXPECT_EQ(GetMaxIdProjectile(), 0);
}

}  // namespace
