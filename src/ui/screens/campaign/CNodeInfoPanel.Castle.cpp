/*
 * Shows who holds the castle of the normal node, in the place of the elite board. A tap first
 * draws the owner that ZCastleManager already has, then asks the server and draws again with the
 * answer. Both drawings go through RefreshCastlePanel and work from mCastleOwner, where null
 * stands for nobody.
 */
#include "ui/screens/campaign/CNodeInfoPanel.h"

#include "core/Milliseconds.h"
#include "features/ZCastleManager.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/guild/ZGuild.h"
#include "model/modes/ModeTimes.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/castle/CastleTeamPanels.h"
#include "ui/screens/castle/Lords.h"

#include <boost/json.hpp>

using engine::ToText;

namespace {

// Nobody is lord "for 0 second": the first one counts from its beginning.
std::string TimeSince(int64_t time) {
    // A reign of 300 milliseconds is raised to a full second before it becomes text.
    return ZTimeManager::GetStringTime(std::max(MillisecondsSince(time), Milliseconds::Second));
}

}  // namespace

// The second elite of a normal node, or 0.
int CNodeInfoPanel::CastleNodeID() const {
    if (!mNormalCampaignNodeInfo || mNormalCampaignNodeInfo->EliteNodeIDList.size() < 2) return 0;
    return mNormalCampaignNodeInfo->EliteNodeIDList[1];
}

// The active state of CastleLordGroup is also how InitTabStatus knows which tab to mark, so call
// this before it.
void CNodeInfoPanel::ShowCastle(bool isShown) {
    Need("CastleLordGroup").Show(isShown);
    Need("EliteGroup").Show(!isShown);
}

void CNodeInfoPanel::OnClickCastle() {
    if (CastleNodeID() == 0) return;
    // May be null or out of date until the server has answered, but the board need not wait for
    // it.
    mCastleOwner = ZCastleManager::Instance()->GetCastleOwner(CastleNodeID());
    RefreshCastlePanel();
    ShowCastle(true);
    InitTabStatus();
    OnCastleGetCastleOwner(CastleNodeID());
}

void CNodeInfoPanel::OnCastleGetCastleOwner(int nodeID) {
    const auto answered = [this, nodeID](const Answer& answer) {
        ZCastleManager* castles = ZCastleManager::Instance();
        // The manager has to take the answer in before it is asked for the owner below.
        castles->TakeAnswer(nodeID, answer);
        // An answer without this part, a failure included, leaves no owner, even if one was drawn
        // before.
        mCastleOwner =
            answer.ProfilePart("CastleTargetDefendInfo") ? castles->GetCastleOwner(nodeID) : nullptr;
        RefreshCastlePanel();
    };
    // Success and failure share one handler, so the board is drawn again either way.
    Send(EOnlineAction::CastleGetOwner, {{"nodeID", nodeID}}, answered, answered);
}

void CNodeInfoPanel::RefreshCastlePanel() {
    const engine::Bound<> board = Need("CastleLordGroup");
    const auto castle = CDataManager::Instance()->GetCastleNodeInfo(CastleNodeID());
    const std::shared_ptr<ZUserProfile> lord = mCastleOwner ? mCastleOwner->Profile : nullptr;
    // Decided by the player's own castles, not by comparing him with the lord.
    const bool isMine = Me().Castle().GetNode(CastleNodeID()) != nullptr;
    SetText(*board, "Value/Text", ToText(castle ? castle->Value : 0));
    // Of these three, just one is shown: Attack for another's castle, Defense for the player's
    // own, Nobody without a lord.
    engine::Need(board, "Attack").Show(lord && !isMine);
    engine::Need(board, "Defense").Show(lord && isMine);
    engine::Need(board, "Nobody").Show(!lord);
    for (const char* part : {"Avatar", "Name", "Guild", "Point", "Time", "CharacterParty"})
        engine::Need(board, part).Show(lord != nullptr);
    if (!lord) return;

    CUxButtonUser::ShowIn(engine::Need(board, "Avatar"), std::shared_ptr<const ZUserProfile>(lord));
    SetText(*board, "Name", engine::Plain(lord->Name()));
    SetText(*board, "Guild/Text", engine::Plain(lord->Guild().Name()));
    SetText(*board, "Point/Text", ToText(lord->Castle().Fame));
    const auto held = mCastleOwner->NodeData();
    SetText(*board, "Time/Text", held ? TimeSince(held->BeginTime) : "");
    // Teams count from 1, as do the names in the scene, such as Party1 and Title1.
    for (int team = 1; team <= ZCastle::Node::TeamCount; ++team) {
        const std::string number = ToText(team);
        ShowDefenders(*mCastleOwner, team,
                      engine::Need(board, "CharacterParty/Party" + number + "/Character"),
                      engine::Need(board, "CharacterParty/Title" + number + "/Text"));
    }
}

void CNodeInfoPanel::OnClickCastleAttack() {
    // Without an owner the tap does nothing.
    if (mCastleOwner) CCastleAttackTeamSelection2DPanel::Open(mCastleOwner);
}
