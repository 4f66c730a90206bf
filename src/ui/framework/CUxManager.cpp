/*
 * Starts the interface, steps it each frame, and carries it from one scene to the next. A switch
 * is a request: the Switch methods record the wanted scene, panel and action, and UpdateScene
 * moves through the SceneState values over the following frames, covering the screen, tearing the
 * old scene down, loading the new one and showing its first panel. CurrentUxScene stays the old
 * scene until ArriveInScene, while NextUxScene may change at any point on the way. Panel objects
 * are made once in CreatePanels and kept; what a switch discards is what they have loaded.
 */
#include "ui/framework/CUxManager.h"

#include "core/CGameUtility.Random.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Log.h"
#include "engine/drawing/Window.h"
#include "engine/scene/ComponentSingleton.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/EventSystem.h"
#include "model/account/AccountRows.h"
#include "platform/CClipshareManager.h"
#include "platform/CNativeNotificationManager.h"
#include "platform/ZWebViewHelper.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/UxCatalog.h"
#include "ui/framework/UxRegistry.h"

namespace {

using Kind = CUxScene::Kind;

// Negative, so that ThemePicture takes it for no theme.
constexpr int NoTheme = -1;

// Which panels load in the background while another is shown, on devices that keep panels.
constexpr std::pair<std::string_view, std::string_view> Preloads[] = {
    {"MainMenuPanel", "CharacterSelectionPanel"},    {"MainMenuPanel", "HeroInfoPanel"},
    {"MainMenuPanel", "AchievementPanel"},           {"MainMenuPanel", "LotteryPanel"},
    {"CampaignMapPanel", "CharacterSelectionPanel"}, {"CampaignMapPanel", "HeroInfoPanel"},
};

// None when the game does not have it.
std::shared_ptr<CUxBase> MakePanel(const UxCatalog::Panel& row) {
    const UxRegistry::Entry* entry = UxRegistry::Get().Find(row.name);
    // CreatePanels stores this null in the scene's list, so code that walks ListPanel has to check
    // each entry.
    if (!entry) return nullptr;
    std::shared_ptr<CUxBase> panel = entry->make();
    panel->ID = row.id;
    panel->Name = row.name;
    panel->PrefabName = row.prefabName.empty() ? row.name : row.prefabName;
    // This panel has one prefab for each screen proportion, such as a name ending in "ss16x9". The
    // proportion is measured once, when the panels are created.
    if (row.name == "TrainingPanel") panel->PrefabName += CUxManager::RefreshScreenSolution();
    panel->IsLoadDefault = row.loading == UxCatalog::Loading::WithScene;
    return panel;
}

// Of the loading theme that was drawn; none without one.
engine::Sprite* ThemePicture() {
    const int theme = CUserCache::GetLoadingTheme();
    if (theme < 0) return nullptr;
    const auto& themes = CDataManager::Instance()->ListLoadingThemeInfo();
    // The index lives in the user cache, apart from the list, so it is checked against the list's
    // present size.
    if (theme >= std::ssize(themes)) return nullptr;
    return CUxAssetManager::LoadBGLoading(themes[static_cast<size_t>(theme)]->Background);
}

int DrawTheme() {
    const int count = static_cast<int>(CDataManager::Instance()->ListLoadingThemeInfo().size());
    return count > 0 ? CGameUtility::RandomInRange(0, count) : NoTheme;
}

}  // namespace

CUxManager* CUxManager::Instance() {
    Init("");
    return Existing();
}

CUxManager* CUxManager::Existing() { return engine::ExistingComponent<CUxManager>(); }

void CUxManager::Init(std::string_view sceneName) {
    // Start runs in the same call, so whoever gets the manager from Instance finds its panels
    // created.
    if (!Existing()) engine::OnlyComponent<CUxManager>("CUxManager")->Start(sceneName);
}

void CUxManager::Start(std::string_view sceneName) {
    CNativeNotificationManager::Init();
    CClipshareManager::Init();
    ZWebViewHelper::Init();
    // Must come before FillPreloadLists and FindScene, since both search the scenes and names that
    // are filled in here.
    CreatePanels();
    if (ZAutoQualitySetting::GetInstance()->cacheGUIPanel) FillPreloadLists();
    CUserCache::SetLoadingTheme(NoTheme);
    InitSoundTrigger();
    engine::EventSystem::SetGuard(UxWork::TakesTaps);

    // With an empty or unknown name the first entry of ListUxScene stays current.
    if (CUxScene* named = FindScene(sceneName)) {
        CurrentUxScene = NextUxScene = named;
    } else if (!sceneName.empty()) {
        engine::LogError("the interface has no scene " + std::string(sceneName));
    }
    CurrentUxScene->FadeOut();
    // This scene is already loaded, so the loading states are skipped and its default panels are
    // all built here in one go, not one per frame as after a switch.
    CurrentUxScene->State = SceneState::Playing;
    for (const std::shared_ptr<CUxBase>& panel : CurrentUxScene->ListPanel) InitDefaultPanel(panel.get());
    ShowFirstPanel();
}

void CUxManager::CreatePanels() {
    for (size_t index = 0; index < ListUxScene.size(); ++index) {
        const UxCatalog::SceneRow& row = UxCatalog::Scenes()[index];
        CUxScene& scene = ListUxScene[index];
        // The position in ListUxScene, the Kind value and the catalog row are the same number.
        // SceneOf depends on this, so a new kind needs its row at the matching place.
        scene.kind = static_cast<Kind>(index);
        scene.Name = row.name;
        for (const UxCatalog::Panel& panel : row.panels) scene.ListPanel.push_back(MakePanel(panel));
    }
    // The bar is by convention the last panel of its row, and ShowFirstPanel expects the same in
    // whichever scene it opens. A row therefore needs at least one panel, and anything added to it
    // goes before the bar.
    HUDPanel = SceneOf(Kind::Lobby).ListPanel.back().get();
}

void CUxManager::FillPreloadLists() {
    for (const auto& [shownName, nextName] : Preloads) {
        CUxBase* shown = SceneOf(Kind::Lobby).Find(shownName);
        CUxBase* next = SceneOf(Kind::Lobby).Find(nextName);
        // A pair is left out when the game lacks either of its panels.
        if (shown && next) shown->NextPreloadPanel.push_back(next);
    }
}

void CUxManager::FrameStep(float seconds) {
    ShowTouch();
    UpdateScene();
    PressBack();
    UpdatePanel(seconds);
    // Taken before the queues are stepped, so it names the popup that is live in this frame. An
    // empty queue leaves the previous value in place.
    if (!QueuePopup.empty()) CurrentUxPopup = QueuePopup.front();
    for (PopupQueue* queue : {&QueuePopup, &QueueNotificationPopup, &QueueLoadingPopup}) {
        UpdatePopups(*queue, seconds);
    }
    // Stepped directly and not through the manager's Step, so the bar coming or going does not
    // change isUIReady.
    if (CurrentUxHUD) CurrentUxHUD->Step(seconds);
}

void CUxManager::Step(CUxBase& screen, float seconds) {
    // The screen's own step may change its state, so the state it began with decides what follows.
    // Panels and popups that come through here share the one isUIReady flag, and the last to enter
    // or leave sets it.
    const UxState before = screen.State;
    screen.Step(seconds);
    if (before == UxState::OnEnter) isUIReady = true;
    if (before == UxState::OnExit) isUIReady = false;
    if (before == UxState::OnEnter) engine::Window::BeginScreen();
}

CUxScene* CUxManager::FindScene(std::string_view sceneName) {
    const auto found = std::ranges::find(ListUxScene, sceneName, &CUxScene::Name);
    return found == ListUxScene.end() ? nullptr : &*found;
}

CUxScene* CUxManager::GetSceneOfPanel(std::string_view panelName) {
    for (CUxScene& scene : ListUxScene) {
        if (scene.Find(panelName)) return &scene;
    }
    return nullptr;
}

void CUxManager::SwitchScene(std::string_view sceneName, std::string_view panelName) {
    // An unknown scene name leaves the target as it was, but the panel wish below is still
    // recorded. An empty panel name keeps an earlier wish.
    if (CUxScene* named = FindScene(sceneName)) NextUxScene = named;
    if (!panelName.empty()) panelNextScene = panelName;
}

void CUxManager::SwitchSceneWithAction(std::string_view sceneName, engine::Callback<> action,
                                       std::string_view panelName) {
    SwitchScene(sceneName, panelName);
    if (action) actionNextScene = std::move(action);
}

void CUxManager::SwitchPlayScene(std::string_view sceneName, std::string_view panelName) {
    NextUxScene = &SceneOf(Kind::Battle);
    // The battle entry is reused for each battle and takes the name of its scene file, which is
    // what LoadAsync gets and what FindScene will then match.
    NextUxScene->Name = sceneName;
    if (!panelName.empty()) panelNextScene = panelName;
}

void CUxManager::Restart() {
    // A second call during a switch would start the teardown again in the middle of loading.
    if (IsBetweenScenes()) return;
    CurrentUxScene->State = SceneState::UnLoad;
    CurrentUxScene->FadeIn();
}

// Relies on the order of SceneState: the steps from UnLoad to PosLoadInit must stay below
// PosLoadComplete, and Playing must not.
bool CUxManager::IsBetweenScenes() const { return CurrentUxScene->State < SceneState::PosLoadComplete; }

// Handles one state per call, so a switch takes several frames. A scene that was left keeps its
// last state until ArriveInScene sets it anew.
void CUxManager::UpdateScene() {
    CUxScene& scene = *CurrentUxScene;
    switch (scene.State) {
        case SceneState::Playing:
            if (NextUxScene == &scene) break;
            // The picture has to be chosen before Restart begins the fade that shows it.
            SetImageFade();
            Restart();
            break;
        case SceneState::UnLoad:
            // Nothing is taken down until the curtain has closed over it.
            if (scene.IsFadeInDone()) TearDown();
            break;
        case SceneState::PreLoad:
            engine::AssetStore::BuiltIn().ReleaseUnused();
            scene.State = SceneState::Load;
            break;
        case SceneState::Load:
            // Remembered because NextUxScene may be changed while the file loads. The scene that
            // was loaded is still the one entered, and once it is Playing the differing
            // NextUxScene starts another switch.
            mLoadingScene = NextUxScene;
            m_acsyncLoad = engine::Scene::LoadAsync(mLoadingScene->Name);
            scene.State = SceneState::PosLoad;
            break;
        case SceneState::PosLoad:
            if (m_acsyncLoad->Done()) ArriveInScene();
            break;
        case SceneState::PosLoadInit:
            InitDefaultPanel(scene.ListPanel[PostLoadScenePanelIndex].get());
            // One panel per frame spreads the building out: with five entries, the fifth frame
            // raises the index to 5, ends the loop and shows the first panel.
            if (++PostLoadScenePanelIndex < scene.ListPanel.size()) break;
            scene.State = SceneState::PosLoadComplete;
            ShowFirstPanel();
            break;
        case SceneState::PosLoadComplete:
            // The switch is not finished until the first panel has completed its entrance, or at
            // once if the scene has none.
            if (!CurrentUxBase || CurrentUxBase->State == UxState::OnUpdateUx) FinishSwitch();
            break;
    }
}

// Between lobby and battle the curtain shows a picture.
void CUxManager::SetImageFade() {
    const bool hasTheme = CurrentUxScene->kind != Kind::Startup && NextUxScene->kind != Kind::Startup;
    CUserCache::SetLoadingTheme(hasTheme ? DrawTheme() : NoTheme);
    CurrentUxScene->SetImage(ThemePicture());
}

void CUxManager::TearDown() {
    for (CUxBase* screen : {CurrentUxBase, CurrentUxHUD}) {
        if (!screen) continue;
        // The current screens are told that they leave while they are still loaded; Unload comes
        // afterwards.
        screen->OnExit();
        screen->OnInvisible();
    }
    for (const std::shared_ptr<CUxBase>& panel : CurrentUxScene->ListPanel) {
        if (panel) panel->Unload();
    }
    CurrentUxHUD = CurrentUxBase = NextUxBase = TempUxBase = nullptr;
    // Routines may still refer to panels that were just unloaded. The loading flag is reset with
    // them, or IsAtRest would stay false after a load that was cut short.
    StopRoutines();
    isPanelLoading = isUIReady = false;
    ++mVisit;

    ListUxComponent.clear();
    for (PopupQueue* queue : {&QueuePopup, &QueueNotificationPopup, &QueueLoadingPopup}) {
        // The queue is emptied first, then each popup is marked finished, so callers that still
        // hold one can see that it is over. No exit is played for them.
        for (const std::shared_ptr<CUxBase>& popup : std::exchange(*queue, {}))
            popup->State = UxState::OnIdle;
    }
    CLanguageManager::RemoveAllLocalize();
    CUxAssetManager::ReleaseTexture();
    CurrentUxScene->State = SceneState::PreLoad;
}

void CUxManager::ArriveInScene() {
    engine::AssetStore::BuiltIn().ReleaseUnused();
    CurrentUxScene = mLoadingScene;
    CurrentUxScene->State = SceneState::PosLoadInit;
    PostLoadScenePanelIndex = 0;
    CurrentUxScene->Cover();
    // The earlier picture was set on the scene that was left, so the new one needs it too. The
    // cached theme is read here, before the lobby clears it.
    CurrentUxScene->SetImage(ThemePicture());
    // The overlay of a battle goes on with it.
    if (CurrentUxScene->kind == Kind::Lobby) CUserCache::SetLoadingTheme(NoTheme);
}

void CUxManager::InitDefaultPanel(CUxBase* panel) {
    if (panel && panel->IsLoadDefault) LoadPanel(*panel);
}

void CUxManager::ShowFirstPanel() {
    CUxBase* bar = CurrentUxScene->ListPanel.back().get();
    if (bar && bar->IsLoaded) ActiveHUD(bar);
    // A wish that came while this scene was loading may be for the one after it.
    const bool isForThisScene = NextUxScene == CurrentUxScene;
    const std::string wanted = isForThisScene ? std::exchange(panelNextScene, "") : "";
    CurrentUxBase = _ShowPanelOfCurrentScene(wanted);
    // The scene's default panel steps in when no panel was wished for or the wish led to none.
    if (!CurrentUxBase) CurrentUxBase = ShowDefaultPanelOfScene(CurrentUxScene->Name);
}

void CUxManager::FinishSwitch() {
    using Profile = ZAutoQualitySetting::EGameState;
    SetDragThresholdByResolution();
    CurrentUxScene->State = SceneState::Playing;
    // In the lobby the first panel has lifted it.
    if (!CurrentUxBase || CurrentUxScene->kind != Kind::Lobby) CurrentUxScene->FadeOut();
    const bool isBattle = CurrentUxScene->kind == Kind::Battle;
    // Start-up and lobby share the menu profile; a battle alone gets the gameplay one.
    ZAutoQualitySetting::GetInstance()->NotifyGameState(isBattle ? Profile::Gameplay : Profile::Mainmenu);
}
