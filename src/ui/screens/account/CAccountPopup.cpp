/*
 * Fills the account popup from the player's profile and leads to the popups behind its buttons.
 * OnInit ties the buttons, and OnEnter shows or hides those for codes and has the data drawn.
 * ShowChanges is the shared way to redraw: it finds the popup by name, calls Refresh and updates
 * the lobby's bar. Other popups call it after a change, so it relies on no instance of its own.
 */
#include "ui/screens/account/CAccountPopup.h"

#include "engine/widgets/Label.h"
#include "features/ZEventManager.h"
#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/AccountRows.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/PlayerPicture.h"
#include "ui/screens/account/CChangeAvatarPopup.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"

using engine::Label;
using engine::ToText;

namespace {

constexpr std::pair<std::string_view, std::string_view> PopupsBehindButtons[] = {
    {"Panel/ChangeName", "ChangeNamePopup"},
    {"Panel/CustomerService", "AccountCustomerServices"},
    {"Panel/InviteCode", "InviteCodePopup"},
    {"Panel/GiftCode", "GiftCodePopup"},
};

std::shared_ptr<CUxBase> OpenOnTop(std::string_view popupName) {
    Lobby::HideTutorial();
    return ShowPopupOnTop(popupName);
}

void ChoosePicture(CChangeAvatarPopup::EElementType element) {
    // Null when there is no such popup or it has another class. The chooser's OnEnter reads the
    // type, so SetType has to come before that runs.
    const auto chooser = std::dynamic_pointer_cast<CChangeAvatarPopup>(OpenOnTop("ChangeAvatarPopup"));
    if (chooser) chooser->SetType(element, CChangeAvatarPopup::EDataType::Account);
}

void OnClickLogOut() {
    // Whoever logs in next has to load these anew.
    ZGuildManager::RemindUpdateGuild(false);
    ZGuildManager::RemindUpdateGuildActivity();
    ZGuildManager::RemindUpdateGuildWar();
    ZServerManager::Instance()->OnManualLogout();
    ZServerManager::ReturnToStart();
}

}  // namespace

void CAccountPopup::OnInit() {
    using enum CChangeAvatarPopup::EElementType;
    for (const char* button : {"Dim", "Panel/Exit"}) OnTap(button, &CAccountPopup::OnBack);
    // The name is copied into the handler; it is a view of a literal, so it stays valid after the
    // loop.
    for (const auto& [button, popup] : PopupsBehindButtons)
        OnTap(button, [name = popup] { OpenOnTop(name); });
    OnTap("Panel/ChangeAvatar", [] { ChoosePicture(Avatar); });
    OnTap("Panel/ChangeFrame", [] { ChoosePicture(Frame); });
    OnTap("Panel/Logout", [] { OnClickLogOut(); });
}

void CAccountPopup::OnEnter() {
    const ZEventManager* events = ZServerManager::Find<ZEventManager>();
    // Without an event manager both buttons stay hidden, as with any value but "1".
    const bool takesCodes = events && events->InviteGiftCode == "1";
    Need("Panel/InviteCode").Show(takesCodes);
    Need("Panel/GiftCode").Show(takesCodes);
    // Expiry is checked before ShowChanges draws the profile, so that the drawing takes in what
    // the check has changed.
    Me().CheckAvatarExpire();
    ShowChanges();
    FadingPopup::OnEnter();
}

void CAccountPopup::OnBack() {
    Lobby::HideTutorial();
    CUxManager::Instance()->HideAllPopup();
}

void CAccountPopup::ShowChanges() {
    const std::shared_ptr<CUxBase> open = CUxManager::Instance()->GetPopup("AccountPopup");
    // When no such popup is found the cast gives null and Refresh is left out; the bar below is
    // updated all the same.
    if (auto* popup = dynamic_cast<CAccountPopup*>(open.get())) popup->Refresh();
    if (CHUDPanel* bar = CHUDPanel::Find()) {
        bar->LoadAvatar();
        bar->LoadName();
    }
    // His guild knows him by his card, and has written his name on its board.
    ZServerManager::Find<ZVCardManager>()->RemoveUserVCard(Me().ID());
    ZGuildManager::RemindUpdateGuildActivity();
}

void CAccountPopup::Refresh() {
    const ZUserProfile& player = Me();
    ShowPlayerPicture(Need("Panel/Avatar"), player.AvatarInfo().get(), player.FrameInfo().get());
    Need<Label>("Panel/Name/Text")->SetText(engine::Plain(player.Name()));
    Need<Label>("Panel/VIP/Value")->SetText(ToText(player.VIP()._VIP));
    const auto level = player.LevelInfo();
    // Name, picture and VIP are written by now; without a level row the three labels below keep
    // the text they had.
    if (!level) return;
    Need<Label>("Panel/Info/AccLv/Value")->SetText(ToText(level->_Level));
    Need<Label>("Panel/Info/AccExp/Value")->SetText(ToText(player.Exp()) + "/" + ToText(level->RequiredExp));
    Need<Label>("Panel/Info/HeroLv/Value")->SetText(ToText(level->LimitHeroLevel));
}
