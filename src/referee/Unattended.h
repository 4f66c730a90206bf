#pragma once

#include "data/SettingTypes.h"

#include <boost/json/fwd.hpp>

#include <string>
#include <vector>

struct MatchRecord;

// A battle that nobody plays, for the referee, the balance table and the benchmarks.
namespace Unattended {

constexpr float StepSeconds = 0.025f;
// For the profile's "Tutorial": no lesson stops the fight.
constexpr int TutorialOver = 410000;

// Who fights, and in which mode.
struct Bout {
    VORN::EGameMode mode;
    int seed;
    // Profiles. In the campaign and against the guild's boss there is no defender.
    const boost::json::value& attacker;
    const boost::json::value* defender = nullptr;
    std::vector<std::string> party = {};  // of the attacker, in modes that do not ask his profile
    int nodeID = 0;                       // of a castle, a boss or the campaign
};

// Up to the first step of the fight, with automatic skills, without numbers and health bars. False when that
// never comes.
bool Begin(const Bout& bout);
// The same with a record that the game holds already.
bool Begin(const MatchRecord& record);
bool IsDecided();

}  // namespace Unattended
