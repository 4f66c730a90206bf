#pragma once

#include "ui/framework/CUxBase.h"

class CHeroInfoEquipBoard;

// The item of an equipment slot, or a hero's soul stone; CUserCache tells which.
class CItemEquipPopupV2 : public CUxBase {
public:
    void HidePopup(bool withAnimation);

    engine::Ref<CHeroInfoEquipBoard> ItemEquipBoard;  // that opened it
};
