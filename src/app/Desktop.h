#pragma once

#include "engine/device/Device.h"

// A computer: it shows addresses in the player's browser and has none of a phone's other parts.
class Desktop : public engine::DeviceRecorder {
protected:
    void OpenSafe(const std::string& address) override;
};
