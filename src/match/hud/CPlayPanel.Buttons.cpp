/*
 * Handles the buttons for pause, skip, speed and auto. A click on speed or auto is checked against
 * the account's rules; if it passes, the choice is stored in CUserCache and applied by SetSpeed or
 * SetAuto, otherwise a notice appears. mSpeedRate is the player's factor within the engine's time
 * scale, and SetSpeed exchanges only that factor.
 */
#include "match/hud/CPlayPanel.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/widgets/Label.h"
#include "match/CMatchManager.h"
#include "model/campaign/ZCampaign.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

constexpr int FastestSpeed = 3;
constexpr float MusicInPause = 0.5f;

const ZGeneralInfo::AccountInfo& AccountRules() { return CDataManager::Instance()->GeneralInfo().Account; }

// Without a profile this is false, so the buttons are shown. The node 20003 itself still counts as
// early.
bool IsEarlyTutorial() {
    constexpr int LastPlainLesson = 20003;
    const ZUserProfile* player = ZUserProfile::Instance();
    return player && player->IsTutorial() && player->Campaign().HighestNodeID <= LastPlainLesson;
}

// AssaultV2 and GuildWar share one stored speed. In a mode not named here the rate is not stored.
void RememberSpeed(int rate) {
    using enum VORN::EGameMode;
    switch (CUserCache::GetGameMode()) {
        case Campaign: return CUserCache::SetCampaignXSpeed(rate);
        case Crusade: return CUserCache::SetCrusadeXSpeed(rate);
        case Boss: return CUserCache::SetBossXSpeed(rate);
        case AssaultV2:
        case GuildWar: return CUserCache::SetAssaultV2XSpeed(rate);
        default: return;
    }
}

}  // namespace

void CPlayPanel::SetPause(engine::Callback<> quit) {
    mActionQuit = std::move(quit);
    EnablePause(bool(mActionQuit));
}

void CPlayPanel::EnablePause(bool shown) { mPause.Show(shown); }

void CPlayPanel::OnClickQuit() {
    CAudioManager::Instance()->SetVolumeMusic2D(MusicInPause);
    // EnablePause can show the button without an action; a click then quits the match directly.
    if (mActionQuit) {
        mActionQuit();
    } else {
        CMatchManager::Quit();
    }
}

void CPlayPanel::SetSkip(engine::Callback<> skip) {
    mActionSkip = std::move(skip);
    mSkip.Show(bool(mActionSkip));
}

void CPlayPanel::OnClickSkip() { mActionSkip(); }

void CPlayPanel::SetSpeed(int rate) {
    // A stored rate of 0 would stop the battle for good.
    rate = std::max(rate, 1);
    // At rate 2 in slow motion of 0.5 the scale is 1, which leaves 0.5 for the rest; rate 3 then
    // gives 1.5. In a pause the rest is 0 and stays 0. The rate is kept at 1 or more, so this
    // never divides by zero.
    const float otherScaling = engine::Frame::TimeScale() / static_cast<float>(mSpeedRate);
    engine::Frame::SetTimeScale(static_cast<float>(rate) * otherScaling);
    mSpeedRate = rate;
    mXSpeed->SetText("X" + engine::ToText(rate));
}

void CPlayPanel::RestoreSpeed() {
    const CPlayPanel* overlay = Current();
    // Sets the whole scale, not just the player's factor, which is what ends a pause or slow
    // motion.
    engine::Frame::SetTimeScale(overlay ? static_cast<float>(overlay->mSpeedRate) : 1);
}

void CPlayPanel::ShowSpeed() {
    if (IsEarlyTutorial()) return;
    mSpeed.Show();
    SetSpeed(mSpeedRate);
}

void CPlayPanel::OnClickSpeed() {
    // Clicks go 1, 2, 3 and back to 1. If 3 is refused, the rate stays 2 and the flag is set; the
    // next click then goes to 1 instead of asking for 3 again.
    const bool wasRefused = std::exchange(mIsLimitSpeedShowed, false);
    const int rate = wasRefused ? 1 : mSpeedRate % FastestSpeed + 1;
    // A replay offers every rate, and its choice is not stored.
    if (!CMatchManager::IsReplayMode()) {
        mIsLimitSpeedShowed = !AccountRules().IsCanXSpeed(rate);
        if (mIsLimitSpeedShowed) return ShowNotice(AccountRules().GetRequiredXSpeed(rate));
        RememberSpeed(rate);
    }
    SetSpeed(rate);
}

void CPlayPanel::SetAuto(bool on) {
    mIsAuto = on;
    mAuto->ChangeButtonImage(CUxAssetManager::LoadAtlas_General(on ? "N_BTT_autoOn" : "N_BTT_autoOff"));
    // Reaches the heroes that are in the list at this moment.
    for (CCharacter* hero : CEntityManager::Instance()->OwnerHeroes) hero->SetAutoPlaySkill(on);
}

void CPlayPanel::ShowAuto() {
    if (!IsEarlyTutorial()) mAuto.Show();
}

void CPlayPanel::OnClickAuto() {
    if (!AccountRules().IsCanAutoSkill()) return ShowNotice(AccountRules().GetRequiredAuto());
    // Must come before SetAuto, which changes mIsAuto; after it, the old state would be stored.
    CUserCache::SetActiveAuto(!mIsAuto);
    SetAuto(!mIsAuto);
}
