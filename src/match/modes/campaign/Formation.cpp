#include "match/modes/campaign/Formation.h"

#include "battle/entities/character/CCharacter.h"
#include "core/ZMathHelper.h"

using engine::Vector2;
using engine::Vector3;

namespace {

// Places are x and z in spacings, from the far side of the field to the near one.
constexpr Vector2 Tip{0.1f, 0};
constexpr Vector2 FarFront{-0.12f, 0.8f}, FarBack{-0.8f, 0.6f};
constexpr Vector2 NearFront{-0.12f, -0.8f}, NearBack{-0.8f, -0.6f};
// A team without a middle one is given time for at least this way.
constexpr float ShortestWay = 25;

std::vector<Vector2> PlacesFor(size_t count) {
    switch (count) {
        case 1: return {{0, 0}};
        case 2: return {{0, 0.6f}, {0, -0.6f}};
        case 3: return {{-0.8f, 0.65f}, {0, 0}, {-0.65f, -0.6f}};
        case 4: return {FarFront, FarBack, NearBack, NearFront};
        case 5: return {FarFront, FarBack, Tip, NearBack, NearFront};
        default: return {};
    }
}

}  // namespace

float SendIntoFormation(std::vector<CCharacter*> team, Vector3 point, float spacing) {
    const auto onField = [&](Vector2 place) {
        return Vector3{point.x + place.x * spacing, 0, point.z + place.y * spacing};
    };
    const auto wayOf = [&](size_t member, Vector2 place) {
        return ZCore::ZMathHelper::Distance(team[member]->GetPosition(), onField(place));
    };
    const size_t count = team.size();
    float longest = count % 2 == 0 ? ShortestWay : 0;
    const auto send = [&](size_t member, Vector2 place) {
        longest = std::max(longest, wayOf(member, place));
        team[member]->SetTargetPoint(onField(place));
    };

    std::ranges::stable_sort(team, std::greater(), [](CCharacter* one) { return one->GetPosition().z; });
    const std::vector<Vector2> places = PlacesFor(count);
    if (places.size() >= 4) {
        // On each wing the nearer of the two goes to the front.
        if (wayOf(1, FarFront) < wayOf(0, FarFront)) std::swap(team[0], team[1]);
        if (wayOf(count - 2, NearFront) < wayOf(count - 1, NearFront))
            std::swap(team[count - 2], team[count - 1]);
    }
    for (size_t member = 0; member < places.size(); ++member) send(member, places[member]);
    if (places.empty() && count % 2 == 1) send(count / 2, Tip);
    return longest;
}
