#pragma once

#include "engine/Callback.h"
#include "engine/templates/Template.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/UxTypes.h"

#include <boost/json/fwd.hpp>

#include <string>
#include <vector>

class CUxButton;

// Base of every panel and popup: a plain object that the UI manager steps. content/Screens.md shows a whole
// screen.
//
// A panel lives as long as the game, and is initialised again whenever its template was built anew. A popup
// is made for one showing, and lives on while somebody holds it or an answer is on its way to it.
class CUxBase : public engine::Object, public std::enable_shared_from_this<CUxBase> {
public:
    CUxBase() = default;
    CUxBase(const CUxBase&) = delete;
    virtual ~CUxBase() = default;

    // Entered, and not closing.
    bool IsOpen() const { return State == UxState::OnVisible || State == UxState::OnUpdateUx; }
    bool IsClosing() const { return !IsOpen() && State != UxState::OnEnter; }
    // Nothing happens when it is closing already.
    void Close();
    void SetNextScene(std::string nextScene, std::string nextPanel);

    EPanelID ID = 0;
    std::string Name;
    std::string PrefabName;  // of its template and its root object
    std::string NextScene, NextPanel;
    engine::Bound<> BackgroundPanel, HUDPanel, PopupPanel;  // the layers of the canvases
    engine::Bound<> ParentPanel;                            // its root; the manager shows and hides it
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

    // A widget below ParentPanel that the template must have, or may have.
    template <class T = engine::SceneObject>
    engine::Bound<T> Need(std::string_view path) const {
        return engine::Need<T>(ParentPanel, path);
    }
    template <class T = engine::SceneObject>
    engine::Bound<T> May(std::string_view path) const {
        return engine::May<T>(ParentPanel, path);
    }

    // What a click on a button, or on the one at a path, does while the screen is open: an operation without
    // arguments or a lambda. It takes the place of the button's other click handlers and needs no removing.
    template <class Button, class Action>
    engine::Bound<CUxButton> OnTap(const Button& button, Action action) {
        return BindTap(button, Own(std::move(action)));
    }

    // Sends an action behind the spinner, unless the screen still waits for an answer. A refusal is shown in
    // a dialog, or left to `refused`. Once the scene was left, the answer calls neither.
    template <class Accepted, class Refused = std::nullptr_t>
    void Send(EOnlineAction action, const boost::json::object& arguments, Accepted accepted,
              Refused refused = nullptr) {
        SendAction(action, arguments, Own(std::move(accepted)), Own(std::move(refused)));
    }
    // The same for any other request: `if (!IsWaiting()) manager->Ask(Await<const
    // Cards&>(&CPanel::OnCards))`. Shows the spinner, and gives the completion that takes it away and then
    // calls `answered`.
    template <class... Args, class Answered>
    engine::Callback<Args...> Await(Answered answered, std::string_view spinner = "") {
        return {this, [this, wait = BeginWait(spinner), call = Own<Args...>(answered).Weak()](Args... args) {
                    if (EndWait(wait)) call(args...);
                }};
    }
    bool IsWaiting() const;

    // An operation of the screen, a lambda or none, as a callback that belongs to the screen.
    template <class... Args, class Screen, class... Parameters>
    engine::Callback<Args...> Own(void (Screen::*operation)(Parameters...)) {
        return {static_cast<Screen*>(this), operation};
    }
    template <class... Args, std::invocable<Args...> Function>
    engine::Callback<Args...> Own(Function function) {
        return {this, std::move(function)};
    }
    static engine::Callback<> Own(std::nullptr_t) { return nullptr; }

    // Builds a template of "Prefabs/Ux/", hidden and under its own name, on the popup layer.
    engine::SceneObject* OnCreate(std::string_view assetName) const;

private:
    friend class CUxManager;

    struct Wait {
        engine::Ref<CUxBase> spinner;
        int visit = 0;  // of the scene
    };

    // The manager's side of the steps.
    void FindLayers();
    void InitPanel(engine::SceneObject* root);
    void InitPopup();
    void Step(float seconds);
    void PutAway();
    void Unload();

    engine::Bound<CUxButton> BindTap(CUxButton* button, const engine::Callback<>& action);
    engine::Bound<CUxButton> BindTap(std::string_view path, const engine::Callback<>& action);
    void SendAction(EOnlineAction action, const boost::json::object& arguments,
                    const engine::Callback<>& accepted, const engine::Callback<>& refused);
    Wait BeginWait(std::string_view spinner);
    // False when the scene was left meanwhile.
    static bool EndWait(const Wait& wait);

    engine::Ref<CUxBase> mSpinner;
};
