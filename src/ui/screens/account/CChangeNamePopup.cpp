/*
 * Leads a new name through two requests with a single button. mStep says what a tap does:
 * OnEndEditName sets Idle or Check for the text at hand, a tap in Check asks the server whether
 * the name is free, and a good answer leads to Save, where the next tap sends the name. A reported
 * edit sets the step back, so that the name saved is the one that was checked. Closing through
 * OnClickClose also redraws the account popup and the lobby's bar.
 */
#include "ui/screens/account/CChangeNamePopup.h"

#include "core/NameRules.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "model/account/ZStats.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/account/CAccountPopup.h"
#include "ui/screens/common/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

bool IsFirstChange() { return Me().Stats().Sum.CountRename == 0; }

int Price() { return CDataManager::Instance()->GeneralInfo().Account.RenameDiamond; }

bool IsAnsweredAsFree(const ZClientV2::ZResponse& answer) {
    // A missing result, or one that is not a bool, counts as taken.
    const engine::Json* result = answer.ProfilePart("result");
    return result && engine::As<bool>(*result).value_or(false);
}

}  // namespace

bool CChangeNamePopup::_CheckValidName(std::string_view text) {
    return NameRules::HasOnlyAllowedLetters(text);
}

void CChangeNamePopup::OnInit() {
    mInput = Need<engine::InputField>("BG/Input");
    mInput->onChange.Set(this, &CChangeNamePopup::OnEndEditName);
    mConfirm = OnTap("BG/Confirm", [this] { mStep == Step::Save ? OnClickSave() : OnClickCheck(); });
    OnTap("BG/BtnRandomName", &CChangeNamePopup::OnClickRandom);
    for (const char* button : {"Dim", "BG/Exit"}) OnTap(button, &CChangeNamePopup::OnClickClose);
}

void CChangeNamePopup::OnEnter() {
    _LoadInfo();
    // Comes after _LoadInfo, which writes the current name and sets Idle; the drawn name has to
    // replace both.
    if (IsFirstChange()) OnClickRandom();
    Lobby::TellTutorial(*this, "enter");
}

void CChangeNamePopup::OnExit() { Lobby::TellTutorial(*this, "exit"); }

void CChangeNamePopup::_LoadInfo() {
    mInput->SetText(Me().Name());
    Need("BG/Free").Show(IsFirstChange());
    Need("BG/Diamond").Show(!IsFirstChange());
    Need<engine::Label>("BG/Diamond/Text")->SetText(engine::ToText(Price()));
    SetStep(Step::Idle);
}

void CChangeNamePopup::SetStep(Step step) {
    mStep = step;
    mConfirm->SetUsable(step != Step::Idle);
    Need<engine::Label>("BG/Confirm/Text")
        ->SetText(LoadKey(step == Step::Save ? "_main_btnSave" : "_main_btnCheck"));
    Need("BG/IsFree").Show(step == Step::Save);
}

void CChangeNamePopup::OnEndEditName(const std::string& text) {
    // The names that the player and the guild have already are not new, so the button stays off
    // for them.
    const bool isNew = text != Me().Name() && text != Me().Guild().Name();
    SetStep(isNew && engine::Length16(text) >= NameRules::Shortest ? Step::Check : Step::Idle);
}

void CChangeNamePopup::OnClickRandom() {
    CDataManager* data = CDataManager::Instance();
    const std::string name = data->GetRandomName();
    // A forbidden draw is replaced once, and the second one is taken as it comes; OnClickCheck
    // tests the text before it is sent.
    mInput->Suggest(data->CheckForbiddenText(name) ? data->GetRandomName() : name);
    OnEndEditName(mInput->Text());
}

void CChangeNamePopup::OnClickCheck() {
    const std::string& name = mInput->Text();
    if (!_CheckValidName(name) || CDataManager::Instance()->CheckForbiddenText(name))
        return Dialogs::Refuse(LoadKey("_main_txtAccountNameForbiden"));
    // One handler takes both outcomes, so a refusal without a true result ends like a name in use:
    // Idle again, with the same message.
    const auto answered = &CChangeNamePopup::_OnAccountNameCheckComplete;
    Send(EOnlineAction::CheckName, {{"name", name}}, answered, answered);
}

void CChangeNamePopup::_OnAccountNameCheckComplete(const Answer& answer) {
    if (!IsAnsweredAsFree(answer)) {
        SetStep(Step::Idle);
        return Dialogs::Refuse(LoadKey("_main_txtAccountNameExisted"));
    }
    Lobby::SaveTutorialCheckPoint("changeNameFirstTime", /*isFlushRightNow=*/true);
    SetStep(Step::Save);
    Rest();
}

void CChangeNamePopup::OnClickSave() {
    // The first change skips this test. At a price of 100, 99 diamonds stop here, before anything
    // is sent.
    if (!IsFirstChange() && Me().Diamond() < Price()) return Dialogs::TellNotEnoughMoney();
    // Whether it costs is noted before sending, because CountRename may have gone up when the
    // answer arrives.
    const auto saved = [this, isPaid = !IsFirstChange()] {
        if (isPaid) PlayUiSound("sfx_coins");
        OnClickClose();
    };
    Send(EOnlineAction::SetName, {{"name", mInput->Text()}}, saved);
}

void CChangeNamePopup::OnClickClose() {
    CAccountPopup::ShowChanges();
    Close();
}
