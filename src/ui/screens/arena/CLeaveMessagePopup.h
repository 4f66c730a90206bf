#pragma once

#include "ui/framework/CUxBase.h"

class CUxScrollView;
struct ZPKMessage;

// What the winner of a bout may leave for the loser to read: one of a few sentences. Closing the popup leaves
// the one that is ticked, too.
class CLeaveMessagePopup final : public CUxBase {
public:
    // Gets the ID of the sentence.
    void SetAction(engine::Callback<const std::string&> action) { mAction = std::move(action); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { OnClickClose(); }
    void OnClickConfirm() { mAction(mPokeID); }
    void OnClickClose();
    void ShowMessage(engine::SceneObject& row, const ZPKMessage& message);
    void Choose(const std::string& id, const engine::Bound<>& tick);

    engine::Bound<CUxScrollView> mScrollView;
    engine::Bound<> mLastSelectedCheckbox;
    std::string mPokeID;
    engine::Callback<const std::string&> mAction;
};
