/*
 * Holds the manager's services around the screens: touch sparks, the back key, the event banner,
 * click sounds, a list of named objects, the news line and screen measurements. FrameStep calls
 * ShowTouch and PressBack each frame, while the others run on request. PressBack relies on
 * IsAtRest, which reads the scene, panel and popup state that the rest of the manager changes.
 * Scene objects are looked up by path when needed, and just the news line is remembered between
 * calls.
 */
#include "ui/framework/CUxManager.h"

#include "data/CLanguageManager.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/world/Camera.h"
#include "features/ZEventManager.Events.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/ButtonParts.h"
#include "ui/framework/widgets/CUxFollow.h"
#include "ui/framework/widgets/CUxNotification.h"

using engine::May;
using engine::Scene;
using engine::SceneObject;

namespace {

constexpr uint16_t TouchParticle = 357;
constexpr float TouchDepth = 50;

// How far a finger moves before it drags.
constexpr float DragInches = 0.5f / 2.54f;
constexpr float DragWithoutDpi = 31;

CUxNotification* FindMarquee() { return May<CUxNotification>(Scene::Find("CanvasOnTop"), "Notification"); }

// What the banner of the first event that is announced on a panel shows; none without one.
const engine::Json* FindAnnouncement(std::string_view panelName) {
    // The result points into the event's own data and is not owned by the caller, so use it at
    // once, as CheckEvents does.
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    if (!events) return nullptr;
    for (const auto& event : events->ListEventAnnouncement()) {
        const engine::Json* display = event->DisplayDataGameMode.get();
        const engine::Json* panels = display ? engine::Find(*display, "panel") : nullptr;
        if (!panels || !event->IsAvailable()) continue;
        // The panel text lists names separated by '|', and one must match in full:
        // "MainMenuPanel|LotteryPanel" fits either panel, but not "MainMenu".
        if (std::ranges::count(engine::Split(engine::Text(*panels), '|'), panelName) > 0) return display;
    }
    return nullptr;
}

// Its texts may be language keys.
void FillBanner(SceneObject* banner, const engine::Json& display) {
    const auto read = [](const engine::Json& text) {
        return engine::Plain(CLanguageManager::LoadKey(engine::Text(text)));
    };
    const engine::Json* hours = engine::Find(display, "timeInterval");
    const engine::Json* days = engine::Find(display, "dateInterval");
    // The time label needs both intervals. Whatever the display data lacks is not written, so that
    // part of the banner keeps its earlier content.
    if (hours && days) May<engine::Label>(banner, "//Time")->SetText(read(*hours) + " " + read(*days));
    if (const engine::Json* text = engine::Find(display, "text"))
        May<engine::Label>(banner, "//EventText")->SetText(read(*text));
    if (const engine::Json* icon = engine::Find(display, "icon")) {
        May<engine::Image>(banner, "//EventImage")
            ->SetSprite(CUxAssetManager::LoadAvatar(engine::Text(*icon)));
    }
}

}  // namespace

void CUxManager::ShowTouch() {
    // Battles show no touch particle.
    if (!engine::Input::PointerWentDown() || CurrentUxScene->kind == CUxScene::Kind::Battle) return;
    const auto camera = May<engine::Camera>(Scene::Find("UICamera"), "");
    if (!camera) return;
    const engine::Vector2 finger = engine::Input::PointerPosition();
    // The depth is added after the conversion, so it shifts the particle along the world's z axis
    // and not along the screen's.
    const engine::Vector3 place =
        camera->FromScreen({finger.x, finger.y, 0}) + engine::Vector3{0, 0, TouchDepth};
    CPoolerManager::Instance()->UseParticle(place, TouchParticle, 0, nullptr);
}

// The key goes to one receiver: the first ordinary popup if there is one, otherwise the current
// panel. A popup that is not open swallows the key, and the panel below it does not get it. During
// the tutorial, or while anything is moving, the press is ignored and not kept for later.
void CUxManager::PressBack() {
    if (!engine::Input::WentDown(engine::Input::Key::Back) || !IsAtRest()) return;
    const ZUserProfile* profile = ZUserProfile::Instance();
    if (profile && profile->IsTutorial()) return;
    CUxBase* front = QueuePopup.empty() ? CurrentUxBase : QueuePopup.front().get();
    if (front && front->IsOpen()) front->OnBack();
}

bool CUxManager::IsAtRest() const {
    // A requested switch counts as movement from the moment NextUxScene differs, before
    // UpdateScene has begun to act on it.
    const bool sceneStays = CurrentUxScene->State == SceneState::Playing && NextUxScene == CurrentUxScene;
    const auto rests = [](const CUxBase* screen) {
        // No panel at all also counts as resting.
        return !screen || screen->State == UxState::OnUpdateUx || screen->State == UxState::OnIdle;
    };
    const bool panelStays = !isPanelLoading && CurrentUxBase == NextUxBase && rests(CurrentUxBase);
    // Unlike a panel, a popup in OnIdle is not at rest, because it still has to be taken out of
    // the queue.
    const bool popupStays = QueuePopup.empty() || QueuePopup.front()->State == UxState::OnUpdateUx;
    return sceneStays && panelStays && popupStays && !IsShowLoading();
}

void CUxManager::CheckEvents() {
    SceneObject* banner = Scene::Find("CanvasOnTop//EventManager");
    if (!banner) return;
    const engine::Json* display = CurrentUxBase ? FindAnnouncement(CurrentUxBase->Name) : nullptr;
    // The banner is switched off again when there is no current panel or no event names it.
    banner->SetActive(display != nullptr);
    if (display) FillBanner(banner, *display);
}

void CUxManager::InitSoundTrigger() {
    CAudioManager::Instance()->AddAudioEvent(CUxButtonSound::CLICK_AUDIO_EVENT, this,
                                             &CUxManager::OnCommonSfxClick);
}

void CUxManager::OnCommonSfxClick(std::string_view sound) {
    CAudioManager::Instance()->PlaySFX2D(CDataManager::SFX_UI_BASE_PATH, sound, false);
}

void CUxManager::AddUxComponent(SceneObject* go) {
    // The check goes through GetUxObjectByName, which skips entries whose object is null, so such
    // an entry does not block its name for a new object.
    if (go && !GetUxObjectByName(go->Name())) ListUxComponent.emplace_back(go);
}

void CUxManager::RemoveUxComponent(SceneObject* go) { std::erase(ListUxComponent, go); }

SceneObject* CUxManager::GetUxObjectByName(std::string_view name) const {
    for (const engine::Ref<SceneObject>& object : ListUxComponent) {
        if (object && object->Name() == name) return object.Get();
    }
    return nullptr;
}

bool CUxManager::IsUITouched() { return engine::EventSystem::IsPointerOverInterface(); }

CUxFollow* CUxManager::FollowUI() { return May<CUxFollow>(Scene::Find("CanvasOnTop"), "//FollowUI"); }

void CUxManager::ShowNotification(std::string content) {
    // Without a news line the text is dropped, not queued.
    if (CUxNotification* marquee = Marquee()) marquee->ShowText(std::move(content));
}

bool CUxManager::IsNotitificationIdle() { return Marquee() && Marquee()->IsIdle(); }

CUxNotification* CUxManager::Marquee() {
    // The search is repeated on each call until it succeeds; after that the stored reference is
    // used for as long as it is set.
    if (!CurrentNotification) CurrentNotification = FindMarquee();
    return CurrentNotification.Get();
}

std::string_view CUxManager::RefreshScreenSolution() {
    using Solution = std::pair<std::string_view, float>;
    static constexpr Solution Solutions[] = {{"ss3x2", 3.0f / 2},
                                             {"ss4x3", 4.0f / 3},
                                             {"ss5x4", 5.0f / 4},
                                             {"ss16x9", 16.0f / 9},
                                             {"ss16x10", 1.6f}};
    const engine::Vector2 screen = engine::Input::ScreenSize();
    // Compares width divided by height. 1024 x 768 gives 1.333 and picks "ss4x3"; 2160 x 1080
    // gives 2.0, beyond the whole list, and picks the nearest, "ss16x9". MakePanel appends the
    // result to a prefab name, so the keys must match the prefabs' endings.
    const auto distance = [&](const Solution& usual) { return std::abs(screen.x / screen.y - usual.second); };
    return std::ranges::min_element(Solutions, {}, distance)->first;
}

void CUxManager::SetDragThresholdByResolution() {
    const float dpi = engine::Input::ScreenDpi();
    // The distance is half a centimetre in whole pixels: 320 dpi gives 62.99, cut to 62, and 160
    // dpi gives 31, the same as the value used when the device reports no dpi.
    engine::EventSystem::SetDragThreshold(dpi > 0 ? std::trunc(dpi * DragInches) : DragWithoutDpi);
}
