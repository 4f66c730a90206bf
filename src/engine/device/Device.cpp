#include "engine/device/Device.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <unistd.h>

namespace engine {

namespace {

Device* deviceInUse = nullptr;

// A web page or a letter, in one piece: the address becomes an argument of the player's own programs.
bool IsSafeAddress(std::string_view address) {
    const bool inOnePiece = std::all_of(address.begin(), address.end(),
                                        [](char c) { return static_cast<unsigned char>(c) > ' '; });
    constexpr std::string_view Schemes[] = {"http://", "https://", "mailto:"};
    return inOnePiece && std::any_of(std::begin(Schemes), std::end(Schemes), [&](std::string_view scheme) {
               return Equal(address.substr(0, scheme.size()), scheme, Case::Ignore);
           });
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
    // Without the arguments: they may be secrets.
    LogInfo("device: " + std::string(type) + "." + std::string(method));
    // The game runs on it for hours, so it keeps only the latest.
    constexpr size_t MostCalls = 64;
    if (calls.size() >= MostCalls) calls.erase(calls.begin());
    calls.push_back({std::string(type), std::string(method), std::move(arguments)});
    const auto answer = answers.find(method);
    return answer == answers.end() ? DeviceAnswer() : answer->second;
}

void DeviceRecorder::Vibrate() {
    LogInfo("device: vibrates");
    ++vibrations;
}

void DeviceRecorder::OpenSafe(const std::string& address) {
    LogInfo("device: opens " + address.substr(0, address.find('?')));
    opened.push_back(address);
}

}  // namespace engine
