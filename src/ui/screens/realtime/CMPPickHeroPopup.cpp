/*
 * Lets the player mark exactly three of his heroes and hands their IDs to whoever listens to
 * OnComplete. The rows themselves hold the selection: Chosen gathers it afresh from the list each
 * time, so there is no second record to keep in step. Every tap on a row ends in
 * ShowWhetherComplete, which opens the confirm button at three.
 */
#include "ui/screens/realtime/CMPPickHeroPopup.h"

#include "engine/Text.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/HeroSlots.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/Lobby.h"

namespace {

constexpr size_t TeamSize = 3;

}  // namespace

void CMPPickHeroPopup::OnInit() {
    mScroll = Need<CUxScrollView>("//Scroll");
    mConfirm = OnTap("Board/Bot/Confirm", &CMPPickHeroPopup::OnClickDonate);
    for (const char* button : {"Dim", "//Exit"}) OnTap(button, &CMPPickHeroPopup::Close);
}

void CMPPickHeroPopup::OnEnter() {
    mScroll->Fill<CUxHeroPickItem>(this, Lobby::Me().ListHero(),
                                   [this](CUxHeroPickItem& row, const std::shared_ptr<ZCharacter>& hero) {
                                       row.Init();
                                       row.SetData(hero);
                                       OnTap(row.Button(), [this, &row] { OnClickSelect(row); });
                                   });
    ShowWhetherComplete();
}

void CMPPickHeroPopup::OnClickSelect(CUxHeroPickItem& hero) {
    // A chosen hero can be tapped even when the team is full; a fourth one is ignored.
    if (hero.IsSelect() || Chosen().size() < TeamSize) hero.Select();
    ShowWhetherComplete();
}

void CMPPickHeroPopup::ShowWhetherComplete() {
    const bool isComplete = Chosen().size() == TeamSize;
    mConfirm->SetInteractable(isComplete);
    mConfirm->SetGray(!isComplete);
}

std::vector<std::string> CMPPickHeroPopup::Chosen() const {
    std::vector<std::string> heroes;
    for (const CUxScrollView::Item& row : mScroll->GetListItems()) {
        // A list item may be empty or lack the component, and is then passed over.
        const auto* hero = row ? row->Get<CUxHeroPickItem>() : nullptr;
        if (hero && hero->IsSelect()) heroes.push_back(hero->Data()->_ID());
    }
    return heroes;
}

void CMPPickHeroPopup::OnClickDonate() {
    // Raised before closing, while the rows still hold the selection.
    OnComplete.Raise(engine::Join(Chosen(), ","));
    Close();
}
