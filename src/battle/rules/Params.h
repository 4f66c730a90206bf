#pragma once

#include <map>
#include <memory>
#include <string>

// What content tells an action of a skill, or a buff: texts by key.
using Params = std::map<std::string, std::string>;
// All buffs that one area gives have the same.
using SharedParams = std::shared_ptr<const Params>;
