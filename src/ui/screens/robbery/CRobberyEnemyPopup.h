#pragma once

#include "ui/framework/CUxBase.h"

struct ZRobberyMatch;

// Somebody whose larder stands open: who guards it, and what lies in it. The player robs him or looks for
// another; whoever has come for revenge has paid for this one.
class CRobberyEnemyPopup final : public CUxBase {
public:
    void SetData(std::shared_ptr<ZRobberyMatch> match, bool isRevenge);

private:
    void OnInit() override;
    bool OnVisible() override;
    void OnBack() override { OnClickClose(); }
    void OnExit() override;

    void _RefreshInfo() const;
    void _RefreshCost() const;
    void _RefreshTeam() const;
    void OnClickClose();
    void OnClickChange();
    void OnClickFight();
    void OnExchangeTicketSuccessful();

    std::shared_ptr<ZRobberyMatch> mMatchData;
    bool mIsRevenge = false;
};
