#pragma once

namespace engine {
class SceneObject;
}
class ZAvatarInfo;
class ZFrameInfo;

// Shows a player's or a guild's picture in its frame, on the children "Avatar" and "Border". Either may be
// none.
void ShowPlayerPicture(engine::SceneObject* holder, const ZAvatarInfo* avatar, const ZFrameInfo* frame);
