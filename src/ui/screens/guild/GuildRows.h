#pragma once

#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildInfo.h"
#include "model/guild/ZHistory.h"
#include "ui/framework/UxView.h"

class CUxButtonUser;
class CUxSampleItem;
class ZItem;
class ZUserVCard;

// A row of the guild's history: a date, or something that happened on that day.
class CUxGuildHistory final : public UxRow {
public:
    bool IsTimeRow() const { return May("Time")->IsActive(); }
    void SetTime(int64_t time);
    // False for what cannot be told.
    bool SetEvent(const ZHistory& history);

private:
    static std::string _GetName(ZUserVCard& card);
};

// What the guild works on now, or next.
class CUxGuildMission final : public UxRow {
public:
    void SetInfo(std::shared_ptr<ZGuildTaskInfo> taskInfo) { mTaskInfo = std::move(taskInfo); }
    void Refresh(bool isCurMission);

private:
    std::shared_ptr<ZGuildTaskInfo> mTaskInfo;
};

// A wish or a reply of one level, with its price. A tap opens the popup that sends it.
class CUxGuildPackWishReply final : public UxRow {
public:
    void SetData(std::shared_ptr<ZGuildInfo::WishInfo> info, std::string targetID);
    void SetData(std::shared_ptr<ZGuildInfo::ReplyInfo> info);
    void Refresh();

private:
    void OnClickWish() const;
    void OnClickReply() const;

    std::shared_ptr<ZGuildInfo::WishInfo> mWishInfo;
    std::shared_ptr<ZGuildInfo::ReplyInfo> mReplyInfo;
    std::string mTargetID;
};

// A member, or somebody who has applied. Its screen says what the buttons are for.
class CUxGuildMember : public UxRow {
public:
    void SetData(std::shared_ptr<ZUserVCard> data);
    void SetMyUI(bool isMine) const;
    void SetCheckBox(bool isActive) const { Need("CheckBox").Show(isActive); }
    void SetCheck(bool isCheck) const { Need("CheckBox/Checked").Show(isCheck); }
    // Without a caption the button is hidden.
    void SetButtonLeftName(const char* key) const { SetButtonName("ButtonLeft", key); }
    void SetButtonRightName(const char* key) const { SetButtonName("ButtonRight", key); }
    void RefreshAll();
    // Whether the player is online.
    bool RefreshOnline() const;

    const std::shared_ptr<ZUserVCard>& VCardData() const { return mVCardData; }
    // None for somebody who is no member of the player's guild.
    std::shared_ptr<ZGuild::MemberInfo> GuildMemberData() const;
    engine::Bound<CUxButton> ButtonLeft() const;
    engine::Bound<CUxButton> ButtonRight() const;
    engine::Bound<CUxButton> ButtonBody() const;

private:
    void SetButtonName(std::string_view button, const char* key) const;

    std::shared_ptr<ZUserVCard> mVCardData;
};

// A member in a plainer row, without a check box or words on who is online. A tap on the portrait opens the
// player's profile.
class CUxGuildMember_old final : public UxRow {
public:
    void SetData(std::shared_ptr<ZUserVCard> data);
    void Refresh() const;
    void OnClickProfile();

private:
    std::shared_ptr<ZUserVCard> mVCardData;
    engine::Bound<CUxButtonUser> mAvatar;
};

// A guild that can be joined.
class CUxGuildItem final : public UxRow {
public:
    void SetInfo(std::shared_ptr<ZGuild> info) { mInfo = std::move(info); }
    void Refresh() const;
    const std::shared_ptr<ZGuild>& Info() const { return mInfo; }

private:
    std::shared_ptr<ZGuild> mInfo;
};

// A stack from which units are chosen, one a tap. It lies on an "InventoryItem".
class CUxGuildItemDonate final : public UxRow {
public:
    void SetData(std::shared_ptr<ZItem> data);
    // False when none is left.
    bool Select();

    const std::shared_ptr<ZItem>& Data() const { return mData; }
    int SelectedQuantity() const { return mSelectedQuantity; }
    int ExistedQuantity() const;

private:
    std::shared_ptr<ZItem> mData;
    int mSelectedQuantity = 0;
};

// What everybody may take once so many have attended.
class CUxGuildAttendanceReward final : public UxRow {
public:
    void SetData(const ZGuildInfo::AttendanceInfo::RewardInfo& rewardInfo, int checkpoint);
    void SetStatus(bool isLocked, bool isShowReceive, bool isReceived) const;

    const ZGuildInfo::AttendanceInfo::RewardInfo& Info() const { return mRewardInfo; }
    int Checkpoint() const { return mCheckpoint; }

private:
    ZGuildInfo::AttendanceInfo::RewardInfo mRewardInfo;
    int mCheckpoint = 0;
};
