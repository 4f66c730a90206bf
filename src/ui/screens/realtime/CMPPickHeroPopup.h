#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class CUxHeroPickItem;
class CUxScrollView;

// Three heroes of the player, for a real-time match.
class CMPPickHeroPopup : public CUxBase {
public:
    // Gets their IDs: "h2,h3,h18".
    engine::Event<const std::string&> OnComplete;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

private:
    void OnClickSelect(CUxHeroPickItem& hero);
    void OnClickDonate();
    void ShowWhetherComplete();
    // In the order of the list.
    std::vector<std::string> Chosen() const;

    engine::Bound<CUxScrollView> mScroll;
    engine::Bound<CUxButton> mConfirm;
};
