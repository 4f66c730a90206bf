#include "devserver/NewPlayer.h"

#include "engine/Clock.h"
#include "engine/Text.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

// The tutorial is over from here on.
constexpr int TutorialDone = 410000;

// Empty item slots are -1; of the skills only the first is learnt.
Json NewHero(std::string_view id) {
    return {{"_ID", id},
            {"Level", 1},
            {"Exp", 0},
            {"Quality", 1},
            {"Star", 1},
            {"Grade", 1},
            {"ItemStars", {-1, -1, -1, -1, -1, -1}},
            {"Skills", {1, 0, 0, 0, 0}},
            {"CheerBonus", {nullptr, nullptr, nullptr, nullptr}}};
}

}  // namespace

std::string AccountId(int64_t player) { return "u" + engine::ToText(player); }

Json NewProfile(int64_t player) {
    const int64_t now = engine::ToUnixMilliseconds(engine::UtcNow());
    // Names begin with their server; players see what follows the colon.
    return {{"Name", "s1:Player " + engine::ToText(player)},
            {"_id", AccountId(player)},
            {"Level", 1},
            {"Exp", 0},
            {"Gold", 5000},
            {"Diamond", 100},
            {"Tutorial", TutorialDone},
            {"Energy", {{"Quantity", 60}, {"BeginTime", now}}},
            {"SkillPoint", {{"Quantity", 10}, {"BeginTime", now}}},
            {"VIP", {{"_VIP", 1}, {"Exp", 0}}},
            {"Campaign",
             {{"HighestChapter", 1},
              {"HighestNodeID", 20001},
              {"ListNode", {{"20001", 0}}},
              {"Status", Json(boost::json::object_kind)}}},
            {"ListHero", {NewHero("h1"), NewHero("h2"), NewHero("h3")}}};
}
