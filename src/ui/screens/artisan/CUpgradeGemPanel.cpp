#include "ui/screens/artisan/CUpgradeGemPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/gems/GemTables.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/items/ItemTypes.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/inventory/GemTexts.h"
#include "ui/screens/inventory/Goods.h"
#include "ui/screens/lobby/CHUDPanel.h"
#include "ui/screens/training/Workshop.h"

#include <cmath>

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::EElemental;

namespace {

constexpr int HighestLevel = 14;
// In the order of the tabs.
constexpr EElemental Elements[] = {EElemental::Fire, EElemental::Ice, EElemental::Lightning,
                                   EElemental::Poison, EElemental::Arcane};
constexpr const char* UnlockKeys[] = {"txt_gem_unlock_common", "txt_gem_unlock_uncommon",
                                      "txt_gem_unlock_rare", "txt_gem_unlock_epic",
                                      "txt_gem_unlock_legendary"};

std::shared_ptr<ZGem> FindGem(std::string_view id) {
    return std::dynamic_pointer_cast<ZGem>(Me().GetItem(id));
}

ZGemLevelUp::GemLevelUpObject LevelRow(const ZGem& gem) {
    return RowOrEmpty(ZGemLevelUp::Instance()->GemLevelUpDictionary, gem.Level);
}

// At most 100; halves go to the even neighbour.
int Percent(float part) { return std::min(static_cast<int>(std::nearbyint(part * 100)), 100); }

float ChanceOf(const ZGem& gem, const ZGem& fed) {
    const float rate =
        RowOrEmpty(ZGemOffsetRate::Instance()->GemOffsetRateDictionary, gem.Level - fed.Level).Rate;
    return std::max(rate - LevelRow(gem).ReducedRate, 0.0f) +
           RowOrEmpty(ZGemRare::Instance()->GemRareDictionary, fed.Rare).BonusRate + gem.BonusRate;
}

}  // namespace

CUpgradeGemPanel::CUpgradeGemPanel() {
    ZArtisan::Instance()->OnUpgradedGem.Add(this, &CUpgradeGemPanel::OnUpgradedGem);
}

CUpgradeGemPanel::~CUpgradeGemPanel() = default;

void CUpgradeGemPanel::OnInit() {
    m_scvGems = Need<CUxScrollView>("GemView/Scroll");
    OnTap("//Pick", [this] { Focus(EControlStatus::FocusPickItem); });
    OnTap("//Feed", [this] { Focus(EControlStatus::FocusFeedItem); });
    OnTap("//btnUpGrade", &CUpgradeGemPanel::ActionUpgrade);
    m_tabsFilter.Bind(Need("GemView/Filter"), {{"Fire"}, {"Ice"}, {"Lightning"}, {"Poison"}, {"Arcane"}},
                      Own<int>(&CUpgradeGemPanel::FilterGem));
}

void CUpgradeGemPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond});
    m_pFeedGem = nullptr;
    m_pPickGem = FindGem(CUserCache::GetArtisanGemUpgrade());
    m_eControlStatus = EControlStatus::FocusFeedItem;
    const auto* element =
        m_pPickGem ? std::ranges::find(Elements, m_pPickGem->eElemental) : std::end(Elements);
    m_tabsFilter.Select(element == std::end(Elements) ? std::max(m_tabsFilter.Current(), 0)
                                                      : static_cast<int>(element - Elements));
    Refresh();
}

bool CUpgradeGemPanel::OnInvisible() {
    m_pGemCollection.Clear();
    m_scvGems->RemoveAllItem();
    return true;
}

void CUpgradeGemPanel::OnBack() { CUxManager::Instance()->GoBack(); }

void CUpgradeGemPanel::Focus(EControlStatus status) {
    if (std::exchange(m_eControlStatus, status) == status) return;
    if (status == EControlStatus::FocusPickItem) m_pFeedGem = nullptr;
    m_tabsFilter.Select(m_tabsFilter.Current());
    Refresh();
}

// From the lowest level up. What is worn, or grows itself, is not fed.
void CUpgradeGemPanel::FilterGem(int filter) {
    m_pGemCollection.Clear();
    m_scvGems->RemoveAllItem();
    ZUserProfile::Items items;
    Me().FilterItemByType(items, VORN::EItemType::gem);
    std::vector<std::shared_ptr<ZGem>> gems;
    for (const auto& item : items) {
        const auto gem = std::dynamic_pointer_cast<ZGem>(item);
        if (!gem || gem->eElemental != Elements[static_cast<size_t>(filter)]) continue;
        const bool isFood = !gem->isEquiped && !(m_pPickGem && gem->_ID == m_pPickGem->_ID);
        if (isFood || m_eControlStatus == EControlStatus::FocusPickItem) gems.push_back(gem);
    }
    std::ranges::stable_sort(gems, {}, [](const auto& gem) { return std::pair(gem->Level, gem->Rare); });
    for (const auto& gem : gems) AddCell(gem);
    m_scvGems->Reposition();
    m_scvGems->MoveToStartInstance();
    Need("GemView/Nothing").Show(gems.empty());
    RefreshGemState();
}

void CUpgradeGemPanel::AddCell(const std::shared_ptr<ZGem>& gem) {
    auto cell = std::make_unique<CGemSmall>(CPoolerManager::Instance()->UseUx("GemSmall"), gem);
    cell->AddListener();
    cell->OnSelectItem.Add(this, &CUpgradeGemPanel::ActionSelectItem);
    m_scvGems->AddItem(cell->Root());
    m_pGemCollection.Add(std::move(cell));
}

void CUpgradeGemPanel::ActionSelectItem(const std::shared_ptr<ZItem>& item) {
    const auto gem = std::dynamic_pointer_cast<ZGem>(item);
    if (!gem) return;
    gem->SetIsNew(false);
    if (m_eControlStatus == EControlStatus::FocusPickItem) {
        m_pPickGem = gem;
    } else if (!m_pPickGem) {
        return;
    } else if (gem->eElemental != m_pPickGem->eElemental) {
        return Dialogs::Tell(LoadKey("_artisan_txtOnlyUseTheSameElementToUpgrade"));
    } else if (m_pPickGem->Level >= HighestLevel) {
        return Dialogs::Tell(LoadKey("_artisan_txtGemIsMaxLevel"));
    } else {
        m_pFeedGem = gem;
    }
    Refresh();
}

void CUpgradeGemPanel::Refresh() {
    const bool isLocked = m_pPickGem && m_pPickGem->Level >= HighestLevel;
    RefreshSlot("Pick", m_pPickGem.get(), 0, false);
    RefreshSlot("Feed", m_pFeedGem.get(), 0, isLocked);
    RefreshSlot("Target", m_pPickGem.get(), 1, isLocked);
    Need("//Pick/Selected").Show(m_eControlStatus == EControlStatus::FocusPickItem);
    Need("//Feed/Selected").Show(m_eControlStatus == EControlStatus::FocusFeedItem);
    RefreshSuccessRate();
    const auto row =
        m_pPickGem ? LevelRow(*m_pPickGem) : ZGemLevelUp::GemLevelUpObject{.UpgradeCurrency = "Gold"};
    Goods::ShowPrice(Need("//btnUpGrade"), {row.UpgradePrice, row.UpgradeCurrency});
    Need<CUxButton>("//btnUpGrade")->SetUsable(m_pPickGem && m_pFeedGem && !isLocked);
    RefreshAbilities();
    const auto& focused = m_eControlStatus == EControlStatus::FocusPickItem ? m_pPickGem : m_pFeedGem;
    Need("//GemDetailView").Show(focused != nullptr);
    SetText("//GemDetailView/Text", focused ? LoadGemAbility(*focused) : "");
    RefreshGemState();
}

void CUpgradeGemPanel::RefreshSlot(std::string_view slot, const ZGem* gem, int moreLevels,
                                   bool isLocked) const {
    const engine::Bound<> socket = Need(Format("//{0}", slot));
    engine::Need(socket, "Lock").Show(isLocked);
    for (const char* part : {"Avatar", "Rare", "Level"}) engine::Need(socket, part).Show(gem && !isLocked);
    if (!gem || isLocked) return;
    const int level = gem->Level + moreLevels;
    engine::Need<engine::Image>(socket, "Avatar")->SetSprite(gem->Info()->Avatar());
    engine::Need<engine::Image>(socket, "Rare")
        ->SetSprite(CUxAssetManager::LoadAvatar(Format("RareGem{0}", gem->CalculateRare(level))));
    SetText(*socket, "Level/Lv", Format("Lv.{0}", level));
}

void CUpgradeGemPanel::RefreshSuccessRate() const {
    std::string text;
    if (m_pPickGem && m_pFeedGem) {
        text = Format("{0}{1}%", LoadKey("_txtsuccessrate"), Percent(ChanceOf(*m_pPickGem, *m_pFeedGem)));
        const int bonus = Percent(m_pPickGem->BonusRate);
        if (bonus > 0) text += Format("\t( +{0}{1}", bonus, LoadKey("_artisan_bonus"));
    }
    SetText("//SuccessRate", text);
}

void CUpgradeGemPanel::RefreshAbilities() const {
    for (size_t place = 0; place < ZGem::AbilityCount; ++place) {
        const engine::Bound<> row = Need(Format("//Stat_0{0}", place + 1));
        row.Show(m_pPickGem != nullptr);
        if (m_pPickGem) ShowAbility(*row, *m_pPickGem, place);
    }
}

// What it gives now and a level later: grey until it opens, and the last a secret until then.
void CUpgradeGemPanel::ShowAbility(engine::SceneObject& row, const ZGem& gem, size_t place) {
    const bool isOpen = gem.Level >= ZGem::UNLOCK_ABILITY[place], isLast = place == ZGem::AbilityCount - 1;
    const bool isSecret = !isOpen && (gem.AbilityOffsets[place] == 0 || isLast);
    engine::Need(&row, "Lock").Show(!isOpen);
    engine::Need(&row, "Unlock").Show(isSecret);
    SetText(row, "Unlock", LoadKey(UnlockKeys[place]));
    engine::Need(&row, "LeftToRight").Show(!isSecret && gem.Level < HighestLevel);

    const auto level = static_cast<uint16_t>(gem.Level + std::max<int>(gem.AbilityOffsets[place], 1) - 1);
    const CAbility ability(ZArtisan::Instance()->Character(), gem.Abilities[place], level);
    const auto show = [&](const char* label, const std::string& text) {
        SetText(row, label, isSecret ? "" : isOpen ? text : "<color=#7A7A7AFF>" + text + "</color>");
    };
    show("Stat", ability.Field());
    show("LeftValue", ability.LeftValue());
    show("RightValue", gem.Level < HighestLevel ? ability.RightValue() : "");
}

void CUpgradeGemPanel::RefreshGemState() const {
    using enum CItemSmall::EButtonState;
    for (const auto& cell : m_pGemCollection) {
        const bool isSelected = cell->Item() == m_pPickGem || cell->Item() == m_pFeedGem;
        cell->SetState(isSelected ? Selected : Enable);
    }
}

void CUpgradeGemPanel::ActionUpgrade() {
    if (!m_pPickGem || !m_pFeedGem) return;
    if (m_pPickGem->Level > CDataManager::Instance()->GeneralInfo().Artisan.LockGemLevelUp)
        return Dialogs::Tell(LoadKey("_artisan_txtGemIsLockLevel"));
    m_OldPickGemPrice = LevelRow(*m_pPickGem).UpgradePrice;
    if (ZArtisan::Instance()->UpgradeGem(m_pPickGem.get(), m_pFeedGem.get()))
        CUxManager::Instance()->ShowLoading();
}

void CUpgradeGemPanel::OnUpgradedGem(bool isDone) {
    CUxManager::Instance()->HideLoading();
    const auto answer = ZAccount::Instance()->LastFlushActionResponse;
    if (!IsOpen() || !m_pPickGem) return;
    const std::string currency = LevelRow(*m_pPickGem).UpgradeCurrency;
    if (!isDone) {
        if (Workshop::BalanceOf(currency) < m_OldPickGemPrice) return Dialogs::TellNotEnoughMoney();
        return Dialogs::Tell(LoadKey("_artisan_txtCanNotUpgradeGem"));
    }
    if (currency == "Gold") {
        CAnalyticTrackingMethod::SendCoinOutUpgradeAnalyticReport(m_pPickGem->_ID, *m_pPickGem,
                                                                  m_OldPickGemPrice);
    }
    m_pPickGem = FindGem(m_pPickGem->_ID);
    m_pFeedGem = nullptr;
    m_tabsFilter.Select(m_tabsFilter.Current());
    Refresh();
    const engine::Json* result = answer ? answer->ProfilePart("GemUpgradeRes") : nullptr;
    if (!result) return;
    if (engine::As<bool>(*result).value_or(false)) {
        Dialogs::Celebrate("_main_titleNotification", LoadKey("_artisan_txtUpgradeGemSuccess"));
    } else {
        Dialogs::Tell(LoadKey("_artisan_txtUpgradeGemFail"));
    }
}
