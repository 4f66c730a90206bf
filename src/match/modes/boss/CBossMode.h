#pragma once

#include "match/modes/common/BattleMode.h"

#include <optional>

class BossEnding;
class BossStage;
class CBossMatchInfo;
class CBossNodeConfig;
class CInputController;
namespace VORN {
enum class EAnimState : int8_t;
}

// The guild's boss: the team has so many seconds to hurt somebody who is too big to fall. The score is the
// health that he lacks at the end. Here the fight begins at once, and he is never seen; see CBossMode1.
class CBossMode : public BattleMode {
public:
    CBossMode();
    ~CBossMode() override;
    // The one that is being fought, or none.
    static CBossMode* Instance();

    // The opening is no play yet.
    bool IsPlaying() const override;
    // The picture follows the camera of the scene.
    void Update(float dt) override;
    // Seconds of the fight so far.
    float TotalTime() const { return mTotalTime; }
    // The health that the boss lacks now.
    int Score() const;
    // Holds the fight behind the pause dialog.
    void OnClickPause();

    // "Intro", "Gameplay" or "Ultimate".
    void SetCamera(std::string_view anim) override;
    void CountPowerUp() override;
    void SetAttackable(bool isOwnerEnable, bool isEnemyEnable, bool isBossEnable) override;

protected:
    // The steps in which variants differ. Each is asked once a step until it answers true.
    virtual bool SetUp() { return true; }
    virtual bool BeginIntro() { return true; }
    virtual bool UpdateIntro(float /*dt*/) { return true; }
    virtual bool UpdateStart(float /*dt*/) { return true; }

    static const CBossNodeConfig& Layout();
    // The places of the team along its way in.
    static const std::vector<engine::Vector3>& Waypoint(size_t index);
    static int MatchSeconds();
    CCharacter* Boss() const { return mBoss.Get(); }
    CInputController* InputController() const { return mInputController.Get(); }
    const BossStage& Stage() const { return *mStage; }

    void SetShowHealthBar(bool isOwnerVisible, bool isEnemyVisible, bool isBossVisible) const;
    void SetBossVisible(bool visible) const;
    // Each of the team to his place of the list, at once or on foot.
    static void MoveTeam(std::span<const engine::Vector3> positions, bool isTeleport);
    // Whether one of them has come that near to his place.
    static bool CheckMoveComplete(std::span<const engine::Vector3> positions, float radius);
    static void TeamLookAt(engine::Vector3 pos);

private:
    // Loading.
    std::vector<LoadingStep> LoadingPlan() final;
    void BeginRecording() const;
    bool LoadMyTeam();
    void LoadBoss();
    void StartIntro();

    // Fighting.
    void _UpdateIntro(float dt) final;
    void _OnClickSkip() { mMatchIntro = VORN::EMatchIntro::Ending; }
    void _UpdatePlaying(float dt) final;
    void BeginRace();
    void Race(float dt);
    bool CheckEndGame() const;
    void _UpdateTime(float dt);
    void _UpdateTotalDamage() const;
    void LetGoOfTeam();
    void _LookAtAttackTeam() const;

    // Leaving.
    void _UpdateEnding(float dt) final;
    void _ClickButtonQuit() final;
    void _OnClickClose();

    const std::shared_ptr<const CBossMatchInfo> mRecord;
    std::unique_ptr<BossStage> mStage;
    std::unique_ptr<BossEnding> mEnding;  // once the fight is over
    engine::Ref<CInputController> mInputController;
    engine::Ref<CCharacter> mBoss;
    VORN::EMatchIntro mMatchIntro = VORN::EMatchIntro::Beginning;
    std::optional<VORN::EAnimState> mHolds;  // the animation of the boss that holds the team
    float mTotalTime = 0;
    int mCountPowerUp = 0;
};

// Adds the rows of both to the table of modes.
void RegisterBossMode();
