/*
 * Checks how a set of registered properties travels from one side to the other as a packed run of
 * bits. A sender writes either its changes or a full synchronisation, and a receiver reads the
 * whole message before it applies anything. Sender and receiver must register the same properties
 * in the same order, because a message names them by index. Further tests cover list changes,
 * snapshots, the search for the simulate time and properties that are destroyed while registered.
 */
#include "core/containers/ZSet.h"
#include "engine/Text.h"
#include "match/CVORN.h"
#include "netstate/ZList.h"
#include "netstate/ZMessageBuffer.h"
#include "netstate/ZObjectProperties.h"
#include "netstate/ZObjectState.h"
#include "netstate/ZObjectStateSnapshot.h"
#include "support/TestLog.h"

namespace {

using namespace ZNetworkLayer;

// One side of a connection.
struct Side {
    ZObjectProperties<bool> stunned{"Stunned", false};
    ZObjectProperties<int32_t> health{"Health", 0};
    ZObjectProperties<engine::Vector3> position{"m_Position", {}};
    ZObjectProperties<uint8_t> team{"Team", 2};
    ZList<uint8_t> items{"Items"};
    ZObjectState state;

    // A newly registered property counts as changed, so the flags are cleared at the end.
    // Otherwise the first delta would also carry values that nobody has touched, such as the team.
    Side() {
        CVORN::Instance();
        EXPECT_TRUE(state.Register(&stunned));
        EXPECT_TRUE(state.Register(&health));
        EXPECT_TRUE(state.Register(&position));
        EXPECT_TRUE(state.Register(&team));
        state.Register(&items);
        state.SetDirtyChange(false);
    }

    // Health ends at 170: 100, the bonus of 20 and half of the base. The list ends as 9 and 7, but
    // it got there by three changes, and those are what a delta sends.
    void Fight() {
        stunned.SetValue(true);
        health.SetValue(100);
        const auto bonus = health.CreateModifier(false), half = health.CreateModifier(true);
        health.AddModifier(bonus);
        health.AddModifier(half);
        bonus->SetValue(20);
        half->SetValue(0.5f);
        position.SetValue({1.5f, 2, 3});
        items.Add(5);
        items.Add(7);
        items.Set(0, 9);
    }

    std::string Values() const {
        return engine::Format("{0} {1} {2} {3} [{4}]", stunned.CurrentValue(), health.CurrentValue(),
                              Value(position).Text(), team.CurrentValue(), items.ToString());
    }
};

std::string Hex(const ZMessageBuffer& message) {
    std::string text;
    for (const uint8_t byte : message.Bytes()) {
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789ABCDEF"[digit];
        text += ' ';
    }
    return text;
}

TEST(ZObjectState, ADeltaCarriesWhatHasChanged) {
    Side sender, receiver;
    sender.Fight();
    EXPECT_EQ(sender.state.ListStateChange(), ",Stunned,Health,m_Position,Items");
    ZMessageBuffer message;
    sender.state.Serialize(message);
    EXPECT_EQ(Hex(message), "03 00 03 54 01 00 00 04 A2 DF E9 47 0E 00 00 14 00 00 1C 08 00 24 00 ");
    // Writing a delta uses up the changes, so a second call would not list them again.
    EXPECT_EQ(sender.state.ListStateChange(), "");

    ZMessageBuffer received(message.Bytes());
    // With false the message is read to its end but nothing is applied. The position still moves
    // by the full bit count, so it has to be set back before the real reading.
    EXPECT_TRUE(receiver.state.Deserialize(received, false));
    EXPECT_EQ(receiver.Values(), Side().Values());
    EXPECT_EQ(received.Position(), message.BitCount());
    received.SetPosition(0);
    EXPECT_TRUE(receiver.state.Deserialize(received, true));
    // The x of 1.5 arrives as 1, so a position loses its fraction on the way.
    EXPECT_EQ(receiver.Values(), "True 170 (1, 2, 3) 2 [9, 7, ]");
    // Values taken from a message are not the receiver's own changes and are not sent back.
    EXPECT_EQ(receiver.state.ListStateChange(), "");
}

TEST(ZObjectState, AFullSynchronisationCarriesEverything) {
    Side sender, receiver;
    sender.Fight();
    // With its changes forgotten the list has nothing to send, and a full synchronisation does not
    // carry its items. The receiver's list therefore stays empty.
    sender.items.ForgetChanges();
    sender.state.SetDirtyChange(false);
    receiver.team.SetValue(1);
    // The received value must get through to a read-only property, so the team goes from 1 back to
    // 2.
    receiver.team.SetReadOnly(true);
    ZMessageBuffer message;
    sender.state.SerializeFullSync(message);
    EXPECT_EQ(Hex(message), "04 00 03 54 01 00 00 04 A2 DF E9 47 06 04 00 ");
    ZMessageBuffer received(message.Bytes());
    EXPECT_TRUE(receiver.state.Deserialize(received, true));
    EXPECT_EQ(receiver.Values(), "True 170 (1, 2, 3) 2 []");
}

TEST(ZObjectState, AFaultyMessageChangesNothing) {
    Side sender, receiver;
    sender.Fight();
    ZMessageBuffer message;
    sender.state.Serialize(message);
    const std::string before = receiver.Values();
    // Every shorter length is tried, from the empty message to one byte less than the whole. Each
    // must be refused with the position back at the start.
    for (size_t length = 0; length < message.Bytes().size(); ++length) {
        ZMessageBuffer cut(
            {message.Bytes().begin(), message.Bytes().begin() + static_cast<ptrdiff_t>(length)});
        EXPECT_FALSE(receiver.state.Deserialize(cut, true)) << length;
        EXPECT_EQ(cut.Position(), 0u);
    }
    // The count, the second index, an operation of the list.
    for (const auto& [bit, value] : {std::pair(0, 200), std::pair(17, 99), std::pair(106, 3)}) {
        std::vector<uint8_t> bytes = message.Bytes();
        // Fields do not begin at whole bytes, so the value is written bit by bit, lowest first.
        // From bit 17 it fills bits 1 to 7 of the third byte and bit 0 of the fourth.
        for (int i = 0; i < 8; ++i) {
            uint8_t& byte = bytes[static_cast<size_t>((bit + i) / 8)];
            byte = static_cast<uint8_t>((byte & ~(1 << (bit + i) % 8)) | (value >> i & 1) << (bit + i) % 8);
        }
        ZMessageBuffer damaged(bytes);
        EXPECT_FALSE(receiver.state.Deserialize(damaged, true)) << bit;
    }
    EXPECT_EQ(receiver.Values(), before);
}

TEST(ZObjectState, ListChangesThatTheReceiverLacksAreSkipped) {
    ZList<uint8_t> list("Items");
    list.Add(1);
    list.ForgetChanges();
    // The list holds one item, and two of the three changes name places that it does not have.
    // They are passed over without spoiling the rest, so the 4 is still added.
    ZMessageBuffer message({3, 1, 8, 0, 2, 5, 6, 0, 3, 4});
    EXPECT_TRUE(list.Deserialize(message, true));
    EXPECT_EQ(list.ToString(), "1, 4, ");
    EXPECT_FALSE(list.HasChange());
    EXPECT_TRUE(list.Remove(Value(uint8_t{4})));
    EXPECT_FALSE(list.RemoveAt(1));
    EXPECT_FALSE(list.Set(0, "x"));

    // With the one item already there, 254 more make 255, which is the limit. The next one is
    // refused.
    for (int i = 1; i < 255; ++i) EXPECT_TRUE(list.Add(1));
    EXPECT_FALSE(list.Add(1));
    list.ForgetChanges();

    // One message takes 255 changes.
    for (int i = 0; i < 300; ++i) list.Set(0, i % 100);
    ZMessageBuffer first, second;
    // The first message takes 255 changes and leaves 45 for the second. Each has one byte for the
    // count and three for a change: 766 + 136 is 902.
    list.Serialize(first);
    EXPECT_TRUE(list.HasChange());
    list.Serialize(second);
    EXPECT_EQ(first.Bytes().size() + second.Bytes().size(), 2u + 300 * 3);
}

TEST(ZObjectState, AQuietStateIsConfirmedForSomeTurns) {
    Side side;
    ZMessageBuffer message;
    side.team.SetValue(1);
    EXPECT_TRUE(side.state.IsStateChange());
    std::string answers;
    // One change keeps the state marked through three writings, and the fourth finds it quiet. A
    // receiver thus gets some further messages after the last change.
    for (int turn = 0; turn < 5; ++turn) {
        side.state.Serialize(message);
        answers += side.state.IsStateChange() ? "changed " : "quiet ";
    }
    EXPECT_EQ(answers, "changed changed changed quiet quiet ");
}

TEST(ZObjectState, FindsTheSimulateTimeInADelta) {
    ExpectError("too short");
    ZObjectProperties<bool> flag("Flag", true);
    ZObjectProperties<float> time("m_SimulateTime", 1500);
    ZObjectState state;
    state.Register(&flag);
    state.Register(&time);
    // The index is looked up by name, so the property must be registered before this call.
    state.UpdateSimulateTimeIndex("m_SimulateTime");
    ZMessageBuffer message;
    state.Serialize(message);
    float found = 0;
    // The time is read ahead of the real reading, past the flag that stands before it. The
    // position goes back to 0, whether the time is found or not.
    EXPECT_TRUE(state.FletchingSimulateTime(message, found));
    EXPECT_EQ(found, 1500);
    EXPECT_EQ(message.Position(), 0u);
    ZMessageBuffer damaged({2, 1, 0});
    EXPECT_FALSE(state.FletchingSimulateTime(damaged, found));
    EXPECT_EQ(found, -1);
    EXPECT_EQ(damaged.Position(), 0u);
}

TEST(ZObjectState, SnapshotsTellWhatDiffers) {
    ZObjectProperties<int32_t> number("Number", 7);
    ZObjectProperties<bool> flag("Flag", true);
    ZObjectState state;
    state.Register(&number);
    state.Register(&flag);
    const ZObjectStateSnapshot snapshot(state);
    EXPECT_EQ(snapshot.Data(), (std::vector<int32_t>{7, 1}));
    // The checksum is the plain sum of the data, 7 + 1, with true counted as 1.
    EXPECT_EQ(snapshot.CheckSum, 8);
    number.SetValue(9);
    std::vector<bool> differs;
    EXPECT_EQ(ZObjectStateSnapshot::Compare(snapshot, state, differs),
              ZObjectStateSnapshot::ECompareResult::NotEqual);
    EXPECT_EQ(differs, (std::vector<bool>{true, false}));
    // Both properties still count as changed since they were registered. Without this the list
    // below would name the flag too, whatever LoadChangeFlag did.
    state.SetDirtyChange(false);
    EXPECT_TRUE(state.LoadChangeFlag(differs));
    EXPECT_EQ(state.ListStateChange(), ",Number");
    ZCore::ZSet changed(2);
    ZObjectStateSnapshot::Compare(snapshot, ZObjectStateSnapshot(state), changed);
    EXPECT_EQ(changed.ToString(), "{0}");
    EXPECT_EQ(state.GetObjectCurrentValue().begin()->first, "*Number");
}

TEST(ZObjectState, PropertiesComeAndGo) {
    ExpectError("Unsupport Type");
    ZObjectProperties<int32_t> last("Last", 1);
    ZObjectState state;
    {
        // This property dies before the state does and must take itself off the list, or the state
        // would keep a pointer to nothing.
        ZObjectProperties<int32_t> first("First", 1);
        state.Register(&first);
        state.Register(&last);
    }
    EXPECT_EQ(state.ListStateChange(), ",Last");
    EXPECT_EQ(state.FindProperty("First"), nullptr);
    ZMessageBuffer message;
    state.Serialize(message);
    EXPECT_EQ(Hex(message), "01 00 01 00 00 00 ");

    ZObjectProperties<double> precise("Precise", 1);
    EXPECT_FALSE(state.Register(&precise));
}

}  // namespace
