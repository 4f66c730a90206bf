#pragma once

#include "match/modes/common/PiecesMode.h"

namespace VORN {
enum class ETeam : uint8_t;
}
class CCastleMatchInfo;
class ZUserProfile;

// The siege of a castle. Each side brings three teams, and two at a time meet on a piece of the map: at the
// gate, in the bailey and in the hall. Whoever takes two rounds has the castle. Everybody fights by himself,
// and the player looks on.
class CCastleMode final : public PiecesMode {
public:
    CCastleMode();
    ~CCastleMode() override;

    std::vector<CCharacter*> Defenders() const override;
    // Nobody sets out before the banner has gone.
    bool StepsControllers() const override { return IsPlaying(); }

private:
    int NodeID() const;

    // Loading.
    std::vector<LoadingStep> LoadingPlan() override;
    bool LoadTeams(VORN::ETeam side);
    void LoadFighter(const ZUserProfile& owner, const std::string& id, VORN::ETeam side, size_t round,
                     size_t place) const;
    void LoadCastleSkill() const;
    bool StartPassiveSkills();
    void StartBattle();

    // Between two rounds. CurrentPieceIndex counts those that are over.
    void _UpdateMoving(float dt) override;
    void Rest(float seconds, VORN::EMatchMoving next);
    void ShowScore();
    void Appear();
    void AnnounceRound();
    void BeginRound();

    // During one it is the number of the round.
    void UpdateEndPiece() override;

    // Leaving.
    void _UpdateEnding(float dt) override;
    void _OnCastleEnd();
    void _OnCastleEndComplete(bool isAccepted);
    void ShowResult();
    void _ClickButtonQuit() override { _OnClickClose(); }
    void _OnClickClose();

    const std::shared_ptr<const CCastleMatchInfo> mRecord;
    VORN::EMatchMoving mMatchMoving = VORN::EMatchMoving::Beginning;
    ZCore::ZTimer mTimerMoving;
    std::vector<CCharacter*> mListPrePieceChar;  // of the rounds that are over
    int mScoreTeamA = 0, mScoreTeamB = 0;        // rounds of the attacker and of the defender

    float mEndingSeconds = 0;  // since the server was told
    bool mHasAnswer = false, mIsTold = false;
};

// Adds its row to the table of modes.
void RegisterCastleMode();
