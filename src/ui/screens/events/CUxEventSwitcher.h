#pragma once

#include "core/ZTimer.h"
#include "data/SettingTypes.h"
#include "engine/scene/Bound.h"
#include "features/ZEventManager.h"

#include <array>

class CUxMainMenuEventRetention1;

// The main menu's banner. It has four slots with a tab each, and turns to the next filled one every few
// seconds. A tap on the banner, or on a tab, opens what the slot advertises.
class CUxEventSwitcher : public engine::Component {
public:
    CUxEventSwitcher();
    ~CUxEventSwitcher() override;

    // It stands on the banner; `evtBtn` holds the tabs.
    void Init(engine::SceneObject* evtBtn);
    // Fills the slots from the player's tasks and the server's events, and shows the first.
    void Refresh();
    // The task with a deadline, while it has a slot; else none.
    CUxMainMenuEventRetention1* RunningRetention() const {
        return mSlots[Retention].entry ? mEventRetention1.get() : nullptr;
    }

protected:
    void FrameStep(float seconds) override;

private:
    using Entry = std::shared_ptr<const ZEventManager::ZEventSwitch>;

    enum Place : size_t { Retention, Main, Invest1, Invest2, PlaceCount };

    struct Slot {
        engine::Bound<> tab;
        Entry entry;  // none while it is empty
    };

    void FillRetention();
    void FillFromEvents();
    void Select(size_t place);
    void Rotate();
    void OnClickTab(size_t place);
    void _ChangeBG(const std::string& url);
    void Tick();
    void ShowOfferTime();

    VORN::ELanguage mLanguage{};  // that it speaks
    std::array<Slot, PlaceCount> mSlots;
    size_t mCurrent = Main;
    std::unique_ptr<CUxMainMenuEventRetention1> mEventRetention1;  // none before Init
    ZCore::ZTimer mTimerSwitch, mTimerRefresh;
    int mSelections = 0;  // a picture that comes for an earlier one is dropped
};
