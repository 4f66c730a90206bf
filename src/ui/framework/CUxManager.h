#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/CUxScene.h"

#include <deque>

namespace engine {
class Camera;
class SceneRequest;
}  // namespace engine
class CUxFollow;
class CUxNotification;

// Owns the whole interface and survives every scene: one current panel, the bar over it, and three queues of
// popups of which only the first is live. Screens are asked for by name; one that the game does not have is
// passed over.
class CUxManager : public engine::Component {
public:
    using UxState = ::UxState;
    using SceneState = UxSceneState;

    static CUxManager* Instance();
    static CUxManager* Existing();
    // Creates the manager in the scene that is loaded, which is the one of that name; "" is the start-up
    // scene. Later calls do nothing.
    static void Init(std::string_view sceneName);

    // Scenes. A switch happens over the next frames; `action` runs when its first panel has appeared.
    void SwitchScene(std::string_view sceneName, std::string_view panelName = "");
    void SwitchSceneWithAction(std::string_view sceneName, engine::Callback<> action,
                               std::string_view panelName = "");
    // Into a battle in the scene file of that name.
    void SwitchPlayScene(std::string_view sceneName, std::string_view panelName = "");
    // Tears the scene down and loads the next one, which may be the same.
    void Restart();
    CUxScene* GetCurrentUxScene() const { return CurrentUxScene; }
    CUxScene* GetSceneOfPanel(std::string_view panelName);
    // Counts the scenes that were left.
    int Visit() const { return mVisit; }

    // Panels. Requests are dropped while a template loads. Within a scene the callback runs before the panel
    // is entered, to hand it its data; across scenes when it has appeared. Without `dontDestroy` a panel of
    // this scene only becomes the first one of the next.
    void ShowPanelOfScene(std::string_view panelName, bool dontDestroy = true);
    void ShowPanelOfScene(std::string_view panelName, engine::Callback<> PostLoadCallback,
                          bool dontDestroy = true);
    CUxBase* ShowDefaultPanelOfScene(std::string_view sceneName);
    // Of the current scene, or none.
    CUxBase* GetPanel(std::string_view panelName) const { return CurrentUxScene->Find(panelName); }
    template <class T>
    T* GetPanel(std::string_view panelName) const {
        return dynamic_cast<T*>(GetPanel(panelName));
    }
    CUxBase* GetCurrentUxBase() const { return CurrentUxBase; }
    bool CheckIsPanelCurrent(std::string_view panelName) const;
    static bool CheckPanelExist(std::string_view prefabName);
    void ActiveHUD(CUxBase* hud);

    // The way back. Panels push themselves when they are entered.
    void PushFlow(CUxBase* uxBase);
    void ClearFlow() { StackFlow.clear(); }
    // Takes the current panel off, and names the one before it, or else the scene's default panel.
    std::string GetPopFlow();
    // Takes off everything down to that panel, which it names.
    std::string PopFlow(std::string_view uxBase);
    bool CheckFlowExist(std::string_view uxBase) const;
    // What a back button does: shows the panel that GetPopFlow names, and calls its OnReturn.
    void GoBack();

    // Popups are filled in the frame in which they are asked for; none when the game has no such popup.
    //     if (auto popup = ux->ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(reward);
    std::shared_ptr<CUxBase> ShowPopup(std::string_view popupName);
    template <class T>
    std::shared_ptr<T> ShowPopup(std::string_view popupName) {
        return std::dynamic_pointer_cast<T>(ShowPopup(popupName));
    }
    // The one below stands still until this one has left.
    std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view popupName);
    template <class T>
    std::shared_ptr<T> ShowPopupOnTop(std::string_view popupName) {
        return std::dynamic_pointer_cast<T>(ShowPopupOnTop(popupName));
    }
    // Initialised, but in no queue.
    static std::shared_ptr<CUxBase> CreatePopup(std::string_view popupName);
    std::shared_ptr<CUxBase> GetPopup(std::string_view popupName) const;
    CUxBase* GetCurrentUxPopup() const;
    bool IsPopupOnScene() const;
    void HidePopup(std::string_view popupName);
    void HideAllPopup();
    // The spinner, with another state of its animator on request. One HideLoading ends all waits.
    std::shared_ptr<CUxBase> ShowLoading(std::string_view nameAnimator = "");
    void HideLoading();
    bool IsShowLoading() const { return !QueueLoadingPopup.empty(); }
    // The same, without spinners that are on their way out.
    bool IsWaiting() const;

    // Objects that the battle and the tutorial reach by name, until the scene is left. The first of a name
    // stays.
    void AddUxComponent(engine::SceneObject* go);
    void RemoveUxComponent(engine::SceneObject* go);
    engine::SceneObject* GetUxObjectByName(std::string_view name) const;
    template <class T>
    T* GetUxComponentByName(std::string_view name) const {
        engine::SceneObject* object = GetUxObjectByName(name);
        return object ? object->Get<T>() : nullptr;
    }

    // Whether a screen was entered last, and not left.
    bool IsUIReady() const { return isUIReady; }
    // No scene, panel or popup is coming or going, and no spinner turns.
    bool IsAtRest() const;
    static bool IsUITouched();
    static CUxFollow* FollowUI();
    // Shows the banner of an event that names the current panel.
    void CheckEvents();
    // The line of news; without one it is never idle.
    void ShowNotification(std::string content);
    bool IsNotitificationIdle();
    // "ss16x9": the usual proportions that are nearest to the screen's.
    static std::string_view RefreshScreenSolution();
    static void SetDragThresholdByResolution();

    // A popup, the spinner or a scene's first panel is about to be shown: the lobby bar closes its menu.
    engine::Event<> OnScreenOpens;
    CUxBase* HUDPanel = nullptr;               // the lobby bar
    engine::Ref<engine::Camera> menu3DCamera;  // hidden whenever a panel is entered

protected:
    void FrameStep(float seconds) override;

private:
    using PopupQueue = std::deque<std::shared_ptr<CUxBase>>;

    void Start(std::string_view sceneName);
    void CreatePanels();
    void FillPreloadLists();
    CUxScene* FindScene(std::string_view sceneName);
    CUxScene& SceneOf(CUxScene::Kind kind) { return ListUxScene[static_cast<size_t>(kind)]; }
    void UpdateScene();
    void SetImageFade();
    void TearDown();
    void ArriveInScene();
    void InitDefaultPanel(CUxBase* panel);
    void ShowFirstPanel();
    void FinishSwitch();
    bool IsBetweenScenes() const;

    void UpdatePanel(float seconds);
    void HideLastScreen();
    void OnPanelAppeared();
    void Choose(CUxBase& panel, const engine::Callback<>& chosen);
    CUxBase* MakeNext(CUxBase& panel);
    CUxBase* _ShowPanelOfCurrentScene(std::string_view panelName);
    // Gives a panel its root, built unless it stands there. False without a canvas or template.
    bool LoadPanel(CUxBase& panel);
    engine::Routine LoadPanelAsync(CUxBase& panel, engine::Callback<> chosen);
    engine::Routine PreloadPanelAsync(std::vector<CUxBase*> panels);
    void PreloadNextPanel();

    enum class Place { Last, First };
    std::shared_ptr<CUxBase> Enqueue(std::string_view popupName, PopupQueue& queue, Place place);
    PopupQueue& QueueFor(std::string_view popupName);
    void UpdatePopups(PopupQueue& queue, float seconds);
    void Step(CUxBase& screen, float seconds);

    CUxNotification* Marquee();
    void ShowTouch();
    void PressBack();
    void InitSoundTrigger();
    void OnCommonSfxClick(std::string_view sound);

    std::array<CUxScene, 3> ListUxScene;
    CUxScene* CurrentUxScene = ListUxScene.data();
    CUxScene* NextUxScene = ListUxScene.data();
    CUxScene* mLoadingScene = nullptr;  // what NextUxScene was when the loading began
    std::shared_ptr<const engine::SceneRequest> m_acsyncLoad;
    size_t PostLoadScenePanelIndex = 0;
    std::string panelNextScene;
    engine::Callback<> actionNextScene;
    int mVisit = 0;

    CUxBase* CurrentUxBase = nullptr;
    CUxBase* NextUxBase = nullptr;
    CUxBase* TempUxBase = nullptr;  // the one that was replaced last
    CUxBase* CurrentUxHUD = nullptr;
    std::vector<CUxBase*> StackFlow;
    bool isPanelLoading = false;
    bool isUIReady = false;

    PopupQueue QueuePopup, QueueNotificationPopup, QueueLoadingPopup;
    engine::Ref<CUxBase> CurrentUxPopup;
    engine::Ref<CUxNotification> CurrentNotification;
    std::vector<engine::Ref<engine::SceneObject>> ListUxComponent;
};
