#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

#include <initializer_list>

namespace engine {
class Animator;
class Label;
}  // namespace engine
class ZChatInfo;

// The bar over every screen of the lobby: the account and its counters at the top, the menu, and on the main
// menu the chat and four more buttons at the bottom. A screen says on entry what it wants of it:
//
//     CUxManager::Instance()->PushFlow(this);
//     CHUDPanel::Arrange({Back, Menu, Gold, Diamond});  // using enum CHUDPanel::Part
class CHUDPanel : public CUxBase {
public:
    // What the top bar can show. The counters are named as the profile's balances.
    enum class Part {
        Account,
        Back,
        Menu,
        Energy,
        Gold,
        Diamond,
        AGold,
        MGold,
        GuildPoint,
        GuildCoin,
        CrusadeTicket,
        CrusadeSpecialTicket,
        LotteryPoint,
        AssaultTicket,
        BossTicket,
        PkTicket,
        TrainingPoint,
        RobberyTicket,
        CastleTicket,
    };
    using Parts = std::initializer_list<Part>;

    // The bar of the lobby; none in the other scenes.
    static CHUDPanel* Find();
    // Shows these parts of the top bar and no bottom bar, and closes the menu. The button "HUDBack" then does
    // `back`, or without one CUxManager::GoBack.
    static void Arrange(Parts parts, const engine::Callback<>& back = nullptr);

    // Without any part the top bar is hidden.
    void SetActiveTopBar(Parts parts);
    void SetActiveBotBar(bool botBar, bool mailbox = true, bool daily = true, bool fb = true);
    // A state of the menu: "TempDefault" is closed.
    void PlayAnim(std::string_view anim);
    void SetActiveMenu(bool value);

    // For screens that have changed what the bar shows.
    void LoadAvatar();
    void LoadName();
    void _ResetValue();
    void _RefreshLock();
    void _LoadLogo();

    // What its buttons do, for those who lead the player there.
    void OnClickMine();
    void OnClickLottery();
    void OnClickInventory();
    void OnClickDaily();
    void OnClickAds();

    // Shows "+bonus" beside the lottery points for a moment, and then their new number.
    void ChangeLotteryPoint(int bonus);
    void SetActiveBonusEffectLotteryPoint(bool value);
    void UpdateLotteryPoint();

    void ShowAdsButton(bool value);
    // It glows only while the player may watch a video.
    void ShowAdsButtonNoti(bool value);

    // Moves the lower line of the chat up. None, or one that cannot be read, changes nothing.
    void AddChatLine(ZChatInfo* info);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;

private:
    // CHUDPanel.Counters.cpp
    void BindCounters();
    void WatchBalances();
    void ShowCounters(Parts parts);
    void OnBalanceChange(Part part, int amount);
    void ShowAmount(Part part, int amount);
    void _LoadEnergy();
    void ShowEnergyTimes();
    void OnPressEnergy();
    void OnReleaseEnergy() { mPopupEnergy.Hide(); }
    engine::Bound<> Counter(Part part) const;

    // CHUDPanel.Menu.cpp
    void BindButtons();
    bool IsMenuClosed() const;
    void OnClickMenu();
    void OnClickHeroesV2();
    void OnClickAchivement();
    void OnClickGuild();
    void OnClickShop();
    void OnClickMailBox();
    void OnClickChatBox();
    // Each leads to a panel, in place of the last one that the bar has led to.
    void OpenFromMenu(std::string_view panelName, std::string_view unlockID = "");
    static void Open(std::string_view panelName);
    static void ClearAllSubFlow();
    void _LoadCaptions();

    // CHUDPanel.Badges.cpp: the badges of one half of the tick, and that of the menu.
    void _LoadNotify(bool isEvenTick);

    void _LoadLevel();
    void LoadFills();
    void GreetDay();

    engine::Bound<> mTopBar, mBotBar, mAccountInfo, mConsumables, mMenu, mPopupEnergy;
    engine::Bound<engine::Animator> mAnimator, mAdsAnimator;
    std::array<engine::Bound<engine::Label>, 2> mChatLines;  // the older one first
    engine::Callback<> mBackAction;
    std::shared_ptr<class BalanceWatch> mWatch;  // while it is entered
    int mShownLotteryPoint = 0;
    ZCore::ZTimer mTimer;
    int mCountTime = 0;  // ticks so far
    bool mIsGreeting = false;
};
