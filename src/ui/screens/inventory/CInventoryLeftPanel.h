#pragma once

#include "data/SettingTypes.h"
#include "engine/Event.h"
#include "ui/framework/buttons/UxTabs.h"

// The tabs of the inventory, with their marks for new gems and gift boxes.
class CInventoryLeftPanel : public engine::Object {
public:
    using EBoardType = EInventoryBoardType;

    CInventoryLeftPanel(engine::SceneObject* bar, EBoardType defaultBoard);

    // Opens the default board, or the one from which the player went to look for an item.
    void OnEnter();
    void RefreshTabStatus();

    engine::Event<EBoardType> OnRequestChangeBoard;

private:
    void _RequestChangeBoard(int tab) { OnRequestChangeBoard.Raise(static_cast<EBoardType>(tab)); }
    void OnGiftClick();

    const EBoardType DefaultBoard;
    UxTabs mTabs;
    engine::Bound<> mGemTabNotification, mGiftTabNotification;
};
