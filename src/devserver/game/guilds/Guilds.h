#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class Player;
class World;

// "g3"; the number of any other text is 0.
std::string GuildId(int64_t guild);
int64_t GuildNumber(std::string_view id);
// Not when it has ended, or its document was lost.
bool IsGuild(World& world, const std::string& id);

// The roles of members, as clients name them.
namespace Role {
constexpr std::string_view Leader = "admin", Elder = "senior", Member = "junior";
}

// The record of a member's day, as clients read it.
namespace DayOf {
constexpr std::string_view Time = "_at", Points = "gp";
// 1 until it is done, and 0 for the rest of the day.
constexpr std::string_view MayAttend = "atic", MayWish = "wtic", MayReply = "rtic";
// The rewards when many attend: 0 for who has attended in another guild, and a list with 1 for each that he
// has taken.
constexpr std::string_view MayTakeRewards = "artic", RewardsTaken = "atrc";
// Whom he wished well, who wished him well, and the levels of these wishes.
constexpr std::string_view WishedTo = "w", WishedToLevel = "w_lv", WishedBy = "w_by",
                           WishedByLevel = "w_by_lv";
constexpr std::string_view HasReplied = "reply";
}  // namespace DayOf

// One guild while a request works on it: a document that all its members share, in the form that clients
// read. What only the server notes stands below "_server".
//
// Members and applicants are named as their guild names them (see MemberId).
class Guild {
public:
    // Refuses when there is none with this ID.
    Guild(World& world, const std::string& id);
    // A new one, with nobody in it; or one that was lost begins anew under its number.
    static Guild Found(World& world, engine::JsonObject settings, int number = 0);
    // Gives a half damaged one what it cannot do without. Members of whom there is no account are gone.
    void Complete();

    // What its leader has set, and what it has earned.
    Data operator[](std::string_view key) const { return Data(*mDocument)["m_Data"][key]; }
    engine::JsonObject& Settings() { return ObjectAt(*mDocument, "m_Data"); }
    engine::JsonObject& Notes() { return ObjectAt(*mDocument, "_server"); }

    std::vector<Data> Members() const { return Data(*mDocument)["m_MemberList"].Items(); }
    std::vector<Data> Applicants() const { return Data(*mDocument)["m_PendingList"].Items(); }
    bool Has(std::string_view member) const;
    bool IsFull() const;
    // Empty for somebody who is no member.
    std::string RoleOf(std::string_view member) const;
    std::string LeaderId() const { return Data(*mDocument)["m_Leader"].Text(); }
    int Count(std::string_view role) const;

    // Takes in whoever has no guild.
    void Admit(Player& newcomer, std::string_view role = Role::Member);
    // The guild ends with its last member.
    void Remove(Player& member);
    void SetRole(std::string_view member, std::string_view role);
    void Apply(Player& applicant);
    void Forget(std::string_view applicant);

    // What the member has done today.
    engine::JsonObject& Today(std::string_view member);
    // The day's records of everybody begin anew.
    void BeginDay();
    // What clients are told of a member: the level, and when he was last here.
    void Refresh(const Player& member);
    void NoteVisit(std::string_view member, int64_t time);

    // What a member earns for the guild, as far as the day's limit allows.
    void Earn(std::string_view member, int points);
    void AddPoints(int points);
    void Attend(std::string_view member);
    int Attendances() const;
    // Items for what the guild works on now, a row of "GuildTaskInfo".
    Data Mission() const;
    int MissionProgress() const;
    void Donate(std::string_view member, int items);
    // Whoever comes today gets it by mail.
    void AddPrize(std::string_view title, Data reward);
    void PayPrizes(Player& member);

    // An entry of the feed on the hall's board, which also goes to all members who are here.
    void Tell(std::string_view kind, engine::JsonObject details);
    // An entry of the history, which tells of members and settings.
    void Write(std::string_view kind, engine::JsonObject details);
    // As clients read them, the newest first.
    engine::JsonArray Feed(int64_t from, int64_t to) const;
    engine::JsonArray History(int page) const;

    // What clients are told: members see all of it, others no more than its sign.
    engine::JsonObject View() const;
    engine::JsonObject Sign() const;

    World& world;
    const std::string id;
    // The moment at which things happen to it: the present, unless a day is made up for.
    int64_t now;

private:
    engine::JsonObject& MemberRecord(std::string_view member);

    engine::JsonObject* mDocument;
};

// Empty for a player without one.
std::string OwnGuild(const Player& player);
// These refuse, with what clients tell apart: whoever has none, and whoever has another role in it.
Guild GuildOf(const Player& player);
Guild GuildLedBy(const Player& player, std::initializer_list<std::string_view> roles = {Role::Leader});
// A rival whose level opens no guilds yet is "gb_r3": clients take such members for bots.
std::string MemberId(const Player& player);
bool IsRival(std::string_view member);
// What the player has done today, in whichever guild: "attend", "wish", "reply".
engine::JsonObject& GuildDeeds(Player& player);
// Where the player waits to be admitted.
std::vector<Guild> GuildsAskedBy(const Player& player);
// What a card tells of the player's guild; empty without one.
engine::JsonObject GuildOnCard(World& world, int64_t player);
// When the player last did something in the own guild; 0 without one.
int64_t LastVisitToGuild(World& world, int64_t player);
// All guilds of the valley.
std::vector<Guild> AllGuilds(World& world);

// Founds those guilds of the rivals that are not there, and puts their members into them.
void SettleGuilds(World& world);

// What the player earns for the own guild; nothing without one.
void AddGuildPoints(Player& player, int points);
// A hero or pet has joined the player.
void TellGuildOfFriend(const Player& player, std::string_view character);

// A rival does all that rivals do in a day.
void SpendDay(Guild& guild, const std::string& rival);
// What goes on in guilds by itself: days begin, rivals come, apply and admit.
void PassGuildDays(Player& asker);

}  // namespace devserver
