/*
 * Checks tournament and leaderboard data as the server's answers arrive one after another. Each
 * answer goes through a Load method into state that outlives the call, and the getters then show
 * whether it was replaced, merged or refused. For the tournament, the main tour is loaded before
 * its matches, because its participants decide which match is the player's own. The account in
 * both fixtures is u7.
 */
#include "model/leaderboards/ZLeaderboard.h"
#include "model/tournament/ZTournament.h"
#include "session/ZServerConfig.h"
#include "session/ZServerManager.h"
#include "support/OfflineAccount.h"

namespace {

using testing::ElementsAre;

class Tournament : public OfflineAccount {
protected:
    ZTournament& state = *ZTournament::Instance();
};

TEST_F(Tournament, TheMainTourIsThePlayersOrElseTheNewest) {
    // The text lacks its opening brace, so each case can put its own keys in front.
    const std::string tours = R"("TourList": [{"_id": "a", "m_CreateTime": "2024-05-01T10:00:00Z"}, 7,
        {"_id": "b", "m_CreateTime": "2024-05-01T12:00:00Z", "m_State": "battle"},
        {"_id": "c", "m_CreateTime": "2024-05-01T12:00:00Z"}]})";
    state.LoadJSONGeneral(*JsonOf(R"({"MyTour": "a", "MyDefaultDef": ["h1|h2"], )" + tours));
    // The player's own tour wins although a is the oldest.
    EXPECT_EQ(state.General.MainTourInfo->ID, "a");
    EXPECT_EQ(state.General.ListTourInfo.size(), 4u);
    state.LoadJSONGeneral(*JsonOf(R"({"MyTour": null, "MyDefaultDef": null, )" + tours));
    // Without an own tour the newest counts. b and c share 12:00, and the earlier in the list
    // wins. A null defence keeps the team from before.
    EXPECT_EQ(state.General.MainTourInfo->ID, "b");
    EXPECT_EQ(state.General.MainTourInfo->State, VORN::ETournamentState::BATTLE);
    EXPECT_THAT(state.General.MyCurrentTeam, ElementsAre("h1|h2"));
    state.LoadJSONGeneral(*JsonOf(R"({"TourList": []})"));
    EXPECT_FALSE(state.General.MainTourInfo);
}

TEST_F(Tournament, MatchesAreKeptByTheirRound) {
    state.LoadJSONMainTour(*JsonOf(engine::Replace(R"({"TourInfo": {"m_Round": 3,
        "m_Config": {"NumberParticipate": 8}, "m_ListParticipate": [{"jid": "u2", "server": "far", "index": 1},
            null, {"jid": "u7", "server": "HERE", "index": 2}]}})",
                                                   "HERE", ZServerManager::GAMENAME)));
    // A participant of this server is known by the bare ID, while one from elsewhere carries its
    // server after a bar. The null entry is skipped.
    EXPECT_THAT(state.MainTour->GetParticipantIDs(), ElementsAre("u2|far", "u7"));
    // Round 0 lies below the first, and two billion is far beyond what eight participants can
    // play; neither may leave matches behind.
    for (const std::string round : {"0", "2000000000"}) {
        state.LoadJSONMainTourMatches(*JsonOf(R"({"TourMatchList": [{"m_Round": )" + round + "}]}"));
    }
    EXPECT_FALSE(state.GetMatchesByRound(1) || state.GetMyCurrentMatchID());

    state.LoadJSONMainTourMatches(*JsonOf(R"({"TourMatchList": [
        {"_id": "m1", "m_Round": 3, "m_IDA": 1, "m_State": "END", "m_Data": {"Info": {"ScoreA": 2}}},
        {"_id": "m2", "m_IDA": 5, "m_IDB": 2}]})"));
    EXPECT_EQ(state.GetMatchesByRound(3)->front()->ScoreA, 2);
    // u7 takes part under index 2, and m2 names that index as its second side.
    EXPECT_EQ(state.GetMyCurrentMatchID(), "m2");
    // The tour is in round 3, so round 1 is over even without any match listed. Round 3 is not,
    // although m1 has ended; 0 and 4 do not count as ended either.
    EXPECT_TRUE(state.CheckRoundEnd(1));
    EXPECT_FALSE(state.CheckRoundEnd(0) || state.CheckRoundEnd(3) || state.CheckRoundEnd(4));
}

TEST_F(Tournament, TheFirstDetailOfAMatchStays) {
    state.LoadJSONMatchDetail(*JsonOf(R"({"_id": "m1", "m_TutID": null, "m_Data": {"A": {"jid": "u2"},
        "Info": {"ScoreB": 1, "Result": [{"win": "B", "info": {"TeamA": {"Name": "s1:Bo", "Level": 9}}}]}}})"));
    // This bare answer for the same match must not wipe the scores and teams already held.
    state.LoadJSONMatchDetail(*JsonOf(R"({"_id": "m1"})"));
    const auto detail = state.GetMatchDetail("m1");
    EXPECT_EQ(detail->ScoreB, 1);
    EXPECT_THAT(detail->GetPlayerIDs(), ElementsAre("u2"));
    EXPECT_EQ(detail->ListBattleResult.at(0)->UserProfileA->Name(), "Bo");
    EXPECT_FALSE(detail->ListBattleResult.at(0)->UserProfileB);
    // The team's level 9 belongs to a profile of its own, not to the live account.
    EXPECT_EQ(profile.Level(), 5);
}

TEST_F(Tournament, ALetterKeepsWhatTheNextDoesNotSay) {
    ZTournament::TournamentStartEmail& letter = state.TourStartEmail;
    letter.LoadJSON(*JsonOf(R"({"_id": 4, "m_Body": {"tour_id": "a"}, "m_Tag": ["tour"]})"));
    letter.LoadJSON(*JsonOf(R"({"m_Body": "text", "m_Tag": "tour"})"));
    // The missing ID and the body without a tour keep the old values, but a tag that is no list
    // empties Tags.
    EXPECT_EQ(std::tuple(letter.ID, letter.Tour_ID, letter.Tags.size()), std::tuple("4", "a", 0u));
}

class Leaderboards : public OfflineAccount {
protected:
    // Bound to the account's profile, which the base class has to provide before this member is
    // set.
    ZLeaderboard& boards = profile.Leaderboard();
};

TEST_F(Leaderboards, ABoardIsReplacedWhole) {
    boards.LoadGuild(*JsonOf(R"({"me": {"rank": 2}, "data": [
        {"member": "g1", "rank": 1, "score": "90", "member_data": "g1:Wicks:x"}, 5, {"member": "g2", "avatar": null}]})"));
    // The name is the middle part of member_data, and the score may come as text.
    EXPECT_EQ(std::tuple(boards.ListGuild()[0]->Name, boards.ListGuild()[0]->Score), std::tuple("Wicks", 90));
    EXPECT_THAT(boards.GetGuildIDs(1), ElementsAre("g1"));
    // Asking for more than there are gives all of them; the 5 among the rows is no entry.
    EXPECT_THAT(boards.GetGuildIDs(9), ElementsAre("g1", "g2"));
    EXPECT_EQ(boards.Guild()->Rank, 2);
    boards.LoadGuild(*JsonOf(R"({"me": {"rank": null}})"));
    // Missing data empties the list, and a null rank means that the guild has no place.
    EXPECT_TRUE(!boards.Guild() && boards.ListGuild().empty());
}

TEST_F(Leaderboards, AnEventsListHoldsEachRankOnce) {
    boards.LoadEvent(
        *JsonOf(R"({"me": {"member": "u7", "rank": 1}, "data": [{"member": "u7", "rank": 1}]})"));
    // The player is sent twice with the same rank but is listed once.
    EXPECT_THAT(boards.GetEventIDs(9), ElementsAre("u7"));
    boards.LoadEvent(
        *JsonOf(R"({"me": {"member": "u7", "rank": 57}, "data": [{"member": "a", "rank": 1}]})"));
    boards.LoadEventByRank(*JsonOf(
        R"({"100": {"member": "c", "rank": 100}, "1": {"member": "b", "rank": 1}, "x": {"member": "d"}})"));
    // Rows by rank are merged in: b takes rank 1 from a, c is added, and the key x is dropped. The
    // order is by number, 1, 57, 100, and the player's own row stays.
    EXPECT_THAT(boards.GetEventIDs(9), ElementsAre("b", "u7", "c"));
}

TEST_F(Leaderboards, TheBossFightKnowsWhoIsJustAhead) {
    boards.LoadBossFight(*JsonOf(R"({"me": {"rank": -5}})"));
    // A negative rank is no place, so there is nobody ahead either.
    EXPECT_FALSE(boards.BossFight() || boards.NextBossFight());
    boards.LoadBossFight(
        *JsonOf(R"([{"member": "a", "rank": 3}, {"member": "b", "rank": 4}, {"member": "u7", "rank": 5}])"));
    // A plain list has no me, so the player is found by ID at rank 5, and the one ahead is rank 4,
    // not the first row.
    EXPECT_EQ(boards.NextBossFight()->_ID, "b");
    boards.LoadBossFight(*JsonOf("[]"));
    EXPECT_FALSE(boards.BossFight()) << "nobody has fought on the new day";
}

TEST_F(Leaderboards, ThoseOfADayAreYesterdaysUntilTheBossOpens) {
    EXPECT_EQ(ZLeaderboard::GetLeaderboardBossFightID(), "boss:single_global:0");
    ZServerConfig::CreateInstance()->LoadJSON(
        *JsonOf(R"({"Boss": {"1": {"mode": "normal", "time": ["1700000000500-1700000009000"]}}})"));
    // The boss opens 500 ms after Now. Until then the daily board is the one of the day before,
    // -1, and from the very start of the window it is day 0.
    EXPECT_EQ(ZLeaderboard::GetLeaderboardCastleDailyID(), "castle:-1");
    SetTime(Now + 500);
    EXPECT_EQ(ZLeaderboard::GetLeaderboardCastleDailyID(), "castle:0");
    EXPECT_EQ(ZLeaderboard::GetLeaderboardGuildWarID(), "gw1");
}

}  // namespace
