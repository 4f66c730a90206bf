/*
 * Shows the campaign's chapters as islands side by side, with the current one in the middle.
 * Setting up collects the islands and their dots, entering picks the chapter to open with and
 * places the islands, and the arrows slide them by changing the current chapter and moving each to
 * its new place. Positions are computed from the current chapter, so it must be set before
 * anything is placed. A chapter's node events are added when it is drawn and removed when it is
 * left or the map disappears.
 */
#include "ui/screens/campaign/CCampaignMapPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/device/Input.h"
#include "engine/drawing/Window.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "model/campaign/ZCampaign.h"
#include "model/constants/ZGeneralInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/campaign/CUxCampaignChapter.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

using engine::Animator;

namespace {

constexpr float SlideSeconds = 0.5f;

}  // namespace

void CCampaignMapPanel::Open() { CUxManager::Instance()->ShowPanelOfScene("CampaignMapPanel"); }

void CCampaignMapPanel::OnInit() {
    mChapters.clear();
    mPositions.clear();
    // The children are looked up by number, so their names must run from Chap_1 without a gap,
    // each with a dot of the same name.
    for (int number = 1; number <= Need("Chapters")->ChildCount(); ++number) {
        const std::string name = "Chap_" + engine::ToText(number);
        mChapters[number] = Need<CUxCampaignChapter>("Chapters/" + name);
        mPositions[number] = Need<engine::Image>("Info/Positions/" + name);
    }
    const auto placeInTemplate = [this](int number) { return mChapters[number].Owner()->LocalPosition().x; };
    // The spacing is taken from the first two islands as they lie in the template, before anything
    // moves them. With chapter 1 at 0 and chapter 2 at 1500 it is 1500; a single chapter needs
    // none.
    mSlideDistanceX = mChapters.size() < 2 ? 0 : std::abs(placeInTemplate(2) - placeInTemplate(1));
    EnableCloudFX = true;

    OnTap("Previous", &CCampaignMapPanel::OnClickPrev);
    OnTap("Next", &CCampaignMapPanel::OnClickNext);
    OnTap("Castle", &CCampaignMapPanel::OnClickCastle);
}

void CCampaignMapPanel::OnEnter() {
    using enum CHUDPanel::Part;
    May<Animator>("FadeInCampaign")->Play("FadeIn");
    // The popup after a lost battle reads this mode to decide where the player returns.
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond});
    CUxManager::Instance()->PushFlow(this);
    for (const char* gust : {"CloudEffects/FXCloud_Left", "CloudEffects/FXCloud_Right"}) Need(gust).Hide();

    mCurrentChapter = OpeningChapter();
    // Written back because OpeningChapter may have replaced the remembered number with one this
    // player can open.
    CUserCache::SetCampaignCurrentChapter(mCurrentChapter);
    RepositionChapters();
    _LoadChapter();
}

bool CCampaignMapPanel::OnVisible() {
    Lobby::TellTutorial(*this, "enter");
    Need("Castle/Noti").Show(CUserCache::GetCastleHistoryNoti());
    Need("CloudEffects/FXCloud").Show(EnableCloudFX);
    May<Animator>("FadeInCampaign")->Play("FadeOut");
    return true;
}

bool CCampaignMapPanel::OnInvisible() {
    for (const auto& [number, chapter] : mChapters) {
        chapter->RemoveNodeEvent();
        chapter->ReturnNodeParticle();
    }
    Lobby::HideTutorial();
    return true;
}

void CCampaignMapPanel::SetTutorialSelectNodeCondition(int nodeID, bool force) {
    // Given to the hidden chapters as well, so the condition still holds after a slide.
    for (const auto& [number, chapter] : mChapters) chapter->SetTutorialSelectNodeCondition(force, nodeID);
}

void CCampaignMapPanel::OnClickBack() { CUxManager::Instance()->GoBack(); }

void CCampaignMapPanel::OnClickCastle() { ShowPanel("CastlePanel"); }

int CCampaignMapPanel::LastChapter() const {
    const int limit = CDataManager::Instance()->GeneralInfo().Campaign.LimitChapter;
    // A chapter must be both released by the tables and present in the scene: a limit of 12 with
    // 10 islands gives 10.
    return std::min(limit, static_cast<int>(mChapters.size()));
}

// The device remembers one chapter for all its players.
int CCampaignMapPanel::OpeningChapter() const {
    const int chapter = std::min(CUserCache::GetCampaignCurrentChapter(), LastChapter());
    // A chapter beyond this player's progress falls back to the first, not to his highest. If 7 is
    // remembered and he has reached 3, the map opens with 1.
    return chapter < 1 || chapter > CampaignNodes::Progress().HighestChapter ? 1 : chapter;
}

engine::Vector3 CCampaignMapPanel::PlaceOf(int chapter) const {
    // With a spacing of 1500 and chapter 3 current, chapter 2 lies at -1500 and chapter 5 at 3000.
    return {static_cast<float>(chapter - mCurrentChapter) * mSlideDistanceX, 0, 0};
}

void CCampaignMapPanel::RepositionChapters() {
    for (const auto& [number, chapter] : mChapters) {
        // A slide that was still running would otherwise carry the island away from the place it
        // is given here.
        engine::Tween::StopAll(*chapter.Owner());
        chapter.Owner()->SetLocalPosition(PlaceOf(number));
        chapter.Show(number == mCurrentChapter);
    }
    engine::May<Animator>(mChapters[mCurrentChapter].Owner(), "")->Play("CampaignMapPanel_Appear");
}

void CCampaignMapPanel::SlideTo(int entered) {
    // A tap past either end changes nothing.
    if (entered < 1 || entered > LastChapter()) return;
    // From here on PlaceOf counts from the entered chapter, which the moves below rely on.
    const int left = std::exchange(mCurrentChapter, entered);
    mChapters[left]->RemoveNodeEvent();
    _LoadChapter();
    // It comes from the edge of the screen. Were it farther away, its picture would come behind its nodes.
    engine::SceneObject& island = *mChapters[entered].Owner();
    // At this distance the island just touches the screen from outside: a screen of 1920 and an
    // island of 1000 give 1460. One waiting at 3000 is brought in to 1460, while one that is
    // already nearer, as in the middle of an earlier slide, starts from where it is.
    const float edge = (engine::Input::ScreenSize().x + island.Rect()->Size().x) / 2;
    island.SetLocalPosition({std::clamp(island.LocalPosition().x, -edge, edge), 0, 0});
    engine::Window::BeginScreen();
    // The hidden islands move along, so the row keeps its spacing. Only the one left and the one
    // entered are seen, even if the arrows are tapped faster than the slide takes.
    for (const auto& [number, chapter] : mChapters) {
        engine::Tween::Move(*chapter.Owner(), PlaceOf(number), {.seconds = SlideSeconds});
        chapter.Show(number == left || number == entered);
    }
    // Showing it anew restarts it.
    const auto gust = Need(entered > left ? "CloudEffects/FXCloud_Left" : "CloudEffects/FXCloud_Right");
    gust.Hide();
    gust.Show();
}

void CCampaignMapPanel::_LoadChapter() {
    CUxCampaignChapter& chapter = *mChapters[mCurrentChapter];
    chapter.Init(CDataManager::Instance()->GetCampaignChapterInfo(mCurrentChapter).get());
    chapter.AddNodeEvent();
    // Chapters the player has not reached can be looked at, but are drawn gray.
    if (mCurrentChapter > CampaignNodes::Progress().HighestChapter) chapter.SetChapterToGrayScale();

    const std::string title = CLanguageManager::LoadKey("_camp_txtChapt" + engine::ToText(mCurrentChapter));
    Need<engine::Label>("Info/Title")->SetText(title);
    for (const auto& [number, dot] : mPositions)
        dot->SetSprite(CampaignNodes::Dot(number == mCurrentChapter));
    _LoadChangeChapterButtons();
}

void CCampaignMapPanel::_LoadChangeChapterButtons() {
    Need("Previous").Show(mCurrentChapter > 1);
    // Bounded by the last chapter and not by the player's progress, so he can look ahead.
    Need("Next").Show(mCurrentChapter < LastChapter());
    // The road goes on there.
    Need("Next/Noti").Show(mCurrentChapter < CampaignNodes::Progress().HighestChapter);
}
