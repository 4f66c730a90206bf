#pragma once

#include "engine/scene/Bound.h"

#include <deque>
#include <string>

namespace engine {
class Animator;
class Label;
}  // namespace engine

// The gold and the items that the team has found, as the overlay counts them.
class DropCounters : public engine::Object {
public:
    // Shows both. In a scene without an overlay nothing is seen.
    DropCounters();

    // The counter runs up to the new sum.
    void AddGold(int amount);
    // Items wait in line, and are shown one after the other.
    void AddItem(std::string itemID) { mItemDropIDList.push_back(std::move(itemID)); }
    void UpdateReceivedItemEffect(float dt);

private:
    void AnimateCoinEarned(float value);
    void ShowItem(int slot, const std::string& itemID) const;
    void ShowCount(int slot) const;

    engine::Bound<> mItemDropUIPanel;
    engine::Bound<engine::Label> mCoinNumber;
    engine::Bound<engine::Animator> mCointUIAnimator;

    int mCoinDropEarned = 0;
    std::deque<std::string> mItemDropIDList;
    int mTotalItemEarned = 0;
    float m_Timer = 0;  // seconds until the next item
};
