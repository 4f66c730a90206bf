#pragma once

#include "ui/framework/cells/CUxButtonUser.h"

namespace engine {
class SceneObject;
}
class ZCastleOwner;

// A lord's portrait. A tap on it challenges him to a bout, unless he is the player himself.
void ShowPortrait(engine::SceneObject* holder, CUxButtonUser::Record lord, std::string_view accountID);
// Shows one of the lord's three teams in a row of portraits, and its power on a label. False, and only their
// number shows, while the player cannot see them yet.
bool ShowDefenders(const ZCastleOwner& castle, int team, engine::SceneObject* row,
                   engine::SceneObject* power);
