#pragma once

#include "model/guild/ZGuildInfo.h"
#include "ui/framework/CUxBase.h"

class CUxScrollView;

// The packs with which members wish each other well, or answer a wish.
class CGuildPackWishReplyPopup final : public CUxBase {
public:
    // "wish", with the member it is for, or "reply". Before it is entered.
    void SetInfo(std::string type, std::string targetID = "");

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Close(); }
    void _LoadPacks();

    engine::Bound<CUxScrollView> mBoard;
    std::string mType, mTargetID;
};

// Sends a wish, and tells what it gives to whom.
class CGuildWishPopup final : public CUxBase {
public:
    void SetInfo(std::shared_ptr<ZGuildInfo::WishInfo> info, std::string targetID);

private:
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnEnter() override;
    void OnBack() override { Close(); }
    void OnClickWish();

    std::shared_ptr<ZGuildInfo::WishInfo> mInfo;
    std::string mTargetID;
};

// Answers the wish that the player was sent.
class CGuildReplyPopup final : public CUxBase {
public:
    void SetInfo(std::shared_ptr<ZGuildInfo::ReplyInfo> info) { mReplyInfo = std::move(info); }

private:
    void OnInit() override { CloseWith({"Dim", "Panel/Exit"}); }
    void OnEnter() override;
    void OnBack() override { Close(); }
    void OnClickReply();

    std::shared_ptr<ZGuildInfo::ReplyInfo> mReplyInfo;
};
