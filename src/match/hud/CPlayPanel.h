#pragma once

#include "core/ZTimer.h"
#include "match/HudParts.h"
#include "ui/framework/CUxBase.h"

#include <array>
#include <optional>

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class Label;
}  // namespace engine
class BossBar;
class CCharacter;
class CUxButtonBasic;
class CUxButtonBasicWithSlider;
class WarningSpots;

// The overlay of a battle. It knows no rules: the mode tells it what to show. While it is shown, the UI
// manager knows "SkillV2_1" to "SkillV2_5", "Skill_Combination", "Command", "CommandFill", "Stack" and
// "Pause" by their names.
class CPlayPanel final : public CUxBase {
public:
    CPlayPanel();
    ~CPlayPanel() override;
    // That of the battle scene; none in any other.
    static CPlayPanel* Current();

    // What is shown.
    void SetActiveUI(const HudParts& parts);
    // A skill button for each hero of the player, or none. Hides that of the combination.
    void SetUltimate(bool shown);
    // The command gauge.
    void SetMovement(bool shown);
    void SetDropItem(bool shown);
    void HideAllUI();
    static void HideCharacters();
    void HideGraphics();

    // None hides the box. The timer is left alone during a cut scene.
    void SetTime(const std::optional<std::string>& text);
    void SetPiece(const std::optional<std::string>& text);

    // The bar follows this character until it dies; none only hides it. With `blockHP` above 0 the bar
    // empties once for each block of so much health, in changing colours.
    void SetBoss(CCharacter* character, int blockHP = -1);
    // A value below 0 hides its box.
    void SetBossTotalDamage(int damage);
    void SetBossPowerUp(int count);

    // These two buttons are shown while they have an action.
    void SetPause(engine::Callback<> quit);
    void SetSkip(engine::Callback<> skip);
    void EnablePause(bool shown);
    // Multiplies the time scale in place of the last rate, so a pause stays one.
    void SetSpeed(int rate);
    int SpeedRate() const { return mSpeedRate; }
    // Back to the speed that the player has chosen, from fast and slow motion and from a pause.
    static void RestoreSpeed();
    // For all heroes of the player.
    void SetAuto(bool on);
    // Not in the first battles of the tutorial.
    void ShowAuto();
    void ShowSpeed();

    // Duels and replays: the banner in the middle, the score, and who fights whom.
    void SetStartingMatch(std::string_view key, int round = 0);
    void SetScore(int scoreA, int scoreB, bool animate);
    void ShowScore();
    void SetPlayersInfo();
    // {"A": {"Name", "Avatar", "Frame"}, "B": {...}}
    void SetReplayPlayersInfo(const boost::json::value& info);

    // These run in real time.
    void ShowCharacterFace(std::string_view heroID);
    void HideCharacterFace();
    // To black, and back.
    void FadeIn(float seconds);
    void FadeOut(float seconds);
    void ShowLoadingTheme();
    void HideLoadingTheme();

    // Points at the edge "left", "bot", "right" or "top". The first moves one mark about; the second has one
    // for each spot, which asking again does not prolong.
    void SetWarning(std::string_view spot, float seconds);
    void SetWarningV2(std::string_view spot, float seconds);

    engine::Bound<> CommandSkillObj() const { return mCommandSkill; }
    engine::Bound<engine::Image> LoadingBackground() const { return mLoadingBackground; }

private:
    static constexpr size_t SkillButtons = 5;

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    void BindWidgets();
    std::vector<engine::SceneObject*> NamedElements() const;

    void OnClickQuit();
    void OnClickSkip();
    void OnClickAuto();
    void OnClickSpeed();
    void ShowNotice(const std::string& text);
    void ShowBanner(std::string_view state);
    void ShowReplayInfo();

    engine::Bound<> mPooler, mCommandSkill, mCoinDrop, mItemDrop;
    engine::Bound<engine::Label> mTime, mPiece, mStackCount, mXSpeed, mNotice, mTip;
    engine::Bound<engine::Label> mBossPowerUp, mBossTotalDamage;
    engine::Bound<engine::Label> mScoreTeamA, mScoreTeamB;
    engine::Bound<engine::Label> mStartMatchDescription, mStartMatchScoreA, mStartMatchScoreB;
    engine::Bound<engine::Image> mUltimatePower, mUltimateFrame, mCommandFill, mFadeScreen,
        mLoadingBackground;
    engine::Bound<engine::CanvasGroup> mUltimateFace;  // with its frame
    engine::Bound<engine::Animator> mAnimatorLoading, mAnimatorStartMatch;
    engine::Bound<CUxButtonBasic> mPause, mSkip, mAuto, mSpeed;
    engine::Bound<CUxButton> mSkillCombination;
    std::array<engine::Bound<CUxButtonBasicWithSlider>, SkillButtons> mSkills;
    std::unique_ptr<BossBar> mBossBar;
    std::unique_ptr<WarningSpots> mWarnings;

    engine::Callback<> mActionQuit, mActionSkip;
    ZCore::ZTimer mNotificationTimer;
    bool mIsAuto = false;
    bool mIsLimitSpeedShowed = false;  // the last click on the speed was refused
    int mSpeedRate = 1;
};
