/*
 * A message with one button, whose texts SetContent fills in. The form with a title first lets the
 * last answer of the server replace title and content; the form with content alone takes title and
 * caption from the language table and skips that step. Dismiss closes the popup and then runs the
 * action.
 */
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"

#include "data/CLanguageManager.h"
#include "engine/scene/Animator.h"
#include "engine/widgets/Label.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/buttons/CUxButton.h"

using CLanguageManager::LoadKey;

void CDialog1ButtonPopup::OnInit() {
    mTitle = Need<engine::Label>("//Title");
    mContent = Need<engine::Label>("//Content");
    mCaption = Need<engine::Label>("//Button_1//Text");
    OnTap("//Button_1", &CDialog1ButtonPopup::Dismiss);
}

void CDialog1ButtonPopup::OnEnter() {
    // The flags are handed over only on entering, so SetEffect has to be called before that.
    const auto animator = Need<engine::Animator>("");
    animator->SetFlag("Firework", mIsFirework);
    animator->SetFlag("GradeUp", mIsGradeUp);
}

void CDialog1ButtonPopup::SetContent(std::string title, std::string content, std::string nameButton) {
    TransformErrorMessageCustomDisplay(title, content);
    // Only the title is put in capitals, and only after the server's own title may have replaced
    // it.
    Show(engine::ToUpper(title), std::move(content), std::move(nameButton));
}

void CDialog1ButtonPopup::SetContent(std::string content) {
    Show(LoadKey("_main_titleNotification"), std::move(content), LoadKey("_main_btnClose"));
}

void CDialog1ButtonPopup::SetEffect(bool isFirework, bool isGradeUp) {
    mIsFirework = isFirework;
    mIsGradeUp = isGradeUp;
}

void CDialog1ButtonPopup::TransformErrorMessageCustomDisplay(std::string& title, std::string& content) {
    ZClientV2::ZResponse* answer = ZAccount::Instance()->LastFlushActionResponse.get();
    // Without such an error both texts stay as the caller gave them.
    if (!answer || !answer->hasCustomDisplayError) return;
    answer->OnCustomDisplayHandleComplete();
    content = engine::Plain(answer->CustomDisplayErrorMessage);
    // Relies on `content` being replaced already: without a title of its own, the server's message
    // serves as both.
    title =
        answer->CustomDisplayErrorTitle.empty() ? content : engine::Plain(answer->CustomDisplayErrorTitle);
}

void CDialog1ButtonPopup::Show(std::string title, std::string content, std::string caption) {
    mTitle->SetText(std::move(title));
    mContent->SetText(std::move(content));
    mCaption->SetText(std::move(caption));
}

void CDialog1ButtonPopup::Dismiss() {
    Close();
    mAction();
}
