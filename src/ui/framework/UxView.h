#pragma once

#include "engine/Callback.h"
#include "engine/templates/Template.h"
#include "session/AskServer.h"

#include <string>

class CUxBase;
class CUxButton;

// On a label below an object.
void SetText(engine::SceneObject& root, std::string_view path, std::string text);

// The wait for the answer to one request. Several may run at once.
class UxWait {
public:
    // For what the player does not wait for.
    static UxWait Quietly();
    // Behind the spinner, with another state of its animator on request.
    static UxWait WithSpinner(std::string_view state = "");
    // Whether the player waits for anything. Whoever takes the spinner away ends the wait: a lost connection
    // never answers.
    static bool IsAny();
    // Who owns the completions: it outlives whoever asked, so that no spinner is left behind.
    static engine::Object* Keeper();

    // Takes the spinner away. False when the scene was left meanwhile.
    bool End() const;

private:
    engine::Ref<CUxBase> mSpinner;
    int mVisit = 0;  // of the scene
};

// The part of UxView that is the same for every view.
namespace UxWork {

using Answer = ZClientV2::ZResponse;

// What lies there becomes a button, unless it is one.
CUxButton* ButtonAt(engine::SceneObject* root, std::string_view path);
engine::Bound<CUxButton> SetTap(CUxButton* button, const engine::Callback<>& tapped);
// Whether the screen on which it lies does, and the player waits for nothing. No press passes without it.
bool TakesTaps(const engine::SceneObject& part);
bool IsOnOpenScreen(const engine::SceneObject* part);

ServerAnswered Sort(const UxWait& wait, engine::Callback<const Answer&> accepted,
                    engine::Callback<const Answer&> refused);
void ShowRefusal(const Answer& answer);

}  // namespace UxWork

// What screens, their parts and their rows do alike: they find widgets, hear taps and send requests. `Base`
// tells by Owner() what it stands on; all paths begin there. See UxPart and UxRow below.
template <class Base>
class UxView : public Base {
public:
    using Answer = ZClientV2::ZResponse;
    using Base::Base;

protected:
    // A widget that the template must have, or may have.
    template <class T = engine::SceneObject>
    engine::Bound<T> Need(std::string_view path) const {
        return engine::Need<T>(this->Owner(), path);
    }
    template <class T = engine::SceneObject>
    engine::Bound<T> May(std::string_view path) const {
        return engine::May<T>(this->Owner(), path);
    }

    // On a label; the second form for one below another object, like a row.
    void SetText(std::string_view path, std::string text) const {
        engine::SceneObject* root = this->Owner();
        if (root) ::SetText(*root, path, std::move(text));
    }
    static void SetText(engine::SceneObject& root, std::string_view path, std::string text) {
        ::SetText(root, path, std::move(text));
    }

    // What a tap on a button, or on whatever lies at a path, does while the screen is open: an operation
    // without arguments or a lambda. It takes the place of the button's other click handlers and needs no
    // removing, also where the button goes back to the pool and serves another screen.
    template <class Action>
    engine::Bound<CUxButton> OnTap(CUxButton* button, Action action) {
        return UxWork::SetTap(button, Own([this, action = Own(std::move(action)).Weak()] {
                                  if (UxWork::IsOnOpenScreen(this->Owner())) action();
                              }));
    }
    template <class Action>
    engine::Bound<CUxButton> OnTap(std::string_view path, Action action) {
        return OnTap(UxWork::ButtonAt(this->Owner(), path), std::move(action));
    }

    // Sends an action behind the spinner, also while other requests run. `accepted` and `refused` may take
    // the answer (const Answer&); a refusal that nobody hears is shown in a dialog. Once the scene was left,
    // the answer calls neither.
    template <class Accepted = std::nullptr_t, class Refused = std::nullptr_t>
    void Send(EOnlineAction action, const boost::json::object& arguments, Accepted accepted = nullptr,
              Refused refused = nullptr) {
        AskServer(action, arguments, AwaitAnswer(std::move(accepted), std::move(refused)));
    }
    // The same without the spinner, for what the player does not wait for. A refusal that nobody hears stays
    // unseen.
    template <class Accepted = std::nullptr_t, class Refused = std::nullptr_t>
    void SendQuietly(EOnlineAction action, const boost::json::object& arguments, Accepted accepted = nullptr,
                     Refused refused = nullptr) {
        AskServer(action, arguments,
                  UxWork::Sort(UxWait::Quietly(), Own<const Answer&>(std::move(accepted)),
                               Own<const Answer&>(std::move(refused))));
    }

    // The same for the requests of a manager: `guilds->JoinGuild(id, "", AwaitAnswer(&CPanel::OnJoined))`.
    // Shows the spinner, and gives the completion that takes it away.
    template <class Accepted, class Refused = std::nullptr_t>
    ServerAnswered AwaitAnswer(Accepted accepted, Refused refused = nullptr) {
        engine::Callback<const Answer&> hears = &UxWork::ShowRefusal;
        if constexpr (!std::is_null_pointer_v<Refused>) hears = Own<const Answer&>(std::move(refused));
        return UxWork::Sort(UxWait::WithSpinner(), Own<const Answer&>(std::move(accepted)), std::move(hears));
    }
    // And for one that answers in another way: `cards->Ask(id, Await<const Cards&>(&CPanel::OnCards))`.
    template <class... Args, class Answered>
    engine::Callback<Args...> Await(Answered answered, std::string_view spinner = "") {
        return Hear<Args...>(UxWait::WithSpinner(spinner), std::move(answered));
    }
    template <class... Args, class Answered>
    engine::Callback<Args...> AwaitQuietly(Answered answered) {
        return Hear<Args...>(UxWait::Quietly(), std::move(answered));
    }
    static bool IsWaiting() { return UxWait::IsAny(); }

    // An operation, a lambda or none, as a callback that belongs to this. It may leave out the arguments.
    template <class... Args, class Self, class... Parameters>
    engine::Callback<Args...> Own(void (Self::*operation)(Parameters...)) {
        Self* self = static_cast<Self*>(this);
        if constexpr (sizeof...(Args) == sizeof...(Parameters)) {
            return {self, operation};
        } else {
            return {self, [self, operation](Args...) { (self->*operation)(); }};
        }
    }
    template <class... Args, class Function>
    requires(!std::is_member_pointer_v<Function>) engine::Callback<Args...> Own(Function function) {
        if constexpr (std::invocable<Function&, Args...>) {
            return {this, std::move(function)};
        } else {
            return {this, [function = std::move(function)](Args...) mutable { function(); }};
        }
    }
    template <class... Args>
    static engine::Callback<Args...> Own(std::nullptr_t) {
        return nullptr;
    }

private:
    template <class... Args, class Answered>
    engine::Callback<Args...> Hear(const UxWait& wait, Answered answered) {
        return {UxWait::Keeper(), [wait, call = Own<Args...>(std::move(answered))](Args... args) {
                    if (wait.End()) call(args...);
                }};
    }
};

// What a UxPart stands on.
class UxPlace : public engine::Object {
public:
    explicit UxPlace(engine::SceneObject* root) : mRoot(root) {}
    virtual ~UxPlace() = default;

    engine::SceneObject* Owner() const { return mRoot; }
    void Show(bool shown = true) const { mRoot.Show(shown); }
    void Hide() const { mRoot.Hide(); }
    bool IsShown() const { return mRoot && mRoot->IsActive(); }

protected:
    void MoveTo(engine::SceneObject* root) { mRoot = root; }

private:
    engine::Bound<> mRoot;
};

// A tab, board or column: a plain object that its screen owns, and makes anew in OnInit.
//     class DonationTab : public UxPart { ... };
//     mDonation = std::make_unique<DonationTab>(Need("Donation"));
using UxPart = UxView<UxPlace>;

// A row, cell or card that its template names: ".CUxGiftLine". One that is a button itself derives from
// UxView<CUxButton>.
using UxRow = UxView<engine::Component>;
