#pragma once

#include <string>

// The road of the campaign, as the game ships it now. Its battles have successive numbers.
namespace Road {

constexpr int FirstNodeID = 20001;

int LastNodeID();
// The number of its chapter, and where it lies on the map: "Chap_1/Node_0".
int ChapterOf(int nodeID);
std::string PlaceOf(int nodeID);

}  // namespace Road
