#include "battle/control/input/CInputController.h"
#include "battle/control/input/TouchIndicators.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/device/Tracker.h"
#include "engine/scene/Animator.h"
#include "match/CMatchManager.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "session/ZAccount.h"
#include "support/Campaigner.h"
#include "support/Finger.h"
#include "support/Sight.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/widgets/CUxFollow.h"

#include <gmock/gmock.h>

using engine::Scene;
using engine::SceneObject;
using engine::Vector3;
using Overlays = std::vector<std::string>;

namespace {

// A new player who does whatever the hand shows him, and nothing else.
class Pupil : public Campaigner {
public:
    using Campaigner::Campaigner;

    // The overlays that he saw, with a "!" when the fight waited for him.
    Overlays Fight() {
        constexpr int LongestBattle = 240 * 40;
        for (int frame = 0; frame < LongestBattle && !CMatchManager::IsEnding(); ++frame) {
            Step();
            NoteOverlay();
            if (isEager) TapReadyHeroes();
            const bool isNew = !std::exchange(mIsPointedAt, Pointer().Owner()->IsActive());
            if (mIsPointedAt && (isNew || CMatchManager::IsTutorial())) Obey();
        }
        Settle();
        return mSeen;
    }

    bool HasWon(int node) const { return ZUserProfile::Instance()->Campaign().HighestNodeID == node + 1; }

    // He also casts every ultimate as soon as it is ready.
    bool isEager = false;

private:
    static CUxFollow& Pointer() { return *CUxManager::FollowUI(); }

    void NoteOverlay() {
        std::string shown;
        for (const SceneObject* overlay : Pointer().Owner()->Parent()->Children()) {
            if (overlay->IsActive() && overlay->Name().starts_with("Tut_")) shown = overlay->Name();
        }
        if (std::exchange(mShown, shown) == shown || shown.empty()) return;
        mSeen.push_back(CMatchManager::IsTutorial() ? shown + "!" : shown);
        if (!CMatchManager::IsTutorial()) Wait(0.3f).Picture(shown);
    }

    void TapReadyHeroes() {
        for (const std::string button : {"SkillV2_1", "SkillV2_2"}) {
            if (!CMatchManager::IsTutorial() && Sees(button + "/READY") && CanTap(button)) Tap(button);
        }
    }

    void Obey() {
        const Vector3 start = Pointer().Oject3D ? Pointer().Oject3D->Position() : Vector3();
        // He is a slow reader.
        if (CMatchManager::IsTutorial()) Wait(5);
        if (Pointer().Type == CUxFollow::TypeFollow::TypeUI) {
            Wait(0.4f).Picture("tap").Tap(Pointer().ObjectUI->Name());
            return;
        }
        const CCharacter& hero = HeroNearest(start);
        const Vector3 ring = GoldenRing();
        Finger finger([this] { Step(); });
        Wait(0.4f).Picture("swipe");
        finger.Touch(hero).DragTo(ring);
        Wait(0.3f).Picture("drag");
        finger.Lift();
        Wait(0.1f);
        if (CMatchManager::IsTutorial()) throw std::runtime_error("the drag does not end the lesson");
    }

    static const CCharacter& HeroNearest(Vector3 place) {
        const auto distance = [place](const CCharacter* hero) {
            return Distance(hero->GetPosition(), place);
        };
        return *std::ranges::min(CEntityManager::Instance()->OwnerHeroes, {}, distance);
    }

    static Vector3 GoldenRing() {
        for (const auto* effect : Sight::AllShown<CPoolerObjectParticle>()) {
            if (effect->ParticleInfo.ID == TouchParticles::Chosen) return effect->Owner()->Position();
        }
        throw std::runtime_error("no ring shows where to drag");
    }

    Overlays mSeen;
    std::string mShown;
    bool mIsPointedAt = false;
};

// He has two heroes, from the fourth node on a pet, and the level of the node.
Party NewcomerAt(int node) {
    Party party{.members = {"h2", "h18"}, .level = node - 20000, .node = node, .isInTutorial = true};
    if (node >= 20004) party.members.push_back("p1");
    return party;
}

// The steps of the tutorial that analytics have heard of, once all that waits has been sent.
std::vector<std::string> ReportedSteps() {
    CAnalyticReportManager& queue = *CAnalyticReportManager::Instance();
    while (!queue.Hits().empty()) queue.SendNewest();
    std::vector<std::string> steps;
    for (const engine::Hit& hit : CAnalyticReportHandler::Instance()->Owner()->Get<engine::Tracker>()->hits) {
        const auto* event = std::get_if<engine::EventHit>(&hit);
        if (event && event->category == "Progression_Tutorial") steps.push_back(event->action);
    }
    return steps;
}

const Overlays FusionStory{"Tut_LockUlti", "Tut_Combination_1", "Tut_Combination_2", "Tut_LockUlti!",
                           "Tut_Combination_3"};

struct Lesson {
    int node;
    Overlays overlays;
};

class Lessons : public testing::TestWithParam<Lesson> {};

TEST_P(Lessons, AreWonByDoingWhatTheyAsk) {
    const auto& [node, overlays] = GetParam();
    Pupil pupil(NewcomerAt(node));
    pupil.Enter();
    EXPECT_EQ(pupil.Fight(), overlays);
    EXPECT_TRUE(pupil.HasWon(node));
}

INSTANTIATE_TEST_SUITE_P(FirstNodes, Lessons,
                         testing::Values(Lesson{20001, {"Tut_Ulti!"}}, Lesson{20002, {"Tut_Move!"}},
                                         Lesson{20003, {"Tut_Target!", "Tut_Target!"}}, Lesson{20004, {}},
                                         Lesson{20005, FusionStory}),
                         [](const auto& test) { return engine::ToText(test.param.node); });

TEST(Lesson, NeverHoldsForGoodWhoeverCastsAsSoonAsHeCan) {
    for (const int node : {20001, 20002, 20003}) {
        Party party = NewcomerAt(node);
        party.members = {"h3", "h2"};
        Pupil pupil(party);
        pupil.isEager = true;
        pupil.Enter();
        pupil.Fight();
        EXPECT_TRUE(CMatchManager::IsEnding()) << node;
    }
}

TEST(Lesson, OfTheFusionIsAlsoGivenOutsideTheTutorial) {
    Pupil pupil({.level = 5, .node = 20005});
    pupil.Enter().SkipToPiece(3);
    EXPECT_EQ(pupil.Fight().back(), "Tut_Combination_3");
    EXPECT_TRUE(pupil.HasWon(20005));
    EXPECT_FALSE(CTutorialManager::Instance()->IsShowTutorial());
}

TEST(Lesson, LeavesNobodyTiedWhenItsPieceEndsEarly) {
    Campaigner player(NewcomerAt(20003));
    const CCharacter& hero = player.Enter().Fighter("h2");
    player.WaitUntil([&] { return hero.IsTie(); });
    player.ClearPiece().WaitUntil([&] { return player.Battle().CurrentPieceIndex == 2; }, 1);
    EXPECT_FALSE(hero.IsTie());
}

TEST(Lesson, ThatIsWonMovesTheProgressOnTheServerAndInAnalytics) {
    Pupil pupil(NewcomerAt(20001));
    ZUserProfile::Instance()->SetTutorial(TutorialSteps::SecondHero);
    pupil.Enter();
    pupil.Fight();
    pupil.WaitUntil([] { return ZUserProfile::Instance()->Tutorial() == TutorialSteps::FirstNodeWon; })
        .Settle();
    EXPECT_THAT(ReportedSteps(),
                testing::UnorderedElementsAre("02004_Note1_01_Enter(1st)", "02004_Note1_02_UseUlti(1st)",
                                              "02004_Note1_03_Finish(1st)"));
    int stored = 0;
    pupil.Server().GameWorld().Change(ZAccount::Instance()->_ID(), [&](devserver::Player& account) {
        stored = account["Tutorial"].Number();
    });
    EXPECT_EQ(stored, TutorialSteps::FirstNodeWon);
}

TEST(Lesson, WaitsForTheHeroWhomItPointsAt) {
    Campaigner player(NewcomerAt(20001));
    player.Enter().SkipToPiece(2).WaitUntil(CMatchManager::IsTutorial);
    CCharacter& other = player.Fighter("h18");
    const Vector3 place = other.GetPosition();
    other.SetFury(1000);
    player.Tap("SkillV2_2").Wait(3);
    EXPECT_TRUE(CMatchManager::IsTutorial());
    EXPECT_LT(Distance(other.GetPosition(), place), 5);
    player.Tap("SkillV2_1");
    EXPECT_NE(other.SceneObject()->Get<engine::Animator>()->State(), "Idle");
    EXPECT_FALSE(CMatchManager::IsTutorial());
    EXPECT_FALSE(CTutorialManager::Instance()->IsShowTutorial());
}

TEST(Lesson, DoesNotWaitForAnUltimateThatWasAskedForJustBefore) {
    for (int delay = 0; delay < 3; ++delay) {
        Campaigner player(NewcomerAt(20001));
        CCharacter& hero = player.Enter().SkipToPiece(2).Fighter("h2");
        for (int frame = 0; frame < delay; ++frame) player.Step();
        hero.SetFury(1000);
        hero.InputController()->AddPlaySkillCommand(hero, VORN::UltimateSlot);
        player.Wait(2);
        EXPECT_FALSE(CMatchManager::IsTutorial()) << delay;
    }
}

TEST(Lesson, IsNotGivenAgain) {
    Pupil pupil(NewcomerAt(20002));
    pupil.EnterOffline(1, 20001).SkipToPiece(2).Wait(1);
    EXPECT_FALSE(CMatchManager::IsTutorial());
}

}  // namespace
