/*
 * Draws the parts of the artisan's bench: the hero, the list of gems and tablets, the sockets and
 * the sheet of abilities. The views keep no hero of their own but read the one selected in
 * ZArtisan at each reload, so it has to be set there first. Taps go to the bench, which decides
 * what the other views show. An item tapped in the list or in a socket takes the same way through
 * ActionSelectItem.
 */
#include "ui/screens/artisan/ArtisanViews.h"

#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Image.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/HeroBonuses.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "model/skills/SkillRows.h"
#include "presentation/audio/ScreenSounds.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CCharacterSmall.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/artisan/CArtisanPanel.h"
#include "ui/screens/artisan/GemBox.h"
#include "ui/screens/common/MenuModels.h"
#include "ui/screens/training/CSelectCharacterPopup.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::EArtisanFilter;

namespace {

// Also the index of the tablet itself: slots 0 to 4 are gems and slot 5 is the tablet.
constexpr size_t Sockets = CGemTabletData::SlotCount;

// Null while no hero is selected, which the callers check.
std::shared_ptr<ZCharacter> Hero() { return ZArtisan::Instance()->Character(); }

// "3/50", red when the box is full.
std::string CountText(std::string_view key, int count, int most) {
    const std::string number = ToText(count);
    // A box that is exactly full counts too: 50 of 50 is red, 49 of 50 is not.
    const bool isFull = count >= most;
    return Format("{0}: {1}/{2}", LoadKey(key), isFull ? "<color=#CD322D>" + number + "</color>" : number,
                  most);
}

}  // namespace

CArtisanPanel_Hero::CArtisanPanel_Hero(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench) {
    OnTap("CharacterSmall", [this] { ActionChangeHero(); });
    OnTap("btnChangeHero", [this] { ActionChangeHero(); });
}

void CArtisanPanel_Hero::Reload() const {
    const auto hero = Hero();
    if (!hero) return;
    // Has to come before Power() is read for the text below.
    hero->UpdatePower(true);
    CCharacterSmall(Need("CharacterSmall"), hero);
    MenuModels::Stand(*Need("//Feet"), *hero);
    SetText("HeroName", hero->Info() ? hero->Info()->Name() : "");
    SetText("Power/Text", ToText(hero->Power()));
    Need<engine::Animator>("Power")->Play("Refresh");
}

void CArtisanPanel_Hero::ActionChangeHero() {
    // The choice goes to the bench and not to this view, because the list, the sockets and the
    // item sheet depend on the hero as well.
    CSelectCharacterPopup::Open(m_pSelectCharacterPopup, {&mBench, &CArtisanPanel::SelectHero});
}

CArtisanPanel_Item::CArtisanPanel_Item(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench), mScroll(Need<CUxScrollView>("Scroll")) {
    // ActionFilter casts the index of the tab to EArtisanFilter, so the order of these names has
    // to agree with the values of that enum.
    mFilters.Bind(Need("Filter"), {{"Recipe"}, {"Fire"}, {"Ice"}, {"Lightning"}, {"Poison"}, {"Arcane"}},
                  Own<int>(&CArtisanPanel_Item::ActionFilter));
    OnTap("//Notifull", [] { Dialogs::Tell(LoadKey("_main_txtItemArtisanFull")); });
}

// Defined here because the header only declares CItemSmall, while destroying the cells needs the
// whole type.
CArtisanPanel_Item::~CArtisanPanel_Item() = default;

void CArtisanPanel_Item::Reload() {
    ShowCounts();
    // ActionFilter is reached only through the tabs, so selecting the remembered one is what fills
    // the list again.
    mFilters.Select(mBench.FilterType);
}

// The two are emptied together: the collection owns the cells, while the scroll view holds their
// root objects.
void CArtisanPanel_Item::Clear() {
    mItemCollection.Clear();
    mScroll->RemoveAllItem();
}

void CArtisanPanel_Item::ShowCounts() const {
    ZArtisan& artisan = *ZArtisan::Instance();
    SetText("//GemContain", CountText("_artisan_txtGem", artisan.GemCount(), artisan.MaxGemContain()));
    SetText("//RecipeContain",
            CountText("_artisan_txtRecipe", artisan.RecipeCount(), artisan.MaxRecipeContain()));
    // One box without a free place is enough, whichever tab is open.
    Need("//Notifull").Show(artisan.CheckGemContainEmpty() <= 0 || artisan.CheckRecipeContainEmpty() <= 0);
}

// Rebuilds the list from nothing. The tab is stored in the bench so that the next Reload comes
// back to it. Selection is marked only after filling, since new cells do not know of it, and the
// scroll view is laid out last. Worn items are left out, so "Nothing" can appear although the
// player owns gems of that element.
void CArtisanPanel_Item::ActionFilter(int tab) {
    Clear();
    mBench.FilterType = tab;
    const auto filter = static_cast<EArtisanFilter>(tab);
    filter == EArtisanFilter::Recipe ? FilterRecipe() : FilterGem(filter);
    ReloadItemState();
    mScroll->Reposition();
    mScroll->MoveToStartInstance();
    Need("Nothing").Show(mItemCollection.Count() == 0);
}

void CArtisanPanel_Item::FilterGem(EArtisanFilter filter) {
    for (const auto& gem : GemBox::SortGem(filter)) {
        if (gem->isEquiped) continue;
        auto cell = std::make_unique<CGemSmall>(CPoolerManager::Instance()->UseUx("GemSmall"), gem);
        mScroll->AddItemAsLast(cell->Root());
        AddCell(std::move(cell));
    }
}

// Those that the hero can use come first, the best of them at the top.
void CArtisanPanel_Item::FilterRecipe() {
    const auto hero = Hero();
    for (const auto& tablet : GemBox::SortRecipe()) {
        if (tablet->isEquiped) continue;
        const bool isUsable = hero && tablet->IsContainHero(hero->_ID());
        auto cell = std::make_unique<CRecipeSmall>(CPoolerManager::Instance()->UseUx("RecipeSmall"), tablet);
        cell->SetUsable(isUsable);
        // Adding at the front turns the order of the usable ones round. If SortRecipe gives A, B,
        // C, D and the hero can use A and C, the list grows from A to A B, then C A B, then C A B
        // D. Without a hero each tablet is added at the end, in the order given.
        isUsable ? mScroll->AddItemAsFirst(cell->Root()) : mScroll->AddItemAsLast(cell->Root());
        AddCell(std::move(cell));
    }
}

void CArtisanPanel_Item::AddCell(std::unique_ptr<CItemSmall> cell) {
    cell->AddListener();
    cell->OnSelectItem.Add(this, &CArtisanPanel_Item::ActionSelectItem);
    // The cell is moved away here, so its root must already be in the scroll view and its listener
    // set.
    mItemCollection.Add(std::move(cell));
}

void CArtisanPanel_Item::ReloadItemState() const {
    using enum CItemSmall::EButtonState;
    for (const auto& cell : mItemCollection) {
        // Compares the objects themselves, not their contents. When the selected item is not in
        // this list, as with a worn one, each cell is simply enabled.
        const bool isSelected = cell->Item() == m_pSelectedItem;
        // It is no longer new.
        if (isSelected && std::dynamic_pointer_cast<ZGem>(m_pSelectedItem)) cell->Refresh();
        cell->SetState(isSelected ? Selected : Enable);
    }
}

void CArtisanPanel_Item::ActionSelectItem(const std::shared_ptr<ZItem>& item) {
    // An empty socket arrives here as null and changes nothing.
    if (!item || !item->Info()) return;
    // Must precede ReloadItemState, which refreshes the selected gem's cell and so takes the mark
    // of a new gem away.
    if (const auto gem = std::dynamic_pointer_cast<ZGem>(item)) gem->SetIsNew(false);
    m_pSelectedItem = item;
    ReloadItemState();
    mBench.ShowItem(item);
}

CArtisanPanel_Tablet::CArtisanPanel_Tablet(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench) {
    // Runs one past the gems on purpose: S1 to S5 are the gems and S6 is the tablet.
    for (size_t slot = 0; slot <= Sockets; ++slot)
        OnTap(Format("Tablet/S{0}", slot + 1), [this, slot] { OnClickSlot(slot); });
}

void CArtisanPanel_Tablet::Reload(bool isPlayFX) const {
    const auto hero = Hero();
    if (!hero) return;
    const CGemTabletData& worn = hero->GemTabletData();
    for (size_t slot = 0; slot < Sockets; ++slot) ReloadSlot(slot, worn.ListGemID()[slot], isPlayFX);
    ReloadSlot(Sockets, worn.RecipeID(), isPlayFX);
}

void CArtisanPanel_Tablet::AwaitSlot(size_t slot) const {
    Need<engine::Animator>(Format("Tablet/S{0}", slot + 1))->Play("Loading");
}

void CArtisanPanel_Tablet::ReloadSlot(size_t slot, const std::string& itemID, bool isPlayFX) const {
    const engine::Bound<> socket = Need(Format("Tablet/S{0}", slot + 1));
    const engine::Bound<> gem = engine::Need(socket, "Gem");
    // An id that finds no item is drawn like an empty socket.
    const auto item = itemID.empty() ? nullptr : Me().GetItem(itemID);
    const auto* stone = dynamic_cast<const ZGem*>(item.get());
    const auto* tablet = dynamic_cast<const ZRecipe*>(item.get());
    // What is visible now is the only record of what the socket held before, so it is read before
    // Show changes it. If the gem was visible and the id is now empty, wasFilled is true and the
    // item null, so "Remove" plays without a sound. One gem in place of another counts as the same
    // and plays "Default".
    const bool wasFilled = gem->IsActive();
    if (isPlayFX) {
        const bool isSame = wasFilled == (item != nullptr);
        engine::Need<engine::Animator>(socket, "")->Play(isSame ? "Default" : item ? "Equip" : "Remove");
        if (item && !isSame) PlayUiSound("sfx_equip");
    }
    gem.Show(item != nullptr);
    engine::Need(socket, "Rare").Show(stone != nullptr);
    engine::Need(socket, "Level").Show(item != nullptr);
    const auto info = item ? item->Info() : nullptr;
    // Without info the old picture and level text stay.
    if (!info) return;
    engine::Need<engine::Image>(gem, "")->SetSprite(info->Avatar());
    if (stone) engine::Need<engine::Image>(socket, "Rare")->SetSprite(CGemSmall::RarityFrame(*stone));
    const int level = stone ? stone->Level : tablet ? tablet->Level : 0;
    SetText(*socket, "Level/Lv", LoadKey("_main_txtLevelOf", level));
}

void CArtisanPanel_Tablet::OnClickSlot(size_t slot) const {
    const auto hero = Hero();
    if (!hero) return;
    const CGemTabletData& worn = hero->GemTabletData();
    mBench.PickItem(Me().GetItem(slot < Sockets ? worn.ListGemID()[slot] : worn.RecipeID()));
}

CArtisanPanel_TabletDetail::CArtisanPanel_TabletDetail(engine::SceneObject* tabletView) : UxPart(tabletView) {
    // m_isShown makes the one button open and close the sheet.
    OnTap("btnDetail", [this] { ActionShowDetail(!m_isShown); });
    OnTap("TableDetailView/Dim", [this] { ActionShowDetail(false); });
}

void CArtisanPanel_TabletDetail::ActionShowDetail(bool isShown) {
    m_isShown = isShown;
    Need("TableDetailView/Dim").Show(isShown);
    Need<engine::Animator>("TableDetailView")->Play(isShown ? "Show" : "Hide");
}

// Stats first, then what a tablet does by itself.
void CArtisanPanel_TabletDetail::Reload(bool isOnEnter) {
    // Closes the sheet at once, without the "Hide" animation, and does so even when there is no
    // hero.
    m_isShown = false;
    Need("TableDetailView/Dim").Hide();
    Need<engine::Animator>("TableDetailView")->Play("Default");
    const auto hero = Hero();
    if (!hero) return;

    const CGemTabletData& worn = hero->GemTabletData();
    std::string stats, skills;
    for (size_t i = 0; i < worn.ListAbilityID().size(); ++i) {
        const uint32_t id = worn.ListAbilityID()[i];
        // Ids and levels are two lists matched by index.
        const uint16_t level = worn.ListAbilityLevel()[i];
        const auto skill = CDataManager::Instance()->GetSkillInfo(ToText(id));
        // An ability at level 0, or one missing from the tables, gives no line.
        if (level == 0 || !skill) continue;
        const std::string line = CAbility(hero, id, level).Description() + "\n";
        if (skill->Type() == "stat") stats += line;
        if (skill->Type() == "skill") skills += line;
    }
    const bool isEmpty = stats.empty() && skills.empty();
    SetText("TableDetailView//Text", isEmpty ? LoadKey("_artisan_txtNoAbilities") : stats + "\n" + skills);
    // Any skill line means the full glow, steady on entering and flaring up after a change.
    // Without one, a single gem is enough for the gem glow, and an empty tablet gets the default.
    Need<engine::Animator>("Tablet")->Play(!skills.empty()       ? isOnEnter ? "Artisan_FullGemRecipe_Idle"
                                                                             : "Artisan_FullGemRecipe_Active"
                                           : worn.GemCount() > 0 ? "Artisan_Gem_Idle"
                                                                 : "Artisan_FullGemRecipe_Default");
}
