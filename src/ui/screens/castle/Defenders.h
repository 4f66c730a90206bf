#pragma once

namespace engine {
class SceneObject;
}
class ZCastleOwner;

// Shows one of the lord's three teams in a row of portraits, and its power on a label. False, and only their
// number shows, while the player cannot see them yet.
bool ShowDefenders(const ZCastleOwner& castle, int team, engine::SceneObject* row,
                   engine::SceneObject* power);
