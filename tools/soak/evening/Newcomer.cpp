#include "Newcomer.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "model/profile/ZUserProfile.h"

namespace {

constexpr float LookingSeconds = 1;
constexpr int MostStepsHome = 6;
constexpr int MostAttempts = 6;

}  // namespace

void Newcomer::Arrive(std::string_view firstHero) {
    Press("TypeGuest");
    // Each speaker of the intro waits for a tap.
    const auto isOver = [this] { return Sees("StartingHeroPanel"); };
    while (!isOver() && !testing::Test::HasFailure()) {
        WaitUntil([&] { return isOver() || CanTap("Dim"); });
        if (!isOver()) Wait(ReadingSeconds).Tap("Dim");
    }
    Press(firstHero);
    // He needs no lessons: Lessons.cpp has somebody who does.
    ZUserProfile::Instance()->SetTutorial(0);
    Press("Set out together").GoHome();
}

bool Newcomer::Conquer(int node) {
    for (int attempt = 1; attempt <= MostAttempts && !testing::Test::HasFailure(); ++attempt) {
        SpendSpoils();
        ++mTally.attempts;
        OpenNode(node);
        if (Fight()) {
            Note("node");
            return true;
        }
        // The more often he has lost, the longer he trains.
        Train(node - 1, mLevel + attempt);
    }
    return false;
}

void Newcomer::SpendSpoils() {
    if (!std::exchange(mHasSpoils, false)) return;
    RunErrands();
    ++mTally.homecomings;
    if (TendCompany()) ++mTally.fruitfulHomecomings;
}

Newcomer& Newcomer::Press(std::string_view what) {
    clock.Pass(LookingSeconds);
    Tap(what);
    return *this;
}

Newcomer& Newcomer::Press(engine::SceneObject& one) {
    const engine::Ref<engine::SceneObject> pressed = &one;
    const std::string name = one.Name();
    one.SetName("This one");
    Press("This one");
    if (pressed) pressed->SetName(name);
    return *this;
}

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
    mLevel = Number("HUDUser/Level");
}
