/*
 * Lets two made-up teams fight an arena bout and checks who wins, what the recording holds and how
 * giving up works. Neighbour writes a player as JSON, and Bout loads two of them as a match and
 * switches to the arena scene. A test then waits for a state of the match, looks at the two sides
 * through the entity manager and reads the result once its text is on the screen.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "core/ZFileHelper.h"
#include "data/CUserCache.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/modes/arena/CArenaV1Mode.h"
#include "match/replay/CReplayManager.h"
#include "match/replay/CReplayViewerInfo.h"
#include "support/Player.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

namespace {

using VORN::EMatchPlaying;

// The clock starts at 01:30, so this leaves twenty seconds beyond its ninety for the opening and
// the result.
constexpr float LongestBout = 110;

// {"_id": "u1", "Name": "s1:Ada", ...} with a team of these, each at that level.
engine::SharedJson Neighbour(const std::string& name, std::initializer_list<std::string_view> team,
                             int level) {
    std::string heroes, pets, places;
    for (const std::string_view id : team) {
        // An empty id still adds its separator, which keeps the gap in the line-up: h5, h1,
        // nothing and p3 become "h5_h1__p3".
        places += (places.empty() ? "" : "_") + std::string(id);
        // A gap has a place but no character, so it goes into neither list.
        if (id.empty()) continue;
        std::string& list = id.starts_with('p') ? pets : heroes;
        // Doubled braces come out of the formatting as single ones; the numbered ones are filled
        // in.
        list += engine::Format(R"({0}{{"_ID": "{1}", "Level": {2}, "Star": 1, "Grade": 1, "Quality": 1}})",
                               list.empty() ? "" : ",", std::string(id), level);
    }
    return engine::ParseShared(engine::Format(
        R"({{"_id": "{0}", "Name": "s1:{0}", "Level": {1}, "ListHero": [{2}], "ListPet": [{3}], )"
        R"("Arena": {{"ListDefenseCharacterID": "{4}"}}}})",
        name, level, heroes, pets, places));
}

// A bout between two who are not on the server.
class Bout : public Player {
public:
    Bout(const engine::SharedJson& me, const engine::SharedJson& target) : Player("MainMenuScene") {
        // The mode and the match are set before the scene is switched, since the scene starts the
        // battle from them. The constructor returns when the match is playing, so tests need no
        // wait of their own for that.
        CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
        CDataManager::Instance()->LoadArenaV1MatchInfo("m1", 7, me.get(), target.get());
        CUxManager::Instance()->SwitchPlayScene("ArenaScene01");
        WaitUntil([] { return CMatchManager::IsPlaying(); });
    }

    Bout& WaitForState(EMatchPlaying state) {
        WaitUntil([=] { return CMatchManager::Mode()->PlayingState == state; }, LongestBout);
        return *this;
    }
    static bool HasWon() { return CMatchManager::Mode<BattleMode>()->IsWon(); }
    static std::vector<CCharacter*>& Mine() { return CEntityManager::Instance()->OwnerCharacters; }
    static std::vector<CCharacter*>& Theirs() { return CEntityManager::Instance()->EnemyCharacters; }
};

TEST(Duel, TwoTeamsFightByThemselvesUntilOneHasFallen) {
    Bout bout(Neighbour("Ada", {"h2", "h18", "h3", "p1", "p2"}, 12),
              Neighbour("Bo", {"h5", "h1", "", "p3"}, 10));
    // Four places were given, but one of them is a gap.
    EXPECT_EQ(Bout::Theirs().size(), 3u);
    bout.WaitForState(EMatchPlaying::Entering).Wait(1).Picture("Opening");
    // The opening must not use up any of the ninety seconds.
    EXPECT_EQ(CVORN::Instance()->GetSimulateTime(), 0);
    EXPECT_TRUE(bout.Sees("01:30")) << "The clock is empty before the fight.";
    bout.WaitForState(EMatchPlaying::Playing).Wait(6).Picture("Fight");
    bout.WaitFor("In the hay", LongestBout).Wait(1).Picture("Result");
    EXPECT_TRUE(bout.HasWon());
    EXPECT_TRUE(std::ranges::all_of(Bout::Theirs(), &CCharacter::IsDead));

    CReplayViewerInfo replay;
    // If the text cannot be read the test ends here, before the key frames are counted.
    ASSERT_TRUE(replay.LoadText(
        ZCore::ZFileHelper::ReadCompressTextFromFile(CReplayManager::FilePath()).value_or("")));
    const auto count = [&](EReplayCommandHeader header) {
        return std::ranges::count(replay.KeyFrames, header, &CReplayViewerInfo::SReplayKeyframe::Header);
    };
    EXPECT_EQ(count(EReplayCommandHeader::PlayerInfo), 1);
    // The dead of both sides are counted, because the list of all characters is used and not that
    // of one team.
    EXPECT_EQ(count(EReplayCommandHeader::Statistics_V2), 1);
    EXPECT_EQ(count(EReplayCommandHeader::CharacterDie),
              std::ranges::count_if(CEntityManager::Instance()->Characters, &CCharacter::IsDead));
}

TEST(Duel, WhenTheTimeIsUpTheLivingCountAndThenTheDamage) {
    struct Case {
        size_t mine, theirs;  // still standing
        int damage, otherDamage;
        bool isWon;
    };
    // Leaves the first ones of a side alive with 100 health and the rest dead. With one of two
    // standing, index 0 gets 100 and index 1 gets 0. The first is credited with the whole damage
    // and the others with none, so the side's sum is exactly the number given.
    const auto settle = [](std::vector<CCharacter*>& side, size_t standing, int dealt) {
        for (size_t index = 0; index < side.size(); ++index) {
            side[index]->AddConfineCount();  // nobody lands another blow
            side[index]->SetHealth(index < standing ? 100 : 0);
            side[index]->StatisticalComponent()->TotalDamage = index == 0 ? dealt : 0;
        }
    };
    // Two against one wins despite 100 damage against 900, and one against two loses despite 900
    // against 100. With two on both sides the damage decides: 500 beats 400, while 400 against 400
    // is no win for the attacker.
    for (const Case& at : {Case{2, 1, 100, 900, true}, Case{2, 2, 500, 400, true},
                           Case{2, 2, 400, 400, false}, Case{1, 2, 900, 100, false}}) {
        Bout bout(Neighbour("Ada", {"h2", "h18"}, 12), Neighbour("Bo", {"h5", "h1"}, 12));
        bout.WaitForState(EMatchPlaying::Playing);
        // Hands over the whole ninety seconds in one step, so the clock has run out before the
        // sides are arranged.
        CVORN::Instance()->FixedUpdate(90);
        settle(Bout::Mine(), at.mine, at.damage);
        settle(Bout::Theirs(), at.theirs, at.otherDamage);
        bout.WaitFor("In the hay");
        EXPECT_EQ(bout.HasWon(), at.isWon);
    }
}

TEST(Duel, WhoGivesUpIsAskedFirst) {
    Bout bout(Neighbour("Ada", {"h2"}, 12), Neighbour("Bo", {"h5"}, 12));
    bout.WaitForState(EMatchPlaying::Playing);
    // Quitting opens a question and ends nothing yet. After "No" the match goes on and the same
    // question must come up a second time.
    CMatchManager::Quit();
    bout.WaitFor("Nobody will hear how it ended.").Tap("No");
    EXPECT_TRUE(CMatchManager::IsPlaying());
    CMatchManager::Quit();
    bout.WaitFor("Nobody will hear how it ended.").Tap("Yes");
    EXPECT_EQ(bout.Screen(), "MainMenuPanel");
}

}  // namespace
