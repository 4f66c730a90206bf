#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

class ZCharacter;
class ZUserProfile;

// The sum of their powers, each brought up to date first unless that is not wanted.
int TeamPower(std::span<const std::shared_ptr<ZCharacter>> team, bool isRecalculate = true);
// The same for characters of a profile; those that it does not own add nothing.
int TeamPower(const ZUserProfile* owner, std::span<const std::string> ids);
// Of a tower's guard: its stats at that level and star, by the weights of "PowerInfo". 0 for an unknown one.
int GuardPower(std::string_view characterID, int level, int star);
