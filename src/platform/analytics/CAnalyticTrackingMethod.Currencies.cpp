/*
 * Builds the analytics reports for gains and spendings of currencies. The senders turn model
 * objects into a category, action, label, amount and subject and hand them to Report; shop
 * purchases pick the category by the offer's currency, and real-money purchases put a transaction
 * and an item straight into the queue. Several senders quietly do nothing when a profile, reward,
 * node or table row is missing.
 */
#include "platform/CAnalyticTrackingMethod.h"

#include "core/ZTextHelper.h"
#include "engine/Log.h"
#include "model/gems/ZGem.h"
#include "model/heroes/ZCharacter.h"
#include "model/mine/ZMine.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/PurchaseRows.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/skills/SkillRows.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "platform/analytics/Report.h"
#include "tables/CDataManager.h"

// Where the player's currencies come from, and where they go. An event reads: category, action, label, value,
// subject.
namespace CAnalyticTrackingMethod {

namespace {

using engine::Format;
using engine::ToText;
using Currency = ZUserProfile::EProperties;

constexpr std::string_view CoinIn = "Currency_Coin_In", CoinOut = "Currency_Coin_Out";
constexpr std::string_view DiamondIn = "Currency_Diamond_In", DiamondOut = "Currency_Diamond_Out";
constexpr std::string_view EnergyIn = "Currency_Energy_In", EnergyOut = "Currency_Energy_Out";

struct Spending {
    Currency currency;
    std::string_view category;
};
// Each purchase sender looks in just one of these two lists.
constexpr Spending CommonSpendings[] = {{Currency::Gold, CoinOut}, {Currency::Diamond, DiamondOut}};
constexpr Spending ModeSpendings[] = {{Currency::AGold, "Currency_Assault_Out"},
                                      {Currency::MGold, "Currency_Crusade_Out"},
                                      {Currency::GuildCoin, "Currency_Guild_Out"}};

// Empty for a currency that is not among them; none when the offer names no currency at all.
std::optional<std::string_view> CategoryOf(const ZShopItemInfo& offer, std::span<const Spending> spendings) {
    // An unreadable currency gives nullopt, a readable one outside the list an empty category, as
    // AGold does against CommonSpendings.
    const std::optional<Currency> currency = engine::ParseEnum<Currency>(offer.Currency);
    if (!currency) return std::nullopt;
    const auto found = std::ranges::find(spendings, *currency, &Spending::currency);
    return found == spendings.end() ? "" : found->category;
}

void ReportPurchase(std::string_view category, const ZShopItemInfo& offer, int64_t price) {
    // A note of exactly two parts is labelled by its second, which must contain "sou"; any other
    // note by its first. So "a|soul_7" gives the label "soul_7", "potion" gives "potion", and
    // "a|b" logs an error and reports nothing.
    const std::vector<std::string_view> note = engine::Split(offer.TrackingNote, '|');
    const bool namesSouls = note.size() == 2;
    if (namesSouls && !ZCore::ZTextHelper::Contains(note[1], "sou")) {
        return engine::LogError(
            Format("[CShopItemInfoPopupV2] GA error message - Invalid tracking note {0} {1}", offer._ID,
                   offer.TrackingNote));
    }
    Report({category, "PurchaseItem", note[namesSouls ? 1 : 0], price, offer.TrackingID});
}

std::string MineLevel() {
    // Without a profile the level reads as 0, so the mine events are still reported.
    return ToText(ZUserProfile::Instance() ? ZUserProfile::Instance()->Mine().MineLevel : 0);
}

// Null when the ID is not a number, so callers must test the result.
std::shared_ptr<ZRewardInfo> RewardOf(const ZStoreInfo& storeInfo) {
    const std::optional<int> id = engine::ParseNumber<int>(storeInfo.RewardID);
    return id ? CDataManager::Instance()->GetRewardInfo(*id) : nullptr;
}

// Reports a purchase paid in real money. Nothing is queued without a reward or a price row for the
// product; the first matching row decides, and an unreadable price ends the search instead of
// trying later rows.
void ReportRevenue(const ZStoreInfo& storeInfo, const std::string& productID, const std::string& transID) {
    const std::shared_ptr<ZRewardInfo> reward = RewardOf(storeInfo);
    if (!reward) return;
    for (const auto& row : CDataManager::Instance()->ListIAPPackPriceMapping()) {
        if (row->ID != productID) continue;
        const std::optional<double> price = engine::ParseNumber<double>(row->Price);
        if (!price) return;
        CAnalyticReportManager& queue = *CAnalyticReportManager::Instance();
        // Both records carry the same transaction ID, which ties the item to its transaction. The
        // queue sends the newest first, so the item leaves before the transaction.
        queue.Add(CTransactionHitReportData(transID, row->Source, *price, 0, 0, row->Currency));
        queue.Add(CItemHitReportData(transID, productID, ToText(reward->_ID), "In-app Purchases", *price, 1,
                                     row->Currency));
        return;
    }
}

void ReportBattleEnergy(std::string_view mode, int64_t energy, const ZNodeInfo& node,
                        std::string_view level) {
    Report({EnergyOut, "PlayActionPhase", mode, energy, node.TrackingID}, AtLevel(level));
}

}  // namespace

void SendCoinInGetRewardAnalyticReport(const ZReward& rewardInfo, std::string_view quest_ID,
                                       std::string_view modeLabel) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    // The amount is the given reward's, but the tracking ID comes from the profile's current
    // reward, so a profile is needed. Mode "Daily" and quest "12" give the label "Daily_12".
    Report({CoinIn, "GetReward", Format("{0}_{1}", modeLabel, quest_ID), rewardInfo.Gold,
            player->CurReward().TrackingID});
}

void SendCoinInGetRewardAnalyticReport(const ZReward& curReward, std::string_view mode) {
    // A reward without gold makes no event.
    if (curReward.Gold >= 1) Report({CoinIn, "GetReward", mode, curReward.Gold, curReward.TrackingID});
}

void SendCoinInGetRewardAnalyticReport() {
    if (ZUserProfile::Instance())
        SendCoinInGetRewardAnalyticReport(ZUserProfile::Instance()->CurReward(), "Campaign");
}

void SendCoinInHavestFromMineAnalyticReport(int64_t clientGoldEarned) {
    Report({CoinIn, "HavestFromMine", MineLevel(), clientGoldEarned, MineLevel()});
}

void SendCoinInSellItemAnalyticReport(std::string_view itemID, int quantity, int price) {
    // Widened before multiplying, so a large sale does not overflow int. Three items at 40 each,
    // with the ID 12, give the label "12|3" and the value 120.
    Report({CoinIn, "SellItem", Format("{0}|{1}", itemID, quantity), int64_t{price} * quantity, itemID});
}

void SendCoinOutUpgradeAnalyticReport(std::string_view oldPickGemID, const ZGem& pickGem,
                                      int oldPickGemPrice) {
    // The label joins the old gem's ID with the level of the given gem, whose ID is the subject:
    // old gem 101 and a gem of level 4 give "Gem 101_4".
    Report({CoinOut, "Upgrade", Format("Gem {0}_{1}", oldPickGemID, pickGem.Level), oldPickGemPrice,
            pickGem._ID});
}

void SendCoinOutUpgradeAnalyticReport(std::string_view part, int curLevel, int64_t requiredGold) {
    // An upgrade that costs no gold makes no event.
    if (requiredGold != 0)
        Report({CoinOut, "Upgrade", Format("Assault {0}_{1}", part, curLevel), requiredGold, ""});
}

void SendCoinOutUpgradeAnalyticReport(int64_t upgradeCointOut) {
    // The level is read at the moment of the call, so calling before or after the upgrade changes
    // the label.
    Report({CoinOut, "Upgrade", "MineLevel_" + MineLevel(), upgradeCointOut, MineLevel()});
}

void SendCoinOutGetSkillPointAnalyticReport(const ZSkillLevelInfo& levelInfo, const ZCharacter& character,
                                            const ZSkillInfo& skillInfo) {
    Report({CoinOut, "GetSkillPoint", character._ID() + " | " + skillInfo._ID(), levelInfo.RequiredGold,
            levelInfo.TrackingID});
}

void SendDiamondInPurchaseIAPAnalyticReport(const ZStoreInfo& storeInfo, const engine::Json* transactionDic) {
    // The product ID of the transaction wins; without one it is looked up from the store row. A
    // null transaction is allowed.
    const engine::Json* bought = transactionDic ? engine::Find(*transactionDic, "productId") : nullptr;
    const std::optional<std::string> product =
        bought ? engine::Text(*bought) : CDataManager::Instance()->GetProductID(storeInfo.ProductInfoID, "");
    // The value is the diamonds of the reward, not the price paid; without a reward there is no
    // event.
    if (const auto reward = RewardOf(storeInfo))
        Report({DiamondIn, "PurchaseIAP", product, reward->Diamond, product});
}

void SendDiamondOutSkipWaitingTimeAnalyticReport(int lastSkipWaitingTimeCost, std::string_view mode) {
    Report({DiamondOut, "SkipWaitingTime", mode, lastSkipWaitingTimeCost, ""});
}

void SendDiamondOutCampaignEliteTicketAnalyticReport(const ZNodeInfo& nodeInfo, int64_t eliteResetCost) {
    // Chapter 3 and node 45 give "CampaignElite_3_45".
    const std::string label = Format("CampaignElite_{0}_{1}", nodeInfo.Chapter, nodeInfo._ID);
    Report({DiamondOut, "BuyTicket_CampaignElite", label, eliteResetCost, ToText(nodeInfo._ID)});
}

void SendDiamondOutBuyLotteryAnalyticReport(bool doBuyOne, const ZShopItemInfo& purchaseInfo) {
    // Draws paid in another currency do not belong under diamonds and are skipped.
    if (purchaseInfo.Currency != "Diamond") return;
    Report(
        {DiamondOut, "BuyLottery", doBuyOne ? "BuyOne_Diamond" : "BuyTen_Diamond", purchaseInfo.Price, ""});
}

void SendDiamondOutToUpgradeQualityAnalyticReport(const ZCharacter& chosenChar, int requiredDiamond) {
    Report({DiamondOut, "UpgradeQuality", chosenChar._ID(), requiredDiamond, chosenChar._ID()});
}

void SendDiamondOutToBuyAssaultPotionAnalyticReport(const ZShopItemInfo& shopItem,
                                                    std::string_view potion_Type) {
    const std::shared_ptr<ZRewardInfo> reward = shopItem.GetRewardInfo();
    if (!engine::ParseEnum<Currency>(shopItem.Currency) || !reward) return;
    // Only a reward that holds at least one of the three potion kinds counts as a potion purchase.
    if (reward->AssaultHP == 0 && reward->AssaultFP == 0 && reward->AssaultRP == 0) return;
    Report({DiamondOut, "BuyAssaultPotion", potion_Type, shopItem.SalePrice(), ToText(shopItem._ID)});
}

void SendDiamondOutRefreshShopAnalyticReport(std::string_view catalog, int oldResetCost) {
    Report({DiamondOut, "RefreshShop", catalog, oldResetCost, catalog});
}

void SendEnergyInGetQuestReward(const ZReward& reward, std::string_view quest_ID) {
    Report({EnergyIn, "GetQuestReward", quest_ID, reward.Energy, reward.TrackingID});
}

void SendEnergyInRechargeNormallyAnalyticReport(int64_t energyQuantity) {
    Report({EnergyIn, "RechargeNormally", "", energyQuantity, ToText(energyQuantity)});
}

void SendEnergyOutUseAnalyticReport(int raidNumber, const ZNodeInfo& nodeInfo,
                                    std::string_view cdAccountLevel) {
    // Ten raids on a node that needs 6 energy report 60; the product is taken in 64 bits.
    ReportBattleEnergy("Campaign", int64_t{raidNumber} * nodeInfo.RequiredEnergy, nodeInfo, cdAccountLevel);
}

void SendEnergyOutUseAnalyticReport(std::string_view result, std::string_view cdAccountLevel,
                                    std::string_view modeLable) {
    const ZNodeInfo* node = CampaignNode();
    if (!node) return;
    // A lost battle reports just the fee; any other result reports the full energy.
    ReportBattleEnergy(modeLable, result == "lose" ? node->RequiredEnergyFee : node->RequiredEnergy, *node,
                       cdAccountLevel);
}

void SendEnergyOutUseQuitAnalyticReport(std::string_view modeLable, std::string_view cdAccountLevel) {
    // Quitting is reported as 1 energy, whatever the node requires.
    if (const ZNodeInfo* node = CampaignNode()) ReportBattleEnergy(modeLable, 1, *node, cdAccountLevel);
}

void SendCurrencyOutPurchaseItemAnalyticReport(const ZShopItemInfo& shopItemInfo, int64_t actualPrice) {
    if (const auto category = CategoryOf(shopItemInfo, CommonSpendings))
        ReportPurchase(*category, shopItemInfo, actualPrice);
}

void SendACGOutPurchaseItemAnalyticReport(const ZShopItemInfo& shopItemInfo, int64_t actualPrice) {
    // Unreadable and unlisted currencies both end as an empty category here, so gold and diamond
    // offers are left to the other purchase sender.
    const std::string_view category = CategoryOf(shopItemInfo, ModeSpendings).value_or("");
    if (!category.empty()) ReportPurchase(category, shopItemInfo, actualPrice);
}

void SendCurrencyInGetEventAnalyticReport(std::string_view title, std::span<const std::string> tags,
                                          std::string_view currency, int64_t value) {
    const std::string_view category = currency == "Gold" ? CoinIn : currency == "Diamond" ? DiamondIn : "";
    // The tags "a" and "b" give "a_b"; an untagged gift is labelled "AdminGift".
    const std::string label = tags.empty() ? "AdminGift" : engine::Join(tags, "_");
    Report({category, "GetEventBonus", label, value, title}, {{{MailTitle, std::string(title)}}});
}

void SendIAPECommerceAnalyticReport(const ZStoreInfo& storeInfo, std::string_view transID) {
    const auto product = CDataManager::Instance()->GetProductID(storeInfo.ProductInfoID, "monthly");
    if (product) ReportRevenue(storeInfo, *product, std::string(transID));
}

void SendIAPECommerceAnalyticReport(const ZStoreInfo& storeInfo, const engine::Json& transactionDic) {
    const engine::Json* product = engine::Find(transactionDic, "productId");
    const engine::Json* order = engine::Find(transactionDic, "orderId");
    // The order ID serves as transaction ID; a transaction lacking either field reports nothing.
    if (product && order) ReportRevenue(storeInfo, engine::Text(*product), engine::Text(*order));
}

}  // namespace CAnalyticTrackingMethod
