/*
 * Shows one gem or tablet with its text and the buttons to equip, remove or upgrade it. Reload
 * works out whether the hero meets a tablet's conditions and stores that on the tablet, where the
 * equip button later reads it. Equipping and removing go as requests through ZArtisan, and the
 * bench redraws when the answer comes. Until then the bench shows the hero's tablet again.
 */
#include "ui/screens/artisan/CArtisanPanel_ItemDetail.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/HeroBonuses.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/artisan/CArtisanPanel.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/GemTexts.h"

using CLanguageManager::LoadKey;

namespace {

ZArtisan& Artisan() { return *ZArtisan::Instance(); }

void Warn(std::string_view key) { Dialogs::RefuseWithButton("_txtWarning", LoadKey(key), "_txtCancel"); }

// Grey while the hero does not meet it.
std::string ConditionLine(const std::string& key, bool isMet) {
    const std::string text = LoadKey(key);
    return isMet ? "   " + text + "\n" : "   <color=#7A7A7AFF>" + text + "</color>\n";
}

std::string DescribeGem(const ZGem& gem) {
    const std::string text = LoadKey(gem.Description);
    // Abilities are added only when a hero is selected.
    return Artisan().Character() ? text + "\n\n" + LoadGemAbility(gem) : text;
}

// Notes on the tablet what the hero lacks for it, and says it.
std::string DescribeConditions(ZRecipe& tablet) {
    // Without a hero the two flags on the tablet keep their old values; OnClickEquip also stops in
    // that case.
    const auto hero = Artisan().Character();
    if (!hero) return "";
    const bool isHis = tablet.IsContainHero(hero->_ID()), hasGrade = hero->Grade() >= tablet.Grade(),
               hasStar = hero->Star() >= tablet.Star();
    // All three are needed. A hero of grade 3 with a tablet of grade 4 fails hasGrade, so that
    // line is grey and WillEquip is false even if the rest fits.
    tablet.WillEquip = isHis && hasGrade && hasStar;
    // The count is checked first, so GemsCorrect is asked only about a full set. This decides
    // whether the tablet would work, not whether it can be put on.
    tablet.WillActive = hero->GemTabletData().GemCount() == static_cast<int>(CGemTabletData::SlotCount) &&
                        tablet.GemsCorrect(hero->GemTabletData().ListGemID());
    return LoadKey("_artisan_txtEquipConditions") + "\n" +
           ConditionLine(tablet.CharacterDescription(), isHis) +
           ConditionLine(tablet.GradeDescription(), hasGrade) +
           ConditionLine(tablet.StarDescription(), hasStar) + LoadKey("_artisan_txtActiveConditions") + "\n" +
           ConditionLine(tablet.GemsDescription(), tablet.WillActive);
}

// Whether it has room in the box. The player is told when not.
bool CanRemoveGem() {
    // A gem taken off goes back to the box and needs a free place: 49 of 50 passes, 50 of 50
    // warns. Destroying it needs none, so that way skips this check.
    const bool hasRoom = Artisan().GemCount() < Artisan().MaxGemContain();
    if (!hasRoom) Warn("_artisan_txtYourBagFullGem");
    return hasRoom;
}

bool CanRemoveRecipe() {
    const bool hasRoom = Artisan().RecipeCount() < Artisan().MaxRecipeContain();
    if (!hasRoom) Warn("_artisan_txtYourBagFullRecipe");
    return hasRoom;
}

}  // namespace

CArtisanPanel_ItemDetail::CArtisanPanel_ItemDetail(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench) {
    OnTap("btnCancel", [this] { mBench.ShowTablet(); });
    OnTap("//btnEquip", [this] { OnClickEquip(); });
    OnTap("//btnUpgrade", [this] { OnClickUpgrade(); });
    OnTap("//btnRemove", [this] { OnClickRemoveWithoutDelete(); });
    OnTap("//btnRemoveFree", [this] { OnClickRemoveWithDelete(); });
}

void CArtisanPanel_ItemDetail::ShowItem(const std::shared_ptr<ZItem>& item) {
    mSelectedItem = item;
    Show();
    Reload();
}

void CArtisanPanel_ItemDetail::Reload() const {
    // The bench also reloads this sheet when the hero changes, perhaps before an item was ever
    // picked; then nothing happens.
    const auto info = mSelectedItem ? mSelectedItem->Info() : nullptr;
    if (!info) return;
    auto* gem = dynamic_cast<ZGem*>(mSelectedItem.get());
    auto* tablet = dynamic_cast<ZRecipe*>(mSelectedItem.get());
    ItemViews::ShowCell(Need("Cell"), mSelectedItem);
    SetText("NameOfItem", info->Name());
    SetText("//Text", gem      ? DescribeGem(*gem)
                      : tablet ? DescribeConditions(*tablet) + LoadRecipeAbility(*tablet)
                               : "");
    ShowButtons(gem, tablet);
}

// False when nothing is selected, since the cast of a null pointer gives null.
bool CArtisanPanel_ItemDetail::IsWorn() const {
    const auto* gem = dynamic_cast<const ZGem*>(mSelectedItem.get());
    const auto* tablet = dynamic_cast<const ZRecipe*>(mSelectedItem.get());
    return (gem && gem->isEquiped) || (tablet && tablet->isEquiped);
}

void CArtisanPanel_ItemDetail::ShowButtons(const ZGem* gem, const ZRecipe* tablet) const {
    const bool isWorn = IsWorn();
    Need("//btnEquip").Show(!isWorn);
    Need("//btnRemove").Show(isWorn);
    Need("//btnRemoveFree").Show(isWorn);
    Need("//btnUpgrade").Show(gem != nullptr);
    if (isWorn) {
        // Being worn means that one of the two pointers is set, so without a gem the tablet can be
        // read.
        const ItemViews::Price price =
            gem ? ItemViews::Price{gem->RemovePrice(), gem->RemoveCurrency()}
                : ItemViews::Price{tablet->RemovePrice(), tablet->RemoveCurrency()};
        ItemViews::ShowPrice(Need("//btnRemove"), price);
    }
}

void CArtisanPanel_ItemDetail::OnClickEquip() const {
    const auto hero = Artisan().Character();
    if (!hero) return;
    if (const auto* gem = dynamic_cast<const ZGem*>(mSelectedItem.get())) {
        const int slot = hero->GemTabletData().CalculateSlotToEquipGem();
        // A negative slot means that no socket is free for the gem.
        if (slot < 0) return Warn("_artisan_txtTabletFullGem");
        // The waiting animation starts only if the request went out.
        if (Artisan().EquipGem(gem, slot)) mBench.AwaitSlot(static_cast<size_t>(slot));
        return;
    }
    auto* tablet = dynamic_cast<ZRecipe*>(mSelectedItem.get());
    if (!tablet || !CanEquipRecipe(*tablet)) return;
    // Holds the item itself, because the question may be answered later, when another could be
    // selected.
    const auto equip = [this, item = mSelectedItem] {
        if (!Artisan().EquipRecipe(dynamic_cast<const ZRecipe*>(item.get()))) return;
        CUxManager::Instance()->ShowLoading();
        mBench.AwaitSlot(CGemTabletData::SlotCount);
    };
    // A tablet that would work is put on at once; one that would lie idle needs the player's
    // consent first.
    if (tablet->WillActive) return equip();
    Dialogs::AskYesNo("_txtWarning", LoadKey("_artisan_txtRecipeWillBeNotActive"), {&mBench, equip});
}

bool CArtisanPanel_ItemDetail::CanEquipRecipe(ZRecipe& tablet) const {
    // Relies on the caller having checked that there is a hero. An occupied place is reported
    // before unmet conditions, so the player gets one warning at most.
    const bool isFree = Artisan().Character()->GemTabletData().RecipeID().empty();
    if (!isFree) Warn("_artisan_txtTabletFullRecipe");
    if (isFree && !tablet.WillEquip) Warn("_artisan_txtRecipeWillBeNotEquip");
    return isFree && tablet.WillEquip;
}

// If nothing was sent, the sheet stays as it is. Otherwise the loading screen remains until the
// bench's OnAnswer hides it.
void CArtisanPanel_ItemDetail::Await(bool isSent) const {
    if (!isSent) return;
    CUxManager::Instance()->ShowLoading();
    mBench.ShowTablet();
}

void CArtisanPanel_ItemDetail::OnClickRemoveWithoutDelete() const {
    const auto* gem = dynamic_cast<const ZGem*>(mSelectedItem.get());
    const auto* tablet = dynamic_cast<const ZRecipe*>(mSelectedItem.get());
    // The check for room comes first, and the request is made only if it passes.
    if (gem && CanRemoveGem()) Await(Artisan().RemoveGemWithoutDelete(gem));
    if (tablet && CanRemoveRecipe()) Await(Artisan().RemoveRecipeWithoutDelete(tablet));
}

void CArtisanPanel_ItemDetail::OnClickRemoveWithDelete() const {
    const auto destroy = [this, item = mSelectedItem] {
        // For a tablet the first cast gives null, and the second request is tried once the first
        // returns false.
        Await(Artisan().RemoveGemWithDelete(dynamic_cast<const ZGem*>(item.get())) ||
              Artisan().RemoveRecipeWithDelete(dynamic_cast<const ZRecipe*>(item.get())));
    };
    Dialogs::AskYesNo("_txtWarning", LoadKey("_artisan_txtDoYouWantToDelete"), {&mBench, destroy});
}

void CArtisanPanel_ItemDetail::OnClickUpgrade() const {
    // The id is the only thing handed over, so it has to be stored before the other panel opens.
    // The button shows only for gems.
    CUserCache::SetArtisanGemUpgrade(mSelectedItem->_ID);
    ShowPanel("UpgradeGemPanel");
}
