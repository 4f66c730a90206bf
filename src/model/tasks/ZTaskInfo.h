#pragma once

#include "engine/Json.h"

class ZRewardInfo;
class ZSubscription;

// What a task is: a row of "TaskInfo", or made from an event or a subscription.
class ZTaskInfo {
public:
    // One level of an event's bank chest.
    struct ZBankChest {
        // Its days are counted from DayBegin, which is set before.
        std::optional<engine::ParseError> LoadJson(const engine::Json& data);

        int ChestLevel = 0;
        int Turn = 0;           // the count at which it is reached
        std::string DirectBtn;  // the panel that its button opens
        std::string ChestAvatar;
        int DayBegin = 0;
        std::vector<engine::SharedJson> RewardLogicListByDay;
        std::vector<std::vector<engine::SharedJson>> RewardDisplayListByDay;
        std::vector<int> DayCheckList;
    };

    // In place of a bound, where there is no daily window.
    static constexpr int64_t NoTime = -1;

    // Stands in for a row that cannot be found.
    static std::shared_ptr<ZTaskInfo> CreateNullTask();
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // The "ChestLevelData" of an event, after LoadJSON: tables have none.
    std::optional<engine::ParseError> LoadBankChests(const engine::Json& list);
    // Becomes the daily claim of a subscription.
    void LoadFromSubscription(const ZSubscription& sub, std::string_view subReward, std::string_view subDayNo,
                              std::string_view subDayLeft);

    // In the player's language.
    std::string Title() const;
    std::string Description() const;
    std::string RewardRankLabel() const;
    // The part of Info for that language, else that for all; or none.
    const engine::Json* GetLocalizedDisplayInfo() const;
    std::shared_ptr<ZRewardInfo> RewardInfo() const;

    bool IsTimeConditionTask() const { return TimeConditionBegin != NoTime && TimeConditionEnd != NoTime; }
    bool IsInTimeActiveRange() const;
    bool IsInTimeConditionDisplay() const;
    // It has no window, or its window is open.
    bool IsActiveNow() const { return !IsTimeConditionTask() || IsInTimeActiveRange(); }
    // A day of the calendar; events have tasks in the same place.
    bool IsSignInDay() const { return Place == "PopupDaily" && !SignInAva.empty(); }
    bool HasPopup() const { return !PopupInfoID.empty() && PopupInfoID != "null"; }

    std::string _ID;
    std::string Icon;
    std::string Type;   // the journal's tab: "main", "daily", "achievement"; or "event"
    std::string Place;  // "PopupDaily" for a day of the calendar
    std::string Tag;
    bool IsShowed = false;
    bool IsDummy = false;  // made by CreateNullTask

    // What it counts, and how far.
    std::string Target;
    std::string Action;
    std::string Mode;
    int Turn = 0;
    std::string Redirect;

    // What it gives.
    int RewardID = 0;
    engine::SharedJson RawReward;  // in place of a row
    int Limit = 0;                 // of claims; -1 for none
    std::string PopupInfoID;       // shown when it is done

    // When it counts and when it is listed, in milliseconds after midnight in UTC.
    int64_t TimeConditionBegin = 0, TimeConditionEnd = 0;
    int64_t TimeConditionAppearBegin = 0, TimeConditionAppearEnd = 0;

    // A day of the calendar; from that VIP level on its reward is multiplied.
    std::string SignInAva;
    int SignInQuantity = 0;
    int SignInVIP = 0;
    int SignInMultiply = 0;

    std::string SubscriptionID;
    std::string SubscriptionDayNo;
    std::string SubscriptionReward;
    std::string SubscriptionDayLeft;

    // Events. The documents are objects, or none.
    int MaxServerPurchases = 0;
    int MaxIndividualPurchases = 0;
    engine::SharedJson Info;  // by language
    engine::SharedJson Display;
    engine::SharedJson Price;
    int DayBegin = 0;
    std::vector<ZBankChest> BankChestList;

private:
    void EmptyDocuments();

    std::string mTitle;
    std::string mDes;
    std::string mRewardRankLabel;
};
