// Battles that are watched again.
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/ZFileHelper.h"
#include "data/CLanguageManager.h"
#include "engine/device/Files.h"
#include "features/replays/ZArenaReplayManager.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "match/replay/CReplayManager.h"
#include "match/replay/CReplayViewerInfo.h"
#include "presentation/pools/CPoolerManager.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"

#include <boost/json.hpp>

#include <random>

namespace {

// The limit for a battle and for its replay alike, as a replay at single speed takes as long as
// the battle did.
constexpr float LongestBout = 110;

// Both sides are counted, and health below 1 means fallen, even if a fraction is left. Being a
// set, the names compare equal in whatever order the fighters are listed.
std::set<std::string> Fallen() {
    std::set<std::string> names;
    for (const CCharacter* character : CEntityManager::Instance()->Characters) {
        if (character->GetHealth() < 1) names.insert(character->Name());
    }
    return names;
}

// Each story first fights a bout, because that makes the recording, and then opens it from the
// history with Watch.
class ReplayStories : public testing::Test {
protected:
    // A bout, up to its result.
    void Fight() {
        player.Tap("PK").Tap("Tabs/Single").Type("SearchBox", "Bryn Reed").Tap("Search/PK").Settle();
        for (const char* hero : {"20", "19", "18"}) player.Tap(engine::Format("Characters/{0}", hero));
        player.Tap("Go").WaitFor("PopupArenaResult", LongestBout).Settle();
    }
    // Both sides are put into one text, so a single comparison covers every number. It can be read
    // only while the statistics are open.
    std::string Damage() {
        return player.Reads("ListCharacterA") + " against " + player.Reads("ListCharacterB");
    }
    void Watch() {
        player.Tap("Tabs/Single").Tap("History").Settle().Tap("Detail").Tap("Replay");
        // Replay mode may begin before its panel is there. Both are awaited, since the stories go
        // on to tap the speed and pause buttons.
        player.WaitUntil(CMatchManager::IsReplayMode);
        player.WaitUntil([] { return CMatchManager::Mode()->PlayPanel() != nullptr; });
    }

    Player player{Profile().Level(20).Hero("h2", 20).Hero("h18", 19).Hero("h3", 18)};
};

TEST_F(ReplayStories, TheSameFightersFallAsInTheBattle) {
    Fight();
    // The fallen are read before the player quits, while the fighters of this battle can still be
    // found in the entity manager.
    const std::set<std::string> fallen = Fallen();
    // Two empty sets would be equal as well, so the comparison at the end would prove nothing
    // without this.
    EXPECT_FALSE(fallen.empty());
    player.Tap("Statistics").Wait(3);
    const std::string damage = Damage();
    player.PressBack().Tap("Quit").Settle();

    Watch();
    // The button goes round in a ring, and the third tap brings it back to single speed, at which
    // the rest is watched.
    for (const char* speed : {"X2", "X3", "X1"}) EXPECT_EQ(player.Tap("XSpeed").Reads("XSpeed"), speed);
    player.Wait(5).Picture("Replay");
    CPoolerManager* effects = CPoolerManager::Instance();
    // An effect is started by hand that no command of the recording ends. The end of the replay
    // has to clear it away.
    effects->UseParticle(engine::Vector3(), "205", 1, nullptr);
    player.WaitFor("PopupStatisticalDamage_V2", LongestBout).Wait(3);
    EXPECT_FALSE(effects->FindParticle("205")) << "the recording tells of no end of this hail";
    EXPECT_FALSE(player.Sees("Share")) << "nothing has filmed it";
    EXPECT_EQ(Fallen(), fallen);
    EXPECT_EQ(Damage(), damage);
    player.Tap("PopupStatisticalDamage_V2/Quit").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
}

TEST_F(ReplayStories, AReplayIsPausedAndPlayedAgainAndTheNextBattleIsReal) {
    Fight();
    player.Tap("Quit").Settle();
    // The language is changed after the bout was recorded and before it is watched, so a
    // Vietnamese shout cannot have come from the recording.
    CLanguageManager::LoadLanguage(VORN::ELanguage::VI);
    Watch();
    // A recording speaks the language of whoever looks on.
    player.WaitFor("Chiến!").Wait(6).Tap("Pause").Wait(1).Picture("Pause").Tap("PopupPause/Exit");
    // Leaving the pause popup by its exit lets the replay go on; it does not end it.
    EXPECT_TRUE(CMatchManager::IsPlaying());
    player.Tap("Pause").Tap("PopupPause/Play").Settle();
    WaitForReplay(player);
    // Played again from the start, everybody stands once more, though some may have fallen the
    // first time.
    EXPECT_TRUE(Fallen().empty());
    player.Wait(3).Tap("Pause").Tap("PopupPause/Quit").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");

    // No portraits are tapped this time: the team of the first bout is still chosen, so Go starts
    // at once.
    player.Tap("Tabs/Single").Type("SearchBox", "Bryn Reed").Tap("Search/PK").Tap("Go");
    player.WaitFor("PopupArenaResult", LongestBout);
    EXPECT_FALSE(CMatchManager::IsReplayMode());
}

TEST_F(ReplayStories, WhereTheRecordingIsGoneThePlayerIsToldAndLedBack) {
    Fight();
    player.Tap("Quit").Settle();
    Watch();
    // The file is taken away while the replay is running. What has been loaded plays on, and the
    // loss shows when the recording is to be played again.
    std::filesystem::remove(CDataManager::Instance()->ReplayViewerInfo->LocalFilePath);
    player.Wait(3).Tap("Pause").Tap("PopupPause/Play").WaitFor("NOBODY REMEMBERS").Picture("Gone");
    player.Tap("Close").Settle();
    EXPECT_EQ(player.Screen(), "ArenaV1Panel");
}

// Each line still reads as a command, but values have come into places of others.
TEST_F(ReplayStories, AGarbledRecordingIsWatchedAsFarAsItMakesSense) {
    AllowErrors("");
    Fight();
    player.Tap("Quit").Settle();
    const engine::SharedJson sound = engine::ParseShared(
        ZCore::ZFileHelper::ReadCompressTextFromFile(CReplayManager::FilePath()).value_or("[]"));
    // This only refers into the parsed text, so the text has to be kept as long as the commands
    // are used.
    const engine::JsonArray& commands = sound->get_array();
    // The seed is fixed, so each run garbles the same places and a failure can be repeated.
    std::mt19937 dice(1);
    const auto valuesOf = [](auto& command) -> auto& { return command.get_object().at("d").get_array(); };

    for (const float share : {0.02f, 0.1f, 0.5f}) {
        // Each round starts from a copy of the sound commands, so the damage of one share is not
        // added to that of the next.
        engine::JsonArray garbled = commands;
        // The first command is left whole, though its values may still be lent to others.
        for (engine::Json& command : std::span(garbled).subspan(1)) {
            engine::JsonArray& values = valuesOf(command);
            // The dice fall evenly between 0 and their maximum, so a share of 0.1 lets about one
            // command in ten through. A command with a single value is passed over, as its first
            // value is never replaced.
            if (values.size() < 2 || dice() > share * static_cast<float>(std::mt19937::max())) continue;
            const engine::JsonArray& others = valuesOf(commands[dice() % commands.size()]);
            // The place is drawn from 1 upwards: with four values the remainder is 0 to 2, and the
            // place 1 to 3. The new value may come from any place of any command, so it often has
            // the wrong type or range.
            values[1 + dice() % (values.size() - 1)] = others[dice() % others.size()];
        }
        const std::string path = engine::GameFolders().temporary / "garbled.txt";
        ASSERT_TRUE(ZCore::ZFileHelper::WriteCompressTextToFile(path, engine::WriteJson(garbled)));
        ASSERT_TRUE(ZArenaReplayManager::LaunchReplay(path));
        CUxManager::Instance()->Restart();
        // It is fetched after the launch, so that the wait concerns this replay and not the one
        // before.
        const auto replay = CDataManager::Instance()->ReplayViewerInfo;
        // What is shown does not matter here, only that the replay comes to an end in the time of
        // a long bout.
        player.WaitUntil([&] { return replay->IsOver(); }, LongestBout);
    }
}

}  // namespace
