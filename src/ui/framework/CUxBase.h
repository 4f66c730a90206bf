#pragma once

#include "ui/framework/UxTypes.h"
#include "ui/framework/UxView.h"

#include <initializer_list>
#include <vector>

// What a screen stands on. An answer on its way to a popup keeps it alive.
class UxScreenRoot : public engine::Object, public std::enable_shared_from_this<UxScreenRoot> {
public:
    virtual ~UxScreenRoot() = default;

    engine::SceneObject* Owner() const { return ParentPanel; }

    engine::Bound<> ParentPanel;  // its root; the manager shows and hides it
};

// Base of every panel and popup: a plain object that the UI manager steps. content/Screens.md shows a whole
// screen.
//
// A panel lives as long as the game, and is initialised again whenever its template was built anew. A popup
// is made for one showing, and lives on while somebody holds it or an answer is on its way to it.
class CUxBase : public UxView<UxScreenRoot> {
public:
    CUxBase() = default;
    CUxBase(const CUxBase&) = delete;
    virtual ~CUxBase() = default;

    // The one on which an object lies, or none.
    static CUxBase* Holding(const engine::SceneObject* part);

    // Entered, and not closing.
    bool IsOpen() const { return State == UxState::OnVisible || State == UxState::OnUpdateUx; }
    bool IsClosing() const { return !IsOpen() && State != UxState::OnEnter; }
    // While it is open and does not rest. A second tap at the same place comes quickly, and is not meant for
    // what has just come to lie there; a finger that has moved on is, and waits half as long.
    bool TakesTaps() const;
    // From now on the player has to see it for so long before he can tap it. Each screen rests when it is
    // entered, and a popup again when what lay over it has gone.
    void Rest(float seconds = SecondsToSee);
    static constexpr float SecondsToSee = 0.5f;
    // For news that come unasked, maybe under a finger that taps for something else.
    static constexpr float SecondsToRead = 1.2f + SecondsToSee / 2;
    // What lies there belongs to this screen.
    void Hold(engine::SceneObject& root);
    // Nothing happens when it is closing already.
    void Close();
    void SetNextScene(std::string nextScene, std::string nextPanel);
    // Builds a template of "Prefabs/Ux/", hidden and under its own name, on the popup layer.
    engine::SceneObject* OnCreate(std::string_view assetName) const;

    EPanelID ID = 0;
    std::string Name;
    std::string PrefabName;  // of its template and its root object
    std::string NextScene, NextPanel;
    engine::Bound<> BackgroundPanel, HUDPanel, PopupPanel;  // the layers of the canvases
    UxState State = UxState::OnIdle;

    bool IsLoaded = false;
    bool IsLoading = false;
    bool IsLoadDefault = false;  // initialised with its scene, not when it is first shown
    bool IsTurnOffPreload = false;
    std::vector<CUxBase*> NextPreloadPanel;  // loaded in the background while this one is shown

protected:
    // Binds the widgets; the layers and ParentPanel are known by then.
    virtual void OnInit() {}
    virtual void OnEnter() {}
    // Each frame until it has appeared.
    virtual bool OnVisible() { return true; }
    virtual void OnUpdateUx(float /*seconds*/) {}
    virtual void OnExit() {}
    // Each frame until it has disappeared.
    virtual bool OnInvisible() { return true; }
    // A panel's scene is left.
    virtual void OnDestroy() {}
    // The back key, for the screen in front; never in the tutorial, never under the spinner.
    virtual void OnBack() {}
    // CUxManager::GoBack has chosen this panel, which is entered next.
    virtual void OnReturn() {}

    // Its usual ways out: CloseWith({"Dim", "Board/Exit"}).
    void CloseWith(std::initializer_list<std::string_view> buttons);

private:
    friend class CUxManager;

    // The manager's side of the steps.
    void FindLayers();
    void InitPanel(engine::SceneObject* root);
    void InitPopup();
    void Step(float seconds);
    void PassRest();
    void PutAway();
    void Unload();

    float mRest = 0;           // seconds that are left
    engine::Vector2 mTouched;  // where the finger was when it began
    int mLastFrame = 0;        // in which it was stepped
};
