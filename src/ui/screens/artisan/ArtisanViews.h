#pragma once

#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/inventory/CCatalog.h"

class CArtisanPanel;
class CItemSmall;
class CUxScrollView;
class ZItem;

// The hero whose tablet lies on the bench.
class CArtisanPanel_Hero final : public UxPart {
public:
    CArtisanPanel_Hero(engine::SceneObject* root, CArtisanPanel& bench);
    void Reload() const;

private:
    void ActionChangeHero() const;

    CArtisanPanel& mBench;
};

// What lies in the gem box: the tablets, or the gems of one element.
class CArtisanPanel_Item final : public UxPart {
public:
    CArtisanPanel_Item(engine::SceneObject* root, CArtisanPanel& bench);
    ~CArtisanPanel_Item() override;

    void Reload();
    void Clear();

private:
    void ActionFilter(int filter);
    void AddCell(const std::shared_ptr<ZItem>& item);
    void ActionSelectItem(const std::shared_ptr<ZItem>& item);
    void ShowCounts() const;

    CArtisanPanel& mBench;
    engine::Bound<CUxScrollView> mScroll;
    UxTabs mFilters;
    CCatalog<CItemSmall> mItemCollection;
};

// The hero's tablet with its five sockets, and what they give him.
class CArtisanPanel_Tablet final : public UxPart {
public:
    CArtisanPanel_Tablet(engine::SceneObject* root, CArtisanPanel& bench);

    // With effects, what was put on or taken off since the last time flares up.
    void Reload(bool isPlayFX) const;

private:
    void ReloadSlot(size_t slot, const std::string& itemID, bool isPlayFX) const;
    void ReloadAbilities() const;
    void OnClickSlot(size_t slot) const;

    CArtisanPanel& mBench;
};
