/*
 * Checks how CVORN packs values for the network and how it counts simulated time. Sent writes a
 * value into a message and reads it back, which gives both what arrives and what it costs in
 * bytes.
 */
#include "core/CGameUtility.Battle.h"
#include "match/CVORN.h"
#include "netstate/ZMessageBuffer.h"

namespace {

// What arrives, and how many bytes it takes.
std::pair<Value, size_t> Sent(const Value& value) {
    ZNetworkLayer::ZMessageBuffer message;
    CVORN* core = CVORN::Instance();
    core->WriteExternalType(message, value);
    return {core->ReadExternalType(message, core->MappingExternalType(value.Type()), {}),
            message.Bytes().size()};
}

TEST(CVORN, PacksPositions) {
    using engine::Vector3;
    const float nan = std::numeric_limits<float>::quiet_NaN();
    // x and z arrive as whole numbers from -2000 to 2095, that is 4096 steps or 12 bits each, and
    // y from 0 to 125. One byte is always there, x and z add three unless both are at their
    // lowest, and a height other than 0 adds one: 1 + 3 + 1 = 5 for the third case.
    const struct {
        Vector3 sent, arrived;
        size_t size;
    } cases[] = {
        {{-2000, 0, -2000}, {-2000, 0, -2000}, 1},  {{0, 0, 0}, {0, 0, 0}, 4},
        {{1.9f, 12.3f, -3}, {1, 12, -3}, 5},        {{-2500, -3, 95}, {-2000, 0, 95}, 4},
        {{5000, 130, 1e30f}, {2095, 125, 2095}, 5}, {{nan, nan, nan}, {-2000, 0, -2000}, 1},
    };
    for (const auto& [sent, arrived, size] : cases) {
        EXPECT_EQ(Sent(sent), std::pair(Value(arrived), size)) << Value(sent).Text();
    }
    EXPECT_EQ(Sent(engine::Vector2{1.25f, -0.05f}).first, Value(engine::Vector2{1.2f, 0}));
    // Only the turn about the vertical axis is sent: the tilt of 20 degrees is lost, and 90.06
    // becomes 90.
    const Value turned = Sent(engine::Quaternion::FromEuler({20, 90.06f, 0})).first;
    EXPECT_TRUE(engine::Close(*turned.To<engine::Quaternion>(), engine::Quaternion::FromEuler({0, 90, 0})));
}

TEST(CVORN, TheClockStandsStillInCutScenes) {
    CVORN::DestroyInstance();
    CVORN* core = CVORN::Instance();
    core->FixedUpdate(0.025f);
    EXPECT_EQ(core->GetSimulateTime(), 0);
    core->IsSingleMode = true;
    // Of the three steps this one alone counts, 25 ms: the first came before single mode, the last
    // falls into a cut scene.
    core->FixedUpdate(0.025f);
    CGameUtility::isUpdateActionPhase = false;
    core->FixedUpdate(0.025f);
    CGameUtility::isUpdateActionPhase = true;
    EXPECT_EQ(core->GetSimulateTime(), 25);
    CVORN::DestroyInstance();
}

}  // namespace
