/*
 * Starts a program that lies in the server's own folder and ties its process to a Helper object.
 * Start hands the process number to the object, IsRunning collects the process once it has ended,
 * and the destructor kills whatever still runs.
 */
#include "devserver/Helper.h"

#include "engine/Log.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

namespace devserver {

std::unique_ptr<Helper> Helper::Start(const std::string& name, std::vector<std::string> arguments) {
    const std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name);
    arguments.insert(arguments.begin(), path);
    std::vector<char*> words;
    // These pointers lead into the strings of `arguments`, which must not change until the spawn
    // is done. The null ends the list, as posix_spawn demands.
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    // Else a connection that the server closes would stay open, and its player would wait for an answer.
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    // The server blocks the signals that end it; its helpers must hear them.
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t none;
    sigemptyset(&none);
    posix_spawnattr_setsigmask(&attributes, &none);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);

    pid_t process = 0;
    const int failure = posix_spawn(&process, path.c_str(), &actions, &attributes, words.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    if (failure == 0) return std::unique_ptr<Helper>(new Helper(process));
    engine::LogError("the server cannot start " + path);
    return nullptr;
}

// IsRunning goes first because it clears a process that has ended; its number may by now belong to
// another. The wait after the kill leaves no zombie.
Helper::~Helper() {
    if (!IsRunning()) return;
    kill(mProcess, SIGKILL);
    waitpid(mProcess, nullptr, 0);
}

bool Helper::IsRunning() {
    // With WNOHANG, waitpid gives 0 while the process runs. Its number or -1 both count as ended,
    // and 0 is kept from then on, so nobody waits for it twice.
    if (mProcess != 0 && waitpid(mProcess, nullptr, WNOHANG) != 0) mProcess = 0;
    return mProcess != 0;
}

}  // namespace devserver
