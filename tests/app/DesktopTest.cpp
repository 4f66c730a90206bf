/*
 * Checks that an address given to Desktop reaches the program that opens it as one unchanged
 * argument.
 */
#include "app/Desktop.h"
#include "engine/device/Files.h"

#include <fstream>
#include <thread>

// In place of the player's browser stands a program that writes down what it should show.
TEST(Desktop, OpensAddressesInTheBrowser) {
    const std::filesystem::path folder = engine::GameFolders().temporary / "browser";
    std::filesystem::create_directories(folder);
    const std::filesystem::path program = folder / "xdg-open", shown = folder / "shown";
    std::ofstream(program) << "#!/bin/sh\nprintf '%s' \"$1\" > '" << shown.string() << "'\n";
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    // Put first in PATH, the folder's xdg-open is found before the one of the system.
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);

    Desktop desktop;
    // A shell would expand or split this address at $(id), & and the quotes.
    EXPECT_TRUE(desktop.Open("https://example.org/a?b=$(id)&c='d'"));
    setenv("PATH", path.c_str(), 1);
    std::string address;
    // Open may return before the program has written, so the file is polled for about 5 seconds.
    for (int tries = 0; address.empty() && tries < 1000; ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        std::getline(std::ifstream(shown), address);
    }
    EXPECT_EQ(address, "https://example.org/a?b=$(id)&c='d'");
    std::filesystem::remove_all(folder);
}
