/*
 * Leads the player from the guest login up the road, and holds the taps and readings that his
 * other methods are built on. TryUntilWon goes round between spending spoils, training while the
 * party is too weak, and fighting; Conquer wraps it and keeps the time. The state of a node not
 * yet won stays in the members, so a later call carries on where energy ran out.
 */
#include "Newcomer.h"

#include "data/CUserCache.Account.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "model/campaign/ZCampaign.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "support/Road.h"
#include "tutorial/TutorialSteps.h"

namespace {

constexpr float LookingSeconds = 1;
constexpr int MostStepsHome = 6;

}  // namespace

void Newcomer::Arrive(std::string_view firstHero) {
    Press("TypeGuest");
    // Each speaker of the intro waits for a tap.
    const auto isOver = [this] { return Sees("StartingHeroPanel"); };
    // Either the panel or a speaker ends the wait, so he looks again before he taps.
    while (!isOver() && !testing::Test::HasFailure()) {
        WaitUntil([&] { return isOver() || CanTap("Dim"); });
        if (!isOver()) Wait(ReadingSeconds).Tap("Dim");
    }
    Press(firstHero);
    // He needs no lessons: Lessons.cpp has somebody who does.
    ZUserProfile::Instance()->SetTutorial(0);
    Press("Set out together").GoHome();
    // The server would begin them again on the second day.
    Server().GameWorld().Change(ZUserProfile::Instance()->ID(), [](devserver::Player& own) {
        own.profile["Tutorial"] = TutorialSteps::Finished;
    });
}

bool Newcomer::Conquer(int node) {
    const double begin = clock.seconds;
    mSecondsElsewhere = 0;
    const bool hasWon = TryUntilWon(node);
    // Counts from the first try or from this call, whichever is later, so pauses between calls are
    // left out. With a first try at 400, a call from 1000 to 1600 and 100 seconds of errands, it
    // adds 500.
    if (mFirstTry > 0) mSecondsAtNode += clock.seconds - std::max(begin, mFirstTry) - mSecondsElsewhere;
    mTally.longestNodeSeconds = std::max(mTally.longestNodeSeconds, mSecondsAtNode);
    if (!hasWon) return false;
    // Only a victory clears these; after a return for want of energy they keep adding up.
    mFirstTry = mSecondsAtNode = 0;
    Note("node");
    return true;
}

// After a defeat he comes back stronger.
bool Newcomer::TryUntilWon(int node) {
    while (!testing::Test::HasFailure()) {
        SpendSpoils();
        if (PartyPower() < mNeededPower) {
            // For node 1 this passes 0, and Train then falls back to node 1 itself.
            if (!Train(node - 1)) return false;
            continue;
        }
        OpenNode(node);
        if (!HasEnergy()) {
            GoHome();
            return false;
        }
        ++mTally.attempts;
        if (mFirstTry == 0) mFirstTry = clock.seconds;
        const bool hasWon = Fight();
        // A defeat asks for a twentieth more power: 1000 becomes 1050. The division rounds down,
        // so below 20 nothing is added. A victory resets it, and the next node is tried at once.
        mNeededPower = hasWon ? 0 : PartyPower() * 21 / 20;
        if (hasWon) return true;
    }
    return false;
}

void Newcomer::Travel() {
    // The second loop runs only if the first reached the end of the road; a node left unwon keeps
    // the number below it.
    int node = LastNodeWon();
    while (node < LastNode() && Conquer(node + 1)) ++node;
    while (node == LastNode() && Train(node)) SpendSpoils();
}

int Newcomer::LastNode() { return Road::LastNodeID() - MainRoad; }

int Newcomer::LastNodeWon() {
    const int open = ZUserProfile::Instance()->Campaign().HighestNodeID;
    // The highest open node may still be unwon: 20007 gives 7 with a star and 6 without.
    return open - MainRoad - (StarsAt(open) > 0 ? 0 : 1);
}

int Newcomer::PartyPower() {
    int power = 0;
    for (const auto& member : ZUserProfile::Instance()->GetListCharacter(CUserCache::GetCampaignTeamParty(0)))
        power += member->Power();
    return power;
}

void Newcomer::SpendSpoils() {
    // Cleared at once, so the errands run one time for all wins since the last visit.
    if (!std::exchange(mHasSpoils, false)) return;
    const double begin = clock.seconds;
    RunErrands();
    // Only the errands are taken off the node's time; tending the company counts as effort for it.
    mSecondsElsewhere += clock.seconds - begin;
    ++mTally.homecomings;
    if (TendCompany()) ++mTally.fruitfulHomecomings;
}

Newcomer& Newcomer::Press(std::string_view what) {
    clock.Pass(LookingSeconds);
    Tap(what);
    return *this;
}

Newcomer& Newcomer::Press(engine::SceneObject& one) {
    // Taps go by name, so the object gets a unique one for the moment. The tap may destroy it,
    // hence the copied name and the check before it is given back.
    const engine::Ref<engine::SceneObject> pressed = &one;
    const std::string name = one.Name();
    one.SetName("This one");
    Press("This one");
    if (pressed) pressed->SetName(name);
    return *this;
}

// "Lv 1,250/3,000" gives 1250: commas go first, then the first run of digits counts. Text without
// digits gives 0.
int Newcomer::Number(std::string_view what) {
    const std::string text = engine::Replace(Reads(what), ",", "");
    constexpr std::string_view Digits = "0123456789";
    const size_t begin = std::min(text.find_first_of(Digits), text.size());
    return engine::ParseNumber<int>(text.substr(begin, text.find_first_not_of(Digits, begin) - begin))
        .value_or(0);
}

void Newcomer::GoHome() {
    for (int step = 0; step < MostStepsHome && Screen() != "MainMenuPanel"; ++step) Press("HUDBack");
    // The red marks take a moment.
    WaitFor("MainMenuPanel").Wait(2);
    // The only place where mLevel is refreshed, so a level gained on the road counts from the next
    // homecoming.
    mLevel = Number("HUDUser/Level/Text");
}
