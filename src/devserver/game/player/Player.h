#pragma once

#include "devserver/Refusal.h"
#include "devserver/game/world/World.h"

#include <boost/json.hpp>

#include <memory>

namespace devserver {

// How clients call an account: "u7", and "r7" for a rival, whom guilds may call "gb_r7". The number of any
// other text is 0.
std::string AccountId(int64_t player);
int64_t PlayerNumber(std::string_view accountID);
// Names begin with their server; players see what follows the colon.
inline std::string FullName(const std::string& name) { return "s1:" + name; }
// What an account gives its friends to enter, and whose such a code is; 0 for any other text.
std::string FriendsCode(int64_t player);
int64_t OwnerOfCode(std::string_view code);

// What a row of "RewardInfo" or a gift comes to, once the dice have fallen.
struct Reward {
    static Reward Roll(World& world, int rewardID);
    // From the form in which clients show it: {"Gold": 500, "ListItem": "itm_11@2|pot_001_01"}.
    static Reward Read(Data bundle);
    engine::JsonObject Write() const;
    // As letters carry it, with a line for each kind of item: "itm_11@2|pot_001_01@1".
    engine::JsonObject WriteCounted() const;
    void Add(const Reward& more);

    std::map<std::string, int> amounts;  // by currency, as profiles name them
    std::vector<std::string> items;      // one entry a unit
    int accountExp = 0;
    int heroExp = 0;  // for each of the team
};

// Of the happenings: what the player is told beside the answer to a question, such as "_AccLevelUp".
inline bool IsNews(std::string_view key) { return key.starts_with('_'); }

// One account while a request works on it: the profile in the form that the client reads, and the verbs that
// all actions share. A verb that cannot be done throws Refusal. Names of currencies are those of the profile.
// World::Meet answers it, and it is stored with the request.
class Player {
public:
    // Called at the end of each request, for all but rivals.
    void Save();
    // For an answer from which the client reads no news: they go out with the next one.
    void PutOffNews();
    // Adds to the happenings what was put off.
    void TakeUpNews();

    bool IsRival() const { return id < 0; }
    // False for an account whose profile is damaged. It stays as it is in the file, and what others do to
    // this player is forgotten.
    bool IsReadable() const { return mIsReadable; }
    Data operator[](std::string_view key) const { return profile.if_contains(key); }
    // What the server notes for itself; it never reaches a client.
    engine::JsonObject& Notes() { return ObjectAt(profile, "_server"); }

    int Vip() const { return (*this)["VIP"]["_VIP"].Number(); }
    // The row of "VIPInfo" that tells what this VIP level allows.
    Data VipRow() const;

    // Currencies, also "Energy", "SkillPoint" and the potions of the assault.
    int Balance(std::string_view currency) const;
    void Receive(std::string_view currency, int amount);
    void Pay(std::string_view currency, int64_t price, int error = 400);
    // Pays for a battle, such as with a "RobberyTicket". Some tickets then rest for a while, and the next
    // battle waits so long.
    void UseTicket(std::string_view ticket, int error = 400);

    int Quantity(std::string_view item) const { return (*this)["ListItem"][item].Number(); }
    // Also adds gems and tablets, each of which is a thing of its own.
    void AddItem(std::string_view item, int count = 1);
    void AddGem(std::string_view type, int level);
    void TakeItem(std::string_view item, int count = 1, int error = 400);

    // Heroes and pets. What these answer is valid until the next one joins or leaves.
    bool Owns(std::string_view id) const;
    engine::JsonObject& Character(std::string_view id);
    engine::JsonObject& AddCharacter(std::string_view id);
    void RemoveCharacter(std::string_view id);
    // Raises a hero or pet, up to the level that the account allows.
    void AddExp(std::string_view id, int exp);
    // Refuses anything but up to three heroes and two pets of the player's own.
    void CheckTeam(std::span<const std::string> team, int error = 400) const;

    // Answers what the client shows of it, with the levels that were gained.
    engine::JsonObject Grant(const Reward& reward, std::span<const std::string> team = {});

    // The player has done something: the tasks that wait for it move on.
    void Count(std::string_view action, std::initializer_list<std::string_view> targets = {}, int times = 1);
    // Opens the tasks that are due, and moves on those that wait for a level or a number of heroes.
    void UpdateTasks();
    // The tallies of "_Stat", for today and for good: "rename", "shop_exchangeGold".
    void Tally(std::string_view key, int times = 1);
    int TallyToday(std::string_view key) const { return (*this)["_Stat"]["_daily"][key].Number(); }

    World& world;
    const int64_t id;
    engine::JsonObject profile;
    // What goes out with this answer alone: "RewardInfo", "_QuestDone".
    engine::JsonObject happenings;
    // When the log-in is over with which he asks for something. Whoever is only met has none.
    int64_t logInEnds = std::numeric_limits<int64_t>::max();

private:
    friend class Turn;
    friend class World;

    Player(World& world, int64_t id) : world(world), id(id) {}

    static std::unique_ptr<Player> New(World& world, int64_t id);
    static std::unique_ptr<Player> Load(World& world, int64_t id);
    void Read();
    void Restore(engine::JsonObject earlierProfile, engine::JsonObject earlierHappenings);
    void AddPiece(std::string_view list, std::string_view type, int level, engine::JsonArray abilities);
    void AddAccountExp(int exp);
    void CatchUp();
    void FollowClock();
    void Regenerate(std::string_view currency, int most);
    void RefillTickets();
    void BeginDay();
    Data LevelRow() const;

    bool mIsReadable = true;
    std::string mStored;  // the profile as the file has it; empty when that is not known
};

}  // namespace devserver
