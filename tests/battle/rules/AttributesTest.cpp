/*
 * Checks how bonuses from several sources add up on a fighter and how the same kind of bonuses are
 * shown for a hero. Applying them changes the character's health, while showing them returns a
 * base value and a total with gems.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "support/Dummies.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

namespace {

using namespace CGameUtility;
using enum VORN::EEntityDataFields;

TEST(Attributes, AddUpAndCheerWaitsForFates) {
    Skirmish fight({DummyHero("knight")}, {Dummy("ogre")});
    CCharacter& knight = fight["knight"];
    const StatBonus quality{{"HP", 200}};
    const StatBonus grade{{"Luck", 1}, {"HP", 34.9f}};
    const std::optional<StatBonus> cheer[] = {std::nullopt, StatBonus{{"HP", 1000}}};
    const auto player = CDataManager::Instance()->FakeProfileA = std::make_shared<ZUserProfile>();

    ExpectError("[ApplyBonusAttributes] Attribute not found Luck");
    ApplyAttributes(knight, &quality, &grade, nullptr, cheer, nullptr);
    // The bonuses bring 200 + 34.9, and the fraction is cut. The unknown Luck is logged and does
    // not keep the HP behind it from counting.
    EXPECT_EQ(knight.GetHealth(), 1234);
    player->UpdateProfile(*engine::ParseShared(R"({"Level": 30})"));
    ApplyAttributes(knight, nullptr, nullptr, nullptr, cheer, nullptr);
    // At level 30 the cheer counts and adds its 1000 to the 1234 already there; the empty first
    // entry is passed over.
    EXPECT_EQ(knight.GetHealth(), 2234);
}

TEST(Attributes, AreShownWithAndWithoutGems) {
    const ZCharacter hero("h2", 1, 1, 1, 1);
    CCharacterData& stats = *hero.LevelData();
    const float health = stats.GetHP();
    const float damage = stats.GetAttribute(Damage_Fire)->CurrentValue();
    stats.SetResistancePower(50);
    const StatBonus grade{{"HP", 100}, {"Damage_Fire", 8}, {"Damage_Ice", 99}, {"Resistance_Ice", 20}};
    const StatBonus gems{{"HP_Percent", 10},
                         {"HP_Value", 3},
                         {"ResistancePower_Percent", 100},
                         {"Resistance_Ice_Percent", 50}};
    // For HP the gems' percentage comes first and their fixed 3 is added afterwards, untouched by
    // it. Damage takes the 8 of fire, the hero's own element, and not the 99 of ice. For ice
    // resistance the gem lifts the grade's 20 by half to 30, so the total is 65 against a base of
    // 60.
    const struct {
        VORN::EEntityDataFields field;
        float base, total;
    } cases[] = {
        {HP, health + 100, 3 + (health + 100) * 1.1f},
        {Damage, damage + 8, damage + 8},
        {Resistance_Ice, (20 + 100) * 0.5f, (30 + 100) * 0.5f},  // ice beats his fire
        {None, 0, 0},
    };
    for (const auto& [field, base, total] : cases) {
        const DisplayValue shown = GetDisplayValue(&hero, field, {.grade = &grade, .gem = &gems});
        EXPECT_FLOAT_EQ(shown.valueBase, base) << engine::EnumName(field);
        EXPECT_FLOAT_EQ(shown.valueExtra, total) << engine::EnumName(field);
    }
}

}  // namespace
