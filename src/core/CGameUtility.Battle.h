#pragma once

#include "core/Value.h"

#include <map>
#include <memory>
#include <string>

// What all parts of a battle share.
namespace CGameUtility {

// While the cut scene of a combination plays, clock, input and controllers stand still.
inline bool isUpdateActionPhase = true;

// The info library: skill steps, buffs and target selectors leave targets and positions here for each other.
// It keeps the very dictionary that it is given; none is ignored.
using InfoDictionary = std::map<std::string, Value>;
void SaveInfoToLibrary(std::shared_ptr<InfoDictionary> info, const std::string& key);
std::shared_ptr<InfoDictionary> GetInfoFromLibrary(const std::string& key);
bool RemoveInfoFromLibrary(const std::string& key);
// For the end of a battle: what it left behind would change the next one.
void ClearLibrary();

}  // namespace CGameUtility
