/*
 * Checks gems, the tablets that ask for them, the artisan who counts them, and the training of
 * heroes. The numbers come from tables that a test loads explicitly, and a value whose table is
 * absent falls back to zero or empty text. Several results depend on what was loaded or asked
 * before: documents merge into a gem, training limits outlast a level without a row, and the
 * artisan works from its last count.
 */
#include "model/account/ZVIP.h"
#include "model/gems/GemTables.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/profile/ZUserProfile.h"
#include "model/training/TrainingTables.h"
#include "model/training/ZTraining.h"
#include "support/Tables.h"
#include "tables/CDataManager.h"

using testing::ElementsAre;

namespace {

TEST(Gems, RarityFollowsTheLevelAndAbilitiesKeepTheirPlaces) {
    CDataManager::Instance()->LoadGemRare();
    auto gem =
        Loaded<ZGem>(R"({"_id": "gem1", "type": "gem_ice", "equip": true, "data": {"level": 8, "rare": 4,
        "skill": [{"skillID": 1, "offset": 1}, 7, {"skillID": 3}, {}, {"skillID": 5}, {"skillID": 6}]}})");
    EXPECT_EQ(gem.eElemental, VORN::EElemental::Ice);
    // The document says 4 but level 8 brings the gem to 7. The later document's 10 stands, so a
    // higher rare is not lowered.
    EXPECT_EQ(gem.Rare, 7);
    EXPECT_EQ(gem.CalculateRare(14), 14);
    EXPECT_EQ(gem.SellPrice(), 1800);
    EXPECT_EQ(gem.RemovePrice(), 0) << "that table was not loaded";

    EXPECT_FALSE(gem.LoadJSON(*JsonOf(R"({"data": {"rare": 10, "skill": [{"skillID": 9}]}})")));
    EXPECT_FALSE(gem.isEquiped);
    EXPECT_EQ(gem.Rare, 10);
    // Each ability belongs to a place: the new document changes only the first, unreadable or
    // empty entries hold 0, and a sixth entry is dropped.
    EXPECT_THAT(gem.Abilities, ElementsAre(9, 0, 3, 0, 5));
}

TEST(Gems, ARowThatLacksAValueIsLeftOutAndALaterOneHolds) {
    ZGemOffsetRate rates;
    const auto errors =
        rates.LoadJSON(*JsonOf(R"([{"Offset": -1, "Rate": 1}, {"Offset": 2}, {"Offset": -1, "Rate": 0.5}])"));
    // The incomplete row is reported and skipped, and the rows after it are still read. The second
    // row for offset -1 replaces the first, so the rate is 0.5.
    EXPECT_EQ(errors.at(0).text, "row 2: Rate is missing");
    ASSERT_EQ(rates.GemOffsetRateDictionary.size(), 1u);
    EXPECT_EQ(rates.GemOffsetRateDictionary.at(-1).Rate, 0.5f);
}

TEST(Gems, ATabletAsksForItsGemsAndTheArtisanCountsTheLooseOnes) {
    LogInWith(R"({"Level": 1, "VIP": {"_VIP": 1}, "Gem": [
        {"_id": "gem1", "type": "gem_fire", "equip": true}, {"_id": "gem2", "type": "gem_arcane"},
        {"_id": "gem3", "type": "gem_arcane"}]})");
    const auto tablet = Loaded<ZRecipe>(R"({"_id": "rcp7", "type": "rcp_1", "data": {"skill": [
        {"skillID": 1, "offset": 2}, {"skillID": 2, "offset": 3}, {"skillID": 3, "offset": 3}]}})");
    EXPECT_EQ(tablet.Offset(), 2);
    EXPECT_TRUE(tablet.IsContainHero("h2") && !tablet.IsContainHero("p1"));
    EXPECT_EQ(tablet.GemsDescription(), "_item_gems_rcp_1");
    EXPECT_EQ(tablet.StarDescription(), "_item_rcp_anyStar");
    EXPECT_EQ(ZRecipe().StarDescription(), ".....");
    using IDs = std::vector<std::string>;
    // The order of the gems does not matter, only that each finds a place of its own element. An
    // empty ID leaves a place unfilled and fails.
    EXPECT_TRUE(tablet.GemsCorrect(IDs{"gem2", "gem1"}));
    EXPECT_FALSE(tablet.GemsCorrect(IDs{"gem2", "gem3"})) << "it has one place for Arcane";
    EXPECT_FALSE(tablet.GemsCorrect(IDs{"gem1", ""}));

    ZArtisan* artisan = ZArtisan::Instance();
    // Works from the artisan's stored count, which only GemCount brings up to date. It says 50
    // before the count and 50 - 2 = 48 after it; gem1 is equipped and so is not counted.
    EXPECT_EQ(artisan->CheckGemContainEmpty(), 50);
    EXPECT_EQ(artisan->GemCount(), 2);
    EXPECT_EQ(artisan->CheckGemContainEmpty(), 48);
    EXPECT_FALSE(artisan->EquipRecipe(&tablet)) << "no hero is selected";
}

TEST(Training, LimitsFollowTheLevelAsFarAsTheTableGoes) {
    CDataManager::Instance()->LoadHeroTraining_Attributes();
    EXPECT_EQ(ZHeroTraining_Attributes::Instance()->AttributeDictionary.at("HP").dicBonusLevel.at("4").Base,
              40);
    ZTraining training;
    // Level 3 must come first: levels 0 and 6 have no row, so the limits of level 3 stay, although
    // TrainingLevel itself moves on to 6.
    for (const char* document : {R"({"Lv": 3})", R"({"Lv": 0})", R"({"Lv": 6})"}) {
        EXPECT_FALSE(training.LoadTraining(*JsonOf(document)));
        EXPECT_EQ(std::tie(training.LimitHP, training.LimitDamage), std::tuple(360.f, 24.f)) << document;
    }
    EXPECT_EQ(training.TrainingLevel, 6);

    EXPECT_FALSE(training.LoadTrainValue(*JsonOf(R"({"Damage_Poison": 3, "Damage_Ice": 2})")));
    // Two elements are named but one damage value is kept, 3 and not their sum.
    EXPECT_EQ(training.TrainDamage, 3);
    EXPECT_FALSE(training.LoadAutoTrainLog(*JsonOf(R"({"keep": [true, false], "Damage_Ice": [1, "2.5"]})")));
    // A second log replaces only the list it names, so the damage log of the first remains.
    EXPECT_FALSE(training.LoadAutoTrainLog(*JsonOf(R"({"keep": [true]})")));
    EXPECT_THAT(training.KeepLog, ElementsAre(true));
    EXPECT_THAT(training.DamageLog, ElementsAre(1, 2.5f));
}

TEST(Training, TheExtremeModeIsThatOfThePlayersVIPLevel) {
    CDataManager::Instance()->LoadHeroTraining_General();
    const ZUserProfile& player = LogInWith(R"({"Level": 1})");
    const ZTraining training;
    EXPECT_EQ(training.GetPricePerTrain(ETrainingMode::High), 1000);
    // Extreme is looked up by VIP level, unlike the price of High, which is found at level 0.
    EXPECT_EQ(training.GetCurrencyPerTrain(ETrainingMode::Extreme), "") << "level 0 has no row";
    player.VIP().SetVIPLevel(9);
    EXPECT_EQ(training.GetCurrencyPerTrain(ETrainingMode::Extreme), "Diamond");
}

}  // namespace
