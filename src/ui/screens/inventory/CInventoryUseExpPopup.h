#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class CAutoCastCompoment;

// Gives potions of experience to heroes and pets.
class CInventoryUseExpPopup : public CUxBase {
public:
    std::shared_ptr<CAutoCastCompoment> mAutoCastComponent;  // the floating texts of the screen below
    engine::Event<> OnPopupClose;
};
