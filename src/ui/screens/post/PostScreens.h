#pragma once

// The mailbox and the leaderboards, with their popups.
void RegisterPostScreens();
