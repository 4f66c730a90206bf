/*
 * Shows what passes over the battle: the loading theme, fades to and from black, a hero's face,
 * the banners, and the two players of a duel or replay. Fades go through FadeTo, which moves an
 * opacity in real time, and banners through ShowBanner, which plays a state of one animator. The
 * players come from profiles or from JSON; both are turned into a Contestant, which ShowContestant
 * writes into the box of a team.
 */
#include "match/hud/CPlayPanel.h"

#include "battle/entities/character/CCharacterData.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Json.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Bound;
using engine::CanvasGroup;
using engine::Image;
using engine::Json;

namespace {

constexpr float FaceSeconds = 1;

// One name for the opacity of both kinds of widget, so that FadeTo works for either.
float& OpacityOf(Image& image) { return image.color.a; }
float& OpacityOf(CanvasGroup& group) { return group.opacity; }

// From the opacity that it has.
template <class Part>
void FadeTo(const Bound<Part>& part, float opacity, float seconds) {
    // Holds the part by value, as the tween still calls this after FadeTo has returned.
    const auto apply = [part](float now) { OpacityOf(*part) = now; };
    // Otherwise an earlier fade would go on writing the same opacity against the new one.
    engine::Tween::StopAll(*part);
    // With no time to spend the final opacity is set at once, without a tween.
    if (seconds <= 0) return apply(opacity);
    engine::Tween::Start(*part, "opacity", OpacityOf(*part), opacity, apply,
                         {.seconds = seconds, .realTime = true});
}

// The common form of a profile and a replay's record. A null avatar or frame means that there is
// none to show.
struct Contestant {
    std::string name;
    std::shared_ptr<const ZAccountAvatarInfo> avatar;
    std::shared_ptr<const ZAccountFrameInfo> frame;
};

Contestant ContestantOf(const ZUserProfile& player) {
    return {player.Name(), player.AvatarInfo(), player.FrameInfo()};
}

// "Avatar" and "Frame" may be missing and then stay null.
Contestant ContestantOf(const Json& record) {
    CDataManager* data = CDataManager::Instance();
    Contestant side{.name = engine::Get<std::string>(record, "Name")};
    if (engine::Find(record, "Avatar"))
        side.avatar = data->GetAccountAvatarInfo(engine::Get<int>(record, "Avatar"));
    if (engine::Find(record, "Frame"))
        side.frame = data->GetAccountFrameInfo(engine::Get<int>(record, "Frame"));
    return side;
}

void ShowContestant(engine::SceneObject* team, const Contestant& side) {
    engine::Need<engine::Label>(team, "//Name")->SetText(engine::Plain(side.name));
    // A missing picture is set as null, so none from an earlier call remains.
    engine::Need<Image>(team, "//ImgAvatar")->SetSprite(side.avatar ? side.avatar->Avatar() : nullptr);
    engine::Need<Image>(team, "//BoardAvatar")->SetSprite(side.frame ? side.frame->Frame() : nullptr);
}

}  // namespace

void CPlayPanel::ShowLoadingTheme() {
    mAnimatorLoading.Show();
    mAnimatorLoading->Play("LoadingAP_On");
    const auto& themes = CDataManager::Instance()->ListLoadingThemeInfo();
    if (themes.empty()) return;
    const int drawn = CUserCache::GetLoadingTheme();
    // A stored number outside the list falls back to the first theme: of 4 themes, 3 takes the
    // last, while 4 and -1 take number 0. The list is known not to be empty here.
    const ZLoadingThemeInfo& theme =
        *themes[drawn >= 0 && drawn < std::ssize(themes) ? static_cast<size_t>(drawn) : 0];
    mLoadingBackground->SetSprite(CUxAssetManager::LoadBGLoading(theme.Background));
    mTip->SetText(CLanguageManager::LoadKey(theme.Tip));
}

void CPlayPanel::HideLoadingTheme() {
    // The object outlives this call by three seconds, in which "LoadingAP_Off" plays.
    constexpr float SecondsToLive = 3;
    if (!mAnimatorLoading) return;
    mAnimatorLoading->Continue("LoadingAP_Off");
    mAnimatorLoading.Owner()->Destroy(SecondsToLive);
}

void CPlayPanel::FadeIn(float seconds) {
    // FadeTo starts from the opacity that it finds, so the screen must be made clear first.
    // FadeOut starts from full black for the same reason.
    mFadeScreen->color = {0, 0, 0, 0};
    FadeTo(mFadeScreen, 1, seconds);
}

void CPlayPanel::FadeOut(float seconds) {
    mFadeScreen->color = {0, 0, 0, 1};
    FadeTo(mFadeScreen, 0, seconds);
}

void CPlayPanel::ShowCharacterFace(std::string_view heroID) {
    const auto hero = CDataManager::Instance()->GetCharacterData(heroID, false);
    mUltimatePower->SetSprite(CUxAssetManager::LoadHeroIcon(heroID));
    // A hero without data still gets his icon, but no frame.
    mUltimateFrame->SetSprite(hero ? CUxAssetManager::LoadElementFrame(hero->GetElemental()) : nullptr);
    // The opacity is not reset before: a face that is fading out and stands at 0.4 rises again
    // from there, without a jump.
    FadeTo(mUltimateFace, 1, FaceSeconds);
}

void CPlayPanel::HideCharacterFace() { FadeTo(mUltimateFace, 0, FaceSeconds); }

void CPlayPanel::SetStartingMatch(std::string_view key, int round) {
    mStartMatchDescription->SetText(CLanguageManager::LoadKey(key, round));
    ShowBanner("CastleStartScene_Start");
}

void CPlayPanel::SetScore(int scoreA, int scoreB, bool animate) {
    mScoreTeamA->SetText(engine::ToText(scoreA));
    mScoreTeamB->SetText(engine::ToText(scoreB));
    // The score on the overlay is set in either case; without animation the banner is hidden and
    // its own labels keep their old text.
    if (!animate) return mAnimatorStartMatch.Hide();
    mStartMatchScoreA->SetText(mScoreTeamA->Text());
    mStartMatchScoreB->SetText(mScoreTeamB->Text());
    ShowBanner("CastleStartScene_EndPiece");
}

void CPlayPanel::ShowBanner(std::string_view state) {
    mAnimatorStartMatch.Show();
    mAnimatorStartMatch->Play(state);
}

// The timer moves in between the two players.
void CPlayPanel::ShowReplayInfo() {
    Need("Time").Hide();
    // From here on mTime is this label, so whatever is written through it appears in the replay's
    // box and no longer in "Time".
    mTime = Need<engine::Label>("ReplayInfo/Time/Text");
    Need("ReplayInfo").Show();
}

void CPlayPanel::SetPlayersInfo() {
    ShowReplayInfo();
    const ZUserProfile* player = ZUserProfile::Instance();
    const ZUserProfile* opponent = CDataManager::Instance()->FakeProfileB.get();
    // The timer has moved by now even if a profile is missing; only the names and pictures are
    // left out.
    if (!player || !opponent) return;
    ShowContestant(Need("ReplayInfo/TeamA"), ContestantOf(*player));
    ShowContestant(Need("ReplayInfo/TeamB"), ContestantOf(*opponent));
}

void CPlayPanel::SetReplayPlayersInfo(const Json& info) {
    ShowReplayInfo();
    const Json* sideA = engine::Find(info, "A");
    const Json* sideB = engine::Find(info, "B");
    // Both sides must be objects, or neither is shown: {"A": {...}} alone changes only the place
    // of the timer.
    if (!sideA || !sideB || !engine::IsObject(*sideA) || !engine::IsObject(*sideB)) return;
    ShowContestant(Need("ReplayInfo/TeamA"), ContestantOf(*sideA));
    ShowContestant(Need("ReplayInfo/TeamB"), ContestantOf(*sideB));
}
