/*
 * Tests the lookups that Data() offers over its tables, and the reading of ZGeneralInfo. Most
 * tests put small tables of their own in place with OwnTables, others look at the shipped rows.
 * Errors that a test provokes on purpose are announced with ExpectError before the calls that log
 * them. Several tests depend on the order of their calls, because earlier calls load or replace
 * what later ones see.
 */
#include "battle/entities/EEntityDataFields.h"
#include "battle/entities/character/CCharacterData.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/shop/PurchaseRows.h"
#include "model/shop/ZShopItemInfo.h"
#include "support/Tables.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

using testing::ElementsAre;

namespace {

// Rows are counted from 1 in the log. Of the five entries, "b" and the bare 7 drop out and three
// stay: the second "a" is reported but remains in the list, while the lookup finds the first, with
// price 1.
TEST(TableStore, ABadRowCostsOnlyItselfAndTheLogNamesIt) {
    const OwnTables tables(
        {{"ItemInfo", R"([{"_ID": "a", "SellPrice": 1}, {"_ID": "b", "SellPrice": "dear"}, 7,
                                             {"_ID": "c"}, {"_ID": "a", "SellPrice": 2}])"}});
    ExpectError("ItemInfo: row 2: SellPrice");
    ExpectError("ItemInfo: row 3: not an object");
    ExpectError("ItemInfo: _ID a stands twice");
    EXPECT_EQ(Data().ListItemInfo().size(), 3u);
    EXPECT_EQ(Data().GetItemInfo("a")->SellPrice, 1);
    EXPECT_FALSE(Data().GetItemInfo("b"));
    EXPECT_TRUE(Data().GetItemInfo("c"));
}

TEST(TableStore, AMissingFileIsAskedForAgainAndABrokenOneCountsAsEmpty) {
    const OwnTables tables({{"ThemeInfo", "[{"}});
    ExpectError("[CDataManager] LoadListVIPInfo(): Could not find file Configs/Database/VIPInfo.");
    ExpectError("[CDataManager] LoadFateInfoConfig: Could not find file Configs/Database/FateInfo.");
    ExpectError("ThemeInfo: line 1");
    for (int twice = 0; twice < 2; ++twice) {
        EXPECT_FALSE(Data().GetVIPInfo(1));
        EXPECT_FALSE(Data().FateInfoConfig());
        EXPECT_FALSE(Data().GetThemeInfo(1));
    }
    // Two rounds ask for two missing files, which makes four errors; the broken ThemeInfo is
    // reported in the first round only, which makes five.
    EXPECT_EQ(TestLog::Errors().size(), 2u + 2 + 1);
}

TEST(TableStore, AReloadLeavesRowsWithThoseWhoHoldThem) {
    const auto offer = Data().GetShopItemByID("101");
    // Marks the row held here with a price of 1 and keeps the real price, so that a fresh row can
    // be told from this one.
    const int price = std::exchange(offer->Price, 1);
    // Without force the loaded rows stay, hence the same pointer. The forced load below makes new
    // rows with the price of the file, and the old one lives on with its 1.
    Data().ListShopItemInfo.Load(false);
    EXPECT_EQ(Data().GetShopItemByID("101"), offer);
    Data().ListShopItemInfo.Load(true);
    EXPECT_EQ(Data().GetShopItemByID("101")->Price, price);
    EXPECT_EQ(offer->Price, 1);
    // IDs are compared as text, so a leading zero makes another ID.
    EXPECT_FALSE(Data().GetShopItemByID("0101"));
}

TEST(TableStore, NumberedRowsAreFoundOutOfOrderButNotBeyondTheirCount) {
    const OwnTables tables({{"VIPInfo", R"([{"_VIP": 2, "GuildWish": 4, "GuildCoinBonus": 5}, {"_VIP": 1},
                                            {"_VIP": 9, "GuildCoinBonus": 6}])"},
                            {"AvatarAccountInfo", R"([{"_Index": 4}, {"_Index": 5}])"}});
    EXPECT_EQ(Data().GetVIPInfo(1)->_VIP, 1);
    // There are three rows, so 9 lies beyond the count although a row has that number; 3 lies
    // within it, but no row has it.
    for (const int level : {0, 3, 9}) EXPECT_FALSE(Data().GetVIPInfo(level)) << level;
    EXPECT_EQ(Data().GetVIPByGuildWish(4), 2);
    // A wish that no row names gives level 1.
    EXPECT_EQ(Data().GetVIPByGuildWish(77), 1);
    // The bonus must be greater, not equal: level 2 has exactly 5 and is passed over for level 9
    // with 6.
    EXPECT_EQ(Data().GetVIPHasGuildCoinBonusGreater(5)->_VIP, 9);
    EXPECT_EQ(Data().GetAccountAvatarInfo(5)->_Index, 5);
    // An unknown index falls back to the first row of the table.
    EXPECT_EQ(Data().GetAccountAvatarInfo(77)->_Index, 4);
}

TEST(TableStore, UnlocksAreStepsByLevel) {
    const OwnTables tables({{"UnlockProgression", R"([{"ID": "c", "Lv": 20}, {"ID": "a", "Lv": 5},
                                                      {"ID": "b", "Lv": 10, "ScenePanel": "Shop|Stall"}])"}});
    int opensAt = -1;
    // Has to come before the loop, whose lookups bring the table into use. Until then nothing
    // counts as locked, though "Stall" opens only at 10.
    EXPECT_FALSE(Data().IsPanelLockAtLevel("Stall", 1, opensAt)) << "the table was never used";
    // The highest step at or below the level counts, whatever the order in the file: 12 lies
    // between 10 and 20 and gives "b". Level 3 is below the first step and still gives "a".
    for (const auto& [level, id] : {std::pair{3, "a"}, {10, "b"}, {12, "b"}, {25, "c"}}) {
        EXPECT_EQ(Data().GetUnlockProgression(level)->_ID, id) << level;
    }
    EXPECT_TRUE(Data().IsPanelLockAtLevel("Stall", 9, opensAt));
    EXPECT_EQ(opensAt, 10);
    EXPECT_FALSE(Data().IsPanelLockAtLevel("Stall", 10, opensAt));
    EXPECT_EQ(opensAt, 0);
}

TEST(TableStore, ElitesKnowTheirNodes) {
    EXPECT_EQ(Data().GetNextNormalNodeOfEliteNode(21002)->_ID, 20002);
    // Both errors come from the single lookup of node 7 below.
    ExpectError("not found NodeID=7");
    ExpectError("not found next elite NodeID of elite node ID = 7");
    EXPECT_FALSE(Data().GetNextEliteNode(7));
}

TEST(TableStore, HeroesAreFilteredByTheRoleOfTheirDefinition) {
    // These two lines cannot change places: the first two calls return different objects, the
    // later two the same one.
    EXPECT_NE(Data().GetCharacterData("h2", false), Data().GetCharacterData("h2", false))
        << "a copy at first";
    EXPECT_EQ(Data().GetCharacterData("h2", false), Data().GetCharacterData("h2", false));
    std::vector<std::string> tankers;
    // The odd spelling shows that case does not matter for a role.
    for (const auto& hero : Data().FilterHeroInfoByRole("tANKER")) tankers.push_back(hero->_ID());
    EXPECT_THAT(tankers, testing::AllOf(testing::IsSupersetOf({"h2", "h5", "h7", "h10"}),
                                        testing::Not(testing::Contains("h3"))));
    size_t withARole = 0;
    for (const char* role : {"Tanker", "DamageDealer", "Nuker", "Supporter"})
        withARole += Data().FilterHeroInfoByRole(role).size();
    // An empty role gives as many heroes as the four roles together.
    EXPECT_EQ(Data().FilterHeroInfoByRole("").size(), withARole);
    EXPECT_EQ(Data().FilterPetInfoByRole("All").size(), 4u);
}

TEST(TableStore, CheeringRaisesTheStatsOfOnesOwnElement) {
    using enum VORN::EEntityDataFields;
    const OwnTables tables({
        {"CharacterInfo", R"([{"_ID": "h1", "Elemental": "Ice"}])"},
        {"CharacterCheerInfo", R"([{"CharacterID": "h1", "BonusAttribute1": "HPRegen"},
            {"CharacterID": "h1", "BonusAttribute1": "AttackDamage", "BonusAttribute2": "CriticalDamage",
             "BonusAttribute3": "HP"}])"},
        {"CheerAttributeMapping",
         R"([{"Star": 1, "HP": 10, "CriticalDamage": 2}, {"Star": 7, "AttackDamage": 70}])"},
    });
    ExpectError("CharacterCheerInfo: CharacterID h1 stands twice");
    // Here the later of two rows with the same ID counts, unlike in ItemInfo. Its AttackDamage and
    // CriticalDamage become the stats of Ice, the hero's element, while HP has no element and
    // stays as it is.
    EXPECT_THAT(Data().GetBonusAttribute("h1"), ElementsAre(Damage_Ice, DamageCriticalPower_Ice, HP));
    EXPECT_THAT(Data().GetBonusAttribute("h2"), ElementsAre(None, None, None));
    // Stars outside the table take the nearest row: 0 reads that of star 1, and 9 that of star 7.
    // A gap within it does not, so star 3 gives 0 for HP.
    EXPECT_EQ(Data().GetAttribute(HP, 0), 10);
    // The mapping knows no elements: critical damage of Light reads the same column as that of
    // Ice.
    EXPECT_EQ(Data().GetAttribute(DamageCriticalPower_Light, 1), 2);
    EXPECT_EQ(Data().GetAttribute(Damage_Ice, 9), 70);
    EXPECT_EQ(Data().GetAttribute(DamagePower_Fire, 7), 0);
    EXPECT_EQ(Data().GetAttribute(HP, 3), 0);
}

TEST(TableStore, TheServersCatalogueReplacesTheShippedOne) {
    EXPECT_EQ(Data().GetListPackInfoAvailable().size(), 5u);
    Data().LoadIAPInfo(R"([{
        "PackInfo": [{"PackInfoID": "open", "StoreInfoID": "s1", "Available": "enable"},
                     {"PackInfoID": "running", "StoreInfoID": "s1", "Available": "enable", "TimeEnd": "2999-01-01"},
                     {"PackInfoID": "over", "StoreInfoID": "s1", "Available": "enable", "TimeEnd": "2001-01-01"},
                     {"PackInfoID": "capital", "StoreInfoID": "s1", "Available": "Enable"},
                     {"PackInfoID": "half", "StoreInfoID": "s1|s2", "Available": "enable"}],
        "StoreInfo": [{"StoreInfoID": "s1", "ProductInfoID": "p"}, {"StoreInfoID": "s2"}],
        "ProductInfo": [{"ProductInfoID": "p", "Android": "p.sale"}, {"ProductInfoID": "p", "Android": "p.full"}]}])");
    // The lists are loaded again by force, because LoadIAPInfo() is given the catalogue but the
    // lists are filled from it here.
    Data().LoadListPackInfo(true);
    Data().LoadListProductInfo(true);
    Data().LoadListStoreInfo(true);
    std::vector<std::string> onSale;
    for (const auto& pack : Data().GetListPackInfoAvailable()) onSale.push_back(pack->PackInfoID);
    // "over" has ended, "capital" is not spelt "enable" exactly, and "half" also names s2, a store
    // without a product.
    EXPECT_THAT(onSale, ElementsAre("open", "running"));
    // Both products share the ID "p". Without a second argument the first one's Android name is
    // returned, with "sale" the other's.
    EXPECT_EQ(Data().GetProductID("p", ""), "p.sale");
    EXPECT_EQ(Data().GetProductID("p", "sale"), "p.full");

    ExpectError("LoadListStoreInfo(): Could not found StoreInfo in IAPInfo.");
    Data().LoadIAPInfo("[{}]");
    Data().LoadListStoreInfo(true);
    // A catalogue without StoreInfo leaves the former stores in place, of which s1 alone has a
    // product.
    EXPECT_EQ(Data().GetListStoreInfoAvailable().size(), 1u);
}

TEST(TableStore, SubscriptionsPayForThirtyDaysAtMost) {
    const OwnTables tables(
        {{"Subscription", R"([{"SubscriptionID": "s", "TotalDay": 2000000000, "Day 1": 5}])"}});
    EXPECT_EQ(Data().GetRewardIDBySubscriptionID("s", 1), "5");
    // Day 30 is within the limit but has no column, which gives the text "null"; day 31 is past
    // the limit and gives no value at all, despite the huge TotalDay.
    EXPECT_EQ(Data().GetRewardIDBySubscriptionID("s", 30), "null");
    EXPECT_EQ(Data().GetRewardIDBySubscriptionID("s", 31), std::nullopt);
}

TEST(TableStore, ForbiddenWordsAreRefusedInNamesAndMaskedInChat) {
    // The empty entry would be found in any text. That "Wren" passes below shows that it is left
    // out.
    const OwnTables tables({{"ForbiddenName", R"(["mud", "bùn lầy", ""])"}});
    // A forbidden word is found inside a longer one and in any case, and a name of blanks alone is
    // refused too.
    for (const char* name : {"MUDlark", "  ", "BÙN LẦY"})
        EXPECT_TRUE(Data().CheckForbiddenText(name)) << name;
    for (const char* name : {"", "Wren"}) EXPECT_FALSE(Data().CheckForbiddenText(name)) << name;
    const std::pair<const char*, const char*> cases[] = {
        {"Clear as Mud, mud and more", "Clear as ***, *** and more"},
        {"Ồ, Bùn Lầy đó", "Ồ, *** *** đó"},
        {"mudmud", "***mud"},
        {"nothing  here", "nothing  here"},
        {"Two  blanks,   MUD  and  bùn   lầy,  too", "Two  blanks,   ***  and  *** ***,  too"},
    };
    for (const auto& [said, shown] : cases) EXPECT_EQ(Data().ConvertForbiddenText(said), shown);
}

TEST(TableStore, ARandomNameHasAPieceOfEachPart) {
    const OwnTables tables({{"RandomNamePool", R"({"a": ["Old"], "b": 7, "c": ["Hob", "Pip"]})"}});
    // "b" is no list and adds nothing, and "a" has one piece, so chance decides only between the
    // two of "c".
    EXPECT_THAT(Data().GetRandomName(), testing::AnyOf("Old Hob", "Old Pip"));
}

TEST(GeneralInfo, SectionsHaveDefaultsAndABadValueCostsOnlyItsKey) {
    ZGeneralInfo general;
    const auto error = general.LoadJSON(*JsonOf(R"({
        "Account": {"SpeedX2": {"Des": "k"}, "StarterHeroes": {"h9": 2, "h1": "1"}},
        "Arena": {"TurnsPerDay": "many", "MatchTimeMs": 9, "MaxNumHero": [], "MaxNumPet": 2},
        "AssaultV2": {"MaxNumPet": 2, "MatchingGoldCost": "100|200|400", "ColorRankUp2": "#FF000000"},
        "Castle": {"ShowDefenseTeamTimeMs": [1, 2], "DefenseHourToNotiCastleLord": [1, 24]}})"));
    // Both faults are gathered under their section, and the next line shows that its good keys
    // were still read.
    EXPECT_THAT(error.value().text, testing::MatchesRegex("Arena: TurnsPerDay: .*; MaxNumHero: .*"));
    EXPECT_EQ(std::pair(general.Arena.MatchTimeMs, general.Arena.MaxNumPet), std::pair(9, 2));
    // A SpeedX2 that sets no limits gives 1 and 1, whereas the absent SpeedX3 leaves 0.
    EXPECT_EQ(std::tie(general.Account.X2Level, general.Account.X2VIP, general.Account.X3Level),
              std::tuple(1, 1, 0));
    // Starter heroes keep the order of the file; sorted by ID, h1 would come first.
    EXPECT_EQ(general.Account.StaterHeroes.at(0).ID, "h9");
    EXPECT_EQ(general.AssaultV2.MaxNumPet, 2);
    EXPECT_EQ(general.AssaultV2.GetMatchingGold(1), 200);
    // Costs are counted from 0, and past the last one the last is charged again. Without any
    // costs, as in Robbery, it is 0.
    EXPECT_EQ(general.AssaultV2.GetMatchingGold(7), 400);
    EXPECT_EQ(general.Robbery.GetMatchingGold(-1), 0);
    EXPECT_THAT(general.AssaultV2.ColorRankUp, ElementsAre(engine::Color(), engine::Color{1, 0, 0, 0}));
    // Three times are wanted and two are given, so the last is repeated.
    EXPECT_THAT(general.Castle.ShowDefenseTeamTimes, ElementsAre(1, 2, 2));
    // An hour is due from its full number of seconds until 180 later, both ends included: hour 1
    // covers 3600 to 3780, so 3599 and 3781 give -1. 86400 is exactly 24 hours.
    for (const auto& [seconds, hours] : {std::pair{3599, -1}, {3780, 1}, {3781, -1}, {86400, 24}}) {
        EXPECT_EQ(general.Castle.GetDefenseHoursToNoti(seconds, 180), hours) << seconds;
    }
}

}  // namespace
