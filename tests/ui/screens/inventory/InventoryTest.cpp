/*
 * Plays the inventory, the item guide and crafting by tapping widgets by name, then compares the
 * labels with the client's model and with the account on the dev server. A Profile sets up the
 * account before the Player is built from it. Refusals by the server are staged by changing its
 * account behind the client's back, so the client acts on stock it still believes in. The Growth
 * tests check figures and navigation, while the tour at the end walks similar pages in three
 * languages for their pictures.
 */
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "devserver/game/player/Player.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "model/account/ZVIP.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "presentation/audio/ScreenSounds.h"
#include "support/Documents.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/inventory/CItemEquipPopupV2.h"
#include "ui/screens/inventory/CItemFindInfoPopup.h"
#include "ui/screens/inventory/CItemRecipeV2.h"

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;
using Account = devserver::Player;

// gem_1 is loose and gem_2 is equipped, so the bag should list and count just the first.
constexpr char Gems[] = R"([
    {"_id": "gem_1", "type": "gem_fire", "data": {"level": 5, "skill": [
        {"skillID": 100001, "offset": 1}, {"skillID": 100002, "offset": 1}, {"skillID": 100003, "offset": 1},
        {"skillID": 100004, "offset": 0}, {"skillID": 100005, "offset": 1}]}},
    {"_id": "gem_2", "type": "gem_ice", "equip": true, "data": {"level": 1}}])";
constexpr char Tablets[] =
    R"([{"_id": "rcp_7", "type": "rcp_1", "data": {"level": 2, "skill": [{"skillID": 200001, "offset": 2}]}}])";

// Client and server agree on it.
void ExpectOwned(Player& player, std::string_view itemID, int quantity) {
    // Both messages carry the item ID, because a failure is reported at a line in here and tests
    // call this several times in a row.
    EXPECT_EQ(Me().GetQuantityItem(itemID), quantity) << itemID;
    OnServer(player, [&](Account& account) { EXPECT_EQ(account.Quantity(itemID), quantity) << itemID; });
}

// As a slot of the first hero does, but for any item.
std::shared_ptr<CItemEquipPopupV2> OpenSlot(Player& player, std::string itemID) {
    // ShowPopup is given just a name, so the slot and the item travel through these two cache
    // fields and have to be set first.
    CUserCache::MemCache_HeroSelectionEquipIndex = 0;
    CUserCache::MemCache_HeroSelectionEquipItemID = std::move(itemID);
    auto popup = CUxManager::Instance()->ShowPopup<CItemEquipPopupV2>("ItemEquipPopupV2");
    player.Settle();
    return popup;
}

// Sells itm_12 in two goes at 50 coins apiece, from a purse of 10000. Three bring 150 and the
// other 67 bring 3350, so the purse reads 10150 and then 13500. Paying twice for the double tap
// would show as 10300.
TEST(Growth, SellingPaysOnceAndEmptiesTheCell) {
    Player player(Profile().Item("itm_11", 2).Item("itm_12", 70));
    player.Tap("Inventory").Tap("itm_12");
    EXPECT_THAT(player.Reads("ItemInfo"), HasSubstr("Health +120"));
    player.Tap("btnSell").Tap("De").Tap("In").Tap("In");
    EXPECT_EQ(player.Reads("Quantity"), "3/70");
    EXPECT_EQ(player.Reads("Price/txtPrice"), "150");
    DoubleTap(player, "Confirm");
    EXPECT_EQ(player.Reads("Coin"), "10150");
    EXPECT_EQ(player.Reads("ItemInfo/Amount"), "67");

    // Holding In has to stop at what is left, 67 of 67.
    player.Tap("btnSell").Hold("In", 3);
    EXPECT_EQ(player.Reads("Quantity"), "67/67");
    player.Tap("Confirm");
    EXPECT_EQ(player.Reads("Coin"), "13500");
    ExpectOwned(player, "itm_12", 0);
    EXPECT_FALSE(player.Sees("itm_12"));
    EXPECT_EQ(player.Reads("ItemName"), "Reed Cudgel");
}

// The server's account changes once the inventory is open, so both cells are still there to be
// sold. One item is gone and the other expired an hour ago; each refusal has its own text and
// neither pays a coin.
TEST(Growth, ARefusedSaleIsExplained) {
    Player player(Profile().Item("itm_11", 1).Item("itm_12", 1));
    player.Tap("Inventory");
    OnServer(player, [](Account& account) {
        account.TakeItem("itm_11");
        account.profile["ExpiredItem"] = {{"itm_12", account.world.Now() - devserver::Hour}};
    });
    // Both errors are announced ahead of the taps that cause them.
    ExpectError("You do not have that.");
    ExpectError("That has expired.");
    player.Tap("itm_11").Tap("btnSell").Tap("Confirm");
    EXPECT_EQ(player.Reads("Content"), "You do not have that.");
    player.Tap("Close").Tap("itm_12").Tap("btnSell").Tap("Confirm");
    EXPECT_EQ(player.Reads("Content"), "This item has expired.");
    player.Tap("Close");
    EXPECT_FALSE(player.Sees("itm_12"));
    EXPECT_EQ(player.Reads("Coin"), "10000");
}

// From 10000 coins, the gem brings 600 and the tablet 3000, hence 10600 and then 13600.
TEST(Growth, LooseGemsAndTabletsSellAtTheirOwnPrices) {
    Player player(Profile().Set("Gem", Gems).Set("Tablet", Tablets));
    // The mark for a new gem is set in the client's cache before the inventory opens, so that the
    // tab has a badge to show. Opening the tab clears it.
    CUserCache::AddNewGem("gem_1");
    player.Tap("Inventory");
    EXPECT_TRUE(player.Sees("Gem/Notification"));
    player.Tap("Gem").Picture("gems");
    EXPECT_FALSE(player.Sees("Gem/Notification"));
    EXPECT_FALSE(player.Sees("gem_2"));
    EXPECT_THAT(player.Reads("txtLimit"), testing::StartsWith("1 of "));
    player.Tap("btnSell").Tap("Confirm");
    EXPECT_EQ(player.Reads("Coin"), "10600");
    // The tab reads as empty although gem_2 is still owned, since equipped gems are not listed.
    EXPECT_TRUE(player.Sees("Empty"));

    player.Tap("Recipe").Picture("tablets").Tap("btnSell");
    EXPECT_EQ(player.Reads("Receive/txtPrice"), "3000");
    player.Tap("Confirm");
    EXPECT_EQ(player.Reads("Coin"), "13600");
    EXPECT_FALSE(player.Sees("rcp_7"));
}

// There are two boxes so that a second opening by the double tap would be noticed: one must
// remain, and the purse must grow by 3000 just once.
TEST(Growth, AGiftBoxOpensOnceAndWhatItHeldIsListed) {
    Player player(Profile().Item("box_hamper", 2));
    player.Tap("Inventory");
    EXPECT_TRUE(player.Sees("Gift/Notification"));
    player.Tap("Gift").Picture("gifts");
    EXPECT_FALSE(player.Sees("Gift/Notification"));
    EXPECT_FALSE(player.Sees("btnSell"));
    DoubleTap(player, "btnUse");
    EXPECT_EQ(player.Screen(), "InventoryPanel+RewardPopup");
    player.Tap("Confirm");
    EXPECT_EQ(player.Reads("Coin"), "13000");
    ExpectOwned(player, "box_hamper", 1);
    EXPECT_EQ(player.Tap("Use").Reads("pot_001_01"), "5");

    const auto box = CDataManager::Instance()->GetItemInfo("box_hamper");
    // This edits the shared item table. It goes back to 0 below, or the VIP refusal would come
    // again in place of the server's.
    box->RequiredVIPLevel = 3;
    EXPECT_EQ(player.Tap("Gift").Tap("btnUse").Reads("Content"), "You need level 1 and VIP 3 to open this.");
    box->RequiredVIPLevel = 0;
    // Only the server loses the last box. The client still offers it, and the refusal reaches the
    // player in other words than the expected error.
    OnServer(player, [](Account& account) { account.TakeItem("box_hamper"); });
    ExpectError("You do not have that.");
    player.Tap("Close").Tap("btnUse");
    EXPECT_EQ(player.Reads("Content"), "You have none left");
}

// The account's level 5 caps the heroes. Two of the three pot_001_01 take h2 from level 1 to 3 and
// the last takes p1 to 2; one pot_001_02 fills h3 to 5, leaving 8 of 9.
TEST(Growth, PotionsRaiseHeroesAndPetsUpToTheLimit) {
    Player player(Profile().Level(5).Hero("h3").Hero("p1").Item("pot_001_01", 3).Item("pot_001_02", 9));
    const int power = Me().GetHero("h2")->Power();
    player.Tap("Inventory").Tap("Use").Tap("pot_001_01").Tap("btnUse").Tap("h2").Tap("h2");
    EXPECT_EQ(player.Reads("h2/Lv"), "Level 3");
    EXPECT_TRUE(player.Sees("h2/Up"));
    EXPECT_TRUE(IsUiSoundPlaying("sfx_level_up"));
    // Holding keeps feeding. With a single potion left, p1 gains one level and the next helping is
    // refused, but the popup stays open under the message.
    player.Picture("two potions").Tap("PETS").Hold("p1", 2);
    EXPECT_EQ(player.Reads("Content"), "You do not have enough for that.");
    player.Tap("Close");
    EXPECT_EQ(player.Screen(), "InventoryPanel+UseExp");
    // This hold ends at the level cap, not at an empty stock, and must not spend potions on a hero
    // who is full.
    player.Tap("HEROES").Tap("GridExp/pot_001_02").Hold("h3", 2);
    EXPECT_TRUE(player.Sees("h3/FullExp"));
    // Read before leaving, so that the power the popup promises can be compared with the hero's
    // real power afterwards.
    const std::string promised = player.Picture("full").Reads("h2/Power");
    DoubleTap(player, "Exit");

    EXPECT_EQ(player.Screen(), "InventoryPanel");
    ExpectOwned(player, "pot_001_01", 0);
    ExpectOwned(player, "pot_001_02", 8);
    for (const auto& [id, level] : {std::pair("h2", 3), std::pair("h3", 5), std::pair("p1", 2)}) {
        EXPECT_EQ(Me().GetCharacter(id)->Level(), level) << id;
        OnServer(player, [id, level](Account& account) { EXPECT_EQ(account.Character(id)["Level"], level); });
    }
    EXPECT_GT(Me().GetHero("h2")->Power(), power);
    EXPECT_EQ(promised, "Power: " + engine::ToText(Me().GetHero("h2")->Power()));
}

// Five potions less the two given before the pause leave 3, and one more leaves 2. If leaving the
// popup sent the first two again, the server would be down to 0.
TEST(Growth, PotionsAreSentWhenTheGamePausesAndNeverTwice) {
    Player player(Profile().Level(5).Item("pot_001_01", 5));
    player.Tap("Inventory").Tap("Use").Tap("btnUse").Tap("h2").Tap("h2");
    const auto expectLeft = [&](int potions) {
        OnServer(player, [&](Account& account) { EXPECT_EQ(account.Quantity("pot_001_01"), potions); });
        ExpectAgreement(player);
    };
    // The popup is still open here, so the pause alone has to send what was given so far.
    engine::Frame::Pause(true);
    player.Wait(1);
    expectLeft(3);
    engine::Frame::Pause(false);
    player.Settle().Tap("h2").Tap("Exit");
    expectLeft(2);
}

// The client gives two potions while the server has just one left, so the whole helping is
// refused. The client returns to its own earlier state: 3 potions, level 1 and the old power.
TEST(Growth, RefusedPotionsAreTakenBack) {
    Player player(Profile().Level(5).Item("pot_001_01", 3));
    const int power = Me().GetHero("h2")->Power();
    player.Tap("Inventory").Tap("Use").Tap("btnUse").Tap("h2").Tap("h2");
    OnServer(player, [](Account& account) { account.TakeItem("pot_001_01", 2); });
    ExpectError("You do not have that.");
    player.PressBack();
    EXPECT_EQ(player.Reads("pot_001_01"), "3");
    EXPECT_EQ(Me().GetHero("h2")->Level(), 1);
    EXPECT_EQ(Me().GetHero("h2")->Power(), power);
}

// Follows one item from an empty slot to being worn. Crafting itm_21 uses three of the seven
// itm_11, which leaves 4, and wearing it leaves none in the bag.
TEST(Growth, AMissingItemIsFoundCraftedAndWornOnce) {
    Player player(Profile()
                      .Level(9)
                      .Hero("h2", 8)
                      .Won(20001)
                      .Item("itm_11", 7)
                      .Item("pot_001_01")
                      .With(Grown("h2", "Grade", 2)));
    OpenHero(player).Tap("Item_0").Tap("FindBtn").Picture("guide").Tap("ItemSmall_1");
    // Leaves for the campaign and comes straight back; the popup and its guide have to return to
    // the material that was being looked up.
    player.Tap("Opt_Common/Btn").Picture("sources").Tap("Place_0").Tap("HUDBack");
    EXPECT_EQ(player.Screen(), "HeroInfoPanel+ItemEquipPopupV2");
    EXPECT_EQ(player.Reads("ItemFind/ItemName"), "Reed Cudgel");
    // The first tracking icon leads from the material back to the item itself, which is what Craft
    // should make.
    player.Tap("BackBtn").Tap("GetItemTrackingIcon_0").Tap("Craft").Picture("crafted").Tap("EquipBtn");
    EXPECT_EQ(player.Reads("Content"), "The hero has to reach level 9 first.");

    // The hero is at level 8 and the item asks for 9, which the potion provides. Power is read
    // after that, so the gain checked below comes from the item alone.
    player.Tap("Close").Tap("ExpBar/Add").Tap("Scroll/h2").Picture("level up").Tap("Exit");
    const int power = Me().GetHero("h2")->Power();
    DoubleTap(player.Tap("Item_0"), "EquipBtn");
    EXPECT_GT(Me().GetHero("h2")->Power(), power);
    EXPECT_TRUE(player.Tap("Item_0").Picture("worn").Sees("Worn"));
    player.Tap("ConfirmBtn").PressBack();
    ExpectOwned(player, "itm_11", 4);
    ExpectOwned(player, "itm_21", 0);
}

// itm_31 takes three itm_21 and only two are owned. Crafting the third uses 3 of the 6 itm_11;
// itm_31 then uses up all three itm_21.
TEST(Growth, TheGuideCraftsAnItemFromItsMaterialsUp) {
    Player player(Profile().Level(20).Hero("h2", 17).Item("itm_21", 2).Item("itm_11", 6));
    OpenSlot(player, "itm_31");
    player.Tap("FindBtn").Picture("guide");
    EXPECT_EQ(player.Reads("ItemSmall_1"), "2/3");
    player.Tap("Craft");
    EXPECT_EQ(player.Reads("Content"), "You do not have enough for that.");
    player.Tap("Close").Tap("ItemSmall_1").Picture("material");
    // The icons show what is owned along the path: none of itm_31 and two of itm_21.
    EXPECT_EQ(player.Reads("ItemTrackingIcon"), "0 2");
    player.Tap("Craft");
    EXPECT_EQ(player.Reads("ItemTrackingIcon"), "0 3");

    player.Tap("GetItemTrackingIcon_0");
    DoubleTap(player, "Craft");
    ExpectOwned(player, "itm_11", 3);
    ExpectOwned(player, "itm_21", 0);
    ExpectOwned(player, "itm_31", 1);
}

// Having won 20001 opens the first place but not the second. A locked place answers with a
// message, while an open one closes the guide and goes to its node.
TEST(Growth, TheSourcesLeadToAnOpenNodeAndBack) {
    Player player(Profile().Item("itm_12").Item("itm_21").Won(20001));
    player.Tap("Inventory")
        .Tap("itm_21")
        .Tap("btnFind")
        .Tap("ItemSmall_1")
        .Tap("Opt_Common/Btn")
        .Picture("sources");
    EXPECT_FALSE(player.Sees("Place_0/Locked"));
    EXPECT_TRUE(player.Sees("Place_1/Locked"));
    player.Tap("Place_1");
    EXPECT_EQ(player.Reads("Content"), "You have not come that far in the campaign.");
    EXPECT_EQ(player.Tap("Confirm").Tap("Place_0").Screen(), "CampaignNodeInfoPanel");
    EXPECT_FALSE(player.Sees("PopupGetItem"));

    // Going back restores both levels of the guide, the item it was opened for and the material
    // under it.
    player.Tap("HUDBack");
    EXPECT_EQ(player.Reads("ItemInfo/ItemName"), "Weir Cudgel");
    EXPECT_EQ(player.Reads("ItemFind/ItemName"), "Reed Cudgel");
    // Stepping up to the first icon closes the material's page, and the recipe shows 0/3 because
    // the profile has no itm_11.
    player.Tap("ItemRecipeTrackingIcon_0");
    EXPECT_FALSE(player.Sees("ItemFind"));
    EXPECT_EQ(player.Reads("ItemSmall_1"), "0/3");
    player.PressBack();
    EXPECT_FALSE(player.Sees("PopupGetItem"));
    EXPECT_EQ(player.PressBack().Screen(), "MainMenuPanel");
}

// The craft uses up the single page and adds a second itm_41. Opened again, the recipe lacks the
// page, and its source leads to a campaign node.
TEST(Growth, TheLastGradeTakesAPageOfTheMillersLedger) {
    Player player(Profile().Level(25).Won(20016).Item("itm_31", 6).Item("itm_41").Item("page_miller"));
    player.Tap("Inventory").Tap("itm_41").Tap("btnFind").Picture("recipe").Tap("Craft").Settle();
    ExpectOwned(player, "itm_41", 2);
    ExpectOwned(player, "page_miller", 0);
    player.Tap("btnFind");
    EXPECT_EQ(player.Reads("ItemSmall_2"), "0/1");
    player.Picture("none")
        .Tap("ItemSmall_2")
        .Picture("page")
        .Tap("Opt_Common/Btn")
        .Picture("mill")
        .Tap("Place_0")
        .Settle();
    EXPECT_EQ(player.Screen(), "CampaignNodeInfoPanel");
}

TEST(Growth, TheGuideLeadsToTheLotteryAndBack) {
    Player player(Profile().Item("sou_h3"));
    EXPECT_EQ(player.Tap("Inventory").Tap("Stone").Tap("btnFind").Tap("Go").Screen(), "LotteryPanel");
    // The reveal has to be watched and confirmed before HUDBack can lead to the guide, which
    // reopens by itself.
    WatchReveal(player.Tap("OpenFree")).Tap("BG/Confirm").Tap("HUDBack").WaitFor("PopupGetItem");
    EXPECT_EQ(player.Reads("PopupGetItem/ItemName"), player.Reads("ItemInfo/ItemName"));
    EXPECT_EQ(player.PressBack().PressBack().Screen(), "MainMenuPanel");
}

// With no itm_11 in the profile, the item worn at the end has to come from the fight. Quitting the
// victory popup leads back to the hero, not to the campaign.
TEST(Growth, WhoFightsForAnItemComesBackToWearIt) {
    Player player(Profile().Level(20).Hero("h2", 20));
    // Chosen beforehand, so that Fight can be tapped without picking a team.
    CUserCache::SetCampaignTeamParty({"h2"}, 0);
    OpenHero(player).Tap("Item_0").Tap("FindBtn").Tap("Opt_Common/Btn").Tap("Place_0").Tap("Fight");
    player.WaitFor("PopupCampaignVictory", 240).Tap("Quit").Tap("Item_0").Tap("EquipBtn");
    EXPECT_TRUE(player.Sees("POWER/Flash"));
    EXPECT_TRUE(Me().GetHero("h2")->CheckItemEquipped(1));
    ExpectAgreement(player.PressBack());
}

// A detour through the Journal drops the way back to the guide: the last step ends on the bare
// HeroInfoPanel, without the equip popup that a direct return brings up.
TEST(Growth, WhoGoesElsewhereGivesUpTheSearch) {
    Player player(Profile().Level(20).Won(20001));
    OpenHero(player).Tap("Item_0").Tap("FindBtn").Tap("Opt_Common/Btn").Tap("Place_0");
    EXPECT_EQ(player.Tap("HUDMenu").Tap("Journal").PressBack().Screen(), "CampaignNodeInfoPanel");
    EXPECT_EQ(player.PressBack().Screen(), "HeroInfoPanel");
}

// An expiry 50 hours ahead reads as 2 days, the remaining two hours being dropped.
TEST(Growth, ARefusedCraftIsExplainedAndAnExpiryIsShown) {
    const auto limit = [](Account& account) {
        account.profile["ExpiredItem"] = {{"itm_21", account.world.Now() + 50 * devserver::Hour}};
    };
    Player player(Profile().Item("itm_21").Item("itm_11", 3).With(limit));
    EXPECT_THAT(player.Tap("Inventory").Tap("itm_21").Picture("expiring").Reads("TimeExpired"),
                HasSubstr("2 days"));
    // Taken from the server alone, so the client still counts three itm_11 and lets the craft be
    // tried.
    OnServer(player, [](Account& account) { account.TakeItem("itm_11"); });
    ExpectError("You do not have that.");
    EXPECT_EQ(player.Tap("btnFind").Tap("Craft").Reads("Content"),
              CLanguageManager::LoadKey("_ch_txtCraftingFailed"));
    player.Tap("Close").PressBack().Tap("btnSell").Tap("Confirm");
    ExpectAgreement(player);
}

TEST(Growth, TheGuideListsOffersAndWaysToOtherScreens) {
    Player player(Profile().Item("sou_h3"));
    const auto stone = CDataManager::Instance()->GetItemInfo("sou_h3");
    // The entries are listed by their number, not in the order written: 1, then 2. The gap at 3
    // does no harm, and entry 4 is left out.
    stone->DirectionInfo = engine::ParseShared(R"({"4": {"Title": "Beyond the count"},
        "2": {"Title": "Heroes"}, "1": {"Title": "Shop", "Direct": "ShopPanel"}})");
    // VIP 5 falls back on the nearest lower tier, VIP_3, whose two entries give the "2 a day".
    // VIP_6 is out of reach.
    stone->VIPInfo = engine::ParseShared(R"({"Title": "Offer", "Description": "VIP {0}: {1} a day",
        "VIPLevelRequired": "4", "VIP_3": "10|20", "VIP_6": "5"})");
    Me().VIP().SetVIPLevel(5);
    player.Tap("Inventory").Tap("Stone").Tap("btnFind");
    EXPECT_EQ(player.Reads("OptionGetItem"), "Offer VIP 5: 2 a day Buy Shop Go Heroes Go");
    // Below the required level 4 the offer disappears. The guide is closed and opened again so
    // that it is built anew for the changed level.
    Me().VIP().SetVIPLevel(3);
    player.Tap("BackBtn").Tap("btnFind").Tap("Go");
    EXPECT_EQ(player.Reads("OptionGetItem"), "Shop Go Heroes Go");
    EXPECT_THAT(player.Reads("Content"), HasSubstr("10"));

    // The part after the dot is not part of the screen's name, which stays
    // CharacterSelectionPanel.
    stone->DirectionInfo = engine::ParseShared(R"({"1": {"Direct": "CharacterSelectionPanel.all"}})");
    EXPECT_EQ(player.Tap("Close").Tap("BackBtn").Tap("btnFind").Tap("Go").Screen(),
              "CharacterSelectionPanel");
    EXPECT_EQ(player.Tap("HUDBack").Reads("PopupGetItem/ItemName"), stone->Name());
}

TEST(Growth, TheCraftPageStepsIntoIngredientsAndTheirSources) {
    Player player(Profile().Item("itm_21", 2).Item("itm_11", 3));
    const auto popup = OpenSlot(player, "itm_31");
    // The page is built by hand on top of the popup and refers to it, so the popup is declared
    // first and outlives it. It steps aside before the page enters.
    CItemRecipeV2 page(*popup);
    popup->StepAside();
    page.OnEnter("itm_31");
    EXPECT_EQ(player.Settle().Picture("recipe").Reads("One_SubItem_0"), "2 / 3");
    player.Tap("One_SubItem_0").Tap("One_SubItem_0");
    EXPECT_EQ(player.Reads("ItemFind/ItemName"), "Reed Cudgel");
    // The first craft turns three itm_11 into the missing third itm_21; the icon leads back to
    // itm_31 for the second. With that made, the page closes and the popup offers the item.
    player.Tap("BackBtn").Tap("CraftBtn").Tap("ItemRecipeTrackingIcon_0").Tap("CraftBtn");
    EXPECT_FALSE(player.Sees("ItemRecipe"));
    EXPECT_TRUE(player.CanTap("EquipBtn"));
    EXPECT_EQ(player.Reads("Required"), "Needs a hero of level 17");
    ExpectOwned(player, "itm_31", 1);
}

// Passes every page, for those who look at the pictures.
void TourTheInventory(VORN::ELanguage language, engine::Vector2 screen) {
    Profile owner = Profile().Level(12).Won(20003).Hero("h3", 7).Hero("h18", 12).Hero("h8").Hero("h13", 2);
    for (const auto& item : CDataManager::Instance()->ListItemInfo()) {
        // Amounts follow the length of the ID, so cells differ: itm_11 has six characters and gets
        // 8, pot_001_01 has ten and gets 12. Items that cannot stack are left out.
        if (item->MaxQuantity > 1) owner.Item(item->_ID, 2 + static_cast<int>(item->_ID.size()));
    }
    Player player(owner);
    // Screen and language are set before the first tap, so that the inventory is laid out and
    // worded for them when it opens.
    engine::Input::FeedScreen(screen, engine::Input::ScreenDpi());
    CLanguageManager::LoadLanguage(language);
    player.Tap("Inventory").Tap("itm_21").Tap("btnSell").Tap("Exit").Tap("btnFind").Picture("guide");
    player.Tap("Opt_Common/Btn").Picture("sources").PressBack();
    player.Tap("Stone").Picture("souls").Tap("Use").Tap("btnUse").Tap("Exit");
    OpenSlot(player, "sou_h2");
    player.Tap("FindBtn").Picture("soul guide").PressBack().PressBack();
    // None of the steps above opens this popup by name, so it is shown directly to be part of the
    // tour.
    const auto info = CUxManager::Instance()->ShowPopupOnTop<CItemFindInfoPopup>("ItemFindInfoPopup");
    info->SetItemInfo(*CDataManager::Instance()->GetItemInfo("itm_11"));
    EXPECT_EQ(player.Settle().Tap("BackBtn").Screen(), "InventoryPanel");
}

TEST(InventoryTour, InEnglish) { TourTheInventory(VORN::ELanguage::EN, engine::Input::UsualScreen); }
TEST(InventoryTour, InVietnamese) { TourTheInventory(VORN::ELanguage::VI, engine::Input::UsualScreen); }
TEST(InventoryTour, InChineseOnATablet) { TourTheInventory(VORN::ELanguage::CN, {2048, 1536}); }

}  // namespace
