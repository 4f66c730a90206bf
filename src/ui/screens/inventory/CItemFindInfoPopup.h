#pragma once

#include "ui/framework/CUxBase.h"

class ZItemInfo;

// Tells in words where an item is found.
class CItemFindInfoPopup : public CUxBase {
public:
    void SetItemInfo(const ZItemInfo& info);

protected:
    void OnInit() override;
    void OnBack() override { Close(); }
};
