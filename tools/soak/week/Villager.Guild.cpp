/*
 * Handles the guildhall, the mill and the fort. Each visit starts from a screen where its entrance
 * can be pressed, and returns early when the way on is not there, leaving open panels to whoever
 * called it. Fights go through SendTeam and then SeeThrough, in that order.
 */
#include "Villager.h"

void Villager::MeetGuild() {
    Press("Dock/Guild");
    if (Screen() == "GuildsPanel") Press("Scroll/Apply").Note("guild");
    Press("BG_Left/Member");
    if (CanTap("ButtonRight")) Press("ButtonRight").Note("attendance");
    Shut();
    if (Sees("Info/Reward/Noti")) {
        Press("Info/Reward").Press("Receive").Note("attendance reward");
        Shut();
    }
    DonateToGuild();
}

void Villager::DonateToGuild() {
    constexpr int MostThings = 5;
    Press("BG_Left/Mission").Press("Current/Add");
    // The same path is tapped each time, up to five times, and sooner ends when nothing is left to
    // tap. Without a confirm button nothing is noted.
    for (int thing = 0; thing < MostThings && CanTap("Items/InventoryItem"); ++thing)
        Press("Items/InventoryItem");
    if (CanTap("PopupGuildDonate/Confirm")) Press("PopupGuildDonate/Confirm").Note("donation");
    Shut();
}

void Villager::FightMiller() {
    Press("Boss");
    if (!CanTap("Buttons/Go")) return;
    Press("Buttons/Go");
    // The button may lead elsewhere, so the screen is checked before ticket and waiting time.
    if (Screen() != "BossFightPanel" || !Owns("BossTicket", 1) || Sees("Box/Time")) return;
    Press("Background/Fight").SendTeam();
    SeeThrough("PopupBossResult");
    Note("boss");
}

void Villager::GoToWar() {
    Press("GuildWar").Wait(ReadingSeconds);
    // His guild's leader goes to war once a day. As an Elder he sees to the others himself.
    if (IsReady("Matching/Find")) {
        Press("Matching/Find").WaitFor("ScrollEnemy/Fight").Settle();
        Note("call to war");
    }
    // Stands outside the branch above, so he also fights when the search button was not ready for
    // him.
    if (!CanTap("ScrollEnemy/Fight")) return;
    Press("ScrollEnemy/Fight").Press("Panel/Fight");
    // A neighbour may have been quicker.
    if (CanTap("Close")) return;
    SendTeam();
    Note(SeeThrough("PopupGuildWarResult") ? "war won" : "war lost");
}
