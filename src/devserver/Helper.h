#pragma once

#include <sys/types.h>

#include <memory>
#include <string>
#include <vector>

namespace devserver {

// A program that is built beside the server and works for it. It ends with this object, and with the server
// in any case when it watches its parent.
class Helper {
public:
    // None, with a line in the log, when there is no such program.
    static std::unique_ptr<Helper> Start(const std::string& name, std::vector<std::string> arguments);
    Helper(const Helper&) = delete;
    ~Helper();

    bool IsRunning();

private:
    explicit Helper(pid_t process) : mProcess(process) {}

    pid_t mProcess;  // 0 once it has ended
};

}  // namespace devserver
