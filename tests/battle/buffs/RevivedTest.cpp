// Who falls loses much of what he carries, and has it back when he is revived.
#include "app/Registration.h"
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "support/Dummies.h"
#include "tables/CDataManager.h"

namespace {

using Stat = VORN::EEntityDataFields;

// Copies types and values, so that the result can still be compared when the buffs themselves are
// gone.
std::vector<std::pair<BuffType, Params>> PassiveBuffs(const CCharacter& character) {
    std::vector<std::pair<BuffType, Params>> passives;
    for (const auto& buff : character.BuffManager()->Buffs()) {
        // The key alone decides, whatever its value.
        if (buff->Values().contains("passive")) passives.emplace_back(buff->BuffType(), buff->Values());
    }
    return passives;
}

TEST(Revived, EveryHeroHasAllHisPassiveBuffsBackAndNoneTwice) {
    RegisterGame();
    ASSERT_FALSE(CDataManager::Instance()->ListCharacterInfo().empty());
    for (const auto& info : CDataManager::Instance()->ListCharacterInfo()) {
        if (!info->IsHero() || !info->VisibleState()) continue;
        SCOPED_TRACE(info->_ID());
        Skirmish fight({{.name = info->_ID(), .standsStill = true}}, {Dummy("foe")});
        fight.Pass(1s);
        const auto before = PassiveBuffs(fight[info->_ID()]);
        // Each life is compared with the first one, so a buff that is lost or doubled only at the
        // second revival is found too.
        for (const char* life : {"second", "third"}) {
            fight.Revive(info->_ID(), 500);
            // The order may differ, but the number may not: the same buff twice does not match it
            // once.
            EXPECT_THAT(PassiveBuffs(fight[info->_ID()]), testing::UnorderedElementsAreArray(before)) << life;
        }
    }
}

TEST(Revived, HasTheHealthThatHeWasGivenAndRoomForMore) {
    // Without regeneration the health stays at the 500 that he was given.
    Skirmish fight({{.name = "h26", .stats = {{"HPRegen", "0"}}, .standsStill = true}}, {Dummy("foe")});
    fight.Pass(1s);
    const float full = fight["h26"].GetStat(Stat::HP);
    fight.Revive("h26", 500);
    // The stat is the room for health and must not shrink to 500 with the health itself.
    EXPECT_EQ(fight["h26"].GetStat(Stat::HP), full);
    EXPECT_EQ(fight.Health("h26"), 500);
}

TEST(Revived, HasNothingBackThatComesOnlyTheFirstTime) {
    Skirmish fight({{.name = "h2", .standsStill = true}}, {Dummy("foe")});
    const CCharacter& smith = fight["h2"];
    const int full = smith.GetHealth();
    const float resistance = smith.GetStat(Stat::ResistancePower);
    // Sets the health and lets a second pass, in which the buffs can react to it.
    const auto resistanceAt = [&](int health) {
        fight["h2"].SetHealth(static_cast<float>(health));
        fight.Pass(1s);
        return smith.GetStat(Stat::ResistancePower);
    };
    // The low health brings the bonus for the first time and the full health ends it. Revived at
    // the same third, he must not get it again.
    EXPECT_GT(resistanceAt(full / 3), resistance);
    EXPECT_EQ(resistanceAt(full), resistance);
    fight.Revive("h2", full / 3);
    EXPECT_EQ(smith.GetStat(Stat::ResistancePower), resistance);
}

}  // namespace
