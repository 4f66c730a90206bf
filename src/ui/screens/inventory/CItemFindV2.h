#pragma once

#include "ui/screens/inventory/ItemPage.h"

class CUxScrollView;
class ZNodeInfo;

// The nodes of the campaign that drop an item. A tap on one that is open leads there.
class CItemFindV2 : public ItemSubPage {
public:
    using ItemSubPage::ItemSubPage;

    // The item goes on at the end of the trail, unless it stands there.
    void OnEnter(const std::string& itemFindID, Trail trail);

    engine::Event<> OnLeaveForNode;

private:
    void ShowPlace(engine::SceneObject& row, const ZNodeInfo& node);
    void OnClickPlace(const ZNodeInfo& node);

    engine::Bound<CUxScrollView> mBoard;
};
