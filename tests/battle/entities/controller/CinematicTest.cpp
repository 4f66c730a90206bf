#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "engine/Frame.h"
#include "engine/SceneObject.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "match/CGameplayConfig.h"
#include "support/Skirmish.h"
#include "tables/CDataManager.h"

namespace {

using State = CSpecialCharEffectCompoment::EffectState;
using engine::Frame;

TEST(Cinematic, GreysTheFieldSlowsTimeAndPutsEverythingBack) {
    Skirmish fight({{"h2"}, {"h3"}}, {{"c1"}});
    CGameplayConfig& config = *CDataManager::Instance()->GameplayConfig();
    config.SpecialEffectFadeInDuration = config.SpecialEffectFadeOutDuration = 1;
    config.SpecialEffectFadingDuration = 2;
    config.SpecialEffectSlowMotionValue = 0.2f;
    CSpecialCharEffectCompoment cinematic;
    const auto& grading = *engine::Camera::Main()->Owner()->Get<engine::ColorGrading>();
    const auto layerOf = [&](const char* name) { return fight[name].SceneObject()->Layer(); };
    EXPECT_FALSE(grading.IsGray());

    cinematic.SetupScene(&fight["h2"]);
    cinematic.UpdateData(1);
    EXPECT_TRUE(grading.IsGray());
    EXPECT_EQ(layerOf("h2"), BattleLayers::SpecialCharacter);
    EXPECT_EQ(layerOf("h3"), BattleLayers::Character);
    cinematic.UpdateData(1);
    EXPECT_FLOAT_EQ(Frame::TimeScale(), 0.6f);
    cinematic.UpdateData(1);
    EXPECT_FLOAT_EQ(Frame::TimeScale(), 0.2f);

    // Another ultimate during the fade back takes it up where it is.
    cinematic.UpdateData(0.25f);
    cinematic.SetupScene(&fight["h3"]);
    cinematic.UpdateData(0.25f);
    EXPECT_EQ(cinematic.State(), State::FADING_IN);
    EXPECT_EQ(layerOf("h3"), BattleLayers::SpecialCharacter);

    cinematic.UpdateData(2);
    cinematic.UpdateData(1);
    EXPECT_EQ(cinematic.State(), State::IDLE);
    EXPECT_FALSE(grading.IsGray());
    EXPECT_EQ(Frame::TimeScale(), 1);
    for (const char* name : {"h2", "h3"}) EXPECT_EQ(layerOf(name), BattleLayers::Character);
}

}  // namespace
