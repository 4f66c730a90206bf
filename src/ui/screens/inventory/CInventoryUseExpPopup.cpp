#include "ui/screens/inventory/CInventoryUseExpPopup.h"

#include "battle/entities/character/CCharacterData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "core/Fraction.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Slider.h"
#include "model/account/AccountRows.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/SortByStrength.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/Farewell.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::SceneObject;

namespace {

// From the middle of a row to where its gains begin to rise.
constexpr engine::Vector3 AboveTheName{90, 95, 0};

int LevelLimit() {
    const auto account = Me().LevelInfo();
    return account ? account->LimitHeroLevel : 0;
}

int RequiredExp(const ZCharacter& character) {
    const auto level = character.LevelInfo();
    return level ? level->RequiredExp : 0;
}

bool IsFull(const ZCharacter& character) {
    return character.Level() > LevelLimit() ||
           (character.Level() == LevelLimit() && character.Exp() >= RequiredExp(character));
}

// The 2 of "pot_001_02".
int PlaceOf(const std::shared_ptr<ZItem>& potion) {
    const std::vector<std::string_view> parts = engine::Split(potion->_ID, '_');
    return parts.size() > 2 ? engine::ParseNumber<int>(parts[2]).value_or(0) : 0;
}

void ShowCharacter(SceneObject& row, const std::shared_ptr<ZCharacter>& character) {
    character->UpdatePower(true);
    const auto info = character->Info();
    const int required = RequiredExp(*character);
    engine::Need<CUxButtonCharacter>(&row, "SampleHeroV2")->SetData(character);
    SetText(row, "Name/Text", info ? info->Name() : "");
    SetText(row, "Lv", LoadKey("txtLevelinfo") + engine::ToText(character->Level()));
    SetText(row, "Power", LoadKey("_main_txtPower") + ": " + engine::ToText(character->Power()));
    engine::Need<engine::Slider>(&row, "EXP")->SetValue(Fraction(character->Exp(), required, 1));
    engine::Need(&row, "FullExp").Show(IsFull(*character));
}

// A held row asks in every frame, and is told once.
void TellNoPotionLeft() {
    if (CUxManager::Instance()->GetPopup("Dialog1ButtonPopup")) return;
    Dialogs::Refuse(LoadKey("_main_txtNotenoughresource"));
}

}  // namespace

void CInventoryUseExpPopup::OnInit() {
    mScrollView = Need<CUxScrollView>("//Scroll");
    mGridPotion = Need<CUxScrollView>("//GridExp");
    mTabs.Bind(ParentPanel, {{"//HEROES"}, {"//PETS"}}, Own<int>(&CInventoryUseExpPopup::_Refresh));
    OnTap("layerImage", &CInventoryUseExpPopup::HidePopup);
    OnTap("//Exit", &CInventoryUseExpPopup::HidePopup);
}

void CInventoryUseExpPopup::OnEnter() {
    Farewell::OnSay().Add(this, &CInventoryUseExpPopup::QueueUses);
    _LoadPotionUI(_FilterAvailableExpPotion());
    mTabs.Select(static_cast<int>(EMode::HeroMode));
    SetText("//LimitHeroLevel", LoadKey("txt_limitherolever", LevelLimit()));
    Lobby::TellTutorial(*this, "enter");
}

void CInventoryUseExpPopup::OnExit() {
    QueueUses();
    Lobby::SaveTutorialCheckPoint("useExp", /*isFlushRightNow=*/true);
}

void CInventoryUseExpPopup::_Refresh(int tab) {
    mMode = static_cast<EMode>(tab);
    ShowPotions();
    _LoadHeroUI();
}

int CInventoryUseExpPopup::ExpOf(const ZItem& potion) const {
    const auto info = potion.Info();
    if (!info) return 0;
    return mMode == EMode::PetMode ? info->ExpPet : info->ExpHero;
}

CInventoryUseExpPopup::Potions CInventoryUseExpPopup::_FilterAvailableExpPotion() const {
    Potions potions;
    Me().FilterItemByType(potions, VORN::EItemType::consumable_item);
    std::erase_if(potions, [this](const auto& potion) { return ExpOf(*potion) <= 0; });
    const auto compare =
        mMode == EMode::PetMode ? ZItem::CompareExpPet::Compare : ZItem::CompareExpHero::Compare;
    std::ranges::stable_sort(
        potions, [=](const auto& first, const auto& second) { return compare(*first, *second) < 0; });
    return potions;
}

void CInventoryUseExpPopup::_LoadPotionUI(Potions potions) {
    Need("//NoPotion").Show(potions.empty());
    if (potions.empty()) return;
    SelectExpPotion(mItemSelected ? mItemSelected : potions.front());
    std::ranges::stable_sort(potions, {}, PlaceOf);
    const auto showRow = [this](SceneObject& row, const std::shared_ptr<ZItem>& potion) {
        row.SetName(potion->_ID);
        ItemViews::ShowIcon(engine::Need(&row, "image"), potion->_ID);
        OnTap(engine::Need<CUxButton>(&row, ""), [this, potion] { SelectExpPotion(potion); });
        mPotionItemList.push_back({&row, potion});
    };
    mGridPotion->Fill<SceneObject>(this, std::move(potions), showRow, Own([this] { ShowPotions(); }));
}

void CInventoryUseExpPopup::SelectExpPotion(const std::shared_ptr<ZItem>& potion) {
    mItemSelected = potion;
    Lobby::TellTutorial(*this, "selectPotion");
    ShowPotions();
}

void CInventoryUseExpPopup::ShowPotions() const {
    for (const auto& [root, potion] : mPotionItemList) {
        SetText(*root, "Text", engine::ToText(potion->Quantity));
        SetText(*root, "Gives", LoadKey("_potion_gives", ExpOf(*potion)));
        engine::Need(root, "Selected").Show(potion == mItemSelected);
    }
}

void CInventoryUseExpPopup::_LoadHeroUI() {
    ZUserProfile::Characters characters = mMode == EMode::PetMode ? Me().ListPet() : Me().ListHero();
    SortByStrength(characters);
    const auto showRow = [this](SceneObject& row, const std::shared_ptr<ZCharacter>& character) {
        const auto use = [this, &row, character] { OnButtonClickHold(row, character); };
        row.SetName(character->_ID());
        ShowCharacter(row, character);
        engine::Need<CUxButton>(&row, "SampleHeroV2")->SetEnable(false);
        OnTap(engine::Need<CUxButton>(&row, ""), use)->onHold.Set(this, [use](const engine::PointerEvent*) {
            use();
        });
    };
    CUxManager::Instance()->ShowLoading();
    mScrollView->Fill<SceneObject>(this, std::move(characters), showRow,
                                   Own([] { CUxManager::Instance()->HideLoading(); }));
}

void CInventoryUseExpPopup::OnButtonClickHold(SceneObject& row,
                                              const std::shared_ptr<ZCharacter>& character) {
    if (!IsOpen() || IsWaiting() || IsFull(*character)) return;
    const int oldLevel = character->Level();
    if (!AddExp(character)) return;
    ShowPotions();
    ShowCharacter(row, character);
    const int levels = character->Level() - oldLevel;
    engine::Need<engine::Animator>(&row, "")->Play(levels > 0 ? "FXPopupUseEXP_LvUP" : "FXPopupUseEXP_upEXP");
    if (levels < 1) return;
    FloatGains(row, *character, levels);
    // A held row may rise in every frame.
    if (!IsUiSoundPlaying("sfx_level_up")) PlayUiSound("sfx_level_up");
}

bool CInventoryUseExpPopup::AddExp(const std::shared_ptr<ZCharacter>& character) {
    Lobby::SaveTutorialCheckPoint("useExp");
    if (!mItemSelected) return false;
    ZItem& potion = *mItemSelected;
    if (potion.Quantity < 1) {
        TellNoPotionLeft();
        return false;
    }
    if (ExpOf(potion) <= 0) return false;
    mCacheExpItems.try_emplace(potion._ID, potion.Quantity);
    mCacheChars.try_emplace(
        character->_ID(), Before{character, character->Level(), character->Exp(), character->FormulaValue()});
    if (!character->AddExp(ExpOf(potion))) return false;
    potion.Remove(1);
    ++mActionCache[potion._ID + "|" + character->_ID()];
    return true;
}

void CInventoryUseExpPopup::FloatGains(const SceneObject& row, const ZCharacter& character,
                                       int levels) const {
    const CCharacterData* definition = character.LevelData();
    const StatBonus* perLevel = definition ? definition->GetLevelBonusData(character.Star()) : nullptr;
    if (!perLevel) return;
    StatBonus gains;
    for (const auto& [stat, amount] : *perLevel) gains[stat] = static_cast<float>(levels) * amount;
    DropFloatingTexts();
    CGameUtility::ShowTextAttributes(&character, &gains, mAutoCastComponent.get(),
                                     row.Position() + AboveTheName);
}

void CInventoryUseExpPopup::DropFloatingTexts() const {
    if (mAutoCastComponent) mAutoCastComponent->ClearAllStatusText();
}

void CInventoryUseExpPopup::HidePopup() {
    if (IsWaiting() || IsClosing()) return;
    if (mActionCache.empty()) return _SaveProfileComplete();
    DropFloatingTexts();
    Send(EOnlineAction::UserUseEXPPotion, TakeUses(), &CInventoryUseExpPopup::_SaveProfileComplete, [this] {
        RollBack();
        _SaveProfileComplete();
    });
}

// The game ends or pauses, or somebody else has closed the popup: what the player has seen happen goes out
// with the next flush, and is never taken back.
void CInventoryUseExpPopup::QueueUses() {
    if (mActionCache.empty()) return;
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::UserUseEXPPotion, TakeUses());
    mCacheExpItems.clear();
    mCacheChars.clear();
}

engine::JsonObject CInventoryUseExpPopup::TakeUses() {
    engine::JsonObject uses;
    for (const auto& [key, count] : std::exchange(mActionCache, {})) uses[key] = count;
    return {{"data", engine::WriteJson(uses)}};
}

void CInventoryUseExpPopup::RollBack() {
    for (const auto& [potionID, quantity] : mCacheExpItems) {
        if (const auto potion = Me().GetItem(potionID)) potion->SetQuantity(quantity);
    }
    for (const auto& [characterID, before] : mCacheChars) {
        before.character->SetFormulaValue(before.formulaValue);
        before.character->SetExp(before.exp);
        before.character->SetLevel(engine::Saturate<uint16_t>(before.level));
        before.character->UpdatePower(true);
    }
}

void CInventoryUseExpPopup::_SaveProfileComplete() {
    OnPopupClose.Raise();
    Close();
}
