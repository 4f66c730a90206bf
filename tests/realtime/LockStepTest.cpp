/*
 * Checks the lockstep layer from the bottom up: the bytes of an action, the pool that actions come
 * from, and the turns that carry them to the players. Players send actions for a coming turn, the
 * server tells them what that turn holds, and it goes on once they have confirmed it. The pool has
 * a fixed size, so the number of free actions shows which ones the turn manager still holds.
 */
#include "realtime/network/ZAction.h"
#include "realtime/server/ZLockStepServer.h"
#include "support/RoomTable.h"
#include "support/TestLog.h"

namespace {

using namespace ZNetworkLayer;
using Header = ZLockStepMessageHeader;

using Bytes = std::vector<uint8_t>;

TEST(ZAction, IsReadAsItWasWritten) {
    ZAction action(7);
    action.AddArgument(uint8_t{5});
    action.AddArgument(int16_t{-2});
    action.AddArgument("ab");
    ExpectError("don't supported type");
    // A float is refused and leaves no trace, so the count written below stays at three.
    EXPECT_FALSE(action.AddArgument(1.5f));
    ZMessageBuffer message;
    action.Serialize(message);
    // Type 7 takes two bytes, low byte first, then comes the number of arguments. Each argument
    // starts with a tag: 1 for a byte, 2 for a 16-bit number (-2 is FE FF) and 8 for a text with
    // its length.
    EXPECT_EQ(message.Bytes(), (Bytes{7, 0, 3, 1, 5, 2, 0xFE, 0xFF, 8, 2, 'a', 'b'}));

    ZAction read;
    EXPECT_TRUE(read.DeSerialize(message));
    EXPECT_EQ(read.Type, 7);
    EXPECT_EQ(read.Args, action.Args);

    ExpectError("Data Wrong Format");
    // An unknown tag, a value cut short, two arguments announced but one present, and half a type.
    // Each must be refused without reading past the end.
    for (const Bytes& faulty : {Bytes{7, 0, 1, 9}, Bytes{7, 0, 1, 4, 1}, Bytes{7, 0, 2, 1, 5}, Bytes{7}}) {
        ZMessageBuffer cut(faulty);
        EXPECT_FALSE(read.DeSerialize(cut));
    }
}

TEST(ZActionPool, RunsOutAndTakesBack) {
    // Create answers null when the pool is empty, which ends the loop.
    std::vector<ZAction*> taken;
    while (ZAction* action = ZActionPool::Create()) taken.push_back(action);
    EXPECT_EQ(taken.size(), 1000u);
    taken[500]->AddArgument("x");
    // Destroying clears the arguments, so the next user does not inherit the "x".
    ZActionPool::Destroy(taken[500]);
    EXPECT_EQ(ZActionPool::Create(), taken[500]);
    EXPECT_TRUE(taken[500]->Args.empty());
}

ZMessageBuffer Confirm(int turn) {
    ZMessageBuffer message = CreateMessage(Header::TurnConfim);
    message.Write(int32_t{turn});
    return message;
}

ZMessageBuffer Act(int turn, int16_t type) {
    ZMessageBuffer message = CreateMessage(Header::Action);
    message.Write(int32_t{turn});
    // The number of actions that follow in this message.
    message.Write(uint8_t{1});
    ZAction(type).Serialize(message);
    return message;
}

TEST(RoomStories, LockStepGivesBothTheSameTurns) {
    RoomTable<ZLockStepServer> table;
    RoomGuest left, right;
    table.Seat(left);
    table.Seat(right);
    table.BeginBattle();
    LockStepManager& turns = table.server.Turns();
    EXPECT_EQ(turns.GetCurrentTurn(), 0);
    // These are sent while the turns stand still, so all of them have arrived before turn 2 or 3
    // is played.
    left.Say(Act(3, 11), MessageChannel::Logic);
    right.Say(Act(3, 12), MessageChannel::Logic);
    right.Say(Act(2, 13), MessageChannel::Logic);
    table.Settle();

    // From here on each step is as long as a turn, 67 milliseconds.
    table.step = 0.067f;
    table.Settle();
    EXPECT_EQ(turns.GetCurrentTurn(), 2) << "Only the first two turns wait for nobody";
    // Left never confirms turn 2 by itself, yet turn 2 passes: confirming a turn covers those
    // before it.
    left.Say(Confirm(3), MessageChannel::Logic);
    right.Say(Confirm(2), MessageChannel::Logic);
    table.Settle();
    EXPECT_EQ(turns.GetCurrentTurn(), 3) << "One of them does not know turn 3";
    right.Say(Confirm(3), MessageChannel::Logic);
    ASSERT_TRUE(table.Until([&] { return turns.GetCurrentTurn() == 4; }));
    table.Settle();

    // Puts the numbers of the played turns together. "0123" means that each came once and in
    // order.
    const auto played = [](RoomGuest& guest) {
        std::string turnsPlayed;
        while (guest.Heard(Header::TurnExecute)) {
            turnsPlayed += engine::ToText(guest.Take(Header::TurnExecute).Read<int32_t>());
        }
        return turnsPlayed;
    };
    EXPECT_EQ(played(left), "0123");
    EXPECT_EQ(played(right), "0123");
    // Who has not confirmed a turn is told of it again and again.
    std::map<int, std::set<Bytes>> told;
    for (RoomGuest* guest : table.guests) {
        // Repeated messages fall together in the set, so a single entry for a turn means that
        // every telling of it was the same, for both players.
        while (guest->Heard(Header::TurnInfo)) {
            ZMessageBuffer turn = guest->Take(Header::TurnInfo);
            told[turn.Read<int32_t>()].insert(turn.Bytes());
        }
    }
    EXPECT_EQ(told[2].size(), 1u);
    // Turn 3 in four bytes, two actions, then types 11 and 12 in two bytes each, with no
    // arguments.
    EXPECT_EQ(told[3], (std::set<Bytes>{{3, 0, 0, 0, 2, 11, 0, 0, 12, 0, 0}}));
}

TEST(LockStepManager, TakesActionsForTheComingTurns) {
    RoomTable<ZLockStepServer> table;
    // Nobody sits at this table, so no confirmation is waited for and time alone brings the turn
    // to 5.
    LockStepManager& turns = table.server.Turns();
    while (turns.GetCurrentTurn() < 5) turns.Update(67);
    // Empties the pool, counts and puts everything back. What is missing from 1000 is held by the
    // turns.
    const auto freeActions = [] {
        std::vector<ZAction*> taken;
        while (ZAction* action = ZActionPool::Create()) taken.push_back(action);
        for (const ZAction* action : taken) ZActionPool::Destroy(action);
        return static_cast<int>(taken.size());
    };
    const auto add = [&](int turn) { turns.AddTurnAction(turn, ZActionPool::Create()); };
    add(4);
    add(std::numeric_limits<int>::min());
    EXPECT_EQ(freeActions(), 1000) << "These turns are past";
    add(7);
    // The replaced action goes back to the pool, so of the two made for turn 7 only one is held.
    turns.ReplaceTurnAction(7, ZActionPool::Create(), -1);
    EXPECT_EQ(freeActions(), 999);
    add(std::numeric_limits<int>::max());
    EXPECT_EQ(freeActions(), 998);
    turns.Update(67);
    EXPECT_EQ(freeActions(), 999) << "What was too far ahead is gone with the current turn";
    // Turn 7 keeps 255 actions, as many as its count of one byte can tell, and the rest return to
    // the pool.
    for (int i = 0; i < 300; ++i) add(7);
    EXPECT_EQ(freeActions(), 1000 - 255) << "More do not fit a message";
}

}  // namespace
