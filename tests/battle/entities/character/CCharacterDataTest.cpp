/*
 * Feeds definitions of characters and buffs to CDataManager as JSON and checks the values that
 * come out: limits, defaults, traits, growth and refusals. Define parses a text under an id and
 * then asks the store for it, so a refused text shows up as null. The store is a singleton, and
 * what one test defines stays there for the next, unless the same id is defined again.
 */
#include "battle/buffs/CBuffData.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/device/Files.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <filesystem>

namespace {

using enum VORN::EElemental;
using VORN::EEntityDataFields;

// The keys are pasted into the Character object unchanged, so they must be valid JSON pairs
// without the outer braces.
void Parse(const std::string& id, const std::string& keys) {
    CDataManager::Instance()->ParseCharacter(R"({"Character": {)" + keys + "}}", id);
}

std::shared_ptr<CCharacterData> Define(const std::string& id, const std::string& keys) {
    Parse(id, keys);
    // Asked with true, the store gives data that can be changed without touching its own; the test
    // of growth relies on this.
    return CDataManager::Instance()->GetCharacterData(id, true);
}

TEST(CharacterDefinitions, KeepStatsWithinTheirLimits) {
    const auto data = Define("p102", R"("Elemental": "fire", "SkillID": "101,205", "DelayAttackTime": 0.5,
        "IsNormalHitAOE": true, "Chance_Critical": "1.7", "DamagePower_Ice": -2, "HPRegen": 3,
        "MovementSpeed": 8, "MovementSpeedMin": 10, "MovementSpeedMax": 6, "QualityBonus": [null, {"HP": 5}])");
    ASSERT_TRUE(data);
    EXPECT_EQ(data->GetElemental(), Fire);
    EXPECT_EQ(data->GetSkillID(), (std::vector<uint32_t>{101, 205}));
    // Seconds in the text become milliseconds: 0.5 gives 500.
    EXPECT_EQ(data->GetDelayAttackTime(), 500);
    EXPECT_FALSE(data->GetIsNormalHitAOE());
    // Numbers may come as text. Here 1.7 is capped at 1, and below -2 is raised to 0.
    EXPECT_EQ(data->GetChanceCritical(), 1);
    EXPECT_EQ(data->GetDamagePower(Ice), 0);
    EXPECT_EQ(data->GetHPRegen(), 1);
    // With the limits crossed, 10 as the least and 6 as the most, the upper one decides.
    EXPECT_EQ(data->GetMovementSpeed(), 6);
    // This value and the next two are not in the text, so they are defaults, and the defaults
    // differ.
    EXPECT_EQ(data->GetMovementPower(), 1);
    EXPECT_EQ(data->GetSkillPower(), 0.5f);
    EXPECT_EQ(data->GetCriticalPower(Unknown), 1);
    // Counted from 1: the first entry is null in the text, the second has the bonus, and a third
    // does not exist.
    EXPECT_EQ(data->GetQualityBonus(1), nullptr);
    EXPECT_EQ(data->GetQualityBonus(2)->Get("HP"), 5);
    EXPECT_EQ(data->GetQualityBonus(3), nullptr);
}

TEST(CharacterDefinitions, WithAFaultAreRefusedWhole) {
    // The second value is the section being read when the fault was met, empty for faults before
    // the bonus lists.
    const std::pair<const char*, const char*> cases[] = {
        {R"("SkillID": "101,")", ""},
        {R"("Damage_Fire": 70000)", ""},
        {R"("Damage_Fire": 12.5)", ""},
        {R"("Elemental": "Soup")", ""},
        {R"("Name": null)", ""},
        {R"("Like": ["Nobody"])", ""},
        {R"("LevelBonus": {})", "level_bonus"},
        {R"("QualityBonus": [3])", "quality_bonus"},
    };
    // After a refusal the store still looks for a file of that name, which leads to this message.
    // The next two depend on the order of the rows, as x1 is the first and x6 the sixth.
    ExpectError("Could not find file Configs/Characters/x");
    ExpectError("Configs/Characters/x1: SkillID: not a number");
    ExpectError("Configs/Characters/x6: no such trait: Nobody");
    AllowErrors("Configs/Characters/x");
    int number = 0;
    for (const auto& [keys, progress] : cases) {
        // A new id for each row, so that no earlier definition can be found in place of the
        // refused one.
        const std::string id = "x" + std::to_string(++number);
        EXPECT_EQ(Define(id, keys), nullptr) << keys;
        const std::string line =
            engine::Format("({0}): Parsing error with exception value = {1}.", id, progress);
        EXPECT_NE(TestLog::Text().find(line), std::string::npos) << keys;
    }
}

TEST(CharacterDefinitions, TakeFromTheirTraitsWhatTheyDoNotSay) {
    const auto data = Define("x", R"("Like": ["Fighter", "Creep", "Small", "Fire"], "HP": 77)");
    ASSERT_TRUE(data);
    // Stated in the definition itself, so the traits have no say in it.
    EXPECT_EQ(data->GetHP(), 77);
    EXPECT_EQ(data->GetDelayAttackTime(), 1000) << "the later trait wins";
    EXPECT_EQ(data->GetRealResistance(Ice), 5);
    EXPECT_EQ(data->GetRealResistance(Poison), 15);
}

TEST(CharacterDefinitions, GrowWithLevelAndStarsFromTheirBaseAlone) {
    const auto data = Define("x", R"("Elemental": "Poison", "HP": 100, "Damage_Poison": 10,
        "LevelBonus": [{"HP": 1}, {"HP": 12, "Sight": 3, "HPPower": 1, "Damage": 0.25}])");
    ASSERT_TRUE(data);
    ExpectError("Could not find levelup Prop HPPower");
    EXPECT_TRUE(data->ApplyLevelup(5, 1));
    // Two stars choose the second entry of LevelBonus. Each call starts from the base again: HP is
    // 100 + 10 * 12 = 220, with nothing left over from level 5.
    EXPECT_TRUE(data->ApplyLevelup(10, 2));
    // Nothing changes when level and stars are the same as before, and for three stars there is no
    // entry; both answer false.
    EXPECT_FALSE(data->ApplyLevelup(10, 2));
    EXPECT_FALSE(data->ApplyLevelup(10, 3));
    EXPECT_EQ(data->GetHP(), 220);
    EXPECT_EQ(data->GetSight(), 0);
    // Leads to Damage_Poison because of the element: 10 + 10 * 0.25 = 12.5. A clone keeps whole
    // damage only, so it has 12.
    EXPECT_EQ(data->GetAttribute(EEntityDataFields::Damage)->CurrentValue(), 12.5f);
    EXPECT_EQ(data->Clone()->GetAttribute(EEntityDataFields::Damage)->CurrentValue(), 12);
    EXPECT_EQ(CDataManager::Instance()->GetCharacterData("x", false)->GetHP(), 100);
}

TEST(CharacterDefinitions, ThatAreShippedCanFightAndGrow) {
    int count = 0;
    for (const auto& file :
         std::filesystem::directory_iterator(engine::GameFolders().content / "Configs/Characters")) {
        const std::string id = file.path().stem();
        SCOPED_TRACE(id);
        const auto data = CDataManager::Instance()->GetCharacterData(id, true);
        ASSERT_TRUE(data);
        EXPECT_GT(data->GetDamagePower(data->GetElemental()), 0);
        EXPECT_GT(data->GetAttackSpeed(), 0);
        // Read before the growth below, and required to be above 0, as five times nothing would
        // prove nothing.
        const int damage = data->GetDamage(data->GetElemental());
        EXPECT_GT(damage, 0);
        // A strength of 1 + 25 × (0.04 + 0.02 × 6).
        EXPECT_TRUE(data->ApplyLevelup(25, 6));
        EXPECT_EQ(data->GetDamage(data->GetElemental()), 5 * damage);
        ++count;
    }
    // An empty folder would otherwise pass without a single check.
    EXPECT_GT(count, 0);
}

TEST(BuffData, IsThereOnlyForThoseInTheIndex) {
    CDataManager& store = *CDataManager::Instance();
    // The whole id has to match: h20 is in the index, but its beginning h2 is not.
    EXPECT_EQ(store.GetBuffData("h2"), nullptr);
    ASSERT_TRUE(store.GetBuffData("h20"));
    EXPECT_EQ(store.GetBuffData("h20")->CharBuffData.SkillPowerPhysicalList, std::vector<float>{10000});

    ExpectError("Configs/Buff/buff_x: HP: ");
    // Underscores separate the values, so two in a row leave an empty one and the whole buff is
    // refused.
    store.ParseBuff(R"([{"HP": "100__300"}])", "x");
    EXPECT_EQ(store.GetBuffData("x"), nullptr);
    store.ParseBuff(R"([{"HP": "1"}, {"HP": "100_250"}])", "x");
    ASSERT_TRUE(store.GetBuffData("x"));
    // The later entry replaces the list of the earlier one, so the 1 is gone.
    EXPECT_EQ(store.GetBuffData("x")->CharBuffData.HPList, (std::vector<float>{100, 250}));
}

}  // namespace
