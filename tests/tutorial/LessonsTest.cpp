/*
 * Plays the first campaign nodes as a new player and checks which lessons appear, when they hold
 * the fight, and what they leave behind. Learner runs a battle frame by frame, notes each overlay
 * and does what the hand shows. Tests that need a wrong, early or absent move use a plain
 * Campaigner, which does not follow the hand. CMatchManager::IsTutorial tells throughout whether a
 * lesson is holding the fight.
 */
#include "battle/control/input/CInputController.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Tracker.h"
#include "engine/scene/Animator.h"
#include "match/CMatchManager.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "session/ZAccount.h"
#include "support/Campaigner.h"
#include "support/Pupil.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/widgets/CUxFollow.h"

#include <gmock/gmock.h>

using engine::SceneObject;
using engine::Vector3;
using Overlays = std::vector<std::string>;

namespace {

// A new player who follows the hand, and notes what the lessons show him.
class Learner : public Campaigner {
public:
    using Campaigner::Campaigner;

    // The overlays that he saw, with a "!" when the fight waited for him.
    Overlays Fight() {
        // After 9600 frames the loop gives up, so a lesson that never lets go makes the test fail
        // and not hang.
        constexpr int LongestBattle = 240 * 40;
        for (int frame = 0; frame < LongestBattle && !CMatchManager::IsEnding(); ++frame) {
            Step();
            // The overlay is noted before the hand is followed, since the tap that it asks for may
            // close it.
            NoteOverlay();
            if (isEager) TapReadyHeroes();
            mPupil.FollowTheHand();
        }
        Settle();
        return mSeen;
    }

    bool HasWon(int node) const { return ZUserProfile::Instance()->Campaign().HighestNodeID == node + 1; }

    // He also casts every ultimate as soon as it is ready.
    bool isEager = false;

private:
    void NoteOverlay() {
        std::string shown;
        // The overlays are siblings of the follow layer. If several are active, the last one
        // counts.
        for (const SceneObject* overlay : CUxManager::FollowUI()->Owner()->Parent()->Children()) {
            if (overlay->IsActive() && overlay->Name().starts_with("Tut_")) shown = overlay->Name();
        }
        // An overlay that stays for many frames is noted once. When it vanishes, mShown becomes
        // empty, so its return counts again: that is how node 20003 gives "Tut_Target!" twice.
        if (std::exchange(mShown, shown) == shown || shown.empty()) return;
        mSeen.push_back(CMatchManager::IsTutorial() ? shown + "!" : shown);
        if (!CMatchManager::IsTutorial()) Wait(0.3f).Picture(shown);
    }

    void TapReadyHeroes() {
        for (const std::string button : {"SkillV2_1", "SkillV2_2"}) {
            // While a lesson holds the fight, the taps are left to the hand.
            if (!CMatchManager::IsTutorial() && Sees(button + "/READY") && CanTap(button)) Tap(button);
        }
    }

    Overlays mSeen;
    std::string mShown;
    Pupil mPupil{*this};
};

// He has two heroes, from the fourth node on a pet, and the level of the node.
Party NewcomerAt(int node) {
    // The level follows from the node: 20003 gives level 3.
    Party party{.members = {"h2", "h18"}, .level = node - 20000, .node = node, .isInTutorial = true};
    if (node >= 20004) party.members.push_back("p1");
    return party;
}

// The steps of the tutorial that analytics have heard of, once all that waits has been sent.
std::vector<std::string> ReportedSteps() {
    // Hits that still wait in the queue have not reached the tracker, so the queue is emptied
    // first.
    CAnalyticReportManager& queue = *CAnalyticReportManager::Instance();
    while (!queue.Hits().empty()) queue.SendNewest();
    std::vector<std::string> steps;
    for (const engine::Hit& hit : CAnalyticReportHandler::Instance()->Owner()->Get<engine::Tracker>()->hits) {
        // The tracker also holds hits of other kinds, for which get_if gives null.
        const auto* event = std::get_if<engine::EventHit>(&hit);
        if (event && event->category == "Progression_Tutorial") steps.push_back(event->action);
    }
    return steps;
}

// Tut_LockUlti comes twice: first while the fight runs on, later holding it.
const Overlays FusionStory{"Tut_LockUlti", "Tut_Combination_1", "Tut_Combination_2", "Tut_LockUlti!",
                           "Tut_Combination_3"};

struct Lesson {
    int node;
    Overlays overlays;
};

class Lessons : public testing::TestWithParam<Lesson> {};

TEST_P(Lessons, AreWonByDoingWhatTheyAsk) {
    const auto& [node, overlays] = GetParam();
    Learner learner(NewcomerAt(node));
    learner.Enter();
    EXPECT_EQ(learner.Fight(), overlays);
    EXPECT_TRUE(learner.HasWon(node));
}

// The empty list of 20004 means that no overlay may appear there at all. The node's number becomes
// the name of the test case, so each node can stand here only once.
INSTANTIATE_TEST_SUITE_P(FirstNodes, Lessons,
                         testing::Values(Lesson{20001, {"Tut_Ulti!"}}, Lesson{20002, {"Tut_Move!"}},
                                         Lesson{20003, {"Tut_Target!", "Tut_Target!"}}, Lesson{20004, {}},
                                         Lesson{20005, FusionStory}),
                         [](const auto& test) { return engine::ToText(test.param.node); });

TEST(Lesson, NeverHoldsForGoodWhoeverCastsAsSoonAsHeCan) {
    for (const int node : {20001, 20002, 20003}) {
        Party party = NewcomerAt(node);
        // Another hero now stands first, so the lessons meet a party that they were not given
        // above. Only the end of the fight is asked for, not a victory.
        party.members = {"h3", "h2"};
        Learner learner(party);
        learner.isEager = true;
        learner.Enter();
        learner.Fight();
        EXPECT_TRUE(CMatchManager::IsEnding()) << node;
    }
}

TEST(Lesson, OfTheFusionIsAlsoGivenOutsideTheTutorial) {
    // This party does not set isInTutorial, and yet the overlays of the fusion must come.
    Learner learner({.level = 5, .node = 20005});
    learner.Enter().SkipToPiece(3);
    EXPECT_EQ(learner.Fight().back(), "Tut_Combination_3");
    EXPECT_TRUE(learner.HasWon(20005));
    EXPECT_FALSE(CTutorialManager::Instance()->IsShowTutorial());
}

TEST(Lesson, LeavesNobodyTiedWhenItsPieceEndsEarly) {
    Campaigner player(NewcomerAt(20003));
    const CCharacter& hero = player.Enter().Fighter("h2");
    // Nobody follows the hand here, so the hero is still tied when the piece is cleared.
    player.WaitUntil([&] { return hero.IsTie(); });
    player.ClearPiece().WaitUntil([&] { return player.Battle().CurrentPieceIndex == 2; }, 1);
    EXPECT_FALSE(hero.IsTie());
}

TEST(Lesson, ThatIsWonMovesTheProgressOnTheServerAndInAnalytics) {
    Learner learner(NewcomerAt(20001));
    // The progress has to stand at the step before the victory, so that the win can move it on to
    // FirstNodeWon.
    ZUserProfile::Instance()->SetTutorial(TutorialSteps::SecondHero);
    learner.Enter();
    learner.Fight();
    learner.WaitUntil([] { return ZUserProfile::Instance()->Tutorial() == TutorialSteps::FirstNodeWon; })
        .Settle();
    // The order in which the queue sends its hits is not part of the check.
    EXPECT_THAT(ReportedSteps(),
                testing::UnorderedElementsAre("02004_Note1_01_Enter(1st)", "02004_Note1_02_UseUlti(1st)",
                                              "02004_Note1_03_Finish(1st)"));
    int stored = 0;
    // Change hands over the server's own account, which shows that the progress was stored there
    // and not just in the client's profile.
    learner.Server().GameWorld().Change(ZAccount::Instance()->_ID(), [&](devserver::Player& account) {
        stored = account["Tutorial"].Number();
    });
    EXPECT_EQ(stored, TutorialSteps::FirstNodeWon);
}

TEST(Lesson, WaitsForTheHeroWhomItPointsAt) {
    Campaigner player(NewcomerAt(20001));
    player.Enter().SkipToPiece(2).WaitUntil(CMatchManager::IsTutorial);
    CCharacter& other = player.Fighter("h18");
    const Vector3 place = other.GetPosition();
    // With full fury h18 could cast, so only the lesson can keep him back when his button is
    // tapped.
    other.SetFury(1000);
    player.Tap("SkillV2_2").Wait(3);
    EXPECT_TRUE(CMatchManager::IsTutorial());
    EXPECT_LT(Distance(other.GetPosition(), place), 5);
    player.Tap("SkillV2_1");
    EXPECT_NE(other.SceneObject()->Get<engine::Animator>()->State(), "Idle");
    EXPECT_FALSE(CMatchManager::IsTutorial());
    EXPECT_FALSE(CTutorialManager::Instance()->IsShowTutorial());
}

TEST(Lesson, OfTheDragNamesItsHeroAndHoldsTheOthers) {
    Campaigner player(NewcomerAt(20002));
    player.Enter().SkipToPiece(2).WaitUntil(CMatchManager::IsTutorial);
    CCharacter &smith = player.Fighter("h2"), &runner = player.Fighter("h18");
    const CInputController& input = *smith.InputController();
    // Exactly one of the two may be dragged. Which one is left open, and the words must then name
    // that hero.
    EXPECT_NE(input.MayDrag(smith), input.MayDrag(runner));
    EXPECT_THAT(player.Reads("Tut_Move//Words"),
                testing::HasSubstr(input.MayDrag(smith) ? "Dorrowin" : "Jorvel"));
}

TEST(Lesson, DoesNotWaitForAnUltimateThatWasAskedForJustBefore) {
    // The command comes zero, one or two frames after the piece begins, to meet the lesson at
    // different moments of its start.
    for (int delay = 0; delay < 3; ++delay) {
        Campaigner player(NewcomerAt(20001));
        CCharacter& hero = player.Enter().SkipToPiece(2).Fighter("h2");
        for (int frame = 0; frame < delay; ++frame) player.Step();
        hero.SetFury(1000);
        // The command goes straight to the controller, without the button that the lesson watches.
        hero.InputController()->AddPlaySkillCommand(hero, VORN::UltimateSlot);
        player.Wait(2);
        EXPECT_FALSE(CMatchManager::IsTutorial()) << delay;
    }
}

TEST(Lesson, IsNotGivenAgain) {
    Learner learner(NewcomerAt(20002));
    // In the same piece of this node the drag lesson holds a first-time player, as the test of the
    // drag shows. Here it must stay away.
    learner.EnterOffline(1, 20001).SkipToPiece(2).Wait(1);
    EXPECT_FALSE(CMatchManager::IsTutorial());
}

}  // namespace
