#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CCharacterSelectMainPanel;
class ZCharacter;

// The collection: all heroes or all pets, beside a column of roles to filter them by.
class CCharacterSelectionPanel : public CUxBase {
public:
    CCharacterSelectionPanel();
    ~CCharacterSelectionPanel() override;

    CCharacterSelectMainPanel& MainPanel() const { return *mMainPanel; }
    // Opens the screen of one whom the player owns. The role filter waits for the way back.
    void ShowHeroInfo(const ZCharacter& character);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override;

private:
    void LeftPanel_OnRequestChangeBoard(int board);

    UxTabs mLeftPanel;  // in the order of ECharacterBoardType
    std::unique_ptr<CCharacterSelectMainPanel> mMainPanel;
};
