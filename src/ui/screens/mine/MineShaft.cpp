/*
 * Shows one shaft's stock, clock and effects from the player's record and passes a tap on to its
 * owner. Process starts afresh after a change in the record, UpdateMineInfo follows the passing
 * time, and both draw through ShowStock. The level, stock and gems shown last are kept, and
 * ShowCollectEffect works from these copies, so it must run before the next refresh replaces them.
 */
#include "ui/screens/mine/MineShaft.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Slider.h"
#include "model/gems/ZArtisan.h"
#include "model/mine/CMineConfig.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/LongClock.h"
#include "ui/screens/mine/Ore.h"

using CLanguageManager::LoadKey;
using VORN::EMineType;

namespace {

struct Effects {
    std::string_view full, click, resource;
};

// In the order of EMineType.
constexpr Effects EffectsOf[] = {{"FX_GoldFull", "FX_GoldClick", "Mine_GoldResource"},
                                 {"FX_ItemFull", "FX_ItemClick", "Mine_ItemResource"},
                                 {"FX_GemFull", "FX_GemClick", "Mine_GemResource"}};

void Refuse(const std::string& key) {
    Dialogs::RefuseWithButton(key, LoadKey(key + "Content"), "txtCONFIRM");
}

}  // namespace

MineShaft::MineShaft(engine::SceneObject* root, EMineType mine, engine::Callback<> collect)
    : UxPart(root), mMine(mine), mCollect(std::move(collect)) {
    OnTap("//BG2", &MineShaft::OnClickCollect);
    OnTap("//BG_Gray", [] { Refuse("_mine_txtMineNotAvailable"); });
}

void MineShaft::Process() {
    // Must come before mLevel is renewed, as it compares the level shown last with the record. A
    // shaft shown at 0 and now at 1 plays the unlocking; a new object starts at 1, so a shaft that
    // was open before does not.
    const bool isOpened = IsOpenedNow();
    mLevel = Me().Mine().LevelOf(mMine);
    Need<engine::Animator>("Lock")->Play(IsLocked() ? "MinePanel_Upgrade_Lock"
                                         : isOpened ? "MinePanel_Upgrade_Unlock"
                                                    : "MinePanel_Upgrade_Default");
    Need("//Idle").Show(!IsLocked());
    // No real stock has -1, so ShowStock takes even an amount of 0 as a change and reads the gems
    // again.
    mStock = {.Amount = -1};
    ShowStock(IsLocked() ? ZMine::Stock() : Me().Mine().StockOf(mMine));
}

// The gold mine is opened when the player comes here for the first time.
bool MineShaft::IsOpenedNow() const {
    if (Me().Mine().LevelOf(mMine) < 1) return false;
    if (mMine != EMineType::Gold || CUserCache::GetIsFirstTimeEnterMine() != 1) return IsLocked();
    CUserCache::SetIsFirstTimeEnterMine(0);
    return true;
}

void MineShaft::UpdateMineInfo() {
    if (!IsLocked()) ShowStock(Me().Mine().StockOf(mMine));
}

void MineShaft::ShowStock(const ZMine::Stock& stock) {
    const bool hasChanged = stock.Amount != mStock.Amount;
    // Plays once on becoming full, not on each frame that it stays so.
    if (stock.IsFull && !mStock.IsFull)
        Need<engine::Animator>("")->Play(EffectsOf[static_cast<size_t>(mMine)].full);
    mStock = stock;
    Need<engine::Slider>("imgBG")->SetValue(stock.Fullness);
    // A remainder of 90,500 becomes 90 seconds; a negative one counts as 0.
    const int seconds = engine::Truncate(std::max(stock.UntilFull, 0.0) / 1000);
    SetText("Time", IsLocked() ? "" : stock.IsFull ? LoadKey("txt_sever_full") : LongClock(seconds));
    if (hasChanged && mMine == EMineType::Gem) {
        mGems = Me().Mine().WaitingGems();
        // Can only shorten the list: 3 gems with an amount of 2 leave 2, while 2 gems with an
        // amount of 3 stay 2.
        mGems.resize(std::min<size_t>(mGems.size(), static_cast<size_t>(stock.Amount)));
        ShowGems();
    }
}

// Only as many as still fit into the player's gem box.
void MineShaft::ShowGems() const {
    constexpr int Icons = 4;
    ZArtisan& artisan = *ZArtisan::Instance();
    // With space for 100 gems and 98 held, 2 are shown; an overfull box gives 0 rather than a
    // negative count.
    const int room = std::clamp(artisan.MaxGemContain() - artisan.GemCount(), 0, Icons);
    Ore::Show(Need("//GemList"), std::span(mGems).first(std::min(mGems.size(), static_cast<size_t>(room))));
}

void MineShaft::OnClickCollect() {
    if (mStock.Amount <= 0) return Refuse("_mine_txtMineAvaiButNoResource");
    if (mMine == EMineType::Gem && ItemViews::IsGemStorageFull())
        return Refuse("_mine_txtMineAvaiButFullGem");
    mCollect();
}

void MineShaft::ShowCollectEffect() const {
    if (IsLocked() || mStock.Amount <= 0) return;
    const CMineData* row = ZMine::RowOf(mMine, mLevel);
    int64_t amount = mStock.Amount;
    if (mMine == EMineType::Gold) {
        CAnalyticTrackingMethod::SendCoinInHavestFromMineAnalyticReport(amount);
    } else if (mMine == EMineType::Gem) {
        Ore::Show(Need("//ItemList"), mGems, Ore::NewGems());
    } else if (row) {
        Ore::Show(Need("//ItemList"), Ore::GivenBy(*row));
        // Here the stock counts steps, each worth row->Amount: 3 steps of 10 show as 30x.
        amount *= row->Amount;
    }
    SetText("//value", engine::ToText(amount) + "x");
    const Effects& effects = EffectsOf[static_cast<size_t>(mMine)];
    Need<engine::Animator>("")->Play(effects.click);
    Need<engine::Animator>("//ResourceAnim")->Play(effects.resource);
}
