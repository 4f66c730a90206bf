/*
 * Shows an avatar and its frame in one cell, with marks for selected and locked. Created finds the
 * marks and the button that the other methods use, so it must have run before them.
 */
#include "ui/framework/cells/CUxAvatarItem.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "model/account/AvatarRows.h"
#include "ui/framework/buttons/CUxButton.h"

using engine::Need;

void CUxAvatarItem::Created() {
    mSelection = Need(Owner(), "Selected");
    mLock = Need(Owner(), "Locked");
    BG = Need<CUxButton>(Owner(), "");
}

void CUxAvatarItem::SetData(std::shared_ptr<const ZAvatarInfo> avatar) {
    mAvatarInfo = std::move(avatar);
    Need<engine::Image>(Owner(), "Avatar")->SetSprite(mAvatarInfo ? mAvatarInfo->Avatar() : nullptr);
}

void CUxAvatarItem::SetData(std::shared_ptr<const ZAvatarInfo> avatar,
                            std::shared_ptr<const ZFrameInfo> frame) {
    // The shorter SetData changes the avatar alone; frame, selection and lock are left to this
    // one.
    SetData(std::move(avatar));
    mFrameInfo = std::move(frame);
    Need<engine::Image>(Owner(), "Border")->SetSprite(mFrameInfo ? mFrameInfo->Frame() : nullptr);
    SetSelect(false);
    SetLock(false);
}

// The mark itself holds the state, so there is no flag that could differ from it.
bool CUxAvatarItem::IsLocked() const { return mLock->IsActive(); }
