#pragma once

// Forgets all that a battle leaves behind, so that the next one runs as if it were the first. Whatever keeps
// something for the length of a battle has its line here.
void ResetBattle();
