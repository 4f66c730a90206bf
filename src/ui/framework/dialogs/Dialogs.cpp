/*
 * Turns one call into an open popup with its texts and callbacks. The Refuse functions play a
 * sound and hand over to the Tell functions, which use the popup with one button; questions use
 * the one with two, and toasts have their own. A popup is opened first and filled afterwards. If
 * none comes back, the call ends there and its callbacks are dropped without having run. Register
 * must come before the rest, since popups are asked for by the names given there.
 */
#include "ui/framework/dialogs/Dialogs.h"

#include "data/CLanguageManager.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/dialogs/CDialog0ButtonToastPopup.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"
#include "ui/framework/dialogs/CDialog2ButtonsPopup.h"
#include "ui/framework/dialogs/CLoadingPopup.h"
#include "ui/framework/dialogs/CNotificationPopup.h"
#include "ui/framework/dialogs/CRewardPopup.h"

using CLanguageManager::LoadKey;

namespace Dialogs {

namespace {

// Behind a popup that stays open it would never be seen.
template <class Dialog>
std::shared_ptr<Dialog> Open(std::string_view name) {
    CUxManager* manager = CUxManager::Instance();
    // Over an open popup the dialog is put on top; with none open it takes the usual way through
    // ShowPopup.
    return manager->IsPopupOnScene() ? manager->ShowPopupOnTop<Dialog>(name)
                                     : manager->ShowPopup<Dialog>(name);
}

void SoundRefusal() { PlayUiSound("sfx_button_unavailable"); }

}  // namespace

void Refuse(std::string content, engine::Callback<> closed) {
    SoundRefusal();
    Tell(std::move(content), std::move(closed));
}

void Refuse(std::string_view titleKey, std::string content, engine::Callback<> closed) {
    // Goes on to RefuseWithButton, which plays the sound, so it must not be played here as well.
    RefuseWithButton(titleKey, std::move(content), "_main_btnClose", std::move(closed));
}

void RefuseWithButton(std::string_view titleKey, std::string content, std::string_view captionKey,
                      engine::Callback<> closed) {
    SoundRefusal();
    TellWithButton(titleKey, std::move(content), captionKey, std::move(closed));
}

void TellNotEnoughMoney() { Refuse("_main_titleNotEnoughMoney", LoadKey("_main_contentNotEnoughMoney")); }

void Tell(std::string content, engine::Callback<> closed) {
    const auto dialog = Open<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    // Without a dialog `closed` does not run, so nothing vital should depend on it.
    if (!dialog) return;
    dialog->SetContent(std::move(content));
    dialog->SetAction(std::move(closed));
}

void Tell(std::string_view titleKey, std::string content, engine::Callback<> closed) {
    TellWithButton(titleKey, std::move(content), "_main_btnClose", std::move(closed));
}

void TellWithButton(std::string_view titleKey, std::string content, std::string_view captionKey,
                    engine::Callback<> closed) {
    const auto dialog = Open<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey(titleKey), std::move(content), LoadKey(captionKey));
    dialog->SetAction(std::move(closed));
}

void Celebrate(std::string_view titleKey, std::string content, engine::Callback<> closed) {
    // Calls ShowPopup directly and not Open, which would lay the fireworks over a popup that is
    // still in use.
    const auto dialog = CUxManager::Instance()->ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey(titleKey), std::move(content), LoadKey("_main_btnClose"));
    dialog->SetEffect(/*isFirework=*/true, /*isGradeUp=*/false);
    dialog->SetAction(std::move(closed));
}

void AskYesNo(std::string_view titleKey, std::string content, engine::Callback<> yes, engine::Callback<> no) {
    const auto dialog = Open<CDialog2ButtonsPopup>("Dialog2ButtonsPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey(titleKey), std::move(content), LoadKey("_main_btnYes"),
                       LoadKey("_main_btnNo"));
    dialog->SetAction(std::move(yes), std::move(no));
}

void Ask(std::string_view titleKey, std::string content, engine::Callback<> confirmed,
         engine::Callback<> cancelled) {
    const auto dialog = Open<CDialog2ButtonsPopup>("Dialog2ButtonsPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey(titleKey), std::move(content), LoadKey("_main_btnConfirm"),
                       LoadKey("_main_btnCancel"));
    dialog->SetAction(std::move(confirmed), std::move(cancelled));
}

void Toast(std::string content, float seconds) {
    // Does without Open as well, because toasts do not queue with the dialogs.
    const auto toast = CUxManager::Instance()->ShowPopup<CNotificationPopup>("NotificationPopup");
    if (!toast) return;
    toast->SetNotificationContent(std::move(content));
    toast->SetNotificationTime(seconds);
}

std::string ReasonOf(const ZClientV2::ZResponse& refusal) {
    // Comes first, because without an answer there is no message of the server to look up.
    if (refusal.Error == ZClientV2::ZResponse::NoAnswer) return LoadKey("_dialog_noAnswer");
    const std::string& reason = refusal.GetTranslatedErrorMessage();
    // A refusal without a message still gets a text, into which the error code is passed.
    if (reason.empty()) return LoadKey("_dialog_refused", refusal.Error);
    // The server's message is itself the key here, and Plain is applied to what the language table
    // returns for it.
    return engine::Plain(LoadKey(reason));
}

void ShowRefusal(const ZClientV2::ZResponse& answer, std::initializer_list<Refusal> known) {
    // Takes the first entry with the code of the answer. With entries for 5 and 9, an answer with
    // error 9 gets the title and text of the second, and one with error 7 falls through to
    // ReasonOf.
    const Refusal* refusal = std::ranges::find(known, answer.Error, &Refusal::code);
    if (refusal == known.end()) return Refuse("_main_titleError", ReasonOf(answer));
    // Both texts are a fallback, as CDialog1ButtonPopup::SetContent prefers an error that the
    // server worded itself.
    Refuse(refusal->titleKey, LoadKey(refusal->key));
}

void Register() {
    // The first name is the one that ShowPopup and ShowPopupOnTop are called with. Changing it
    // here alone would leave the functions above asking for a name that is not registered.
    RegisterPopup<CDialog0ButtonToastPopup>("Dialog0ButtonToastPopup", "Dialog0ButtonToast");
    RegisterPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup", "Dialog1Button");
    RegisterPopup<CDialog2ButtonsPopup>("Dialog2ButtonsPopup", "Dialog2Buttons");
    RegisterPopup<CLoadingPopup>("LoadingPopup", "Loading");
    RegisterPopup<CNotificationPopup>("NotificationPopup", "NotificationPopup");
    RegisterPopup<CRewardPopup>("RewardPopup", "PopupReward");
}

}  // namespace Dialogs
