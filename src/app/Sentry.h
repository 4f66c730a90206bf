#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

// A hero who walks to and fro, and answers when called.
class Sentry : public engine::Component {
public:
    void Answer(float delay);

    static void Describe(engine::ClassTable<Sentry>& table);

protected:
    void Started() override;
    void FrameStep(float seconds) override;

private:
    engine::Routine AnswerAfter(float delay);

    engine::Vector3 mWay{60, 0, 0};  // from the post to the other end
    float mSeconds = 6;              // for the way
    std::string mWords;              // of the answer

    engine::Vector3 mPost;
    float mWalked = 0;  // in ways: 1.5 is half-way back
    float mHeight = 0;  // of a leap
    bool mStands = false;
};
