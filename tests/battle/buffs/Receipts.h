#pragma once

#include <string>

// Replaces all skills by three that only leave a receipt on their target: 7 and its sub-skills 70 and 71.
// Left to themselves they choose the nearest enemy.
void DefineReceiptSkills();

// The casts that have arrived since the last call, sorted, by the numbers of the fighters, which
// count from 1: "1:70>3 1:71>3" when the first has cast both on the third. A cast takes up to CastSteps to
// arrive.
std::string TakeReceipts();
constexpr int CastSteps = 8;
