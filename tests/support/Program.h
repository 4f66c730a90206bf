#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

// One of the programs that are built beside the tests, as ./play starts it. It is killed with this object.
class Program {
public:
    // `stream` is what the test reads: STDOUT_FILENO or STDERR_FILENO.
    Program(const std::string& name, std::vector<std::string> arguments, int stream);
    Program(const Program&) = delete;
    ~Program();

    // Waits for its next line.
    std::string ReadLine();
    // Sends it a signal and waits for its end; returns what waitpid tells.
    int End(int signal);

private:
    pid_t mProcess = 0;
    int mOutput = -1;
};
