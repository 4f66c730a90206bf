#pragma once

#include "engine/Singleton.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// Something of the device's own that calls hand on, such as the application's running activity.
struct DeviceObject {
    std::string name;
    bool operator==(const DeviceObject&) const = default;
};
using DeviceArgument = std::variant<int32_t, int64_t, std::string, DeviceObject>;
// Nothing, a text or a bool.
using DeviceAnswer = std::variant<std::monostate, std::string, bool>;

// What the device offers beside screen, sound and network. Components of its system are reached by static
// calls; what they tell later comes as messages to scene objects.
class Device {
public:
    virtual ~Device() = default;

    // Nothing when the device has no such class or method.
    virtual DeviceAnswer Call(std::string_view type, std::string_view method,
                              std::vector<DeviceArgument> arguments = {}) = 0;
    virtual DeviceObject Activity() = 0;
    virtual void Vibrate() = 0;
    virtual void SetNeverSleep(bool never) = 0;
    virtual std::string Model() = 0;
    // In MB.
    virtual int SystemMemory() = 0;
    // Shows a web page or a letter in the player's own program. False for any other address.
    bool Open(std::string_view address);

protected:
    virtual void OpenSafe(const std::string& address) = 0;
};

// The device of this game; a recorder until another is set. None sets the recorder again.
Device& GameDevice();
void SetGameDevice(Device* device);

// Stands in where there are no such components, on a desktop and in tests: it notes what it was asked.
class DeviceRecorder : public Device, public Singleton<DeviceRecorder> {
public:
    DeviceRecorder();

    DeviceAnswer Call(std::string_view type, std::string_view method,
                      std::vector<DeviceArgument> arguments = {}) override;
    DeviceObject Activity() override { return {"activity"}; }
    void Vibrate() override { ++vibrations; }
    void SetNeverSleep(bool never) override { neverSleeps = never; }
    std::string Model() override { return model; }
    int SystemMemory() override { return memory; }

    struct Asked {
        std::string type, method;
        std::vector<DeviceArgument> arguments;
    };
    std::vector<Asked> calls;
    std::vector<std::string> opened;
    int vibrations = 0;
    bool neverSleeps = false;
    // What it answers: texts and bools by method, its model, its memory.
    std::map<std::string, DeviceAnswer, std::less<>> answers;
    std::string model = "Desktop";
    int memory = 0;

protected:
    void OpenSafe(const std::string& address) override { opened.push_back(address); }
};

}  // namespace engine
