#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

namespace VORN {

// Of a tour: not begun, between two rounds, fighting one, over, paying out. A match is decided in END.
enum class ETournamentState : uint8_t { INIT, PREPARE, BATTLE, END, REWARD };
BOOST_DESCRIBE_ENUM(ETournamentState, INIT, PREPARE, BATTLE, END, REWARD)

}  // namespace VORN
