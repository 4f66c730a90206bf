/*
 * Checks how a player's profile is filled by a login, changed by later documents and changed by
 * local calls that add balances, items and rewards. Most cases start with LogInWith, pass a
 * further document to Receive and read the same player again. Some of the data lives outside the
 * profile, in CUserCache, ZTraining and the tables of CDataManager, so several cases fill or read
 * those too. Expected errors are announced before the document that causes them.
 */
#include "data/CUserCache.Account.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ProfileVersions.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/tasks/ZTask.h"
#include "model/training/ZTraining.h"
#include "support/Documents.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using testing::ElementsAre;
using Property = ZUserProfile::EProperties;

namespace {

// Starting point of many cases below, whose expected numbers depend on it: 1000 gold, 50 diamonds,
// level 5, two of itm_11. Diamond is written as text on purpose, since a number in quotes must be
// read as well.
constexpr char Ann[] = R"({"Name": "s1:Ann", "_id": "u1", "Level": 5, "Gold": 1000, "Diamond": "50",
    "Energy": {"Quantity": 60, "BeginTime": 7}, "VIP": {"_VIP": 1}, "SkillPoint": {"Quantity": 3},
    "ListItem": {"itm_11": 2, "pot_001_01": 1},
    "Gem": [{"_id": "gem1", "type": "gem_fire"}, {"_id": "gem2", "type": "gem_ice"}],
    "Tablet": [{"_id": "rcp1", "type": "rcp_1"}],
    "ListTask": [{"_ID": "m1001", "Status": "doing"}],
    "ListHero": [{"_ID": "h2", "Level": 3, "ItemStars": [0, -1, -1, -1, -1, -1]}, {"_ID": "h28"}],
    "ListPet": [{"_ID": "p1"}]})";

// Notes the balances that a profile tells of: "Gold 10".
struct Watcher : engine::Object {
    explicit Watcher(ZUserProfile& profile) {
        for (const engine::EnumEntry& property : engine::EnumEntries<Property>()) {
            // The lambda refers to the enum entry itself, not to the loop variable, so the entries
            // must outlive the watcher.
            const auto note = [this, &property](const Value& balance) {
                heard.push_back(property.name + (" " + balance.Text()));
            };
            // Registering doesn't report the present balance, so heard starts empty and collects
            // changes alone.
            profile.RegisterPropertiesChange(static_cast<Property>(property.value), {this, note});
        }
    }
    std::vector<std::string> heard;
};

std::vector<std::string> IDsOf(const ZUserProfile::Items& items) {
    std::vector<std::string> ids;
    for (const auto& item : items) ids.push_back(item->_ID);
    return ids;
}

}  // namespace

TEST(ProfileDocument, ALoginFillsIt) {
    const auto profile = std::make_shared<ZUserProfile>();
    // Without m_Data the load is refused, and the same object can still be loaded afterwards.
    EXPECT_FALSE(profile->LoadJSON(*JsonOf(R"({"profile": {}})")));
    ASSERT_TRUE(profile->LoadJSON({{"profile", {{"m_Data", *JsonOf(Ann)}}}}));
    // The part of the stored name up to the colon is left out.
    EXPECT_EQ(profile->Name(), "Ann");
    EXPECT_EQ(std::tuple(profile->Level(), profile->Gold(), profile->Diamond(), profile->Energy().Quantity()),
              std::tuple(5, 1000, 50, 60));
    // Stacked items come first, then gems, then tablets, though the document holds them under
    // three separate keys.
    EXPECT_THAT(IDsOf(profile->ListItem()), ElementsAre("itm_11", "pot_001_01", "gem1", "gem2", "rcp1"));
    EXPECT_GT(profile->GetCharacter("p1")->Power(), 0);
    EXPECT_FALSE(profile->GetCharacter("h28"));
    // Loading a profile directly doesn't make it the logged-in player.
    EXPECT_FALSE(ZUserProfile::Instance());
}

TEST(ProfileDocument, LaterOnesChangeWhatScreensHoldInPlace) {
    ZUserProfile& player = LogInWith(Ann);
    // These pointers are taken before the update, because the case is about whether the same
    // objects are changed rather than replaced.
    const auto hero = player.GetHero("h2");
    const auto item = player.GetItem("itm_11");
    const auto task = player.GetTask("m1001");
    const int oldPower = hero->Power();
    int shownPower = 0;
    // The listener asks for the power itself, so the later check also proves that the new value
    // was in force when listeners were called.
    hero->OnPowerChange.Add(&player, [&] { shownPower = hero->Power(); });

    // Mixes the ways in which a document can change lists: a stack set to 0 stays listed,
    // "_remove" takes gem1 out, and an empty element is passed over. The gem_fire entry under
    // ListItem adds no item.
    Receive(R"({"ListItem": {"itm_11": 0, "itm_12": 1, "gem_fire": 9},
                "LiteGem": [{"_id": "gem1", "_remove": 1}, {"_id": "gem3", "type": "gem_ice"}, {}],
                "ListTask": [{"_ID": "m1001", "Status": "done"}, {"_ID": "m1001", "Status": "reward"}],
                "LiteListHero": [{"_ID": "h2", "Level": 4}, {"_ID": "h3"}]})");
    EXPECT_EQ(hero->Level(), 4);
    EXPECT_GT(shownPower, oldPower);
    EXPECT_TRUE(hero->IsNotiEquip());
    EXPECT_EQ(item->Quantity, 0);
    // The task has two entries in the document, and the object held from before shows the status
    // of the first.
    EXPECT_EQ(task->Status, "done");
    EXPECT_EQ(player.Gold(), 1000);
    EXPECT_EQ(player.ListHero().size(), 2u);
    // The new stack itm_12 goes in before the gems and gem3 before the tablet, so the grouping by
    // kind survives an update.
    EXPECT_THAT(IDsOf(player.ListItem()),
                ElementsAre("itm_11", "pot_001_01", "itm_12", "gem2", "gem3", "rcp1"));

    // An empty Gem list clears the gems, whereas LiteGem above touched just the ones it named. A
    // hero named again in ListHero keeps its object, so whoever holds it sees level 5.
    Receive(R"({"Gem": [], "DeleteTask": [{"_ID": "m1001"}], "ListHero": [{"_ID": "h2", "Level": 5}]})");
    EXPECT_EQ(player.GetHero("h2"), hero);
    EXPECT_EQ(hero->Level(), 5);
    EXPECT_FALSE(player.GetItem("gem2"));
    EXPECT_FALSE(player.GetTask("m1001"));
}

TEST(ProfileDocument, TellsOfBalancesInTheOrderOfItsKeys) {
    ZUserProfile& player = LogInWith(R"({"ArenaTicket": 4})");
    const Watcher watcher(player);
    // Energy stands first here and Gold last, yet Gold is heard first: the order is the profile's
    // own, not the document's. The null sets its balance to 0 instead of being skipped.
    Receive(R"({"Energy": {"Quantity": 3}, "ArenaTicket": null, "PkTicket": 5, "RaidTicket": 6, "Gold": 7})");
    EXPECT_THAT(watcher.heard, ElementsAre("Gold 7", "AssaultTicket 0", "Energy 3"));
    // PkTicket was changed as well, although the watcher heard nothing of it.
    EXPECT_EQ(player.PkTicket(), 5);
}

TEST(ProfileDocument, ABadValueCostsOnlyItsKeyOrElement) {
    ZUserProfile& player = LogInWith(Ann);
    // Each text is a piece of one expected message, telling the place of the bad value.
    for (const char* place : {"u1, Gold", "u1, Gem: not a list", "ListItem, itm_11", "ListHero, element 1"}) {
        ExpectError(place);
    }
    // Good values stand right after bad ones, Diamond after Gold and itm_12 after itm_11, so
    // reading has to go on past each error. The bad keys leave the old values: 1000 gold, gem1 and
    // two of itm_11.
    Receive(R"({"Gold": "much", "Diamond": 1, "Gem": 5, "ListItem": {"itm_11": [], "itm_12": 1},
                "ListHero": [{"Level": 2}, {"_ID": "h3", "ItemStars": [-1, -1]}]})");
    EXPECT_EQ(std::pair(player.Gold(), player.Diamond()), std::pair(1000, 1));
    EXPECT_TRUE(player.GetItem("gem1"));
    EXPECT_EQ(player.GetQuantityItem("itm_11"), 2);
    EXPECT_EQ(player.HeroNoti, 2);
}

TEST(ProfileDocument, AnOpponentsLeavesThePlayerUntouched) {
    // These keys write to places outside the profile, such as the training bonuses and the notices
    // in CUserCache. The same text is loaded first for an opponent and then for the player.
    constexpr char Reaching[] = R"({"Gold": 1, "_Stat": {"_sum": {"dailyBonus": 9}}, "gemid": ["gem7"],
        "Training": {"Lv": 4}, "TrainValue": {"HP": 12}, "_notice": {"rob": 1, "as2h": 1},
        "ListHero": [{"_ID": "h2", "Level": 30, "GemTablet": {"_v": 1, "Tablet": {"_id": "rcp1", "level": 6}}}]})";
    ZUserProfile& player = LogInWith(Ann);
    // Gathers everything that the document could reach into one list of numbers, with flags as 1
    // or 0. The order must match the values listed after Receive below.
    const auto state = [&] {
        // The cast isn't checked at run time, so the starting profile must hold rcp1 as a tablet.
        const auto tablet = std::static_pointer_cast<ZRecipe>(player.GetItem("rcp1"));
        return std::vector<int>{player.Gold(),
                                player.GetHero("h2")->Level(),
                                tablet->Level,
                                CUserCache::GetDailyBonus(0),
                                CUserCache::CheckHasNewGem(),
                                CUserCache::GetRobberyHistoryNoti(),
                                CUserCache::GetAssaultV2HistoryNoti(),
                                ZTraining::Instance()->TrainingLevel,
                                ZTraining::Instance()->TrainHP > 0};
    };
    const std::vector<int> before = state();

    const auto opponent = OpponentWith(Reaching);
    EXPECT_EQ(state(), before);
    EXPECT_GT(opponent->GetHero("h2")->Power(), player.GetHero("h2")->Power());
    EXPECT_EQ(opponent->Notice().RobberyHistory, 1);

    // Sent to the player, the same keys do change every value, which shows that the earlier
    // equality didn't come from keys being ignored. The tablet's level 6 arrives through the
    // hero's GemTablet.
    Receive(Reaching);
    EXPECT_THAT(state(), ElementsAre(1, 30, 6, 9, true, true, true, 4, true));
    // A new login must not inherit the training bonus of the one before it.
    LogInWith("{}");
    EXPECT_EQ(ZTraining::Instance()->TrainHP, 0);
}

TEST(ProfileDocument, ReplacesOffersGiftsExpiriesAndSubscriptions) {
    ZUserProfile& player = LogInWith(R"({"ExpiredItem": {"frame": "99"}, "GlobalGift": {"g1": 1},
        "Offer": {"o1": {"count": 2}}, "ListEvBank": [{"_ID": "e1"}], "EvTaskLimit": {"e1": 3, "e2": 4},
        "Subs": {"over": {"dayLeft": 0}, "plain": {"dayLeft": 5, "items": [{"d": 9, "r": 1}]},
                 "today": {"dayLeft": 2, "items": [{"d": 0, "r": 77}]}}})");
    EXPECT_EQ(player.GetItemExpiredTime("frame"), 99);
    EXPECT_FALSE(player.IsGlobalGiftValid("g1"));
    EXPECT_TRUE(player.GetTaskInvestment("o1"));
    EXPECT_EQ(player.GetTask("e1")->CountLimit, 3);
    // "over" has no days left and is dropped. The last part is dayLeft, and the first is the r of
    // the item whose d is 0: 77 for "today", and empty for "plain", whose item has d 9.
    EXPECT_THAT(player.Subscription(),
                ElementsAre(testing::Pair("plain", "|0|5"), testing::Pair("today", "77|0|2")));

    // Null and an empty object both clear what was there. A missing expiry then reads as -1, and
    // g1 is valid again once it is no longer listed.
    Receive(R"({"ExpiredItem": null, "GlobalGift": null, "Offer": {}, "Subs": {}})");
    EXPECT_EQ(player.GetItemExpiredTime("frame"), -1);
    EXPECT_TRUE(player.IsGlobalGiftValid("g1"));
    EXPECT_TRUE(player.ListTaskInvestment().empty());
    EXPECT_TRUE(player.Subscription().empty());
}

TEST(ProfileDocument, KeepsTheRewardsOfTheLastAction) {
    ZUserProfile& player = LogInWith("{}");
    player.UpdateActionResults(
        *JsonOf(R"({"ListRewardInfo": [{"Gold": 1}, {"Gold": 2}], "RewardInfo": {}})"));
    // A lone RewardInfo overwrites the first reward and leaves the rest, turning 1, 2 into 3, 2.
    // The empty RewardInfo of the call above changed nothing.
    player.UpdateActionResults(*JsonOf(R"({"RewardInfo": {"Gold": 3}})"));
    std::vector<int> gold;
    for (const auto& reward : player.ListRewardJson()) gold.push_back(engine::Get<int>(*reward, "Gold"));
    EXPECT_THAT(gold, ElementsAre(3, 2));
}

TEST(ProfileBalances, StayBetweenNothingAndTheirLimits) {
    ZUserProfile& player = LogInWith(Ann);
    const Watcher watcher(player);
    // Taking 5000 from 1000 stops at 0, and adding the largest int to 50 diamonds stops at that
    // int instead of overflowing.
    player.AddGold(-5000);
    player.AddDiamond(std::numeric_limits<int>::max());
    // This change is kept, as the mapping shows below, but the watcher isn't told of it.
    player.AddAGold(2);
    player.SetField(Property::GuildPoint, 8);
    EXPECT_EQ(ZUserProfile::AddCurrencyValueByString("GuildCoin", 4), 4);
    EXPECT_THAT(watcher.heard, ElementsAre("Gold 0", "Diamond 2147483647", "GuildPoint 8", "GuildCoin 4"));
    EXPECT_EQ(player.GetField(Property::GuildPoint), 0);

    // From 3 points this would reach 1003, so the limit in the row of the player's VIP level
    // decides the result.
    player.AddSkillPoint(1000);
    EXPECT_EQ(player.SkillPoint().Quantity, player.VIP().Info()->MaxSkillPoint);

    // Names are matched with their letter case: "Energy" gives 60 but "energy" gives 0. The
    // mapping answers an unknown name with 0 and the currency lookup below with -1 and an error,
    // so callers can't treat the two alike.
    const auto& mapping = CDataManager::Instance()->GeneralInfo().Mapping;
    EXPECT_EQ(std::tuple(mapping.GetValue("AGold"), mapping.GetValue("Energy"), mapping.GetValue("energy")),
              std::tuple(2, 60, 0));
    ExpectError("Not valid Currency gold");
    EXPECT_EQ(ZUserProfile::GetCurrencyValueByString("gold"), -1);
}

TEST(ProfileHeroes, AreCountedFilteredAndRemoved) {
    ZUserProfile& player = LogInWith(R"({"ListItem": {"sou_h5": 10, "sou_h6": 10, "sou_p2": 9}, "ListHero": [
        {"_ID": "h2", "ItemStars": [-1]}, {"_ID": "h3", "ItemStars": [-1]}, {"_ID": "h20", "ItemStars": [-1]}]})");
    EXPECT_EQ(std::pair(player.HeroNoti, player.PetNoti), std::pair(1, 0));
    // The tenth sou_p2 raises the pet count, which nine did not, and the arrival of itm_11 raises
    // the hero count.
    Receive(R"({"ListItem": {"itm_11": 1, "sou_p2": 10}})");
    EXPECT_EQ(std::pair(player.HeroNoti, player.PetNoti), std::pair(2, 1));

    ZUserProfile::Characters found;
    player.FilterHeroByRole("tanker", found);
    EXPECT_THAT(found, ElementsAre(player.GetHero("h2")));
    player.RemoveCharacter("h2");
    // The same list is passed again without clearing it; the filter empties it first, so h2
    // doesn't linger.
    player.FilterHeroByRole("All", found);
    EXPECT_THAT(found, ElementsAre(player.GetHero("h3")));
}

TEST(ProfileItems, AreAddedAndFiltered) {
    ZUserProfile& player = LogInWith(Ann);
    for (const char* id : {"itm_11", "itm_12", "a_tablet"}) player.AddItem(id, 5);
    EXPECT_EQ(player.GetQuantityItem("itm_11"), 7);
    ZUserProfile::Items found;
    // "all" isn't literally everything: the tablets rcp1 and a_tablet are left out.
    player.FilterItemByType(found, VORN::EItemType::all);
    EXPECT_THAT(IDsOf(found), ElementsAre("itm_11", "pot_001_01", "itm_12", "gem1", "gem2"));
    player.FilterItemByType(found, VORN::EItemType::equipable_item);
    EXPECT_THAT(IDsOf(found), ElementsAre("itm_11", "itm_12"));
}

TEST(ProfileItems, AreCraftedFromEachOwnedUnitOnce) {
    // Recipes can nest, lamp from wick and wick from wool, and knot names itself, so a search
    // through them needs a way to end.
    CDataManager::Instance()->ListItemInfo.Fill(*JsonOf(R"([
        {"_ID": "lamp", "Recipe": {"wick": 2}}, {"_ID": "wick", "Recipe": {"wool": 3}},
        {"_ID": "cosy", "Recipe": {"wool": 3, "wick": 2}}, {"_ID": "knot", "Recipe": {"knot": 2}}])"));
    const ZUserProfile& player = LogInWith(R"({"ListItem": {"wick": 1, "wool": 5}})");
    // A lamp takes two wicks. One is owned, and the other is made from three of the five wool,
    // which gives this list.
    EXPECT_THAT(player.GetItemsRecipeID("lamp", 1), ElementsAre("wick", "wool", "wool", "wool"));
    EXPECT_TRUE(player.GetReadyItem("lamp"));
    // Two lamps take four wicks: one owned and three to make from nine wool, with just five at
    // hand.
    EXPECT_FALSE(player.CheckEnoughItemRecipe("lamp", 2));
    // Three wool go straight into the cosy and leave two, too few to make the second wick.
    // Counting the same wool for both needs would wrongly pass.
    EXPECT_FALSE(player.CheckEnoughItemRecipe("cosy", 1));
    EXPECT_FALSE(player.CheckEnoughItemRecipe("knot", 1));
    // Wool has no recipe, so it can't be crafted however much is owned.
    EXPECT_FALSE(player.CheckEnoughItemRecipe("wool", 1));
}

TEST(ProfileRewards, AreGrantedBeforeTheServerAnswers) {
    // A number before % is the chance of the item. With MaxItem 1, itm_13 at 0% doesn't drop,
    // itm_12 takes the one place, and itm_11 is left out despite its 100%.
    CDataManager::Instance()->ListRewardInfo.Fill(*JsonOf(R"([{"_ID": 1, "AccountExp": 13, "HeroExp": 131,
        "Gold": 500, "MaxItem": 1, "ListItem": "0%itm_13|100%itm_12|100%itm_11"}])"));
    ZUserProfile& player = LogInWith(Ann);
    // Must come before AddReward, because the match names the characters that share HeroExp.
    CDataManager::Instance()->LoadCampaignMatchInfo("match", 1, 20001, {"h2", "p1"}, nullptr);
    std::vector<bool> answers;
    const engine::Callback<bool> note(&player, [&](bool isKnown) { answers.push_back(isKnown); });
    player.AddReward(1, note);
    // AccountExp reads as old level, new level and amount gained. A character's entry has its ID
    // in front, and the 131 HeroExp is split between h2 and p1 as whole numbers, 65 each with the
    // remainder dropped.
    EXPECT_EQ(
        engine::WriteJson(*player.ListRewardJson().front()),
        R"({"AccountExp":"5_7_13","ListCharacterExp":"h2_3_4_65|p1_1_2_65","ListItemID":"itm_12","Gold":500})");
    EXPECT_EQ(std::tuple(player.Exp(), player.Gold(), player.GetQuantityItem("itm_12")),
              std::tuple(1, 1500, 1));

    // No row has the ID 2, so the callback gets false, yet the list of rewards still grows by one.
    player.AddReward(2, note);
    EXPECT_THAT(answers, ElementsAre(true, false));
    EXPECT_EQ(player.ListRewardJson().size(), 2u);
}

TEST(ProfileVersions, BringAStoredProfileUpToDate) {
    ExpectError("Update version from");
    engine::JsonObject profile = JsonOf(R"({"ListHero": [{"_ID": "h99"}, {"_ID": "h4"}, {"_ID": "h13"},
                                                         {"_ID": "h14"}]})")
                                     ->as_object();
    // Each step edits the same object in place, so a later step works on what the earlier ones
    // left.
    ProfileVersions::ConvertVersion0_1(profile);
    ProfileVersions::ConvertVersion32_33(profile);
    ProfileVersions::ConvertVersion45_46(profile);
    ASSERT_EQ(profile["ListHero"].as_array().size(), 1u);
    EXPECT_EQ(profile["ListHero"].at(0).at("SkillExtra"), "");
    // The document had no ListItem, so the steps above must have created it; at() throws if there
    // are fewer than 19 entries.
    EXPECT_EQ(profile["ListItem"].at(18).at("_ID"), "sou_h_019");

    // Added just before its own step, which has to keep the 4 turns and write "h1" as a value
    // after them.
    profile["Arena"] = {{"Turns", 4}};
    ProfileVersions::ConvertVersion43_44(profile);
    EXPECT_THAT(engine::WriteJson(profile["Arena"]), testing::ContainsRegex(R"("Turns":4,.*:"h1")"));
}
