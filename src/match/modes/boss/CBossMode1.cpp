/*
 * Adds an opening to the boss fight. While the stage plays its intro, the team walks from place to
 * place of the layout; then the picture is darkened, the field is set unseen, and the picture
 * comes back on the fight. UpdateIntro does the walk and UpdateStart the change of scene, each a
 * bit per step. If the walk is skipped, the second part still puts the team in place.
 */
#include "match/modes/boss/CBossMode1.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Text.h"
#include "data/CUserCache.Account.h"
#include "match/CMatchManager.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/boss/BossStage.h"
#include "match/replay/CReplayManager.h"
#include "model/nodes/CNodeCharacterInfo.h"

namespace {

constexpr float CloseEnough = 30;
// Whoever is held up on the way is left behind.
constexpr float LongestWalk = 8;
// The picture takes a moment longer to come back than the team has to wait.
constexpr float LastingShade = 0.1f;

// So that his portrait looks as splendid as he is.
void Adorn(CNodeCharacterInfo::BaseInfo& boss) {
    boss.Level = 99;
    boss.Quality = 5;
    boss.Star = boss.Grade = 9;
}

}  // namespace

bool CBossMode1::SetUp() {
    if (InputController()) InputController()->DisableControl(true);
    return true;
}

bool CBossMode1::BeginIntro() {
    // Dressed before the shot begins, as SetCamera brings the actor into view.
    if (Boss()) Stage().DressActor(*Boss()->SceneObject());
    SetCamera("Intro");
    return true;
}

bool CBossMode1::UpdateIntro(float dt) {
    // exchange hands back the old value, so SetOff runs at the first step alone.
    if (!std::exchange(mHasSetOff, true)) SetOff();
    if (mDelayMoveTime > 0) {
        mDelayMoveTime -= dt;
        return false;
    }
    const size_t last = Layout().IntroTeamPositions.size() - 1;
    // Counts the whole walk, not one stretch: after 8 seconds each step sends the team one place
    // further. With three places the opening ends when the order to the third is given, not when
    // they arrive.
    mWalked += dt;
    if (mPosIndex < last && (mWalked > LongestWalk || CheckMoveComplete(Waypoint(mPosIndex), CloseEnough)))
        MoveTeam(Waypoint(++mPosIndex), false);
    return mPosIndex >= last;
}

void CBossMode1::SetOff() {
    mDelayMoveTime = Layout().IntroTeamDelayMoveTime;
    MoveTeam(Waypoint(0), true);
    TeamLookAt(Layout().IntroBossPosition);
}

bool CBossMode1::UpdateStart(float dt) {
    CPlayPanel* overlay = PlayPanel();
    const float fadeSeconds = Layout().FadeTime;
    mTimer -= dt;
    switch (mStep) {
        case Step::Darken:
            mTimer = fadeSeconds;
            if (overlay) overlay->FadeIn(fadeSeconds);
            mStep = Step::SetTheField;
            return false;
        case Step::SetTheField:
            if (mTimer > 0) return false;
            SetTheField();
            mStep = Step::Wait;
            return false;
        // Lets one step pass in the dark between setting the field and showing it.
        case Step::Wait: mStep = Step::Lighten; return false;
        case Step::Lighten:
            SetCamera("Gameplay");
            mTimer = fadeSeconds;
            // With a FadeTime of 0.5, the fight may begin after 0.5 seconds and the shade is gone
            // after 0.6.
            if (overlay) overlay->FadeOut(fadeSeconds + LastingShade);
            mStep = Step::Open;
            return false;
        case Step::Open: return mTimer <= 0;
    }
    return true;
}

void CBossMode1::SetTheField() {
    CReplayManager::Instance()->OnMatchStart();
    SetShowHealthBar(true, true, false);
    MoveTeam(Layout().BattleTeamPosition, true);
    SetBossVisible(true);
    // Has to come before ShowOverlay, which hands the boss to the overlay.
    if (Boss()) Adorn(Boss()->NodeCharacterInfo->Base);
    if (PlayPanel()) ShowOverlay();
}

void CBossMode1::ShowOverlay() const {
    CMatchManager::ShowPlayPanel();
    CPlayPanel& overlay = *PlayPanel();
    overlay.SetBoss(Boss(), Layout().HealthBar);
    overlay.SetTime(CGameUtility::ConvertTime(MatchSeconds(), false));
    overlay.SetBossPowerUp(0);
    overlay.SetBossTotalDamage(0);
    overlay.SetAuto(CUserCache::GetActiveAuto());
    overlay.SetSpeed(CUserCache::GetBossXSpeed());
}
