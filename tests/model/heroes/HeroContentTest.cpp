/*
 * Checks the shipped hero tables against what they refer to: battle definitions, items, cheering
 * fans and rewards, then the texts of heroes and skills in three languages. Both tests read the
 * rows through the CDataManager singleton. A hidden hero gets a shorter check in the first test
 * but still needs its texts in the second.
 */
#include "app/Registration.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CLanguageManager.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/skills/SkillRows.h"
#include "tables/CDataManager.h"

using testing::Each;
using testing::Ne;

TEST(ShippedHeroes, AgreeWithTheirDefinitionsAndNameWhatExists) {
    RegisterGame();
    CDataManager& data = *CDataManager::Instance();
    ASSERT_FALSE(data.ListCharacterInfo().empty());
    for (const auto& hero : data.ListCharacterInfo()) {
        SCOPED_TRACE(hero->_ID());
        ASSERT_TRUE(hero->LogicData());
        EXPECT_EQ(hero->LogicData()->GetElemental(), hero->Element());
        EXPECT_TRUE(hero->Avatar());
        // A hero that is not visible needs only a definition, a matching element and an avatar.
        if (!hero->VisibleState()) continue;

        EXPECT_EQ(hero->LogicData()->GetCharacterRole(), engine::EnumName(hero->Role()));
        EXPECT_TRUE(data.GetItemInfo(hero->SoulStoneID()));
        for (const std::string& fan : hero->CheerTeam()) {
            EXPECT_TRUE(data.GetCharacterInfo(fan)) << fan;
            EXPECT_THAT(data.GetBonusAttribute(fan), Each(Ne(VORN::EEntityDataFields::None))) << fan;
        }
        for (int grade = 1; grade <= hero->GradeMaxLevel(); ++grade) {
            for (const std::string& item : hero->GetGradeItemIDs(grade))
                EXPECT_TRUE(data.GetItemInfo(item)) << item;
            // A full set of items leads to the next grade, so with lists for grades 1 to 4 the
            // attributes must reach grade 5.
            EXPECT_FALSE(hero->GetGradeAttributesData(grade + 1).empty());
        }
    }
    for (const auto& star : data.ListCharacterStarInfo()) {
        EXPECT_TRUE(data.GetRewardInfo(star->UnsummonRewardHero));
        EXPECT_TRUE(data.GetRewardInfo(star->UnsummonRewardPet));
    }
}

TEST(ShippedHeroes, AreDescribedInEveryLanguage) {
    for (const auto language : {VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN}) {
        CLanguageManager::LoadLanguage(language);
        std::vector<std::string> texts;
        for (const auto& hero : CDataManager::Instance()->ListCharacterInfo()) {
            // Name and Title are taken as they come, while Description and Story give keys that
            // are still to be looked up in the loaded language.
            texts.insert(texts.end(),
                         {hero->Name(), hero->Title(), CLanguageManager::LoadKey(hero->Description()),
                          CLanguageManager::LoadKey(hero->Story())});
        }
        for (const auto& skill : CDataManager::Instance()->ListSkillInfo()) {
            texts.insert(texts.end(), {skill->Name(), skill->Description()});
        }
        // A key that has no text stands for itself.
        EXPECT_THAT(texts, Each(testing::Not(testing::StartsWith("_"))));
    }
}
