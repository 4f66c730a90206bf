/*
 * Lists who has held one castle and for how long ago each began. SetNode uses the stored history
 * while it is fresh and asks the server otherwise. Both ways lead to _OnQuerryMembers, which
 * requests the holders' cards, and then to ShowLords, which joins the history with the cards and
 * fills the list.
 */
#include "ui/screens/castle/CCastleNodeHistoryPopup.h"

#include "core/ZSystem.h"
#include "features/ZCastleManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/castle/ZCastleOwner.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/castle/Lords.h"

#include <boost/json.hpp>

void CCastleNodeHistoryPopup::SetNode(int castleNodeID) {
    mCastleNodeID = castleNodeID;
    // The stored history is taken before the request, so that a refusal can still show it, even if
    // it is out of date.
    mData = ZCastleManager::Instance()->GetCastleNodeHistory(castleNodeID);
    if (mData && !mData->IsNeedUpdate()) return _OnQuerryMembers();
    Send(EOnlineAction::CastleGetNodeHistory, {{"nodeID", castleNodeID}},
         &CCastleNodeHistoryPopup::_OnCastleNodeHistoryComplete, &CCastleNodeHistoryPopup::_OnQuerryMembers);
}

void CCastleNodeHistoryPopup::_OnCastleNodeHistoryComplete(const Answer& answer) {
    ZCastleManager* castles = ZCastleManager::Instance();
    const engine::Json* histories = answer.ProfilePart("CastleHistory");
    // The answer is keyed by the castle's ID as text: castle 12 is under "12". If it is not there,
    // the stored history stays.
    const engine::Json* lords = histories ? engine::Find(*histories, engine::ToText(mCastleNodeID)) : nullptr;
    if (lords) castles->SetCastleNodeHistoryData(mCastleNodeID, *lords);
    // This is read again after storing, because there may have been no history when SetNode
    // looked.
    mData = castles->GetCastleNodeHistory(mCastleNodeID);
    _OnQuerryMembers();
}

void CCastleNodeHistoryPopup::_OnQuerryMembers() {
    // There is none if nothing was stored and the request brought nothing. ShowLords reads mData
    // without a check, so it must not be reached then.
    if (!mData) return;
    ZServerManager::Find<ZVCardManager>()->QueryUserVCards(
        mData->GetUserIDs(),
        Await<const ZVCardManager::Found<ZUserVCard>&>(&CCastleNodeHistoryPopup::ShowLords));
}

// Of whom nothing is known is left out.
void CCastleNodeHistoryPopup::ShowLords() {
    struct Lord {
        std::shared_ptr<const ZUserVCard> card;
        int64_t since;
    };
    std::vector<Lord> lords;
    for (const auto& entry : mData->ListEntry) {
        // The cards come from the manager and not from the query's result. Entries keep the order
        // of the history.
        if (auto card = ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(entry->UserID))
            lords.push_back({std::move(card), entry->BeginTime});
    }
    // This has to be asked before `lords` is moved into the list.
    Need("//Nothing").Show(lords.empty());
    Need<CUxScrollView>("//Histories")
        ->Fill<engine::SceneObject>(this, std::move(lords), [](engine::SceneObject& row, const Lord& lord) {
            ShowPortrait(engine::Need(&row, "Avatar"), lord.card, lord.card->_ID);
            SetText(row, "Name", engine::Plain(lord.card->Name));
            // The stored start is a local time, and the text of the elapsed time is made from Unix
            // time.
            const int64_t since = ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(lord.since);
            SetText(row, "Time", ZTimeManager::GetStringTimeAgo(since, /*suffix=*/""));
        });
}
