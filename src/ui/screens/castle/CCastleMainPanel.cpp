/*
 * Lists the castles of the chosen chapter with their owners and keeps the times in the rows
 * current. A choice of tab leads to _SetChapter, which asks the server only about castles that are
 * due. With or without a request, the way ends in _Refresh, which fills the list from
 * ZCastleManager. OnUpdateUx has to be called by the panel's holder, or the times stand still.
 */
#include "ui/screens/castle/CCastleMainPanel.h"

#include "core/CGameUtility.Text.h"
#include "features/ZCastleManager.h"
#include "model/castle/ZCastleOwner.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/castle/CastleRows.h"

#include <boost/json.hpp>

CCastleMainPanel::CCastleMainPanel(engine::SceneObject* root)
    : UxPart(root), mBoardCastle(Need<CUxScrollView>("Castles/Scroll")) {
    mChapters.Bind(Need("Chapters//Grid"), {{"0"}, {"1"}, {"2"}, {"3"}},
                   Own<int>(&CCastleMainPanel::_SetChapter));
    Hide();
}

void CCastleMainPanel::SetActive(bool active) {
    Show(active);
    // A negative index means that no chapter is chosen yet, and the first tab is taken then.
    // Otherwise the last chapter is selected again.
    if (active) mChapters.Select(std::max(mChapters.Current(), 0));
}

void CCastleMainPanel::_SetChapter(int chapter) {
    const std::vector<int> due = ZCastleManager::Instance()->GetCastleIDsNeedUpdateLayout(chapter);
    due.empty() ? _Refresh() : _OnCastleGetOwnerLayout(due);
}

void CCastleMainPanel::_OnCastleGetOwnerLayout(const std::vector<int>& nodeIDs) {
    // Castles without an answer show as nobody's, and the next visit asks again.
    const auto refused = [this, nodeIDs] {
        _Refresh();
        for (const int nodeID : nodeIDs) ZCastleManager::Instance()->SetCastleOwnerUpdateTime(nodeID, 0);
    };
    // The IDs travel as one text, so 3 and 7 are sent as "3|7".
    Send(EOnlineAction::CastleGetOwnerLayout,
         {{"nodeIDs", CGameUtility::ConvertArrayIntToString(nodeIDs, '|')}},
         &CCastleMainPanel::_OnCastleGetOwnerLayoutComplete, refused);
}

void CCastleMainPanel::_OnCastleGetOwnerLayoutComplete(const Answer& answer) {
    if (const engine::Json* lords = answer.ProfilePart("CastleLayout")) {
        // The owners are keyed by castle ID. A key that is not a number is passed over and the
        // rest are still stored.
        for (const auto& [node, lord] : engine::Members(*lords)) {
            if (const auto nodeID = engine::ParseNumber<int>(node))
                ZCastleManager::Instance()->SetCastleOwnerData(*nodeID, &lord);
        }
    }
    _Refresh();
}

void CCastleMainPanel::_Refresh() {
    // The chapter is read now and not carried with the request, so a late answer draws the tab
    // that is open and not the one that asked.
    auto owners = ZCastleManager::Instance()->GetCastleOwners(mChapters.Current());
    // This has to come before the list is filled, which moves `owners` away.
    May("Nothing").Show(owners.empty());
    mTimer.SetCountDown(1);
    mBoardCastle->Fill<CUxCastleItem>(
        this, std::move(owners),
        [](CUxCastleItem& row, const std::shared_ptr<ZCastleOwner>& owner) { row.SetData(owner); });
}

void CCastleMainPanel::OnUpdateUx(float seconds) {
    mTimer.Update(seconds);
    if (!mTimer.IsJustDone()) return;
    // The countdown runs once, so it is started again here for the next second.
    mTimer.SetCountDown(1);
    for (const CUxScrollView::Item& row : mBoardCastle->GetListItems()) {
        if (row) engine::Need<CUxCastleItem>(row.Get(), "")->RefreshTime();
    }
}
