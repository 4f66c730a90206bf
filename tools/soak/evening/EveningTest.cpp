#include "Newcomer.h"

#include "data/CUserCache.Account.h"
#include "engine/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "support/TestLog.h"

#include <fmt/format.h>
#include <malloc.h>

namespace {

constexpr int LastNode = 24;
constexpr std::array FirstHeroes = {"Dorrowin", "Pellowin", "Jorvel"};

int CountObjects(std::span<engine::SceneObject* const> objects) {
    int count = 0;
    for (const engine::SceneObject* object : objects) count += 1 + CountObjects(object->Children());
    return count;
}

// Of game and server together, without the log that the test keeps.
double HeapMegabytes() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd - TestLog::Text().size()) / (1 << 20);
}

TEST(Evening, ANewcomerBeatsTheSnuffer) {
    const int seed = atoi(getenv("SEED"));
    engine::SeedRandom(seed);
    Newcomer player;
    player.clock.Pass(22 * 3600);
    const double begin = player.clock.seconds;
    player.Arrive(FirstHeroes[seed % 3]);
    for (int round = 1; round <= LastNode + 8; ++round) { int node = round > LastNode ? 20 : round;
        ASSERT_TRUE(player.Conquer(node));
        const Newcomer::Tally tally = player.TakeTally();
        const ZUserProfile& me = *ZUserProfile::Instance();
        int power = 0;
        std::string deeds;
        for (const auto& member : me.GetListCharacter(CUserCache::GetCampaignTeamParty(0))) {
            power += member->Power();
            deeds += fmt::format("{}:{}/{}/{}/s{} ", member->_ID(), member->Level(), member->Grade(), member->Star(), member->GetSkillByIndex(0)->Level());
        }
        for (const auto& [deed, times] : tally.deeds) deeds += fmt::format(" {} {},", deed, times);
        fmt::print("{:4} {:5.0f} {:2} {:2} {:2} w{:2} f{}/{} L{:2} {:6} E{:4} {:6} {:4} {:6.2f} {:6} {}\n", node,
                   (player.clock.seconds - begin) / 60, tally.attempts, tally.repeats, tally.raids,
                   tally.minutesWaited, tally.fruitfulHomecomings, tally.homecomings, me.Level(), power, me.Energy().Quantity(), me.Gold(), me.Diamond(),
                   HeapMegabytes(), CountObjects(engine::Scene::Roots()), deeds);
        if (getenv("ROOTS")) { std::map<std::string,int> all; for (auto* root : engine::Scene::Roots()) { all[root->Name()] += 1; for (auto* child : root->Children()) all[root->Name()+"/"+child->Name()] += 1 + CountObjects(child->Children()); }
        for (auto& [n,c] : all) fmt::print("  ROOT {} {} {}\n", node, n, c); }
        std::fflush(stdout);
    }
}

}  // namespace
