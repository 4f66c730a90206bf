#include "ui/framework/CUxBase.h"

#include "data/CDlcUtility.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "presentation/audio/CMenuMusicBG.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/lists/CUxScrollView.h"

using engine::SceneObject;

namespace {

// On the canvas; a finger does not hit the same spot twice.
constexpr float SamePlace = 100;
// Of a longer frame, most was work before its picture was shown.
constexpr float LongestLook = 0.1f;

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
    const engine::Vector2 way = engine::Input::PointerPosition() - mTouched;
    const bool hasMovedOn = std::hypot(way.x, way.y) > SamePlace;
    return IsOpen() && mRest <= (hasMovedOn ? SecondsToSee / 2 : 0);
}

void CUxBase::Rest(float seconds) {
    mRest = std::max(mRest, seconds);
    mTouched = engine::Input::PressPosition();
}

void CUxBase::Hold(SceneObject& root) { root.GetOrAdd<ScreenMark>()->holder = this; }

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
    Hold(*ParentPanel);
    OnInit();
}

void CUxBase::Step(float seconds) {
    PassRest();
    switch (State) {
        case UxState::OnEnter:
            ParentPanel.Show();
            // Several panels may share it.
            Hold(*ParentPanel);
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

// It passes in the frames in which the player sees it.
void CUxBase::PassRest() {
    const int frame = engine::Frame::Count();
    const bool wasCovered = std::exchange(mLastFrame, frame) != frame - 1;
    if (wasCovered || State == UxState::OnEnter) return Rest();
    if (!CUxManager::Instance()->GetCurrentUxScene()->IsCovered())
        mRest -= std::min(engine::Frame::RealSeconds(), LongestLook);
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
