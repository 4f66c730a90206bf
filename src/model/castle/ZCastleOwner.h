#pragma once

#include "model/castle/ZCastle.h"

// Who holds a castle, as the server last told it. Times are server milliseconds.
class ZCastleOwner {
public:
    // The data is the holder's profile document; without any, nobody holds it.
    ZCastleOwner(int nodeID, const engine::Json* data) : _ID(nodeID) { LoadJSON(data); }
    void LoadJSON(const engine::Json* data);

    bool IsUpdated() const { return UpdateTime >= 0; }
    // Whether it is due to be asked for again.
    bool IsReachTargetTime() const;
    // Whether the holder's characters came along.
    bool IsFullData() const;
    std::shared_ptr<ZCastleNodeInfo> NodeInfo() const;
    // The castle in its holder's own record, or none.
    std::shared_ptr<ZCastle::Node> NodeData() const;

    int _ID = 0;
    std::shared_ptr<ZUserProfile> Profile;
    int64_t EndTime = 0;      // of the siege that is under way
    int64_t UpdateTime = -1;  // 0 makes it due at once
};

// Who has held a castle, and from when.
class ZCastleNodeHistory {
public:
    struct Entry {
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        int NodeID = 0;
        std::string UserID;
        int64_t BeginTime = 0;  // a date
    };

    ZCastleNodeHistory(int nodeID, const engine::Json& list) : _ID(nodeID) { LoadJSON(list); }
    void LoadJSON(const engine::Json& list);

    bool IsNeedUpdate() const;
    // Each holder once.
    std::vector<std::string> GetUserIDs() const;

    int _ID = 0;
    int64_t UpdateTime = 0;
    std::vector<std::shared_ptr<Entry>> ListEntry;
};
