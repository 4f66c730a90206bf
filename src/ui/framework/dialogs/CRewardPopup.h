#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class Label;
}
class CUxSampleItem;
class ZReward;

// What the player has just received, in up to two rows. Of title, description and button the first setting
// counts.
class CRewardPopup : public CUxBase {
public:
    // None closes it at once, with its action.
    void SetReward(std::shared_ptr<ZReward> reward);
    // The reward part of an answer.
    void SetReward(const boost::json::value& rewardData);
    void SetTitle(std::string_view titleKey);
    // "" hides the description.
    void SetDescriptionKey(std::string_view desKey);
    void SetDescription(std::string des);
    // `texture` is a general picture; without one the button keeps its look.
    void SetButton(std::string_view texture, std::string_view buttonKey, bool isEnable);
    // Runs when the player closes it.
    void SetAction(engine::Callback<> action) { mAction = std::move(action); }

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Dismiss(); }

private:
    void FillSlots();
    void Dismiss();

    std::shared_ptr<ZReward> mReward;
    engine::Bound<engine::Label> mPopupName, mButtonName, mDescription;
    engine::Bound<CUxButton> mConfirm;
    std::vector<engine::Bound<CUxSampleItem>> mListReward;  // the slots of both rows
    engine::Callback<> mAction;
    bool mIsSetTitle = true;  // whether it may still be set
    bool mIsSetDescription = true;
    bool mIsSetButton = true;
};
