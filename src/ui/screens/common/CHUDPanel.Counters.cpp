/*
 * Shows the player's balances in the lobby bar and keeps them current. One table ties a counter to
 * its balance and its scene object. WatchBalances registers a handler per row, and a change passes
 * through OnBalanceChange to ShowAmount, which writes the text. Energy also shows its maximum, and
 * pressing it opens a popup with the recovery times. BindCounters must run before that popup is
 * used. The lottery counter has a bonus effect on top, which a routine ends after a short wait.
 */
#include "ui/screens/common/CHUDPanel.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Routine.h"
#include "engine/widgets/Label.h"
#include "model/account/AccountRows.h"
#include "model/account/Currencies.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/Market.h"

using engine::Label;
using Balance = ZUserProfile::EProperties;

// Hears the player's balances for as long as it exists.
class BalanceWatch : public engine::Object {
public:
    // Takes the handlers back, else the profile would go on calling into a watch that is gone. The
    // profile may have gone first, hence the test.
    ~BalanceWatch() {
        for (const auto& [balance, handler] : mHandlers) {
            if (mProfile) mProfile->UnRegisterPropertiesChange(balance, handler);
        }
    }

    // Needs a living profile, as nothing is tested here. The handler is stored because the
    // destructor needs the same one to unregister it.
    template <class Handler>
    void Add(Balance balance, Handler handler) {
        mHandlers.emplace_back(balance, ZCore::ZEventEmitter::Handler(this, handler));
        mProfile->RegisterPropertiesChange(balance, mHandlers.back().second);
    }

private:
    engine::Ref<ZUserProfile> mProfile = ZUserProfile::Instance();
    std::vector<std::pair<Balance, ZCore::ZEventEmitter::Handler>> mHandlers;
};

namespace {

using Part = CHUDPanel::Part;

struct CounterRow {
    Part part;
    Balance balance;
    std::string_view name;  // below "Consumables"
};

// Counter takes the first row that fits a part, so a part belongs here once.
constexpr CounterRow Counters[] = {
    {Part::Gold, Balance::Gold, "Coin"},
    {Part::Diamond, Balance::Diamond, "Diamond"},
    {Part::Energy, Balance::Energy, "Energy"},
    {Part::AGold, Balance::AGold, "AssaultCoin"},
    {Part::AssaultTicket, Balance::AssaultTicket, "AssaultTicket"},
    {Part::MGold, Balance::MGold, "CrusadeCoin"},
    {Part::GuildCoin, Balance::GuildCoin, "GuildCoin"},
    {Part::LotteryPoint, Balance::LotteryPoint, "LotteryPoint"},
    {Part::RobberyTicket, Balance::RobberyTicket, "RobberyTicket"},
    {Part::CrusadeTicket, Balance::CrusadeTicket, "CrusadeTicket"},
    {Part::CrusadeSpecialTicket, Balance::CrusadeSpecialTicket, "CrusadeSpecialTicket"},
    {Part::GuildPoint, Balance::GuildPoint, "GuildPoint"},
    {Part::BossTicket, Balance::BossTicket, "BossTicket"},
    {Part::TrainingPoint, Balance::TrainingPoint, "TrainingPoint"},
    {Part::PkTicket, Balance::PkTicket, "PkTicket"},
    {Part::CastleTicket, Balance::CastleTicket, "CastleTicket"},
};

constexpr float BonusSeconds = 1.5f;

int MaxEnergy() {
    const auto level = Me().LevelInfo();
    // With a maximum of 0 any quantity from 0 up counts as full, and no recovery times are shown.
    return level ? level->MaxEnergy : 0;
}

std::string TextOf(Part part, int amount) {
    // Outside a guild the text is "0", whatever the amount.
    if (part == Part::GuildPoint && !Lobby::IsInGuild()) return "0";
    if (part != Part::Energy) return engine::ToText(amount);
    // Only an amount above the maximum gets the first colour: 130 of 120 does, 120 of 120 does
    // not.
    const std::string_view color = amount > MaxEnergy() ? "<color=#30D6FFFF>" : "<color=#F5F9D1FF>";
    return engine::Format("{0}{1}</color>/{2}", color, amount, MaxEnergy());
}

std::string TimeLine(std::string_view key, int64_t seconds) {
    return CLanguageManager::LoadKey(key, CGameUtility::ConvertTime(engine::Saturate<int>(seconds), false));
}

// Holds the bar by reference across the wait, so it must run on something that does not outlive
// the bar. The total is written before the effect is switched off.
engine::Routine EndBonusLater(CHUDPanel& bar) {
    co_await engine::Seconds(BonusSeconds);
    bar.UpdateLotteryPoint();
    bar.SetActiveBonusEffectLotteryPoint(false);
}

}  // namespace

engine::Bound<> CHUDPanel::Counter(Part part) const {
    // The result of the search is used without a check, so a part without a row in Counters must
    // not be passed.
    return engine::May(mConsumables, std::ranges::find(Counters, part, &CounterRow::part)->name);
}

void CHUDPanel::BindCounters() {
    const auto button = [this](Part part) { return engine::Need<CUxButton>(Counter(part), ""); };
    mPopupEnergy = Need("TopBar//PopupEnergy");
    OnTap(button(Part::Gold), [] { CShopChangeCurrencyPopup::Open("exchangeGold"); });
    OnTap(button(Part::Diamond), [] { ShowPanel("IAPPanel"); });
    OnTap(button(Part::TrainingPoint), [] { Market::Open("vip"); });
    const auto energy = button(Part::Energy);
    // Press and release serve the popup with the times, while a tap opens the exchange.
    energy->onPress.Set(this, [this](const engine::PointerEvent*) { OnPressEnergy(); });
    energy->onRelease.Set(this, [this](const engine::PointerEvent*) { OnReleaseEnergy(); });
    OnTap(energy, UnlessHeld(*energy, [] { CShopChangeCurrencyPopup::Open("exchangeEnergy"); }));
}

void CHUDPanel::WatchBalances() {
    // Replaces an earlier watch, whose destructor unregisters its handlers, so calling this again
    // does not handle a change twice.
    mWatch = std::make_shared<BalanceWatch>();
    for (const CounterRow& counter : Counters) {
        mWatch->Add(counter.balance, [this, part = counter.part](const Value& amount) {
            // An amount that cannot be read as a number counts as 0.
            OnBalanceChange(part, amount.To<int>().value_or(0));
        });
    }
}

void CHUDPanel::ShowCounters(Parts parts) {
    for (const CounterRow& counter : Counters)
        Counter(counter.part).Show(std::ranges::count(parts, counter.part) > 0);
}

void CHUDPanel::_ResetValue() {
    LoadName();
    _LoadLevel();
    // Writes the amounts directly, without the animation or a lottery bonus, and so also sets the
    // base for the next bonus.
    for (const CounterRow& counter : Counters) ShowAmount(counter.part, Me().GetField(counter.balance));
}

// Compares the new amount with what is still on show, so ShowAmount has to come last: it
// overwrites both the text and mShownLotteryPoint. While the lottery is the current panel, a rise
// is stored as the bonus: from 40 to 55 stores 15. A fall stores nothing.
void CHUDPanel::OnBalanceChange(Part part, int amount) {
    const bool isDrawing =
        part == Part::LotteryPoint && CUxManager::Instance()->CheckIsPanelCurrent("LotteryPanel");
    if (isDrawing && amount > mShownLotteryPoint)
        CUserCache::SetLotteryPointBonus(amount - mShownLotteryPoint);
    // Energy plays its animation on any change, the others only when their text will differ.
    if (part == Part::Energy || engine::May<Label>(Counter(part), "Text")->Text() != TextOf(part, amount))
        engine::May<engine::Animator>(Counter(part), "")->Play("Consumables_Text");
    ShowAmount(part, amount);
}

void CHUDPanel::ShowAmount(Part part, int amount) {
    engine::May<Label>(Counter(part), "Text")->SetText(TextOf(part, amount));
    if (part == Part::LotteryPoint) mShownLotteryPoint = amount;
}

void CHUDPanel::OnPressEnergy() {
    mPopupEnergy.Show();
    _LoadEnergy();
}

void CHUDPanel::_LoadEnergy() {
    // Comes first so that whatever it changes is already in the quantity read below. Above the
    // maximum it is skipped.
    if (Me().Energy().Quantity() <= MaxEnergy()) ZServerManager::UpdateEnergy();
    const bool isFull = Me().Energy().Quantity() >= MaxEnergy();
    engine::Need(mPopupEnergy, "Full").Show(isFull);
    engine::Need(mPopupEnergy, "Not full").Show(!isFull);
    if (!isFull) ShowEnergyTimes();
    ShowAmount(Part::Energy, Me().Energy().Quantity());
}

// Called only below the maximum, so afterNext cannot be negative. Take a period of 300 seconds
// that began 100 seconds ago, with 117 of 120 energy. The next point comes in 200 seconds and two
// more periods follow, so the energy is full in 800. Without a positive period the labels keep
// their text.
void CHUDPanel::ShowEnergyTimes() {
    const ZEnergy& energy = Me().Energy();
    const int64_t period = energy.Info() ? energy.Info()->RegenSecond : 0;
    if (period <= 0) return;
    // The server time and the begin time are in milliseconds, the period in seconds.
    const int64_t next = period - (ZTimeManager::GetServerTimeNow() - energy.BeginTime()) / 1000;
    const int afterNext = MaxEnergy() - energy.Quantity() - 1;
    engine::Need<Label>(mPopupEnergy, "//Recover")->SetText(TimeLine("_txtRecoverIn", next));
    engine::Need<Label>(mPopupEnergy, "//FullIn")->SetText(TimeLine("_txtFullIn", next + afterNext * period));
}

// Only shows the bonus beside the counter; the total is written when the routine calls
// UpdateLotteryPoint.
void CHUDPanel::ChangeLotteryPoint(int bonus) {
    SetActiveBonusEffectLotteryPoint(true);
    engine::May<Label>(Counter(Part::LotteryPoint), "Bonus")->SetText("+" + engine::ToText(bonus));
    // On the bar itself, so that it ends also when the player leaves the lottery.
    if (const auto carrier = May<engine::Component>("")) carrier->StartRoutine(EndBonusLater(*this));
}

void CHUDPanel::SetActiveBonusEffectLotteryPoint(bool value) {
    const engine::Bound<> counter = Counter(Part::LotteryPoint);
    engine::May(counter, "Bonus").Show(value);
    engine::May<engine::Animator>(counter, "")
        ->Play(value ? "LotteryPoint_Text_On" : "LotteryPoint_Text_Default");
}

void CHUDPanel::UpdateLotteryPoint() {
    engine::May<Label>(Counter(Part::LotteryPoint), "Bonus")->SetText("");
    // Takes the total from the profile, which also becomes the base for the next bonus.
    ShowAmount(Part::LotteryPoint, Me().LotteryPoint());
}
