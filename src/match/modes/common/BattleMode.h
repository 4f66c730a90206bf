#pragma once

#include "core/ZTimer.h"
#include "engine/Callback.h"
#include "match/FateBuffs.h"
#include "match/FightingZone.h"
#include "match/IMatchMode.h"
#include "match/modes/common/BattleLoader.h"

namespace VORN {
enum class ETeam : uint8_t;
}
class ZNodeInfo;
class ZUserProfile;
struct MatchRecord;

// What the modes that fight a battle do alike: they load by a plan, take one step of their state, pause, and
// hand their replay over. A mode writes its plan, its playing step and its way out:
//
//     std::vector<LoadingStep> CDuelMode::LoadingPlan() {
//         return {{Config, [this] { return mLoader.LoadConfig(mRecord->NodeInfo->LogicID); }},
//                 {CharTeamA, [this] { return LoadTeamAttack(); }},
//                 {Skill, [this] { return mLoader.LoadSkill(); }},
//                 {Ending, [this] { return Begin(); }}};  // sets State
//     }
//
// Callbacks that name a mode as their owner end with its battle.
class BattleMode : public IMatchMode {
public:
    void StartMatch() override;
    void FixedUpdate(float dt) override;
    CPlayPanel* PlayPanel() const final;
    bool IsDecided() const { return !mResult.empty(); }
    bool IsWon() const { return mResult == "win"; }

    // The step of the plan that is under way.
    VORN::EMatchLoading LoadingState() const;

protected:
    // Runs once a step until it answers true.
    struct LoadingStep {
        VORN::EMatchLoading name;
        std::function<bool()> load;
    };

    // For a loader that takes a single step.
    static std::function<bool()> Once(std::function<void()> work);

    // The last step leaves the state Loading. One named Ending waits until the overlay has been entered,
    // which would undo what the step shows there.
    virtual std::vector<LoadingStep> LoadingPlan() = 0;
    // Where the battle of that record is fought. Without a node there is no layout either, and loading fails.
    static ZNodeInfo NodeOf(const MatchRecord& record);
    // Who fights on a side, as he was when the battle began.
    static const ZUserProfile* PlayerOf(VORN::ETeam side);

    virtual void _UpdateIntro(float /*dt*/) {}
    virtual void _UpdateMoving(float /*dt*/) {}
    virtual void _UpdatePlaying(float dt) = 0;
    virtual void _UpdateEnding(float /*dt*/) {}
    // Offers to quit or to resume; false when there is no such dialog, and the battle goes on.
    virtual bool ShowPauseDialog();
    // The player gives up, or the battle could not be loaded. Usually a call of LeaveTo.
    virtual void _ClickButtonQuit() = 0;
    void _ClickResume();
    // Back to that panel of the menus. `shown` runs once it is there.
    void LeaveTo(std::string_view panel, bool keepPanels = false, engine::Callback<> shown = nullptr);

    // One step of the simulation in which everybody acts, but no time passes.
    static void FrozenStep();

    // For the last loading step. None in a scene without an overlay; the two below then do nothing.
    CPlayPanel* TakePlayPanel();
    void SetSpeed(int rate);
    // Shows what is left of a limit, both in milliseconds.
    void UpdateUITime(int limit, float passed);

    // As a fight begins on a field: lays the fighting zone, and grants the fates.
    void PrepareField(const engine::SceneObject* field, std::span<CCharacter* const> enemies);
    // Notes the outcome, plays its music, and returns to the usual speed.
    void Decide(bool won);
    // Everybody of the player's side, and these, stop fighting.
    static void OnEndMatch(std::span<CCharacter* const> enemies);

    // Once a step behind the decision; true when the recorder has seen how it ended.
    bool WaitForLastSnapshot(float dt);
    // Once a step after that. Records the statistics and the outcome and uploads the replay under that name;
    // true when mReplayID holds its key, which is empty after a failure.
    bool UploadReplay(const std::string& name, bool recordsOutcome = true);
    // Ends the recording without an upload.
    void KeepReplay();

    BattleLoader mLoader;
    FightingZone mZone;
    std::string mResult;  // "win" or "lose", once it is decided
    std::string mReplayID;

private:
    enum class UploadStep { Statistics, Stop, Wait, Done };

    void _UpdateLoading();
    void _UpdatePause();
    void CalmField(float dt);
    void _OnUploadReplayComplete(const std::string& key);

    std::vector<LoadingStep> mPlan;
    size_t mPlanStep = 0;
    engine::Ref<CPlayPanel> mPlayPanel;
    FateBuffs mFates;
    std::optional<ZCore::ZTimer> mTimerFixReplay;
    UploadStep mUploadStep = UploadStep::Statistics;
    float mSecondsOver = 0;  // up to the moment when the field is calm
};
