#pragma once

#include "ui/framework/CUxBase.h"

class CArtisanPanel_Hero;
class CArtisanPanel_Item;
class CArtisanPanel_ItemDetail;
class CArtisanPanel_Tablet;
class CArtisanPanel_TabletDetail;
class ZCharacter;
class ZItem;

// The artisan's bench: a hero's tablet with five gems round it, and the gem box beside it.
class CArtisanPanel final : public CUxBase {
public:
    CArtisanPanel();
    ~CArtisanPanel() override;

    // A gem or tablet, in place of the hero's own tablet.
    void ShowItem(const std::shared_ptr<ZItem>& item);
    // The same for one that the hero wears; nothing for none.
    void PickItem(const std::shared_ptr<ZItem>& item);
    void ShowTablet();
    // The same, while a gem, or behind the five the tablet, is on its way there.
    void AwaitSlot(size_t slot);
    // Whose tablet it is.
    void SelectHero(const std::shared_ptr<ZCharacter>& hero);

    // The tab of the gem box, which the views forget with each scene.
    int FilterType = 0;

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnInvisible() override;
    void OnExit() override;
    void OnBack() override;

    void Reload(bool withEffects);
    // A gem or tablet was put on or taken off, or the server refused.
    void OnAnswer(const Answer& answer);

    std::unique_ptr<CArtisanPanel_Hero> mHeroView;
    std::unique_ptr<CArtisanPanel_Item> mItemView;
    std::unique_ptr<CArtisanPanel_ItemDetail> mItemDetailView;
    std::unique_ptr<CArtisanPanel_Tablet> mTabletView;
    std::unique_ptr<CArtisanPanel_TabletDetail> mTabletDetailView;
};
