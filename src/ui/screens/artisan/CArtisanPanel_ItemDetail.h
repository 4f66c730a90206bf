#pragma once

#include "ui/framework/UxView.h"

class CArtisanPanel;
class ZGem;
class ZItem;
class ZRecipe;

// One gem or tablet: what it does for the hero, and what can be done with it.
class CArtisanPanel_ItemDetail final : public UxPart {
public:
    CArtisanPanel_ItemDetail(engine::SceneObject* root, CArtisanPanel& bench);

    void ShowItem(const std::shared_ptr<ZItem>& item);
    void Reload() const;
    // By some hero.
    bool IsWorn() const;

private:
    void ShowButtons(const ZGem* gem, const ZRecipe* tablet) const;
    void OnClickEquip() const;
    bool CanEquipRecipe(ZRecipe& tablet) const;
    // Back into the box, for its price.
    void OnClickRemoveWithoutDelete() const;
    void OnClickRemoveWithDelete() const;
    void OnClickUpgrade() const;
    // Back to the tablet, behind the spinner; not for a request that was never sent.
    void Await(bool isSent) const;

    CArtisanPanel& mBench;
    std::shared_ptr<ZItem> mSelectedItem;
};
