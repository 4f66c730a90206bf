#pragma once

#include "engine/Callback.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

// Stands on a label and shows in it how much time is left. It goes by the clock, so it stays right while it
// is hidden or the game is in the background.
class CUxCountDown : public engine::Component {
public:
    std::string key;         // of a text with "{0}" for the time; "" for the time alone
    bool showsHours = true;  // also when there are none
    // Hours only from an hour up; without it "60:59" comes before "01:01:00".
    bool isAutoShort = false;

    // `done` runs once, in the first frame in which the label is shown and the time is over.
    void Start(double seconds, const engine::Callback<>& done = nullptr);
    void Stop() { mEnd.reset(); }
    // Rounded up; 0 when it does not run.
    int SecondsLeft() const;

    static void Describe(engine::ClassTable<CUxCountDown>& table);

protected:
    void FrameStep(float seconds) override;

private:
    void Show();

    std::optional<int64_t> mEnd;  // UTC
    engine::Callback<> mDone;
    int mShown = 0;
};
