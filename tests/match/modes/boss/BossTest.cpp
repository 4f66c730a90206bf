/*
 * Fights one boss and checks his opening, his roar and millstones, and the ways in which the fight
 * can end. Challenger loads a match with a fixed party, switches to the scene and returns while
 * the opening still runs. A test then either watches the opening, skips it or waits until the
 * fight begins, and reads the boss and the team from the entity manager.
 */
#include "battle/buffs/BuffTypes.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/EEntityDataFields.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/device/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "engine/world/Camera.h"
#include "match/CMatchManager.h"
#include "match/modes/boss/CBossMode.h"
#include "presentation/pools/CPoolerManager.h"
#include "support/OwnContent.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

#include <boost/json.hpp>

namespace {

using VORN::EMatchState;
using enum VORN::EEntityDataFields;

// Fights the Hoar Miller without the server's leave.
class Challenger : public Player {
public:
    // Party already has its value when this body runs. The party is passed twice, as the
    // characters the player owns and as the line-up. Auto is switched on, so the team fights
    // without taps.
    explicit Challenger(int level = 16) : Player(Profile()) {
        engine::JsonArray heroes, pets;
        for (const std::string& id : Party)
            (id.starts_with('p') ? pets : heroes)
                .push_back(engine::JsonObject{{"_ID", id}, {"Level", level}, {"Star", 2}, {"Grade", 2}});
        const engine::Json me =
            engine::JsonObject{{"Name", "s1:Hob"}, {"ListHero", heroes}, {"ListPet", pets}};
        CUserCache::SetGameMode(VORN::EGameMode::Boss);
        CUserCache::SetActiveAuto(1);
        CDataManager::Instance()->LoadBossMatchInfo("m1", 1, 30001, "b2", Party, &me);
        CUxManager::Instance()->SwitchPlayScene("BossScene01");
        // The new scene has no mode at first, so it is checked before its state is read.
        WaitUntil([] { return CMatchManager::Mode() && CMatchManager::Mode()->State == EMatchState::Intro; });
    }

    Challenger& WaitForFight() {
        WaitUntil([] { return CMatchManager::IsPlaying(); });
        return *this;
    }
    // Needs the "Skip" button, so it must be called while the opening is still running.
    Challenger& SkipOpening() {
        Tap("Skip");
        return WaitForFight();
    }
    // There must be an enemy in the list already; the constructor's wait for the opening sees to
    // that.
    static CCharacter& Boss() { return *CEntityManager::Instance()->EnemyCharacters.front(); }
    static std::vector<CCharacter*>& Team() { return CEntityManager::Instance()->OwnerCharacters; }

private:
    const std::vector<std::string> Party = {"h2", "h3", "h18", "p1", "p2"};
};

TEST(Boss, HeShouldersOutOfTheDoorRoarsAndRollsMillstones) {
    Challenger player;
    EXPECT_EQ(CMatchManager::GameMode(), "Boss01");
    // The figure in the opening is an object of its own. The boss who fights is kept far above the
    // field, higher than 1000, and comes down to 0 when the fight begins.
    const engine::SceneObject& actor = *engine::Scene::FindTagged("BossIntro");
    player.Wait(0.2f);
    EXPECT_GT(actor.Position().x, 300) << "he waits in the door until the game is loaded";
    player.Wait(0.7f).Picture("Door").Wait(1.2f).Picture("Yard");
    EXPECT_LT(actor.Position().x, 260);
    EXPECT_GT(Challenger::Boss().GetPosition().y, 1000);
    player.WaitForFight().Wait(0.7f).Picture("Fight");
    EXPECT_EQ(Challenger::Boss().GetPosition().y, 0);
    EXPECT_EQ(player.Reads("PowerUp/Text"), "0");

    // Taken while the counter still reads 0, so that it is the strength without any increase.
    const float strength = Challenger::Boss().GetStat(SkillPower_Physical);
    const CCharacter& hero = *Challenger::Team().front();
    // The roar is recognised by its effect: it locks the team's attacks, and the lock must be gone
    // again two seconds later at the latest.
    player.WaitUntil([&] { return hero.IsLockAttack(); }, 20).Wait(0.6f).Picture("Ultimate");
    EXPECT_LT(engine::Camera::Main()->Owner()->Position().y, 500);
    player.WaitUntil([&] { return !hero.IsLockAttack(); }, 2);
    player.WaitUntil([&] { return player.Reads("PowerUp/Text") == "1"; }, 20).Wait(0.6f).Picture("Millstone");
    // One step of the counter adds a tenth: a strength of 1000 would have to become 1100, give or
    // take 1.
    EXPECT_NEAR(Challenger::Boss().GetStat(SkillPower_Physical), strength * 1.1f, 1);
    EXPECT_NE(player.Reads("TotalDamage/Text"), "0");
}

// Four numbers start at the same moment on the same target, the case in which they could push each
// other up into the buttons.
TEST(Boss, WhatIsDoneToHimRisesBelowTheButtons) {
    Challenger player;
    player.SkipOpening();
    std::vector<const engine::SceneObject*> words;
    // A position is the middle of a number, so its upper edge lies half the size higher: a number
    // at 100 reaches up to 121.
    constexpr int Size = 42;
    for (const char* value : {"101", "171", "257", "80"}) {
        words.push_back(CPoolerManager::Instance()
                            ->UseUx_Text(&Challenger::Boss(), "Text", value, {}, Size, "Text_Default", "")
                            ->FindChild("Text"));
    }
    const float edge = player.Find("Auto")->Rect()->OnCanvas().y;
    // Looks every tenth of a second, since a number could cross the edge on its way and not just
    // at the end.
    for (float seconds = 0; seconds < 0.8f; seconds += 0.1f) {
        player.Wait(0.1f);
        for (const engine::SceneObject* number : words) EXPECT_LT(number->Position().y + Size / 2, edge);
    }
}

TEST(Boss, HisOpeningEndsEvenIfNobodyCanWalk) {
    Challenger player;
    // Tied members cannot walk to their places, so the opening must not wait for their arrival.
    for (CCharacter* member : Challenger::Team()) member->AddTie();
    player.WaitForFight();
}

TEST(Boss, AStunThatBreaksHisRoarLetsGoOfTheTeam) {
    Challenger player;
    player.SkipOpening();
    const CCharacter& hero = *Challenger::Team().front();
    player.WaitUntil([&] { return hero.IsLockAttack(); }, 20);
    const std::string udid = engine::ToText(Challenger::Boss().UDID());
    // The boss is both caster and target here. The stun lasts two seconds, but the team must be
    // free after 0.2, so it is the broken roar that frees them and not the end of the stun.
    Challenger::Boss().ActionAddBuff(BuffType::DeBuff_Stun,
                                     Params{{"Caster", udid}, {"Target", udid}, {"BuffTime", "2"}});
    player.Wait(0.2f);
    EXPECT_FALSE(hero.IsLockAttack());
}

TEST(Boss, AResultThatTheServerDoesNotKnowIsNone) {
    ExpectError("This battle is over.");
    Challenger player;
    player.SkipOpening();
    // With the whole team down the fight is over and its result goes to the server, which has no
    // such battle.
    for (CCharacter* member : Challenger::Team()) member->SetHealth(0);
    player.WaitFor("Close", 10).Picture("Invalid");
    EXPECT_EQ(player.Reads("Title"), "THIS FIGHT DOES NOT COUNT");
    player.Tap("Close");
    player.WaitUntil([] { return engine::Scene::Name() == "MainMenuScene"; });
}

TEST(Boss, APauseHoldsTheFightAndTheClockEndsIt) {
    Challenger player;
    player.SkipOpening();
    CBossMode& battle = *CBossMode::Instance();
    // Quitting does not end this fight; it is the pause button that stops the time.
    CMatchManager::Quit();
    EXPECT_TRUE(CMatchManager::IsPlaying());
    battle.OnClickPause();
    player.WaitFor("Go on");
    EXPECT_EQ(engine::Frame::TimeScale(), 0);
    player.Tap("Go on");
    player.WaitForFight();
    // Confined members take no more part, so neither side can win and the clock has to end the
    // fight. It ends at 90 seconds, within the 100 allowed.
    for (CCharacter* member : Challenger::Team()) member->AddConfineCount();
    ExpectError("This battle is over.");
    player.WaitUntil([&] { return battle.State == EMatchState::Ending; }, 100);
    EXPECT_NEAR(battle.TotalTime(), 90, 0.1f);
    player.WaitFor("Close");
}

// Another pattern than the first has no opening, and never shows him.
TEST(Boss, WithoutAnOpeningTheFightBeginsAtOnce) {
    // Has to be read before OwnContent is made, because from then on the content folder is another
    // one.
    const std::filesystem::path shipped = engine::GameFolders().content;
    const OwnContent content;
    // The copy brings in everything the match needs, and Ship then replaces one file. The other
    // way round the copy would fail, as it does not overwrite a file that is already there.
    std::filesystem::copy(shipped, engine::GameFolders().content, std::filesystem::copy_options::recursive);
    content.Ship(
        "Configs/Nodes/node_30001.txt",
        R"({"Pattern": 2, "IntroTeamPositions": ["-250 0 -40|-290 0 50|-290 0 -130|-380 0 10|-380 0 -90"],
                     "Boss": {"Index": 21, "ID": "b012", "Pos": "250 0 -40", "Lv": 16, "Star": 3}})");
    // Made after the node file is in place, because the constructor already loads the match from
    // it.
    Challenger player;
    EXPECT_EQ(CMatchManager::GameMode(), "Boss");
    player.WaitForFight();
    EXPECT_LT(CBossMode::Instance()->TotalTime(), 1);
    EXPECT_GT(Challenger::Boss().GetPosition().y, 1000);
}

}  // namespace
