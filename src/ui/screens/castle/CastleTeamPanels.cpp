/*
 * Lets the player pick three teams to attack a castle or to defend one of his own. Both panels bar
 * the heroes who defend his other castles, load an earlier selection, and send the teams as JSON
 * text with the castle's id. An accepted attack fills the match data and switches to the battle
 * scene, while an accepted defence returns to the castle. Refusals are sorted by error code, first
 * in the panel and then in the shared base, and their dialogs lead back to the castle.
 */
#include "ui/screens/castle/CastleTeamPanels.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "features/ZCastleManager.h"
#include "match/MatchRecords.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

// TeamConflict can meet both panels and is handled in the base. NotTheLord is looked for only by
// the defence, Busy and NoTicket only by the attack.
constexpr int NotTheLord = 4090, TeamConflict = 4091, Busy = 4094, NoTicket = 4095;

ZGeneralInfo::TeamSize TeamSize() { return CDataManager::Instance()->GeneralInfo().Castle; }

}  // namespace

void CastleTeamSelection::OnClickBack() { CampaignNodes::OpenCastle(NodeID()); }

// The defence passes its own castle, so that those who already stand there can be picked again.
// The attack passes none, and the defenders of all the player's castles are barred.
void CastleTeamSelection::LeaveOutDefenders(int exceptNodeID) {
    for (const auto& castle : Me().Castle().ListNode) {
        if (castle->_ID == exceptNodeID) continue;
        for (const ETeam team : Teams) {
            const std::vector<std::string>& defenders = castle->GetTeam(NumberOf(team));
            ListUnavailableID.insert(defenders.begin(), defenders.end());
        }
    }
}

// The order of Teams is the order of the outer array, so a team is known by its place alone. The
// result is a text, which goes into the request as one field.
std::string CastleTeamSelection::WriteTeams() {
    engine::JsonArray teams;
    for (const ETeam team : Teams) {
        const PickedTeam::IDs& ids = ListCharacterTeam(team);
        teams.push_back(engine::JsonArray(ids.begin(), ids.end()));
    }
    return engine::WriteJson(teams);
}

// OnClickBack is handed to the dialog as its callback, so a refused player doesn't stay on the
// team selection.
void CastleTeamSelection::Refuse(std::string_view titleKey, std::string_view contentKey) {
    Dialogs::Refuse(titleKey, LoadKey(contentKey), Own(&CastleTeamSelection::OnClickBack));
}

// The last stop for errors that a panel doesn't handle itself. All but TeamConflict get a general
// title and the reason read from the answer.
void CastleTeamSelection::Refuse(const Answer& answer) {
    if (answer.Error == TeamConflict)
        return Refuse("_cas_titleTeamMemberConflict", "_cas_contentTeamMemberConflict");
    Dialogs::Refuse("_main_titleError", Dialogs::ReasonOf(answer), Own(&CastleTeamSelection::OnClickBack));
}

void CCastleAttackTeamSelection2DPanel::Open(const std::shared_ptr<ZCastleOwner>& owner) {
    CampaignNodes::Show<CCastleAttackTeamSelection2DPanel>("CastleAttackTeamSelection2DPanel",
                                                           [owner](auto& panel) { panel.SetData(owner); });
}

int CCastleAttackTeamSelection2DPanel::NodeID() const { return mCastleOwner ? mCastleOwner->_ID : 0; }

bool CCastleAttackTeamSelection2DPanel::OnLoadBegin() {
    LeaveOutDefenders();
    SetButtonGo(EGo::Attack);
    SetShowCharacterDetail(true, false);
    SetTeamQuantity(ENumTeam::Three);
    // Null without an owner or without node data; each enemy team is then an empty EnemyTeam.
    const auto castle = mCastleOwner ? mCastleOwner->NodeData() : nullptr;
    for (const ETeam team : Teams) {
        // Records count teams from 1: Team_1, with the value 0, is asked for as 1. Whether the
        // defenders may be seen is decided for each team by itself.
        const int number = NumberOf(team);
        SetTeamStructure(team, TeamSize(),
                         castle ? EnemyTeamOf(mCastleOwner->Profile.get(), castle->GetTeam(number),
                                              castle->IsShowDefense(number))
                                : EnemyTeam());
    }
    return true;
}

bool CCastleAttackTeamSelection2DPanel::OnLoadSelection() {
    // These are the teams that _OnCastleStartComplete stored when an attack was last accepted.
    for (const ETeam team : Teams) ListCharacterTeam(team) = CUserCache::GetCastleTeamAttack(NumberOf(team));
    return true;
}

void CCastleAttackTeamSelection2DPanel::_OnClickYes() {
    Send(EOnlineAction::CastleMatchStart, {{"nodeID", NodeID()}, {"attackChars", WriteTeams()}},
         &CCastleAttackTeamSelection2DPanel::_OnCastleStartComplete,
         &CCastleAttackTeamSelection2DPanel::OnRefused);
}

void CCastleAttackTeamSelection2DPanel::_OnCastleStartComplete(const Answer& answer) {
    const engine::Json* match = answer.ProfilePart("CastleMatchData");
    const std::optional<StartedMatch> started = match ? StartedMatch::Read(*match) : std::nullopt;
    const engine::Json* buff = match ? engine::Find(*match, "buffID") : nullptr;
    const std::optional<int> buffID = buff ? engine::As<int>(*buff) : std::nullopt;
    // All parts are checked before anything is changed. If one is missing, the player returns to
    // the castle, and neither the lord, the stored teams nor the match data are touched.
    if (!started || !started->me || !started->target || !buffID) return OnClickBack();
    if (const auto& lord = mCastleOwner->Profile) {
        // What he is told of the battle lacks the fame.
        const int fame = lord->Castle().Fame;
        // The fame must be read before this call and written back after it. A castle without a
        // lord has no Profile, and the whole step is left out.
        lord->UpdateProfile(*started->target);
        lord->Castle().Fame = fame;
    }
    CUserCache::SetGameMode(VORN::EGameMode::Castle);
    // Stored only now that the server has accepted the start, so a refused attempt leaves the
    // earlier teams in the cache.
    for (const ETeam team : Teams) CUserCache::SetCastleTeamAttack(NumberOf(team), ListCharacterTeam(team));
    CDataManager* data = CDataManager::Instance();
    // Must come before CastleMatchInfo is read below, as the scene is taken from the match that
    // this call loads.
    data->LoadCastleMatchInfo(started->id, NodeID(), started->seed, *buffID, started->me, started->target);
    if (const auto& node = data->CastleMatchInfo->NodeInfo)
        CUxManager::Instance()->SwitchPlayScene(node->SceneID);
    CAnalyticTrackingMethod::SendGameModeCastleAttackAnalyticReport(engine::ToText(NodeID()));
}

void CCastleAttackTeamSelection2DPanel::OnRefused(const Answer& answer) {
    if (answer.Error == NoTicket) return Refuse("_main_titleNotEnoughTicket", "_main_contentNotEnoughTicket");
    if (answer.Error != Busy) return Refuse(answer);
    // For Busy the message is not words but a number, the end time that the castle's record takes
    // over. If it can't be read as one, the record stays as it is and the dialog still shows.
    if (const auto end = engine::ParseNumber<int64_t>(answer.ErrorMessage))
        ZCastleManager::Instance()->SetCastleOwnerEndTime(NodeID(), *end);
    Refuse("_cas_titleNodeIsBusying", "_cas_contentNodeIsBusying");
}

void CCastleDefenseTeamSelection2DPanel::Open(int nodeID) {
    CampaignNodes::Show<CCastleDefenseTeamSelection2DPanel>(
        "CastleDefenseTeamSelection2DPanel", [nodeID](auto& panel) { panel.SetNodeID(nodeID); });
}

bool CCastleDefenseTeamSelection2DPanel::OnLoadBegin() {
    // Must come first: it may set mCastleNodeID, which the next line uses to keep this castle's
    // defenders available and OnLoadSelection uses to find the teams.
    GreetFirstLord();
    LeaveOutDefenders(mCastleNodeID);
    SetButtonGo(EGo::Defense);
    SetShowCharacterDetail(true, false);
    SetTeamQuantity(ENumTeam::Three);
    for (const ETeam team : Teams) SetTeamStructure(team, TeamSize());
    return true;
}

// Once, and nobody stands there yet.
void CCastleDefenseTeamSelection2DPanel::GreetFirstLord() {
    // Taking the id puts 0 in its place, so the next opening finds nothing to greet. With 0, or
    // with a castle the player has no record of, the panel keeps the id from SetNodeID.
    const int nodeID = std::exchange(CUserCache::FirstOwnerOfCastleNodeID, 0);
    const auto castle = nodeID > 0 ? Me().Castle().GetNode(nodeID) : nullptr;
    if (!castle) return;
    mCastleNodeID = nodeID;
    // Empties the same record from which OnLoadSelection copies the teams, so the new lord starts
    // with no one picked.
    castle->Clear();
    const auto row = castle->Info();
    Dialogs::Tell("_cas_titleYouAreTheFirstOwner",
                  LoadKey("_cas_contentYouAreTheFirstOwner", row ? row->Name() : ""));
}

bool CCastleDefenseTeamSelection2DPanel::OnLoadSelection() {
    const auto castle = Me().Castle().GetNode(mCastleNodeID);
    // Without a record the selection is left as it is, and loading still counts as done.
    if (!castle) return true;
    for (const ETeam team : Teams) ListCharacterTeam(team) = castle->GetTeam(NumberOf(team));
    return true;
}

void CCastleDefenseTeamSelection2DPanel::_OnClickYes() {
    Send(EOnlineAction::CastleSetDefend, {{"nodeID", mCastleNodeID}, {"defends", WriteTeams()}},
         &CCastleDefenseTeamSelection2DPanel::_OnCastleSetDefenseTeamComplete,
         &CCastleDefenseTeamSelection2DPanel::OnRefused);
}

void CCastleDefenseTeamSelection2DPanel::_OnCastleSetDefenseTeamComplete() {
    const auto owner = ZCastleManager::Instance()->GetCastleOwner(mCastleNodeID);
    // Done before OnClickBack opens the castle again, and only if the record names the player as
    // lord. A record with another lord, or with none, keeps its time.
    if (owner && owner->Profile && owner->Profile->ID() == ZAccount::Instance()->_ID()) owner->UpdateTime = 0;
    OnClickBack();
}

void CCastleDefenseTeamSelection2DPanel::OnRefused(const Answer& answer) {
    if (answer.Error == NotTheLord) return Refuse("_cas_titleYouAreNotOwner", "_cas_contentYouAreNotOwner");
    Refuse(answer);
}
