/*
 * Checks how a networked stat combines its modifiers, refuses values that do not fit, tells its
 * listeners and remembers its recent past. A property makes a modifier, the modifier is attached
 * and then given a value, and the property's current value follows. Change times come from one
 * delegate shared by all properties, so the test of the past puts its own clock there while it
 * runs.
 */
#include "netstate/ZObjectProperties.h"

namespace {

using ZNetworkLayer::ZObjectProperties;
using ZNetworkLayer::ZSerializeProperties;

// The delegate is a plain pointer to this clock, so the destructor has to take it back before the
// clock is gone. Two clocks at once would replace each other.
struct Clock final : ZNetworkLayer::ZTimeDelegate {
    float now = 0;
    Clock() { ZSerializeProperties::SetTimeDelegate(this); }
    ~Clock() { ZSerializeProperties::SetTimeDelegate(nullptr); }
    float GetSimulateTime() const override { return now; }
};

struct Change {
    bool isPercentage;
    bool onBase;
    Value value;
};

// Each modifier is attached before it gets its value, so the result also proves that a later
// SetValue reaches the property. The return converts the property to its current value.
template <class T>
T Changed(T base, const std::vector<Change>& changes) {
    ZObjectProperties<T> property("Stat", base);
    for (const Change& change : changes) {
        const auto modifier = property.CreateModifier(change.isPercentage);
        if (change.onBase)
            property.AddBaseModifier(modifier);
        else
            property.AddModifier(modifier);
        EXPECT_TRUE(modifier->SetValue(change.value));
    }
    return property;
}

TEST(ZObjectProperties, ModifiersCountAsTheGameReckons) {
    const Change add{false, false, 20}, half{true, false, 0.5f}, tenthOfBase{true, true, 0.1f};
    // Percentages count from the base and do not compound: 100 + 20 + 50 is 170, not 180. A
    // modifier of the base goes first: a tenth lifts 100 to 110, and 110 + 20 + 55 is 185.
    EXPECT_EQ(Changed(100.f, {add, half}), 170);
    EXPECT_EQ(Changed(100.f, {add, half, tenthOfBase}), 185);
    EXPECT_EQ(Changed(100.f, {{true, false, 0.25f}, {true, false, -0.25f}, add}), 120);
    EXPECT_EQ(Changed<int32_t>(7, {half}), 10);
    EXPECT_EQ(Changed<int32_t>(-7, {half}), -10);
    // The sum of 3000000000 wraps round by 2^32. The byte below does the same by 256 and turns 300
    // into 44.
    EXPECT_EQ(Changed<int32_t>(2000000000, {half}), -1294967296);
    // Halves go to the even neighbour, so 2.5 becomes 2 but 3.5 becomes 4.
    EXPECT_EQ(Changed<int32_t>(0, {{false, false, 2.5f}}), 2);
    EXPECT_EQ(Changed<int32_t>(0, {{false, false, 3.5f}}), 4);
    EXPECT_EQ(Changed<uint8_t>(200, {{false, false, 100}}), 44);
    EXPECT_EQ(Changed<uint16_t>(100, {{true, false, -0.5f}}), 50);
    // Less than nothing is nothing, so this stat cannot be lowered by a percentage.
    EXPECT_EQ(Changed<uint32_t>(100, {{true, false, -0.5f}}), 100u);
}

TEST(ZObjectProperties, ModifiersOutliveTheirProperty) {
    auto property = std::make_unique<ZObjectProperties<int32_t>>("Stat", 5);
    const auto modifier = property->CreateModifier(false);
    EXPECT_FALSE(modifier->SetValue("many"));
    property->AddModifier(modifier);
    // Attached twice, the modifier counts twice: 5 + 10 + 10 is 25, and one removal takes away one
    // 10.
    property->AddModifier(modifier);
    modifier->SetValue(10);
    EXPECT_EQ(*property, 25);
    property->RemoveModifier(modifier);
    EXPECT_EQ(*property, 15);
    ZObjectProperties<float> other("Other", 1);
    EXPECT_FALSE(other.AddModifier(modifier));
    // The modifier is shared and lives on, so it must still take values when there is no property
    // left to tell.
    property = nullptr;
    EXPECT_TRUE(modifier->SetValue("3"));
    EXPECT_EQ(modifier->GetValue(), Value(3));
    EXPECT_EQ(ZObjectProperties<bool>("Flag", true).CreateModifier(false), nullptr);
    EXPECT_EQ(ZObjectProperties<engine::Vector3>("Place", {}).CreateBaseModifier(true), nullptr);
}

TEST(ZObjectProperties, ObjectsOfAnotherClassAreRefused) {
    struct Shield : engine::Object {
    } shield;
    struct : engine::Object {
    } other;
    ZObjectProperties<engine::Ref<Shield>> property("Shield", nullptr);
    EXPECT_TRUE(property.SetObjectValue(&shield, false));
    EXPECT_FALSE(property.SetObjectValue(&other, false));
    EXPECT_FALSE(property.SetObjectValue(1, false));
    EXPECT_EQ(property.CurrentValue(), &shield);
    // A value read from the property must be accepted by it again, with its class still known.
    EXPECT_TRUE(property.SetObjectValue(property.GetObjectValue(), false));
}

TEST(ZObjectProperties, TellsItsChanges) {
    struct : engine::Object {
    } listener;
    std::string heard;
    ZObjectProperties<int32_t> property("Stat", 0);
    EXPECT_FALSE(property.HasChange());
    property.OnValueChange.Add(&listener, [&](const Value& value) { heard += value.Text() + " "; });
    property.SetValue(4);
    // The same value again is no change, so the listener hears 4 once.
    property.SetValue(4);
    EXPECT_TRUE(property.HasChange());

    property.SetReadOnly(true);
    EXPECT_FALSE(property.HasChange());
    // While the property is read-only a write needs true as its second argument, and even then it
    // leaves no change to send.
    property.SetValue(5);
    property.SetValue(5, false);
    EXPECT_EQ(property, 4);
    property.SetValue(6, true);
    EXPECT_FALSE(property.HasChange());
    EXPECT_EQ(heard, "4 6 ");

    property.SetReadOnly(false);
    EXPECT_FALSE(property.SetObjectValue("six", false));
    EXPECT_FALSE(property.SetObjectValue(1e10, false));
    EXPECT_TRUE(property.SetObjectValue("8", false));
    EXPECT_EQ(property, 8);
    property.SetHasChange(false);
    const auto modifier = property.CreateModifier(false);
    // StoreValue keeps quiet. SetValue marks the property as changed, even with the same 2 and
    // though the modifier was never attached.
    EXPECT_TRUE(modifier->StoreValue(2));
    EXPECT_FALSE(property.HasChange());
    EXPECT_TRUE(modifier->SetValue(2));
    EXPECT_TRUE(property.HasChange());
    property.SetEnable(false);
    property.CreateModifier(false)->SetValue(1);
    EXPECT_FALSE(property.HasChange());
}

TEST(ZObjectProperties, RemembersTheLastTwoValues) {
    Clock clock;
    ZObjectProperties<int32_t> property("Stat", 1);
    clock.now = 1000;
    property.SetValue(2);
    clock.now = 2000;
    property.SetValue(3);
    EXPECT_EQ(property.TimeLastChange(), 2000);
    // The 2 held from 1000 to 2000, with the end included. For 2500, after the last change, and
    // for 500, before the first one, there is no answer.
    EXPECT_EQ(property.GetObjectValueAtSimulateTime(1500), Value(2));
    EXPECT_EQ(property.GetObjectValueAtSimulateTime(2000), Value(2));
    EXPECT_FALSE(property.GetObjectValueAtSimulateTime(2500));
    EXPECT_FALSE(property.GetObjectValueAtSimulateTime(500));
    std::vector<Value> changes;
    property.ListValueChangeSinceSimulateTime(2500, changes);
    EXPECT_TRUE(changes.empty());
    property.ListValueChangeSinceSimulateTime(500, changes);
    EXPECT_EQ(changes, std::vector<Value>{3});
}

}  // namespace
