/*
 * Runs a HostedBattle directly, without a room around it: the fixture loads three heroes a side,
 * and the tests play turns, hand in serialized orders and count the replay commands that come out.
 * Hear runs after loading and after each turn, so the counts reach back to the creation of the
 * entities. The order helpers look up entities through the CEntityManager singleton and therefore
 * need a loaded battle. The last test stands apart and checks which choices of heroes EvenField
 * accepts.
 */
#include "app/Registration.h"
#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputCommandList.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Json.h"
#include "room/EvenField.h"
#include "room/HostMode.h"
#include "room/HostedBattle.h"
#include "support/TestLog.h"

#include <boost/json.hpp>

using engine::Vector3;
using VORN::EInputCommand;
using VORN::ETeam;
using ZNetworkLayer::ZMessageBuffer;
using Command = CReplayManager::RCommand;

namespace {

constexpr int Green = 10001;

// A message of a player, behind its header.
ZMessageBuffer Orders(ETeam hand, const std::function<void(CInputCommandList&)>& fill) {
    // The hand's UDID goes first, then the list. The hand is chosen apart from the sender given to
    // TakeOrders, so a test can send TeamB's hand in the name of TeamA.
    CInputCommandList list;
    fill(list);
    ZMessageBuffer message;
    message.Write(CEntityManager::Instance()->FindInputEntityByTeam(hand)->UDID());
    list.Serialize(message);
    return message;
}

ZMessageBuffer MoveOrder(const CCharacter& hero, Vector3 place, ETeam hand) {
    return Orders(hand, [&](CInputCommandList& list) {
        CInputCommand& command = *CInputCommand::Create(EInputCommand::SELECT_POINT);
        // The fields carry no names, so their order and width matter; this is why the zero is
        // spelled out as uint16_t.
        command.Write(hero.UDID());
        command.Write(uint16_t{0});
        command.Write(VORN::ETargetType::None);
        command.Write(place);
        list.AddCommand(command);
    });
}

// Takes the hand from the hero's own team, so that only the fury can decide whether the cast goes
// through.
ZMessageBuffer CastOrder(const CCharacter& hero) {
    return Orders(hero.GetTeam(), [&](CInputCommandList& list) {
        CInputCommand& command = *CInputCommand::Create(EInputCommand::PLAY_SKILL);
        command.Write(hero.UDID());
        command.Write(VORN::ESkillSlotType::None);
        list.AddCommand(command);
    });
}

class Hosting : public testing::Test {
protected:
    Hosting() {
        RegisterGame();
        RegisterHostMode();
        const engine::Json match{{"_s", 7},
                                 {"_mid", "m1"},
                                 {"0", EvenField::TeamOf("h2,h3,h18")},
                                 {"1", EvenField::TeamOf("h5,h6,h4")}};
        battle = std::make_unique<HostedBattle>(match, Green);
        // Loading goes in steps. The cap of 1000 keeps a load that never finishes from hanging the
        // test.
        for (int step = 0; step < 1000 && !battle->IsLoaded(); ++step) battle->Load();
        Hear();
        battle->Begin();
    }

    void Play(int turns) {
        // Stops early once there is a winner, so a generous number of turns is only an upper
        // bound.
        for (int turn = 0; turn < turns && !battle->Winner(); ++turn) {
            battle->PlayTurn();
            Hear();
        }
    }
    void Hear() {
        // The counts rely on TakeNews handing out each command once: MatchStart must still be 1
        // after a whole battle.
        for (const Command& command : battle->TakeNews()) ++heard[command.Header];
    }
    static CCharacter& Hero(ETeam team, size_t place) {
        const CEntityManager* entities = CEntityManager::Instance();
        return *(team == ETeam::TeamA ? entities->OwnerHeroes : entities->EnemyHeroes).at(place);
    }

    std::unique_ptr<HostedBattle> battle;
    std::map<EReplayCommandHeader, int> heard;
};

TEST_F(Hosting, FightsToTheEndAndTellsItInWordsThatPlayersKnow) {
    using enum EReplayCommandHeader;
    EXPECT_TRUE(battle->IsLoaded());
    EXPECT_GE(heard[EntityCreate], 8);
    // With both sides left to themselves the battle needs no orders to reach its end.
    battle->LeaveToItself(ETeam::TeamA);
    battle->LeaveToItself(ETeam::TeamB);
    Play(1000);
    ASSERT_TRUE(battle->Winner());
    EXPECT_LE(battle->Turn(), 901u);
    EXPECT_EQ(heard[MatchStart], 1);
    EXPECT_EQ(heard[MatchStart2], 1);
    EXPECT_EQ(heard[EndMatch], 1);
    EXPECT_GE(heard[SpawnText], 50);
    EXPECT_GE(heard[SpawnParticles], 50);
    EXPECT_GE(heard[CharacterDie], 3);
    EXPECT_GE(heard[StatusIconAdd_V2], 1);
    // Nobody plays these.
    EXPECT_EQ(heard[SpawnText_V2] + heard[SpawnProjectile] + heard[MappingInfo], 0);
}

// TakeOrders tells whether a message could be read, not whether its commands took effect. Orders
// with the wrong hand or without enough fury still return true and change nothing; only the
// malformed bytes at the end return false. What an order did can be seen after the next turn.
TEST_F(Hosting, PlaysOnlyWhatAPlayerMayOrder) {
    CCharacter& ours = Hero(ETeam::TeamA, 2);
    CCharacter& theirs = Hero(ETeam::TeamB, 2);
    CInput& hand = *CEntityManager::Instance()->FindInputEntityByTeam(ETeam::TeamA);
    const auto order = [&](ETeam sender, ZMessageBuffer message) {
        return battle->TakeOrders(sender, message);
    };

    Play(1);
    // To a place behind his own line, where nobody would go by himself.
    const Vector3 corner{-350, 0, 60};
    // A move that is carried out uses up one of the hand's moves, hence moves - 1 below.
    const int moves = hand.GetTurnToMove();
    EXPECT_TRUE(order(ETeam::TeamA, MoveOrder(ours, corner, ETeam::TeamA)));
    Play(1);
    EXPECT_LT(Distance(ours.GetTargetPoint(), corner), 40);
    EXPECT_EQ(hand.GetTurnToMove(), moves - 1);

    // A side that nobody commands pays for nothing.
    hand.SetControlActive(false);
    hand.SetTurnToMove(0);
    EXPECT_TRUE(order(ETeam::TeamA, MoveOrder(ours, {-300, 0, -60}, ETeam::TeamA)));
    Play(1);
    EXPECT_LT(Distance(ours.GetTargetPoint(), {-300, 0, -60}), 40);
    hand.SetControlActive(true);

    // With the other side's hand, and with his own for the other side's hero.
    const Vector3 before = theirs.GetTargetPoint();
    // The exact comparison with before also needs the hero not to choose a new target himself
    // during this one turn.
    EXPECT_TRUE(order(ETeam::TeamA, MoveOrder(theirs, {350, 0, 60}, ETeam::TeamB)));
    EXPECT_TRUE(order(ETeam::TeamA, MoveOrder(theirs, {350, 0, 60}, ETeam::TeamA)));
    ExpectError("The command is for another team.");
    Play(1);
    EXPECT_EQ(theirs.GetTargetPoint(), before);

    // An ultimate costs full fury.
    ours.SetFury(10);
    EXPECT_TRUE(order(ETeam::TeamA, CastOrder(ours)));
    Play(1);
    // At least 10, because the turn may bring fury but the refused cast must not take it.
    EXPECT_GE(ours.GetFury(), 10);
    ours.SetFury(100000);
    ASSERT_TRUE(ours.IsFuryFull());
    EXPECT_TRUE(order(ETeam::TeamA, CastOrder(ours)));
    Play(1);
    // Below 100 rather than exactly 0, which leaves room for fury gained in the same turn.
    EXPECT_LT(ours.GetFury(), 100);

    EXPECT_FALSE(order(ETeam::TeamA, ZMessageBuffer({1, 0, 5, 200, 1})));
}

// Less than in battles against the computer.
TEST_F(Hosting, ASecondAddsEightyToTheGauge) {
    // Without these callbacks the characters no longer feed the gauge, so only the share that
    // comes with time is measured. Ten turns make the second: 80 in all, or 8 a turn.
    for (CCharacter* hero : CEntityManager::Instance()->Characters) hero->OnUpdateCommandSkillValue.Clear();
    CInput& hand = *CEntityManager::Instance()->FindInputEntityByTeam(ETeam::TeamB);
    hand.SetCommandSkillValue(0);
    Play(10);
    EXPECT_NEAR(hand.GetCommandSkillValue(), 80, 1);
}

TEST_F(Hosting, WhoLeavesLoses) {
    Play(3);
    battle->GiveUp(ETeam::TeamA);
    // The match is decided by now, so the second surrender must neither change the winner nor
    // announce another end.
    battle->GiveUp(ETeam::TeamB);
    Hear();
    EXPECT_EQ(battle->Winner(), ETeam::TeamB);
    EXPECT_EQ(heard[EReplayCommandHeader::EndMatch], 1);
}

TEST(EvenField, TakesOnlyHeroesThatPlayersCanHave) {
    RegisterGame();
    const auto idsOf = [](std::string_view choice) {
        std::string ids;
        for (const engine::Json& hero : EvenField::TeamOf(choice))
            ids += engine::Text(*engine::Find(hero, "_ID")) + " ";
        return ids;
    };
    EXPECT_EQ(idsOf("h5"), "h5 ");
    EXPECT_EQ(idsOf("h6,h4,h5"), "h6 h4 h5 ");
    // One bad part spoils the whole choice: "h5,h5" repeats a hero, "h2,h3,h5,h6" is one too many,
    // and "h28,h2" does not even keep h2. All of them fall back to the same three heroes.
    for (const char* nonsense : {"", "h5,h5", "h2,h3,h5,h6", "p1", "h20", "h28,h2", "<b>"}) {
        EXPECT_EQ(idsOf(nonsense), "h2 h3 h18 ") << nonsense;
    }
}

}  // namespace
