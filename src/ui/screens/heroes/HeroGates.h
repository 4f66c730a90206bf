#pragma once

#include <memory>
#include <string_view>

class ZUnlockProgression;

// What the hero screens ask before they let the player go on.

// The row of a feature ("Skill") while the account's level is below it; none when it is open.
std::shared_ptr<const ZUnlockProgression> FindLock(std::string_view feature);
// Says when a feature opens, if it has not yet.
bool TellIfLocked(std::string_view feature);
bool IsInTutorial();
