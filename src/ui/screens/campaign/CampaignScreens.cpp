/*
 * Registers the campaign's components, panels and popups under fixed names. It has to run before
 * any of them is asked for by name, as the chapter does when it shows "CampaignNodeInfoPanel".
 */
#include "ui/screens/campaign/CampaignScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/campaign/CCampaignDefeatPopup.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/CCampaignVictoryPopup.h"
#include "ui/screens/campaign/CNodeInfoPanel.h"
#include "ui/screens/campaign/CRaidPopup.h"
#include "ui/screens/campaign/CTeamSelection3DPanel.h"
#include "ui/screens/campaign/CUpAccPopup.h"
#include "ui/screens/campaign/CUxButtonCampaignNode.h"
#include "ui/screens/campaign/CUxCampaignChapter.h"
#include "ui/screens/campaign/CUxCampaignNodeInfoTab.h"

void RegisterCampaignScreens() {
    // The string is the key, not the class name: CTeamSelection3DPanel, for one, is known as
    // "TeamSelectionPanel". A misspelt key still compiles.
    engine::RegisterComponent<CUxButtonCampaignNode>("CUxButtonCampaignNode");
    engine::RegisterComponent<CUxCampaignChapter>("CUxCampaignChapter");
    engine::RegisterComponent<CUxCampaignNodeInfoTab>("CUxCampaignNodeInfoTab");

    RegisterPanel<CCampaignMapPanel>("CampaignMapPanel");
    RegisterPanel<CCampaignNodeInfoPanel>("CampaignNodeInfoPanel");
    RegisterPanel<CNodeInfoPanel>("NodeInfoPanel");
    RegisterPanel<CTeamSelection3DPanel>("TeamSelectionPanel");
    // Popups take a second name that does not follow from the first by rule, as "RaidPopup" with
    // "PopupRaidTicket" shows, so both have to be given.
    RegisterPopup<CCampaignDefeatPopup>("CampaignDefeatPopup", "PopupCampaignDefeat");
    RegisterPopup<CCampaignVictoryPopup>("CampaignVictoryPopup", "PopupCampaignVictory");
    RegisterPopup<CRaidPopup>("RaidPopup", "PopupRaidTicket");
    RegisterPopup<CUpAccPopup>("UpAccPopup", "PopupUpAcc");
}
