#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
}
struct CMineData;
class ZGem;

// What the mines give, as cells on a screen.
namespace Ore {

// Each item that a step of this mine gives.
std::vector<std::string> GivenBy(const CMineData& row);
// The gems that the player has just been given.
std::vector<std::shared_ptr<ZGem>> NewGems();

void Show(engine::SceneObject* holder, std::span<const std::string> items);
// The first of them are these gems, and have a frame by their rarity.
void Show(engine::SceneObject* holder, std::span<const std::string> items,
          std::span<const std::shared_ptr<ZGem>> gems);

}  // namespace Ore
