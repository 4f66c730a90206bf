/*
 * Tests the tables of the game modes in two groups. ModeFiles gives the parsers short texts, often
 * with a fault in them, and checks what is kept when they stop halfway. ShippedModes walks the
 * shipped tables and checks that the rows, pictures, rewards and skills they name can be found,
 * and that the shipped fates raise a stat in a real fight.
 */
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/device/Files.h"
#include "match/FateBuffs.h"
#include "model/arena/ArenaRows.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2Info.h"
#include "model/boss/BossRows.h"
#include "model/campaign/CFateInfoConfig.h"
#include "model/campaign/CNodeDifficultyConfig.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/crusade/CrusadeRows.h"
#include "model/heroes/DisplayRows.h"
#include "model/mine/CMineConfig.h"
#include "support/Skirmish.h"
#include "support/Tables.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

namespace {

// Reads the log as it stands, so it belongs after the call of the parser. The step is the value
// the parser logs when it gives up, which tells at what point that was.
void ExpectStopped(std::string_view parser, std::string_view step) {
    ExpectError("Configs/Database/");
    EXPECT_THAT(TestLog::Text(),
                HasSubstr(engine::Format("{0}() : Parsing error with exception value = {1}.", parser, step)));
}

TEST(ModeFiles, DifficultyKeepsWhatCameBeforeAFault) {
    Data().ParseNodeDifficultConfig(
        R"({"Pow_10001.2": 5000, "camp_1": {"h01.Pow": 120, "h02.Pow": "80", "Level": 3},
                                        "camp_2": {}, "Power": 1, "Pow_3": 1})");
    // The node's number is what stands between "Pow_" and the dot. Neither "Power" nor "Pow_3"
    // leaves an entry.
    EXPECT_THAT(Data().NodeDifficultyConfig()->NodePower, ElementsAre(Pair("10001", 5000)));
    // The strengths of a camp are joined into one text, whether given as numbers or as text.
    // "Level" is not among them, and an empty camp is kept with an empty text.
    EXPECT_THAT(Data().NodeDifficultyConfig()->NodeEnemyPowerDic,
                ElementsAre(Pair("camp_1", "h01-120|h02-80"), Pair("camp_2", "")));
    ExpectStopped("ParseNodeDifficultConfig", "1");
}

TEST(ModeFiles, AFateRepeatsWhatItDoesNotSayAndIsKeptWholeOrNotAtAll) {
    Data().ParseFateInfoConfig("no JSON");
    ExpectStopped("ParseFateInfoConfig", "1");
    Data().ParseFateInfoConfig(R"([{"TeamName": "half", "FateTeamA": "h1", "FateTeamB": ""}])");
    // The row has teams but no ability, so reading stops within it, and the list below shows no
    // "half".
    ExpectStopped("ParseFateInfoConfig", "8");
    Data().ParseFateInfoConfig(R"([
        {"TeamName": "a", "FateTeamA": "h1|h2||h5|", "FateTeamB": "", "FateAbility": "7|8", "FateAbilityDescription": "x"},
        {"MyTeamName": "b", "FateTeamB": "c1"}, {"TeamName": "a"}, {"TeamName": "c"}])");
    const auto fates = Data().FateInfoConfig();
    // "b" is listed although its name stands under "MyTeamName". The second "a" is not listed
    // again, and "c" after it is missing as well.
    EXPECT_THAT(fates->FateTeamNameList, ElementsAre("a", "b"));
    // "b" gives only its second team, so the first team, abilities and descriptions are those of
    // "a" before it. Empty pieces between the bars are dropped.
    EXPECT_THAT(fates->GetFateTeamByTeamName("b").value(),
                testing::FieldsAre(ElementsAre("h1", "h2", "h5"), ElementsAre("c1"), ElementsAre(7, 8),
                                   ElementsAre("x")));
    // Names of fates are compared with their case.
    EXPECT_FALSE(fates->GetFateTeamByTeamName("A"));
}

TEST(ModeFiles, MineRowsAreSortedByTheirType) {
    Data().ParseMineLevelConfig("[]");
    ExpectStopped("ParseMineLevelConfig", "");
    Data().ParseMineConfig(R"([{"Type": "Gold", "Reward": ""}, {"Type": "Gem"}, {"Type": "Gold", "Amount": 5},
        {"Type": "gold"}, {}, {"Type": "Gem", "Level": "high"}, {"Type": "EXP_Potion"}])");
    // The level "high" stops the reading. That row is not kept and the potion after it is never
    // reached, hence one gem row and no potions below.
    ExpectStopped("ParseMineConfig", "1");
    Data().ParseMineLevelConfig(R"([{"Type": "Mine"}, {"Type": "Gold"}])");
    const CMineConfig& mines = *Data().MineConfig();
    // Levels count from 1 among the rows of one type, so level 2 is the second "Gold" row. The row
    // spelt "gold" is not among them, which is why level 3 finds nothing.
    EXPECT_EQ(CMineConfig::AtLevel(mines.GoldDataList, 2)->Amount, 5);
    EXPECT_FALSE(CMineConfig::AtLevel(mines.GoldDataList, 0) || CMineConfig::AtLevel(mines.GoldDataList, 3));
    EXPECT_EQ(std::tuple(mines.GemDataList.size(), mines.ExpDataList.size(), mines.MineLevelDataList.size()),
              std::tuple(1, 0, 1));

    // An object instead of a list still clears the former rows. The reference taken above sees it,
    // as the config is filled in place.
    Data().ParseMineConfig("{}");
    ExpectStopped("ParseMineConfig", "0");
    EXPECT_TRUE(mines.GoldDataList.empty());
}

TEST(ShippedModes, EveryHeroBelongsToTheFatesOnItsBoard) {
    for (const auto& board : Data().ListFateDisplay()) {
        for (const std::string_view name : engine::Split(board->TeamName, '|')) {
            // value() throws for a fate that does not exist, so a misspelt name on a board fails
            // the test too.
            EXPECT_THAT(Data().FateInfoConfig()->GetFateTeamByTeamName(name).value().TeamA,
                        testing::Contains(board->CharacterID));
        }
    }
}

TEST(ShippedModes, EveryFateMakesItsTeamStronger) {
    using enum VORN::EEntityDataFields;
    // For each fate, one stat that its buff should raise.
    const std::pair<const char*, VORN::EEntityDataFields> raised[] = {
        {"_fate_fire", Damage_Fire}, {"_fate_ice", ResistancePower}, {"_fate_lightning", AttackSpeed},
        {"_fate_poison", HP},        {"_fate_arcane", FuryRegen},    {"_fate_frost", SkillPower_Physical},
    };
    for (const auto& [name, stat] : raised) {
        const CFateInfoConfig::FateTeam fate = Data().FateInfoConfig()->GetFateTeamByTeamName(name).value();
        // The fight is set up from the fate's own first team, as the table lists it, and both
        // sides stand still.
        std::vector<Fighter> team;
        for (const std::string& id : fate.TeamA) team.push_back({.name = id, .standsStill = true});
        Skirmish fight(team, {{.name = "foe", .standsStill = true}});
        const CCharacter& hero = fight[team.front().name];
        // Taken before the buffs are updated; the second that passes afterwards gives them time to
        // act on the stat.
        const float before = hero.GetStat(stat);
        FateBuffs().UpdateFateBuff(*Data().FateInfoConfig(), CEntityManager::Instance()->EnemyCharacters);
        fight.Pass(1s);
        EXPECT_GT(hero.GetStat(stat), before) << name;
        EXPECT_TRUE(Data().GetSkillInfo(engine::ToText(fate.Ability.at(0)))) << name;
    }
}

TEST(ShippedModes, EveryLevelThatCanBeReachedHasItsRow) {
    const CMineConfig& mines = *Data().MineConfig();
    // Ends the test here when the list is empty, since back() below needs a row.
    ASSERT_FALSE(mines.MineLevelDataList.empty());
    const CMineLevelData& deepest = mines.MineLevelDataList.back();
    // As levels count from 1, equality means that the deepest mine reaches the last row of each
    // type: none is missing and none is left over.
    EXPECT_EQ(deepest.GoldLevel, std::ssize(mines.GoldDataList));
    EXPECT_EQ(deepest.EXPLevel, std::ssize(mines.ExpDataList));
    EXPECT_EQ(deepest.GemLevel, std::ssize(mines.GemDataList));

    const ZAssaultV2Info& assault = *Data().AssaultV2Info();
    // The limits are the highest levels to be reached, so it is their rows that are asked for.
    EXPECT_TRUE(assault.GetBase(assault.Main.LimitBaseLv) && assault.GetHP(assault.Main.LimitHPLv));
    EXPECT_TRUE(assault.GetFP(assault.Main.LimitFPLv) && assault.GetRP(assault.Main.LimitRPLv));
    EXPECT_GT(assault.GetTower(assault.Main.LimitTowerLv)->GetPower(), assault.GetTower(1)->GetPower());
    EXPECT_TRUE(Data().GetArenaDefenseInfo(1));
}

TEST(ShippedModes, EveryRowFindsWhatItNames) {
    RegisterGame();
    for (const auto& league : Data().ListAssaultLeagueInfo()) {
        // MaxEntry is the last place in the league, which must still have its reward.
        EXPECT_TRUE(league->Image() && league->RewardInfo()->GetReward(league->MaxEntry)) << league->_ID;
        // A TopEntry of 0 and being the final league must go together, in both directions.
        EXPECT_EQ(league->IsFinalLeague(), league->TopEntry == 0) << league->_ID;
    }
    for (const auto& castle : Data().ListCastleNodeInfo()) {
        const auto buff = castle->BuffInfo();
        // The buff's ID serves as the ID of a skill as well, so both tables have to know it.
        EXPECT_TRUE(buff && buff->Image() && Data().GetSkillConfig(static_cast<uint32_t>(buff->_ID)))
            << "the \"BuffID\" of " << castle->_ID;
    }
    for (const auto& worship : Data().ListCastleWorshipInfo())
        EXPECT_TRUE(worship->ItemInfo()) << worship->_ID;
    for (const auto& package : Data().ListCrusadePackageInfo()) {
        EXPECT_TRUE(package->RequirementInfo() && CUxAssetManager::LoadAvatar(package->BG)) << package->_Pack;
        for (const auto& level : package->ListLevelInfo) {
            EXPECT_TRUE(level->NodeInfo() && CUxAssetManager::LoadAvatar(level->RewardAvatars.at(0)))
                << level->NodeID;
        }
    }
    for (const std::string& picture : Data().FateInfoConfig()->FateTeamAvatarList) {
        EXPECT_TRUE(CUxAssetManager::LoadAvatar(picture)) << picture;
    }
    for (const auto& boss : Data().ListBossInfo()) EXPECT_TRUE(CUxAssetManager::LoadAvatar(boss->Background));
    for (const auto& skill : Data().GetBossPackageInfo(1)->CurrentBoss()->ListSkill) {
        EXPECT_TRUE(CUxAssetManager::LoadAvatar(skill.Avatar)) << skill.Avatar;
    }
    // Rewards are looked up by rank, not by row, so these ranks try the top, two neighbours and a
    // place far down.
    for (const int rank : {1, 10, 11, 500}) {
        EXPECT_TRUE(Data().BossRewardInfo()->GetReward(rank) &&
                    Data().CastleDailyRewardInfo()->GetReward(rank))
            << rank;
        EXPECT_TRUE(Data().GetBossGuildRewardInfo(rank)->GetReward(30)) << rank;
        EXPECT_TRUE(Data().GetArenaGeneration("arena_1")->GetReward(rank)->RewardInfo()) << rank;
        EXPECT_TRUE(Data().GetArena2Generation("arena2_1")->GetReward(rank)->RewardInfo()) << rank;
    }
    EXPECT_EQ(Data().GetPKMessageByID("2")->PKMessage, "_pk_message_2");

    const auto gems = engine::ReadFile(engine::GameFolders().content / "Server/Gems.json");
    // The file may hold comments, which this reader has to be told to allow. A missing file makes
    // value() throw, so the test cannot pass on nothing.
    const engine::SharedJson given = engine::ParseShared(gems.value(), nullptr, engine::JsonComments::Allow);
    // The file has two levels: kinds on the outside, and within each the items with the number of
    // their skill.
    for (const auto& [kind, skills] : engine::Members(*given)) {
        for (const auto& [item, skill] : engine::Members(skills))
            EXPECT_TRUE(Data().GetSkillConfig(engine::Get<uint32_t>(skills, item))) << "Gems.json: " << item;
    }
}

}  // namespace
