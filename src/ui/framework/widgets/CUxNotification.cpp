/*
 * Runs one text at a time through a masked line. ShowText parks it far outside and starts a
 * countdown; LateStep counts that down, lets SetOut measure the text and set speed and end, then
 * moves it left until it is through. Whether the background is active tells if a text is passing.
 */
#include "ui/framework/widgets/CUxNotification.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "session/ZServerConfig.h"

namespace {

constexpr int FramesToStart = 3;
constexpr float FarOutside = 99999;

// Longer texts pass faster, within what the server allows.
float SpeedOf(float textWidth, float lineWidth) {
    static const ZServerConfig::InGameNotificationInfo usual;
    const ZServerConfig* config = ZServerConfig::Instance();
    const auto& limits = config ? config->InGameNotification() : usual;
    const auto slowest = static_cast<float>(limits.TextMinSpeed);
    // With a least speed of 100 and a line of 400, a text of 1000 wants 250; one of 200 wants 50
    // and is raised to 100.
    const float wanted = slowest * textWidth / std::max(lineWidth, 1.0f);
    return std::max(slowest, std::min(wanted, static_cast<float>(limits.TextMaxSpeed)));
}

}  // namespace

void CUxNotification::Created() {
    mBackground = engine::Need(Owner(), "//BG");
    mMaskRect = engine::Need<engine::Rectangle>(Owner(), "//Mask");
    mText = engine::Need<engine::Label>(Owner(), "//Mask/Text");
    mText.Owner()->Rect()->SetPivot({1, 0.5f});
    mBackground.Hide();
}

void CUxNotification::ShowText(std::string content) {
    mText->SetText(std::move(content));
    MoveTo(FarOutside);
    mBackground.Hide();
    mCountToStart = FramesToStart;
}

bool CUxNotification::IsIdle() const { return !mBackground->IsActive(); }

void CUxNotification::LateStep(float seconds) {
    // Counts before the idle test, since the background is still hidden while a text waits.
    if (mCountToStart > 0 && --mCountToStart == 0) SetOut();
    if (IsIdle()) return;
    MoveTo(mCurX - mSpeed * seconds);
    if (mCurX > mEndX) return;
    mText->SetText("");
    mBackground.Hide();
}

void CUxNotification::SetOut() {
    mBackground.Show();
    const float textWidth = mText->WantedWidth();
    const float lineWidth = mMaskRect->Size().x;
    mSpeed = SpeedOf(textWidth, lineWidth);
    mEndX = -lineWidth / 2;
    // In a line of 400, the right end of a text of 300 goes from 500 to -200, so it starts and
    // ends just outside.
    MoveTo(lineWidth / 2 + textWidth);
}

void CUxNotification::MoveTo(float x) {
    mCurX = x;
    mText.Owner()->SetLocalPosition({x, 0, 0});
}
