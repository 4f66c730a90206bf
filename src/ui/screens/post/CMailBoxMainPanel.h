#pragma once

#include "session/ZServerConfig.h"
#include "ui/screens/post/CMailBoxLeftPanel.h"
#include "ui/screens/post/Letters.h"

class CUxScrollView;

// The letters of one board, the newest first. All boards are loaded at once: when the mailbox is entered,
// after a claim and when the player asks for it.
class CMailBoxMainPanel final : public UxPart {
public:
    using EBoardType = CMailBoxLeftPanel::EBoardType;

    // A letter to this player, or one of the community with a page to visit.
    struct EmailItem {
        std::shared_ptr<const Letters::Letter> Msg;
        std::shared_ptr<const ZServerConfig::CommunityEmail> MsgCommunityEmail;
        EBoardType mailType = EBoardType::Reward;
        int64_t mDate = 0;
        bool isTournamentParticipantEmail = false;
    };

    CMailBoxMainPanel(engine::SceneObject* root, CMailBoxLeftPanel& leftPanel);
    // The next board is loaded anew.
    void OnEnter();
    // The board that is shown already is loaded anew, with all others.
    void _OnMailLoad(EBoardType board);

private:
    void _OnMailLoadComplete(const Answer* response);
    void RefreshMailList();
    void OnShowDetail(const EmailItem& item);
    void OnClickClaimAll();
    void _OnMailClaimAllComplete(bool success);
    void Reload();
    bool HasMailOn(EBoardType board) const;

    CMailBoxLeftPanel& mLeftPanel;
    engine::Bound<CUxScrollView> mScrollView;
    std::vector<EmailItem> mListEmail;
    EBoardType mBoard = EBoardType::Reward;
    bool mIsRequesting = false;  // or has loaded
};

// A row of the list, which counts down to when the letter is gone.
class CUxMailItem final : public UxRow {
public:
    void Show(const CMailBoxMainPanel::EmailItem& item);

protected:
    void FrameStep(float seconds) override;

private:
    void ShowCommunityEmail(const ZServerConfig::CommunityEmail& letter) const;
    void ShowLetter(const Letters::Letter& letter) const;
    void UpdateExpired();

    int64_t mExpiredTime = 0;  // by the device's clock; 0 for never
};
