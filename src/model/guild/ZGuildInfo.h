#pragma once

#include "engine/Json.h"

class ZRewardInfo;

// The table "GuildInfo": the limits, prices and rewards of all guilds. What it does not say is 0.
class ZGuildInfo {
public:
    struct BaseInfo {
        struct RenameInfo {
            std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

            int GuildLevel = 0, GuildPoint = 0, Diamond = 0;
        };

        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int CreateDiamond = 0;
        int MaxMember = 0, MaxSenior = 0;
        int MemberMaxPointPerDay = 0;
        RenameInfo Rename;
    };

    struct AttendanceInfo {
        // What each member may take once so many have attended.
        struct RewardInfo {
            struct VIPReward {
                int VIP = 0, RewardID = 0;
            };

            // -1 and none beyond the list.
            int GetVIPAtIndex(int index) const;
            std::shared_ptr<ZRewardInfo> GetRewardInfoAtIndex(int index) const;

            int From = 0, To = 0;
            std::vector<VIPReward> VIPRewards;
        };

        std::vector<RewardInfo> ListReward;  // by ascending From
    };

    struct WarInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
        // For a member who has bought so many. The last price repeats.
        int GetDiamondForExtraAttack(int turn) const;

        // What it takes to register.
        int RegisterNumValidMember = 0, RegisterGuildPoint = 0;
        int FreeAttack = 0;
        int DiamondForRevenge = 0;
        std::vector<int> DiamondForExtraAttacks;
    };

    // What members send each other.
    struct PackInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int _Level = 0;
        std::string Name;  // a language key
        std::string Avatar;
        int PriceGold = 0, PriceDiamond = 0;
        // For the sender.
        int MyRewardEnergy = 0, MyRewardRaidTicket = 0, MyRewardGuildPoint = 0;
    };
    struct ReplyInfo : PackInfo {};
    struct WishInfo : PackInfo {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int ReplyRewardEnergy = 0;
        int PartnerRewardGold = 0, PartnerRewardDiamond = 0;
    };

    // A bad value is logged, and costs only its own key or row.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::shared_ptr<WishInfo> GetWishInfo(int level) const;
    std::shared_ptr<ReplyInfo> GetReplyInfo(int level) const;
    // The marks on the bar of a day's guild points, ascending.
    static std::vector<int> GetGuildPointTargets();

    BaseInfo Base;
    AttendanceInfo Attendance;
    WarInfo War;
    std::vector<std::shared_ptr<WishInfo>> ListWish;
    std::vector<std::shared_ptr<ReplyInfo>> ListReply;
};

// A row of "GuildTaskInfo": something that a guild works on together.
class ZGuildTaskInfo {
public:
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ID, Type;
    std::string Title, Description;  // language keys
    std::string NextID;              // "" for none
    std::string Target;              // the tag of the items that count
    int Turn = 0;                    // how many it takes
    std::string Note;                // "daily_energy" for a mark on the bar of the day
    int GuildCoinForDonate = 0;      // for each item
    int GuildPoint = 0;
    engine::SharedJson Reward;
};
