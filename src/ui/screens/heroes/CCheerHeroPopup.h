#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/heroes/CheerSlot.h"

class CHeroInfoCheerBoard;

// What a hero's cheering adds, now and with his next star, and its price or what it waits for.
class CCheerHeroPopup final : public CUxBase {
public:
    // Both before it is entered.
    void SetCheerBoard(CHeroInfoCheerBoard* board);
    void SetCheerHeroSlot(CheerSlot slot) { mSlot = std::move(slot); }

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

    void ShowBonuses();
    void ShowOffer();
    void OnClickEquipItem();
    void OnProcessComplete();

    engine::Ref<CHeroInfoCheerBoard> cheerBoard;
    CheerSlot mSlot;
};
