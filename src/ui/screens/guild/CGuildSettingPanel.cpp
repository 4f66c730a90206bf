/*
 * Lets the leader change the guild's settings, and holds the popups for its name and its notice.
 * The tab keeps a draft in mSettings beside the saved values in the profile; taps go through
 * Change, which redraws and enables Save where the two differ. After saving, the draft is loaded
 * from the profile again, whether the request succeeded or not. The name popup works in two steps
 * on one button, first the check and then the purchase, while the notice is sent in one.
 */
#include "ui/screens/guild/CGuildSettingPanel.h"

#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "features/ZGuildManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/guild/CGuildLobbyPanel.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"

using CLanguageManager::LoadKey;
using engine::ToText;

CGuildSettingPanel::CGuildSettingPanel(CGuildPanel& hall, engine::SceneObject* root) : GuildTab(hall, root) {
    // Each change starts from the saved settings and takes over just the one value from the draft.
    // With a saved level of 10 and a draft of 12, a step up gives 13, and an unsaved switch falls
    // back to its saved state.
    const auto step = [this](int by) {
        const int most = CDataManager::Instance()->GeneralInfo().Account.LimitLevel;
        Settings settings = Saved();
        // Kept between 1 and LimitLevel, so a step down from 1 stays at 1. std::clamp needs
        // LimitLevel to be at least 1.
        settings.level = std::clamp(mSettings.level + by, 1, most);
        Change(settings);
    };
    // The new value is the opposite of the draft, not of the saved one, so a second tap takes the
    // first one back.
    const auto flip = [this](bool Settings::*setting) {
        Settings settings = Saved();
        settings.*setting = !(mSettings.*setting);
        Change(settings);
    };
    OnTap("Info/Name/Change", [] { ShowPopup("GuildNamePopup"); });
    OnTap("Info/MinimumLevel/Left", [step] { step(-1); });
    OnTap("Info/MinimumLevel/Right", [step] { step(1); });
    OnTap("Info/Approval/TurnOn", [flip] { flip(&Settings::isApproval); });
    OnTap("Info/BossAutoRegister/TurnOn", [flip] { flip(&Settings::isBossAutoRegister); });
    // All three buttons can share Save, because the draft differs from the saved settings in one
    // value at most.
    for (const char* setting : {"MinimumLevel", "Approval", "BossAutoRegister"})
        OnTap(engine::Format("Info/{0}/Save", setting), &CGuildSettingPanel::Save);
}

void CGuildSettingPanel::OnVisible() {
    using enum CHUDPanel::Part;
    // Diamonds take the place of guild coins while this tab is open, since a new name is paid for
    // with them. OnInvisible brings back the set that the hall arranged.
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->SetActiveTopBar({Back, Menu, Energy, Diamond, GuildPoint});
    LoadDefault();
}

void CGuildSettingPanel::OnInvisible() {
    using enum CHUDPanel::Part;
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->SetActiveTopBar({Back, Menu, Energy, GuildPoint, GuildCoin});
}

CGuildSettingPanel::Settings CGuildSettingPanel::Saved() {
    const ZGuild& guild = Me().Guild();
    // The order must follow the fields of Settings. Both switches are bool, so swapping them would
    // still compile.
    return {guild.RequiredLevel, guild.IsApproval, guild.IsBossAutoRegister};
}

void CGuildSettingPanel::LoadDefault() {
    SetText("Info/Name/Text", engine::Plain(Me().Guild().Name()));
    Change(Saved());
}

void CGuildSettingPanel::Change(Settings settings) {
    mSettings = settings;
    _Refresh();
}

void CGuildSettingPanel::_Refresh() {
    const Settings saved = Saved();
    const auto showSwitch = [this](std::string_view path, bool isOn, bool isChanged) {
        Need(engine::Format("{0}/TurnOn/Enable", path)).Show(isOn);
        Need(engine::Format("{0}/TurnOn/Disable", path)).Show(!isOn);
        Need<CUxButton>(engine::Format("{0}/Save", path))->SetUsable(isChanged);
    };
    SetText("Info/MinimumLevel/Text", ToText(mSettings.level));
    Need<CUxButton>("Info/MinimumLevel/Save")->SetUsable(mSettings.level != saved.level);
    showSwitch("Info/Approval", mSettings.isApproval, mSettings.isApproval != saved.isApproval);
    showSwitch("Info/BossAutoRegister", mSettings.isBossAutoRegister,
               mSettings.isBossAutoRegister != saved.isBossAutoRegister);
}

void CGuildSettingPanel::Save() {
    // The request carries all three settings, including the two that were not changed. A refusal
    // also ends in LoadDefault, which drops the draft.
    GuildHall::Requests().UpdateSettingGuild(
        mSettings.level, mSettings.isApproval, mSettings.isBossAutoRegister,
        AwaitAnswer(&CGuildSettingPanel::LoadDefault, &CGuildSettingPanel::LoadDefault));
}

void CGuildNamePopup::OnInit() {
    CloseWith({"Dim", "BG/Exit"});
    mInput = Need<engine::InputField>("BG/Input");
    // Runs at each change of the text, so typing after a successful check turns the button from
    // Save back to Check.
    mInput->onChange.Set(this, [this](const std::string&) { OnEndEditName(); });
}

void CGuildNamePopup::OnEnter() {
    const ZGuildInfo::BaseInfo::RenameInfo& price = GuildHall::Rules().Base.Rename;
    SetText("BG/Cost/Diamond", ToText(price.Diamond));
    SetText("BG/Cost/GuildPoint", ToText(price.GuildPoint));
    for (const char* part : {"BG/Cost/Points", "BG/Cost/GuildPoint"}) Need(part).Show(price.GuildPoint > 0);
    mInput->SetText(Me().Guild().Name());
    // Sets the button for the text just filled in. It equals the present name, so Check starts out
    // unusable.
    OnEndEditName();
}

// Caption, action and usability are set together, so that the one button cannot say Check and do
// the purchase.
void CGuildNamePopup::Offer(const char* caption, bool isUsable, void (CGuildNamePopup::*action)()) {
    SetText("BG/Confirm/Text", LoadKey(caption));
    OnTap("BG/Confirm", action)->SetUsable(isUsable);
}

void CGuildNamePopup::OnEndEditName() {
    const std::string& name = mInput->Text();
    Offer("_main_btnCheck", !name.empty() && name != Me().Guild().Name(), &CGuildNamePopup::OnClickCheck);
}

void CGuildNamePopup::OnClickCheck() {
    const std::string name = mInput->Text();
    if (CDataManager::Instance()->CheckForbiddenText(name))
        return Dialogs::Refuse(LoadKey("_main_txtAccountNameForbiden"));
    // Also used when the request itself is refused. The button stays unusable until the text
    // changes.
    const auto taken = [this] {
        Dialogs::Refuse(LoadKey("_g_txtGuildNameExisted"));
        Offer("_main_btnCheck", false, &CGuildNamePopup::OnClickCheck);
    };
    const auto checked = [this, taken](const Answer& answer) {
        const engine::Json* isFree = answer.ProfilePart("result");
        // A result that is missing, is no boolean or is false counts as a name already taken.
        if (!isFree || !engine::As<bool>(*isFree).value_or(false)) return taken();
        Offer("_main_btnSave", true, &CGuildNamePopup::OnClickSave);
        Rest();
    };
    GuildHall::Requests().CheckNameGuild(name, AwaitAnswer(checked, taken));
}

void CGuildNamePopup::OnClickSave() {
    const ZGuildInfo::BaseInfo::RenameInfo& price = GuildHall::Rules().Base.Rename;
    // Both prices must be covered, and the exact amount is enough. With a GuildPoint price of 0,
    // the diamonds alone decide.
    if (Me().Diamond() < price.Diamond || Me().Guild().GuildPoint < price.GuildPoint)
        return Dialogs::TellNotEnoughMoney();
    const auto renamed = [this] {
        PlayUiSound("sfx_coins");
        if (const CGuildPanel* hall = GuildHall::Panel()) hall->SettingPanel().LoadDefault();
        Close();
    };
    // A refusal shows a message and leaves the popup open with the text in it.
    GuildHall::Requests().ChangeNameGuild(
        mInput->Text(), AwaitAnswer(renamed, [] { Dialogs::Refuse(LoadKey("txt_error_title")); }));
}

void CGuildNoticePopup::OnInit() {
    CloseWith({"Dim", "BG/Exit"});
    mInput = Need<engine::InputField>("BG/Input");
    OnTap("BG/Confirm", &CGuildNoticePopup::OnClickConfirm);
}

void CGuildNoticePopup::OnEnter() { mInput->SetText(CGameUtility::ReadSpeech(Me().Guild().Notice)); }

void CGuildNoticePopup::OnUpdateUx(float) {
    const std::string& notice = mInput->Text();
    // Both here and in OnEnter the saved notice goes through ReadSpeech, so an untouched text
    // compares as equal and cannot be sent.
    Need<CUxButton>("BG/Confirm")
        ->SetUsable(!notice.empty() && notice != CGameUtility::ReadSpeech(Me().Guild().Notice));
}

void CGuildNoticePopup::OnClickConfirm() {
    const auto pinned = [this] {
        if (const CGuildPanel* hall = GuildHall::Panel()) hall->LobbyPanel().RefreshNotice();
        Close();
    };
    // No handler for a refusal is given here. The popup closes itself only after success, when the
    // lobby has redrawn the notice.
    GuildHall::Requests().UpdateNoticeGuild(mInput->Text(), AwaitAnswer(pinned));
}
