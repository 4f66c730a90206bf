#pragma once

#include "engine/Json.h"

// A row of "PaymentTask": a package that is paid once and opens tasks with rich rewards.
class ZTaskInvestmentInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Title() const;
    std::string Description() const;

    std::string _ID;
    std::string Tag;
    std::string Currency;
    int Price = 0;
    std::vector<std::string> TaskIDs;

private:
    std::string mTitle;
    std::string mDescription;
};

// Such a package as it is offered to the player.
class ZTaskInvestment {
public:
    explicit ZTaskInvestment(std::string id) : _ID(std::move(id)) {}

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    std::shared_ptr<ZTaskInvestmentInfo> Info() const;

    bool IsBought() const { return CountExistedReward >= 0; }
    bool IsCompleted() const { return CountExistedReward == 0; }
    // Whether it can be bought now, and until which date in UTC; 0 when it never can.
    bool IsAvailableTime() const;
    int64_t EndAvailableTime() const;
    // Whole seconds until then; 0 afterwards.
    int SecondsOnSale() const;

    std::string _ID;
    std::string Tag;
    int CountExistedReward = 0;  // still to be claimed; negative until it is bought

private:
    // Server milliseconds, both ends included.
    struct Window {
        int64_t begin = 0, end = 0;
    };
    std::optional<Window> mTimeToBuy;
};
