/*
 * Plays campaign nodes from the first piece to the popup at the end and checks stars, gold, clock,
 * pause, server answers, line-ups and recordings. A Campaigner holds the team and the node; Enter
 * plays with the server's knowledge, EnterOffline without it. Tests skip or clear pieces, wait for
 * the next one and then compare the screen with the profile. Others change the enemies' node data
 * before their piece begins, and two need no campaign battle: the plants of the map and the
 * formation of five.
 */
#include "battle/buffs/BuffTypes.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/ZFileHelper.h"
#include "engine/Frame.h"
#include "engine/Random.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/campaign/CCampaignMode.h"
#include "match/modes/campaign/Formation.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/CReplayManager.h"
#include "match/replay/CReplayViewerInfo.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/rewards/ZReward.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "session/connection/ZGMManagerClient.h"
#include "support/Campaigner.h"
#include "support/Documents.h"
#include "support/Skirmish.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <filesystem>

using engine::Vector3;

namespace {

// The screen's name joins a panel and the popup above it with a plus sign, as in
// "PlayPanel+Dialog1ButtonPopup", so the sign tells that a popup is open, whichever it is.
void WaitForPopup(Player& player) {
    player.WaitUntil([&] { return player.Screen().find('+') != std::string::npos; }, 40).Settle();
}

bool IsInLobby() { return engine::Scene::Name() == "MainMenuScene"; }

// Keeps the order of the list, because the tests compare the order as well as the names.
std::vector<std::string> NamesOf(const std::vector<CCharacter*>& characters) {
    std::vector<std::string> names;
    for (const CCharacter* character : characters) names.push_back(character->Name());
    return names;
}

TEST(Campaign, ANodeIsWonWithThreeStarsAndOpensTheNext) {
    Campaigner player({.level = 5});
    // Read before the battle, so that the end can show the reward was added exactly once.
    const int gold = Me().Gold();
    player.Enter();
    const int reward = 600;
    EXPECT_EQ(player.Reads("Piece"), "1/3");
    EXPECT_EQ(player.Reads("Time"), "01:00");
    player.WaitForPiece(3);
    EXPECT_EQ(player.Reads("Piece"), "3/3");
    EXPECT_GT(player.Fighter("h2").GetPosition().x, 600);
    EXPECT_EQ(engine::Frame::TimeScale(), 1);

    player.FightToTheEnd().Wait(1.5f);
    // The same 600 must show up three times: as coins during the battle, as the current reward and
    // as the growth of the player's gold.
    EXPECT_EQ(player.Reads("CoinDropUI"), engine::ToText(reward));
    WaitForPopup(player);
    EXPECT_EQ(Me().Campaign().GetNode(20001)->Star, 3);
    EXPECT_EQ(Me().Campaign().HighestNodeID, 20002);
    EXPECT_EQ(Me().CurReward().Gold, reward);
    EXPECT_EQ(Me().Gold(), gold + reward);
}

TEST(Campaign, EachFallenHeroCostsAStarButPetsCostNone) {
    // p1 and h3 fall, but the pet costs nothing, so 3 stars become 2. When all three heroes fall
    // one star is still left, because the pets win the node.
    const std::pair<std::vector<std::string>, int> cases[] = {{{"p1", "h3"}, 2}, {{"h2", "h3", "h18"}, 1}};
    int node = 20001;
    for (const auto& [fallen, stars] : cases) {
        // The node is raised as it is passed on, so the battles are at 20001 and 20002, and below
        // node - 1 is the one just fought.
        Campaigner player({.members = {"h2", "h3", "h18", "p1", "p2"}, .node = node++});
        player.Enter().SkipToPiece(3);
        // They must fall before the last piece is cleared, as the stars are settled when the
        // battle ends.
        for (const std::string& id : fallen) player.Fighter(id).SetHealth(0);
        WaitForPopup(player.ClearPiece());
        EXPECT_EQ(Me().Campaign().GetNode(node - 1)->Star, stars);
    }
}

TEST(Campaign, ATeamThatFallsLosesAndTheServerHearsNothing) {
    Campaigner player({.members = {"h3"}, .node = 20020});
    player.Enter().FightToTheEnd();
    EXPECT_TRUE(player.Fighter("h3").IsDead());
    // Times of a node are in milliseconds. Less than a minute shows that the fall of the team
    // ended the battle and not the clock.
    EXPECT_LT(player.Battle().TotalNodeTime, 60'000);
    WaitForPopup(player);
    EXPECT_EQ(Me().Campaign().GetNode(20020)->Star, 0);
}

TEST(Campaign, APieceThatTakesTooLongIsLost) {
    Campaigner player({.level = 10});
    player.Enter();
    // Each enemy is given itself as its special attacker, after which the hero can no longer
    // finish the piece and the time must run out.
    for (CCharacter* enemy : CEntityManager::Instance()->EnemyCharacters)
        enemy->AddSpecialAttacker(enemy->UDID());
    player.FightToTheEnd();
    EXPECT_TRUE(player.Fighter("h2").IsAlive());
    // Allows 60,000 to 60,500: the full minute and at most half a second until the battle notices.
    EXPECT_NEAR(player.Battle().TotalNodeTime, 60'250, 250);
    EXPECT_EQ(player.Reads("Time"), "00:00");
    WaitForPopup(player);
    EXPECT_EQ(Me().Campaign().HighestNodeID, 20001);
}

TEST(Campaign, APauseHoldsTheFightUntilThePlayerGoesOnOrLeaves) {
    Campaigner player({.level = 4, .node = 20007});
    // The speed is changed before the pause, so that going on has to bring back double speed and
    // not the usual one.
    player.Enter().Tap("XSpeed").Tap("Pause");
    const float time = player.Battle().CurrentPieceTime;
    player.Wait(3);
    // Compared exactly, since no time at all may pass while the game is paused.
    EXPECT_EQ(player.Battle().CurrentPieceTime, time);
    player.Tap("Go on");
    EXPECT_GT(player.Battle().CurrentPieceTime, time);
    EXPECT_EQ(engine::Frame::TimeScale(), 2);

    // The index changes as soon as the team sets out, earlier than WaitForPiece returns. In
    // between the team walks, and a tap on "Pause" must open nothing.
    player.ClearPiece().WaitUntil([&] { return player.Battle().CurrentPieceIndex == 2; });
    EXPECT_EQ(player.Tap("Pause").Screen(), "PlayPanel") << "not while the team walks";
    EXPECT_EQ(player.WaitForPiece(2).Reads("XSpeed"), "X2");
    player.Tap("Pause").Tap("Leave").WaitUntil(IsInLobby);
    // The lobby must not inherit the double speed of the battle or the standstill of the pause.
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
    EXPECT_EQ(Me().Campaign().GetNode(20007)->Star, 0);
}

TEST(Campaign, AWinThatTheServerRefusesShowsNoVictoryButAWayBack) {
    Campaigner player;
    // Entered offline, the battle is unknown to the server, so its win is refused: an error with a
    // way back appears, and the next node stays closed.
    player.EnterOffline(1).SkipToPiece(3).ClearPiece().WaitFor("Close");
    EXPECT_EQ(player.Screen(), "PlayPanel+Dialog1ButtonPopup");
    EXPECT_TRUE(player.Sees("ERROR"));
    player.Tap("Close").WaitUntil(IsInLobby);
    EXPECT_EQ(Me().Campaign().HighestNodeID, 20001);
}

TEST(Campaign, AnAnswerThatDoesNotComeLeavesAWayBackAndCountsWhenItComesLate) {
    Campaigner player;
    player.Enter().SkipToPiece(3);
    // Cut off before the win, so that no answer can arrive. The battle was entered with the
    // server's knowledge and can therefore still count later.
    ZClientV2::ZGMManagerClient::GetInstance()->SetEnabled(false);
    CPoolerManager* effects = CPoolerManager::Instance();
    // An effect that is still running when the battle ends; five seconds after the win it must be
    // gone.
    effects->UseParticle(Vector3(), "205", 1, nullptr);
    player.ClearPiece().Wait(5);
    EXPECT_FALSE(effects->FindParticle("205")) << "no hail falls on a battle that is over";
    player.WaitFor("Close", 40);
    EXPECT_EQ(player.Reads("Content"), "The server did not answer, so this victory may not count.");
    player.Tap("Close").WaitUntil(IsInLobby);

    // The player is back in the lobby when the answer gets through, and the next node must open
    // all the same.
    ZClientV2::ZGMManagerClient::GetInstance()->SetEnabled(true);
    player.WaitUntil([] { return Me().Campaign().HighestNodeID == 20002; });
}

TEST(Crusade, CountsNoDropsAndHasAWayBackFromAWinThatIsRefused) {
    Campaigner player({.gameMode = VORN::EGameMode::Crusade});
    ExpectError("This battle is over.");
    EXPECT_FALSE(player.EnterOffline(1).Wait(0.1f).Sees("CoinDropUI"));
    player.SkipToPiece(3).ClearPiece().WaitFor("ERROR").Wait(0.5f);
    // The queue holds several kinds of hits. The cast gives null for those that are not events,
    // and these do not count as belonging to the battle.
    const auto isOfBattle = [](const CAnalyticReportManager::QueuedHit& hit) {
        const auto* event = dynamic_cast<const CEventHitReportData*>(hit.data.get());
        return event && event->Action == "PlayActionPhase";
    };
    EXPECT_TRUE(std::ranges::none_of(CAnalyticReportManager::Instance()->Hits(), isOfBattle));
    player.Tap("Close").WaitUntil(IsInLobby);
}

TEST(Campaign, APlainerQualityStillsTheGrassAndThinsThePlants) {
    using engine::SceneObject;
    using enum ZAutoQualitySetting::EEnviromentQuality;
    // Builds a bare map: three pieces and two links under their names, with both sorts of plants
    // below the first piece. They are made before MapPieces, which works on them.
    for (const char* name : {"piece2", "piece3", "link1", "link2"}) SceneObject::Create(name);
    SceneObject* piece = SceneObject::Create("piece1");
    SceneObject* few = SceneObject::Create("plants_low", piece);
    SceneObject* many = SceneObject::Create("plants_high", piece);
    many->SetTag("waving grass");
    const auto* wind = many->Add<engine::Animator>();
    const MapPieces map;
    // High shows the many plants with wind. Med keeps them but stops the wind. Low hides them and
    // shows the few instead.
    for (const auto quality : {High, Med, Low}) {
        ZAutoQualitySetting::GetInstance()->QualityEnviroment = quality;
        // The general step comes after the quality is set and before the piece is loaded, and both
        // are repeated for each quality.
        MapPieces::_LoadGeneralEnviromentQuality();
        map._LoadEnviromentForPiece(1);
        EXPECT_EQ(wind->IsEnabled(), quality == High);
        EXPECT_EQ(few->IsActive(), quality == Low);
        EXPECT_EQ(many->IsActive(), quality != Low);
    }
}

TEST(Campaign, WithoutItsScriptTheFusionNodeIsLostAtOnceByAFallenTeam) {
    Campaigner player({.members = {"h2"}, .level = 10, .node = 20006});
    player.EnterOffline(1, 20005);
    const CEntityManager* entities = CEntityManager::Instance();
    // The pair and their fusion are kept in lists of their own, apart from the player's team.
    EXPECT_EQ(NamesOf(entities->OwnerAssistants), (std::vector<std::string>{"h26", "h1"}));
    EXPECT_EQ(NamesOf(entities->OwnerFusions), std::vector<std::string>{"h28"});
    EXPECT_EQ(player.Fighter("h28").GetLevel(), 100);
    EXPECT_GT(player.Fighter("h20").GetStat(VORN::EEntityDataFields::SkillPower_Physical), 10'000)
        << "his own file";

    // h2 is the whole team. The battle must end within a second of his fall, so the helpers who
    // are still there do not keep it going.
    player.SkipToPiece(3).Fighter("h2").SetHealth(0);
    player.WaitUntil(CMatchManager::IsEnding, 1);
}

TEST(Campaign, APairStandsTogetherAmongTheHeroes) {
    Campaigner player({.members = {"h7", "h2", "h8"}});
    player.EnterOffline(1);
    // Chosen as h7, h2, h8, they are lined up as h8, h7, h2: the pair moves together, h8 before
    // h7, and h2 comes after them.
    EXPECT_EQ(NamesOf(CEntityManager::Instance()->OwnerHeroes), (std::vector<std::string>{"h8", "h7", "h2"}));
}

TEST(Campaign, ALeaderWhoIsHeldDoesNotHoldTheBattle) {
    Campaigner player({.members = {"h2"}});
    player.EnterOffline(1).ClearPiece().WaitUntil([&] { return player.Battle().CurrentPieceIndex == 2; });
    CCharacter& leader = player.Fighter("h2");
    // Taken from him on the way to the second piece. He cannot arrive by walking, so the piece has
    // to begin without waiting for him, and he must still be found further on than -200.
    leader.SetPropertyValue(VORN::EEntityDataFields::MovementSpeed, Value(0.0f));
    player.WaitForPiece(2);
    EXPECT_GT(leader.GetPosition().x, -200);
}

TEST(Campaign, EnemiesComeLateWhenTheirLineUpSaysSo) {
    Campaigner player({.members = {"h2"}, .level = 30, .node = 20009});
    player.EnterOffline(1);
    // A copy of the list, so the indexes below stay the same while enemies come and fall.
    const std::vector<CCharacter*> enemies = *CEntityManager::Instance()->GetEnemies(2, false);
    ASSERT_GE(enemies.size(), 4u);
    const auto extraOf = [&](size_t enemy) -> auto& { return *enemies[enemy]->NodeCharacterInfo->Extra; };
    // Four ways to come late. Enemy 1 comes after 1200 milliseconds and enemy 2 when two allies
    // have fallen. Enemy 3 is summoned by enemy 0, when his health has dropped to 0. All this must
    // be set before the piece begins.
    extraOf(1).EnteredTime = 1200;
    extraOf(2).NumDeadAllies = 2;
    extraOf(3).IsSummonedMonster = true;
    extraOf(0).RecallHP = 0;
    extraOf(0).RecallIndexes = {enemies[3]->Index()};
    // A minus stands for one who has not come yet as well as for one who has fallen, so the marks
    // must be read in the order of events.
    const auto shown = [&] {
        std::string marks;
        for (size_t enemy = 1; enemy <= 3; ++enemy) marks += enemies[enemy]->IsAlive() ? '+' : '-';
        return marks;
    };

    // At 1.1 seconds nobody is there, and at 1.6 enemy 1 has come. The fall of enemy 0 brings
    // enemy 3, but is only the first of the two deaths that enemy 2 waits for. The fall of enemy 1
    // is the second, so the marks end as "-++".
    player.SkipToPiece(2).Wait(1.1f);
    EXPECT_EQ(shown(), "---");
    player.Wait(0.5f);
    EXPECT_EQ(shown(), "+--");
    enemies[0]->SetHealth(0);
    player.Wait(1);
    EXPECT_EQ(shown(), "+-+");
    enemies[1]->SetHealth(0);
    player.Wait(1);
    EXPECT_EQ(shown(), "-++");
}

TEST(Campaign, ALineUpBuffIsGivenOnceWhenItsConditionHolds) {
    Campaigner player({.members = {"h2"}});
    CCharacter& enemy = player.EnterOffline(1).Fighter(11);
    // The hero is taken out of the fight, so the enemy's health changes only where the test sets
    // it.
    player.Fighter("h2").AddConfineCount();
    const float speed = enemy.GetStat(VORN::EEntityDataFields::MovementSpeed);
    auto& waiting = enemy.NodeCharacterInfo->ListBuff;
    for (const char* condition : {"hp_50%", "time_1", "die", "appear_h2|h3", "appear_h5", "cc"}) {
        const std::string entry =
            R"({"ID": 0, "Value": {"BuffTime": "99", "DataField": "21", "ModifyValue": "10", "SkillLevel": "1"},
            "Condition": ")" +
            std::string(condition) + "\"}";
        ASSERT_TRUE(waiting.emplace_back().Init(*JsonOf(entry)));
        // The entry is written with ID 0, so the kind of buff is put in after Init has read the
        // rest.
        waiting.back().ID = static_cast<int>(BuffType::ModifyDataStatValue);
    }
    const auto left = [&] {
        std::string conditions;
        for (const auto& buff : waiting) conditions += buff.ConditionFunction + " ";
        return conditions;
    };

    player.Wait(0.7f);
    // Both "appear" entries are already gone: h2 is in the team, and h5 is not and will not come.
    // "time_1" is still waiting, as just 0.7 seconds have passed.
    EXPECT_EQ(left(), "hp_50% time_1 die cc ");
    player.Wait(0.5f);
    EXPECT_EQ(left(), "hp_50% die cc ");
    // Three entries have left the list but the speed has grown by two times 10. The one for h5 was
    // dropped without giving anything.
    EXPECT_EQ(enemy.GetStat(VORN::EEntityDataFields::MovementSpeed), speed + 2 * 10);
    // One point below half, so 1000 would become 499.
    enemy.SetHealth(enemy.GetCharacterData()->GetHP() / 2 - 1);
    player.Wait(0.5f);
    EXPECT_EQ(left(), "die cc ");
    enemy.SetHealth(0);
    player.Wait(0.5f);
    // Nothing has fulfilled "cc", so it stays in the list to the end.
    EXPECT_EQ(left(), "cc ");
}

TEST(Campaign, FiveGatherWithTheNearerOfEachWingInFront) {
    const Skirmish fight({{.name = "far", .position = Vector3{-300, 0, 90}},
                          {.name = "farAhead", .position = Vector3{-100, 0, 60}},
                          {.name = "middle", .position = Vector3{-200, 0, 0}},
                          {.name = "near", .position = Vector3{-200, 0, -60}},
                          {.name = "nearAhead", .position = Vector3{-100, 0, -90}}},
                         {});
    EXPECT_EQ(SendIntoFormation(CEntityManager::Instance()->OwnerCharacters, {}, 100), 222);
    // The sign of z decides the wing and the larger x the place in front. farAhead and far share a
    // wing: farAhead starts at x -100 and gets the front place at -12, while far starts at -200 or
    // further back and gets -80. The other wing mirrors this, and the one at z 0 stands foremost
    // in the middle.
    const std::pair<const char*, Vector3> places[] = {{"farAhead", {-12, 0, 80}},
                                                      {"far", {-80, 0, 60}},
                                                      {"middle", {10, 0, 0}},
                                                      {"near", {-80, 0, -60}},
                                                      {"nearAhead", {-12, 0, -80}}};
    for (const auto& [name, place] : places)
        EXPECT_LT(Distance(fight[name].GetTargetPoint(), place), 0.01f) << name;
}

// The text of its recording.
std::string FightFiveAgainstFive(int seed) {
    Campaigner player({.members = {"h2", "h1", "h18", "h3", "h13"}, .level = 20});
    // Seeded after the Campaigner is made, so that random numbers drawn while making it do not
    // shift those of the fight.
    engine::SeedRandom(7);
    // A fixed reward, the same for every run, so the recordings can differ through the seed alone.
    CDataManager::Instance()->CampaignPreReward = JsonOf(R"({"Gold": 500, "ListItemID": "itm_11|itm_12"})");
    player.EnterOffline(seed, 20001, "five_against_five");
    CPlayPanel::Current()->SetAuto(true);
    // Removes the recording of an earlier run. Otherwise the wait below would find that file and
    // return the wrong fight.
    std::filesystem::remove(CReplayManager::FilePath());
    player.FightToTheEnd();
    // The file may appear a little after the fight has ended, so its existence is awaited before
    // it is read.
    EXPECT_TRUE(AdvanceUntil([] { return std::filesystem::exists(CReplayManager::FilePath()); }));
    return ZCore::ZFileHelper::ReadCompressTextFromFile(CReplayManager::FilePath()).value_or("");
}

TEST(Campaign, TheSameSeedsGiveTheSameRecordingWhichTheReaderReads) {
    const std::string recording = FightFiveAgainstFive(3);
    // Compared inside EXPECT_TRUE, so a failure does not print two whole recordings. The third
    // fight, with another seed, shows that the seed really reaches the battle.
    EXPECT_TRUE(recording == FightFiveAgainstFive(3));
    EXPECT_FALSE(recording == FightFiveAgainstFive(4));

    CReplayViewerInfo reader;
    ASSERT_TRUE(reader.LoadText(recording));
    EXPECT_EQ(reader.GameType, EReplayGameType::Campaign);
    const auto count = [&](EReplayCommandHeader header) {
        return std::ranges::count(reader.KeyFrames, header, &CReplayViewerInfo::SReplayKeyframe::Header);
    };
    // Five on each side make at least ten; more may be created during the fight.
    EXPECT_GE(count(EReplayCommandHeader::EntityCreate), 10);
    EXPECT_GT(count(EReplayCommandHeader::CharacterDie), 0);
}

}  // namespace
