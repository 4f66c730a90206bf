#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/Parties.h"

class CUxButtonCharacter;
class CUxScrollView;
class PartyStage;
class ZCharacter;

// Where the parties of the campaign are put together: those who are picked from the list stand on the stage,
// the rear first. Nothing is kept until the player confirms it.
class CTeamSelection3DPanel final : public CUxBase {
public:
    CTeamSelection3DPanel();
    ~CTeamSelection3DPanel() override;

    // Keeps the party, and goes back to the node.
    void OnClickSave();
    // Keeps the party, and fights the current node with it.
    void OnClickGo();
    void OnClickBack();
    // Shows every portrait, open to taps, healthy and without fury.
    void RefreshButtonCharacter();

private:
    enum Tab { Heroes, Pets };

    void OnInit() override;
    void OnEnter() override;
    bool OnInvisible() override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }

    // The list: the strongest first.
    void FillList();
    std::vector<CUxButtonCharacter*> Rows() const;
    void OnTabSelected(int tab);

    // The selection. While models are on their way it stays as it is.
    void ShowParty(int index);
    // The same, and unless it is empty it becomes the one that fights next.
    void SetPartyData(int index);
    void OnClickPartyLeft() { SetPartyData(mPartyIndex - 1); }
    void OnClickPartyRight() { SetPartyData(mPartyIndex + 1); }
    void OnClickCharacter(const ZCharacter& character);
    void OnClickSelectedCharacter(size_t slot);
    // Tells the player when it does not hold.
    bool CheckNotEmpty() const;
    void _RefreshListSelectedCharacter();

    // False, and grey, for an elite without tries.
    bool RefreshFight();
    void _OnClickYes();
    void _OnRequestMatchComplete(int errCode, const ZClientV2::ZResponse* answer);
    static void _OnClickReturnCrusade();

    engine::Bound<CUxScrollView> mCharScrollView;
    UxTabs mTabs;
    std::unique_ptr<PartyStage> mStage;
    Parties::Members mSelection;
    int mPartyIndex = 0;
};
