/*
 * Declares the screen that feeds one gem to another. Its state is the focus, the two chosen gems,
 * the tab and the cells of the grid; the Refresh methods are const and draw from it, while taps
 * and the answer to the request change it and then have it redrawn.
 */
#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/artisan/GemBox.h"
#include "ui/screens/common/CCatalog.h"

class CItemSmall;
class CUxScrollView;
class ZItem;

// A gem grows by a level when it is fed another of its element, if luck has it.
class CUpgradeGemPanel final : public CUxBase {
public:
    CUpgradeGemPanel();
    ~CUpgradeGemPanel() override;

private:
    // Which socket a tap in the grid fills.
    enum class EControlStatus { FocusPickItem, FocusFeedItem };

    void OnInit() override;
    void OnEnter() override;
    bool OnInvisible() override;
    void OnBack() override;

    void ActionFocusPickItem();
    void ActionFocusFeedItem();
    void FilterGem(VORN::EArtisanFilter filter);
    void AddCell(const std::shared_ptr<ZGem>& gem);
    void ActionSelectItem(const std::shared_ptr<ZItem>& item);

    void Reload();
    void Refresh() const;
    void Refresh_Formular() const;
    void Reload_FormularSlot(std::string_view slot, const ZGem* gem, int moreLevels, bool isLocked) const;
    void Reload_FormularSuccessRate() const;
    void Refreshload_StatUpgrade() const;
    static void ShowAbility(engine::SceneObject& row, const ZGem& gem, size_t place);
    void Refreshload_GemDetailView() const;
    void Refresh_GemState() const;

    void ActionUpgrade();
    void OnUpgradedGem(const Answer& answer);

    EControlStatus m_eControlStatus = EControlStatus::FocusFeedItem;
    // Either may be null. A fed gem is held only while the focus is on the feed socket, and it
    // shares the element of the picked one.
    std::shared_ptr<ZGem> m_pPickGem, m_pFeedGem;
    engine::Bound<CUxScrollView> m_scvGems;
    UxTabs m_tabsFilter;
    VORN::EArtisanFilter m_eFilterType = VORN::EArtisanFilter::Arcane;
    CCatalog<CItemSmall> m_pGemCollection;
    // What the upgrade cost when it was asked for; the answer is judged and reported by it.
    int m_OldPickGemPrice = 0;
};
