#pragma once

#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/CCatalog.h"

namespace VORN {
enum class EArtisanFilter;
}  // namespace VORN
class CArtisanPanel;
class CItemSmall;
class CSelectCharacterPopup;
class CUxScrollView;
class ZItem;

// The hero whose tablet lies on the bench.
class CArtisanPanel_Hero final : public UxPart {
public:
    CArtisanPanel_Hero(engine::SceneObject* root, CArtisanPanel& bench);
    void Reload() const;
    void OnExit() { m_pSelectCharacterPopup = nullptr; }

private:
    void ActionChangeHero();

    CArtisanPanel& mBench;
    std::shared_ptr<CSelectCharacterPopup> m_pSelectCharacterPopup;
};

// What lies in the gem box: the tablets, or the gems of one element.
class CArtisanPanel_Item final : public UxPart {
public:
    CArtisanPanel_Item(engine::SceneObject* root, CArtisanPanel& bench);
    ~CArtisanPanel_Item() override;

    void Reload();
    void Clear();
    // Shows it in place of the hero's tablet, also one that he wears.
    void ActionSelectItem(const std::shared_ptr<ZItem>& item);

private:
    void ActionFilter(int tab);
    void FilterGem(VORN::EArtisanFilter filter);
    void FilterRecipe();
    void AddCell(std::unique_ptr<CItemSmall> cell);
    void ReloadItemState() const;
    void ShowCounts() const;

    CArtisanPanel& mBench;
    engine::Bound<CUxScrollView> mScroll;
    UxTabs mFilters;
    CCatalog<CItemSmall> mItemCollection;
    std::shared_ptr<ZItem> m_pSelectedItem;
};

// The hero's tablet with its five sockets.
class CArtisanPanel_Tablet final : public UxPart {
public:
    CArtisanPanel_Tablet(engine::SceneObject* root, CArtisanPanel& bench);

    // With effects, what was put on or taken off since the last time flares up.
    void Reload(bool isPlayFX) const;
    // A gem, or behind the five the tablet, is on its way there.
    void AwaitSlot(size_t slot) const;

private:
    void ReloadSlot(size_t slot, const std::string& itemID, bool isPlayFX) const;
    void OnClickSlot(size_t slot) const;

    CArtisanPanel& mBench;
};

// What the hero's tablet gives him, on a sheet over it; and its glow, which tells that it works.
class CArtisanPanel_TabletDetail final : public UxPart {
public:
    explicit CArtisanPanel_TabletDetail(engine::SceneObject* tabletView);

    // After a change the glow flares up.
    void Reload(bool isOnEnter);

private:
    void ActionShowDetail(bool isShown);

    bool m_isShown = false;
};
