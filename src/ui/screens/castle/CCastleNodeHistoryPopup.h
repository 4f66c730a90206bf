/*
 * Declares the popup that gathers a castle's history and its holders' cards, then draws them.
 */
#pragma once

#include "ui/framework/CUxBase.h"

class ZCastleNodeHistory;

// Who has held a castle.
class CCastleNodeHistoryPopup final : public CUxBase {
public:
    void SetNode(int castleNodeID);

private:
    void OnInit() override { CloseWith({"Dim", "//Exit"}); }
    void OnBack() override { Close(); }

    void _OnCastleNodeHistoryComplete(const Answer& answer);
    void _OnQuerryMembers();
    void ShowLords();

    int mCastleNodeID = 0;
    // Null until SetNode finds a history or the server sends one.
    std::shared_ptr<const ZCastleNodeHistory> mData;
};
