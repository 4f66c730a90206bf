/*
 * Follows a player's order from the moment it is written to the moment it is carried out. A
 * command is taken from a shared pool of fixed size, joins a list that can travel as bytes, waits
 * in the input entity and takes effect in a later step, where moves are counted and lessons may
 * refuse it. The first tests use bare lists; the Commands fixture gives orders through a hero's
 * input controller in a small battle and reads the queue, the counts and the targets.
 */
#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputController.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Battle.h"
#include "netstate/ZMessageBuffer.h"
#include "support/Dummies.h"
#include "support/TestLog.h"

using engine::Vector3;
using ZNetworkLayer::ZMessageBuffer;
using enum VORN::EInputCommand;
using Bytes = std::vector<uint8_t>;

namespace {

Bytes BytesOf(const CInputCommandList& list) {
    ZMessageBuffer message;
    list.Serialize(message);
    return message.Bytes();
}

// Takes the bytes by value because the message takes them over; the caller's example stays whole
// and can be read again.
bool Read(CInputCommandList& list, Bytes bytes) {
    ZMessageBuffer message(std::move(bytes));
    return list.Deserialize(message);
}

TEST(CommandList, TravelsAsItsBytesAndRefusesWhatMakesNoSense) {
    // In order: version 5, one command, its kind 3, a length of two bytes, and the number 258 with
    // the low byte first, as 1 * 256 + 2.
    const Bytes example{5, 1, 3, 2, 2, 1};
    CInputCommandList list;
    // Adding a command raises the version by one, which is how 4 becomes the 5 in the example.
    list.Version = 4;
    CInputCommand& owner = *CInputCommand::Create(SELECT_OWNER);
    owner.Write(uint16_t{258});
    list.AddCommand(owner);
    EXPECT_EQ(BytesOf(list), example);

    CInputCommandList received, copy;
    // Every read has to replace what the list held. If commands piled up, the bytes compared
    // further down would no longer match.
    for (int again = 0; again < 300; ++again) ASSERT_TRUE(Read(received, example));
    copy.CloneData(received);
    EXPECT_EQ(copy.GetLastCommand()->ReadUInt16(), 258);

    Bytes tooLong{9, 1, 3, 129};
    // All the bytes that the length of 129 announces are really there, so this one is refused for
    // the length itself and not for running out.
    tooLong.resize(200);
    // The others break off after the version, announce two commands but hold one, and announce two
    // bytes but hold one.
    for (const Bytes& nonsense : {Bytes{9}, Bytes{9, 2, 3, 2, 2, 1}, Bytes{9, 1, 3, 2, 2}, tooLong}) {
        EXPECT_FALSE(Read(received, nonsense));
        // A refused message leaves the list as it was, down to the version, which stays 5 and does
        // not become 9.
        EXPECT_EQ(BytesOf(received), example);
    }
}

TEST(CommandList, ItsVersionStartsAgainAndItsPoolEnds) {
    CInputCommandList list;
    for (size_t count = 1; count <= CInputCommand::PoolSize; ++count) {
        list.AddCommand(*CInputCommand::Create(PLAY_SKILL));
        // The version runs from 0 to 250 and then starts again: the 251st command brings it back
        // to 0.
        EXPECT_EQ(list.Version, count % 251);
    }
    // Announced before the call that logs it. The list still holds every command taken, so the
    // pool has none left and gives null.
    ExpectError("[CInputCommand] Pool Is Empty !");
    EXPECT_EQ(CInputCommand::Create(PLAY_SKILL), nullptr);
}

// Two heroes against two foes, one step into the battle. Orders go in through the hero's
// controller and are looked at in the input entity, before or after a step carries them out.
class Commands : public testing::Test {
protected:
    Commands() { fight.Step(); }

    // Lists the kinds in the order in which they will be carried out.
    std::vector<VORN::EInputCommand> Waiting() const {
        std::vector<VORN::EInputCommand> opCodes;
        for (const CInputCommand* command : input.GetListInputCommand()) opCodes.push_back(command->OpCode);
        return opCodes;
    }
    void Attack(const CCharacter& who, const CCharacter& whom) {
        hand.AddSelectTargetCommand(who.UDID(), whom.UDID(), VORN::ETargetType::ENEMY);
    }
    void Cast(const CCharacter& who) { hand.AddPlaySkillCommand(who.UDID(), VORN::ESkillSlotType::INSTANT); }
    // What waits, as a player's device sends it.
    ZMessageBuffer TakeMessage() {
        // The bytes are taken before the reset, which empties the queue; afterwards the orders
        // exist in the message alone.
        const Bytes bytes = BytesOf(input.GetInputCommand());
        input.ResetInputCommand();
        return ZMessageBuffer(bytes);
    }

    // Has to stay the first member: the references below are bound to fighters inside it, in the
    // order of their declaration.
    Skirmish fight{{DummyHero("hero"), DummyHero("friend")}, {Dummy("foe"), Dummy("other")}};
    CCharacter &hero = fight["hero"], &ally = fight["friend"], &foe = fight["foe"];
    CInputController& hand = *hero.InputController();
    CInput& input = *hand.Input;
};

TEST_F(Commands, OnlyTheNewestOfARowOfOneKindWaits) {
    // Seven orders shrink to four. Both points become one, and the ally's combination replaces the
    // hero's, since both wait as PLAY_SKILL. The attack then ends that row, so the next skill
    // starts a new one instead of replacing the earlier.
    hand.AddSelectPointCommand(hero.UDID(), {}, 0);
    hand.AddSelectPointCommand(hero.UDID(), {}, 0);
    hand.AddPlayCombinationSkillCommand(hero);
    hand.AddPlayCombinationSkillCommand(ally);
    Attack(hero, foe);
    hand.AddPlayCombinationSkillCommand(hero);
    Cast(ally);
    EXPECT_EQ(Waiting(), (std::vector{SELECT_POINT, PLAY_SKILL, SELECT_TARGET, PLAY_SKILL}));
    EXPECT_EQ(input.GetListInputCommand()[1]->CharacterUDID, ally.UDID());

    // While the action phase is off, orders are neither carried out nor lost; the first step after
    // it empties the queue.
    CGameUtility::isUpdateActionPhase = false;
    fight.Step();
    EXPECT_EQ(Waiting().size(), 4u);
    CGameUtility::isUpdateActionPhase = true;
    fight.Step();
    EXPECT_TRUE(Waiting().empty());
}

TEST_F(Commands, MovesAndAttacksCostAMoveAndSkillsNone) {
    ASSERT_EQ(input.GetTurnToMove(), 3);
    // The kinds alternate, so none of the four replaces the one before it. Three moves are there
    // to spend, and the last attack finds none left.
    hand.AddSelectPointCommand(hero.UDID(), {33, 0, 71}, foe.UDID());
    Attack(ally, foe);
    hand.AddSelectPointCommand(ally.UDID(), {}, 0);
    Attack(hero, fight["other"]);
    fight.Step(2);
    EXPECT_EQ(hand.GetNumOfMoveAction(), 3);
    EXPECT_EQ(input.GetTurnToMove(), 0);
    // The point is not kept to the unit: 33 and 71 arrive as 40 and 80.
    EXPECT_EQ(hero.GetTargetPoint(), (Vector3{40, 0, 80}));
    // Still the target of the first order, which shows that the fourth changed nothing.
    EXPECT_EQ(hero.GetTargetUDIDFromUser(), foe.UDID());

    // No moves are left at this point, and the skill is cast all the same.
    Cast(hero);
    fight.Step();
    EXPECT_EQ(hand.GetNumOfCastFuryAction(), 1);
    // Moves come back with time, without any order or call.
    EXPECT_TRUE(fight.PassUntil([&] { return input.GetTurnToMove() == 1; }, 15s));
}

TEST_F(Commands, ALessonLetsOnlyItsOwnThrough) {
    const auto passes = [&](const std::function<void()>& command) {
        const auto done = [&] { return hand.GetNumOfMoveAction() + hand.GetNumOfCastFuryAction(); };
        const int before = done();
        // A move is given before every attempt, so a refusal can come from the lesson alone and
        // not from an empty gauge.
        input.SetTurnToMove(1);
        command();
        // Carries the order out at once, without a step of the whole battle. Success is read from
        // the sum of both counts, so moves and skills can be tried alike.
        hand.ManualFixupdate();
        return done() > before ? '+' : '-';
    };
    const auto tryAll = [&] {
        // The letters stand for: hero to the origin, hero to 200, friend to the origin, hero at
        // "foe", hero at "other", hero's skill, friend's skill. A braced list is evaluated from
        // left to right, so the order is certain.
        return std::string{passes([&] { hand.AddSelectPointCommand(hero.UDID(), {}, 0); }),
                           passes([&] {
                               hand.AddSelectPointCommand(hero.UDID(), {200, 0, 0}, 0);
                           }),
                           passes([&] { hand.AddSelectPointCommand(ally.UDID(), {}, 0); }),
                           passes([&] { Attack(hero, foe); }),
                           passes([&] { Attack(hero, fight["other"]); }),
                           passes([&] { Cast(hero); }),
                           passes([&] { Cast(ally); })};
    };
    // The hero may go to within 100 of the origin, so the point at 200 is refused.
    hand.SetTutorialMoveCondition(true, hero.UDID(), {}, 100);
    EXPECT_EQ(tryAll(), "+------");
    // A new lesson takes the place of the one before: the move that just passed is refused now.
    hand.SetTutorialAttackCondition(true, hero.UDID(), foe.UDID());
    EXPECT_EQ(tryAll(), "---+---");
    hand.SetTutorialCastSkillCondition(true, hero.UDID());
    EXPECT_EQ(tryAll(), "-----+-");
    // Ending the last lesson frees everything, so the first two have left nothing behind.
    hand.SetTutorialCastSkillCondition(false, 0);
    EXPECT_EQ(tryAll(), "+++++++");
}

TEST_F(Commands, OneForNobodyCostsOnlyItself) {
    ExpectError("UpdateInputCommand/SELECT_POINT character entity is null.");
    // No character has the number 200. The order is reported and dropped, and what follows it
    // still takes effect in the same step.
    hand.AddSelectPointCommand(200, {}, 0);
    hand.SetMainCharacterEntity(ally);
    fight.Step();
    EXPECT_EQ(hand.SelectedOwner(), &ally);
    EXPECT_TRUE(Waiting().empty());
}

TEST_F(Commands, ReceivedOnesEndAtTheFirstThatIsNotThePlayersToGive) {
    ExpectError("Exception The command is for another team.");
    // The first is the player's to give, the second is for a foe, and the third would be allowed
    // but comes too late: reading stops at the second.
    Attack(hero, foe);
    Cast(foe);
    Attack(ally, foe);
    ZMessageBuffer message = TakeMessage();
    // No step follows, so the counts below show that received orders are carried out on arrival.
    input.OnMPInputCommand(message);

    ExpectError("point is no number");
    hand.AddSelectPointCommand(hero.UDID(), {NAN, 0, 0}, 0);
    message = TakeMessage();
    input.OnMPInputCommand(message);
    // The one move is the first attack. Neither the friend's attack nor the point with NAN has
    // added to it.
    EXPECT_EQ(hand.GetNumOfMoveAction(), 1);
    EXPECT_EQ(hand.GetNumOfCastFuryAction(), 0);
    EXPECT_TRUE(Waiting().empty());
}

TEST_F(Commands, TravelWithTheStateOfTheirEntity) {
    auto& property = *input.GetObjectState().FindProperty("InputCommandList");
    // The list travels with the state only once its property is writable and enabled, so both are
    // set before writing.
    property.SetReadOnly(false);
    property.SetEnable(true);
    Attack(hero, foe);
    ZMessageBuffer message;
    input.Serialize(message);
    // Emptied in between, so what waits at the end can only have come out of the message.
    input.ResetInputCommand();
    ASSERT_TRUE(input.Deserialize(message));
    EXPECT_EQ(Waiting(), std::vector{SELECT_TARGET});
}

}  // namespace
