#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/heroes/CHeroInfoLeftPanel.h"

class CAutoCastCompoment;
class CHeroInfoBaseBoard;
class CHeroInfoRightPanel;
class ModelTurntable;
class StatBonus;

// The screen of one hero or pet (ChosenCharacter.h tells which): tabs, the living figure, and one board at a
// time. What its boards have queued goes to the server when it is left.
class CHeroInfoPanel : public CUxBase {
public:
    using EBoardType = CHeroInfoLeftPanel::EBoardType;

    CHeroInfoPanel();
    ~CHeroInfoPanel() override;

    CHeroInfoLeftPanel& LeftPanel() const { return *mLeftPanel; }
    CHeroInfoRightPanel& RightPanel() const { return *mRightPanel; }

    // Shows the stars of the chosen character, and the places for those that its quality allows.
    void LoadStar();
    // Another character is shown between these two.
    void RefreshAllBegin() { ResetEvent(); }
    void RefreshAllEnd();
    // Lets "Health 120" and the like rise over the figure, one after the other.
    void FloatGains(const StatBonus& gains);
    engine::Vector3 TextModelPosition() const;

    // The texts that wait to rise; new on every entry.
    std::shared_ptr<CAutoCastCompoment> m_pAutoCastComponent;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override;

private:
    template <class Board>
    Board& AddBoard(EBoardType type);
    void mLeftPanel_OnRequestChangeBoard(EBoardType type);
    void mLeftPanel_OnRequestChangePanel(EBoardType type);
    // Where the player may not go yet, he is told so, and the tab is not taken.
    bool Admit(EBoardType type);
    // What still rises over the figure makes room for a popup that comes.
    void ClearWayForPopup();
    void ResetEvent();

    std::unique_ptr<CHeroInfoLeftPanel> mLeftPanel;
    std::unique_ptr<CHeroInfoRightPanel> mRightPanel;
    std::unique_ptr<ModelTurntable> mTurntable;
    std::map<EBoardType, std::unique_ptr<CHeroInfoBaseBoard>> mBoardMapping;
    CHeroInfoBaseBoard* mActiveBoard = nullptr;
    engine::Bound<> mParticle;
    engine::Ref<CUxBase> mPopup;  // the one in front
    bool isBeginFlushAction = false;
    bool isFlushActionComplete = false;
};
