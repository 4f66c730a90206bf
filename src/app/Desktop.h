#pragma once

#include "engine/device/Device.h"

// A computer: it shows addresses in the player's browser and has none of a phone's other parts. Whoever asks
// for the publisher hears at once that nothing came of it; with play money, that he has paid.
class Desktop : public engine::DeviceRecorder {
public:
    explicit Desktop(bool isPlayMoney = false) : mIsPlayMoney(isPlayMoney) {}

    engine::DeviceAnswer Call(std::string_view type, std::string_view method,
                              std::vector<engine::DeviceArgument> arguments) override;

protected:
    void OpenSafe(const std::string& address) override;

private:
    const bool mIsPlayMoney;
    std::string mListener;  // the scene object that waits for the publisher's answers
};
