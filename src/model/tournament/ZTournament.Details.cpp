/*
 * Reads the full record of a match, with its players and battles, and the mails about a
 * tournament. A match is read from the outside in: the keys common to all matches, then those of
 * the detail, then the course nested in "m_Data". LoadJSONMatchDetail keeps one such record per
 * ID, and GetMatchDetail finds it again. The mails work alike: the base class reads the shared
 * keys, and each kind adds one ID from the body.
 */
#include "model/tournament/ZTournament.h"

#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "model/modes/PastBattle.h"

using engine::Json;
using engine::JsonField;
using namespace Reading;

namespace {

constexpr char LogName[] = "ZTournament";

using Detail = ZTournament::MatchDetail;

void ReadLineUps(const Json& info, Detail::BattleResult& battle) {
    // A team that is missing or no object leaves the profile of its side as it was.
    if (const Json& team = Below(info, "TeamA"); engine::IsObject(team))
        ReadProfile(team, battle.UserProfileA);
    if (const Json& team = Below(info, "TeamB"); engine::IsObject(team))
        ReadProfile(team, battle.UserProfileB);
}

// The parts lie at different depths, hence two tables: the battles are in "Info" under "Result",
// the players directly in the data as "A" and "B".
void ReadCourse(const Json& data, Detail& detail) {
    static const JsonField<Detail> Battles[] = {{"Result", AsRecords<&Detail::ListBattleResult>}};
    static const JsonField<Detail> Players[] = {
        {"A", AsRecord<&Detail::PlayerInfoA>},
        {"B", AsRecord<&Detail::PlayerInfoB>},
    };
    Answer(LogName, Below(data, "Info"), detail, Battles);
    Answer(LogName, data, detail, Players);
}

}  // namespace

void Detail::PlayerInfo::LoadJSON(const Json& data) {
    static const JsonField<PlayerInfo> Fields[] = {
        {"server", &PlayerInfo::Server},
        {"jid", &PlayerInfo::_ID},
        {"teams", AsTexts<&PlayerInfo::ListTeam>},
    };
    Answer(LogName, data, *this, Fields);
}

void Detail::BattleResult::LoadJSON(const Json& data) {
    static const JsonField<BattleResult> Fields[] = {
        {"round", &BattleResult::Round}, {"win", &BattleResult::Winner}, {"replay", &BattleResult::ReplayID},
        {"time", &BattleResult::Time},   {"info", ReadLineUps},
    };
    Answer(LogName, data, *this, Fields);
}

void Detail::LoadJSON(const Json& data) {
    static const JsonField<Detail> Fields[] = {
        {"m_jidA", &Detail::IDA},    {"m_jidB", &Detail::IDB}, {"m_CreateTime", &Detail::CreatingTime},
        {"m_TutID", &Detail::TutID}, {"m_Data", ReadCourse},
    };
    // Reads the same object first for the base class. It sets _ID, by which LoadJSONMatchDetail
    // recognizes a match.
    Match::LoadJSON(data);
    Answer(LogName, data, *this, Fields);
}

std::vector<std::string> Detail::GetPlayerIDs() const {
    std::vector<std::string> ids;
    for (const auto& player : {PlayerInfoA, PlayerInfoB}) {
        // A missing player is left out, so with B alone the result has one ID, and a position does
        // not tell the side.
        if (player) ids.push_back(player->_ID);
    }
    return ids;
}

void ZTournament::LoadJSONMatchDetail(const Json& data) {
    std::shared_ptr<Detail> detail = NewRecord<Detail>(data);
    // The first record of a match stays. When the same ID is read again, the new record is
    // dropped, and those who hold the old one keep a valid object.
    if (!GetMatchDetail(detail->_ID)) mListMatchDetail.push_back(std::move(detail));
}

std::shared_ptr<Detail> ZTournament::GetMatchDetail(std::string_view matchID) const {
    return FindByID(mListMatchDetail, matchID);
}

void ZTournament::Email::LoadJSON(const Json& data) {
    static const JsonField<Email> Fields[] = {
        {"_id", &Email::ID},
        {"m_Title", &Email::Title},
        {"m_ExpireTime", &Email::ExpireTime},
        {"m_CreateTime", &Email::CreatingTime},
        {"m_Status", &Email::Status},
        {"m_GameName", &Email::GameName},
        {"m_FromUserID", &Email::FromUserID},
        {"m_ToUserID", &Email::ToUserID},
        {"m_Tag", AsTexts<&Email::Tags>},
    };
    Answer(LogName, data, *this, Fields);
}

void ZTournament::TournamentStartEmail::LoadJSON(const Json& data) {
    Email::LoadJSON(data);
    // The present value serves as the fallback, so a body without "tour_id" does not clear it.
    Tour_ID = engine::Get(Below(data, "m_Body"), "tour_id", Tour_ID);
}

void ZTournament::TournamentMatchEndEmail::LoadJSON(const Json& data) {
    Email::LoadJSON(data);
    Match_ID = engine::Get(Below(data, "m_Body"), "match_id", Match_ID);
}
