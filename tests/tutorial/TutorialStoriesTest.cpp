#include "engine/Text.h"
#include "model/profile/ZUserProfile.h"
#include "support/Beginner.h"
#include "tutorial/TutorialSteps.h"

namespace {

TEST(TutorialStories, TheLightLeadsFromTheFirstNameToTheFirstPet) {
    Beginner player;
    player.Arrive("Jorvel").LearnUntil(TutorialSteps::GuildUnlocked);
    EXPECT_EQ(
        engine::Join(player.steps, " "),
        "Tut_01 Tut_02 Tut_03 Tut_04 Tut_05 "
        "Tut_06 Tut_Node_1 Tut_07 fight Tut_08 "
        "Tut_09 Tut_10 Tut_11 Tut_12 Tut_13 Tut_14 Tut_15 "
        "Tut_Node_2 fight Tut_16 Tut_Node_3 fight Tut_17 "
        "Tut_18 Tut_19 Tut_21 Tut_22 Tut_23 "
        "Tut_24 Tut_25 Tut_26 Tut_27 Tut_28 "
        "Tut_Node_4 Tut_ChooesNewPet_01 Tut_ChooseNewPet_02 Tut_ChooseNewPet_03 Tut_ChooseNewPet_04 fight");
    EXPECT_TRUE(ZUserProfile::Instance()->GetCharacter("p1"));
}

}  // namespace
