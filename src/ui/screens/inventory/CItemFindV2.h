#pragma once

#include "engine/Event.h"
#include "ui/screens/inventory/ItemPage.h"

class CUxScrollView;
class ZNodeInfo;

// The nodes of the campaign that drop an item. A tap on one that is open leads there.
class CItemFindV2 : public ItemPage {
public:
    using ItemPage::ItemPage;

    // The item goes on at the end of the trail, unless it stands there.
    void OnEnter(const std::string& itemFindID, Trail trail);
    void HideFindPanel();

    // How the player has left it, for the page that opened it.
    engine::Event<> OnClickBack, OnClickExit;  // by its button; by the dim layer
    engine::Event<size_t> OnStepBack;          // to that step of the trail
    engine::Event<> OnLeaveForNode;

private:
    void ShowPlace(engine::SceneObject& row, const ZNodeInfo& node);
    void OnClickPlace(const ZNodeInfo& node);
    void OnClickTrackingIcon(size_t step) override;
    void Leave(const engine::Event<>& way);

    engine::Bound<CUxScrollView> mBoard;
};
