/*
 * Plays the game through its screens by looking afresh each time: GoOn answers the first thing
 * that applies, a lit lesson, then a popup, then a battle, then the way to the next fight.
 * LearnUntil repeats this until the profile's tutorial number is high enough. Besides the log of
 * steps, only the count of vain steps and mIsOnHisWay carry over between turns. The latter decides
 * whether the map and the node's panel lead on to a fight or back home.
 */
#include "support/Beginner.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/device/Input.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "support/LogIn.h"
#include "support/Pupil.h"
#include "support/Road.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "tutorial/menus/Spotlight.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/cells/CUxButtonCharacter.h"

#include <ranges>

using engine::Format;

namespace {

// A level takes up to twenty fights.
constexpr int MostStepsToProgress = 200;
// After these, a fight is what he came for.
constexpr std::string_view LessonsOfTheRoad[] = {"Tut_06", "Tut_ChooseNewPet_04", "Tut_Elite_02"};
constexpr float LongestBattle = 300;
constexpr float Glance = 0.25f, Attention = 1.5f;
constexpr int EnergyOfFight = 6;

void FellEnemies() {
    const int piece = CMatchManager::Mode()->CurrentPieceIndex;
    for (CCharacter* enemy : *CEntityManager::Instance()->GetEnemies(piece, false)) enemy->SetHealth(0);
}

bool IsAsked() {
    const CUxBase* popup = CUxManager::Instance()->GetCurrentUxPopup();
    return popup && popup->IsOpen();
}

}  // namespace

int Beginner::Progress() { return ZUserProfile::Instance() ? ZUserProfile::Instance()->Tutorial() : 0; }

const Spotlight* Beginner::Lesson() {
    // A spotlight that only points, or has no target, is passed over, since it gives him nothing
    // to tap.
    for (const Spotlight* lesson : Sight::AllShown<Spotlight>()) {
        if (lesson->Target() && !lesson->IsOnlyPointing()) return lesson;
    }
    return nullptr;
}

std::string Beginner::LessonName() { return Lesson() ? Lesson()->Owner()->Name() : ""; }

Beginner& Beginner::Arrive(std::string_view firstHero) {
    Tap("Play").Tap("Skip").Tap(firstHero).Tap("Set out together");
    return *this;
}

// The check for failure ends the loop as well: once GoOn reports that he is stuck, progress would
// never come and the loop would not end.
Beginner& Beginner::LearnUntil(int progress) {
    while (Progress() < progress && !testing::Test::HasFailure()) GoOn();
    return *this;
}

// A change of progress in either direction sets the count back to 0. The 201st step in a row
// without one fails the test.
void Beginner::GoOn() {
    // Lessons may lead in a circle.
    mStepsInVain = std::exchange(mLastProgress, Progress()) == Progress() ? mStepsInVain + 1 : 0;
    if (mStepsInVain > MostStepsToProgress) {
        ADD_FAILURE() << "He gets no further than " << Progress();
        return;
    }
    // He is in no hurry: something may still be on its way.
    Settle();
    // Up to six glances of 0.25 seconds, so that a lesson which appears late still goes before the
    // popup or the screen behind it.
    for (float seconds = 0; seconds < Attention && !Lesson(); seconds += Glance) Wait(Glance);
    if (const Spotlight* lesson = Lesson()) return Follow(*lesson);
    if (IsAsked()) return LeavePopup();
    CUxManager::Instance()->GetCurrentUxScene()->kind == CUxScene::Kind::Battle ? Fight() : FindNextFight();
}

void Beginner::Follow(const Spotlight& lesson) {
    const std::string& name = lesson.Owner()->Name();
    // Looked up before the name is added, so that a lesson he meets again is pictured only once.
    if (std::ranges::count(steps, name) == 0) Picture(name);
    steps.push_back(name);
    // Any other lesson clears the flag, and FindNextFight then turns back from the map instead of
    // going on to a fight.
    mIsOnHisWay = std::ranges::count(LessonsOfTheRoad, name) > 0 || name.starts_with("Tut_Node");
    if (isLoner && name == "Tut_Guild_04") {
        Tap("HUDBack");
        return;
    }
    TapOn(*lesson.Target());
}

void Beginner::TapOn(engine::SceneObject& control) {
    // The control may vanish while he waits. The reference is then empty, which ends the wait and
    // skips the tap.
    const engine::Ref<engine::SceneObject> shown = &control;
    WaitUntil([&] { return !shown || UxWork::TakesTaps(*shown); });
    if (!shown) return;
    Poke(*this, Sight::MiddleOf(*shown)).Wait(Glance);
}

// Until somebody wants to tell him something.
void Beginner::Fight() {
    steps.emplace_back("fight");
    Pupil pupil(*this);
    const auto isOver = [] { return IsAsked() || Lesson(); };
    for (float seconds = 0; seconds < LongestBattle && !isOver(); seconds += Glance) {
        pupil.FollowTheHand();
        // A tutorial battle is left to FollowTheHand. Elsewhere this is repeated at every glance,
        // so that the enemies of later pieces fall too as CurrentPieceIndex moves on.
        if (CMatchManager::IsPlaying() && !CMatchManager::IsTutorial()) FellEnemies();
        Wait(Glance);
    }
    // The stars light up one after the other.
    Settle().Wait(2);
}

void Beginner::LeavePopup() {
    if (Sees("PopupChangeName")) {
        Type("Input", "Wick").Tap("Check").Tap("Save");
        return;
    }
    // The order is a preference: where both Onward and Close can be tapped, he goes onward. One
    // tap is enough, as GoOn looks again at whatever follows.
    for (const char* way : {"Onward", "ConfirmHero", "Quit", "Confirm", "Exit", "Button_1", "Close", "Dim"}) {
        if (!CanTap(way)) continue;
        Tap(way);
        return;
    }
    ADD_FAILURE() << "He cannot leave " << Screen();
}

// Each from the village, where the next lesson may wait.
void Beginner::FindNextFight() {
    const std::string screen = Screen();
    if (screen == "MainMenuPanel") {
        mIsOnHisWay = true;
        Tap("Campaign");
    } else if (screen == "CampaignMapPanel" && mIsOnHisWay) {
        const int node = ZUserProfile::Instance()->Campaign().HighestNodeID;
        // The map may show another chapter. He turns one page per call and lets GoOn come round
        // again until the node's chapter is the active one.
        if (!Find("Chapters")->FindChild(Format("Chap_{0}", Road::ChapterOf(node)))->IsActive()) {
            Tap("Next").Wait(1);
            return;
        }
        Tap(Road::PlaceOf(node));
    } else if (screen == "CampaignNodeInfoPanel" && mIsOnHisWay) {
        // Cleared before the fight, so that the map afterwards leads him home. With less than 6
        // energy he rests instead of tapping Go.
        mIsOnHisWay = false;
        ZUserProfile::Instance()->Energy().Quantity() < EnergyOfFight ? Rest() : void(Tap("Campaign/Go"));
    } else if (screen.find("TeamSelection") != screen.npos) {
        FormTeam();
    } else {
        // The map and the node's panel end up here too when he isn't on his way.
        mIsOnHisWay = false;
        Tap("HUDBack");
    }
}

void Beginner::Rest() {
    constexpr double Seconds = 5 * 3600;
    StayAway(*this, Seconds);
}

void Beginner::FormTeam() {
    const auto wanted = [](const CUxButtonCharacter* row) {
        return row->IsActiveNow() && !row->IsSelected();
    };
    const auto rows = Find("Characters")->GetAllBelow<CUxButtonCharacter>();
    // The views are lazy: a row is judged only when its turn comes, after the taps before it. Rows
    // already selected don't count towards the three.
    for (const CUxButtonCharacter* row : rows | std::views::filter(wanted) | std::views::take(3))
        TapOn(*row->Owner());
    Tap("Go");
}
