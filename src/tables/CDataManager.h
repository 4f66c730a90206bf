#pragma once

#include "battle/skills/SkillTypes.h"
#include "engine/Object.h"
#include "engine/Singleton.h"
#include "tables/Table.h"

namespace VORN {
enum class EEntityDataFields : uint8_t;
}
class ZTask;
namespace ZBehaviorTree {
class ZBehavior;
struct ActionMap;
struct ConditionMap;
}  // namespace ZBehaviorTree

// The store of all static tables and definitions; each is read on first use and kept for the run. A look-up
// answers the first row that matches, or none.
//
// Half the game includes this header, so it knows no class but by name. Each topic has a section here and a
// source of its own, CDataManager.<Topic>.cpp. A new table is one line, which declares its row class as well.
class CDataManager : public engine::Singleton<CDataManager> {
public:
    CDataManager();
    ~CDataManager();

    // Reads what the game needs at once, anew, when the content packages are in place.
    void PreloadTables();

    // Two characters closer than this overlap.
    static constexpr float OVERPLAP_DISTANCE = 25;
    // Styles of floating texts.
    static constexpr char ANIM_DEFAULT[] = "Text_Default";
    static constexpr char ANIM_DAMAGE_BASIC[] = "Text_DamageBasic";
    static constexpr char ANIM_DAMAGE_BASIC_WRONG[] = "Text_DamgeBasic";
    static constexpr char FONT_WHITE[] = "Text_White";
    static constexpr char FONT_RED[] = "Text_Red";
    static constexpr char FONT_BLUE[] = "Text_Blue";
    // Folders of the content.
    static constexpr char FSMCONFIGDIR[] = "Configs/FSM/";
    static constexpr char BEHAVIORCONFIGDIR[] = "Configs/FSM/";
    static constexpr char PATHFINDCONFIGDIR[] = "Configs/PathFind/";
    static constexpr char SFX_TUTORIAL_BASE_PATH[] = "Audios/SoundFXs/Tutorial/";
    static constexpr char SFX_CHARACTER_BASE_PATH[] = "Audios/SoundFXs/Characters/";
    static constexpr char SFX_COMMON_BASE_PATH[] = "Audios/SoundFXs/Common/";
    static constexpr char SFX_UI_BASE_PATH[] = "Audios/SoundFXs/UI/";
    static constexpr char BGM_MUSIC_BASE_PATH[] = "Audios/Musics/Bg/";
    static constexpr char BGM_COMMON_BASE_PATH[] = "Audios/Musics/Common/";
    // What is played after a battle.
    static constexpr const char* BGM_MISSION_VICTORY[] = {"victory", "victory_02"};
    static constexpr const char* BGM_MISSION_LOSE[] = {"lose", "lose_02"};

    // ---- Heroes and pets

    Table<class ZCharacterInfo> ListCharacterInfo{"CharacterInfo", "LoadCharacterInfo"};
    Table<struct ZCharacterLevelInfo> ListCharacterLevelInfo{"CharacterLevelInfo",
                                                             "LoadListCharacterLevelInfo"};
    Table<struct ZCharacterQualityInfo> ListCharacterQualityInfo{"CharacterQualityInfo",
                                                                 "LoadListCharacterQualityInfo"};
    Table<struct ZCharacterStarInfo> ListCharacterStarInfo{"CharacterStarInfo", "LoadListCharacterStarInfo"};
    Table<struct ZCharacterGradeInfo> ListCharacterGradeInfo{"CharacterGradeInfo",
                                                             "LoadListCharacterGradeInfo"};
    Table<struct ZScaleInfo> ListScaleInfo{"ScaleInfo", "LoadListScaleInfo"};
    Table<struct ZAttributeScale> ListAttributeScale{"AttributeScale", "LoadListAttributeScale"};
    Table<struct ZFateDisplay> ListFateDisplay{"FateDisplay", "LoadListFateDisplay"};
    const Rows<class ZCharacterGradeAttributeInfo>& ListCharacterGradeAttributeInfo();
    std::shared_ptr<class ZPowerInfo> PowerInfo();

    std::shared_ptr<ZCharacterInfo> GetCharacterInfo(std::string_view characterID);
    // The visible ones of a role, in any letter case; all of them for "All" or "".
    Rows<ZCharacterInfo> FilterHeroInfoByRole(std::string_view roleName);
    Rows<ZCharacterInfo> FilterPetInfoByRole(std::string_view roleName);
    std::shared_ptr<ZCharacterLevelInfo> GetCharacterLevelInfo(int level);
    std::shared_ptr<ZCharacterQualityInfo> GetCharacterQualityInfo(int quality);
    std::shared_ptr<ZCharacterStarInfo> GetCharacterStarInfo(int star);
    std::shared_ptr<ZCharacterStarInfo> GetCharacterDefaultStarInfo(std::string_view characterID);
    std::shared_ptr<ZCharacterGradeInfo> GetCharacterGradeInfo(int grade);
    std::shared_ptr<ZCharacterGradeAttributeInfo> GetCharacterGradeAttributeInfo(std::string_view id);
    std::shared_ptr<ZScaleInfo> GetScaleInfo(std::string_view label);
    // How a stat is shown: times 1 and without decimals, unless a row says otherwise.
    int GetAttributeScale(std::string_view attribute);
    int GetAttributeDecimalDigits(std::string_view attribute);
    std::shared_ptr<ZFateDisplay> GetFateDisplayByCharID(std::string_view characterID);

private:
    void LoadListCharacterGradeAttributeInfo();
    void LoadPowerInfo();

    std::optional<Rows<ZCharacterGradeAttributeInfo>> mListCharacterGradeAttributeInfo;
    std::shared_ptr<ZPowerInfo> mPowerInfo;

public:
    // ---- Cheering

    Table<struct ZCharacterCheerInfo> ListCharacterCheerInfo{"CharacterCheerInfo",
                                                             "LoadListCharacterCheerInfo"};
    Table<struct ZCheerSlotInfo> ListCheerSlotInfo{"CheerSlotInfo", "LoadListCheerSlotInfo"};
    Table<struct ZCheerAttributeMapping> ListCheerAttributeMapping{"CheerAttributeMapping",
                                                                   "LoadListCheerAttributeMapping"};

    // Who may cheer for a hero.
    std::vector<std::string> GetListCheerTeamID(std::string_view characterID);
    std::shared_ptr<ZCheerSlotInfo> GetCheerSlotInfo(int slot);
    std::shared_ptr<ZCheerAttributeMapping> GetCheerAttributeMapping(int star);
    // The three stats that a hero's cheering raises; None where there is none.
    std::array<VORN::EEntityDataFields, 3> GetBonusAttribute(std::string_view charID);
    // The stat behind a key of the cheer table; damage is that of the hero's element.
    VORN::EEntityDataFields GetDataFieldCheer(std::string_view dfKey, std::string_view charID);
    // By how much a stat rises through a hero of so many stars.
    float GetAttribute(VORN::EEntityDataFields df, int star);

    // ---- Skills as screens show them

    Table<class ZSkillInfo> ListSkillInfo{"SkillInfo", "LoadListSkillInfo"};
    Table<struct ZSkillLevelInfo> ListSkillLevelInfo{"SkillLevelInfo", "LoadListSkillLevelInfo"};
    Table<struct ZCombinationSkillMapping> ListCombinationSkillMapping{"CombinationSkillMapping",
                                                                       "LoadCombinationSkillMapping"};

    std::shared_ptr<ZSkillInfo> GetSkillInfo(std::string_view skillID);
    // Those of a hero, in the order of the slots.
    void GetSkillInfo(std::string_view heroID, Rows<ZSkillInfo>& output);
    std::shared_ptr<ZSkillLevelInfo> GetSkillLevelInfo(int level);
    // The pair in this order only.
    std::shared_ptr<ZCombinationSkillMapping> GetCombinationSkillMapping(std::string_view firstHeroID,
                                                                         std::string_view secondHeroID);
    std::shared_ptr<ZCombinationSkillMapping> GetCombinationSkillMapping(std::string_view heroID);

    // ---- Character definitions

    // How a character fights; none without a definition. The first call gives a copy, whatever was asked for.
    std::shared_ptr<class CCharacterData> GetCharacterData(std::string_view characterID, bool isClone);
    // Appends the definition to those that are known; false when there is no such file.
    bool LoadCharacter(std::string_view characterID);
    // A text that cannot be read appends nothing.
    void ParseCharacter(std::string_view content, std::string_view characterID);
    // Loads it unless it is known.
    void CacheCharacterData(std::string_view characterID);
    // The ID of its picture, which is remembered; none for whom or what there is no such thing.
    std::optional<std::string> QuickLookupAvatar(std::string_view characterID);
    std::optional<std::string> QuickLookupItemAvatar(std::string_view itemID);

    // What a character gains at certain levels; none for most.
    std::shared_ptr<class CBuffData> GetBuffData(std::string_view characterID);
    void CacheCharBuffData(std::string_view characterID) { GetBuffData(characterID); }
    // False when the index does not list the character, or its file is missing.
    bool LoadBuff(std::string_view characterID);
    void ParseBuff(std::string_view content, std::string_view characterID);

private:
    Rows<CCharacterData> mListCharacterData;
    engine::SharedJson mCharacterTraits;
    std::map<std::string, std::string, std::less<>> mDBAvatarLookup, mDBAvatarItemLookup;
    Rows<CBuffData> mListBuffData;
    std::optional<std::vector<std::string>> mValidBuffList;

public:
    // ---- Skill definitions

    void LoadSkillConfig(bool isForce);
    // Replaces all skills. A fault ends the reading; the skills before it stay.
    void ParseSkillConfig(std::string_view content);
    // These three do not load. Of two skills with one ID, GetSkillData answers the last.
    const Rows<class CSkillComponentData>& ListSkillComponentData() const { return mListSkillComponentData; }
    std::shared_ptr<CSkillComponentData> GetSkillData(uint32_t skillID) const;
    std::shared_ptr<CSkillComponentData> GetSkillComponentData(int skillID) const;
    // A skill as it is written.
    engine::SharedJson GetSkillConfig(uint32_t skillID);
    // The last entry of its "Data" that begins at this level or below, or else the first; none without any.
    static const engine::Json* ChoiceBaseSkillLevel(const engine::Json& skill, uint32_t level);
    // The figures of that entry, grown by what "LevelData" gives a hero of this quality for each level.
    static SkillValues SkillLevelup(const engine::Json& skill, const engine::Json& dataFields, int level,
                                    int quality);

private:
    Rows<CSkillComponentData> mListSkillComponentData;
    std::map<uint32_t, std::shared_ptr<CSkillComponentData>> mMappingSkillData;
    std::optional<std::map<uint32_t, engine::SharedJson>> mListSkillDB;  // none until they are loaded

public:
    // ---- Animations and behaviour trees

    // In seconds; 1 for a clip that is not listed.
    float GetCharacterAnimationLength(std::string_view clipName);
    // The events of a character's animations: none without a file, and empty for a bad one.
    using AnimStates = std::shared_ptr<std::vector<struct CAnimStateConfig>>;
    AnimStates GetAnimStateConfig(const std::string& characterID);
    AnimStates ParseListStateAnim(std::string_view content, const std::string& characterID);
    // A tree of the caller's own; none without a sound diagram of that name.
    std::unique_ptr<ZBehaviorTree::ZBehavior> LoadBehaviorTree(
        const std::string& behaviorName, const ZBehaviorTree::ActionMap& actionMap,
        const ZBehaviorTree::ConditionMap& conditionMap);

private:
    void LoadCharacterAnimationInfo();
    AnimStates LoadListAnimState(const std::string& characterID);

    std::shared_ptr<const boost::json::value> mCharacterAnimationLength;
    std::map<std::string, AnimStates> mDicCharAnimStateConfig;
    std::map<std::string, std::string> mBehaviorTreeLookup;

public:
    // ---- Floating texts

    Table<struct ZTextAP> ListTextAP{"TextAP", "LoadListTextAP"};

    // The last row of that name.
    std::shared_ptr<ZTextAP> GetTextAPByName(std::string_view name);
    // The style that tells of a stat going up, or down.
    std::shared_ptr<ZTextAP> GetTextAPDataFieldID(VORN::EEntityDataFields dataFieldID, bool increase);

    // ---- Configuration: each record is none while its file is missing

    std::shared_ptr<class CGameplayConfig> GameplayConfig();
    std::shared_ptr<class CNodeDifficultyConfig> NodeDifficultyConfig();
    std::shared_ptr<class CFateInfoConfig> FateInfoConfig();
    std::shared_ptr<class CMineConfig> MineConfig();
    void LoadGameplayConfig(bool isForce);
    void LoadNodeDifficultyConfig();
    void LoadFateInfoConfig();
    void LoadMineConfig();
    // Each creates or fills its record.
    void ParseGameplayConfig(std::string_view content);
    void ParseNodeDifficultConfig(std::string_view content);
    void ParseFateInfoConfig(std::string_view content);
    void ParseMineConfig(std::string_view content);
    void ParseMineLevelConfig(std::string_view content);

private:
    std::shared_ptr<CGameplayConfig> mGameplayConfig;
    std::shared_ptr<CNodeDifficultyConfig> mNodeDifficultyConfig;
    std::shared_ptr<CFateInfoConfig> mFateInfoConfig;
    std::shared_ptr<CMineConfig> mMineConfig;

public:
    // ---- The campaign

    Table<class ZNodeInfo> ListNodeInfo{"NodeInfo", "LoadListNodeInfo"};
    Table<struct ZCampaignChapterInfo> ListCampaignChapterInfo{"CampaignChapterInfo",
                                                               "LoadListCampaignChapterInfo"};
    // In the last battle.
    int EarnedCampaignStars = 0;

    // These three log what they do not find.
    std::shared_ptr<ZNodeInfo> GetNodeInfo(int nodeID);
    std::shared_ptr<ZNodeInfo> GetNextEliteNode(int curEliteNodeID);
    std::shared_ptr<ZNodeInfo> GetNextNormalNodeOfEliteNode(int nextEliteNodeID);
    std::shared_ptr<ZCampaignChapterInfo> GetCampaignChapterInfo(int chapter);

    // ---- The battle that is being prepared

    // Its match record: at most one is held, until the next builder drops it.
    std::shared_ptr<class CHookMatchInfo> HookMatchInfo;
    std::shared_ptr<class CCampaignMatchInfo> CampaignMatchInfo;
    std::shared_ptr<class CBossMatchInfo> BossMatchInfo;
    std::shared_ptr<class CCastleMatchInfo> CastleMatchInfo;
    std::shared_ptr<class CAssaultV2MatchInfo> AssaultV2MatchInfo;
    std::shared_ptr<class CArenaMatchV1Info> ArenaMatchV1Info;
    std::shared_ptr<class CRobberyMatchInfo> RobberyMatchInfo;
    std::shared_ptr<class CMultiMatchInfo> MultiMatchInfo;
    std::shared_ptr<class CReplayViewerInfo> ReplayViewerInfo;
    // Whose characters attack, and whose defend. Either may be the player's own profile.
    std::shared_ptr<class ZUserProfile> FakeProfileA, FakeProfileB;
    // The drops that the server has rolled in advance, until the battle takes them.
    engine::SharedJson CampaignPreReward;
    engine::Ref<class CInput> Input;

    // The builders. A side whose profile is not given is the player's; in arena and robbery the defender then
    // stays who it was.
    void LoadHookMatchInfo();
    void LoadCampaignMatchInfo(std::string matchID, int randomSeed, int nodeID,
                               const std::vector<std::string>& selectedCharIDs,
                               const engine::Json* userProfileData);
    void LoadCastleMatchInfo(std::string matchID, int castleNodeID, int randomSeed, int buffID,
                             const engine::Json* attackerProfile, const engine::Json* defenderProfile);
    void LoadBossMatchInfo(std::string matchID, int randomSeed, int nodeID, std::string bossID,
                           const std::vector<std::string>& selectedCharacters,
                           const engine::Json* userProfileData);
    void LoadAssaultV2MatchInfo(std::string matchID, int randomSeed, std::vector<std::string> selectedCharIDs,
                                const engine::Json* attackerProfile, const engine::Json* defenderProfile);
    void LoadArenaV1MatchInfo(std::string matchID, int randomSeed, const engine::Json* userProfileData,
                              const engine::Json* enemyProfileData);
    void LoadRobberyMatchInfo(std::string matchID, int randomSeed, const engine::Json* myProfileData,
                              const engine::Json* enemyProfileData);
    void LoadMultiMatchInfo(std::string matchID, int randomSeed, int nodeID);
    // False, and no record is held, when the file cannot be read.
    bool LoadReplayViewerInfo(std::string localPath);

    // The layout of its node. Each kind stays until another of its kind is read.
    std::shared_ptr<class CHookNodeConfig> HookNodeConfig;
    std::shared_ptr<class CCampaignNodeConfig> CampaignNodeConfig;
    std::shared_ptr<class CBossNodeConfig> BossNodeConfig;
    std::shared_ptr<class CCastleNodeConfig> CastleNodeConfig;
    std::shared_ptr<class CAssaultV2NodeConfig> AssaultV2NodeConfig;
    std::shared_ptr<class CArenaNodeConfig> MultiNodeConfig;
    std::shared_ptr<class CArenaV1Config> ArenaV1Config, RobberyConfig;

    // Reads a file of "Configs/Nodes/" as the kind of the match record. False when it is missing or has a
    // fault: the layout then holds what was read, and nothing of an earlier battle.
    bool LoadLogicNode(std::string_view nodeID);
    bool ParseLogicNode(std::string_view content, std::string_view nodeID);

    // What the pools should have ready for a character; "default" has the particles of every battle.
    struct PreloadList GetPreloadParticles(const std::string& characterID);
    PreloadList GetPreloadFSM(const std::string& characterID);
    PreloadList GetPreloadSfx(const std::string& characterID, std::string_view model);
    PreloadList GetPreloadLineRenderer(const std::string& characterID);
    // Floating texts and health bars.
    PreloadList GetPreloadUx();

private:
    void ResetMatchInfo();
    void ReadLayout(const engine::Json& file, std::string& marker);

    std::map<std::string, std::shared_ptr<const PreloadList>> mDicPreloadResources;  // by character
    std::map<std::string, std::shared_ptr<const PreloadList>> mDicPreloadUtils;      // by path
    std::optional<std::vector<std::string>> mValidLineRenderList;

public:
    // ---- Crusade, boss, castle, assault and arena

    Table<class ZCrusadePackageInfo> ListCrusadePackageInfo{"Crusade", "LoadListCrusadePackageInfo"};
    Table<class ZCrusadeRequirementInfo> ListCrusadeRequirementInfo{"CrusadeRequirement",
                                                                    "LoadListCrusadeRequirementInfo"};
    Table<class ZBossPackageInfo> ListBossPackageInfo{"BossPackage", "LoadListBossPackageInfo"};
    Table<struct ZBossInfo> ListBossInfo{"Boss", "LoadListBossInfo"};
    SingleTable<class ZBossRewardInfo> BossRewardInfo{"BossReward", "LoadListBossRewardInfo"};
    Table<class ZBossGuildRewardInfo> ListBossGuildRewardInfo{"BossGuildReward",
                                                              "LoadListBossGuildRewardInfo"};
    Table<class ZCastleNodeInfo> ListCastleNodeInfo{"CastleNode", "LoadListCastleNodeInfo"};
    Table<class ZCastleBuffInfo> ListCastleBuffInfo{"CastleBuff", "LoadListCastleBuffInfo"};
    Table<class ZCastleWorshipInfo> ListCastleWorshipInfo{"CastleWorship", "LoadListCastleWorshipInfo"};
    SingleTable<class ZCastleDailyRewardInfo> CastleDailyRewardInfo{"CastleDailyReward",
                                                                    "LoadCastleDailyRewardInfo"};
    SingleTable<class ZAssaultInfo> AssaultInfo{"ArenaInfo", "LoadArenaInfo"};
    Table<class ZAssaultLeagueInfo> ListAssaultLeagueInfo{"AssaultLeague", "LoadAssaultLeagueInfo"};
    Table<class ZAssaultLeagueRewardInfo> ListAssaultLeagueRewardInfo{"AssaultLeagueReward",
                                                                      "LoadListAssaultLeagueRewardInfo"};
    Table<struct ZPKMessage> ListPKMessage{"PKMessage", "LoadListPKMessage"};
    // None while one of its six files is missing.
    std::shared_ptr<class ZAssaultV2Info> AssaultV2Info();

    std::shared_ptr<ZCrusadePackageInfo> GetCrusadePackageInfo(int pack);
    std::shared_ptr<ZCrusadeRequirementInfo> GetCrusadeRequirementInfo(int id);
    std::shared_ptr<ZBossPackageInfo> GetBossPackageInfo(int pack);
    std::shared_ptr<ZBossInfo> GetBossInfo(std::string_view id);
    std::shared_ptr<ZBossGuildRewardInfo> GetBossGuildRewardInfo(int guildRank);
    std::shared_ptr<ZCastleNodeInfo> GetCastleNodeInfo(int nodeID);
    std::shared_ptr<ZCastleBuffInfo> GetCastleBuffInfo(int id);
    std::shared_ptr<ZCastleWorshipInfo> GetCastleWorshipInfo(int id);
    std::shared_ptr<struct ZAssaultDefenseInfo> GetArenaDefenseInfo(int defenseLevel);
    std::shared_ptr<ZAssaultLeagueInfo> GetAssaultLeagueInfo(int id);
    std::shared_ptr<ZAssaultLeagueRewardInfo> GetAssaultLeagueRewardInfo(int id);
    std::shared_ptr<class ZArenaV1Generation> GetArenaGeneration(std::string_view id);
    std::shared_ptr<class ZArenaV2Generation> GetArena2Generation(std::string_view id);
    std::shared_ptr<ZPKMessage> GetPKMessageByID(std::string_view id);

private:
    void LoadAssaultV2Info();

    std::shared_ptr<ZAssaultV2Info> mAssaultV2Info;
    Table<ZArenaV1Generation> mListArenaV1Generation{"ArenaV1Pack", "ArenaV1Pack"};
    Table<ZArenaV2Generation> mListArenaV2Generation{"ArenaV2Pack", "ArenaV2Pack"};

public:
    // ---- Guilds

    SingleTable<class ZGuildInfo> GuildInfo{"GuildInfo", "LoadGuildInfo"};
    Table<class ZGuildTaskInfo> ListGuildTaskInfo{"GuildTaskInfo", "LoadListGuildTaskInfo"};
    Table<class ZGuildAvatarInfo> ListGuildAvatarInfo{"AvatarGuildInfo", "LoadListGuildAvatarInfo"};
    Table<class ZGuildFrameInfo> ListGuildFrameInfo{"FrameGuildInfo", "LoadListGuildFrameInfo"};

    std::shared_ptr<ZGuildTaskInfo> GetGuildTaskByID(std::string_view id);
    // The first picture for an index that no row has.
    std::shared_ptr<ZGuildAvatarInfo> GetGuildAvatarInfo(int id);
    std::shared_ptr<ZGuildFrameInfo> GetGuildFrameInfo(int id);

    // ---- The account

    Table<class ZUserProfileLevelInfo> ListUserProfileLevelInfo{"UserProfileLevelInfo",
                                                                "LoadListUserProfileLevelInfo"};
    Table<class ZCurrencyInfo> ListCurrencyInfo{"CurrencyInfo", "LoadCurrencyInfo"};
    Table<class ZVIPInfo> ListVIPInfo{"VIPInfo", "LoadListVIPInfo"};
    Table<class ZVIPBonusReward> ListVIPBonusReward{"VIPBonusReward", "LoadListVIPBonusReward"};
    Table<class ZAccountAvatarInfo> ListAccountAvatarInfo{"AvatarAccountInfo", "LoadListAccountAvatarInfo"};
    Table<class ZAccountFrameInfo> ListAccountFrameInfo{"FrameAccountInfo", "LoadListAccountFrameInfo"};
    Table<class ZThemeInfo> ListThemeInfo{"ThemeInfo", "LoadListThemeInfo"};
    Table<class ZLoadingThemeInfo> ListLoadingThemeInfo{"LoadingTheme", "LoadListLoadingTheme"};
    // The numbers that tune the whole game; their defaults while the file is missing.
    const class ZGeneralInfo& GeneralInfo();
    // By ascending level.
    const Rows<class ZUnlockProgression>& ListUnlockProgression();

    std::shared_ptr<ZUserProfileLevelInfo> GetUserProfileLevelInfo(int level);
    std::shared_ptr<ZCurrencyInfo> GetCurrencyInfo(std::string_view name);
    std::shared_ptr<ZUnlockProgression> GetUnlockProgression(std::string_view id);
    // The step that an account of that level has reached; the first one below all steps.
    std::shared_ptr<ZUnlockProgression> GetUnlockProgression(int lv);
    // Tells the level that opens a locked panel. Nothing is locked before the unlock table was first used.
    bool IsPanelLockAtLevel(std::string_view panel, int lv, int& unlockLv) const;
    std::shared_ptr<ZVIPInfo> GetVIPInfo(int vip);
    // The first VIP level with that guild level; 1 when none has it.
    int GetVIPByGuildWish(int wishLevel);
    int GetVIPByGuildReply(int replyLevel);
    std::shared_ptr<ZVIPInfo> GetVIPHasGuildCoinBonusGreater(int bonus);
    Rows<ZVIPBonusReward> GetVIPBonusRewardList(int vip);
    // The first picture for an index that no row has.
    std::shared_ptr<ZAccountAvatarInfo> GetAccountAvatarInfo(int id);
    std::shared_ptr<ZAccountFrameInfo> GetAccountFrameInfo(int id);
    std::shared_ptr<ZThemeInfo> GetThemeInfo(int id);

private:
    void LoadListUnlockProgression();

    SingleTable<ZGeneralInfo> mGeneralInfo{"GeneralInfo", "LoadGeneralInfo"};
    Table<ZUnlockProgression> mListUnlockProgression{"UnlockProgression", "LoadListUnlockProgression"};
    Rows<ZUnlockProgression> mUnlocksByLevel;
    std::map<std::string, int, std::less<>> mPanelLevelLock;

public:
    // ---- Items, rewards and shops

    Table<class ZItemInfo> ListItemInfo{"ItemInfo", "LoadListItemInfo"};
    Table<class ZItemStarInfo> ListItemStarInfo{"ItemStarInfo", "LoadItemStarInfo"};
    Table<class ZRewardInfo> ListRewardInfo{"RewardInfo", "LoadListRewardInfo"};
    Table<class ZShopItemInfo> ListShopItemInfo{"ShopItem", "LoadListShopItemInfo"};
    Table<class ZShopPackInfo> ListShopPack{"ShopPack", "ShopPack"};

    std::shared_ptr<ZItemInfo> GetItemInfo(std::string_view itemID);
    std::shared_ptr<ZItemStarInfo> GetItemStarInfo(std::string_view itemID);
    std::shared_ptr<ZRewardInfo> GetRewardInfo(int rewardID);
    Rows<ZShopItemInfo> GetShopItemByShopCatalog(std::string_view catalog);
    // The numbers as plain decimal texts.
    std::shared_ptr<ZShopItemInfo> GetShopItemByID(std::string_view id);
    std::shared_ptr<ZShopItemInfo> GetShopItemByRewardID(std::string_view rewardID);
    std::shared_ptr<ZShopPackInfo> GetShopPackageByID(std::string_view id);

    // These tables have objects of their own, such as ZGemRare::Instance(), which are empty until then.
    void LoadGemRare();
    void LoadGemOffsetRate();
    void LoadGemLevelUp();
    void LoadRecipeInfo();
    void LoadHeroTraining_Level();
    void LoadHeroTraining_General();
    void LoadHeroTraining_Attributes();

    // ---- Purchases with real money

    SingleTable<class ZIAPInfo> IAPInfo{"IAPInfo", "LoadIAPInfo"};
    Table<class ZIAPPackPriceMapping> ListIAPPackPriceMapping{"IAPPackPriceMapping",
                                                              "LoadListIAPPackPriceMapping"};
    Table<class ZSubscription> ListSubscription{"Subscription", "LoadListSubscription"};
    const Rows<class ZProductInfo>& ListProductInfo();

    // Takes the catalogue from a server in place of the file. Its three lists follow when they are forced.
    void LoadIAPInfo(const std::optional<std::string>& content);
    void LoadListPackInfo(bool isForce);
    void LoadListProductInfo(bool isForce);
    void LoadListStoreInfo(bool isForce);

    // What is on sale now.
    Rows<class ZPackInfo> GetListPackInfoAvailable();
    Rows<class ZStoreInfo> GetListStoreInfoAvailable();
    static bool CheckAvailableStoreInfo(std::string_view productID);
    std::shared_ptr<ZStoreInfo> GetStoreInfoByStoreInfoID(std::string_view storeInfoID);
    std::shared_ptr<ZStoreInfo> GetStoreInfoByProductID(std::string_view productInfoID);
    // The store's name of a product, passing over names that contain `notInclude`.
    std::optional<std::string> GetProductID(std::string_view productInfoID, std::string_view notInclude);
    std::shared_ptr<ZSubscription> GetSubscriptionByID(std::string_view subscriptionID);
    std::shared_ptr<ZSubscription> GetSubscriptionByStoreID(std::string_view storeInfoID);
    // Days count from 1 to 30.
    std::optional<std::string> GetRewardIDBySubscriptionID(std::string_view subscriptionID, int day);

private:
    Table<ZPackInfo> mListPackInfo{"PackInfo"};
    Table<ZProductInfo> mListProductInfo{"ProductInfo"};
    Table<ZStoreInfo> mListStoreInfo{"StoreInfo"};

public:
    // ---- Tasks

    Table<class ZTaskInfo> ListTaskInfo{"TaskInfo", "LoadTaskInfo"};
    Table<class ZTaskInvestmentInfo> ListTaskInvestmentInfo{"PaymentTask", "LoadListTaskInvestmentInfo"};
    Table<class ZPopupInfo> ListPopupInfo{"PopupInfo", "LoadListPopupInfo"};

    std::shared_ptr<ZTaskInfo> GetTaskByID(std::string_view id);
    std::shared_ptr<ZTaskInvestmentInfo> GetTaskInvestmentByID(std::string_view id);
    std::shared_ptr<ZPopupInfo> GetPopupInfo(std::string_view popupInfoID);
    // Among the player's own tasks.
    std::shared_ptr<ZTask> GetTaskByPopupInfoID(std::string_view popupInfoID);
    std::shared_ptr<ZTask> GetTaskByTaskD(std::string_view taskID);

    // ---- What players write

    // Whether it may not be used as a name.
    bool CheckForbiddenText(std::string_view sentence);
    // With stars in place of forbidden words.
    std::string ConvertForbiddenText(std::string_view sentence);
    std::string GetRandomName();

private:
    void LoadForbidenName();
    void LoadRandomNameDB();

    std::optional<std::vector<std::string>> mForbiddenTexts;
    std::optional<std::vector<std::vector<std::string>>> mRandomNameDB;
};
