#pragma once

// The list of guilds, the guildhall and their popups and rows.
void RegisterGuildScreens();
