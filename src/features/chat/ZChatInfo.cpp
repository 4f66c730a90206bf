/*
 * Holds a chat message and reads it in two steps. SetData stores the message with its room and
 * type, and ParseJSON later takes the fields out of it, with ReadContent for those below "c".
 * Until then the getters return defaults, apart from room and type.
 */
#include "features/chat/ZChatInfo.h"

#include "core/CGameUtility.Text.h"
#include "core/ZTextHelper.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Find;
using engine::Get;
using engine::Json;
using ZCore::ZTextHelper::Contains;

namespace {

// What somebody wrote below a key, without backslashes.
std::string ShownText(const Json& content, std::string_view key) {
    std::string text = Get<std::string>(content, key);
    std::erase(text, '\\');
    return text;
}

}  // namespace

ZChatInfo::ERoom ZChatInfo::GetRoom(const Json* data) {
    const std::string room = data ? Get<std::string>(*data, "r") : "";
    mRoom = ERoom::Global;
    // "guild_" is tested first and wins if a name has both parts. "private_7" gives Private, and a
    // name with neither part gives Global.
    if (Contains(room, "guild_")) {
        mRoom = ERoom::Guild;
    } else if (Contains(room, "private_")) {
        mRoom = ERoom::Private;
    }
    return mRoom;
}

// The reset to defaults also clears mIsParse, without which a line used again would keep its
// fields empty.
void ZChatInfo::SetData(engine::SharedJson data, ERoom room, EType type) {
    *this = {};
    mJSONData = std::move(data);
    mRoom = room;
    mType = type;
    mIsValid = false;
}

void ZChatInfo::ParseJSON() {
    mIsValid = true;
    if (!mJSONData) {
        mTime = ZTimeManager::GetServerTimeNow();
        return;
    }
    // Marks the message as read before reading it. A line without a message does not get this far,
    // so each parse gives it a new time.
    if (std::exchange(mIsParse, true)) return;
    if (mRoom == ERoom::Private) mRoomID = Get<std::string>(*mJSONData, "r");
    if (const Json* content = Find(*mJSONData, "c")) ReadContent(*content);
    mFromID = Get<std::string>(*mJSONData, "f");
    mTime = Get<int64_t>(*mJSONData, "t");
}

void ZChatInfo::ReadContent(const Json& content) {
    // "mname" wins wherever it is present, even if empty; "n" serves only when it is absent.
    mMyName = CGameUtility::ConvertName(ShownText(content, Find(content, "mname") ? "mname" : "n"));
    mTargetName = CGameUtility::ConvertName(ShownText(content, "tname"));
    mStrValue = ShownText(content, "c");
    mIntValue = Get<int>(content, "star");
    mVIP = Get<int>(content, "v");
    mLevel = Get<int>(content, "lv");
    CDataManager* tables = CDataManager::Instance();
    // Looked up only when the key is there, so that an absent one leaves the pointer null.
    if (Find(content, "avatarID")) mAvatarInfo = tables->GetAccountAvatarInfo(Get<int>(content, "avatarID"));
    if (Find(content, "frameID")) mFrameInfo = tables->GetAccountFrameInfo(Get<int>(content, "frameID"));
}
