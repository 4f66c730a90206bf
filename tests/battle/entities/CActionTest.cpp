/*
 * Covers the pool of CAction records, the reading and writing of their arguments, and the byte
 * form in which a CActionList travels. The pool is static, so the fixture resets it around each
 * test. Records are filled through Write, collected in a list, serialized, and read back by a
 * second list.
 */
#include "battle/entities/CAction.h"
#include "battle/entities/CActionList.h"
#include "netstate/ZMessageBuffer.h"
#include "support/TestLog.h"

namespace {

using ZNetworkLayer::ZMessageBuffer;

class ActionTest : public testing::Test {
protected:
    void SetUp() override { CAction::Reset(); }
    void TearDown() override { CAction::Reset(); }
};

TEST_F(ActionTest, ThePoolHandsOutItsFirstFreeRecord) {
    ExpectError("Pool Is Empty");
    std::vector<CAction*> taken;
    for (int i = 0; i < 1024; ++i) taken.push_back(CAction::Create(VORN::EAction::CHARACTER_MOVE));
    EXPECT_EQ(CAction::Create(VORN::EAction::NONE), nullptr);
    // Returned in the order 700, 3 but handed out as 3, 700: the lowest free place counts, not the
    // latest return.
    CAction::Return(taken[700]);
    CAction::Return(taken[3]);
    EXPECT_EQ(CAction::Create(VORN::EAction::NONE), taken[3]);
    EXPECT_EQ(CAction::Create(VORN::EAction::NONE), taken[700]);
}

TEST_F(ActionTest, ArgumentsAreReadAsTheyWereWritten) {
    ExpectError("no such argument");
    CAction* action = CAction::Create(VORN::EAction::CHARACTER_MOVE);
    action->Write(uint16_t{0x1234});
    action->Write(1.0f);
    EXPECT_EQ(action->DataLength(), 6);
    // Args() reaches beyond what was written, so it is cut to 2 + 4 bytes. The low byte comes
    // first: 1.0f is 0x3F800000 and ends in 0x80, 0x3F.
    const auto written = action->Args().first(6);
    EXPECT_EQ(std::vector(written.begin(), written.end()),
              (std::vector<uint8_t>{0x34, 0x12, 0, 0, 0x80, 0x3F}));
    action->Write(int32_t{-5});
    // Writing and reading share one offset, so it goes back to the start before the first read.
    action->Offset = 0;
    EXPECT_EQ(action->ReadUInt16(), 0x1234);
    EXPECT_EQ(action->ReadFloat(), 1);
    EXPECT_EQ(action->ReadInt32(), -5);
    // Four bytes from here would end at 130, past the end of the record, so the read yields 0.
    action->Offset = 126;
    EXPECT_EQ(action->ReadUInt32(), 0u);
}

TEST_F(ActionTest, AListTravels) {
    CActionList list;
    list.Version = 6;
    CAction* action = CAction::Create(VORN::EAction::CHARACTER_SELECT_TARGET);
    action->Write(uint16_t{5});
    action->Write(uint8_t{1});
    list.AddCommand(action);
    ZMessageBuffer message;
    list.Serialize(message);
    // Version, number of orders, then for each order its code, the length of its arguments and the
    // arguments. Adding the order raised the version from 6 to 7.
    EXPECT_EQ(message.Bytes(), (std::vector<uint8_t>{7, 1, 7, 3, 5, 0, 1}));

    CActionList other;
    other.AddCommand(CAction::Create(VORN::EAction::NONE));
    // Too long for a record, an unknown order, too short.
    const std::vector<uint8_t> faulty[] = {{9, 1, 7, 129}, {9, 1, 19, 0}, {9, 2, 7, 0, 7, 1}};
    for (std::vector<uint8_t> bytes : faulty) {
        // The message really contains the 129 bytes it announces, so the refusal must come from
        // the record's limit and not from a short message.
        bytes.resize(bytes[3] == 129 ? 200 : bytes.size());
        ZMessageBuffer refused(bytes);
        EXPECT_FALSE(other.Deserialize(refused));
    }
    // A refused message changes nothing: the version and the order from before are still there,
    // even if its first order was readable.
    EXPECT_EQ(other.Version, 1);
    EXPECT_EQ(other.Commands.size(), 1u);
    EXPECT_TRUE(other.Deserialize(message));
    EXPECT_EQ(other.Version, 7);
    ASSERT_EQ(other.Commands.size(), 1u);
    EXPECT_EQ(other.Commands[0]->ReadUInt16(), 5);

    // Seven is the version received, so 243 additions lead to 250, after which counting restarts
    // at 0.
    for (int i = 0; i < 250 - 7; ++i) other.AddCommand(CAction::Create(VORN::EAction::NONE));
    EXPECT_EQ(other.Version, 250);
    other.AddCommand(CAction::Create(VORN::EAction::NONE));
    EXPECT_EQ(other.Version, 0);
}

}  // namespace
