#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class CUxAvatarItem;
class CUxScrollView;
class ZAvatarInfo;
class ZFrameInfo;

// Lets the player choose a picture or a frame, for the account or for the guild.
class CChangeAvatarPopup : public CUxBase {
public:
    enum class EElementType { Avatar, Frame };
    enum class EDataType { Account, Guild };

    // Before it is entered.
    void SetType(EElementType elementType, EDataType dataType);

    // The guild has another picture.
    engine::Event<> OnGuildAvatarChange;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void OnBack() override { Close(); }

private:
    // A picture in a frame. Of the two, one is on offer and the other is the one in use.
    struct Look {
        std::shared_ptr<const ZAvatarInfo> avatar;
        std::shared_ptr<const ZFrameInfo> frame;
    };

    bool IsForFrames() const { return mElementType == EElementType::Frame; }
    bool IsForGuild() const { return mDataType == EDataType::Guild; }
    Look InUse() const;
    std::vector<Look> Offers() const;
    // Of the half that is on offer.
    int IndexOf(const Look& look) const;
    bool IsInUse(const CUxAvatarItem& cell) const;

    void ShowCell(CUxAvatarItem& cell, const Look& look);
    void OnClickChoose(CUxAvatarItem& cell);
    std::optional<std::string> ValidityOf(const CUxAvatarItem& cell) const;
    // Locks a cell that may not be chosen, or else tells how long it lasts.
    void _Refresh(CUxAvatarItem& cell);
    void _Choose(CUxAvatarItem& cell);
    void EnableSave(bool enable);
    void OnClickSave();

    engine::Bound<CUxScrollView> mBoard;
    engine::Bound<CUxButton> mSave;
    engine::Bound<CUxAvatarItem> mCurrentAvatar;
    EElementType mElementType = EElementType::Avatar;
    EDataType mDataType = EDataType::Account;
    int mCountToRefresh = 0;  // frames
};
