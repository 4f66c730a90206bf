/*
 * Turns the rewards kept in the profile into cells and reveals them one by one. OnEnter fills
 * mRewardItem, then OnUpdateUx calls Reveal each frame until the last prize lies open and closing
 * is allowed. A prize with a hero stops this sequence until the player dismisses the figure, and
 * the same cell is punched afterwards. The buy type and the old points have to be set before
 * entering, as OnEnter reads both. OnInvisible gives the cells back to the pool.
 */
#include "ui/screens/lottery/CLotteryRewardPopup.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "engine/drawing/Window.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/gems/ZGem.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/ModelTurntable.h"
#include "ui/screens/lottery/LotteryEffects.h"

using CLanguageManager::LoadKey;
using engine::Image;
using engine::Label;

namespace {

// Speeds for the animator of a cell: a draw of ten turns each prize in half the time.
constexpr float SpeedOfOne = 1, SpeedOfTen = 2;

// "itm_11@3". One, when no number follows.
std::pair<std::string, int> ReadPrize(std::string_view text) {
    // A number that cannot be read counts as one as well: "itm_11@x" gives "itm_11" and 1. The
    // first part is read unchecked, so Split must give at least one.
    const std::vector<std::string_view> parts = engine::Split(text, '@');
    return {std::string(parts[0]), parts.size() > 1 ? engine::ParseNumber<int>(parts[1]).value_or(1) : 1};
}

}  // namespace

// Both are defined here and not in the header, where ModelTurntable is only declared: the
// unique_ptr needs the whole type to delete it.
CLotteryRewardPopup::CLotteryRewardPopup() = default;
CLotteryRewardPopup::~CLotteryRewardPopup() = default;

void CLotteryRewardPopup::OnInit() {
    mPanelCharacter = Need("Character");
    mModelDummy = Need("Character//Model");
    // The turntable takes the dummy, so the dummy has to be found first.
    mTurntable = std::make_unique<ModelTurntable>(*Need<CUxButton>("Character/ButtonCharacter"), mModelDummy);
    OnTap("layerImage", &CLotteryRewardPopup::OnHidePopupClick);
    OnTap("BG/Confirm", &CLotteryRewardPopup::OnHidePopupClick);
    OnTap("BG/Buy", &CLotteryRewardPopup::OnBuyPopupClick);
    OnTap("Character/Back", &CLotteryRewardPopup::OnButtonDoneClick);
    OnTap("Character/ConfirmHero", &CLotteryRewardPopup::OnButtonDoneClick);
}

void CLotteryRewardPopup::SetIcon(engine::Sprite* currency) {
    Need<Image>("BG/Buy/Icon")->SetSprite(currency);
}

void CLotteryRewardPopup::SetPrice(std::string price) {
    Need<Label>("BG/Buy/Price")->SetText(std::move(price));
}

void CLotteryRewardPopup::OnEnter() {
    CDataManager* tables = CDataManager::Instance();
    // Over the collection the hero is left by Back, elsewhere by ConfirmHero. Both taps end in
    // OnButtonDoneClick.
    const bool isInCollection = CUxManager::Instance()->CheckIsPanelCurrent("CharacterSelectionPanel");
    Need("Character/Back").Show(isInCollection);
    Need("Character/ConfirmHero").Show(!isInCollection);
    mPanelCharacter.Hide();
    SetActivePanelReward(false);
    AllowClosing(false);
    if (mDoOnlyShowHeroDemo) {
        const auto hero = tables->GetCharacterInfo(mShowHeroDemoID);
        // The figure is asked for at the star equal to the number of star rows, so six rows give
        // 6. The stars on the panel still follow the hero's default.
        if (hero) ShowHero(*hero, static_cast<int>(tables->ListCharacterStarInfo().size()));
        return;
    }
    Need<Label>("BG/Buy/TextBuy")->SetText(LoadKey(isBuyOne ? "_main_btnBuy1" : "_main_btnBuy10"));
    for (const engine::SharedJson& entry : Me().ListRewardJson()) SummaryReward(*entry);
    // Only the gain is shown: 100 points before and 120 now make a cell of 20.
    AddCell(tables->GeneralInfo().Mapping.GetCurrencyImageWithBoard("LotteryPoint"),
            LoadKey("_lot_txtLotteryPoint"), Me().LotteryPoint() - OldLotteryPoint);
    // The exchange empties the profile's list as it is read, so these gems do not turn up again in
    // a later reveal.
    for (const std::string& gemID : std::exchange(Me().ListNewGemID(), {})) AddRewardGem(gemID);
}

// Finds what one entry gave and adds at most one cell for it. A conversion goes before a hero, and
// a hero before a plain item; an entry without a drawn item is passed over.
void CLotteryRewardPopup::SummaryReward(const engine::Json& entry) {
    const engine::Json* drawn = engine::Find(entry, "GraduatedItem");
    if (!drawn) return;
    CDataManager* tables = CDataManager::Instance();
    const auto [id, amount] = ReadPrize(engine::Text(*drawn));
    const auto item = tables->GetItemInfo(id);
    // An item may stand for a hero through its AvatarID. An id that is no item is tried as a hero
    // itself.
    const auto hero = tables->GetCharacterInfo(item ? item->AvatarID : id);
    // An item that stands for a hero is reported twice, under its own id and under the hero's.
    if (item) Report(id, 1);
    if (hero) Report(hero->_ID(), 1);

    // An owned hero comes as soul stones: a text ending in "@30" makes souls 30, which is reported
    // and shown in place of the drawn amount.
    const auto [ownedID, souls] = ReadPrize(engine::Get<std::string>(entry, "HeroConvert"));
    if (const auto owned = tables->GetCharacterInfo(ownedID)) {
        Report(ownedID, souls);
        return AddRewardHero(owned, souls);
    }
    if (hero) return AddRewardHero(hero, amount);
    // Gems are shown as they were made, from the profile's list of new ones.
    if (ZCore::ZTextHelper::Contains(id, "gem")) return;
    // An id without an item row still gets a cell, with the picture found by the id and no name.
    AddCell(item ? item->Avatar() : CUxAssetManager::LoadAvatar(id), item ? item->Name() : "", amount);
}

// Without a shop row there is nothing to name as the source of the draw, so nothing is sent.
void CLotteryRewardPopup::Report(std::string_view id, int quantity) const {
    if (mShopItemInfo)
        CAnalyticTrackingMethod::SendItemLotteryAnalyticReport(isBuyOne, *mShopItemInfo, id, quantity);
}

// From 2 upwards the amount counts soul stones, and the cell shows the stone. If the stone has no
// item row, the hero's own face is used, still with the amount.
void CLotteryRewardPopup::AddRewardHero(std::shared_ptr<const ZCharacterInfo> hero, int amount) {
    const bool isNew = amount < 2;
    const auto stone = isNew ? nullptr : CDataManager::Instance()->GetItemInfo(hero->SoulStoneID());
    const engine::Bound<> face = stone ? AddCell(stone->Avatar(), stone->Name(), amount)
                                       : AddCell(hero->Avatar(), hero->Name(), amount);
    engine::Need(face, "New").Show(isNew);
    engine::Need(face, "Amount").Show(!isNew);
    // AddCell has just pushed this prize, so it is the last one. The hero set here is what makes
    // Reveal bring the figure forward, for an owned hero too.
    mRewardItem.back().hero = std::move(hero);
}

void CLotteryRewardPopup::AddRewardGem(std::string_view gemID) {
    const auto gem = std::dynamic_pointer_cast<ZGem>(Me().GetItem(gemID));
    // An id that is not in the profile, is no gem or has no row gets no cell.
    if (!gem || !gem->Info()) return;
    const engine::Bound<> face = AddCell(gem->Info()->Avatar(), gem->Info()->Name(), 1);
    // This has to follow AddCell, which clears the frame.
    engine::Need<Image>(face, "Rarity")->SetSprite(CGemSmall::RarityFrame(*gem));
}

// Answers the face of the cell, which lies down.
engine::Bound<> CLotteryRewardPopup::AddCell(engine::Sprite* picture, std::string name, int amount) {
    const engine::Bound<> cell = CPoolerManager::Instance()->UseUx("LotteryPrize");
    cell->SetParent(Need("BG/List"));
    mRewardItem.push_back({engine::Need<LotteryPrize>(cell, ""), nullptr, amount});
    engine::Need<Label>(cell, "Name")->SetText(std::move(name));
    const engine::Bound<> face = engine::Need(cell, "Picture/Face");
    engine::Need<Image>(face, "Avatar")->SetSprite(picture);
    // A cell from the pool may still carry the frame, amount or mark of an earlier prize, so all
    // of them are set again here.
    engine::Need<Image>(face, "Rarity")->SetSprite(nullptr);
    engine::Need<Label>(face, "Amount/Value")->SetText(engine::ToText(amount));
    engine::Need(face, "Amount").Show();
    engine::Need(face, "New").Hide();
    return face;
}

void CLotteryRewardPopup::OnUpdateUx(float seconds) {
    // Reveal is not reached while a hero stands; only the turntable moves.
    if (isHeroAppear) return mTurntable->Step(seconds);
    // A demonstration of somebody whom the game does not know.
    if (mDoOnlyShowHeroDemo) return HidePopup();
    if (!isCanTouch) Reveal();
}

// Takes one step a frame. A prize is punched or its hero shown, later frames wait for the cell to
// finish turning, and only then does mIndex go up, so the next prize starts a frame later.
void CLotteryRewardPopup::Reveal() {
    if (mIndex == mRewardItem.size()) return AllowClosing(true);
    const Prize& prize = mRewardItem[mIndex];
    if (isPlayAnim) {
        // A cell that no longer exists counts as turned, or the sequence would wait for it
        // forever.
        isPlayAnim = prize.cell && !prize.cell->IsPunched();
        if (!isPlayAnim) ++mIndex;
    } else if (prize.hero) {
        // ShowHero hides both marks, so CheckOwnedHero must follow it. The tap on the hero calls
        // Punch, which sets isPlayAnim and keeps this branch from being taken again for the same
        // prize.
        ShowHero(*prize.hero, prize.hero->DefaultStar());
        CheckOwnedHero(*prize.hero, prize.amount);
    } else {
        Punch();
    }
}

// Used for things at once and for heroes after they are dismissed. It brings up the board too,
// which stays hidden until the first punch.
void CLotteryRewardPopup::Punch() {
    SetActivePanelReward(true);
    mRewardItem[mIndex].cell->Punch(isBuyOne ? SpeedOfOne : SpeedOfTen);
    isPlayAnim = true;
}

void CLotteryRewardPopup::SetActivePanelReward(bool value) {
    // Punch asks for the board with every prize, so the new screen is begun only when the board
    // was hidden. That has to be read before Show changes it.
    if (value && !Need("BG")->IsActive()) engine::Window::BeginScreen();
    Need("layerImage").Show(value);
    Need("BG").Show(value);
}

// The flag does two jobs: it lets a tap close the popup, and it stops OnUpdateUx from calling
// Reveal.
void CLotteryRewardPopup::AllowClosing(bool value) {
    isCanTouch = value;
    Need("BG/Confirm").Show(value);
    Need("BG/Buy").Show(value);
}

void CLotteryRewardPopup::OnHidePopupClick() {
    // The back key comes here as well, so hiding the buttons alone would not keep the popup open
    // during the reveal.
    if (!isCanTouch) return;
    HidePopup();
    Lobby::TellTutorial(*this, "back");
}

void CLotteryRewardPopup::HidePopup() {
    Close();
    OnClose.Raise();
}

// Closes without HidePopup, so that OnClose is not raised as well: a listener hears one ending,
// not both.
void CLotteryRewardPopup::OnBuyPopupClick() {
    Close();
    OnClickBuyContinues.Raise(isBuyOne);
}

// A demonstration never takes the list in OnEnter, so what is left in it is dropped here.
void CLotteryRewardPopup::OnExit() { Me().ListNewGemID().clear(); }

bool CLotteryRewardPopup::OnInvisible() {
    // This also refuses a model that is still loading, which would otherwise be placed in a hidden
    // popup.
    HideHero();
    for (const Prize& prize : std::exchange(mRewardItem, {}))
        CPoolerManager::Instance()->ReturnUx(prize.cell.Owner());
    return true;
}
