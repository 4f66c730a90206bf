#pragma once

#include "core/ZTimer.h"
#include "features/ZEventManager.h"
#include "ui/framework/CUxBase.h"

class CUxEventBankChest;
class CUxEventRetention1;
class CUxMainMenuEventRetention1;
class CUxScrollView;
class EventRace;

// The notice board: a tab for each running event, and the page of one of them. Before them all comes the task
// with a deadline that the main menu's banner shows, while it runs.
class CMainEventPopup final : public CUxBase {
public:
    CMainEventPopup();
    ~CMainEventPopup() override;

    // On the page of the event with this number; without one, on the first tab.
    static void Open(int event = -1);

private:
    // None for the task with a deadline.
    using Event = std::shared_ptr<ZEventManager::ZEvent>;

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { Close(); }

    void _LoadTabs();
    // The server has sent other events.
    void OnEventsChange(bool isLoaded);
    void _SetTab(int tab);
    // Newcomers have a tab before those of the events, until they have claimed their reward.
    int FirstEventTab() const { return mEventRetention1 ? 1 : 0; }
    void ShowTexts();
    void ShowPage();
    void ShowChores();
    void CheckEventPromoLimit();
    void RefreshEventPromo(const Answer& answer);
    void RefreshEventBankChest();
    void _RefreshAchivement();

    // In so many seconds the badges are looked at again.
    void SetRefreshNoti(float seconds) { mTimerNoti.SetCountDown(seconds); }
    void _RefreshNoti();

    void OnClickGo();

    engine::Bound<CUxScrollView> mBoardTab, mBoardAchivement, mBoardPromotionPack;
    std::unique_ptr<EventRace> mRace;
    std::unique_ptr<CUxEventBankChest> mEventBankChest;
    std::unique_ptr<CUxEventRetention1> mEventRetention;

    engine::Ref<CUxMainMenuEventRetention1> mEventRetention1;
    int mDefaultEvent = -1;
    std::vector<Event> mTabs;
    int mCurrentTab = 0;
    Event mEvent;  // of the current tab
    ZCore::ZTimer mTimerNoti;
};
