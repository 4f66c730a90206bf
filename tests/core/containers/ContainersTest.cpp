/*
 * Exercises the containers, sorting and searching helpers and the enum parser. Refused operations
 * report through ZLog instead of throwing, so the fixture silences the platform log and lets the
 * tests read the kept text. That text is part of what is expected: an empty log means that the
 * calls before it were accepted.
 */
#include "core/ZEnumParser.h"
#include "core/ZLog.h"
#include "core/containers/HeapPriorityQueue.h"
#include "core/containers/ZBitSet.h"
#include "core/containers/ZObjectPool.h"
#include "core/containers/ZSet.h"
#include "core/containers/ZSort.h"
#include "engine/Log.h"

namespace {

using namespace ZCore;

class ContainersTest : public testing::Test {
protected:
    void SetUp() override {
        engine::SetLogSink([](engine::LogLevel, std::string_view) {});
        ZLog::ClearLog();
    }
    void TearDown() override { engine::SetLogSink(nullptr); }

    // Reading clears the log, so each check sees only the messages since the last one.
    static std::string Logged() {
        std::string text = ZLog::GetLog();
        ZLog::ClearLog();
        return text;
    }
};

TEST_F(ContainersTest, BitSetPacksNumbers) {
    ZBitSet32 word;
    EXPECT_TRUE(word.SetValueOfBits(0, 11, 4095));
    EXPECT_TRUE(word.SetValueOfBits(12, 23, 1));
    EXPECT_TRUE(word.SetValueOfBits(24, 31, 255));
    // Writing a range again replaces its old bits: 4095 filled all twelve, and only 5 is left.
    EXPECT_TRUE(word.SetValueOfBits(0, 11, 5));
    // Both ends of a range belong to it: 5 stands in bits 0 to 11, 1 in bits 12 to 23 and 255 in
    // bits 24 to 31, together 0xFF001005.
    EXPECT_EQ(word.Value(), 0xFF001005u);
    EXPECT_EQ(word.GetValueOfBits(24, 31), 255u);
    word.SetBit(31, false);
    EXPECT_EQ(word.GetBit(31), false);
    EXPECT_EQ(word.GetBit(30), true);
    EXPECT_EQ(Logged(), "");

    // The largest value of 12 bits is 4095 and that of 28 bits is 268435455, so the first two rows
    // are one too high. The others have a width of 1, a width of 32, and an index beyond bit 31.
    const struct {
        int from, to;
        uint32_t value;
        const char* text;
    } refused[] = {
        {0, 11, 4096, "[ZBitSet] Value out of range.\n"},
        {0, 27, 268435456, "[ZBitSet] Value out of range.\n"},
        {5, 5, 1, "[ZBitsValue] Number of bits less than or equals 1\n"},
        {0, 31, 1, "[ZBitsValue] Number of bits greater than or equals 32\n"},
        {30, 33, 1, "[ZBitSet] Index out of range.\n"},
    };
    for (const auto& [from, to, value, text] : refused) {
        EXPECT_FALSE(word.SetValueOfBits(static_cast<uint8_t>(from), static_cast<uint8_t>(to), value));
        EXPECT_EQ(Logged(), text);
    }
    EXPECT_EQ(word.GetValueOfBits(3, 3), 0u);
    EXPECT_EQ(Logged(), "[ZBitsValue] fromIndex greater than or equals toIndex\n");
    // Only bit 31 has changed since the first value, so the refused calls wrote nothing.
    EXPECT_EQ(word.Value(), 0x7F001005u);
    EXPECT_EQ(ZBitsValue::GetMaxValue8(7), 127);
    // A width equal to that of the type gives 0, not 255.
    EXPECT_EQ(ZBitsValue::GetMaxValue8(8), 0);
    EXPECT_EQ(ZBitsValue::GetMaxValue32(31), 2147483647u);
}

TEST_F(ContainersTest, SetKeepsMembers) {
    ZSet set(32);
    set.Set(1);
    set.Set(5);
    set.Set(5);
    EXPECT_EQ(set.Count, 3);
    EXPECT_EQ(set.ToString(), "{1,5}");
    set[5] = false;
    EXPECT_FALSE(set[5]);
    EXPECT_EQ(set.Count, 2);
    ZSet other(32);
    other.Set(31);
    set.Union(other);
    // The argument is a list of bit masks. 0b110 names members 1 and 2: 1 was in the set and
    // leaves it, 2 was not and enters, so {1,31} becomes {2,31}.
    set.Difference(std::vector{0b110});
    EXPECT_EQ(set.ToString(), "{2,31}");
    set.Intersection(std::vector{0b100});
    EXPECT_EQ(set.ToString(), "{2}");
    EXPECT_EQ(Logged(), "");
    // A set of another size is refused, as is member 32 in a set that holds 0 to 31; both leave
    // the content as it was.
    set.Union(ZSet(40));
    set.Set(32);
    EXPECT_EQ(set.ToString(), "{2}");
    EXPECT_NE(Logged(), "");
}

// The queue works with pointers to nodes owned by the caller, and the name makes the order of
// serving readable.
struct Node : Priority_Queue::PriorityQueueNode {
    char name = '?';
};

TEST_F(ContainersTest, QueueServesEqualPrioritiesInTheirOrder) {
    std::vector<Node> nodes(26);
    Priority_Queue::HeapPriorityQueue<Node> queue(4);
    const double priorities[] = {5, 3, 5, 3, 1, 4, 3, 2};
    for (size_t i = 0; i < std::size(priorities); ++i) {
        nodes[i].name = static_cast<char>('A' + i);
        queue.Enqueue(&nodes[i], priorities[i]);
    }
    EXPECT_EQ(queue.MaxSize(), 8);  // it has grown
    queue.UpdatePriority(&nodes[0], 0);
    // Adding a node that is already queued changes nothing, just as removing one a second time
    // does not.
    queue.Enqueue(&nodes[7], priorities[7]);  // it still stands there once
    queue.Remove(&nodes[6]);
    queue.Remove(&nodes[6]);
    EXPECT_TRUE(queue.IsValidQueue());
    EXPECT_EQ(queue.First()->name, 'A');
    std::string order;
    while (const Node* node = queue.Dequeue()) {
        order += node->name;
        EXPECT_FALSE(queue.Contains(node));
    }
    // A moved to 0 and G is gone, which leaves E 1, H 2, B 3, D 3, F 4 and C 5. B and D share a
    // priority and keep the order in which they were added.
    EXPECT_EQ(order, "AEHBDFC");
    EXPECT_EQ(queue.Count(), 0);
}

enum class Stat { HP, Damage };
BOOST_DESCRIBE_ENUM(Stat, HP, Damage)

TEST_F(ContainersTest, EnumParserRemembersNames) {
    // The order of these calls matters: "hp" is found only after "HP" has been parsed once. A
    // number is not accepted in place of a name.
    EXPECT_EQ(ZEnumParser::ParseEnum<Stat>("hp"), std::nullopt);
    EXPECT_EQ(ZEnumParser::ParseEnum<Stat>("HP"), Stat::HP);
    EXPECT_EQ(ZEnumParser::ParseEnum<Stat>("hp"), Stat::HP);
    EXPECT_EQ(ZEnumParser::ParseEnum<Stat>("1"), std::nullopt);
}

TEST_F(ContainersTest, PoolHandsOutWhatIsFree) {
    ZObjectPool<ZPoolableObject> pool(2);
    ZPoolableObject* first = pool.Create();
    EXPECT_NE(pool.Create(), nullptr);
    // The pool does not grow beyond its two objects; a third request gives null until one is
    // returned.
    EXPECT_EQ(pool.Create(), nullptr);
    pool.Destroy(first);
    EXPECT_EQ(pool.Create(), first);
}

TEST_F(ContainersTest, SortAndSearch) {
    std::vector numbers = {5, 3, 9, 1, 3};
    const auto compare = [](int a, int b) { return a < b ? -1 : a > b; };
    // Exchanging the arguments of the comparison sorts in descending order.
    ZQuickSort<int>::QuickSort(numbers, [&](int a, int b) { return compare(b, a); });
    EXPECT_EQ(numbers, (std::vector{9, 5, 3, 3, 1}));
    ZSort::QuickSort(numbers);
    EXPECT_EQ(numbers, (std::vector{1, 3, 3, 5, 9}));
    // Both bounds are inclusive, and the result points into the vector itself. The search needs
    // the ascending order made just before.
    EXPECT_EQ(ZBinarySearch<int>::BinarySearch(numbers, 9, 0, 4, compare), &numbers[4]);
    EXPECT_EQ(ZBinarySearch<int>::BinarySearch(numbers, 4, 0, 4, compare), nullptr);
    const auto byText = [&](int a, const std::string& b) { return compare(a, std::stoi(b)); };
    // The key may have another type than the elements, as long as the comparison takes the element
    // first.
    EXPECT_EQ((ZBinarySearch<int, std::string>::BinarySearch(numbers, "5", 0, 4, byText)), &numbers[3]);
}

}  // namespace
