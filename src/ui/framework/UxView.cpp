/*
 * Does the work behind UxView that needs no template: waits for answers, button taps, and the
 * sorting of answers into accepted and refused. A UxWait remembers the visit number of the scene
 * at the time of the request, and End compares it with the current one. Sort and the callbacks of
 * UxView call End before anything else, so a late answer does not reach a screen that was left.
 */
#include "ui/framework/UxView.h"

#include "engine/widgets/Label.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"

void SetText(engine::SceneObject& root, std::string_view path, std::string text) {
    engine::Need<engine::Label>(&root, path)->SetText(std::move(text));
}

UxWait UxWait::Quietly() {
    UxWait wait;
    wait.mVisit = CUxManager::Instance()->Visit();
    return wait;
}

UxWait UxWait::WithSpinner(std::string_view state) {
    UxWait wait = Quietly();
    wait.mSpinner = CUxManager::Instance()->ShowLoading(state);
    return wait;
}

bool UxWait::IsAny() {
    const CUxManager* manager = CUxManager::Existing();
    return manager && manager->IsWaiting();
}

engine::Object* UxWait::Keeper() { return CUxManager::Instance(); }

bool UxWait::End() const {
    // The spinner goes before the visit is compared, so it also goes when the scene was left. A
    // wait begun in visit 3 and answered in visit 4 closes its spinner and gives false.
    if (mSpinner) mSpinner->Close();
    const CUxManager* manager = CUxManager::Existing();
    return manager && manager->Visit() == mVisit;
}

namespace UxWork {

CUxButton* ButtonAt(engine::SceneObject* root, std::string_view path) {
    const engine::Bound<> object = engine::Need(root, path);
    return object ? object->GetOrAdd<CUxButton>() : nullptr;
}

engine::Bound<CUxButton> SetTap(CUxButton* button, const engine::Callback<>& tapped) {
    if (!button) return nullptr;
    // The button holds the callback only weakly, so a button back in the pool does not keep a
    // screen's action.
    button->onClick.Set(button, [tapped = tapped.Weak()](const engine::PointerEvent*) { tapped(); });
    return button;
}

bool TakesTaps(const engine::SceneObject& part) {
    const CUxBase* screen = CUxBase::Holding(&part);
    // A part outside any screen takes taps too, unless the player is waiting.
    return !UxWait::IsAny() && (!screen || screen->TakesTaps());
}

bool IsOnOpenScreen(const engine::SceneObject* part) {
    const CUxBase* screen = CUxBase::Holding(part);
    return !screen || screen->IsOpen();
}

engine::Callback<const Answer*> Sort(const UxWait& wait, engine::Callback<const Answer&> accepted,
                                     engine::Callback<const Answer&> refused) {
    return {UxWait::Keeper(), [wait, accepted, refused](const Answer* answer) {
                if (!wait.End()) return;
                // No answer at all counts as a refusal, with Missing() in its place, so `refused`
                // can rely on a real object.
                if (!answer) return refused(Answer::Missing());
                (answer->IsSuccess() ? accepted : refused)(*answer);
            }};
}

void ShowRefusal(const Answer& answer) { Dialogs::ShowRefusal(answer); }

}  // namespace UxWork
