#pragma once

#include "core/ZTimer.h"
#include "model/tournament/ZTournament.h"
#include "ui/framework/UxView.h"

class CArenaV1Panel;
class CUxButton;
class CUxScrollView;

// The cup on the barn door: its rounds, who meets whom, and what it is waiting for. It follows one tour from
// its announcement to its end, and asks the server when something is due.
class CArenaV1TournamentPanel final : public UxPart {
public:
    CArenaV1TournamentPanel(engine::SceneObject* root, CArenaV1Panel& arena);

    void OnVisible();
    // Also while the player's teams are shown.
    void OnUpdateUx(float seconds);
    const std::string& GetNotice() const { return mNotice; }
    // Leads on to the teams, as soon as they count.
    void SetAutoClickTeam(bool isAuto) { mIsAutoClickTeam = isAuto; }

private:
    enum class EState {
        None,
        HaveNoTournament,
        WaitToStartTournament,
        WaitToStartRound,
        RoundIsHappening,
        TournamentEnded
    };
    // Of a state: it begins, waits for its first answer, runs, and waits for the next state.
    enum class EStep { Enter, WaitToUpdate, Update, Exit };
    using Tour = ZTournament::Tour;

    void _LoadState();
    void Enter();
    void Update(float seconds);
    void UpdateCountDown();
    void PollOverview();
    void PollRound();
    // The server tells which one follows; it may be the same.
    void LeaveState();
    // After a while the state is looked at again.
    void Retry();
    void _OnRefused();

    void _OnTournamentLoadGeneralInfo();
    void _OnTournamentLoadGeneralInfoComplete(const Answer& answer);
    void _OnTournamentLoadTourInfo(const std::string& tourID);
    void _OnTournamentLoadTourInfoComplete(const Answer& answer);
    void _OnTournamentLoadMatches(int round);
    void _OnTournamentLoadMatchesComplete(const Answer& answer);
    void _OnQuerryUsers();

    void SetNotice(std::string notice);
    void _LoadSetupTeamStatus(bool isShown, bool isGray) const;
    void _LoadRounds(int round);
    void OnClickRound(int round);
    void ShowMatches();
    void ShowMatch(engine::SceneObject& row, const std::shared_ptr<ZTournament::Match>& match);
    void ShowSide(engine::SceneObject& row, int side, const Tour::Participant* participant, bool isOut) const;

    CArenaV1Panel& mArena;
    engine::Bound<CUxScrollView> mBoardRound, mBoardMatch;
    engine::Bound<CUxButton> mTeam;
    std::string mNotice;

    EState mState = EState::None;
    EStep mStep = EStep::Exit;
    ZCore::ZTimer mTimer;
    int mSelectedRound = 0;   // whose matches are shown
    int mProcessedRound = 0;  // that the state is about
    int mCountFrame = 0;      // for the dots behind a round that is fought
    bool mIsAutoClickTeam = false;
};
