/*
 * Drives the queue that holds a character's waiting casts and the texts that float above the
 * battle. The first test fills the queue of a character in a running fight and empties it by hand;
 * the second uses a queue of its own and calls its LateUpdate directly.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/TestSkills.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "support/Sight.h"

#include <gtest/gtest.h>

namespace {

using VORN::EAutoCastType;

TEST(AutoCast, SwingsWaitInLineAndTheNextShowsItsCue) {
    Skirmish fight({Post("hero", {})}, {Post("foe", {200, 0, 0})});
    CAutoCastCompoment& queue = *fight["hero"].AutoCastComponent();
    queue.AddAutoCastItem(EAutoCastType::Skill, 11, "");
    // Goes in front of 11, although it is added later. The cue looked up below is the "130" of its
    // text.
    queue.AddTopAutoCastItem(EAutoCastType::Skill, 12, "130-0,7");
    fight.Step(5);
    const engine::Ref<engine::SceneObject> cue = CPoolerManager::Instance()->FindParticle("130");
    EXPECT_TRUE(cue);

    // Taking an item also removes it, so these calls must stay in this order; an empty queue
    // answers with None.
    EXPECT_EQ(queue.GetAutoCastItem().AnimState, 12);
    EXPECT_EQ(queue.GetAutoCastItem().AnimState, 11);
    EXPECT_EQ(queue.GetAutoCastItem().AutoCastType, EAutoCastType::None);
    fight.Pass(3s);
    // The reference turns false by itself once the cue is gone.
    EXPECT_FALSE(cue);
}

TEST(AutoCast, TextsFloatUpASecondApart) {
    Skirmish fight({Post("hero", {})}, {Post("foe", {200, 0, 0})});
    const auto textsShown = [] { return std::ssize(Sight::AllShown<CPoolerObjectUx_Text>()); };
    CAutoCastCompoment queue;
    for (const char* text : {"one", "two"})
        queue.AddStatusText(engine::Vector3(), "Text", text, {}, 30, "Text_Default", "");
    // The first text appears at once and holds back the second for 40 updates, a second's worth;
    // the 41st lets it out.
    for (int update = 0; update < 40; ++update) {
        queue.LateUpdate();
        ASSERT_EQ(textsShown(), 1);
    }
    queue.LateUpdate();
    EXPECT_EQ(textsShown(), 2);
}

}  // namespace
