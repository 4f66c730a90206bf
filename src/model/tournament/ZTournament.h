#pragma once

#include "engine/Json.h"
#include "engine/Singleton.h"
#include "model/tournament/TournamentTypes.h"

class ZUserProfile;

// What the server has told of the tournament. Screens ask for it, and hand the answers' profile documents to
// the loaders. Rounds count from 1; dates are local.
class ZTournament : public engine::Singleton<ZTournament> {
public:
    // The overview of all tours that are running.
    struct GeneralInfo {
        struct Tour {
            void LoadJSON(const engine::Json& data);

            std::string ID;
            VORN::ETournamentState State{}, NextState{};
            int64_t CreateTime = 0, NextStateTime = 0;
            int Round = 0;
        };

        void LoadJSON(const engine::Json& document);

        std::vector<std::shared_ptr<Tour>> ListTourInfo;
        std::shared_ptr<Tour> MainTourInfo;  // the player's, or else the newest; none without any
        std::string MyTourID;
        std::vector<std::string> MyCurrentTeam;  // the teams that defend by default, each "h1|h2|p1"
    };

    // One tour in full.
    struct Tour {
        struct TourConfig {
            void LoadJSON(const engine::Json& data);

            int NumberParticipant = 0;
            int BattlePerMatch = 0;
        };
        struct Participant {
            void LoadJSON(const engine::Json& data);
            // With the server behind it, for a player of another one.
            std::string GetFullID() const;

            std::string ID, Server;
            int Index = 0;  // by which matches name their sides
        };

        void LoadJSON(const engine::Json& document);
        std::shared_ptr<Participant> GetParticipant(int index) const;
        std::vector<std::string> GetParticipantIDs() const;

        std::string ID;
        VORN::ETournamentState State{}, NextState{};
        int64_t NextStateTime = 0;
        int Round = 0;
        std::shared_ptr<TourConfig> Config;
        std::string ScheduleTicket, CreatingTime;
        std::vector<int> ListDisqualified;
        std::vector<std::shared_ptr<Participant>> ListParticipant;  // in the order of the bracket
    };

    struct Match {
        void LoadJSON(const engine::Json& data);

        std::string _ID;
        int Round = 0;
        int IndexA = 0, IndexB = 0;
        VORN::ETournamentState State{};
        int ScoreA = 0, ScoreB = 0;  // battles won
    };
    using Matches = std::vector<std::shared_ptr<Match>>;

    // A decided match, battle by battle.
    struct MatchDetail : Match {
        struct PlayerInfo {
            void LoadJSON(const engine::Json& data);

            std::string _ID, Server;
            std::vector<std::string> ListTeam;
        };
        struct BattleResult {
            void LoadJSON(const engine::Json& data);

            int Round = 0;
            std::string Winner;  // "A"; anything else is side B
            std::string ReplayID, Time;
            std::shared_ptr<ZUserProfile> UserProfileA, UserProfileB;  // as they fought, or none
        };

        void LoadJSON(const engine::Json& data);
        // Of the sides that are known, A first.
        std::vector<std::string> GetPlayerIDs() const;

        std::string IDA, IDB;
        std::string CreatingTime, TutID;
        std::vector<std::shared_ptr<BattleResult>> ListBattleResult;
        std::shared_ptr<PlayerInfo> PlayerInfoA, PlayerInfoB;
    };

    // The letters that tell of a tour's start and of a match's end.
    struct Email {
        void LoadJSON(const engine::Json& data);

        std::string ID, Title, Status, GameName, FromUserID, ToUserID;
        std::string CreatingTime, ExpireTime;
        std::vector<std::string> Tags;
    };
    struct TournamentStartEmail : Email {
        void LoadJSON(const engine::Json& data);

        std::string Tour_ID;
    };
    struct TournamentMatchEndEmail : Email {
        void LoadJSON(const engine::Json& data);

        std::string Match_ID;
    };

    // Forgets the main tour when another one has taken its place.
    void LoadJSONGeneral(const engine::Json& document);
    void LoadJSONMainTour(const engine::Json& document);
    // Replaces the round that the first of the matches names.
    void LoadJSONMainTourMatches(const engine::Json& document);
    // Takes "TourMatchInfo". The first detail of a match stays for good.
    void LoadJSONMatchDetail(const engine::Json& data);

    // None beyond the highest round that was loaded. Valid until the next matches are.
    const Matches* GetMatchesByRound(int round) const;
    bool CheckRoundEnd(int round) const;
    // In the main tour's present round.
    std::optional<std::string> GetMyCurrentMatchID() const;
    std::shared_ptr<MatchDetail> GetMatchDetail(std::string_view matchID) const;

    GeneralInfo General;
    std::shared_ptr<Tour> MainTour;  // none until it was loaded
    TournamentStartEmail TourStartEmail;
    TournamentMatchEndEmail TourMatchEndEmail;

private:
    std::vector<Matches> mListMatchByRound;
    std::vector<std::shared_ptr<MatchDetail>> mListMatchDetail;
};
