#pragma once

#include "battle/entities/BattleTypes.h"
#include "realtime/server/GameRoomCompoment.h"
#include "room/HostServer.h"

#include <memory>

class HostedBattle;

// One real-time match: two players come, choose their heroes and get ready; the room gives out the teams,
// fights the battle for them and tells both the result. Whoever is left alone meets his own team.
class MatchRoom : public engine::Object {
public:
    static constexpr int Players = 2;

    struct Settings {
        int port = 0;  // any that is free
        int node = 10001;
        int seed = 1;
        // Plays a turn only when everybody has confirmed the last, however long that takes: for players whose
        // time is not real.
        bool waitsForPlayers = false;
        float secondsAlone = 30;      // until a lone player meets his own team
        float secondsToBeReady = 60;  // behind the other player
        float secondsToBegin = 300;   // in a full room, whoever comes and goes meanwhile; or for one alone
    };

    explicit MatchRoom(const Settings& settings);
    MatchRoom(const MatchRoom&) = delete;
    ~MatchRoom();

    HostServer& Server() { return mServer; }
    bool HasFreePlace() const;
    // The game's frames are those of the battle now.
    bool IsFighting() const { return mBattle != nullptr; }
    // Real time, some ten times a second or more.
    void Update(float seconds);
    // The match has begun, and everybody has gone or had time to go; or it doesn't begin, and others want the
    // room.
    bool IsOver() const;

private:
    using User = ZNetworkLayer::ZUser;
    enum class Phase { Waiting, GivenOut, Battle };

    void UpdateWaiting(float seconds);
    void DropWhoIsNotReady();
    void GiveOut();
    void BeginLoading();

    void UpdateBattle(float seconds);
    bool MayPlayTurn();
    void PlayTurn();
    void SendNews(ZNetworkLayer::ZMessageBuffer message);
    void DropLaggards();
    void TellResult();
    void Take(const std::string& connectionID, ZNetworkLayer::ZReceivedMessage& message);
    void OnLeave(const User& user);

    const Settings mSettings;
    ZNetworkLayer::GameRoomCompoment mRoom;
    HostServer mServer;
    Phase mPhase = Phase::Waiting;
    std::function<void()> mStartLoading;  // the room's next step, once all are ready
    float mSinceFirstReady = 0, mFull = 0, mAlone = 0;

    std::unique_ptr<boost::json::object> mMatch;
    std::map<std::string, VORN::ETeam, std::less<>> mTeams;  // by the ID of the connection
    std::optional<VORN::ETeam> mLeft;                        // the first who has gone
    std::unique_ptr<HostedBattle> mBattle;
    std::function<void()> mBegin;  // the room's step into the battle, once all have loaded
    bool mHasBegun = false, mHasResult = false;
    float mSinceResult = 0;
    float mDue = 0;  // seconds that the battle is behind real time
};
