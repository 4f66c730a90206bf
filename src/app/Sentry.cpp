/*
 * Moves its owner between a post and a second point, and lets it leap and speak when called. The
 * routine and the frame step share mStands, which halts the walk, and mHeight, which lifts the
 * figure.
 */
#include "app/Sentry.h"

#include "engine/ComponentClass.h"
#include "engine/Routine.h"
#include "engine/Tween.h"
#include "engine/world/Figure.h"

#include <numbers>

using namespace engine;

void Sentry::Started() { mPost = Owner()->Position(); }

void Sentry::FrameStep(float seconds) {
    constexpr float Pi = std::numbers::pi_v<float>;
    // While the hero stands mWalked is kept, so he goes on from the same spot.
    if (!mStands) mWalked += seconds / mSeconds;
    // Slower towards both ends; each step lifts a little.
    const float along = (1 - std::cos(mWalked * Pi)) / 2, pace = std::abs(std::sin(mWalked * Pi));
    const float step = std::abs(std::sin(mWalked * mSeconds * 2 * Pi)) * pace * 3;
    Owner()->SetPosition(mPost + mWay * along + Vector3::Up() * (step + mHeight));
}

void Sentry::Answer(float delay) { StartRoutine(AnswerAfter(delay)); }

Routine Sentry::AnswerAfter(float delay) {
    co_await Seconds(delay);
    auto* figure = Owner()->Get<Figure>();
    // A second call during an answer is dropped; otherwise the answer would be saved as the name
    // and put back for good.
    if (!figure || mStands) co_return;
    const std::string name = std::exchange(figure->caption, mWords);
    mStands = true;
    // The height is 0 at both ends and 25 at t = 0.5.
    Tween::Start(*this, "leap", 0, 1, [this](float t) { mHeight = 100 * t * (1 - t); },
                 {.seconds = 0.45f, .ease = Ease::Linear});
    co_await Seconds(2);
    figure->caption = name;
    mStands = false;
}

void Sentry::Describe(ClassTable<Sentry>& table) {
    table.Field("Way", &Sentry::mWay).Field("Seconds", &Sentry::mSeconds).Field("Answer", &Sentry::mWords);
}
