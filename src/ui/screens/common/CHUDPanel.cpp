/*
 * Keeps the lobby's bar current from its entry until it goes out of sight. Widgets are bound once;
 * each entry then subscribes to chat and screen openings, fills the bar and starts a timer, whose
 * ticks reload the balances, levels, badges and captions. mWatch gates that work, and dropping it
 * on leaving stops the ticks. Screens reach the bar through Arrange, which does nothing where Find
 * has no bar to give. Chat lines take one path, whether they are news or the last two refilled on
 * entry.
 */
#include "ui/screens/common/CHUDPanel.h"

#include "core/Fraction.h"
#include "core/ZTextHelper.h"
#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "features/ZEventManager.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZVIP.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/screens/common/CChatEvent.h"
#include "ui/screens/common/ChatNews.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Label;
using engine::Plain;

namespace {

// The short first wait lets GreetDay look at the date right after entry, not a second later.
constexpr float FirstTickSeconds = 0.05f, TickSeconds = 1;

// Of what somebody said, the bar has room for so much. Chinese characters are twice as wide as letters.
std::string Shorten(const std::string& saying) {
    constexpr int Letters = 28, Characters = 14;
    constexpr unsigned char FirstWide = 0xE3;  // in UTF-8
    // In UTF-8 a byte from 0xE3 up can only begin a character from U+3000 on, as following bytes
    // end at 0xBF. Accented Latin letters begin lower, Vietnamese ones at 0xE1 at most, and stay
    // narrow. One wide character puts the whole saying under the smaller limit. The bytes are
    // compared unsigned, since a signed char would be negative here.
    const bool isWide = std::ranges::any_of(saying, [](unsigned char byte) { return byte >= FirstWide; });
    return ZCore::ZTextHelper::FormatMaxLength(saying, isWide ? Characters : Letters);
}

// RequiredExp is a running total, so the share is taken between two rows. If the row below needs
// 100 and this one 300, then 150 points give 50 of 200, a quarter. Level 1 has no row below and is
// measured from zero. A missing row gives an empty bar.
float VipFill(const ZVIP& vip) {
    CDataManager* data = CDataManager::Instance();
    const std::shared_ptr<ZVIPInfo> row = vip.Info();
    if (!row) return 0;
    if (vip._VIP == 1) return Fraction(vip.Exp, row->RequiredExp);
    // Levels count from 1 without gaps, so the number of rows is also the highest level, and its
    // bar stays full.
    if (vip._VIP == std::ssize(data->ListVIPInfo())) return 1;
    const std::shared_ptr<ZVIPInfo> below = data->GetVIPInfo(vip._VIP - 1);
    return below ? Fraction(vip.Exp - below->RequiredExp, row->RequiredExp - below->RequiredExp) : 0;
}

std::string ChatLine(const ZChatInfo& info) {
    if (info.Type() != ZChatInfo::EType::Chat) return ChatNews(info, "_c_txtHUD");
    const bool isMine = info.FromID() == ZAccount::Instance()->_ID();
    // The speech is shortened before Plain gets it, so the limit counts what was said and not what
    // Plain makes of it.
    return LoadKey(isMine ? "_c_txtHUDMyChat" : "_c_txtHUDUserChat", Plain(info.Name()),
                   Plain(Shorten(CGameUtility::ReadSpeech(info.StringContent()))));
}

}  // namespace

// Null until the bar is loaded and a profile exists, so callers must test the result.
CHUDPanel* CHUDPanel::Find() {
    const CUxManager* screens = CUxManager::Existing();
    CHUDPanel* bar = screens ? screens->GetPanel<CHUDPanel>("HUDPanel") : nullptr;
    return bar && bar->IsLoaded && ZUserProfile::Instance() ? bar : nullptr;
}

void CHUDPanel::Arrange(Parts parts, const engine::Callback<>& back) {
    CHUDPanel* bar = Find();
    if (!bar) return;
    bar->SetActiveTopBar(parts);
    // A screen that wants the bottom bar must call SetActiveBotBar after Arrange, not before.
    bar->SetActiveBotBar(false);
    // Played directly and not through SetActiveMenu, so the menu is shut from whatever state it is
    // in and without the closing animation.
    bar->PlayAnim("TempDefault");
    // Assigned even when `back` is empty, so that the former screen's action does not stay on the
    // button.
    bar->mBackAction = back.Weak();
    // Its buttons lead elsewhere from now on, the way back above all.
    bar->Rest();
}

void CHUDPanel::OnInit() {
    mTopBar = Need("TopBar");
    mBotBar = Need("BotBar");
    mAccountInfo = Need("TopBar/Information/HUDUser");
    mConsumables = Need("TopBar/Information/Consumables");
    mMenu = Need("TopBar/Menu");
    mAnimator = Need<engine::Animator>("TopBar/Menu");
    mAdsAnimator = May<engine::Animator>("TopBar//Ads/AdsFX");
    mChatLines = {Need<Label>("BotBar//Chat_0"), Need<Label>("BotBar//Chat_1")};
    mBackAction = nullptr;
    BindCounters();
    BindButtons();
    // The scene's first panel is entered before the bar, and arranges it.
    ParentPanel.Show();
}

void CHUDPanel::OnEnter() {
    // Without a profile there is nothing to show. Leaving here, before the first subscription,
    // also keeps mWatch unset by this entry.
    if (!ZUserProfile::Instance()) return ParentPanel.Hide();
    WatchBalances();
    ZServerManager::UpdateEnergy();
    CChatEvent::Listen();
    // OnInvisible leaves this listener in place, so a second entry would add it twice and show
    // each saying double without the removal.
    CChatEvent::OnLine().Remove(this);
    CChatEvent::OnLine().Add(this, &CHUDPanel::AddChatLine);
    CUxManager::Instance()->OnScreenOpens.Add(this, [this] { SetActiveMenu(false); });
    LoadAvatar();
    _ResetValue();
    _RefreshLock();
    _LoadLogo();
    _LoadCaptions();
    mTimer.SetCountDown(FirstTickSeconds);
    mIsGreeting = false;
    // The older one goes first, because each call moves the lower line up. With A and then B, the
    // lines end as A above B.
    AddChatLine(CChatEvent::GetInfo(CChatEvent::PreLastIndex()));
    AddChatLine(CChatEvent::GetInfo(CChatEvent::LastIndex()));
}

// A tick a second, which does one half of the work and the other in turns.
void CHUDPanel::OnUpdateUx(float seconds) {
    mTimer.Update(seconds);
    if (!mWatch || !mTimer.IsJustDone()) return;
    // The count is raised before the test, so the very first tick is odd and the balances wait for
    // the second. It is not reset on entry; later entries go on with the turn they find.
    const bool isEven = ++mCountTime % 2 == 0;
    if (isEven) {
        _LoadLevel();
        LoadFills();
        _LoadLogo();
        ShowAmount(Part::Gold, Me().Gold());
        ShowAmount(Part::Diamond, Me().Diamond());
    }
    // While its popup is open the energy is loaded on each tick, otherwise on every other one.
    if (isEven || mPopupEnergy->IsActive()) _LoadEnergy();
    _LoadNotify(isEven);
    _LoadCaptions();
    GreetDay();
    // The timer does not start over by itself; without this line the ticks would end here.
    mTimer.SetCountDown(TickSeconds);
}

// Midnight brings tickets, quests, wares and on Mondays events, and the server tells of them when it hears
// from the player.
void CHUDPanel::GreetDay() {
    // Any answer brings the server's date, be it a refusal.
    const bool isNewDay = ZTimeManager::IsNewDay();
    // The exchange keeps the new answer and returns the last one, so only the change from false to
    // true sends. Ticks of false, true, true, false send once, at the second, and the last one
    // readies the flag for the next midnight.
    const bool hasGreeted = std::exchange(mIsGreeting, isNewDay);
    if (isNewDay && !hasGreeted && ZAccount::IsLoggedIn())
        SendQuietly(EOnlineAction::GameResume, {}, [this] {
            _ResetValue();
            ZServerManager::Find<ZEventManager>()->Refresh(/*isForce=*/false, /*isFlushNow=*/true);
        });
}

bool CHUDPanel::OnInvisible() {
    mWatch = nullptr;
    CUxManager::Instance()->OnScreenOpens.Remove(this);
    return true;
}

void CHUDPanel::SetActiveTopBar(Parts parts) {
    const auto has = [&](Part part) { return std::ranges::count(parts, part) > 0; };
    mTopBar.Show(parts.size() > 0);
    // With the bar hidden its parts keep their state. Otherwise a part that is not named gets
    // hidden, so `parts` is the whole wish and not an addition.
    if (parts.size() == 0) return;
    mAccountInfo.Show(has(Part::Account));
    if (has(Part::Account)) LoadFills();
    Need("TopBar//HUDBack").Show(has(Part::Back));
    Need("TopBar//HUDMenu").Show(has(Part::Menu));
    ShowCounters(parts);
    // On the main menu the menu is always out, and dims nothing.
    Need("TopBar//ImgBG").Show(!CUxManager::Instance()->CheckIsPanelCurrent("MainMenuPanel"));
}

void CHUDPanel::SetActiveBotBar(bool botBar, bool mailbox, bool daily, bool fb) {
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    mBotBar.Show(botBar);
    Need("BotBar//Mail").Show(mailbox);
    Need("BotBar//Daily").Show(daily);
    // The button needs an address to lead to, whatever `fb` says.
    Need("BotBar//FB").Show(fb && events && !events->FacebookURL.empty());
}

void CHUDPanel::LoadAvatar() {
    ShowPlayerPicture(mAccountInfo, Me().AvatarInfo().get(), Me().FrameInfo().get());
}

void CHUDPanel::LoadName() { engine::Need<Label>(mAccountInfo, "Name")->SetText(Plain(Me().Name())); }

void CHUDPanel::_LoadLevel() {
    engine::Need<Label>(mAccountInfo, "Level/Text")->SetText(engine::ToText(Me().Level()));
    engine::Need<Label>(mAccountInfo, "VIP/Text")->SetText(engine::ToText(Me().VIP()._VIP));
}

void CHUDPanel::LoadFills() {
    const auto level = Me().LevelInfo();
    // Unlike the VIP points, these count within the level: 30 of 120 fill a quarter.
    const float account = level ? Fraction(Me().Exp(), level->RequiredExp) : 0;
    engine::Need<engine::Slider>(mAccountInfo, "Level/Fill")->SetValue(account);
    engine::Need<engine::Slider>(mAccountInfo, "VIP/Fill")->SetValue(VipFill(Me().VIP()));
}

void CHUDPanel::ShowAdsButton(bool value) { May("TopBar//Ads").Show(value); }

void CHUDPanel::ShowAdsButtonNoti(bool value) {
    const bool mayWatch =
        Me().VideoAdsTicket() > 0 && Me().CurrencyBlock().IsCurrencyAvailable("VideoAdsTicket");
    mAdsAnimator->Play(value && mayWatch ? "AdsFX_On" : "AdsFX_Off");
}

void CHUDPanel::AddChatLine(ZChatInfo* info) {
    const auto& [older, newer] = mChatLines;
    // The labels are empty before OnInit, and a message that comes so early is dropped.
    if (!info || !older || !newer) return;
    // IsValid is asked only after the parsing, since it judges the result. The newer text must
    // then be copied up before it is overwritten.
    info->ParseJSON();
    if (!info->IsValid()) return;
    older->SetText(newer->Text());
    newer->SetText(ChatLine(*info));
}
