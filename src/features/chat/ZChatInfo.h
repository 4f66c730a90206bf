#pragma once

#include "engine/Json.h"

class ZAccountAvatarInfo;
class ZAccountFrameInfo;

// One line of the chat, as it was received. It is read when it is first drawn. Its texts are what others
// wrote: labels show them through engine::Plain.
class ZChatInfo {
public:
    enum class ERoom { Unidentify, Global, Guild, Private };
    enum class EType { Connected, Disconnected, Chat, SummonRareChar, GWMatchBegin, GWMatchEnd };

    // The room that a message names, which becomes this line's; the global one for none.
    ERoom GetRoom(const engine::Json* data);
    // In place of all that it held. `data` may be none.
    void SetData(engine::SharedJson data, ERoom room, EType type);
    // Fills what follows, once. A line without a message takes the present time.
    void ParseJSON();
    bool IsValid() const { return mIsValid; }

    ERoom Room() const { return mRoom; }
    EType Type() const { return mType; }
    // Only of a private line.
    const std::string& RoomID() const { return mRoomID; }
    const std::string& FromID() const { return mFromID; }
    const std::string& Name() const { return mMyName; }
    const std::string& TargetName() const { return mTargetName; }
    const std::string& StringContent() const { return mStrValue; }
    int IntContent() const { return mIntValue; }
    // Server milliseconds.
    int64_t Time() const { return mTime; }
    int VIP() const { return mVIP; }
    int Level() const { return mLevel; }
    // None when the message names none.
    const std::shared_ptr<ZAccountAvatarInfo>& AvatarInfo() const { return mAvatarInfo; }
    const std::shared_ptr<ZAccountFrameInfo>& FrameInfo() const { return mFrameInfo; }

private:
    void ReadContent(const engine::Json& content);

    ERoom mRoom = ERoom::Global;
    EType mType = EType::Chat;
    std::string mRoomID;
    std::string mFromID;
    std::string mMyName;
    std::string mTargetName;
    std::string mStrValue;
    std::shared_ptr<ZAccountAvatarInfo> mAvatarInfo;
    std::shared_ptr<ZAccountFrameInfo> mFrameInfo;
    int mVIP = 0;
    int mIntValue = 0;
    int mLevel = 0;
    int64_t mTime = 0;
    engine::SharedJson mJSONData;
    bool mIsParse = false;
    bool mIsValid = true;
};
