/*
 * Lets the player choose a game server, and lets testers mark the client as a debug build. The
 * server list opens with a tab for each group; selecting a tab marks it and fills the rows with
 * that group's servers, and tapping a row switches to the server and closes the popup. Both popups
 * change state kept by ZServerManager: one the current server, the other the client's minor
 * version.
 */
#include "ui/screens/startup/ServerPopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"

using engine::Label;
using engine::SceneObject;

void ShowServerLoad(const SceneObject* icons, int status) {
    if (!icons) return;
    // A status that matches no child's index hides them all; with three children, status 1 leaves
    // only the middle one.
    for (SceneObject* icon : icons->Children()) icon->SetActive(icon->SiblingIndex() == status);
}

void CServerListPopup::OnInit() {
    m_Scroll = Need<CUxScrollView>("//Scroll");
    m_ScrollGroup = Need<CUxScrollView>("//ScrollGroup");
    CloseWith({"DimBackground", "//Exit"});
}

void CServerListPopup::LoadServerGroup() {
    const auto showTab = [this](SceneObject& tab, const std::string& group) {
        engine::Need<Label>(&tab, "Text")->SetText(engine::Plain(CLanguageManager::LoadKey(group)));
        engine::Need(&tab, "Active").Hide();
        OnTap(tab.Get<CUxButton>(), [this, tab = &tab, group] { SelectGroup(tab, group); });
    };
    const std::vector<std::string> groups = ZServerManager::Instance()->GetAllGroupServer();
    if (groups.empty()) return;
    // The first group is selected from a callback given to Fill, because GetItem(0) needs a tab
    // that has already been made.
    m_ScrollGroup->Fill<SceneObject>(this, groups, showTab, Own([this, first = groups.front()] {
                                         SelectGroup(m_ScrollGroup->GetItem(0), first);
                                     }));
}

void CServerListPopup::SelectGroup(const SceneObject* tab, const std::string& group) {
    for (const CUxScrollView::Item& each : m_ScrollGroup->GetListItems())
        engine::May(each.Get(), "Active").Show(each == tab);
    LoadServerList(group);
}

void CServerListPopup::LoadServerList(const std::string& group) {
    using Server = ZServerManager::LogicGameServer;
    std::vector<Server> servers = ZServerManager::Instance()->GetAllLogicGameServer();
    std::erase_if(servers, [&](const Server& server) { return server.Group != group; });
    m_Scroll->Fill<SceneObject>(this, servers, [this](SceneObject& row, const Server& server) {
        engine::Need<Label>(&row, "Text")->SetText(engine::Plain(server.DisplayName));
        ShowServerLoad(engine::Need(&row, "status"), server.GetServerStatus());
        // The name is copied into the tap, since the list it comes from ends with this call.
        OnTap(row.Get<CUxButton>(), [this, name = server.LogicName] {
            ZServerManager::SwitchServer(name);
            Close();
        });
    });
}

void CDebugServerPopup::OnInit() {
    OnTap("//Confirm", &CDebugServerPopup::OnClickConfirm);
    OnTap("//Exit", &CDebugServerPopup::Close);
}

void CDebugServerPopup::OnClickConfirm() {
    constexpr std::string_view Mark = "_debug";
    const auto field = Need<engine::InputField>("//Field");
    if (!AccessCode.empty() && field->Text() == AccessCode) {
        std::string& version = ZServerManager::CLIENT_VERSION_MINOR;
        // The mark goes on only when the version does not end with it yet, so confirming twice
        // does not double it.
        if (!version.ends_with(Mark)) version += Mark;
        CUxManager::Instance()->ShowPanelOfScene("DLCPanel");
    }
    field->SetText("");
    Close();
}
