#pragma once

#include <boost/json/fwd.hpp>

#include <string_view>

// All heroes of a real-time match are equally strong, whoever brings them.
namespace EvenField {

// The heroes of a choice ("h2,h3,h18") as a profile would hold them. A choice that is not one to three
// different heroes, whom players can have, becomes the usual three.
boost::json::array TeamOf(std::string_view choice);

}  // namespace EvenField
