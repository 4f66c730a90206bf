/*
 * Gathers the actions of all groups into one map by name and runs batches from it. RunBatch looks
 * each wish up with FindAction and runs it inside the world's Try, one after the other. The lookup
 * lies inside as well, so an unknown name is treated like an action that refuses.
 */
#include "devserver/actions/Actions.h"

#include "engine/Log.h"

namespace devserver {

namespace {

constexpr size_t LongestBatch = 1000;

// clang-format off
constexpr std::span<const Action> (*Groups[])() = {
    AccountActions,
    ArenaActions,
    AssaultActions,
    BoardActions,
    BossActions,
    EventActions,
    GemActions,
    ItemActions,
    GuildActions,
    CampaignActions,
    CastleActions,
    HeroActions,
    IdentityActions,
    LotteryActions,
    MailActions,
    MineActions,
    PurchaseActions,
    RobberyActions,
    ShopActions,
    TaskActions,
    TournamentActions,
    TrainingActions,
    WarActions,
};
// clang-format on

const Action& FindAction(std::string_view name) {
    // ActionArenaStart is looked up as ArenaStart; a name without the prefix counts as unknown.
    constexpr std::string_view Prefix = "Action";
    const auto found =
        name.starts_with(Prefix) ? AllActions().find(name.substr(Prefix.size())) : AllActions().end();
    if (found != AllActions().end()) return found->second;
    engine::LogWarning("the game asks for an action that this server does not know: " +
                       std::string(engine::Cut16(name, 80)));
    throw Refusal{400, "This server cannot do that yet."};
}

}  // namespace

const std::map<std::string_view, Action>& AllActions() {
    // Built once, at the first call. The keys are views of the actions' own names, so those texts
    // must live as long as the map.
    static const std::map<std::string_view, Action> all = [] {
        std::map<std::string_view, Action> byName;
        for (const auto group : Groups) {
            for (const Action& action : group()) {
                // emplace keeps the first of two equal names; the second is logged and cannot be
                // reached.
                if (!byName.emplace(action.name, action).second)
                    engine::LogError("two actions are named " + std::string(action.name));
            }
        }
        return byName;
    }();
    return all;
}

void RunBatch(Player& player, Data batch) {
    const std::vector<Data> wishes = batch.Items();
    // Checked before the loop, so a batch of 1001 is refused with nothing run.
    Require(wishes.size() <= LongestBatch, "These are too many actions at once.");
    for (const Data wish : wishes)
        player.world.Try([&] { FindAction(wish["name"].Text()).run(player, wish["args"]); });
}

}  // namespace devserver
