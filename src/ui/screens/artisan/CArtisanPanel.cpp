/*
 * Joins the views of the artisan's bench and passes events between them. The selected hero lives
 * in ZArtisan, where the views read it, so SelectHero sets it before anything is redrawn. The item
 * sheet and the tablet take each other's place through ShowItem and ShowTablet. Requests sent by
 * the item sheet come back as ZArtisan events to OnAnswer, which redraws all from the model.
 */
#include "ui/screens/artisan/CArtisanPanel.h"

#include "data/CUserCache.h"
#include "model/gems/ZArtisan.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/artisan/ArtisanViews.h"
#include "ui/screens/artisan/CArtisanPanel_ItemDetail.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/training/Workshop.h"

CArtisanPanel::CArtisanPanel() {
    ZArtisan& artisan = *ZArtisan::Instance();
    // All six outcomes need the same redraw, so they share one handler.
    for (ZArtisan::AnswerEvent* answer :
         {&artisan.OnEquipedGem, &artisan.OnEquipedRecipe, &artisan.OnRemovedWithDeleteGem,
          &artisan.OnRemovedWithDeleteRecipe, &artisan.OnRemovedWithoutDeleteGem,
          &artisan.OnRemovedWithoutDeleteRecipe})
        answer->Add(this, &CArtisanPanel::OnAnswer);
}

// The views are whole types only here, which their unique_ptr needs to destroy them.
CArtisanPanel::~CArtisanPanel() = default;

void CArtisanPanel::OnInit() {
    mHeroView = std::make_unique<CArtisanPanel_Hero>(Need("HeroView"), *this);
    mItemView = std::make_unique<CArtisanPanel_Item>(Need("ItemView"), *this);
    mItemDetailView = std::make_unique<CArtisanPanel_ItemDetail>(Need("ItemDetailView"), *this);
    mTabletView = std::make_unique<CArtisanPanel_Tablet>(Need("TabletView"), *this);
    // Shares its scene object with the tablet view above.
    mTabletDetailView = std::make_unique<CArtisanPanel_TabletDetail>(Need("TabletView"));
}

void CArtisanPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond});
    // The hero comes first, since ShowTablet reloads the abilities of whoever is selected.
    SelectHero(Me().GetHero(CUserCache::GetSelectedHero()));
    ShowTablet();
    Lobby::SaveTutorialCheckPoint("artisan", true, true);
}

bool CArtisanPanel::OnInvisible() {
    // The next Reload fills the list again.
    mItemView->Clear();
    return true;
}

void CArtisanPanel::OnExit() { mHeroView->OnExit(); }

void CArtisanPanel::OnBack() { CUxManager::Instance()->GoBack(); }

void CArtisanPanel::SelectHero(const std::shared_ptr<ZCharacter>& hero) {
    ZArtisan::Instance()->SelectCharacter(hero);
    Reload(false);
    // The conditions for a tablet depend on the hero, so an open sheet is worked out anew.
    mItemDetailView->Reload();
    // What somebody else wears cannot be taken off here.
    if (mItemDetailView->IsWorn()) ShowTablet();
}

void CArtisanPanel::Reload(bool withEffects) {
    mHeroView->Reload();
    mItemView->Reload();
    mTabletView->Reload(withEffects);
    // The flag is reversed: a reload without effects counts as entering.
    mTabletDetailView->Reload(!withEffects);
}

void CArtisanPanel::ShowItem(const std::shared_ptr<ZItem>& item) {
    mTabletView->Hide();
    mItemDetailView->ShowItem(item);
}

// Goes through the list, so that the selection there follows too.
void CArtisanPanel::PickItem(const std::shared_ptr<ZItem>& item) { mItemView->ActionSelectItem(item); }

void CArtisanPanel::ShowTablet() {
    mItemDetailView->Hide();
    mTabletView->Show();
    mTabletDetailView->Reload(true);
}

void CArtisanPanel::AwaitSlot(size_t slot) {
    ShowTablet();
    mTabletView->AwaitSlot(slot);
}

void CArtisanPanel::OnAnswer(const Answer& answer) {
    // Comes before the check for an open panel, so the loading screen also goes when the player
    // has left meanwhile.
    CUxManager::Instance()->HideLoading();
    if (!IsOpen()) return;
    if (!answer.IsSuccess()) return Workshop::TellRefusal(answer);
    ShowTablet();
    Reload(true);
}
