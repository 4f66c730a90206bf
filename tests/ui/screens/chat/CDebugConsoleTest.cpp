/*
 * Sends debug commands to CDebugConsole as if typed into the chat, then checks what a Player sees
 * of them. The first half settles which texts count as commands, the second follows three commands
 * to their screens. Dialogs are closed along the way, so that the later checks for the main menu
 * can hold.
 */
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/World.h"
#include "match/replay/CReplayManager.h"
#include "support/Player.h"
#include "ui/screens/chat/CDebugConsole.h"

namespace {

TEST(ChatCommands, AreKnownByHowTheyBegin) {
    Player player{Profile()};
    std::filesystem::remove(CReplayManager::FilePath());  // of another test's battle
    // The mark has to be the first character and something has to follow it.
    const std::pair<const char*, bool> cases[] = {
        {"hello !test", false},       {" !test", false}, {"!", false},
        {"!TEST whatever", true},     {"!replay", true}, {"!replay a b", true},
        {"!tui_mun_cuop_u7 x", true},
    };
    for (const auto& [text, isCommand] : cases)
        EXPECT_EQ(CDebugConsole::HanldeDebugCmd(text), isCommand) << text;
    // The table's last row ran as a command: the text behind its last underscore is kept whole,
    // with the space.
    EXPECT_EQ(CUserCache::RobberyEnemyID, "u7 x");
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel");

    CDebugConsole::HanldeDebugCmd("!replay nowhere");
    player.WaitFor("Replay Key not Found").Tap("Close");
    // All rooms are taken.
    player.Server().GameWorld().findRoom = [](int64_t) { return false; };
    CDebugConsole::HanldeDebugCmd("!pvpmatch");
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel");
    CDebugConsole::HanldeDebugCmd("!TestMP");
    player.WaitFor("TestMPPanel/Connect")
        .Type("Port", "seven")
        .Tap("Connect")
        .WaitFor("Dialog1Button")
        .Tap("Close");
    player.Tap("HUDBack").WaitFor("MainMenuPanel");
}

}  // namespace
