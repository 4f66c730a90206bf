#pragma once

#include <boost/json/fwd.hpp>

#include <optional>
#include <string>
#include <vector>

// What the server tells of a battle between two players that it has begun. The documents belong to its
// answer; none stands for the player's own profile.
struct StartedMatch {
    // None when a part of it is missing or makes no sense.
    static std::optional<StartedMatch> Read(const boost::json::value& match);

    std::string id;
    int seed = 0;
    std::vector<std::string> team;  // the attackers, where the mode names them
    const boost::json::value* me = nullptr;
    const boost::json::value* target = nullptr;
};
