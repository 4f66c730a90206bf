/*
 * Starts a program with one of its output streams tied to a pipe, which ReadLine reads letter by
 * letter.
 */
#include "support/Program.h"

#include "engine/device/Files.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <stdexcept>

Program::Program(const std::string& name, std::vector<std::string> arguments, int stream) {
    // It must not write among what the player keeps.
    setenv("XDG_DATA_HOME", engine::GameFolders().persistent.c_str(), 1);
    // Beside the running test program, whatever the working directory is.
    const std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name);
    arguments.insert(arguments.begin(), path);
    std::vector<char*> words;
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);
    int ends[2];
    // The child inherits neither end; only the copy made by dup2 stays open in it.
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe for " + path);
    mOutput = ends[0];
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], stream);
    const int failure = posix_spawn(&mProcess, path.c_str(), &actions, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // While this end stayed open here, ReadLine would never see the end of the output.
    close(ends[1]);
    if (failure != 0) throw std::runtime_error("cannot start " + path);
}

Program::~Program() {
    // End sets the process to 0. A second kill would then reach the test's own process group.
    if (mProcess != 0) End(SIGKILL);
    close(mOutput);
}

std::string Program::ReadLine() {
    std::string line;
    // The end of the output also ends a line, so it looks like an empty one.
    for (char letter; read(mOutput, &letter, 1) == 1 && letter != '\n';) line += letter;
    return line;
}

int Program::End(int signal) {
    int status = 0;
    kill(mProcess, signal);
    waitpid(mProcess, &status, 0);
    mProcess = 0;
    return status;
}
