// What skills, projectiles and buffs let be seen and heard.
#include "battle/buffs/StillFight.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/TestSkills.h"
#include "data/CUserCache.h"
#include "engine/device/Device.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "engine/world/Skin.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

// Where the bell is ringing, from west to east.
std::vector<float> Bells() {
    // Gathers the x of each source that is playing the bell, anywhere in the scene. Two bells in
    // one place give two entries, so a sound played twice shows.
    std::vector<float> places;
    for (const engine::SceneObject* root : engine::Scene::Roots()) {
        for (const engine::AudioSource* source : root->GetAllBelow<engine::AudioSource>()) {
            // IsPlaying is asked first, so the clip is read only from a source that plays.
            if (source->IsPlaying() && source->clip->Name() == "sfx_bell")
                places.push_back(source->Owner()->Position().x);
        }
    }
    // Sources are found in the order of the scene, so they are sorted to compare with a plain
    // list.
    std::ranges::sort(places);
    return places;
}

class SightsAndSounds : public testing::Test {
protected:
    // The clip has to be loaded before any skill asks for it.
    SightsAndSounds() { Audio().LoadSFXClip(CDataManager::SFX_CHARACTER_BASE_PATH, "sfx_bell"); }
    static CAudioManager& Audio() { return *CAudioManager::Instance(); }

    // The hero's, at the brute.
    void Act(std::string_view action, const std::string& fields) {
        // The fixed part ends in a comma, so fields must hold at least one field and must not
        // start with a comma. Each call defines TestSkill anew.
        DefineSkill(DefineOneAction(action, R"("Caster": "{mc}", "Target": "{targetudid}", )" + fields));
        fight.Cast("hero", TestSkill, "brute");
        fight.Step(6);
    }

    StillFight fight;
};

TEST_F(SightsAndSounds, ASoundComesFromWhereItsActionTakesEffect) {
    // Ends in a comma as well, for the sound that each case adds.
    const std::string hit = R"("UseDamageMode": 0, "Percent": 0, "Damage": 1, "Range": 150, "ScanMode": 1, )";
    // The range takes in two enemies, so SoundHit rings at both, 200 and 300, while SoundAOE rings
    // once, at the target. An empty list means that no bell is expected.
    const struct {
        std::string action, fields;
        std::vector<float> bells;
    } cases[] = {
        {"FuncPlaySoundFX", R"("soundfxname": "sfx_bell")", {200}},
        {"FuncApplyDamageAOE", hit + R"("SoundHit": "sfx_bell")", {200, 300}},
        {"FuncApplyDamageAOE", hit + R"("SoundAOE": "sfx_bell")", {200}},
        {"FuncApplyDamageArcAOE", hit + R"("Angle": 10, "SoundAOE": "sfx_bell")", {200}},
        {"FuncApplyBuffAOE", hit + R"("BuffID": 30, "SoundAOE": "sfx_bell")", {200}},
        {"FuncApplyBuffAOEWithArc", hit + R"("BuffID": 30, "Angle": 10, "SoundAOE": "sfx_bell")", {}},
        {"FuncApplyHeal", R"("HealMode": 0, "Percent": 0, "HealValue": 1, "SoundHeal": "sfx_bell")", {200}},
    };
    for (const auto& [action, fields, bells] : cases) {
        // Bells of the case before may still ring and would be counted again.
        Audio().StopAllSFX3D();
        Act(action, fields);
        EXPECT_EQ(Bells(), bells) << action << " " << fields;
    }
}

TEST_F(SightsAndSounds, ACircleShowsAtItsCentreAndOtherShapesOnTheirTarget) {
    const std::string area =
        R"("UseDamageMode": 0, "Percent": 0, "Damage": 1, "Range": 1, "ScanMode": 1, "ParticleAOE": "7,130-0")";
    Act("FuncApplyDamageAOE", area);
    EXPECT_EQ(StillFight::Particles(), 1);
    // One particle is in the scene, but not on him. This has to come before the second cast, which
    // puts the same one on him.
    EXPECT_FALSE(fight.brute.IsParticleExists(130, 0));
    Act("FuncApplyDamageAOEWithStraight", area);
    EXPECT_TRUE(fight.brute.IsParticleExists(130, 0)) << "though the band does not reach him";
}

TEST_F(SightsAndSounds, ASkillPosesItsCasterHidesItsTargetAndShakesTheDevice) {
    // 1 hides the target and 2 shows it again, so hiding has to be tried first.
    Act("FuncHideMeshRender", R"("IsHideMeshRender": 1)");
    const engine::Skin& skin = *engine::Skin::Of(*fight.brute.SceneObject());
    EXPECT_FALSE(skin.IsEnabled());
    Act("FuncHideMeshRender", R"("IsHideMeshRender": 2)");
    EXPECT_TRUE(skin.IsEnabled());

    // Vibration is a setting of the user, so it is switched on before anything shakes.
    CUserCache::SetVibrate(1);
    Act("FuncShakeEffect", R"("ShakeIntensity": 2)");
    Act("FuncApplyDamage", R"("UseDamageMode": 0, "Percent": 0, "Damage": 1, "ShakeIntensity": 2)");
    // One from the action made for shaking, and one from the ShakeIntensity of a damage action.
    EXPECT_EQ(engine::DeviceRecorder::Instance()->vibrations, 2);

    // Defined without Act, as this action is given neither a caster nor a target.
    DefineSkill(DefineOneAction("FuncSetAnimState", R"("animstate": 5)"));
    fight.Cast("hero", TestSkill, "brute");
    fight.Step(4);
    EXPECT_EQ(fight.hero.CharController()->GetAnimState(), VORN::EAnimState::Swirl);
}

TEST_F(SightsAndSounds, ACirclesSoundAndParticleEndWithItsBuff) {
    fight.Give(BuffType::ModifyDataStatPercentTriggerAOE, {{"Caster", "ally"},
                                                           {"DataField", "36"},
                                                           {"ModifyPercent", "10"},
                                                           {"Range", "50"},
                                                           {"ScanMode", "3"},
                                                           {"SoundStart", "sfx_bell"},
                                                           {"ParticleAOE", StillFight::Glow}});
    EXPECT_EQ(Bells(), std::vector{-100.0f});
    EXPECT_EQ(StillFight::Particles(), 1);
    fight.RemoveBuffs();
    EXPECT_TRUE(Bells().empty());
    // The bell stops as soon as the buff is removed, but the particle is given three seconds to
    // fade.
    fight.Pass(3s);
    EXPECT_EQ(StillFight::Particles(), 0);
}

TEST_F(SightsAndSounds, AnIconStaysOnTheBarUntilTheLastOfItsBuffsEnds) {
    // The lambda below follows this pointer, so the test stops here without it.
    ASSERT_TRUE(fight.hero.FilledChase);
    const auto shows = [this](const char* icon) {
        return fight.hero.FilledChase->Owner()->FindDescendant(icon)->IsActive();
    };
    fight.Give(BuffType::DeBuff_Stun, {{"BuffTime", "1"}});
    fight.Give(BuffType::DeBuff_Stun, {{"BuffTime", "2"}});
    EXPECT_TRUE(shows("Icon_0"));
    EXPECT_FALSE(shows("Icon_1"));
    // The stun of one second is over and that of two still runs. Both share Icon_0, so the first
    // to end must not take it away.
    fight.Pass(1.5s);
    EXPECT_TRUE(shows("Icon_0"));
    fight.Pass(1s);
    EXPECT_FALSE(shows("Icon_0"));
}

}  // namespace
