#pragma once

#include "engine/scene/Bound.h"

#include <string>

namespace engine {
class Label;
class Rectangle;
}  // namespace engine

// The line of news: one text passes through it from right to left, and then it hides itself.
class CUxNotification : public engine::Component {
public:
    // In place of the text that is passing. It sets out three frames later.
    void ShowText(std::string content);
    // Also while a text waits to set out.
    bool IsIdle() const;

protected:
    void Created() override;
    void LateStep(float seconds) override;

private:
    void SetOut();
    void MoveTo(float x);

    engine::Bound<> mBackground;
    engine::Bound<engine::Rectangle> mMaskRect;
    engine::Bound<engine::Label> mText;
    int mCountToStart = 0;  // frames
    float mSpeed = 0;
    float mCurX = 0;  // of the text's right end, from the middle of the line
    float mEndX = 0;
};
