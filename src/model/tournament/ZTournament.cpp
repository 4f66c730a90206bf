/*
 * Keeps the overview of the tours, the main tour and its matches by round. LoadJSONGeneral chooses
 * the main tour and, when the choice no longer fits the loaded tour, drops that tour with its
 * matches; LoadJSONMainTour fills or refreshes it, and LoadJSONMainTourMatches stores one round
 * per answer. GetMyCurrentMatchID joins them: the tour names the round, the round gives the
 * matches, and their indexes lead to participants. Rounds and participants count from 1.
 */
#include "model/tournament/ZTournament.h"

#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"

using engine::Json;
using engine::JsonField;
using namespace Reading;

namespace {

constexpr char LogName[] = "ZTournament";
// A bracket of 2^32 players.
constexpr int MostRounds = 32;

using Overview = ZTournament::GeneralInfo;

void ReadMyTour(const Json& value, Overview& overview) { overview.MyTourID = engine::Text(value); }

void ReadTours(const Json& list, Overview& overview) {
    overview.ListTourInfo = NewRecords<Overview::Tour>(list, Others::Empty);
    const auto& tours = overview.ListTourInfo;
    const std::string& mine = overview.MyTourID;
    // An empty ID is not searched for, since it would match a tour that has no ID itself.
    overview.MainTourInfo = mine.empty() ? nullptr : FindBy(tours, &Overview::Tour::ID, mine);
    if (!overview.MainTourInfo && !tours.empty()) {
        // Without a tour of the player's own, the newest one is shown; of several equally new, the
        // first in the list. The check for an empty list above is needed, because the result is
        // dereferenced at once.
        overview.MainTourInfo = *std::ranges::max_element(tours, {}, &Overview::Tour::CreateTime);
    }
}

void ReadDefaultTeams(const Json& list, Overview& overview) {
    // Anything but a list leaves the current team as it is.
    if (engine::IsList(list)) overview.MyCurrentTeam = TextsOfList(list);
}

}  // namespace

void Overview::Tour::LoadJSON(const Json& data) {
    static const JsonField<Tour> Fields[] = {
        {"_id", &Tour::ID},
        {"m_NextState", &Tour::NextState},
        {"m_CreateTime", AsServerDate<&Tour::CreateTime>},
        {"m_NextStateTime", AsServerDate<&Tour::NextStateTime>},
        {"m_Round", &Tour::Round},
        {"m_State", &Tour::State},
    };
    Answer(LogName, data, *this, Fields);
}

void Overview::LoadJSON(const Json& document) {
    // ReadTours picks the main tour by MyTourID, so "MyTour" has to stay ahead of "TourList".
    static const JsonField<Overview> Fields[] = {
        {"MyTour", ReadMyTour},
        {"TourList", ReadTours},
        {"MyDefaultDef", ReadDefaultTeams},
    };
    Answer(LogName, document, *this, Fields);
}

void ZTournament::Tour::TourConfig::LoadJSON(const Json& data) {
    static const JsonField<TourConfig> Fields[] = {
        {"NumberParticipate", &TourConfig::NumberParticipant},
        {"BattlePerMatch", &TourConfig::BattlePerMatch},
    };
    Answer(LogName, data, *this, Fields);
}

void ZTournament::Tour::Participant::LoadJSON(const Json& data) {
    static const JsonField<Participant> Fields[] = {
        {"jid", &Participant::ID},
        {"server", &Participant::Server},
        {"index", &Participant::Index},
    };
    Answer(LogName, data, *this, Fields);
}

std::string ZTournament::Tour::Participant::GetFullID() const {
    // Players of this server go by the bare ID, others have their server added: ID "17" on server
    // "s2" becomes "17|s2".
    return Server == ZServerManager::GAMENAME ? ID : ID + "|" + Server;
}

void ZTournament::Tour::LoadJSON(const Json& document) {
    static const JsonField<Tour> Fields[] = {
        {"_id", &Tour::ID},
        {"m_NextState", &Tour::NextState},
        {"m_NextStateTime", AsServerDate<&Tour::NextStateTime>},
        {"m_Round", &Tour::Round},
        {"m_State", &Tour::State},
        {"m_Config", AsRecord<&Tour::Config>},
        {"m_ScheduleTicket", &Tour::ScheduleTicket},
        {"m_CreateTime", &Tour::CreatingTime},
        {"m_ListDisqualified", AsNumbers<&Tour::ListDisqualified>},
        {"m_ListParticipate", AsRecords<&Tour::ListParticipant>},
    };
    Answer(LogName, Below(document, "TourInfo"), *this, Fields);
}

std::shared_ptr<ZTournament::Tour::Participant> ZTournament::Tour::GetParticipant(int index) const {
    // An index below 1 stands for nobody and gives null without a search.
    return index >= 1 ? FindBy(ListParticipant, &Participant::Index, index) : nullptr;
}

std::vector<std::string> ZTournament::Tour::GetParticipantIDs() const {
    std::vector<std::string> ids;
    for (const auto& participant : ListParticipant) ids.push_back(participant->GetFullID());
    return ids;
}

void ZTournament::Match::LoadJSON(const Json& data) {
    static const JsonField<Match> Fields[] = {
        {"_id", &Match::_ID},      {"m_Round", &Match::Round}, {"m_IDA", &Match::IndexA},
        {"m_IDB", &Match::IndexB}, {"m_State", &Match::State},
    };
    static const JsonField<Match> Scores[] = {{"ScoreA", &Match::ScoreA}, {"ScoreB", &Match::ScoreB}};
    Answer(LogName, data, *this, Fields);
    // Without "m_Data" there is no score to read, so both become 0, whatever they held before.
    if (!engine::Find(data, "m_Data")) ScoreA = ScoreB = 0;
    Answer(LogName, Below(Below(data, "m_Data"), "Info"), *this, Scores);
}

void ZTournament::LoadJSONGeneral(const Json& document) {
    General.LoadJSON(document);
    // A tour with the same ID is kept and with it its matches. It is also dropped when the
    // overview has no main tour at all.
    if (!MainTour || (General.MainTourInfo && General.MainTourInfo->ID == MainTour->ID)) return;
    MainTour.reset();
    // The matches carry no check of their tour, so they have to go with it; otherwise the rounds
    // of the old tour would be shown for the new one.
    mListMatchByRound.clear();
}

void ZTournament::LoadJSONMainTour(const Json& document) {
    // An existing object is filled again, so whoever shares it sees the new state.
    if (!MainTour) MainTour = std::make_shared<Tour>();
    MainTour->LoadJSON(document);
}

void ZTournament::LoadJSONMainTourMatches(const Json& document) {
    Matches matches = NewRecords<Match>(Below(document, "TourMatchList"));
    // The first match speaks for the whole list, which is taken to be of one round. An empty
    // answer gives 0 and is ignored below, so it does not wipe a stored round.
    const int round = matches.empty() ? 0 : matches.front()->Round;
    // The upper limit keeps a wild number in the answer from growing the list without bound.
    if (round < 1 || round > MostRounds) return;
    // Rounds may come in any order: if round 3 is first, the list grows to three, with rounds 1
    // and 2 empty until their answers arrive.
    if (round > std::ssize(mListMatchByRound)) mListMatchByRound.resize(static_cast<size_t>(round));
    mListMatchByRound[static_cast<size_t>(round) - 1] = std::move(matches);
}

const ZTournament::Matches* ZTournament::GetMatchesByRound(int round) const {
    if (round < 1 || round > std::ssize(mListMatchByRound)) return nullptr;
    // Points into the list itself, so it holds only until the next loading of matches or change of
    // tour.
    return &mListMatchByRound[static_cast<size_t>(round) - 1];
}

bool ZTournament::CheckRoundEnd(int round) const {
    const Matches* matches = GetMatchesByRound(round);
    const auto isDecided = [](const auto& match) { return match->State == VORN::ETournamentState::END; };
    // A round beyond the list is not over, but one whose list is empty is, as all_of is true of an
    // empty range.
    return matches && std::ranges::all_of(*matches, isDecided);
}

std::optional<std::string> ZTournament::GetMyCurrentMatchID() const {
    const Matches* matches = MainTour ? GetMatchesByRound(MainTour->Round) : nullptr;
    if (!matches) return std::nullopt;
    // Runs only once matches were found, which takes a MainTour, so the pointer needs no check
    // here.
    const auto isPlayer = [this](int index) {
        const auto participant = MainTour->GetParticipant(index);
        return participant && participant->ID == ZAccount::Instance()->_ID();
    };
    for (const auto& match : *matches) {
        if (isPlayer(match->IndexA) || isPlayer(match->IndexB)) return match->_ID;
    }
    // Reached when the player has no match in the current round.
    return std::nullopt;
}
