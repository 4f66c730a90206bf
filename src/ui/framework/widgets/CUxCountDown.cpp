#include "ui/framework/widgets/CUxCountDown.h"

#include "core/CGameUtility.Text.h"
#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"

void CUxCountDown::Start(double seconds, const engine::Callback<>& done) {
    mEnd = engine::UtcNow() + engine::Truncate<int64_t>(seconds * engine::TicksPerSecond);
    mDone = done.Weak();
    Show();
}

int CUxCountDown::SecondsLeft() const {
    if (!mEnd) return 0;
    return std::max(0, engine::Ceil(static_cast<double>(*mEnd - engine::UtcNow()) / engine::TicksPerSecond));
}

void CUxCountDown::FrameStep(float) {
    if (!mEnd) return;
    if (SecondsLeft() != mShown) Show();
    if (mShown > 0) return;
    Stop();
    mDone();
}

void CUxCountDown::Show() {
    mShown = SecondsLeft();
    const std::string time = isAutoShort ? ZCore::ZTextHelper::FormatDisplayTime(int64_t{mShown} * 1000)
                                         : CGameUtility::ConvertTime(mShown, showsHours);
    engine::Need<engine::Label>(Owner(), "")
        ->SetText(key.empty() ? time : CLanguageManager::LoadKey(key, time));
}

void CUxCountDown::Describe(engine::ClassTable<CUxCountDown>& table) {
    table.Field("Key", &CUxCountDown::key)
        .Field("ShowsHours", &CUxCountDown::showsHours)
        .Field("IsAutoShort", &CUxCountDown::isAutoShort);
}
