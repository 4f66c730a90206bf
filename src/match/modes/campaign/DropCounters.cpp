/*
 * Shows the gold and items collected in a battle on the play screen. Gold counts up smoothly to a
 * total that is raised at once, while items wait in a queue and appear one at a time as
 * UpdateReceivedItemEffect is called. Ten item slots and ten badges are used in rotation.
 */
#include "match/modes/campaign/DropCounters.h"

#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "presentation/effects/CItemDropEvent.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Bound;
using engine::May;
using engine::ToText;

namespace {

constexpr float CountSeconds = 1, SecondsPerItem = 2;
// Items take the slots in turn, and their count the badges.
constexpr int Slots = 10;

}  // namespace

DropCounters::DropCounters() {
    engine::SceneObject* overlay = engine::Scene::Find("Canvas/Play");
    mItemDropUIPanel = May(overlay, "ItemDropUI");
    mCointUIAnimator = May<engine::Animator>(overlay, "CoinDropUI");
    mCoinNumber = May<engine::Label>(overlay, "CoinDropUI/Number");
    mCoinNumber->SetText("0");
    May<engine::Label>(mItemDropUIPanel, "Icon_0/Number")->SetText("0");
    mCointUIAnimator.Show();
    mItemDropUIPanel.Show();
}

void DropCounters::AddGold(int amount) {
    // The total jumps at once and the label follows. With 100 earned, 50 more make it count from
    // 100 to 150.
    const int before = std::exchange(mCoinDropEarned, mCoinDropEarned + amount);
    engine::Tween::Start(*this, "gold", static_cast<float>(before), static_cast<float>(mCoinDropEarned),
                         [this](float value) { AnimateCoinEarned(value); }, {.seconds = CountSeconds});
    mCointUIAnimator->SetFlag("PlayAgain", true);
}

void DropCounters::AnimateCoinEarned(float value) {
    const int gold = engine::Truncate(value);
    mCoinNumber->SetText(ToText(gold));
    // Fractions are cut off, so 149.9 does not yet end the animation. If more gold has come in
    // meanwhile, the total is higher and the flag stays on.
    if (gold == mCoinDropEarned) mCointUIAnimator->SetFlag("PlayAgain", false);
}

void DropCounters::UpdateReceivedItemEffect(float dt) {
    // Runs down with an empty queue too, so an item that comes after a pause need not wait.
    if (m_Timer > 0) m_Timer -= dt;
    if (mItemDropIDList.empty() || m_Timer > 0) return;
    m_Timer = SecondsPerItem;
    // The slot comes from the count before this item: the eleventh item finds 10, takes slot 0
    // again and leaves the count at 11 for ShowCount.
    const int slot = mTotalItemEarned++ % Slots;
    ShowItem(slot, mItemDropIDList.front());
    ShowCount(slot);
    mItemDropIDList.pop_front();
}

void DropCounters::ShowItem(int slot, const std::string& itemID) const {
    const std::optional<std::string> picture = CDataManager::Instance()->QuickLookupItemAvatar(itemID);
    // An item without a picture is not shown, but it still counts.
    if (!picture) return;
    // Item places are numbered from 1, badges from 0.
    const auto place = May<engine::Animator>(mItemDropUIPanel, "Item_" + ToText(slot + 1));
    May<engine::Image>(place.Owner(), "Item")->SetSprite(CUxAssetManager::LoadAvatar(*picture));
    place.Show();
    place->Play("FXItemItem_AP");
}

// The next badge takes over with the old count, and its animation turns that into the new one.
void DropCounters::ShowCount(int slot) const {
    // For the tenth item Icon_9 is hidden and Icon_0 appears, going from 9 to 10.
    May(mItemDropUIPanel, "Icon_" + ToText(slot)).Hide();
    const auto badge = May<CItemDropEvent>(mItemDropUIPanel, "Icon_" + ToText((slot + 1) % Slots));
    const auto number = May<engine::Label>(badge.Owner(), "Number");
    number->SetText(ToText(mTotalItemEarned - 1));
    badge.Show();
    badge->SetCounter(mTotalItemEarned);
    badge->SetItemCounterUI(number);
}
