#pragma once

#include "data/SettingTypes.h"
#include "match/modes/common/PiecesMode.h"

class AssaultEnding;
class AssaultWalk;
class CAssaultV2MatchInfo;
class CInputController;
class ZCharacter;

// The assault: the player's team storms another's bases, from the outermost to the innermost, each within its
// time. Between two of them it may use potions.
class CAssaultV2Mode final : public PiecesMode {
public:
    CAssaultV2Mode();
    ~CAssaultV2Mode() override;
    // The one that is being fought, or none.
    static CAssaultV2Mode* Instance();

    std::vector<CCharacter*> Defenders() const override;

    // Once a step while the team waits at a gate; true when it can go on.
    bool UseItem();
    // The popup has closed; and somebody was brought back, whom the overlay will show in a moment.
    void PopupUsingItemOnExit() { mIsUseItemComplete = true; }
    void PopupUsingItemOnUseRevival();

private:
    bool IsGuildWar() const { return mGameMode == VORN::EGameMode::GuildWar; }

    // Loading.
    std::vector<LoadingStep> LoadingPlan() override;
    void SetUp();
    void LoadReplayManager(int nodeID) const;
    bool LoadTeamAttack();
    bool LoadTeamDefend();
    void LoadDefender(const std::string& id, size_t slot);
    static void LoadTower();
    void StartBattle();

    // Walking.
    void _UpdateMoving(float dt) override;
    void BeginWalk();
    void UpdateUIPiece();
    bool OpenPotions();

    void UpdateEndPiece() override;

    // Leaving.
    void _UpdateEnding(float dt) override;
    void _ClickButtonQuit() override;
    void _OnClickClose();

    const std::shared_ptr<const CAssaultV2MatchInfo> mRecord;
    const VORN::EGameMode mGameMode;
    int mLoadingBase = 1;
    std::unique_ptr<AssaultWalk> mWalk;      // while the team walks
    std::unique_ptr<AssaultEnding> mEnding;  // once the battle is over
    engine::Ref<CInputController> mInputController;
    std::vector<std::shared_ptr<ZCharacter>> mListCharacterData;  // who attacks, by their slots

    bool mHasPotionsOpen = false;
    bool mIsUseItemComplete = false;
    int mCountdownRefreshCharUI = 0;  // steps until the overlay shows the heroes anew
    bool mIsTold = false;             // the player knows the result

    // For analytics: the account's level as the battle began, and who defends.
    std::string m_CDAccountLevel;
    std::vector<std::shared_ptr<ZCharacter>> m_CDOpponentChars;
};

// Adds its row to the table of modes.
void RegisterAssaultMode();
