#pragma once

#include "engine/Object.h"

#include <boost/json/fwd.hpp>

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

// What battles have dropped, counted by its kind, and the cells that show it.
class Loot {
public:
    void Add(std::string_view id, int count = 1);
    // The items and heroes of a reward as the server writes it.
    void SummaryReward(const boost::json::value& reward);
    // One of its currencies, if it has any of it.
    void AddCurrency(const boost::json::value& reward, std::string_view name);

    // Fills a grid with cells from the pool: one for each kind in the order of adding, then one for each of
    // the player's new gems, which are new no longer. The item that the player is looking for stands out, if
    // it is named; then he looks for it no longer.
    void Show(engine::SceneObject* grid, std::string_view sought = "");
    // Gives the cells back.
    void Clear();

private:
    void AddRewardItem(const std::string& id, int count, bool isSought);
    engine::SceneObject* TakeCell(engine::Sprite* picture, int count);
    void AddRewardGem(const std::string& gemID);
    engine::SceneObject* TakeCell(std::string_view name);

    std::vector<std::pair<std::string, int>> mCounts, mCurrencies;
    engine::Ref<engine::SceneObject> mGrid;
    std::vector<engine::Ref<engine::SceneObject>> mCells;
};
