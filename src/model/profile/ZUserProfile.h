#pragma once

#include "core/ZEventEmitter.h"
#include "engine/Json.h"
#include "model/shop/ZShopPack.h"

#include <array>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace VORN {
enum class EItemType : uint8_t;
}
class ZAccountAvatarInfo;
class ZAccountFrameInfo;
class ZArena;
class ZAssaultV2;
class ZCampaign;
class ZCastle;
class ZCharacter;
class ZCrusade;
class ZCurrencyBlock;
class ZCurrencyRefill;
class ZEnergy;
class ZGlobalGift;
class ZGuild;
class ZGuildActivity;
class ZGuildWar;
class ZItem;
class ZLeaderboard;
class ZMine;
class ZNotice;
class ZReward;
class ZRewardInfo;
class ZRobbery;
class ZSkillPoint;
class ZStats;
class ZTask;
class ZTaskInvestment;
class ZUserProfileLevelInfo;
class ZVIP;

// All that the server says about one account: the player's own, or an opponent's. Held by shared_ptr.
//
// The server stays the authority: what is changed here shows until its next document.
class ZUserProfile : public engine::Object, public std::enable_shared_from_this<ZUserProfile> {
public:
    using Characters = std::vector<std::shared_ptr<ZCharacter>>;
    using Items = std::vector<std::shared_ptr<ZItem>>;
    using Tasks = std::vector<std::shared_ptr<ZTask>>;
    using Offers = std::vector<std::shared_ptr<ZTaskInvestment>>;

    // The balances that can be read, set and watched by number or name.
    enum class EProperties {
        Gold,
        Diamond,
        Energy,
        AGold,
        MGold,
        TrainingPoint,
        LotteryPoint,
        GuildPoint,
        GuildCoin,
        AssaultTicket,
        RobberyTicket,
        CastleTicket,
        CrusadeTicket,
        CrusadeSpecialTicket,
        BossTicket,
        LGTicket,
        LDTicket,
        PkTicket,
        VideoAdsTicket,
    };
    BOOST_DESCRIBE_NESTED_ENUM(EProperties, Gold, Diamond, Energy, AGold, MGold, TrainingPoint, LotteryPoint,
                               GuildPoint, GuildCoin, AssaultTicket, RobberyTicket, CastleTicket,
                               CrusadeTicket, CrusadeSpecialTicket, BossTicket, LGTicket, LDTicket, PkTicket,
                               VideoAdsTicket)

    static constexpr int PROFILE_VERSION = 9;

    ZUserProfile();
    ZUserProfile(const ZUserProfile&) = delete;

    // The player's own; none before the first login.
    static ZUserProfile* Instance();
    // Makes this one the player's own, in place of an earlier one.
    void CreateInstance();
    bool IsPlayer() const { return this == Instance(); }

    // Documents. A bad value is logged and costs only its own key or list element. Only the player's own
    // profile reaches beyond itself: to settings, training, quests and analytics.

    // The answer to a login. False when it holds no profile.
    bool LoadJSON(const engine::Json& data);
    // A whole document, or the keys that have changed. Heroes, items and tasks are updated in place.
    void UpdateProfile(const engine::Json& document);
    // What the answer to an action holds besides: its rewards and the player's guild.
    void UpdateActionResults(const engine::Json& document);
    void UpdateNotice(const engine::Json& data);

    // The account.

    int _Version() const { return mVersion; }
    const std::string& ID() const { return mID; }
    // With the server's prefix, and as it is shown.
    const std::string& FullName() const { return mName; }
    std::string Name() const;
    int Level() const { return mLevel; }
    int Exp() const { return mExp; }
    int AvatarID() const { return mAvatar; }
    int FrameID() const { return mFrame; }
    std::shared_ptr<const ZUserProfileLevelInfo> LevelInfo() const;
    std::shared_ptr<const ZAccountAvatarInfo> AvatarInfo() const;
    std::shared_ptr<const ZAccountFrameInfo> FrameInfo() const;
    // Takes off an avatar or frame whose time has run out; true when it did.
    bool CheckAvatarExpire();
    int Tutorial() const { return mTutorial; }
    void SetTutorial(int step) { mTutorial = step; }
    bool IsTutorial() const;
    int TotalPower() const { return mTotalPower; }
    void SetTotalPower(int power) { mTotalPower = power; }
    // The player's own referral code, the one they entered, and how many have entered theirs.
    const std::string& RefCode() const { return mRefCode; }
    const std::string& RefCodeTo() const { return mRefCodeTo; }
    int RefCodeCount() const { return mRefCodeCount; }
    // What the last document granted.
    int DailyBonus() const { return mDailyBonus; }

    // Balances.

    int Gold() const { return GetField(EProperties::Gold); }
    int Diamond() const { return GetField(EProperties::Diamond); }
    int AGold() const { return GetField(EProperties::AGold); }
    int MGold() const { return GetField(EProperties::MGold); }
    int TrainingPoint() const { return GetField(EProperties::TrainingPoint); }
    int LotteryPoint() const { return GetField(EProperties::LotteryPoint); }
    int GuildCoin() const { return GetField(EProperties::GuildCoin); }
    int AssaultTicket() const { return GetField(EProperties::AssaultTicket); }
    int RobberyTicket() const { return GetField(EProperties::RobberyTicket); }
    int CastleTicket() const { return GetField(EProperties::CastleTicket); }
    int CrusadeTicket() const { return GetField(EProperties::CrusadeTicket); }
    int CrusadeSpecialTicket() const { return GetField(EProperties::CrusadeSpecialTicket); }
    int BossTicket() const { return GetField(EProperties::BossTicket); }
    int LGTicket() const { return GetField(EProperties::LGTicket); }
    int LDTicket() const { return GetField(EProperties::LDTicket); }
    int PkTicket() const { return GetField(EProperties::PkTicket); }
    int VideoAdsTicket() const { return GetField(EProperties::VideoAdsTicket); }
    int RaidTicket() const { return mRaidTicket; }
    int GuildWish() const { return mGuildWish; }
    int GuildReply() const { return mGuildReply; }
    int GuildAttendence() const { return mGuildAttendence; }
    int GuildReceiveAttendence() const { return mGuildReceiveAttendence; }

    int GetField(EProperties property) const;
    // Stores and emits. Guild points belong to the guild, and are only emitted.
    void SetField(EProperties property, int value);
    // The player's own balance by the name of its property, as it is or after adding; -1 for another name.
    static int GetCurrencyValueByString(std::string_view name);
    static int AddCurrencyValueByString(std::string_view name, int amount);

    // These never go below 0. The first three emit.
    void AddGold(int amount);
    void AddDiamond(int amount);
    void AddEnergy(int amount);
    void AddAGold(int amount);
    void AddMGold(int amount);
    void AddRaidTicket(int amount);
    void AddPkTicket(int amount);
    // Up to what the VIP level allows.
    void AddSkillPoint(int amount);

    // The handler gets the new balance, an int.
    void RegisterPropertiesChange(EProperties property, const ZCore::ZEventEmitter::Handler& handler);
    void UnRegisterPropertiesChange(EProperties property, const ZCore::ZEventEmitter::Handler& handler);
    void Emit(EProperties property, int value);

    // One record of each kind, there from the start.

    ZEnergy& Energy() const { return *mEnergy; }
    ZSkillPoint& SkillPoint() const { return *mSkillPoint; }
    ZVIP& VIP() const { return *mVIP; }
    ZCurrencyBlock& CurrencyBlock() const { return *mCurrencyBlock; }
    ZCurrencyRefill& CurrencyRefill() const { return *mCurrencyRefill; }
    ZStats& Stats() const { return *mStats; }
    ZNotice& Notice() const { return *mNotice; }
    ZCampaign& Campaign() const { return *mCampaign; }
    ZArena& Arena() const { return *mArena; }
    ZAssaultV2& AssaultV2() const { return *mAssaultV2; }
    ZCrusade& Crusade() const { return *mCrusade; }
    ZRobbery& Robbery() const { return *mRobbery; }
    ZCastle& Castle() const { return *mCastle; }
    ZMine& Mine() const { return *mMine; }
    ZGuild& Guild() const { return *mGuild; }
    ZGuildActivity& GuildActitity() const { return *mGuildActivity; }
    ZGuildWar& GuildWar() const { return *mGuildWar; }
    ZLeaderboard& Leaderboard() const { return *mLeaderboard; }
    void SetLeaderboard(std::shared_ptr<ZLeaderboard> leaderboard);

    // Heroes and pets. A look-up answers none for one that is not owned.

    const Characters& ListHero() const { return mListHero; }
    const Characters& ListPet() const { return mListPet; }
    std::shared_ptr<ZCharacter> GetCharacter(std::string_view charID) const;
    std::shared_ptr<ZCharacter> GetHero(std::string_view heroID) const;
    std::shared_ptr<ZCharacter> GetPet(std::string_view petID) const;
    Characters GetListCharacter(std::span<const std::string> charIDs) const;
    // Those that the collection lists: of a role in any letter case, or "All".
    void FilterHeroByRole(std::string_view roleName, Characters& output) const;
    void FilterPetByRole(std::string_view roleName, Characters& output) const;
    std::shared_ptr<ZItem> GetSoulStoneOfCharacter(std::string_view charID) const;
    // Slots count from 1.
    std::shared_ptr<ZItem> GetEquipedItem(std::string_view heroID, int itemSlotIndex) const;
    void RemoveCharacter(std::string_view charID);
    // Both lists, the highest level first and within a level the highest power.
    void SortCharactersByStrength();

    // Recomputes the red marks of all heroes and pets, or of these.
    void ForeUpdateHeroNotification();
    void ForeUpdateHeroNotification(std::span<const std::string> listCharacter);
    // Counts them into HeroNoti and PetNoti.
    void UpdateHeroNotificationCheck();
    void CheckCanSummon();
    // How many have a red mark; without any, 1 when another can be summoned.
    int HeroNoti = 0;
    int PetNoti = 0;

    // Items, gems and tablets.

    Items ListItem() const;
    std::shared_ptr<ZItem> GetItem(std::string_view itemID) const;
    int GetQuantityItem(std::string_view itemID) const;
    // "all" leaves the tablets out.
    void FilterItemByType(Items& output, VORN::EItemType type) const;
    // Server milliseconds; -1 for what does not expire.
    int64_t GetItemExpiredTime(std::string_view id) const;
    // The gems that the server last called new.
    std::vector<std::string>& ListNewGemID() { return mListNewGemID; }
    // Gems and tablets come only from the server.
    void AddItem(std::string_view itemID, int quantity);
    void RemoveItem(std::string_view itemID);
    void RemoveGem(std::string_view gemID);
    void RemoveRecipe(std::string_view rcpID);

    // Owned, or it can be crafted.
    bool GetReadyItem(std::string_view itemID) const;
    // Whether the owned materials suffice, when those that are missing are crafted as well.
    bool CheckEnoughItemRecipe(std::string_view itemID, int quantity) const;
    // If they do: queues the crafting, materials first, and answers an ID for each owned unit that it uses
    // up.
    std::vector<std::string> GetItemsRecipeID(std::string_view itemID, int quantity) const;

    // Tasks, offers, shops and gifts.

    Tasks& ListTask() { return mListTask; }
    std::shared_ptr<ZTask> GetTask(std::string_view id) const;
    Offers& ListTaskInvestment() { return mListTaskInvestment; }
    std::shared_ptr<ZTaskInvestment> GetTaskInvestment(std::string_view id) const;
    // By subscription: "reward ID|day|days left", where day 0 stands for the table's own reward.
    std::map<std::string, std::string>& Subscription() { return mSubscription; }
    std::shared_ptr<ZShopPack::ZShopPackItem> GetShopPack(std::string_view name) const;
    // True until the player has received this gift to the whole server.
    bool IsGlobalGiftValid(std::string_view id) const;

    // Rewards.

    // Of the battle whose result is shown.
    ZReward& CurReward() const { return *mCurReward; }
    // What the last action gave, the newest first, as ZReward reads it.
    std::vector<engine::SharedJson>& ListRewardJson() { return mListRewardJson; }
    std::vector<engine::SharedJson>& ListVIPBonusReward() { return mListVIPBonusReward; }
    // Grants a reward row before the server confirms it, and tells whether there is one. What it gave is
    // written to `json`, or else to the front of ListRewardJson.
    void AddReward(int rewardID, const engine::Callback<bool>& callback = nullptr,
                   engine::JsonObject* json = nullptr);
    // Several times; ListRewardJson then holds only these.
    void AddRewards(int rewardID, int number, const engine::Callback<bool>& callback = nullptr);

    // Notes a node's stars on the device, and opens the next one unless that is -1.
    void SetCampaignNode(int nodeID, int star, const engine::Callback<bool>& callback, int unlockedNodeID,
                         int unlockedStar);

private:
    class Document;

    int& Balance(EProperties property) { return mBalances[static_cast<size_t>(property)]; }
    void _AddItem(std::string_view itemID) { AddItem(itemID, 1); }
    engine::JsonObject Grant(const ZRewardInfo& reward);
    void _AddAccountExp(int exp, engine::JsonObject& json);
    void _AddCharacterExp(int exp, engine::JsonObject& json);
    bool _SetCampaignNode(int nodeID, int star);
    bool _AddCampaignNode(int nodeID, int star);

    int mVersion = 0;
    std::string mName;
    std::string mID;
    int mAvatar = 0;
    int mFrame = 0;
    int mTutorial = 0;
    int mTotalPower = 0;
    uint16_t mLevel = 0;
    int mExp = 0;
    std::string mRefCode;
    std::string mRefCodeTo;
    int mRefCodeCount = 0;
    int mDailyBonus = 0;

    // Energy and guild points are kept by their records.
    std::array<int, static_cast<size_t>(EProperties::VideoAdsTicket) + 1> mBalances{};
    int mRaidTicket = 0;
    int mGuildWish = 0;
    int mGuildReply = 0;
    int mGuildAttendence = 0;
    int mGuildReceiveAttendence = 0;
    ZCore::ZEventEmitter mEmitter;

    std::shared_ptr<ZEnergy> mEnergy;
    std::shared_ptr<ZSkillPoint> mSkillPoint;
    std::shared_ptr<ZVIP> mVIP;
    std::shared_ptr<ZCurrencyBlock> mCurrencyBlock;
    std::shared_ptr<ZCurrencyRefill> mCurrencyRefill;
    std::shared_ptr<ZStats> mStats;
    std::shared_ptr<ZNotice> mNotice;
    std::shared_ptr<ZGlobalGift> mGlobalGift;
    ZShopPack mShopPacks;
    std::shared_ptr<ZReward> mCurReward;
    std::shared_ptr<ZCampaign> mCampaign;
    std::shared_ptr<ZArena> mArena;
    std::shared_ptr<ZAssaultV2> mAssaultV2;
    std::shared_ptr<ZCrusade> mCrusade;
    std::shared_ptr<ZRobbery> mRobbery;
    std::shared_ptr<ZCastle> mCastle;
    std::shared_ptr<ZMine> mMine;
    std::shared_ptr<ZGuild> mGuild;
    std::shared_ptr<ZGuildActivity> mGuildActivity;
    std::shared_ptr<ZGuildWar> mGuildWar;
    std::shared_ptr<ZLeaderboard> mLeaderboard;

    Characters mListHero;
    Characters mListPet;
    std::map<std::string, int> mReportedLevels;  // by character: each level-up goes to the analytics once
    Items mListItem;
    Items mListGem;
    Items mListRecipe;
    std::vector<std::string> mListNewGemID;
    std::map<std::string, int64_t, std::less<>> mExpiredItem;
    Tasks mListTask;
    Offers mListTaskInvestment;
    std::map<std::string, std::string> mSubscription;
    std::vector<engine::SharedJson> mListRewardJson;
    std::vector<engine::SharedJson> mListVIPBonusReward;
};
