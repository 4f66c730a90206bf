/*
 * Shows the entries of a ZReward in a fixed set of slots and runs an action when the player
 * confirms. Callers set texts, button and reward first; OnEnter then offers defaults, which take
 * effect just where nothing was set, and fills the slots. SetReward does not fill them itself, so
 * the reward must be there before OnEnter. Gem entries use up the profile's list of new gem IDs,
 * and OnExit clears what is left of it.
 */
#include "ui/framework/dialogs/CRewardPopup.h"

#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "engine/widgets/Label.h"
#include "model/gems/ZGem.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/cells/RewardCells.h"

using CLanguageManager::LoadKey;

namespace {

constexpr size_t SlotsInFirstRow = 4;

// Five or six rewards look better with three in the first row.
size_t SlotOf(size_t entry, size_t entries) {
    // With five entries, 0 to 2 keep their places and 3 and 4 go to slots 4 and 5. Slot 3 stays
    // empty, which leaves three above and two below.
    const bool leavesOneFree = entries == 5 || entries == 6;
    return leavesOneFree && entry >= SlotsInFirstRow - 1 ? entry + 1 : entry;
}

// The rarity of the next gem that the server has called new, as a picture; none when there is none.
engine::Sprite* TakeGemBackground() {
    ZUserProfile* profile = ZUserProfile::Instance();
    if (!profile || profile->ListNewGemID().empty()) return nullptr;
    std::vector<std::string>& newGems = profile->ListNewGemID();
    const auto gem = std::dynamic_pointer_cast<ZGem>(profile->GetItem(newGems.front()));
    // The ID goes even if its item is no ZGem, so that the next gem entry gets the next ID.
    newGems.erase(newGems.begin());
    return gem ? CGemSmall::RarityFrame(*gem) : nullptr;
}

}  // namespace

void CRewardPopup::OnInit() {
    mPopupName = Need<engine::Label>("Board/Title/Text");
    mDescription = Need<engine::Label>("Board/Reward/Description");
    mButtonName = Need<engine::Label>("Board/Confirm/Text");
    mConfirm = OnTap("Board/Confirm", &CRewardPopup::Dismiss);
    for (CUxSampleItem* slot : Need("Board/Reward")->GetAllBelow<CUxSampleItem>())
        mListReward.emplace_back(slot);
}

void CRewardPopup::SetReward(std::shared_ptr<ZReward> reward) {
    mReward = std::move(reward);
    // Dismiss runs mAction right here, so an action has to be set before an empty reward.
    if (!mReward) Dismiss();
}

void CRewardPopup::SetReward(const engine::Json& rewardData) {
    if (!mReward) mReward = std::make_shared<ZReward>();
    if (const auto error = mReward->LoadJSON(rewardData)) engine::LogError("bad reward: " + error->text);
}

void CRewardPopup::SetTitle(std::string_view titleKey) {
    // The flag falls with the first call, and later ones, such as that of OnEnter, change nothing.
    if (std::exchange(mIsSetTitle, false)) mPopupName->SetText(LoadKey(titleKey));
}

void CRewardPopup::SetDescriptionKey(std::string_view desKey) {
    SetDescription(desKey.empty() ? "" : LoadKey(desKey));
}

void CRewardPopup::SetDescription(std::string des) {
    if (!std::exchange(mIsSetDescription, false)) return;
    mDescription.Show(!des.empty());
    mDescription->SetText(std::move(des));
}

void CRewardPopup::SetButton(std::string_view texture, std::string_view buttonKey, bool isEnable) {
    if (!std::exchange(mIsSetButton, false)) return;
    mConfirm->SetImage(CUxAssetManager::LoadAtlas_General(texture));
    mConfirm->SetEnable(isEnable);
    mButtonName->SetText(LoadKey(buttonKey));
}

void CRewardPopup::OnEnter() {
    SetTitle("_main_titleReward");
    SetDescriptionKey("");
    SetButton("", "_main_btnConfirm", true);
    FillSlots();
}

void CRewardPopup::FillSlots() {
    // Slots that get no entry, such as the one SlotOf skips, must not stay visible.
    for (const engine::Bound<CUxSampleItem>& slot : mListReward) slot.Hide();
    const std::vector<RewardEntry> entries = mReward ? ListRewards(*mReward) : std::vector<RewardEntry>();
    Need("Board/Reward/Rewards_2").Show(entries.size() > SlotsInFirstRow);
    for (size_t index = 0; index < entries.size(); ++index) {
        const size_t place = SlotOf(index, entries.size());
        // Places rise with the index, so once one lies beyond the slots the rest do too, and those
        // rewards are not shown.
        if (place >= mListReward.size()) break;
        const RewardEntry& entry = entries[index];
        const engine::Bound<CUxSampleItem>& slot = mListReward[place];
        slot->SetData(entry.picture, "x " + engine::ToText(entry.amount));
        slot->SetBackground(entry.isGem ? TakeGemBackground() : nullptr);
        slot.Show();
    }
}

void CRewardPopup::OnExit() {
    mAction = nullptr;
    ZUserProfile* profile = ZUserProfile::Instance();
    if (!profile) return;
    if (profile->IsTutorial()) CTutorialManager::Instance()->LoadTutorialMainMenu(*this, "exit");
    // Otherwise the gems of a later reward would take their backgrounds from IDs left over from
    // this one.
    profile->ListNewGemID().clear();
}

void CRewardPopup::Dismiss() {
    mAction();
    Close();
}
