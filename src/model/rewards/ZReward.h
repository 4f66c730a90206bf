#pragma once

#include "engine/Json.h"

class ZItemInfo;

// The amounts that a bundle grants.
struct RewardCounters {
    int Exp = 0;
    int Gold = 0;
    int AGold = 0;
    int MGold = 0;
    int MTrain = 0;  // training points
    int LotteryPoint = 0;
    int Diamond = 0;
    int Energy = 0;
    int GuildPoint = 0;
    int GuildCoin = 0;
    int RaidTicket = 0;
    int LGTicket = 0;
    int LDTicket = 0;
    int AssaultTicket = 0;
    int CrusadeTicket = 0;
    int CrusadeSpecialTicket = 0;
    int PkTicket = 0;
    int BossTicket = 0;
    int CastleTicket = 0;
    int AssaultHP = 0;
    int AssaultFP = 0;
    int AssaultRP = 0;
    int SkillPoint = 0;
};

// A bundle: what one answer or event grants, for screens to show. The new totals come with the profile.
class ZReward : public RewardCounters {
public:
    struct AccountExpReward {
        int PreLevel = 0, NewLevel = 0, IncExp = 0;
    };
    struct CharacterExpReward {
        std::string _ID;
        int PreLevel = 0, NewLevel = 0, IncExp = 0;
    };
    // Each item once with its count, in the order of their first units.
    using ItemCounts = std::vector<std::pair<std::string, int>>;

    // Replaces all that it held but the tracking ID.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Takes on the other's amounts, items and heroes.
    void Add(const ZReward& other);

    ItemCounts GetItemStatistical() const;
    ItemCounts GetGraduatedItemStatistical() const;

    std::optional<AccountExpReward> AccountExp;
    std::vector<CharacterExpReward> ListCharacterExp;
    // One entry a unit.
    std::vector<std::shared_ptr<ZItemInfo>> ListItemInfo;
    std::vector<std::shared_ptr<ZItemInfo>> ListGraduatedItemInfo;
    std::vector<std::string> ListCharacter;  // new heroes and pets
    std::vector<std::string> ListGemData;    // "<type>~<ID>"
    std::string TrackingID;
};
