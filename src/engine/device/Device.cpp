#include "engine/device/Device.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <unistd.h>

namespace engine {

namespace {

Device* deviceInUse = nullptr;

// A web page or a letter, in one piece: the address becomes an argument of the player's own programs.
bool IsSafeAddress(std::string_view address) {
    constexpr std::string_view Schemes[] = {"http://", "https://", "mailto:"};
    const auto isVisible = [](unsigned char letter) { return letter > ' '; };
    const auto beginsIt = [&](std::string_view scheme) {
        return Equal(address.substr(0, scheme.size()), scheme, Case::Ignore);
    };
    return std::ranges::all_of(address, isVisible) && std::ranges::any_of(Schemes, beginsIt);
}

}  // namespace

Device& GameDevice() { return deviceInUse ? *deviceInUse : *DeviceRecorder::Instance(); }
void SetGameDevice(Device* device) { deviceInUse = device; }

bool Device::Open(std::string_view address) {
    if (!IsSafeAddress(address)) {
        LogWarning("this is no address to open: " +
                   std::string(address.substr(0, address.find_first_of("?\n"))));
        return false;
    }
    OpenSafe(std::string(address));
    return true;
}

DeviceRecorder::DeviceRecorder()
    : memory(static_cast<int>((sysconf(_SC_PHYS_PAGES) >> 10) * (sysconf(_SC_PAGESIZE) >> 10))) {}

DeviceAnswer DeviceRecorder::Call(std::string_view type, std::string_view method,
                                  std::vector<DeviceArgument> arguments) {
    // The game runs on it for hours, so it keeps only the latest.
    constexpr size_t MostCalls = 64;
    if (calls.size() >= MostCalls) calls.erase(calls.begin());
    calls.push_back({std::string(type), std::string(method), std::move(arguments)});
    const auto answer = answers.find(method);
    return answer == answers.end() ? DeviceAnswer() : answer->second;
}

}  // namespace engine
