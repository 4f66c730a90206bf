#pragma once

#include "engine/Json.h"
#include "engine/Math.h"

#include <array>

namespace engine {
class Sprite;
}

// The numbers that tune the game as a whole, a section for each feature:
// `CDataManager::Instance()->GeneralInfo().Campaign.PieceTimeMs`. A section that the table lacks has its
// defaults.
class ZGeneralInfo {
public:
    // A bad value costs only its own key; the answer tells of all.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    struct AccountInfo {
        struct StarterHero {
            std::string ID;
            int Theme = 0;
        };
        struct LotteryPack {
            int ID = 0;  // of a shop item
            int Level = 0;
            int VIPSEE = 0;
            int VIPBUY = 0;
        };

        // What the player has unlocked, and the hints while it is locked.
        bool IsCanAutoSkill() const;
        bool IsCanXSpeed(int speed) const;
        std::string GetRequiredAuto() const;
        std::string GetRequiredXSpeed(int speed) const;
        // 2: the player may buy the pack; 1: only see it; 0: not even that.
        int IsCanBuyLotteryPackVIP(int id) const;

        int LimitLevel = 0;
        int LimitGrade = 0;
        int RenameDiamond = 0;
        int AutoLevel = 0, AutoVIP = 0;
        int X2Level = 0, X2VIP = 0;
        int X3Level = 0, X3VIP = 0;
        std::string AutoDes, X2Des, X3Des;
        std::vector<StarterHero> StaterHeroes;
        std::vector<LotteryPack> LotteryPacks;
    };

    // The pictures of currencies and rewards, by their names.
    struct MappingInfo {
        // The name itself when it has no picture of another name.
        std::string Map(std::string_view name) const;
        engine::Sprite* GetCurrencyImageWithBoard(std::string_view name) const;
        engine::Sprite* GetCurrencyImageWithoutBoard(std::string_view name) const;
        // How much of a currency the player has.
        int GetValue(std::string_view type) const;

        std::map<std::string, std::string, std::less<>> Avatar;
    };

    // The weights of the formula for a hero's power.
    struct PowerInfo {
        float Factor = 0;
        float ScoreHP = 0;
        float ScoreATK = 0;
        float MinPower = 0;
        float WeightHPRegen = 0;
        float WeightHPLeech = 0;
        float AverageDEF = 0;
        float DefaultATS = 0;
        float FactorATK = 0;
        float ScoreSP = 0;
        float DefaultFR = 0;
        float WeightUlti = 0;
        float WeightSkill = 0;
        float WeightRecipe = 0;
    };

    struct ChatInfo {
        // Between two messages; 0 or less for no wait.
        float GlobalDelaySecond = 30;
        float GuildDelaySecond = 10;
        engine::Color ColorMyName, ColorUserName, ColorSystem;
    };

    // What every mode says: how many go into its battles.
    struct TeamSize {
        int MaxNumHero = 0;
        int MaxNumPet = 0;
    };

    struct CampaignInfo : TeamSize {
        int LimitChapter = 0;
        int PieceTimeMs = 0;
        float SwitchingSpeed = 0;  // of time, between two pieces
        float SlowSpeed = 0;
        int EliteDefaultTurn = 0;  // tries a day
        int FOW_4_3 = 0;
    };

    struct CrusadeInfo : TeamSize {
        int RequiredLevel = 0;
        int MacthTimeMs = 90000;
        int StartDiamond = 0;
        int RevivalDiamond = 0;
        int FOW_4_3 = 0;
    };

    // The attack of a guild war, too.
    struct AssaultInfoV2 : TeamSize {
        // The last price for all levels beyond the list; 0 without one.
        int GetMatchingGold(int costLevel) const;

        int PieceTimeMs = 0;
        int PieceWidth = 0;
        int UsingItemTime = 0;  // seconds for potions between two bases
        int MaxBaseLevel = 3;
        int MatchTicketCost = 0;
        int MatchingResetTime = 0;
        std::vector<int> MatchingGoldCost;
        // The zones of the league table: its even and odd rows, and the lines between its rewards.
        std::array<engine::Color, 2> ColorRankUp, ColorRankStay, ColorRankDown;
        engine::Color ColorRankUpLine, ColorRankStayLine, ColorRankDownLine;
    };

    struct BossInfo : TeamSize {
        int MatchTimeMs = 0;
        int RegisterGuildPoint = 0;
        std::vector<std::string> HealthBarSprites;
    };

    struct ArenaInfo : TeamSize {
        int TurnsPerDay = 0;
        int MatchTimeMs = 0;
        int RequiredLevel = 0;
        int TurnsRegenTime = 0;
        int FOW_16_9 = 0, FOW_3_2 = 0;
    };

    struct RobberyInfo : TeamSize {
        int GetMatchingGold(int costLevel) const;

        int MatchTimeMs = 90000;
        int MatchTicketCost = 0;
        int RevengeDiamondCost = 0;
        std::vector<int> MatchingGoldCost;
        int FOW_16_9 = 0, FOW_3_2 = 0;
    };

    struct CastleInfo : TeamSize {
        // The hour mark that a defender passed at most `epsilonSeconds` ago, or -1.
        int GetDefenseHoursToNoti(int defenseSeconds, int epsilonSeconds) const;

        int PieceTimeMs = 90000;
        std::array<int, 3> ShowDefenseTeamTimes{};  // milliseconds until attackers see each team
        std::vector<int> DefenseHourToNotiCastleLords;
    };

    struct ArtisanInfo {
        float LockGemLevelUp = 0;  // the highest level that may still be upgraded
    };

    AccountInfo Account;
    MappingInfo Mapping;
    ChatInfo Chat;
    CampaignInfo Campaign;
    CrusadeInfo Crusade;
    AssaultInfoV2 AssaultV2;
    BossInfo Boss;
    ArenaInfo Arena;
    RobberyInfo Robbery;
    CastleInfo Castle;
    PowerInfo Power;
    ArtisanInfo Artisan;
};
