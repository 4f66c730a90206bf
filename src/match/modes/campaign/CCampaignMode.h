#pragma once

#include "data/SettingTypes.h"
#include "engine/Callback.h"
#include "engine/Event.h"
#include "match/modes/common/PiecesMode.h"

namespace ZClientV2 {
class ZResponse;
}
class CampaignEnding;
class CampaignWalk;
class CCampaignMatchInfo;
class CInputController;
class CItemDropEffectManager;
class CTutorialCampaign;
class PieceEnemies;
class ZCharacter;

// One node of the campaign or the crusade: the player's team clears the pieces of a map, one after the other,
// each within its time.
class CCampaignMode final : public PiecesMode {
public:
    // The envelope's "err", or the code of a failed transfer; and the answer, when it has data.
    using MatchCallback = engine::Callback<int, const ZClientV2::ZResponse*>;
    // The server's answer, or none when none came that can be read.
    using EndCallback = engine::Callback<const ZClientV2::ZResponse*>;
    // Its guests show the fusion.
    static constexpr int FusionLessonNode = 20005;

    CCampaignMode();
    ~CCampaignMode() override;
    // The one that is being fought, or none.
    static CCampaignMode* Instance();

    // Asks the server for a battle, and keeps the drops that it has rolled. The caller makes the match record
    // from the answer and switches to the node's scene.
    static void OnCampaignRequestMatch(int nodeID, std::span<const std::string> selectedHeroes,
                                       std::span<const std::string> selectedPets, MatchCallback callback);
    // Reports a win, and takes what the answer brings into the player's profile.
    static void OnCampaignEnd(const std::string& matchID, const std::string& replayID, int star,
                              EndCallback callback);

    std::vector<CCharacter*> Defenders() const override;
    void FixedUpdate(float dt) override;
    // Only while the fight itself runs, or a lesson holds it.
    bool IsPlaying() const override { return mIsPlaying; }

    // The player has done what the lesson asked for.
    void TutorialActionComplete() { mIsTutorialComplete = true; }
    // While this is set, neither the fall of the team on the last piece nor what follows ends the battle. The
    // script clears it.
    bool IsTutorialFusion = false;
    // The team has fallen; and since then, all enemies.
    bool IsTutorialFusionShowTime() const { return mIsTutorialFusionShowTime; }
    bool IsTutorialFusionEndTime() const { return mIsTutorialFusionEndTime; }

    // For the drops: the battle is loaded; a step of the fight on that piece, and then of the player's hand;
    // any step but those of loading and pause; a piece is cleared.
    engine::Event<> OnSetRandomReward;
    engine::Event<int> OnUpdateItemDropEffect;
    engine::Event<> OnUpdateControl;
    engine::Event<float> OnUpdateReceivedItemEffect;
    engine::Event<> OnAutoCollectTreasure;

private:
    bool IsCrusade() const;
    static int LastPiece();

    // Loading.
    std::vector<LoadingStep> LoadingPlan() override;
    void SetUp();
    void LoadReplayManager(int nodeID) const;
    bool LoadTeamAttack();
    bool LoadTutorialGuests();
    bool LoadTeamDefend();
    void LoadItemDropEffect();
    void LoadTutorial(int nodeID);
    void StartBattle();

    // Walking.
    void _UpdateMoving(float dt) override;
    void BeginWalk();
    void UpdateUIPiece();

    // Fighting.
    void _UpdatePlaying(float dt) override;
    void BeginPiece() override;
    void Tick() override;
    void HoldForLesson();
    void UpdateEndPiece() override;
    bool _CheckTeamAttackDie() override;
    bool _CheckTeamDefendDie() override;

    // Leaving.
    void _UpdateEnding(float dt) override;
    void BeginEnding();
    std::string AnalyticsLabel() const;
    void Track() const;
    void _ClickButtonQuit() override;
    void _OnClickClose();

    const std::shared_ptr<const CCampaignMatchInfo> mRecord;
    const VORN::EGameMode mGameMode;
    int mLoadingPiece = 1;                    // whose enemies are being loaded
    std::unique_ptr<CampaignWalk> mWalk;      // while the team walks
    std::unique_ptr<PieceEnemies> mEnemies;   // of the piece that is fought
    std::unique_ptr<CampaignEnding> mEnding;  // once the battle is over
    std::unique_ptr<CItemDropEffectManager> mItemDropEffectManager;
    engine::Ref<CInputController> mInputController;
    engine::Ref<CTutorialCampaign> mTutorialCampaign;

    // For analytics: the account's level as the battle began, and who fought.
    std::string mCDAccountLevel;
    std::vector<std::shared_ptr<ZCharacter>> mListCDCharacter;

    VORN::EMatchEnding mMatchEnding = VORN::EMatchEnding::Beginning;
    size_t mCountTimerPlaying = 0;  // ticks on this piece
    bool mIsPlaying = false;
    bool mIsTutorialComplete = false;
    bool mIsTutorialFusionShowTime = false;
    bool mIsTutorialFusionEndTime = false;
};

// Adds its row to the table of modes.
void RegisterCampaignMode();
