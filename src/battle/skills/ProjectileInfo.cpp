/*
 * Works out how long a projectile's trajectory lasts, either as a fixed time or scaled by the
 * distance between two points.
 */
#include "battle/skills/ProjectileInfo.h"

float ProjectileInfo::GetDuration(engine::Vector3 from, engine::Vector3 to) const {
    const auto flex = extra.find("DurationFlex");
    if (flex == extra.end()) return trajectoryDuration;

    const std::vector<std::string_view> parts = engine::Split(flex->second, '_');
    std::array<float, 4> figures{};
    for (size_t i = 0; i < figures.size(); ++i) {
        const auto figure = i < parts.size() ? engine::ParseNumber<float>(parts[i]) : std::nullopt;
        // One missing or unreadable figure of the four discards them all. Parts after the fourth
        // are not looked at.
        if (!figure) return trajectoryDuration;
        figures[i] = *figure;
    }
    const auto [farDuration, farDistance, nearDuration, nearDistance] = figures;
    const float distance = engine::Distance(from, to);
    if (distance >= farDistance) return farDuration;
    if (distance <= nearDistance) return nearDuration;
    // With "2_10_0.5_2", 6 units give 0.5 + 1.5 * 4 / 8 = 1.25 s. The divisor is above zero here:
    // were farDistance not above nearDistance, one of the two returns before would have taken
    // every distance.
    return nearDuration +
           (farDuration - nearDuration) * (distance - nearDistance) / (farDistance - nearDistance);
}
