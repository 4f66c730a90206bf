/*
 * Sends the player's requests to equip, remove, upgrade and sell gems and tablets to the server,
 * and counts the loose ones. Requests other than sales check their pieces and the hero first and
 * return false without sending if one is missing. The answer arrives later, through an event of
 * this class or, for a sale, through the caller's own callback. Nothing here changes the items
 * themselves.
 */
#include "model/gems/ZArtisan.h"

#include "model/account/ZVIP.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ItemTypes.h"
#include "model/profile/ZUserProfile.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/CUxManager.h"

#include <boost/json.hpp>

namespace {

// True means only that the request was handed over; how it went is known from `answered`.
bool Send(EOnlineAction action, const engine::JsonObject& arguments, ServerAnswered answered) {
    AskServer(action, arguments, std::move(answered));
    return true;
}

// Those of the player that sit in no tablet.
template <class Kind>
int CountLoose(VORN::EItemType type) {
    ZUserProfile::Items items;
    if (const ZUserProfile* player = ZUserProfile::Instance()) player->FilterItemByType(items, type);
    return static_cast<int>(std::ranges::count_if(items, [](const std::shared_ptr<ZItem>& item) {
        // Counts entries and not units, so a stack of 5 adds 1. The cast also turns away null
        // items, as it gives null for them.
        const auto* piece = dynamic_cast<const Kind*>(item.get());
        return piece && piece->Quantity > 0 && !piece->isEquiped;
    }));
}

}  // namespace

bool ZArtisan::EquipGem(const ZGem* gem, int slotIndex) {
    const std::shared_ptr<ZCharacter> hero = Character();
    if (!gem || !hero) return false;
    // Shown only after the checks, so a refused call does not put up the loading screen.
    if (CUxManager* screens = CUxManager::Existing()) screens->ShowLoading();
    return Send(EOnlineAction::GemEquip, {{"heroID", hero->_ID()}, {"gemID", gem->_ID}, {"index", slotIndex}},
                Raising(OnEquipedGem));
}

bool ZArtisan::EquipRecipe(const ZRecipe* tablet) {
    const std::shared_ptr<ZCharacter> hero = Character();
    if (!tablet || !hero) return false;
    return Send(EOnlineAction::RecipeEquip, {{"heroID", hero->_ID()}, {"tabletID", tablet->_ID}},
                Raising(OnEquipedRecipe));
}

bool ZArtisan::RemoveGemWithDelete(const ZGem* gem) {
    return RemoveGem(gem, Removal::Destroy, OnRemovedWithDeleteGem);
}

bool ZArtisan::RemoveGemWithoutDelete(const ZGem* gem) {
    return RemoveGem(gem, Removal::PayAndKeep, OnRemovedWithoutDeleteGem);
}

bool ZArtisan::RemoveRecipeWithDelete(const ZRecipe* tablet) {
    return RemoveRecipe(tablet, Removal::Destroy, OnRemovedWithDeleteRecipe);
}

bool ZArtisan::RemoveRecipeWithoutDelete(const ZRecipe* tablet) {
    return RemoveRecipe(tablet, Removal::PayAndKeep, OnRemovedWithoutDeleteRecipe);
}

bool ZArtisan::RemoveGem(const ZGem* gem, Removal removal, AnswerEvent& done) {
    const std::shared_ptr<ZCharacter> hero = Character();
    if (!gem || !hero) return false;
    // The number behind `removal` goes to the server, so renumbering Removal would change what is
    // asked of it.
    return Send(EOnlineAction::GemRemove,
                {{"heroID", hero->_ID()}, {"gemID", gem->_ID}, {"costRemove", static_cast<int>(removal)}},
                Raising(done));
}

bool ZArtisan::RemoveRecipe(const ZRecipe* tablet, Removal removal, AnswerEvent& done) {
    const std::shared_ptr<ZCharacter> hero = Character();
    if (!tablet || !hero) return false;
    // A hero has only one.
    return Send(EOnlineAction::RecipeRemove,
                {{"heroID", hero->_ID()}, {"costRemove", static_cast<int>(removal)}}, Raising(done));
}

bool ZArtisan::UpgradeGem(const ZGem* upgraded, const ZGem* fed) {
    // The hero is not part of the message, yet there must be one for the request to go out.
    if (!upgraded || !fed || !Character()) return false;
    return Send(EOnlineAction::GemUpgrade, {{"gemID", upgraded->_ID}, {"feedID", fed->_ID}},
                Raising(OnUpgradedGem));
}

// Needs no hero and raises no event; whoever sells gets the answer directly.
bool ZArtisan::SellGem(std::string_view gemID, ServerAnswered answered) {
    return Send(EOnlineAction::GemSell, {{"gemID", gemID}}, std::move(answered));
}

bool ZArtisan::SellRecipe(std::string_view tabletID, ServerAnswered answered) {
    return Send(EOnlineAction::RecipeSell, {{"tabletID", tabletID}}, std::move(answered));
}

// The event is held by reference until the answer comes, so it must outlive the request and can't
// be a local. A null answer becomes Answer::Missing(), so listeners get an object in either case.
ServerAnswered ZArtisan::Raising(AnswerEvent& event) {
    return {this, [&event](const Answer* answer) { event.Raise(answer ? *answer : Answer::Missing()); }};
}

// Without a VIP row the limit is 0.
int ZArtisan::MaxGemContain() const {
    const std::shared_ptr<ZVIPInfo> vip = ZVIP::InfoOfPlayer();
    return vip ? vip->MaxGem : 0;
}

int ZArtisan::MaxRecipeContain() const {
    const std::shared_ptr<ZVIPInfo> vip = ZVIP::InfoOfPlayer();
    return vip ? vip->MaxRecipe : 0;
}

// Goes through the items anew at each call; mGemCount keeps the result of the latest one.
int ZArtisan::GemCount() {
    mGemCount = CountLoose<ZGem>(VORN::EItemType::gem);
    return mGemCount;
}

int ZArtisan::RecipeCount() {
    mRecipeCount = CountLoose<ZRecipe>(VORN::EItemType::tablet);
    return mRecipeCount;
}
