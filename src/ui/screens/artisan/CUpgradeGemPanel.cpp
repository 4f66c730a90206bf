/*
 * Runs the screen on which one gem is fed to another to raise its level. The focus decides which
 * socket a tap in the grid fills: ActionSelectItem checks the gem and stores it as picked or fed,
 * and Refresh redraws sockets, chance, abilities and detail text from those two pointers. A change
 * of focus or tab also refills the grid through FilterGem. ActionUpgrade notes the price and sends
 * the request; OnUpgradedGem takes the answer, looks the gem up again by its id and empties the
 * feed socket before it tells how luck went.
 */
#include "ui/screens/artisan/CUpgradeGemPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/widgets/Image.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/gems/GemTables.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/CAbility.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/artisan/GemBox.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/inventory/GemTexts.h"
#include "ui/screens/training/Workshop.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::EArtisanFilter;

namespace {

constexpr int HighestLevel = 14;
// Indexed by the place of the ability in the gem, so each of the ZGem::AbilityCount places needs a
// key.
constexpr const char* UnlockKeys[] = {"txt_gem_unlock_common", "txt_gem_unlock_uncommon",
                                      "txt_gem_unlock_rare", "txt_gem_unlock_epic",
                                      "txt_gem_unlock_legendary"};

std::shared_ptr<ZGem> FindGem(std::string_view id) {
    return std::dynamic_pointer_cast<ZGem>(Me().GetItem(id));
}

// At most 100; halves go to the even neighbour.
int Percent(float part) { return std::min(engine::Round(part * 100), 100); }

float ChanceOf(const ZGem& gem, const ZGem& fed) {
    const float rate =
        RowOrEmpty(ZGemOffsetRate::Instance()->GemOffsetRateDictionary, gem.Level - fed.Level).Rate;
    // The part that depends on levels is cut off at zero before the bonuses are added, so these
    // count in full. With a rate of 0.5, a reduction of 0.2, 0.05 for the fed gem's rarity and 0.1
    // of the gem's own, the chance is 0.45; with a rate of 0.1 the first part is 0 and 0.15
    // remains. The sum may pass 1; Percent caps it for display.
    return std::max(rate - ZGemLevelUp::AtLevel(gem.Level).ReducedRate, 0.0f) +
           RowOrEmpty(ZGemRare::Instance()->GemRareDictionary, fed.Rare).BonusRate + gem.BonusRate;
}

}  // namespace

CUpgradeGemPanel::CUpgradeGemPanel() {
    // Listens from construction on, not just while the screen is open, so an answer can arrive
    // after the player has left; OnUpgradedGem checks for that.
    ZArtisan::Instance()->OnUpgradedGem.Add(this, &CUpgradeGemPanel::OnUpgradedGem);
}

CUpgradeGemPanel::~CUpgradeGemPanel() = default;

void CUpgradeGemPanel::OnInit() {
    m_scvGems = Need<CUxScrollView>("GemView/Scroll");
    OnTap("//Pick", &CUpgradeGemPanel::ActionFocusPickItem);
    OnTap("//Feed", &CUpgradeGemPanel::ActionFocusFeedItem);
    OnTap("//btnUpGrade", &CUpgradeGemPanel::ActionUpgrade);
    // Tab 0 is Fire, but the filter values begin with Recipe, hence the shift: tab 4 gives 1 + 4 =
    // 5, Arcane.
    m_tabsFilter.Bind(
        Need("GemView/Filter"), {{"Fire"}, {"Ice"}, {"Lightning"}, {"Poison"}, {"Arcane"}},
        Own<int>([this](int tab) {
            FilterGem(static_cast<EArtisanFilter>(tab + static_cast<int>(EArtisanFilter::Fire)));
        }));
}

void CUpgradeGemPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Gold, Diamond});
    m_pFeedGem = nullptr;
    m_pPickGem = FindGem(CUserCache::GetArtisanGemUpgrade());
    m_eControlStatus = EControlStatus::FocusFeedItem;
    // A gem whose element has no tab gives Count, and then the tab used last stays.
    const auto filter = m_pPickGem ? GemBox::FilterOf(*m_pPickGem) : EArtisanFilter::Count;
    if (filter != EArtisanFilter::Count) m_eFilterType = filter;
    Reload();
}

bool CUpgradeGemPanel::OnInvisible() {
    m_pGemCollection.Clear();
    m_scvGems->RemoveAllItem();
    return true;
}

void CUpgradeGemPanel::OnBack() { CUxManager::Instance()->GoBack(); }

void CUpgradeGemPanel::ActionFocusPickItem() {
    if (m_eControlStatus == EControlStatus::FocusPickItem) return;
    m_eControlStatus = EControlStatus::FocusPickItem;
    // The fed gem was checked against the element and level of the present pick, so it must not
    // outlive a change of pick. Nothing is therefore fed while the focus is on the pick socket.
    m_pFeedGem = nullptr;
    Reload();
}

void CUpgradeGemPanel::ActionFocusFeedItem() {
    if (m_eControlStatus == EControlStatus::FocusFeedItem) return;
    m_eControlStatus = EControlStatus::FocusFeedItem;
    // The grid must be filled anew, since worn gems and the picked one are listed only while
    // picking.
    Reload();
}

// What is worn, or grows itself, is not fed.
void CUpgradeGemPanel::FilterGem(EArtisanFilter filter) {
    m_eFilterType = filter;
    m_pGemCollection.Clear();
    m_scvGems->RemoveAllItem();
    for (const auto& gem : GemBox::SortGem(filter)) {
        const bool isFood = !gem->isEquiped && !(m_pPickGem && gem->_ID == m_pPickGem->_ID);
        if (isFood || m_eControlStatus == EControlStatus::FocusPickItem) AddCell(gem);
    }
    m_scvGems->Reposition();
    m_scvGems->MoveToStartInstance();
    Need("GemView/Nothing").Show(m_pGemCollection.Count() == 0);
    // The new cells do not show yet which gem is chosen, and a tap on a tab comes here without
    // Refresh.
    Refresh_GemState();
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
    // While picking, any listed gem will do. While feeding, a pick must come first, and elements
    // are compared because the player can turn to another tab. The level is tested last: a pick at
    // 13 takes food, one at 14 does not.
    if (m_eControlStatus == EControlStatus::FocusPickItem) {
        m_pPickGem = gem;
    } else if (!m_pPickGem) {
        return;
    } else if (gem->eElemental != m_pPickGem->eElemental) {
        return Dialogs::Refuse(LoadKey("_artisan_txtOnlyUseTheSameElementToUpgrade"));
    } else if (m_pPickGem->Level >= HighestLevel) {
        return Dialogs::Refuse(LoadKey("_artisan_txtGemIsMaxLevel"));
    } else {
        m_pFeedGem = gem;
    }
    Refresh();
}

// With the grid; Refresh leaves that as it is.
void CUpgradeGemPanel::Reload() {
    // Undoes the shift made in OnInit: Arcane is 5, so tab 4. Selecting the tab refills the grid
    // by way of FilterGem.
    m_tabsFilter.Select(static_cast<int>(m_eFilterType) - static_cast<int>(EArtisanFilter::Fire));
    Refresh();
}

void CUpgradeGemPanel::Refresh() const {
    Refresh_Formular();
    Refreshload_StatUpgrade();
    Refreshload_GemDetailView();
    Refresh_GemState();
}

void CUpgradeGemPanel::Refresh_Formular() const {
    const bool isLocked = m_pPickGem && m_pPickGem->Level >= HighestLevel;
    Reload_FormularSlot("Pick", m_pPickGem.get(), 0, false);
    Reload_FormularSlot("Feed", m_pFeedGem.get(), 0, isLocked);
    // The target is the picked gem itself, drawn one level up: a gem of level 6 shows 7 here, with
    // the rarity worked out for 7.
    Reload_FormularSlot("Target", m_pPickGem.get(), 1, isLocked);
    Need("//Pick/Selected").Show(m_eControlStatus == EControlStatus::FocusPickItem);
    Need("//Feed/Selected").Show(m_eControlStatus == EControlStatus::FocusFeedItem);
    Reload_FormularSuccessRate();
    const auto row = m_pPickGem ? ZGemLevelUp::AtLevel(m_pPickGem->Level)
                                : ZGemLevelUp::GemLevelUpObject{.UpgradeCurrency = "Gold"};
    ItemViews::ShowPrice(Need("//btnUpGrade"), {row.UpgradePrice, row.UpgradeCurrency});
    Need<CUxButton>("//btnUpGrade")->SetUsable(m_pPickGem && m_pFeedGem && !isLocked);
}

void CUpgradeGemPanel::Reload_FormularSlot(std::string_view slot, const ZGem* gem, int moreLevels,
                                           bool isLocked) const {
    const engine::Bound<> socket = Need(Format("//{0}", slot));
    engine::Need(socket, "Lock").Show(isLocked);
    for (const char* part : {"Avatar", "Rare", "Level"}) engine::Need(socket, part).Show(gem && !isLocked);
    if (!gem || isLocked) return;
    const int level = gem->Level + moreLevels;
    engine::Need<engine::Image>(socket, "Avatar")->SetSprite(gem->Info()->Avatar());
    engine::Need<engine::Image>(socket, "Rare")
        ->SetSprite(CUxAssetManager::LoadAvatar(Format("RareGem{0}", gem->CalculateRare(level))));
    SetText(*socket, "Level/Lv", LoadKey("_main_txtLevelOf", level));
}

void CUpgradeGemPanel::Reload_FormularSuccessRate() const {
    std::string text;
    if (m_pPickGem && m_pFeedGem) {
        text = Format("{0}{1}%", LoadKey("_txtsuccessrate"), Percent(ChanceOf(*m_pPickGem, *m_pFeedGem)));
        // This bonus is already in the total. It is named on its own only if it rounds to 1 or
        // more: 0.05 adds +5, 0.004 adds nothing.
        const int bonus = Percent(m_pPickGem->BonusRate);
        if (bonus > 0) text += Format("\t( +{0}{1}", bonus, LoadKey("_artisan_bonus"));
    }
    SetText("//SuccessRate", text);
}

void CUpgradeGemPanel::Refreshload_StatUpgrade() const {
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

    // The ability runs ahead of the gem by its offset less one: level 5 with offset 3 gives 7. An
    // offset of 0 counts as 1, so it gives 5 and not 4.
    const auto level = static_cast<uint16_t>(gem.Level + std::max<int>(gem.AbilityOffsets[place], 1) - 1);
    const CAbility ability(ZArtisan::Instance()->Character(), gem.Abilities[place], level);
    const auto show = [&](const char* label, const std::string& text) {
        // Empty text is written too, or the row would keep what the former gem left in it.
        SetText(row, label, isSecret ? "" : isOpen ? text : "<color=#7A7A7AFF>" + text + "</color>");
    };
    show("Stat", ability.Field());
    show("LeftValue", ability.LeftValue());
    show("RightValue", gem.Level < HighestLevel ? ability.RightValue() : "");
}

// What the gem in the socket that a tap would fill does.
void CUpgradeGemPanel::Refreshload_GemDetailView() const {
    const auto& gem = m_eControlStatus == EControlStatus::FocusPickItem ? m_pPickGem : m_pFeedGem;
    Need("//GemDetailView").Show(gem != nullptr);
    SetText("//GemDetailView/Text", gem ? LoadGemAbility(*gem) : "");
}

void CUpgradeGemPanel::Refresh_GemState() const {
    using enum CItemSmall::EButtonState;
    for (const auto& cell : m_pGemCollection) {
        const bool isSelected = cell->Item() == m_pPickGem || cell->Item() == m_pFeedGem;
        // It is no longer new.
        if (isSelected) cell->Refresh();
        cell->SetState(isSelected ? Selected : Enable);
    }
}

void CUpgradeGemPanel::ActionUpgrade() {
    if (!m_pPickGem || !m_pFeedGem) return;
    // A gem right at the limit may still grow: with a limit of 10, level 10 goes on and level 11
    // is refused.
    if (m_pPickGem->Level > CDataManager::Instance()->GeneralInfo().Artisan.LockGemLevelUp)
        return Dialogs::Refuse(LoadKey("_artisan_txtGemIsLockLevel"));
    // Kept from before the request, as the level, and with it the price, may have changed by the
    // time the answer comes.
    m_OldPickGemPrice = ZGemLevelUp::AtLevel(m_pPickGem->Level).UpgradePrice;
    // The spinner shows only if the request was sent, because it is the answer that takes it away
    // again.
    if (ZArtisan::Instance()->UpgradeGem(m_pPickGem.get(), m_pFeedGem.get()))
        CUxManager::Instance()->ShowLoading();
}

void CUpgradeGemPanel::OnUpgradedGem(const Answer& answer) {
    // Comes before the check for an open screen, or the spinner would stay after the player has
    // left.
    CUxManager::Instance()->HideLoading();
    if (!IsOpen() || !m_pPickGem) return;
    const std::string currency = ZGemLevelUp::AtLevel(m_pPickGem->Level).UpgradeCurrency;
    if (!answer.IsSuccess()) {
        // Lack of money is told from other refusals by holding the balance against the price noted
        // before the request.
        if (Workshop::BalanceOf(currency) < m_OldPickGemPrice) return Dialogs::TellNotEnoughMoney();
        return Dialogs::Refuse(LoadKey("_artisan_txtCanNotUpgradeGem"));
    }
    // Spent gold is reported whether or not luck held, and before the pointer is renewed below.
    if (currency == "Gold") {
        CAnalyticTrackingMethod::SendCoinOutUpgradeAnalyticReport(m_pPickGem->_ID, *m_pPickGem,
                                                                  m_OldPickGemPrice);
    }
    m_pPickGem = FindGem(m_pPickGem->_ID);
    m_pFeedGem = nullptr;
    Reload();
    // The request can succeed while luck fails, and this flag tells which. Without it no verdict
    // is shown; a value that is not a bool counts as bad luck.
    const engine::Json* result = answer.ProfilePart("GemUpgradeRes");
    if (!result) return;
    if (engine::As<bool>(*result).value_or(false)) {
        Dialogs::Celebrate("_main_titleNotification", LoadKey("_artisan_txtUpgradeGemSuccess"));
    } else {
        Dialogs::Refuse(LoadKey("_artisan_txtUpgradeGemFail"));
    }
}
