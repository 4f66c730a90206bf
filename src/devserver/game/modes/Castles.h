#pragma once

#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/player/Player.h"

// The castles of the valley. Each has one lord, a player or a rival, who holds it with three teams until
// somebody beats them. The history of the sieges is called "castle_notice".
namespace devserver {

constexpr size_t TeamsOfSiege = 3;

class Castle {
public:
    // The castle at a node. Refuses when there is none.
    Castle(World& world, std::string node);

    Data Row() const { return mRow; }
    // None while the castle stands empty.
    Player* Lord() const;
    bool IsHeldBy(const Player& player) const;
    // Those whom players have chosen, or the rival's, as they are dealt.
    std::vector<Team> Defenders() const;
    // The lord, with those who defend for him; empty without one.
    engine::JsonObject LordProfile() const;
    // Its last lords, the latest first.
    const engine::JsonArray& Lords() const { return ListAt(mState, "lords"); }

    // Somebody else stands at the gate until then; 0 when nobody does.
    int64_t BusyUntil(const Player& asker) const;
    // A player begins a siege, and rivals keep away for a while; he has ended it.
    void Besiege(const Player& player);
    void Relieve();
    // Makes somebody the lord, from that moment on.
    void Crown(Player& lord, const std::vector<Team>& defenders, int64_t time);

    // What has happened since somebody last asked: the lord's fame has grown, and rivals have besieged
    // rivals.
    void CatchUp();
    // A rival's siege of a player's castle that nobody has fought yet.
    bool IsSiegeOwed() const;
    // Counts that siege as over, and answers when it was.
    int64_t CountSiege();
    Player& Besieger(const Player& lord) const;

private:
    void Found();
    // Notes who holds it since then.
    void SetLord(int64_t lord, int64_t since);
    std::string LordID() const;
    bool IsHeldByRival() const;
    int64_t Due() const;
    Player& AnyRival() const;
    void PassSiege();
    void Tell(engine::JsonObject notice) const;

    World& mWorld;
    const std::string mNode;
    const Data mRow;
    engine::JsonObject& mState;
};

// Whoever is the first to win at an empty castle is its lord, though nobody defends it yet.
void ClaimCastle(Player& player, const std::string& node);
// For the world's affairs. Also mails what yesterday's fame has earned.
void AdvanceCastles(Player& asker);

std::optional<Bout> NextSiege(Player& target);
void SettleSiege(Player& target, const Bout& bout, const BoutResult& result);

// A player as he stands in a siege of that castle, with these teams and nobody else.
engine::JsonObject ProfileAt(const Player& player, const std::string& node, const std::vector<Team>& teams,
                             int64_t since = 0);
Team AllOf(const std::vector<Team>& teams);

}  // namespace devserver
