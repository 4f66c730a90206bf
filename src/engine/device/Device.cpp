#include "engine/device/Device.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <unistd.h>

namespace engine {

namespace {

Device* deviceInUse = nullptr;

}  // namespace

Device& GameDevice() { return deviceInUse ? *deviceInUse : *DeviceRecorder::Instance(); }
void SetGameDevice(Device* device) { deviceInUse = device; }

bool Device::Open(std::string_view address) {
    const bool readable = std::all_of(address.begin(), address.end(),
                                      [](char c) { return static_cast<unsigned char>(c) > ' '; });
    for (const std::string_view scheme : {"http://", "https://", "mailto:"}) {
        if (!readable || !Equal(address.substr(0, scheme.size()), scheme, Case::Ignore)) continue;
        OpenSafe(std::string(address));
        return true;
    }
    LogWarning("this is no address to open: " + std::string(address.substr(0, address.find_first_of("?\n"))));
    return false;
}

DeviceRecorder::DeviceRecorder()
    : memory(static_cast<int>((sysconf(_SC_PHYS_PAGES) >> 10) * (sysconf(_SC_PAGESIZE) >> 10))) {}

DeviceAnswer DeviceRecorder::Call(std::string_view type, std::string_view method,
                                  std::vector<DeviceArgument> arguments) {
    // Without the arguments: they may be secrets.
    LogInfo("device: " + std::string(type) + "." + std::string(method));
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
