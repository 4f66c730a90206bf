/*
 * Fills a guild's card from a server answer. It keeps only the numbers of avatar and frame, and
 * looks them up in the tables at each call.
 */
#include "model/guild/ZGuildVCard.h"

#include "core/Milliseconds.h"
#include "model/Reading.Answers.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

namespace {

constexpr int64_t FreshMilliseconds = 15 * Milliseconds::Minute;

}  // namespace

void ZGuildVCard::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZGuildVCard> Fields[] = {
        {"Name", Reading::AsShownName<&ZGuildVCard::Name>},
        {"Avatar", &ZGuildVCard::mAvatar},
        {"Frame", &ZGuildVCard::mFrame},
        {"GuildPoint", &ZGuildVCard::GuildPoint},
        {"MemberCount", &ZGuildVCard::Member},
    };
    // Set before reading, so that a card with bad data also gets its 15 minutes: loaded at
    // 1,000,000, it expires at 1,900,000.
    ExpireTime = ZTimeManager::GetServerTimeNow() + FreshMilliseconds;
    Reading::Answer("ZGuildVCard", Reading::Below(data, "GameData"), *this, Fields);
}

std::shared_ptr<ZGuildAvatarInfo> ZGuildVCard::AvatarInfo() const {
    return CDataManager::Instance()->GetGuildAvatarInfo(mAvatar);
}

std::shared_ptr<ZGuildFrameInfo> ZGuildVCard::FrameInfo() const {
    return CDataManager::Instance()->GetGuildFrameInfo(mFrame);
}
