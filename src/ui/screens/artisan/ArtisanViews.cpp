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
#include "model/items/ItemTypes.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "presentation/pools/CPoolerManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CCharacterSmall.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/artisan/CArtisanPanel.h"
#include "ui/screens/heroes/MenuModels.h"
#include "ui/screens/training/CSelectCharacterPopup.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::EElemental;
using VORN::EItemType;

namespace {

constexpr size_t Sockets = CGemTabletData::SlotCount;
// In the order of the tabs behind that of the tablets.
constexpr EElemental Elements[] = {EElemental::Fire, EElemental::Ice, EElemental::Lightning,
                                   EElemental::Poison, EElemental::Arcane};

std::shared_ptr<ZCharacter> Hero() { return ZArtisan::Instance()->Character(); }

template <class Piece>
std::vector<std::shared_ptr<Piece>> LoosePieces(EItemType type) {
    ZUserProfile::Items items;
    Me().FilterItemByType(items, type);
    std::vector<std::shared_ptr<Piece>> loose;
    for (const auto& item : items) {
        auto piece = std::dynamic_pointer_cast<Piece>(item);
        if (piece && piece->Info() && !piece->isEquiped) loose.push_back(std::move(piece));
    }
    return loose;
}

// "3/50", red when the box is full.
std::string CountText(std::string_view key, int count, int most) {
    const std::string number = ToText(count);
    const bool isFull = count >= most;
    return Format("{0}: {1}/{2}", LoadKey(key),
                  isFull ? "<color=#CD322D>" + number + "</color>" : number, most);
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
    hero->UpdatePower(true);
    CCharacterSmall(Need("CharacterSmall"), hero);
    MenuModels::Stand(*Need("//Feet"), *hero);
    SetText("HeroName", hero->Info() ? hero->Info()->Name() : "");
    SetText("Power/Text", ToText(hero->Power()));
    Need<engine::Animator>("Power")->Play("Refresh");
}

void CArtisanPanel_Hero::ActionChangeHero() const {
    const auto popup = ShowPopup<CSelectCharacterPopup>("SelectCharacterPopup");
    if (popup) popup->OnAcceptCharacter = {&mBench, &CArtisanPanel::SelectHero};
}

CArtisanPanel_Item::CArtisanPanel_Item(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench), mScroll(Need<CUxScrollView>("Scroll")) {
    mFilters.Bind(Need("Filter"), {{"Recipe"}, {"Fire"}, {"Ice"}, {"Lightning"}, {"Poison"}, {"Arcane"}},
                  Own<int>(&CArtisanPanel_Item::ActionFilter));
}

CArtisanPanel_Item::~CArtisanPanel_Item() = default;

void CArtisanPanel_Item::Reload() {
    ShowCounts();
    mFilters.Select(std::max(mFilters.Current(), 0));
}

void CArtisanPanel_Item::Clear() {
    mItemCollection.Clear();
    mScroll->RemoveAllItem();
}

void CArtisanPanel_Item::ShowCounts() const {
    ZArtisan& artisan = *ZArtisan::Instance();
    SetText("//GemContain", CountText("_artisan_txtGem", artisan.GemCount(), artisan.MaxGemContain()));
    SetText("//RecipeContain", CountText("_artisan_txtRecipe", artisan.RecipeCount(), artisan.MaxRecipeContain()));
}

// Gems from the lowest level up; tablets that the hero can use come first.
void CArtisanPanel_Item::ActionFilter(int filter) {
    Clear();
    if (filter == 0) {
        const auto hero = Hero();
        auto tablets = LoosePieces<ZRecipe>(EItemType::tablet);
        std::ranges::stable_sort(tablets, std::greater(), [&hero](const auto& tablet) {
            return hero && tablet->IsContainHero(hero->_ID());
        });
        for (const auto& tablet : tablets) AddCell(tablet);
    } else {
        auto gems = LoosePieces<ZGem>(EItemType::gem);
        std::erase_if(gems, [filter](const auto& gem) {
            return gem->eElemental != Elements[static_cast<size_t>(filter - 1)];
        });
        std::ranges::stable_sort(gems, {}, [](const auto& gem) { return std::pair(gem->Level, gem->Rare); });
        for (const auto& gem : gems) AddCell(gem);
    }
    mScroll->Reposition();
    mScroll->MoveToStartInstance();
    Need("Nothing").Show(mItemCollection.Count() == 0);
}

void CArtisanPanel_Item::AddCell(const std::shared_ptr<ZItem>& item) {
    CPoolerManager& pools = *CPoolerManager::Instance();
    const auto* tablet = dynamic_cast<const ZRecipe*>(item.get());
    std::unique_ptr<CItemSmall> cell;
    if (tablet) {
        cell = std::make_unique<CRecipeSmall>(pools.UseUx("RecipeSmall"), item);
        cell->SetUsable(Hero() && tablet->IsContainHero(Hero()->_ID()));
    } else {
        cell = std::make_unique<CGemSmall>(pools.UseUx("GemSmall"), item);
    }
    cell->AddListener();
    cell->OnSelectItem.Add(this, &CArtisanPanel_Item::ActionSelectItem);
    mScroll->AddItem(cell->Root());
    mItemCollection.Add(std::move(cell));
}

void CArtisanPanel_Item::ActionSelectItem(const std::shared_ptr<ZItem>& item) {
    using enum CItemSmall::EButtonState;
    if (const auto gem = std::dynamic_pointer_cast<ZGem>(item)) gem->SetIsNew(false);
    for (const auto& cell : mItemCollection) cell->SetState(cell->Item() == item ? Selected : Enable);
    mBench.ShowItem(item);
}

CArtisanPanel_Tablet::CArtisanPanel_Tablet(engine::SceneObject* root, CArtisanPanel& bench)
    : UxPart(root), mBench(bench) {
    for (size_t slot = 0; slot <= Sockets; ++slot)
        OnTap(Format("Tablet/S{0}", slot + 1), [this, slot] { OnClickSlot(slot); });
}

void CArtisanPanel_Tablet::Reload(bool isPlayFX) const {
    const auto hero = Hero();
    if (!hero) return;
    const CGemTabletData& worn = hero->GemTabletData();
    for (size_t slot = 0; slot < Sockets; ++slot) ReloadSlot(slot, worn.ListGemID()[slot], isPlayFX);
    ReloadSlot(Sockets, worn.RecipeID(), isPlayFX);
    ReloadAbilities();
}

void CArtisanPanel_Tablet::ReloadSlot(size_t slot, const std::string& itemID, bool isPlayFX) const {
    const engine::Bound<> socket = Need(Format("Tablet/S{0}", slot + 1));
    const engine::Bound<> gem = engine::Need(socket, "Gem");
    const auto item = itemID.empty() ? nullptr : Me().GetItem(itemID);
    const bool wasFilled = gem->IsActive();
    if (isPlayFX && wasFilled != (item != nullptr))
        engine::Need<engine::Animator>(socket, "")->Play(item ? "Equip" : "Remove");
    gem.Show(item != nullptr);
    engine::Need(socket, "Level").Show(item != nullptr);
    const auto info = item ? item->Info() : nullptr;
    if (!info) return;
    engine::Need<engine::Image>(gem, "")->SetSprite(info->Avatar());
    const auto* stone = dynamic_cast<const ZGem*>(item.get());
    const auto* tablet = dynamic_cast<const ZRecipe*>(item.get());
    SetText(*socket, "Level/Lv", Format("Lv.{0}", stone ? stone->Level : tablet ? tablet->Level : 0));
}

// Stats first. The tablet glows while it works.
void CArtisanPanel_Tablet::ReloadAbilities() const {
    const auto hero = Hero();
    const CGemTabletData& worn = hero->GemTabletData();
    std::string text;
    for (size_t i = 0; i < worn.ListAbilityID().size(); ++i) {
        const uint16_t level = worn.ListAbilityLevel()[i];
        if (level > 0) text += CAbility(hero, worn.ListAbilityID()[i], level).Description() + "\n";
    }
    SetText("//Abilities", text);
    const auto tablet = std::dynamic_pointer_cast<ZRecipe>(Me().GetItem(worn.RecipeID()));
    const bool works = tablet && worn.GemCount() == static_cast<int>(Sockets) && tablet->GemsCorrect(worn.ListGemID());
    Need<engine::Animator>("Tablet")->Play(works                   ? "Artisan_FullGemRecipe_Idle"
                                           : worn.GemCount() > 0 ? "Artisan_Gem_Idle"
                                                                 : "Artisan_FullGemRecipe_Default");
}

void CArtisanPanel_Tablet::OnClickSlot(size_t slot) const {
    const auto hero = Hero();
    if (!hero) return;
    const CGemTabletData& worn = hero->GemTabletData();
    if (const auto item = Me().GetItem(slot < Sockets ? worn.ListGemID()[slot] : worn.RecipeID()))
        mBench.ShowItem(item);
}
