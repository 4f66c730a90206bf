#pragma once

// Makes the lottery and its reveal known by their names.
void RegisterLotteryScreens();
