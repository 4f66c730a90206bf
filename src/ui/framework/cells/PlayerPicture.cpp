/*
 * Puts the sprites of an avatar and a frame on one holder; a null row clears its image, so no
 * earlier picture stays behind.
 */
#include "ui/framework/cells/PlayerPicture.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "model/account/AvatarRows.h"

void ShowPlayerPicture(engine::SceneObject* holder, const ZAvatarInfo* avatar, const ZFrameInfo* frame) {
    engine::Need<engine::Image>(holder, "Avatar")->SetSprite(avatar ? avatar->Avatar() : nullptr);
    engine::Need<engine::Image>(holder, "Border")->SetSprite(frame ? frame->Frame() : nullptr);
}
