/*
 * Leads one match through its phases: it waits for ready players, gives out the teams, loads and
 * plays the battle, and tells the result. Update drives it all, serving the network first and then
 * letting the current phase act. The room component hands over its next steps as the callbacks
 * mStartLoading and mBegin, which are kept until this class wants to go on. News of the battle
 * goes out after each turn, and the players' confirmations show how far behind they are.
 */
#include "room/MatchRoom.h"

#include "core/ZSystem.h"
#include "room/EvenField.h"
#include "room/HostedBattle.h"

#include <boost/json.hpp>

using namespace ZNetworkLayer;
using VORN::ETeam;
namespace Keys = VORN::ENetworkUserDataKey;

namespace {

constexpr int MostMillisecondsOfLoading = 30'000;
// A player who is so many turns behind is dropped.
constexpr uint32_t MostTurnsBehind = 100;
// The players' devices ask for these two.
constexpr int TurnsAhead = 10, TurnsToConfirm = 5;
// Who has the result has no business here any more.
constexpr float SecondsToLeave = 30;
// Behind a hitch the battle catches up by no more at once.
constexpr float MostSecondsBehind = 5 * HostedBattle::TurnSeconds;

bool IsReady(const ZUser& user) { return user->IsWaitingRoomReady(); }

}  // namespace

MatchRoom::MatchRoom(const Settings& settings)
    : mSettings(settings), mRoom(MostMillisecondsOfLoading), mServer(settings.port, mRoom) {
    mRoom.PlayerKeys = {"_h", "_p", "_zid"};
    mRoom.DelegationGoToLoadingCheck = [this](std::function<void()> goOn) {
        mStartLoading = std::move(goOn);
    };
    mRoom.DelegationGoToAPCheck = [this](std::function<void()> goOn) { mBegin = std::move(goOn); };
    mRoom.OnUserDisconnect.Add(this, &MatchRoom::OnLeave);
    mServer.OnOrders.Add(this, &MatchRoom::Take);
    mServer.Start();
}

MatchRoom::~MatchRoom() { mServer.Stop(); }

bool MatchRoom::HasFreePlace() const {
    return mPhase == Phase::Waiting && mServer.GetConnectionCount() < Players;
}

bool MatchRoom::IsOver() const {
    if (mPhase == Phase::Waiting) return mFull >= mSettings.secondsToBegin;
    return mServer.GetConnectionCount() == 0 || mSinceResult >= SecondsToLeave;
}

void MatchRoom::Update(float seconds) {
    mServer.Update(seconds);
    switch (mPhase) {
        case Phase::Waiting: return UpdateWaiting(seconds);
        case Phase::GivenOut: return BeginLoading();
        case Phase::Battle: return UpdateBattle(seconds);
    }
}

void MatchRoom::UpdateWaiting(float seconds) {
    const std::vector<User>& users = mRoom.Users();
    // Unlike the two timers below, this one isn't reset: 200 seconds in a full room, a gap and 100
    // more reach the default limit of 300.
    if (mServer.GetConnectionCount() >= Players) mFull += seconds;
    const bool isAnyoneReady = std::ranges::any_of(users, IsReady);
    mSinceFirstReady = isAnyoneReady ? mSinceFirstReady + seconds : 0;
    mAlone = users.size() == 1 && !isAnyoneReady ? mAlone + seconds : 0;
    if (mAlone >= mSettings.secondsToBegin) DropWhoIsNotReady();
    if (!isAnyoneReady) return;

    // By default a lone ready player completes the room after 30 seconds, while two complete it at
    // once. All must still be ready, so an unready second player holds things up until he is
    // dropped at 60.
    const bool isComplete = std::ssize(users) == Players || mSinceFirstReady >= mSettings.secondsAlone;
    // Somebody may have come since the room wanted to go on.
    if (mStartLoading && isComplete && std::ranges::all_of(users, IsReady)) return GiveOut();
    if (mSinceFirstReady >= mSettings.secondsToBeReady) DropWhoIsNotReady();
}

void MatchRoom::DropWhoIsNotReady() {
    for (const User& user : mRoom.Users()) {
        if (!IsReady(user)) user->Connection()->Disconnect("NotReady");
    }
}

void MatchRoom::GiveOut() {
    const std::vector<User>& users = mRoom.Users();
    mMatch = std::make_unique<engine::JsonObject>(
        engine::JsonObject{{Keys::CLIENT_TURN_AHEAD, TurnsAhead},
                           {Keys::CLIENT_TURN_AHEAD_CONFIRM, TurnsToConfirm},
                           {Keys::SEED, mSettings.seed},
                           {Keys::MATCH_ID, std::to_string(ZCore::ZSystem::GetUnixLocalTime())}});
    // With one user the index for TeamB is min(1, 0) = 0, so both teams come from his choice.
    // There is at least one user here, since somebody was ready.
    for (const ETeam team : {ETeam::TeamA, ETeam::TeamB}) {
        // A lone player meets his own team.
        const size_t player = std::min(static_cast<size_t>(team), users.size() - 1);
        (*mMatch)[std::to_string(static_cast<int>(team))] =
            EvenField::TeamOf(users[player]->GetUserText(Keys::CLIENT_HERO_CHOICE));
    }
    for (size_t place = 0; place < users.size(); ++place) {
        // The first user gets TeamA, the second TeamB. A lone player makes only one entry, by
        // which UpdateBattle sees that nobody plays TeamB.
        mTeams[users[place]->ID()] = ETeam(place);
        users[place]->SetUserData(Keys::TEAM, engine::Json(std::to_string(place)));
        users[place]->SetUserData(Keys::MATCHDATA, engine::Json(engine::WriteJson(*mMatch)));
    }
    mRoom.SendUserInfo(true);
    mPhase = Phase::GivenOut;
}

// By now everybody has heard of his team.
void MatchRoom::BeginLoading() {
    mStartLoading();
    // One more pass for the network before the scene is loaded, because this thread doesn't serve
    // it meanwhile.
    mServer.Update(0);
    mBattle = std::make_unique<HostedBattle>(*mMatch, mSettings.node);
    mPhase = Phase::Battle;
}

void MatchRoom::UpdateBattle(float seconds) {
    if (mHasResult) {
        mSinceResult += seconds;
        return;
    }
    if (!mBattle->IsLoaded()) {
        mBattle->Load();
        if (mBattle->IsLoaded()) SendNews(CreateMessage(ZFPSMessageHeader::SpawnObject));
        return;
    }
    // A departure during the loading takes effect here, once the battle is loaded.
    if (mLeft) mBattle->GiveUp(*mLeft);
    if (mBattle->Winner()) {
        // What was recorded since the last turn, such as the ending after a surrender, goes out
        // before the result.
        SendNews(CreateMessage(ZFPSMessageHeader::SpawnObject));
        return TellResult();
    }
    if (!mBegin) return;
    if (!mHasBegun) {
        mHasBegun = true;
        mBegin();
        mBattle->Begin();
        if (mTeams.size() < Players) mBattle->LeaveToItself(ETeam::TeamB);
    }
    // After a hitch of 2 seconds only 0.5 is due, about five turns of 0.1; the rest is let go.
    mDue = std::min(mDue + seconds, MostSecondsBehind);
    while (MayPlayTurn()) PlayTurn();
}

bool MatchRoom::MayPlayTurn() {
    if (mBattle->Winner()) return false;
    if (!mSettings.waitsForPlayers) return mDue >= HostedBattle::TurnSeconds;
    // The time due doesn't count here: after turn 7 the next one waits until every user has
    // confirmed 7.
    return std::ranges::all_of(mRoom.Users(), [this](const User& user) {
        return mServer.ClientConfirmTurn[user->ID()] >= mBattle->Turn();
    });
}

void MatchRoom::PlayTurn() {
    mDue -= HostedBattle::TurnSeconds;
    mBattle->PlayTurn();
    ZMessageBuffer message = CreateMessage(ZFPSMessageHeader::ObjectInfo);
    message.Write(mBattle->Turn());
    SendNews(std::move(message));
    DropLaggards();
}

void MatchRoom::SendNews(ZMessageBuffer message) {
    // TakeNews moves its mark, so a command is sent once. The count goes ahead of the commands, so
    // that the reader knows where they end.
    const auto news = mBattle->TakeNews();
    message.Write(static_cast<uint16_t>(news.size()));
    for (const CReplayManager::RCommand& command : news) command.WriteToMessage(message);
    mServer.SendMessageToAll(message, MessageChannel::Logic);
}

void MatchRoom::DropLaggards() {
    for (const User& user : mRoom.Users()) {
        // With 20 confirmed, turn 121 is the first that drops the player. The sum stands on the
        // confirmed side because Turn() - 100 would wrap around during the first turns.
        if (mServer.ClientConfirmTurn[user->ID()] + MostTurnsBehind < mBattle->Turn())
            user->Connection()->Disconnect("TooFarBehind");
    }
}

void MatchRoom::TellResult() {
    mHasResult = true;
    const std::string result =
        engine::WriteJson({{"win", static_cast<int>(*mBattle->Winner())}, {"canRetry", false}});
    for (const User& user : mRoom.Users()) user->SetUserData(Keys::MATCHRESULT, engine::Json(result));
    mRoom.SendUserInfo(true);
}

void MatchRoom::Take(const std::string& connectionID, ZReceivedMessage& message) {
    const auto team = mTeams.find(connectionID);
    // Orders before the beginning, or from a connection without a team, are passed over without a
    // penalty.
    if (!mHasBegun || team == mTeams.end()) return;
    if (!mBattle->TakeOrders(team->second, message)) mServer.HandleUnreadableMessage(message);
}

void MatchRoom::OnLeave(const User& user) {
    const auto team = mTeams.find(user->ID());
    // Departures before the teams are given out find no team and change nothing. After that the
    // first one counts, and a second can't replace it.
    if (team != mTeams.end() && !mLeft) mLeft = team->second;
}
