#pragma once

#include "engine/Event.h"
#include "engine/Json.h"
#include "features/ZEventManager.h"
#include "ui/framework/UxView.h"

class ZTask;

// A text of an event, which may be a language key; "" where there is none.
std::string EventText(const engine::Json* texts, std::string_view key);

// A tab of the notice board.
class CUxEventTab final : public UxRow {
public:
    // None for the task with a deadline.
    void SetData(const ZEventManager::ZEvent* info);
    void SetSelected(bool isActive);
    void SetNoti(bool isNoti) { Need("Noti").Show(isNoti); }
};

// A chore of an event: what it asks for, what it gives, and a button that claims it.
class CUxEventAchivement final : public UxRow {
public:
    void SetData(std::shared_ptr<ZTask> task, std::string eventID);
    void Refresh();

    engine::Event<> OnClaimed;

private:
    void ShowClaimState();
    void OnClickReceive();
    void _OnEventClaimRewardComplete(bool success);

    std::shared_ptr<ZTask> mTask;
    std::string mEventID;
};

// A pack at a lower price, of which there are so many for everybody and so many for each player.
class CUxEventPromotionPack final : public UxRow {
public:
    void SetData(std::shared_ptr<ZTask> task, std::string eventID);

    engine::Event<> OnBought;

private:
    void Refresh();
    void ShowStock(int forEverybody, int forPlayer);
    void ShowPrice();
    void OnClickBuy();
    void _OnEventBuyComplete(const Answer& answer);
    void OnRefused(const Answer& answer);

    std::shared_ptr<ZTask> mTask;
    std::string mEventID;
};

// A refusal in the notice board's own words. One that nobody has foreseen is told in the server's.
struct EventRefusal {
    int code;
    std::string_view reason;
};
void ShowEventRefusal(const ZClientV2::ZResponse& answer, std::initializer_list<EventRefusal> known);
