/*
 * Wages the wars between guilds, from mustering both sides to points and mail at the end. A war is
 * one JSON document in the attackers' notes, and GuildWar holds it by reference, so Hold, Count
 * and Raid change the notes themselves. Begin and Avenge choose a foe and lead to Start, which
 * also plans the rivals' attacks. PassGuildWars later plays the attacks that have fallen due and
 * ends the war once its time is up or all stars are lost. A siege uses the same Muster, Raid and
 * Settle, but on a document that lasts only for that call.
 */
#include "devserver/game/guilds/GuildWar.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Mail.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

constexpr int64_t Length = 2 * Hour, RaidingTime = 20 * Minute;
// A defender can lose his stars TimesBeaten times over, and a rival's attack succeeds once in
// OneInThree.
constexpr int FirstPoints = 100, TimesBeaten = 2, OneInThree = 3;
constexpr int MarksAt[] = {40, 60, 80};  // percent of the stars
// Indexed by the number of marks reached, so it needs one entry more than MarksAt. Without any
// mark the attackers lose points.
constexpr int PointsByMarks[] = {-10, 10, 20, 30};
constexpr int CoinsAStar = 20, CoinsAMark = 100;
constexpr size_t MostPastWars = 20;

Data Rules(World& world) { return world.OnlyRow("GuildInfo")["War"]; }

// The stars that an attacker wins from a defender.
int StarsOf(const Player& player) {
    // Each comparison adds 0 or 1: level 21 gives one star, 22 gives two and 27 gives three.
    constexpr int Two = 22, Three = 27;
    const int level = player["Level"].Number();
    return 1 + (level >= Two) + (level >= Three);
}

// Those whose level has reached the one that unlocks guild wars, in the order of the member list.
// Muster numbers both sides in this order.
std::vector<Player*> VeteransOf(const Guild& guild) {
    const int opens = guild.world.Find("UnlockProgression", "ID", "Unlock_GuildWar")["Lv"].Number();
    std::vector<Player*> veterans;
    for (const Data member : guild.Members()) {
        Player& player = guild.world.Meet(member["jid"].Text());
        if (player["Level"].Number() >= opens) veterans.push_back(&player);
    }
    return veterans;
}

bool HasRealVeteran(const Guild& guild) {
    return std::ranges::any_of(VeteransOf(guild), [](const Player* veteran) { return !veteran->IsRival(); });
}

// Guilds that lead wars.
std::vector<Guild> OthersAtWar(const Guild& guild) {
    // The rivals' guilds enter first, so that the board has foes on it even if no war was ever
    // fought.
    RivalsEnterWars(guild.world);
    std::vector<Guild> others;
    for (Guild& other : AllGuilds(guild.world)) {
        if (other.id != guild.id && WarRank(other) > 0) others.push_back(other);
    }
    return others;
}

// The shown id also tells whether there is a war: IsOn takes an empty one for peace, and End
// relies on that.
void ShowBattle(Guild& guild, const std::string& id, std::string_view state, int64_t end) {
    ObjectAt(guild.Settings(), "GW")["Battle"] = {{"bid", id}, {"state", state}, {"end", end}};
}

void ChangePoints(Guild& guild, int points) {
    const int64_t number = GuildNumber(guild.id);
    // Stays at 1 or more, because a score of 0 means that the guild leads no wars, and EnterWars
    // would give it its first points again. 5 points less 10 become 1.
    SetScore(guild.world, WarBoard, number, std::max(ScoreOf(guild.world, WarBoard, number) + points, 1));
}

void Remember(Guild& guild, const JsonObject& past) {
    JsonArray& wars = ListAt(guild.Notes(), "pastWars");
    wars.insert(wars.begin(), past);
    // The newest stands in front, so cutting the list drops the oldest.
    if (wars.size() > MostPastWars) wars.resize(MostPastWars);
}

}  // namespace

// May be called repeatedly: only a guild without a score gets its first points and half an hour of
// peace before the first siege. Otherwise just the shown rank is brought up to date.
void EnterWars(Guild& guild) {
    const int64_t number = GuildNumber(guild.id);
    if (ScoreOf(guild.world, WarBoard, number) == 0) {
        SetScore(guild.world, WarBoard, number, FirstPoints);
        constexpr int64_t Peace = 30 * Minute;
        guild.Notes()["nextSiege"] = guild.now + Peace;
    }
    JsonObject& shown = ObjectAt(guild.Settings(), "GW");
    if (Data(shown)["Rank"].Number(-1) != WarRank(guild)) shown["Rank"] = WarRank(guild);
}

void RivalsEnterWars(World& world) {
    for (Guild& guild : AllGuilds(world)) {
        if (IsRival(guild.LeaderId())) EnterWars(guild);
    }
}

// Counts the guilds with more points, so equal ones share a place: 120, 100, 100 and 90 points
// give ranks 1, 2, 2 and 4.
int WarRank(const Guild& guild) {
    const int score = ScoreOf(guild.world, WarBoard, GuildNumber(guild.id));
    if (score == 0) return -1;
    Query better(guild.world.database, "select count(*) from score where board = ? and score > ?",
                 {WarBoard, score});
    better.Next();
    return 1 + static_cast<int>(better.Integer(0));
}

int CountVeterans(const Guild& guild) { return static_cast<int>(VeteransOf(guild).size()); }

JsonArray PastWars(const Guild& guild) {
    JsonArray wars;
    for (const Data war : Data(const_cast<Guild&>(guild).Notes())["pastWars"].Items())
        wars.push_back(*war.Raw());
    return wars;
}

GuildWar::GuildWar(Guild& attackers) : mAttackers(attackers), mWar(ObjectAt(attackers.Notes(), "war")) {
    Require(IsOn(attackers), "Your guild is not at war.", 404);
}

bool GuildWar::IsOn(const Guild& attackers) { return !attackers["GW"]["Battle"]["bid"].Text().empty(); }

// Only builds the document; Start puts it into the notes, while Besiege keeps it to itself.
// Members who reach the level later are not in it and cannot take part.
JsonObject GuildWar::Muster(Guild& attackers, Guild& defenders, bool isRevenge) {
    const int attacks = Rules(attackers.world)["FreeAttack"].Number();
    JsonObject own, other;
    for (const Player* veteran : VeteransOf(attackers)) {
        const int index = static_cast<int>(own.size());
        own[MemberId(*veteran)] = {
            {"index", index}, {"AtkTicket", attacks}, {"buyCount", 0}, {"currentStar", 0}};
    }
    int total = 0;
    for (const Player* veteran : VeteransOf(defenders)) {
        const int index = static_cast<int>(other.size()), stars = StarsOf(*veteran);
        // For a defender currentStar is what he has left, for an attacker what he has won. At
        // level 27 a defender starts with stargroup 3 and 6 stars in all.
        other[MemberId(*veteran)] = {{"index", index},
                                     {"stargroup", stars},
                                     {"totalStar", stars * TimesBeaten},
                                     {"currentStar", stars * TimesBeaten},
                                     {"status", "idle"},
                                     {"timeout", 0},
                                     {"block", JsonArray()}};
        total += stars * TimesBeaten;
    }
    JsonArray marks;
    // Rounded up, so that a mark is not reached below its percentage: 7 stars give marks at 3, 5
    // and 6.
    for (const int percent : MarksAt) marks.emplace_back((total * percent + 99) / 100);
    return {{"id", engine::Format("{0}w{1}", attackers.id, attackers.now)},
            {"_end", attackers.now + Length},
            {"Attack", std::move(own)},
            {"Defend", std::move(other)},
            {"Log", JsonArray()},
            {"History",
             {{"nameA", attackers["Name"].Text()},
              {"nameB", defenders["Name"].Text()},
              {"idA", attackers.id},
              {"idB", defenders.id},
              {"revenge", isRevenge},
              {"TotalStar", total},
              {"LostStar", 0},
              {"Checkpoint", std::move(marks)}}}};
}

void GuildWar::Start(Guild& attackers, Guild& defenders, std::string_view by, bool isRevenge) {
    JsonObject& war = ObjectAt(attackers.Notes(), "war") = Muster(attackers, defenders, isRevenge);
    ShowBattle(attackers, Data(war)["id"].Text(), "playing", Data(war)["_end"].Time());
    // Each rival attacks once in the first minutes, and once in the last.
    JsonArray raids;
    for (const bool isLate : {false, true}) {
        // The late attacks fall into the last 20 minutes, from 1:40 after the start.
        const int64_t from = attackers.now + (isLate ? Length - RaidingTime : 0);
        std::vector<std::string> rivals;
        for (const auto& [member, record] : Data(war)["Attack"].Members()) {
            if (IsRival(member)) rivals.push_back(member);
        }
        for (int64_t place = 1; const std::string& rival : rivals) {
            // Spread evenly inside the window without touching its ends: three rivals attack after
            // 5, 10 and 15 minutes. The list thus stays sorted by time, which Pass needs, as it
            // looks only at the front.
            const int64_t time = from + place++ * RaidingTime / (std::ssize(rivals) + 1);
            raids.push_back({{"time", time}, {"by", rival}, {"late", isLate}});
        }
    }
    attackers.Notes()["raids"] = std::move(raids);
    attackers.Notes()["lastFoe"] = defenders.id;
    attackers.Tell(isRevenge ? "GW_REVENGE" : "GW_START", {{"mid", by}});
    attackers.Write("GW_START", {{"mid", by}});
}

void GuildWar::Begin(Guild& attackers, std::string_view by) {
    std::vector<Guild> others = OthersAtWar(attackers);
    Require(!others.empty(), "There is no guild to fight.");
    const int own = WarRank(attackers);
    const std::string last = Data(attackers.Notes())["lastFoe"].Text();
    const auto distance = [&](const Guild& other) {
        // Pairs compare their first part first, so the last foe comes behind all others and is
        // chosen only if there is nobody else. From rank 3, with the last foe at 2 and others at 4
        // and 6, the one at 4 is taken.
        return std::pair(other.id == last, std::abs(WarRank(other) - own));
    };
    Guild& foe = *std::ranges::min_element(others, {}, distance);
    Start(attackers, foe, by, false);
}

void GuildWar::Avenge(Guild& attackers, std::string_view by, std::string_view lost) {
    for (Json& past : ListAt(attackers.Notes(), "pastWars")) {
        const Data war(past);
        const std::string id =
            engine::Format("{0}_{1}_{2}", war["idA"].Text(), war["idB"].Text(), war["time"].Time());
        if (id != lost) continue;
        // This guild must have been the defender, the attackers must not have lost points, and the
        // war must be neither a revenge itself nor avenged already.
        Require(war["idB"].Text() == attackers.id && war["atkBattleScore"].Number() >= 0 &&
                    !engine::Get<bool>(past, "revenge") && !engine::Get<bool>(past, "revengeComplete"),
                "There is nothing to avenge.");
        Guild foe(attackers.world, war["idA"].Text());
        // Marked in the guild's own record of the war, so that one defeat allows one revenge.
        past.as_object()["revengeComplete"] = true;
        return Start(attackers, foe, by, true);
    }
    throw Refusal{400, "There was no such war."};
}

JsonObject& GuildWar::Attacker(std::string_view member) {
    JsonObject& attackers = ObjectAt(mWar, "Attack");
    Require(attackers.contains(member), "You take no part in this war.");
    return attackers[member].as_object();
}

// The document keeps defenders by member id, while fights name them by index, so this searches for
// the match.
std::string GuildWar::DefenderId(int index) {
    for (const auto& [member, record] : Data(mWar)["Defend"].Members()) {
        if (record["index"].Number() == index) return member;
    }
    throw Refusal{400, "There is no such defender."};
}

JsonObject& GuildWar::Defender(int index) { return ObjectAt(mWar, "Defend")[DefenderId(index)].as_object(); }

JsonObject GuildWar::View() const { return mWar; }

void GuildWar::Announce(std::string_view kind, std::string_view attacker, int defender, int stars) {
    // Sieges that the guild has only suffered are over before anybody could follow them.
    if (mAttackers["GW"]["Battle"]["bid"].Text() != Data(mWar)["id"].Text()) return;
    World& world = mAttackers.world;
    world.NotifyGuild(mAttackers.id, JsonObject{{"t", kind},
                                                {"mname", world.Meet(attacker)["Name"].Text()},
                                                {"tname", world.Meet(DefenderId(defender))["Name"].Text()},
                                                {"star", stars}});
}

// A hold that runs out keeps the status "playing". Raid therefore looks at the timeout too and
// takes such a defender for free once it has passed.
void GuildWar::Hold(std::string_view attacker, int defender, int64_t until) {
    JsonObject& target = Defender(defender);
    target["status"] = "playing";
    target["timeout"] = until;
    Announce("gwmatchbegin", attacker, defender);
}

// Books a finished fight and frees the defender, won or lost. It takes no ticket from the
// attacker; Raid does that itself before calling.
void GuildWar::Count(std::string_view attacker, int defender, bool isWon) {
    JsonObject &own = Attacker(attacker), &beaten = Defender(defender);
    beaten["status"] = "idle";
    ListAt(mWar, "Log")
        .push_back({{"time", mAttackers.now},
                    {"indexA", Data(own)["index"].Number()},
                    {"indexB", defender},
                    {"status", isWon ? "win" : "lose"}});
    // No more than the defender has left: of 6 stars in groups of 3, the first two wins bring 3
    // each and a further one nothing.
    const int stars =
        isWon ? std::min(Data(beaten)["stargroup"].Number(), Data(beaten)["currentStar"].Number()) : 0;
    Announce("gwmatchend", attacker, defender, stars);
    if (!isWon) return;
    // The same number leaves the defender and goes to the attacker and to LostStar, so LostStar
    // stays the sum of what all attackers have won. The block list keeps a winner from being sent
    // against the same defender again by Raid.
    Increase(beaten, "currentStar", -stars);
    ListAt(beaten, "block").push_back(Json(attacker));
    Increase(own, "currentStar", stars);
    Increase(ObjectAt(mWar, "History"), "LostStar", stars);
}

// Before the last minutes nobody is beaten a second time, so that players find somebody.
void GuildWar::Raid(std::string_view rival, bool isLate) {
    std::vector<int> targets;
    for (const auto& [member, record] : Data(mWar)["Defend"].Members()) {
        const int left = record["currentStar"].Number();
        const bool isFree = record["status"].Text() == "idle" || record["timeout"].Time() < mAttackers.now;
        const std::vector<Data> winners = record["block"].Items();
        const bool isNew = std::ranges::none_of(winners, [&](Data winner) { return winner.Text() == rival; });
        // An early raid needs a defender with all his stars; a late one takes anybody who has some
        // left and whom this rival has not beaten.
        if (isFree && isNew && left > 0 && (isLate || left == record["totalStar"].Number()))
            targets.push_back(record["index"].Number());
    }
    // Without a target the rival keeps his ticket.
    if (targets.empty()) return;
    World& world = mAttackers.world;
    const auto target = static_cast<size_t>(world.Roll(static_cast<int>(targets.size())));
    Increase(Attacker(rival), "AtkTicket", -1);
    Count(rival, targets[target], world.Roll(OneInThree) == 0);
}

bool GuildWar::IsWon() const {
    const Data summary = Data(mWar)["History"];
    return summary["LostStar"].Number() >= summary["TotalStar"].Number();
}

// Gives both guilds their points, and writes the war down for them.
void GuildWar::Settle() {
    JsonObject past = ObjectAt(mWar, "History");
    const int stars = Data(past)["LostStar"].Number();
    // Of 12 stars the marks are 5, 8 and 10, so 8 lost stars reach two of them and bring 20
    // points.
    const auto marks = std::ranges::count_if(Data(past)["Checkpoint"].Items(),
                                             [&](Data mark) { return mark.Number() <= stars; });
    const int points = PointsByMarks[static_cast<size_t>(marks)];
    ChangePoints(mAttackers, points);

    past.erase("Checkpoint");
    // Avenge finds a war by both guilds' ids and this time, so it has to be in the record before
    // Remember copies it to either side.
    past["time"] = mAttackers.now;
    past["atkBattleScore"] = points;
    JsonObject attack, defence;
    World& world = mAttackers.world;
    for (const auto& [member, record] : Data(mWar)["Attack"].Members()) {
        const int won = record["currentStar"].Number();
        attack[member] = engine::ToText(won);
        const std::string board = mAttackers.id + ":gwarstar";
        // Adds to what the member has won for this guild in earlier wars, on a board of the
        // guild's own.
        if (won > 0)
            SetScore(world, board, PlayerNumber(member), ScoreOf(world, board, PlayerNumber(member)) + won);
        const bool hasFought = record["AtkTicket"].Number() < Rules(world)["FreeAttack"].Number();
        // Coins go to players only, and only if they have used an attack.
        if (IsRival(member) || !hasFought) continue;
        Reward coins;
        // A player's own stars count, but the marks of the whole guild: 5 stars and two marks make
        // 5 * 20 + 2 * 100 = 300.
        coins.amounts["GuildCoin"] = won * CoinsAStar + static_cast<int>(marks) * CoinsAMark;
        Mail(world.Meet(member), {.title = "_mail_guildWar",
                                  .content = "_mail_guildWarContent",
                                  .sender = mAttackers["Name"].Text(),
                                  .tags = {"guild"},
                                  .arguments = {{"stars", stars}, {"marks", marks}},
                                  .gift = coins});
    }
    for (const auto& [member, record] : Data(mWar)["Defend"].Members())
        defence[member] = engine::ToText(record["totalStar"].Number() - record["currentStar"].Number());
    past["AttackInfo"] = std::move(attack);
    past["DefendInfo"] = std::move(defence);
    Remember(mAttackers, past);

    // The other guild may have ended meanwhile.
    std::vector<Guild> guilds = AllGuilds(world);
    const auto defenders = std::ranges::find(guilds, Data(past)["idB"].Text(), &Guild::id);
    if (defenders == guilds.end()) return;
    Remember(*defenders, past);
    // Defenders lose points only to a successful revenge, and then as many as the attackers gain.
    // An ordinary war costs them none.
    if (points > 0 && engine::Get<bool>(past, "revenge")) ChangePoints(*defenders, -points);
}

// The order matters: the numbers for the message are taken and the war is settled while the
// document is still full. Only then is it emptied and the battle shown as over, and EnterWars
// comes last to show the rank that the new points give.
void GuildWar::End(std::string_view by) {
    const Data summary = Data(mWar)["History"];
    JsonObject told{{"star", summary["LostStar"].Number()}, {"total", summary["TotalStar"].Number()}};
    if (!by.empty()) told["mid"] = by;
    Settle();
    mWar.clear();
    mAttackers.Notes().erase("raids");
    ShowBattle(mAttackers, "", "idle", 0);
    EnterWars(mAttackers);
    const char* kind = by.empty() ? "GW_END" : "GW_RETREAT";
    mAttackers.Tell(kind, told);
    mAttackers.Write(kind, std::move(told));
}

// Catches up on everything since the last call. The victory is checked before each raid, so the
// remaining ones are not played once all stars are lost.
void GuildWar::Pass() {
    const int64_t present = mAttackers.now, end = Data(mWar)["_end"].Time();
    JsonArray& raids = ListAt(mAttackers.Notes(), "raids");
    while (!IsWon() && !raids.empty() && Data(raids.front())["time"].Time() <= present) {
        // Copied, because the next line removes it from the list.
        const JsonObject raid = raids.front().as_object();
        raids.erase(raids.begin());
        // The raid is played at its planned moment, so the log shows that time and holds are
        // judged by it.
        mAttackers.now = Data(raid)["time"].Time();
        Raid(Data(raid)["by"].Text(), engine::Get<bool>(raid, "late"));
    }
    if (IsWon() || end <= present) {
        // A war that ran out unnoticed is settled at its planned end: if it ended at 14:00 and
        // somebody looks at 17:00, 14:00 is written down.
        mAttackers.now = std::min(end, present);
        End();
    }
    mAttackers.now = present;
}

// Another guild comes, and all is over before anybody looks up. Every second time it avenges itself.
void GuildWar::Besiege(Guild& defenders) {
    std::vector<Guild> foes;
    for (const Guild& other : OthersAtWar(defenders)) {
        if (IsRival(other.LeaderId())) foes.push_back(other);
    }
    // Without veterans there would be no stars to win, and the siege would count as won before its
    // first raid.
    if (foes.empty() || VeteransOf(defenders).empty()) return;
    Guild& foe = foes[static_cast<size_t>(defenders.world.Roll(static_cast<int>(foes.size())))];
    const int before = engine::Get<int>(defenders.Notes(), "sieges");
    Increase(defenders.Notes(), "sieges", 1);
    // The count from before this siege decides: the first is an ordinary war, the second a
    // revenge, the third ordinary again.
    JsonObject war = Muster(foe, defenders, /*isRevenge=*/before % 2 == 1);
    GuildWar siege(foe, war);
    for (const bool isLate : {false, true}) {
        // Loops over a copy, since each raid changes the attackers' records. In the first round
        // rivals take untouched defenders, in the second also those already beaten.
        for (const auto& [rival, record] : JsonObject(ObjectAt(war, "Attack"))) {
            if (IsRival(rival) && !siege.IsWon()) siege.Raid(rival, isLate);
        }
    }
    // Settle and not End, so that a war which the besieging guild is leading itself keeps its
    // document, its raids and its shown battle.
    siege.Settle();
}

void PassGuildWars(Player& asker) {
    const std::string own = OwnGuild(asker);
    if (own.empty()) return;
    Guild guild(asker.world, own);
    if (GuildWar::IsOn(guild)) GuildWar(guild).Pass();
    const int64_t next = Data(guild.Notes())["nextSiege"].Time();
    // Zero means that the guild has not entered the wars. A guild whose veterans are all rivals is
    // not besieged.
    if (next == 0 || next > guild.now || !HasRealVeteran(guild)) return;
    // Counted from now, so days without a visit bring one siege and not one for each day.
    guild.Notes()["nextSiege"] = guild.now + Day;
    GuildWar::Besiege(guild);
}

}  // namespace devserver
