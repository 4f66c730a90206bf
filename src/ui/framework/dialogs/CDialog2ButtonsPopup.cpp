/*
 * Shows a question with two buttons and runs the callback of the one tapped. The texts and
 * callbacks are set on the open popup, and OnExit empties both callbacks.
 */
#include "ui/framework/dialogs/CDialog2ButtonsPopup.h"

#include "engine/widgets/Label.h"
#include "ui/framework/buttons/CUxButton.h"

void CDialog2ButtonsPopup::OnInit() {
    // The lambdas read the members when tapped, so actions set after OnInit count.
    OnTap("//Button_1", [this] { Choose(mAction1); });
    OnTap("//Button_2", [this] { Choose(mAction2); });
}

void CDialog2ButtonsPopup::SetContent(std::string_view title, std::string content, std::string nameButton1,
                                      std::string nameButton2) {
    Need<engine::Label>("//Title")->SetText(engine::ToUpper(title));
    Need<engine::Label>("//Content")->SetText(std::move(content));
    Need<engine::Label>("//Button_1//Text")->SetText(std::move(nameButton1));
    Need<engine::Label>("//Button_2//Text")->SetText(std::move(nameButton2));
}

void CDialog2ButtonsPopup::SetAction(engine::Callback<> button_1, engine::Callback<> button_2) {
    mAction1 = std::move(button_1);
    mAction2 = std::move(button_2);
}

void CDialog2ButtonsPopup::Choose(const engine::Callback<>& action) {
    // Comes before Close, because OnExit empties the callback that `action` refers to.
    action();
    Close();
}
