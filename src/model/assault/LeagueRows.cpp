/*
 * Fills the rows of the league tables from JSON and answers questions about a league. A league row
 * keeps just its numbers and the key of its name. The text, the picture and the reward row are
 * looked up anew at each call, through the language, asset and data managers, so those must be
 * ready before a screen asks.
 */
#include "model/assault/LeagueRows.h"

#include "data/CLanguageManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Json;

void LeagueRankReward::Read(const Json& value) {
    static const engine::JsonField<LeagueRankReward> Fields[] = {
        {"Gold", &LeagueRankReward::Gold},
        {"AGold", &LeagueRankReward::AGold},
        {"Diamond", &LeagueRankReward::Diamond},
    };
    Reading::Nested(value, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultLeagueRewardInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAssaultLeagueRewardInfo> Fields[] = {
        {"_ID", &ZAssaultLeagueRewardInfo::_ID}};
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    // The ranges come from the same object as the ID, and are read only once the ID went well; the
    // first error ends the load.
    return LoadRanges(data);
}

std::optional<engine::ParseError> ZAssaultLeagueInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAssaultLeagueInfo> Fields[] = {
        {"_ID", &ZAssaultLeagueInfo::_ID},
        {"Name", &ZAssaultLeagueInfo::mName},
        {"MaxEntries", &ZAssaultLeagueInfo::MaxEntry},
        {"TopEntry", &ZAssaultLeagueInfo::TopEntry},
        {"BotEntry", &ZAssaultLeagueInfo::BotEntry},
        {"TicketUse", &ZAssaultLeagueInfo::TicketUse},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZAssaultLeagueInfo::Name() const { return CLanguageManager::LoadKey(mName); }

engine::Sprite* ZAssaultLeagueInfo::Image() const {
    // League 3 shows "ava_League3".
    return CUxAssetManager::LoadAvatar("ava_League" + engine::ToText(_ID));
}

std::shared_ptr<ZAssaultLeagueRewardInfo> ZAssaultLeagueInfo::RewardInfo() const {
    return CDataManager::Instance()->GetAssaultLeagueRewardInfo(_ID);
}

bool ZAssaultLeagueInfo::IsFinalLeague() const {
    const Rows<ZAssaultLeagueInfo>& leagues = CDataManager::Instance()->ListAssaultLeagueInfo();
    // The last row counts as the final league, so the table must stay in rising order: of 1, 2, 3
    // only 3 answers true. The check for an empty table comes first, as back() needs a row.
    return !leagues.empty() && leagues.back()->_ID == _ID;
}
