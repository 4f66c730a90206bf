#pragma once

#include "ui/framework/UxView.h"

class ZShopItemInfo;

// What somebody gets for a shop item: its picture, name and description, and how many.
class CSingleItemShopDisplay final : public UxPart {
public:
    using UxPart::UxPart;
    void Show(const ZShopItemInfo& offer) const;
};
