#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Animator;
}
class CUxScrollView;
class ZTask;

// The calendar: a gift for each day on which the player comes. A tap on a day that is due claims it.
class CDailyPopup : public CUxBase {
public:
    void Refresh();

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { OnClickClose(); }

private:
    using Day = std::shared_ptr<ZTask>;

    void ShowDay(engine::SceneObject& row, const Day& day);
    void OnClickRewardItem(const Day& day);
    void OnClickClose();

    engine::Bound<CUxScrollView> mScroll;
    engine::Bound<engine::Animator> mAnim;
    ZCore::ZTimer mUntilFilled;
};
