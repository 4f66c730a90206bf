/*
 * Moves a player's mines between JSON and their fields, under the same keys both ways. A field
 * that is to survive a save and a load needs its line in both tables.
 */
#include "model/mine/ZMine.h"

#include "model/Reading.h"

#include <boost/json.hpp>

using Reading::UnlessNull;

std::optional<engine::ParseError> ZMine::LoadJSON(const engine::Json& data) {
    // Each key is read on its own, so that one bad value doesn't keep the others from being read;
    // Together then joins the errors into one.
    static const engine::JsonField<ZMine> Fields[] = {
        {"BeginGoldTime", UnlessNull<&ZMine::BeginGoldTime>},
        {"BeginExpTime", UnlessNull<&ZMine::BeginExpTime>},
        {"BeginGemTime", UnlessNull<&ZMine::BeginGemTime>},
        {"MineLevel", UnlessNull<&ZMine::MineLevel>},
        {"GoldLevel", UnlessNull<&ZMine::GoldLevel>},
        {"ExpLevel", UnlessNull<&ZMine::ExpLevel>},
        {"GemLevel", UnlessNull<&ZMine::GemLevel>},
        {"PassGoldTime", UnlessNull<&ZMine::PassGoldTime>},
        {"PassExpTime", UnlessNull<&ZMine::PassExpTime>},
        {"PassGemTime", UnlessNull<&ZMine::PassGemTime>},
        {"GemReward", UnlessNull<&ZMine::GemReward>},
    };
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}

engine::JsonObject ZMine::SaveJSON() const {
    engine::JsonArray gems;
    // Stores what each pointer leads to, so no entry may be null.
    for (const engine::SharedJson& gem : GemReward) gems.push_back(*gem);
    return {
        {"BeginGoldTime", BeginGoldTime},
        {"BeginExpTime", BeginExpTime},
        {"BeginGemTime", BeginGemTime},
        {"MineLevel", MineLevel},
        {"GoldLevel", GoldLevel},
        {"ExpLevel", ExpLevel},
        {"GemLevel", GemLevel},
        {"PassGoldTime", PassGoldTime},
        {"PassExpTime", PassExpTime},
        {"PassGemTime", PassGemTime},
        {"GemReward", gems},
    };
}
