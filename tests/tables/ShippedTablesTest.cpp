/*
 * Loads the game's configuration tables through Data() and checks them against one another, so
 * that a wrong ID, text key or picture name shows up here and not in play. The checks of
 * references share a pattern: gather what some tables name, look it up where it must exist, and
 * print the value that is not found. Texts are read as plain JSON, while the other tests go
 * through the parsed rows. The last test adds up rewards to see when features open.
 */
#include "app/Registration.h"
#include "data/CLanguageManager.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuildInfo.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/PurchaseRows.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "support/Tables.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

namespace {

// Language keys are the texts that begin with an underscore.
void ExpectTranslated(const engine::Json& value) {
    // Arrays and objects are walked down to their single values. Of a member only the value is
    // checked, so a field name that begins with an underscore is not taken for a language key.
    for (const engine::Json& item : engine::Items(value)) ExpectTranslated(item);
    for (const auto& [key, member] : engine::Members(value)) ExpectTranslated(member);
    // A number, list or object becomes an empty text here, which has no underscore and so passes.
    const std::string text = engine::IsText(value) ? engine::Text(value) : "";
    // LoadKey giving back the key itself counts as a missing translation.
    EXPECT_TRUE(!text.starts_with('_') || CLanguageManager::LoadKey(text) != text) << text;
}

TEST(ShippedTables, AllLoadWithoutAFault) {
    Data().PreloadTables();
    EXPECT_TRUE(Data().ListItemStarInfo().empty());
    EXPECT_EQ(Data().ListVIPInfo().size(), size_t{ZShopItemInfo::VIPLevels});
    // There must be one row for each level: a limit of 60 needs 60 rows.
    EXPECT_EQ(std::ssize(Data().ListUserProfileLevelInfo()), Data().GeneralInfo().Account.LimitLevel);
    // Only the counts are compared, so this does not show which offer lacks its price.
    EXPECT_EQ(Data().ListIAPPackPriceMapping().size(), Data().GetListStoreInfoAvailable().size());
    EXPECT_EQ(Data().GetCurrencyInfo("Energy")->RegenSecond, 5 * 60);
    // One name is asked for in each run, so the check covers that name and not the whole stock.
    EXPECT_FALSE(Data().CheckForbiddenText(Data().GetRandomName()));
}

TEST(ShippedTables, EveryTextExistsInEveryLanguage) {
    for (const auto language : {VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN}) {
        // The language has to be loaded before the tables are walked, because LoadKey is asked
        // without naming one.
        CLanguageManager::LoadLanguage(language);
        // A table is covered only when it is named here, so a new one with texts has to be added.
        for (const std::string table : {"ItemInfo",
                                        "RewardInfo",
                                        "TaskInfo",
                                        "PaymentTask",
                                        "Subscription",
                                        "UnlockProgression",
                                        "ThemeInfo",
                                        "LoadingTheme",
                                        "FrameAccountInfo",
                                        "GeneralInfo",
                                        "CampaignChapterInfo",
                                        "FateInfo",
                                        "PKMessage",
                                        "Boss",
                                        "BossPackage",
                                        "AssaultLeague",
                                        "CastleNode",
                                        "CastleBuff",
                                        "CastleWorship",
                                        "Crusade",
                                        "CrusadeRequirement",
                                        "ArenaInfo"}) {
            // Reading the file itself also covers fields that no row class uses. The temporary
            // TableFile lives until the call returns, so the reference handed over stays valid.
            ExpectTranslated(*TableFile(table.c_str(), "").Fetch());
        }
    }
}

TEST(ShippedTables, EveryPictureExists) {
    RegisterGame();
    // Rows may share a picture. The set loads each name once and reports a missing one once.
    std::set<std::string> names;
    for (const auto& item : Data().ListItemInfo()) names.insert(item->AvatarID);
    for (const auto& task : Data().ListTaskInfo()) names.insert(task->Icon);
    for (const auto& avatar : Data().ListAccountAvatarInfo()) names.insert(avatar->PictureName);
    for (const auto& frame : Data().ListAccountFrameInfo()) names.insert(frame->PictureName);
    for (const auto& avatar : Data().ListGuildAvatarInfo()) names.insert(avatar->PictureName);
    for (const auto& frame : Data().ListGuildFrameInfo()) names.insert(frame->PictureName);
    for (const auto& wish : Data().GuildInfo()->ListWish) names.insert(wish->Avatar);
    for (const auto& reply : Data().GuildInfo()->ListReply) names.insert(reply->Avatar);
    for (const auto& [currency, picture] : Data().GeneralInfo().Mapping.Avatar) names.insert(picture);
    for (const std::string& name : names) EXPECT_TRUE(CUxAssetManager::LoadAvatar(name)) << name;
    // Backgrounds go through a loader of their own and therefore stay out of the set.
    for (const auto& theme : Data().ListLoadingThemeInfo()) {
        EXPECT_TRUE(CUxAssetManager::LoadBGLoading(theme->Background)) << theme->Background;
    }
}

TEST(ShippedTables, EveryRewardThatIsNamedExistsAndGivesKnownItems) {
    std::set<int> named;
    for (const auto& node : Data().ListNodeInfo()) named.insert({node->RewardID, node->RaidRewardID});
    for (const auto& task : Data().ListTaskInfo()) named.insert(task->RewardID);
    for (const auto& offer : Data().ListShopItemInfo()) named.insert(offer->RewardID);
    for (const auto& gift : Data().ListVIPBonusReward()) named.insert(gift->RewardID);
    // Store offers keep the reward's ID as text. A text that does not begin with a number makes
    // stoi throw, which also fails the test.
    for (const auto& offer : Data().GetListStoreInfoAvailable()) named.insert(std::stoi(offer->RewardID));
    named.insert(std::stoi(Data().GetRewardIDBySubscriptionID("monthly", 30).value()));
    // Zero means that there is no reward: a node with the IDs 20001 and 0 adds only 20001 to what
    // is looked up.
    named.erase(0);
    for (const int id : named) EXPECT_TRUE(Data().GetRewardInfo(id)) << id;
    // This goes through all rewards, also those that nothing above names.
    for (const auto& reward : Data().ListRewardInfo()) {
        for (const auto& item : reward->ListItem) EXPECT_TRUE(Data().GetItemInfo(item.ID)) << item.ID;
    }
    for (const auto& offer : Data().ListTaskInvestmentInfo()) {
        for (const std::string& task : offer->TaskIDs) EXPECT_TRUE(Data().GetTaskByID(task)) << task;
    }
}

TEST(ShippedTables, ItemsAreFoundWhereTheySayAndHeroesNeedOnlyKnownOnes) {
    for (const auto& item : Data().ListItemInfo()) {
        for (const int node : item->ListDropLocation) {
            // Only the node's normal reward is searched. An item that drops from RaidRewardID
            // alone must not list the node as its location.
            const auto reward = Data().GetRewardInfo(Data().GetNodeInfo(node)->RewardID);
            EXPECT_GT(reward->CountByItemNumber(item->_ID), 0) << item->_ID << " at " << node;
        }
        for (const auto& [material, count] : item->Recipe)
            EXPECT_TRUE(Data().GetItemInfo(material)) << material;
        for (const auto& gift : item->GiftShopItemIDList) EXPECT_TRUE(Data().GetShopItemByID(gift)) << gift;
    }
    for (const auto& hero : Data().FilterHeroInfoByRole("All")) {
        EXPECT_TRUE(Data().GetItemInfo(hero->SoulStoneID())) << hero->_ID();
        for (int grade = 1; grade <= hero->GradeMaxLevel(); ++grade) {
            for (const std::string& item : hero->GetGradeItemIDs(grade))
                EXPECT_TRUE(Data().GetItemInfo(item)) << item;
        }
    }
}

TEST(ShippedTables, TheFirstWinsOpenGuildsButNotYetSkills) {
    // Adds up the AccountExp of the rewards from 20001 to 20000 + wins, then pays for one level
    // after another until the rest is negative. With 100 points and needs of 60 and 40, the rest
    // is 40, then 0, so level 3 is reached: an exact hit counts.
    const auto levelAfter = [](int wins) {
        int experience = 0;
        for (int node = 1; node <= wins; ++node) experience += Data().GetRewardInfo(20000 + node)->AccountExp;
        int level = 1;
        while ((experience -= Data().GetUserProfileLevelInfo(level)->RequiredExp) >= 0) ++level;
        return level;
    };
    // The fourth win must reach the guild's level exactly, neither sooner nor later, while the
    // fifth must still fall short of the skills.
    EXPECT_EQ(levelAfter(4), Data().GetUnlockProgression("Unlock_Guild")->Level);
    EXPECT_LT(levelAfter(5), Data().GetUnlockProgression("Unlock_Skill")->Level);
}

}  // namespace
