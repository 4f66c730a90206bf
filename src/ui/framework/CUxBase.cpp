#include "ui/framework/CUxBase.h"

#include "data/CDlcUtility.h"
#include "engine/scene/Scene.h"
#include "session/ZAccount.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"

using engine::SceneObject;

namespace {

// Stands on the root of a popup. The root serves the next popup of its kind only when the last one is gone,
// so that a late answer never writes into a successor's widgets.
struct PopupRoot : engine::Component {
    engine::Ref<CUxBase> holder;
};

SceneObject* FindFreeRoot(const SceneObject& layer, std::string_view name) {
    for (SceneObject* root : layer.Children()) {
        if (root->Name() == name && !root->GetOrAdd<PopupRoot>()->holder) return root;
    }
    return nullptr;
}

void BuildTopCanvas() {
    if (SceneObject* canvas = engine::Build("Prefabs/Ux/Frame/CanvasOnTop")) canvas->SetName("CanvasOnTop");
}

}  // namespace

void CUxBase::Close() {
    if (!IsClosing()) State = UxState::OnExit;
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
    ParentPanel->GetOrAdd<PopupRoot>()->holder = this;
    OnInit();
}

void CUxBase::Step(float seconds) {
    switch (State) {
        case UxState::OnEnter:
            ParentPanel.Show();
            OnEnter();
            State = UxState::OnVisible;
            break;
        case UxState::OnVisible:
            if (OnVisible()) State = UxState::OnUpdateUx;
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

engine::Bound<CUxButton> CUxBase::BindTap(CUxButton* button, const engine::Callback<>& action) {
    if (!button) return nullptr;
    button->onClick.Set(this, [this, tapped = action.Weak()](const engine::PointerEvent*) {
        if (IsOpen()) tapped();
    });
    return button;
}

engine::Bound<CUxButton> CUxBase::BindTap(std::string_view path, const engine::Callback<>& action) {
    return BindTap(Need<CUxButton>(path), action);
}

void CUxBase::SendAction(EOnlineAction action, const engine::JsonObject& arguments,
                         const engine::Callback<>& accepted, const engine::Callback<>& refused) {
    if (IsWaiting()) return;
    ZAccount* account = ZAccount::Instance();
    account->AddOnlineAction(action, arguments);
    account->FlushAction(Await<bool>([accepted = accepted.Weak(), refused = refused.Weak()](bool isAccepted) {
        if (isAccepted) return accepted();
        refused ? refused() : Dialogs::ShowRefusal();
    }));
}

// Whoever takes the spinner away ends the wait: a lost connection never answers.
bool CUxBase::IsWaiting() const { return mSpinner && !mSpinner->IsClosing(); }

CUxBase::Wait CUxBase::BeginWait(std::string_view spinner) {
    CUxManager* manager = CUxManager::Instance();
    mSpinner = manager->ShowLoading(spinner);
    return {mSpinner, manager->Visit()};
}

bool CUxBase::EndWait(const Wait& wait) {
    if (wait.spinner) wait.spinner->Close();
    const CUxManager* manager = CUxManager::Existing();
    return manager && manager->Visit() == wait.visit;
}
