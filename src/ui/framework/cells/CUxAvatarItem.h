#pragma once

#include "engine/scene/Bound.h"

class CUxButton;
class ZAvatarInfo;
class ZFrameInfo;

// A picture or frame that the player may choose, on the template "AvatarItem".
class CUxAvatarItem : public engine::Component {
public:
    void SetData(std::shared_ptr<const ZAvatarInfo> avatar);
    // Neither selected nor locked.
    void SetData(std::shared_ptr<const ZAvatarInfo> avatar, std::shared_ptr<const ZFrameInfo> frame);
    void SetSelect(bool isSelected) { mSelection.Show(isSelected); }
    void SetLock(bool isLocked) { mLock.Show(isLocked); }
    bool IsLocked() const;

    const std::shared_ptr<const ZAvatarInfo>& AvatarInfo() const { return mAvatarInfo; }
    const std::shared_ptr<const ZFrameInfo>& FrameInfo() const { return mFrameInfo; }

    engine::Bound<CUxButton> BG;  // its button

protected:
    void Created() override;

private:
    std::shared_ptr<const ZAvatarInfo> mAvatarInfo;
    std::shared_ptr<const ZFrameInfo> mFrameInfo;
    engine::Bound<> mSelection, mLock;
};
