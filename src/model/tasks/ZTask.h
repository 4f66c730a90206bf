#pragma once

#include "engine/Json.h"

class ZTaskInfo;

// How far the player has come with a task.
class ZTask {
public:
    static constexpr char DOING_TAG[] = "doing";
    static constexpr char DONE_TAG[] = "done";      // its reward waits
    static constexpr char REWARD_TAG[] = "reward";  // its reward was taken

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // From the table or a running event; a placeholder until there is one, never none.
    const std::shared_ptr<ZTaskInfo>& Info() const;
    void SetInfo(std::shared_ptr<ZTaskInfo> info) { mTaskInfo = std::move(info); }
    void SetStatus(std::string status) { Status = std::move(status); }
    void SetCountLimit(int count) { CountLimit = count; }
    // The count that completes it.
    int TargetCount() const;

    // Each only within the daily window of its row.
    bool IsQuestDone() const;
    bool IsQuestReward() const;
    bool IsDisplayQuest() const;

    // For sorting: below, at or above 0. Tasks without an ID, then by ID, then subscriptions.
    struct CompareIDAlphabetTask {
        static int Compare(const ZTask& first, const ZTask& second);
    };
    // None, then by the hour at which they open, then those that are always open.
    struct CompareTimeConditionTask {
        static int Compare(const ZTask* first, const ZTask* second);
    };

    std::string _ID;  // subscriptions have none
    std::string Status;
    int CountTarget = 0;  // its progress
    int CountLimit = 0;   // how often its reward was taken
    std::string TimeToLive;
    std::string Target;
    std::string Action;
    int BeginDayNo = 0;
    std::vector<std::string> ReceivedGift;
    std::string ServerPurchasesRemain;
    bool IsSubscriptionQuest = false;

private:
    mutable std::shared_ptr<ZTaskInfo> mTaskInfo;
};
