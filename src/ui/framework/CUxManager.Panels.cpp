/*
 * Loads panels, changes from one to the next and remembers the way back. A request ends in
 * MakeNext, which only notes the panel in NextUxBase; UpdatePanel, called each frame, then closes
 * the current one, waits until it is idle and puts the next in its place. TempUxBase keeps the old
 * panel until the new one enters, when its root is hidden. A panel not yet loaded is fetched
 * behind the curtain, and isPanelLoading turns further requests away meanwhile. StackFlow holds
 * the panels passed through, for GoBack.
 */
#include "ui/framework/CUxManager.h"

#include "data/CDlcUtility.h"
#include "engine/Guard.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "platform/CNotificationManager.h"
#include "ui/framework/CUxBase.h"

using engine::SceneObject;

namespace {

// How long the curtain gets to fall before a template is loaded.
constexpr float CurtainSeconds = 0.5f;

std::string TemplateOf(const CUxBase& panel) { return "Prefabs/Ux/Panels/" + panel.PrefabName; }

}  // namespace

void CUxManager::ShowPanelOfScene(std::string_view panelName, bool dontDestroy) {
    ShowPanelOfScene(panelName, nullptr, dontDestroy);
}

// Stays in the scene only if dontDestroy is set, no scene change is under way and GetPanel finds
// the panel; otherwise it switches to the scene that has it. For a name that no scene knows,
// nothing happens and the callback is dropped.
void CUxManager::ShowPanelOfScene(std::string_view panelName, engine::Callback<> PostLoadCallback,
                                  bool dontDestroy) {
    if (isPanelLoading) return;
    CUxBase* panel = dontDestroy && !IsBetweenScenes() ? GetPanel(panelName) : nullptr;
    if (!panel) {
        const CUxScene* scene = GetSceneOfPanel(panelName);
        if (scene) SwitchSceneWithAction(scene->Name, std::move(PostLoadCallback), panelName);
    } else if (panel->IsLoaded) {
        Choose(*panel, PostLoadCallback);
    } else {
        isPanelLoading = true;
        StartRoutine(LoadPanelAsync(*panel, std::move(PostLoadCallback)));
    }
}

// The callback runs before the panel's OnEnter, because MakeNext only sets the state and the
// entering waits for UpdatePanel. GoBack relies on this for OnReturn.
void CUxManager::Choose(CUxBase& panel, const engine::Callback<>& chosen) {
    MakeNext(panel);
    HideAllPopup();
    HideLoading();
    chosen();
}

// For the panel that is current already this means entering again without an OnExit in between.
CUxBase* CUxManager::MakeNext(CUxBase& panel) {
    panel.State = UxState::OnEnter;
    return NextUxBase = &panel;
}

// Loads at once and without the curtain, unlike ShowPanelOfScene. Null means that the panel is
// unknown or could not be loaded, and then the current one stays.
CUxBase* CUxManager::_ShowPanelOfCurrentScene(std::string_view panelName) {
    CUxBase* panel = GetPanel(panelName);
    if (!panel || !LoadPanel(*panel)) return nullptr;
    OnScreenOpens.Raise();
    return MakeNext(*panel);
}

// Does not load: a first panel that is not ready gives null. The scene must list at least one
// panel.
CUxBase* CUxManager::ShowDefaultPanelOfScene(std::string_view sceneName) {
    const CUxScene* scene = FindScene(sceneName);
    CUxBase* panel = scene ? scene->ListPanel.front().get() : nullptr;
    return panel && panel->IsLoaded ? MakeNext(*panel) : nullptr;
}

bool CUxManager::CheckIsPanelCurrent(std::string_view panelName) const {
    return CurrentUxBase && CurrentUxBase->Name == panelName;
}

bool CUxManager::CheckPanelExist(std::string_view prefabName) { return engine::Scene::Find(prefabName); }

// The HUD runs beside the current panel, so NextUxBase is left as it is.
void CUxManager::ActiveHUD(CUxBase* hud) {
    if (!hud) return;
    CurrentUxHUD = hud;
    hud->State = UxState::OnEnter;
}

// Calling it again does no harm. Panels with the same PrefabName share a root, since the second
// finds what the first has built. It fails when the canvas or the template is missing.
bool CUxManager::LoadPanel(CUxBase& panel) {
    if (panel.IsLoaded) return true;
    SceneObject* layer = engine::Scene::Find(&panel == HUDPanel ? "CanvasOnTop//HUD" : "Canvas");
    if (!layer) return false;
    SceneObject* root = layer->FindDescendant(panel.PrefabName);
    if (!root) {
        const engine::TemplateAsset* prefab = CDlcUtility::GetPrefab(TemplateOf(panel));
        if (!prefab) return false;
        root = prefab->Build(layer);
        // The search above goes by this name; under another one each panel would build a root of
        // its own.
        root->SetName(panel.PrefabName);
        root->SetActive(false);
    }
    // InitPanel sets IsLoaded before it calls OnInit, so a panel whose OnInit broke off is not
    // initialised a second time.
    engine::Guarded(panel.Name, [&] { panel.InitPanel(root); });
    return true;
}

engine::Routine CUxManager::LoadPanelAsync(CUxBase& panel, engine::Callback<> chosen) {
    CurrentUxScene->SetImage(nullptr);
    CurrentUxScene->FadeIn();
    co_await engine::Seconds(CurtainSeconds);
    while (panel.IsLoading) co_await engine::NextFrame();

    panel.IsLoading = true;
    const auto request = CDlcUtility::GetPrefabAcsyncV2(TemplateOf(panel));
    co_await engine::Finished(request);
    panel.IsLoading = false;

    // With a scene that is being left it would only be torn down again.
    if (IsBetweenScenes()) co_return;
    const bool isThere = LoadPanel(panel);
    // Has to come before Choose, whose callback may ask for another panel and would be turned
    // away.
    isPanelLoading = false;
    // On failure the curtain lifts over the old panel; on success OnPanelAppeared sees to it.
    isThere ? Choose(panel, chosen) : CurrentUxScene->FadeOut();
}

// Takes the list by value, because the routine outlives the call. Loads one panel after another
// and skips those that somebody else is loading.
engine::Routine CUxManager::PreloadPanelAsync(std::vector<CUxBase*> panels) {
    for (CUxBase* panel : panels) {
        if (panel->IsLoaded || panel->IsLoading) continue;
        panel->IsLoading = true;
        const auto request = CDlcUtility::GetPrefabAcsyncV2(TemplateOf(*panel));
        co_await engine::Finished(request);
        panel->IsLoading = false;
        LoadPanel(*panel);
    }
}

void CUxManager::PreloadNextPanel() {
    CUxBase& panel = *CurrentUxBase;
    // An empty list counts as all loaded. The flag lets the routine start once for each time the
    // panel is initialised.
    if (panel.IsTurnOffPreload || std::ranges::all_of(panel.NextPreloadPanel, &CUxBase::IsLoaded)) return;
    panel.IsTurnOffPreload = true;
    StartRoutine(PreloadPanelAsync(panel.NextPreloadPanel));
}

void CUxManager::UpdatePanel(float seconds) {
    if (!CurrentUxBase) CurrentUxBase = NextUxBase;
    if (!CurrentUxBase) return;
    CUxBase& panel = *CurrentUxBase;
    // Step changes the state, and what follows depends on the state the frame began with.
    const UxState before = panel.State;
    // Only a panel that has fully appeared is closed here; one still appearing finishes first.
    if (before == UxState::OnUpdateUx && &panel != NextUxBase) return panel.Close();

    if (before == UxState::OnEnter) HideLastScreen();
    Step(panel, seconds);
    if (before == UxState::OnEnter) CheckEvents();
    if (before == UxState::OnUpdateUx) CNotificationManager::UpdateInGameNotification(panel);
    if (before == UxState::OnVisible && panel.State == UxState::OnUpdateUx) OnPanelAppeared();
    if (panel.IsOpen()) PreloadNextPanel();
    // If no other panel was asked for, NextUxBase is the same one, and it stays current but idle.
    if (panel.State == UxState::OnIdle) TempUxBase = std::exchange(CurrentUxBase, NextUxBase);
}

void CUxManager::HideLastScreen() {
    // Several panels may share one root.
    if (TempUxBase && TempUxBase->ParentPanel != CurrentUxBase->ParentPanel) TempUxBase->PutAway();
    if (menu3DCamera) menu3DCamera->Owner()->SetActive(false);
}

void CUxManager::OnPanelAppeared() {
    // Emptied before it is called, so it runs once, and an action that sets a new one does not
    // lose it.
    std::exchange(actionNextScene, nullptr)();
    // The action may have asked for another panel, behind the curtain.
    if (CurrentUxScene->kind != CUxScene::Kind::Lobby || isPanelLoading || IsBetweenScenes()) return;
    CurrentUxScene->FadeOut();
}

// A panel keeps its first place: with A and B on the stack, A again changes nothing.
void CUxManager::PushFlow(CUxBase* uxBase) {
    if (uxBase && std::ranges::count(StackFlow, uxBase) == 0) StackFlow.push_back(uxBase);
}

// Drops the top and returns the one below, which stays on the stack. From A, B, C with C current
// this gives B and leaves A, B; with B current it goes on to A. An emptied stack leads to the
// scene's first panel.
std::string CUxManager::GetPopFlow() {
    while (!StackFlow.empty()) {
        StackFlow.pop_back();
        if (!StackFlow.empty() && !CheckIsPanelCurrent(StackFlow.back()->Name)) return StackFlow.back()->Name;
    }
    const CUxBase* first = CurrentUxScene->ListPanel.front().get();
    return first ? first->Name : "";
}

// Removes everything down to and including the named panel: "B" leaves A of A, B, C. A name that
// is not there empties the stack.
std::string CUxManager::PopFlow(std::string_view uxBase) {
    while (!StackFlow.empty()) {
        const bool isReached = StackFlow.back()->Name == uxBase;
        StackFlow.pop_back();
        if (isReached) break;
    }
    return std::string(uxBase);
}

bool CUxManager::CheckFlowExist(std::string_view uxBase) const {
    return std::ranges::count(StackFlow, uxBase, &CUxBase::Name) > 0;
}

void CUxManager::GoBack() {
    // A second tap while the panels change must not lose another step of the way.
    if (isPanelLoading || CurrentUxBase != NextUxBase) return;
    // This already shortens the stack, so it must come after the check above.
    const std::string target = GetPopFlow();
    const CUxScene* scene = GetSceneOfPanel(target);
    if (scene) ShowPanelOfScene(target, {scene->Find(target), &CUxBase::OnReturn});
}
