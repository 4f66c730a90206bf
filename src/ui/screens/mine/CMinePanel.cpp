/*
 * Runs the screen of the three mines, with collecting and the upgrade of their level. A tap on a
 * shaft sends a request; once it is granted, the sound and effect play, gems also open a popup,
 * and ProcessMineInfo refreshes the shafts, the level and the animation. The upgrade goes through
 * its own popup, which is given this panel, and OnUpgraded then shows the result. mCollected
 * points into mShafts, so the two are reset together.
 */
#include "ui/screens/mine/CMinePanel.h"

#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/MineLevels.h"
#include "ui/screens/mine/CMineCollectionPopup.h"
#include "ui/screens/mine/CMineUpgradePopup.h"
#include "ui/screens/mine/MineShaft.h"
#include "ui/screens/mine/Ore.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using VORN::EMineType;

CMinePanel::CMinePanel() = default;
CMinePanel::~CMinePanel() = default;

void CMinePanel::OnInit() {
    mShafts.clear();
    mCollected = nullptr;
    for (const auto& [root, mine] : {std::pair("GoldPanel", EMineType::Gold),
                                     {"ItemPanel", EMineType::Exp},
                                     {"GemPanel", EMineType::Gem}}) {
        // The callback is made before its shaft exists, so it keeps the place the shaft will have:
        // 0 for gold, 1 for exp, 2 for gems. This holds because the shafts are pushed in order and
        // none is taken out singly.
        const size_t index = mShafts.size();
        const auto collect = [this, index] { RequestCollectResource(*mShafts[index]); };
        mShafts.push_back(std::make_unique<MineShaft>(Need(root), mine, Own(collect).Weak()));
    }
    OnTap("Upgrade", &CMinePanel::OnClickUpgrade);
}

void CMinePanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond}, Own(&CMinePanel::OnBack));
    ProcessMineInfo();
}

bool CMinePanel::OnVisible() {
    Lobby::SaveTutorialCheckPoint("mine", /*isFlushRightNow=*/true, /*isHideTut=*/false);
    return true;
}

void CMinePanel::ProcessMineInfo() {
    for (const auto& shaft : mShafts) shaft->Process();
    SetText("MineLevelPanel/Name",
            engine::Format("{0} {1}", LoadKey("_mine_txtMineLevel"), Me().Mine().MineLevel));
    Need<engine::Animator>("")->Play(MineLevels::IsAbleToUpgrade() ? "FXMineLevelPanel_Active"
                                                                   : "FXMinePanel_Default");
}

void CMinePanel::OnUpdateUx(float /*seconds*/) {
    for (const auto& shaft : mShafts) shaft->UpdateMineInfo();
}

void CMinePanel::RequestCollectResource(const MineShaft& shaft) {
    Lobby::HideTutorial();
    // The shaft is held by reference until the answer comes. It lives on the heap, owned by
    // mShafts, so its address stays good until OnInit clears them.
    const auto collected = [this, &shaft] {
        // Set before ShowCollectPopup, which reads it to know whose amounts to show.
        mCollected = &shaft;
        PlayUiSound("sfx_coins");
        shaft.ShowCollectEffect();
        if (shaft.Mine() == EMineType::Gem) ShowCollectPopup();
        // The refresh comes last, after the popup has taken its amounts and gems from the shaft.
        ProcessMineInfo();
    };
    // What is refused still lies there, and can be collected again.
    Send(EOnlineAction::MineCollect, {{"MineType", static_cast<int>(shaft.Mine())}}, collected, [] {});
}

void CMinePanel::OnClickUpgrade() {
    // Without a next level the tap ends in a dialog that says so.
    if (MineLevels::Next()) return ShowMineUpgradePopup();
    Dialogs::RefuseWithButton("_mine_txtUnableToUpgradeTitle", LoadKey("_mine_txtUnableToUpgradeDes"),
                              "_mine_txtUnableToUpgradeConfirmBtn");
}

void CMinePanel::ShowMineUpgradePopup() {
    if (const auto popup = ShowPopup<CMineUpgradePopup>("PopupUpMine")) popup->SetMinePanel(this);
}

// Each shaft plays its collect effect, not just one, as an upgrade concerns them all. The new
// level appears only when the dialog is answered, since ProcessMineInfo is its action.
void CMinePanel::OnUpgraded() {
    ShowCollectRemainingResourceEffect();
    const auto dialog = ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey("_upmine_txtUpgradeCompleteTitle"),
                       LoadKey("_upmine_txtUpgradeCompleteContent"),
                       LoadKey("_upmine_txtUpgradeCompleteConfirmBtn"));
    dialog->SetEffect(/*isFirework=*/true, /*isGradeUp=*/false);
    dialog->SetAction(Own(&CMinePanel::ProcessMineInfo));
}

void CMinePanel::ShowCollectRemainingResourceEffect() const {
    for (const auto& shaft : mShafts) shaft->ShowCollectEffect();
}

void CMinePanel::ShowCollectPopup() const {
    // Before the first collection there is no shaft to go by, and the first one, gold, stands in.
    const MineShaft& shaft = mCollected ? *mCollected : *mShafts.front();
    const auto popup = ShowPopup<CMineCollectionPopup>("PopupCollectMine");
    if (!popup) return;
    switch (shaft.Mine()) {
        case EMineType::Gold: return popup->SetMineGoldEarned(shaft.Amount());
        case EMineType::Exp: return popup->SetMineExpEarned(shaft.Amount());
        case EMineType::Gem: return popup->SetMineGemEarned(shaft.Amount(), shaft.Gems(), Ore::NewGems());
    }
}

void CMinePanel::OnBack() { CUxManager::Instance()->GoBack(); }

bool CMinePanel::OnInvisible() {
    // The lottery's reveal reads the same list from the profile, so gems left here would appear
    // there among the prizes of a draw.
    Me().ListNewGemID().clear();
    return true;
}
