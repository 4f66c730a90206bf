/*
 * Draws the main tab from the profile and turns taps into popups, panels or a change of tab. The
 * constructor binds the buttons once; _Refresh then rewrites power, league, bases, tower, potions
 * and the search button, and is called when the tab is shown and after answers or purchases that
 * may have changed them. A pressed potion is remembered in mSelectedItem, and the regular update
 * fills its description until it is released or the tab is left. A potion whose OpenRow gives
 * nothing counts as locked throughout.
 */
#include "ui/screens/assault/CAssaultV2MainPanel.h"

#include "battle/entities/character/CCharacterData.h"
#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/drawing/Material.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/assault/AssaultPotions.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/assault/AssaultBasePopups.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/assault/Leagues.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/TicketBlock.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Image;
using engine::Label;
using engine::ToText;

namespace {

// Of a price on a button that is light grey then: a brighter one could hardly be read.
constexpr engine::Color Red{0.7f, 0, 0, 1};

ZAssaultV2& Assault() { return Me().AssaultV2(); }

// Bases are numbered from 1 in the scene, so base 2 is found at Top/Base/Base_2.
std::string PathOf(int base) { return "Top/Base/Base_" + ToText(base); }
std::string PathOf(const AssaultPotion& potion) { return "Top/Items/" + std::string(potion.name); }

std::string_view ProspectOf(Leagues::Zone zone) {
    if (zone == Leagues::Zone::Up) return "_as_txtYouWillUpLeague";
    return zone == Leagues::Zone::Down ? "_as_txtYouWillDownLeague" : "_as_txtYouWillHoldLeague";
}

// Only while the lesson about it runs.
bool IsMatchingFree() { return Lobby::IsInTutorial() && CTutorialManager::IsTutorialAssaultMatching(); }

}  // namespace

CAssaultV2MainPanel::CAssaultV2MainPanel(engine::SceneObject* root, CAssaultV2Panel& screen)
    : UxPart(root), mParentPanel(screen), mColorAvailable(Need<Label>("Bot/Rank//Gold")->GetColor()) {
    // The block calls back into _RefreshButtonMatching, which reads mColorAvailable; that member
    // is declared after mBlock but is set in the initializer list, before this body runs.
    mBlock = std::make_unique<TicketBlock>(
        Need("Bot/Rank"),
        TicketBlock::Ticket{"ArenaTicket", "_as_titleWaitingTime", "_as_contentWaitingTime", "Assault"},
        "//BlockTime", "//Price", Own(&CAssaultV2MainPanel::_RefreshButtonMatching));
    for (int base = 1; base <= ZAssaultV2::Bases; ++base)
        OnTap(PathOf(base), [this, base] { OnClickBase(base); });
    // The handlers keep references to the table's entries, not copies, so the table must outlive
    // this panel.
    for (const AssaultPotion& potion : AssaultPotions) {
        const auto button = Need<CUxButton>(PathOf(potion));
        button->OnButtonPress().Set(this,
                                    [this, &potion](const engine::PointerEvent*) { OnPressItem(&potion); });
        button->OnButtonRelease().Set(this, [this](const engine::PointerEvent*) { OnPressItem(nullptr); });
        // The same button answers to press and release for the description, hence the wrapper
        // around the tap.
        OnTap(button, UnlessHeld(*button, [this, &potion] { OnClickItem(potion); }));
        Need(PathOf(potion) + "/Description").Hide();
    }
    OnTap("Bot/Rank/Button", &CAssaultV2MainPanel::OnClickStartRank);
    Hide();
}

// Defined here, where TicketBlock is complete: the header only declares it, and the unique_ptr
// needs the full type to delete it.
CAssaultV2MainPanel::~CAssaultV2MainPanel() = default;

void CAssaultV2MainPanel::SetActive(bool active) {
    Show(active);
    if (active) {
        OnVisible();
    } else {
        // The release may not reach a button that is hidden while pressed, so the description is
        // closed here as well.
        OnPressItem(nullptr);
    }
}

void CAssaultV2MainPanel::_Refresh() {
    SetText("Top/Power/Power", ToText(Assault().GetPower()));
    RefreshLeague();
    RefreshBases();
    RefreshTower();
    for (const AssaultPotion& potion : AssaultPotions) RefreshPotion(potion);
    _RefreshButtonMatching();
    mBlock->Refresh();
}

// Also called by the season timer, which keeps the remaining time running without a full _Refresh.
void CAssaultV2MainPanel::RefreshLeague() {
    const int rank = Assault().LeagueRank;
    const int64_t left = Assault().LeagueEndTime - ZTimeManager::GetServerTimeNow();
    // Once the season is over the time is left blank rather than shown as negative.
    SetText("Bot/LeagueBox/EndTime/Value", left > 0 ? ZTimeManager::GetStringTime(left) : "");
    SetText("Bot/LeagueBox/Rank/Value", ToText(rank));
    const auto league = Assault().LeagueInfo();
    // Time and rank are already written by now; without a league the picture, name and prizes stay
    // as they were.
    if (!league) return;
    Need<Image>("Bot/LeagueBox/League")->SetSprite(league->Image());
    SetText("Bot/LeagueBox/Name", league->Name());
    SetText("Bot/LeagueBox/EndIn", LoadKey(ProspectOf(Leagues::ZoneOf(*league, rank))));
    Leagues::ShowPrizes(Need("Bot/LeagueBox/Rewards"), *league, rank);
}

void CAssaultV2MainPanel::RefreshBases() {
    for (int base = 1; base <= ZAssaultV2::Bases; ++base) {
        // With BaseLevel 2, bases 1 and 2 can be used; higher ones are switched off and show a
        // power of 0.
        const bool isBuilt = base <= Assault().BaseLevel;
        Need<CUxButton>(PathOf(base))->SetUsable(isBuilt);
        SetText(PathOf(base) + "/Power/Power", ToText(isBuilt ? Assault().GetPower(base) : 0));
    }
}

void CAssaultV2MainPanel::RefreshTower() {
    const auto row = Assault().TowerInfo();
    // A guard exists only if there was a row, so the check below covers both pointers.
    const auto guard = row ? CDataManager::Instance()->GetCharacterData(row->CharID, false) : nullptr;
    if (!guard) return;
    Need<Image>("Top/Base/Tower")->SetSprite(CUxAssetManager::LoadAvatar(guard->GetAvatarID()));
    SetText("Top/Base/Tower/Level", Format("{0} {1}", LoadKey("_main_txtLevel"), row->_Level));
}

// One that is locked can be tapped, too: that leads to its upgrade.
void CAssaultV2MainPanel::RefreshPotion(const AssaultPotion& potion) {
    const auto item = Need(PathOf(potion));
    // Null while the potion is locked. The members quantity and level of the entry point into
    // ZAssaultV2, which lets one function serve the whole table: 3 held of at most 5 is shown as
    // 3/5.
    const auto row = potion.OpenRow(Assault());
    // Grey but not unusable, because OnClickItem has an answer for a locked potion.
    engine::Need<CUxButton>(item, "")->SetGray(!row);
    engine::Need<Image>(item, "Plus/Image")->material = CUxAssetManager::GrayIf(!row);
    engine::Need(item, "Amount").Show(row != nullptr);
    if (row)
        SetText(*item, "Amount/Text", Format("{0}/{1}", (Assault().*potion.quantity)(), row->MaxQuantity));
    engine::Need(item, "Plate").Show(row != nullptr);
    SetText(*item, "Plate/Level", Format("{0} {1}", LoadKey("_main_txtLevel"), Assault().*potion.level));
}

void CAssaultV2MainPanel::_RefreshButtonMatching() {
    const int cost = IsMatchingFree() ? 0 : Assault().MatchingGold();
    // A rank of 0, which is no place at all, blocks the search like rank 1 does.
    const bool isFirst = Assault().LeagueRank <= 1;
    const auto price = Need<Label>("Bot/Rank//Gold");
    price->SetText(ToText(cost));
    price->SetColor(isFirst ? Red : mColorAvailable);
    // Gold equal to the price is enough: 500 pays for 500. In the matching lesson the price is 0,
    // so gold can't stand in the way.
    Need<CUxButton>("Bot/Rank/Button")->SetUsable(!isFirst && Me().Gold() >= cost);
}

void CAssaultV2MainPanel::OnClickBase(int base) {
    // A base with defenders opens its popup; an empty one leads straight to choosing a team.
    if (!Assault().GetDefenderIDs(base).empty()) {
        if (const auto popup = ShowPopup<CAssaultV2MyBasePopup>("AssaultV2MyBasePopup")) popup->SetData(base);
        return;
    }
    // The panel is opened by name without an argument, so the chosen base is left in the cache
    // beforehand.
    CUserCache::SetAssaultV2SelectedBase(base);
    ShowPanel("AssaultV2DefenseTeamSelection2DPanel");
}

void CAssaultV2MainPanel::OnClickItem(const AssaultPotion& potion) {
    if (!potion.OpenRow(Assault())) return mParentPanel.SetTab(CAssaultV2Panel::ETab::Upgrade);
    // _Refresh goes along as the callback, so that a purchase shows up in the amounts and the gold
    // check of this tab.
    CShopChangeCurrencyPopup::Open(std::string(potion.catalog), Own(&CAssaultV2MainPanel::_Refresh),
                                   /*isAutoClearCallback=*/false);
}

void CAssaultV2MainPanel::OnPressItem(const AssaultPotion* potion) {
    // The former description is hidden first, so changing from one potion to another leaves no
    // second one open. Null just closes; a new one is opened by ShowInfo at the next update.
    if (mSelectedItem) Need(PathOf(*mSelectedItem) + "/Description").Hide();
    mSelectedItem = potion;
}

void CAssaultV2MainPanel::ShowInfo(const AssaultPotion& potion) const {
    const auto row = potion.OpenRow(Assault());
    Need(PathOf(potion) + "/Description").Show(row != nullptr);
    if (!row) return;
    const int point = potion.point(Assault());
    // A potion that restores no points gets no line about it.
    std::string lines = point > 0 ? LoadKey("_as_txtHealthRegenPoint", point) + "\n" : "";
    lines += LoadKey("_as_txtMaxQuantityUseInMatch", row->MaxUsePerMatch);
    // A full stock does not grow, so the time is left out: it appears at 3 of 5 but not at 5 of 5.
    if ((Assault().*potion.quantity)() < row->MaxQuantity) {
        const int seconds = (Assault().*potion.regenTime)();
        lines += "\n" + LoadKey("_as_txtRegenTime", CGameUtility::ConvertTime(seconds, false));
    }
    SetText(PathOf(potion) + "/Description/Info", lines);
}
