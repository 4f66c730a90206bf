#pragma once

#include "engine/Event.h"
#include "engine/Json.h"
#include "engine/Singleton.h"

namespace ZClientV2 {
class ZResponse;
}
class ZCastleNodeHistory;
class ZCastleOwner;

// Who holds each castle, and who held it before, so that screens ask the server only for what is stale.
// Times are server milliseconds.
class ZCastleManager : public engine::Singleton<ZCastleManager> {
public:
    using Owners = std::vector<std::shared_ptr<ZCastleOwner>>;

    // In place of a chapter: the castles that the player holds.
    static constexpr int OwnCastles = 0;

    const Owners& ListCastleOwner() const { return mListCastleOwner; }
    std::shared_ptr<ZCastleOwner> GetCastleOwner(int nodeID) const;
    // A castle of which nothing is known counts as loaded from now on, and as nobody's.
    Owners GetCastleOwners(int chapter);
    std::vector<int> GetCastleIDsNeedUpdateLayout(int chapter) const;
    // Of whoever has asked for a castle's lord, or for the siege that is under way.
    void TakeAnswer(int nodeID, const ZClientV2::ZResponse& answer);
    // The holder's profile document, or none.
    void SetCastleOwnerData(int nodeID, const engine::Json* data);

    std::shared_ptr<ZCastleNodeHistory> GetCastleNodeHistory(int nodeID) const;
    void SetCastleNodeHistoryData(int nodeID, const engine::Json& list);

    // These change only the records that are there.
    void SetCastleOwnerEndTime(int nodeID, int64_t endTime);
    void SetCastleOwnerUpdateTime(int nodeID, int64_t updateTime);
    void SetCastleNodeHistoryUpdateTime(int nodeID, int64_t updateTime);

    // The castle of this node may have another lord, whom nobody has asked for yet.
    engine::Event<int> OnLordChange;

private:
    Owners mListCastleOwner;
    std::vector<std::shared_ptr<ZCastleNodeHistory>> mListCastleNodeHistory;
};
