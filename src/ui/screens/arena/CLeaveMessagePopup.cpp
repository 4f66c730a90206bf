/*
 * Lists the sentences of the message table, keeps a tick on one of them and hands its ID to the
 * callback. Filling the rows ticks the first one if nothing is chosen yet; from then on each tap
 * goes through Choose, which moves the tick and the ID together.
 */
#include "ui/screens/arena/CLeaveMessagePopup.h"

#include "data/CLanguageManager.h"
#include "model/arena/ArenaRows.h"
#include "tables/CDataManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"

void CLeaveMessagePopup::OnInit() {
    mScrollView = Need<CUxScrollView>("//Scroll");
    OnTap("//ConfirmBtn", &CLeaveMessagePopup::OnClickConfirm);
    OnTap("//Exit", &CLeaveMessagePopup::OnClickClose);
}

void CLeaveMessagePopup::OnEnter() {
    mScrollView->Fill<engine::SceneObject>(
        this, CDataManager::Instance()->ListPKMessage(),
        [this](engine::SceneObject& row, const auto& message) { ShowMessage(row, *message); });
}

void CLeaveMessagePopup::ShowMessage(engine::SceneObject& row, const ZPKMessage& message) {
    SetText(row, "//Text", CLanguageManager::LoadKey(message.PKMessage));
    const auto tick = engine::Need(&row, "//Check");
    tick.Hide();
    OnTap(engine::Need<CUxButton>(&row, "BG"), [this, id = message.ID, tick] { Choose(id, tick); });
    // The first is ticked to begin with.
    if (mPokeID.empty()) Choose(message.ID, tick);
}

// Hiding comes before showing, so that a second tap on the ticked row leaves it ticked.
void CLeaveMessagePopup::Choose(const std::string& id, const engine::Bound<>& tick) {
    if (mLastSelectedCheckbox) mLastSelectedCheckbox.Hide();
    mLastSelectedCheckbox = tick;
    mLastSelectedCheckbox.Show();
    mPokeID = id;
}

// If the table has no rows, the callback gets an empty ID.
void CLeaveMessagePopup::OnClickClose() {
    Close();
    mAction(mPokeID);
}
