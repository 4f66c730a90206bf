#pragma once

#include "engine/device/Device.h"

// A computer: it shows addresses in the player's browser and has none of a phone's other parts. Whoever asks
// for the publisher hears at once that nothing came of it.
class Desktop : public engine::DeviceRecorder {
public:
    engine::DeviceAnswer Call(std::string_view type, std::string_view method,
                              std::vector<engine::DeviceArgument> arguments) override;

protected:
    void OpenSafe(const std::string& address) override;

private:
    std::string mListener;  // the scene object that waits for the publisher's answers
};
