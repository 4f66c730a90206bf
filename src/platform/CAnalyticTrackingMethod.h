#pragma once

#include <boost/json/fwd.hpp>

#include <memory>
#include <span>
#include <string>

class ZCharacter;
class ZCharacterInfo;
class ZGem;
class ZNodeInfo;
class ZReward;
class ZShopItemInfo;
class ZSkillInfo;
struct ZSkillLevelInfo;
class ZStoreInfo;

// What the game reports to analytics: each call queues a hit or a few. None blocks, fails or changes the
// game; one that lacks what it needs, a player included, queues nothing.
namespace CAnalyticTrackingMethod {

using Characters = std::span<const std::shared_ptr<ZCharacter>>;

// The player's level as hits write it, "007". Battles and raids note it when they begin.
std::string LevelText();
std::string LevelText(int level);

// Gold
void SendCoinInGetRewardAnalyticReport(const ZReward& rewardInfo, std::string_view quest_ID,
                                       std::string_view modeLabel);
void SendCoinInGetRewardAnalyticReport(const ZReward& curReward, std::string_view mode);
// Of the campaign battle that was just won.
void SendCoinInGetRewardAnalyticReport();
void SendCoinInHavestFromMineAnalyticReport(int64_t clientGoldEarned);
void SendCoinInSellItemAnalyticReport(std::string_view itemID, int quantity, int price);
// Of a gem, of a part of the assault base, of the mine.
void SendCoinOutUpgradeAnalyticReport(std::string_view oldPickGemID, const ZGem& pickGem,
                                      int oldPickGemPrice);
void SendCoinOutUpgradeAnalyticReport(std::string_view part, int curLevel, int64_t requiredGold);
void SendCoinOutUpgradeAnalyticReport(int64_t upgradeCointOut);
void SendCoinOutGetSkillPointAnalyticReport(const ZSkillLevelInfo& levelInfo, const ZCharacter& character,
                                            const ZSkillInfo& skillInfo);

// Diamonds
void SendDiamondInPurchaseIAPAnalyticReport(const ZStoreInfo& storeInfo,
                                            const boost::json::value* transactionDic = nullptr);
void SendDiamondOutSkipWaitingTimeAnalyticReport(int lastSkipWaitingTimeCost, std::string_view mode);
void SendDiamondOutCampaignEliteTicketAnalyticReport(const ZNodeInfo& nodeInfo, int64_t eliteResetCost);
void SendDiamondOutBuyLotteryAnalyticReport(bool doBuyOne, const ZShopItemInfo& purchaseInfo);
void SendDiamondOutToUpgradeQualityAnalyticReport(const ZCharacter& chosenChar, int requiredDiamond);
void SendDiamondOutToBuyAssaultPotionAnalyticReport(const ZShopItemInfo& shopItem,
                                                    std::string_view potion_Type);
void SendDiamondOutRefreshShopAnalyticReport(std::string_view catalog, int oldResetCost);

// Energy
void SendEnergyInGetQuestReward(const ZReward& reward, std::string_view quest_ID);
void SendEnergyInRechargeNormallyAnalyticReport(int64_t energyQuantity);
// Of raids; of a battle whose `result` is "win" or "lose"; of one that the player left.
void SendEnergyOutUseAnalyticReport(int raidNumber, const ZNodeInfo& nodeInfo,
                                    std::string_view cdAccountLevel);
void SendEnergyOutUseAnalyticReport(std::string_view result, std::string_view cdAccountLevel,
                                    std::string_view modeLable);
void SendEnergyOutUseQuitAnalyticReport(std::string_view modeLable, std::string_view cdAccountLevel);

// Shops and gifts
void SendCurrencyOutPurchaseItemAnalyticReport(const ZShopItemInfo& shopItemInfo, int64_t actualPrice);
void SendACGOutPurchaseItemAnalyticReport(const ZShopItemInfo& shopItemInfo, int64_t actualPrice);
// The gift of a mail with this title and these tags.
void SendCurrencyInGetEventAnalyticReport(std::string_view title, std::span<const std::string> tags,
                                          std::string_view currency, int64_t value);
void SendIAPECommerceAnalyticReport(const ZStoreInfo& storeInfo, std::string_view transID);
void SendIAPECommerceAnalyticReport(const ZStoreInfo& storeInfo, const boost::json::value& transactionDic);

// What a day's exchanges for diamonds came to
void SendCoinInExchangeFromDiamondAnalyticReport();
void SendDiamondOutExchangeToCoinAnalyticReport();
void SendEnergyInExchangeFromDiamondAnalyticReport();
void SendDiamondOutExchangeToEnergyAnalyticReport();
void SendDiamondOutToBuyAssaultTicketAnalyticReport();
void SendDiamondOutToBuyChallengeTicketAnalyticReport();
void SendDiamondOutToBuyRobberyTicketAnalyticReport();
// Sends those whose day is over, and starts their counters afresh.
void SendExchangesOfPastDays();

// The account
void SendAccountPlayTimeAnalyticReport(float seconds);
void _SendAccountLoginAnalyticReport();
void SendProgressionAccountAnalyticReport(int level);
void SendProgressionAccountV2AnalyticReport(int level);
void SendProgressionAccountVIPAnalyticReport(int level);
void _SendProgressionTutorialAnalyticReport(std::string_view step);
void SendProgressionTutorialAnalyticReport(std::string_view step, std::string_view characterID);

// Heroes and pets: summoned, drawn, grown
void _SendProgressionCharLvUpAnalyticReport(const ZCharacterInfo& info);
void SendProgressionCharLvUpAnalyticReport(const ZCharacterInfo& info);
void SendProgressionCharLvUpAnalyticReport(const ZCharacter& character);
void SendProgressionCharGradeUpAnalyticReport(const ZCharacter& character);
void SendProgressionCharStarUpAnalyticReport(const ZCharacter& character);
void SendProgressionCharQualityUpAnalyticReport(const ZCharacter& character);
void SendProgressionCharSkillLvUpReport(int slot, const ZSkillLevelInfo& levelInfo,
                                        const ZCharacter& character);
void SendItemLotteryAnalyticReport(bool doBuyOne, const ZShopItemInfo& shopItem, std::string_view itemID,
                                   int quantity);

// Battles
void ReportAnalyticCharacters(Characters characters, std::string_view action, std::string_view label,
                              int64_t value, std::string_view level, std::string_view vip);
void SendCharCampaignAnalyticReport(std::string_view result, std::string_view level, Characters characters);
void SendItemCampaignAnalyticReport(std::string_view level);
void SendCampaignWinFirstTimeAnalyticReport(std::string_view level);
void SendCampaignTryBeforeWinAnalyticReport(std::string_view level);
void SendCharAssaultAnalyticReport(std::string_view result, std::string_view level, Characters attackers,
                                   Characters assistants, Characters opponents);
void SendProgressionAssaultLeagueUpAnalyticReport(std::string_view leagueName, std::string_view leagueID);
void SendGameModeCastleAttackAnalyticReport(std::string_view nodeID);

// Videos and events
void SendAdsWatchVideoAnalyticReport();
void SendEventAchievementAnalyticReport(std::string_view eventID, std::string_view taskID);
void SendEventPromotionAnalyticReport(std::string_view eventID, std::string_view packID);
void SendEventBankChestAnalyticReport(std::string_view eventID, std::string_view levelID);

}  // namespace CAnalyticTrackingMethod
