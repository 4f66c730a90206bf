#include "ui/framework/CUxBase.h"

#include "data/CDlcUtility.h"
#include "engine/Clock.h"
#include "engine/scene/Scene.h"
#include "presentation/audio/CMenuMusicBG.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/lists/CUxScrollView.h"

using engine::SceneObject;

namespace {

// Two taps that follow each other faster are one double tap.
constexpr double DoubleTapSeconds = 0.25;

// Stands on the root of a screen. That of a popup serves the next one of its kind only when the last one is
// gone, so that a late answer never writes into a successor's widgets.
struct ScreenMark : engine::Component {
    engine::Ref<CUxBase> holder;
};

SceneObject* FindFreeRoot(const SceneObject& layer, std::string_view name) {
    for (SceneObject* root : layer.Children()) {
        if (root->Name() == name && !root->GetOrAdd<ScreenMark>()->holder) return root;
    }
    return nullptr;
}

void BuildTopCanvas() {
    if (SceneObject* canvas = engine::Build("Prefabs/Ux/Frame/CanvasOnTop")) canvas->SetName("CanvasOnTop");
}

}  // namespace

CUxBase* CUxBase::Holding(const SceneObject* part) {
    for (; part; part = part->Parent()) {
        if (const auto* mark = part->Get<ScreenMark>()) return mark->holder.Get();
    }
    return nullptr;
}

bool CUxBase::TakesTaps() const {
    return IsOpen() && engine::SecondsSinceStart() - mEnteredAt >= DoubleTapSeconds;
}

void CUxBase::Close() {
    if (!IsClosing()) State = UxState::OnExit;
}

void CUxBase::CloseWith(std::initializer_list<std::string_view> buttons) {
    for (const std::string_view button : buttons) OnTap(button, &CUxBase::Close);
}

void CUxBase::SetNextScene(std::string nextScene, std::string nextPanel) {
    NextScene = std::move(nextScene);
    NextPanel = std::move(nextPanel);
}

SceneObject* CUxBase::OnCreate(std::string_view assetName) const {
    const engine::TemplateAsset* prefab = CDlcUtility::GetPrefab("Prefabs/Ux/" + std::string(assetName));
    if (!prefab) return nullptr;
    SceneObject* made = prefab->Build(PopupPanel);
    made->SetName(std::string(assetName));
    made->SetActive(false);
    return made;
}

void CUxBase::FindLayers() {
    BackgroundPanel = engine::Scene::Find("CanvasBG//Background");
    HUDPanel = engine::Scene::Find("CanvasOnTop//HUD");
    PopupPanel = engine::Scene::Find("CanvasOnTop//Popup");
}

void CUxBase::InitPanel(SceneObject* root) {
    FindLayers();
    ParentPanel = root;
    IsTurnOffPreload = false;
    IsLoaded = true;
    OnInit();
}

void CUxBase::InitPopup() {
    // What the game has to say must not be lost because a scene has no canvas for it.
    if (!engine::Scene::Find("CanvasOnTop")) BuildTopCanvas();
    FindLayers();
    ParentPanel = FindFreeRoot(*PopupPanel, PrefabName);
    if (!ParentPanel) ParentPanel = OnCreate(PrefabName);
    ParentPanel->GetOrAdd<ScreenMark>()->holder = this;
    OnInit();
}

void CUxBase::Step(float seconds) {
    switch (State) {
        case UxState::OnEnter:
            ParentPanel.Show();
            // Several panels may share it.
            ParentPanel->GetOrAdd<ScreenMark>()->holder = this;
            mEnteredAt = engine::SecondsSinceStart();
            if (const auto music = May<CMenuMusicBG>("")) music->OnPlay();
            OnEnter();
            State = UxState::OnVisible;
            break;
        case UxState::OnVisible:
            // It may have closed itself.
            if (OnVisible() && State == UxState::OnVisible) State = UxState::OnUpdateUx;
            break;
        case UxState::OnUpdateUx: OnUpdateUx(seconds); break;
        case UxState::OnExit:
            OnExit();
            State = UxState::OnInvisible;
            break;
        case UxState::OnInvisible:
            // One that was closed before it was shown plays nothing, and would wait for ever.
            if (OnInvisible() || !ParentPanel->IsActiveInHierarchy()) State = UxState::OnIdle;
            break;
        case UxState::OnIdle: break;
    }
}

void CUxBase::PutAway() {
    ParentPanel.Hide();
    for (const engine::Ref<CUxScrollView>& list : CUxScrollView::FilledBelow(ParentPanel)) {
        if (list) list->RemoveAllItem();
    }
}

void CUxBase::Unload() {
    OnDestroy();
    BackgroundPanel = HUDPanel = PopupPanel = ParentPanel = nullptr;
    IsLoaded = IsLoading = false;
    State = UxState::OnIdle;
}
