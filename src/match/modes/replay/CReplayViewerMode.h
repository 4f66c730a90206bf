#pragma once

#include "engine/Json.h"
#include "match/IMatchMode.h"
#include "match/modes/replay/ReplayStage.h"

// Plays a recorded battle. Nothing is simulated: whatever the recording tells is shown when its time has
// come. At the end the player sees who dealt how much damage, and returns to where such battles are begun.
class CReplayViewerMode final : public IMatchMode {
public:
    CReplayViewerMode();

    void StartMatch() override;
    void FixedUpdate(float dt) override;
    bool StepsControllers() const override { return false; }
    CPlayPanel* PlayPanel() const override { return mPlayPanel.Get(); }

private:
    using Command = CReplayViewerInfo::SReplayKeyframe;

    void _UpdatePlaying(float dt);
    void ApplyDueCommands(float dt);
    // Shows a span that the battle has waited through within one step.
    void FastForward(float dt);
    void _ProcessKeyFrame(const Command& command);
    void Direct(const Command& command);
    void LoadPieceMaxTime();
    void UpdateHud();
    void UpdateNodeTime() const;
    void ShowTime(float seconds) const;
    void EndPhase();

    void _HideLoading();
    void ProcessOnBattlePiece(int piece) const;
    void ShowStatisticalPopup();

    void _UpdatePause();
    void _ClickButtonResume();
    void _ClickButtonNo();
    void _ClickButtonYes();

    // Shared, because playing it again replaces the one that the data layer holds.
    const std::shared_ptr<CReplayViewerInfo> mReplay;
    ReplayStage mStage;
    engine::Ref<CPlayPanel> mPlayPanel;  // from the recorded start of the battle on

    // In seconds.
    float mClock = 0;
    float mPieceTime = 0, mPieceMaxTime = 0;
    bool mIsUpdateTime = false;

    engine::SharedJson mPlayerInfo, mStatisticalInfo;  // until they are shown
    int mDelayStatisticalPopup = 0;                    // in steps
};

// Adds its row to the table of modes.
void RegisterReplayViewerMode();
