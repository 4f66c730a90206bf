#pragma once

#include "engine/Singleton.h"
#include "netstate/ZExternalFunction.h"
#include "netstate/ZSerializeProperties.h"

// The simulation of a battle: its clock, and one step of everything that fights in it. Properties take their
// time from it, and it packs the types that they cannot send themselves.
class CVORN final : public engine::Singleton<CVORN>,
                    public ZNetworkLayer::ZTimeDelegate,
                    public ZNetworkLayer::ZExternalFunction {
public:
    CVORN();
    ~CVORN();
    static void DestroyInstance() { Drop(); }

    // The battle is simulated on this device; only then does the clock run.
    bool IsSingleMode = false;
    // In milliseconds.
    float GetSimulateTime() const override { return mSimulateTime; }
    // Clock, entities, timed callbacks. The modes call it when the battle moves.
    void FixedUpdate(float dt);

    // Has the path-finding board enter its obstacles into the grid again.
    void UpdatePathfindingObstacle();

    // Vectors, rotations and lists of commands. A position travels in whole units from -2000 to 2095, its
    // height in half units from 0 to 125, and what lies outside is moved to the edge; a rotation keeps only
    // its yaw, in tenths of a degree.
    bool IsExternalTypeSupport(ValueType type) const override;
    void WriteExternalType(ZNetworkLayer::ZMessageBuffer& message, const Value& value) const override;
    Value ReadExternalType(ZNetworkLayer::ZMessageBuffer& message, uint8_t code,
                           const Value& current) const override;
    uint8_t MappingExternalType(ValueType type) const override;

private:
    float mSimulateTime = 0;
};
