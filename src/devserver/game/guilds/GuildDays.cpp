/*
 * Plays the rivals' part in the guilds: what they wish, donate and say on a day, which guild they
 * join, and how a guild passes from one day to the next. PassGuildDays is the regular way in: the
 * first call on a new day begins that day for all guilds, and later steps bring the asker's own
 * guild up to date. SettleGuilds founds the guilds that the settings list and that do not exist
 * yet. Late and past days are played by moving guild.now to their moment and putting it back
 * afterwards. Late rivals, applicants and unpaid prizes wait in the guild's notes between calls.
 */
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Rivals.h"

#include <map>
#include <numeric>

// The days of the rivals in their guilds.
namespace devserver {

namespace {

Data Habits(World& world) { return world.Setting("Guilds"); }

// What a rival does on a day is always the same.
class Habit {
public:
    // Rivals have negative numbers, so the subtraction adds to the day's multiple of Rivals + 1
    // and keeps the seeds of neighbouring days apart. Were there 50 rivals, day 2 and rival -3
    // would give 2 * 51 + 3 = 105.
    Habit(int64_t time, std::string_view rival)
        : mDice(static_cast<uint32_t>(time / Day * (Rivals + 1) - PlayerNumber(rival))) {}
    // Gives 0 to sides - 1. No sides count as one, which avoids a division by zero. Each roll
    // moves the dice on, so a changed order of rolls changes what a rival does.
    int Roll(int sides) { return static_cast<int>(mDice() % static_cast<uint32_t>(std::max(sides, 1))); }
    bool Does(Data percent) { return Roll(100) < percent.Number(); }

private:
    std::mt19937 mDice;
};

// Does nothing when the wisher has no wish left or the other was already wished well today, so the
// first wish of a day is not overwritten.
void WishWell(Guild& guild, const std::string& from, const std::string& to) {
    engine::JsonObject &own = guild.Today(from), &other = guild.Today(to);
    if (engine::Get<int>(own, DayOf::MayWish) == 0 || Data(other)[DayOf::WishedBy]) return;
    own[DayOf::MayWish] = 0;
    own[DayOf::WishedTo] = to;
    own[DayOf::WishedToLevel] = 1;
    other[DayOf::WishedBy] = from;
    other[DayOf::WishedByLevel] = 1;
    guild.Tell("WISH", {{"from", from}, {"to", to}});
    guild.Write("WISH", {{"from", from}, {"to", to}, {"level", 1}});
}

// Needs a wish received today, no reply yet and a reply left. Only the replying member's own
// record changes.
void Reply(Guild& guild, const std::string& member) {
    engine::JsonObject& today = guild.Today(member);
    if (!Data(today)[DayOf::WishedBy] || Data(today)[DayOf::HasReplied] ||
        engine::Get<int>(today, DayOf::MayReply) == 0)
        return;
    today[DayOf::MayReply] = 0;
    today[DayOf::HasReplied] = true;
    guild.Write("REPLY", {{"from", member}, {"level", 1}});
}

}  // namespace

// Plays one whole day at guild.now. The dice depend only on the day and the rival, but the results
// also depend on who is in the guild and how far its mission has come.
void SpendDay(Guild& guild, const std::string& rival) {
    // A late rival may have left the guild before his moment comes.
    if (!guild.Has(rival)) return;
    guild.NoteVisit(rival, guild.now);
    const Data habits = Habits(guild.world);
    Habit habit(guild.now, rival);
    // The roll stands before the check of MayAttend, so it is used up either way and the later
    // choices do not shift.
    if (habit.Does(habits["AttendPercent"]) && engine::Get<int>(guild.Today(rival), DayOf::MayAttend) > 0)
        guild.Attend(rival);
    const std::vector<Data> members = guild.Members();
    const std::string friendly =
        members[static_cast<size_t>(habit.Roll(static_cast<int>(members.size())))]["jid"].Text();
    // The roll may hit the rival himself or a player; then he wishes nobody well. Players get
    // their wish from Greet.
    if (friendly != rival && IsRival(friendly)) WishWell(guild, rival, friendly);
    Reply(guild, rival);
    // What the mission still lacks limits the gift: at 18 of 20 a roll of 4 donates 2, and a
    // finished mission gets nothing.
    const int left = guild.Mission()["Turn"].Number() - guild.MissionProgress();
    if (const int items = std::min(habit.Roll(habits["MostDonated"].Number() + 1), left); items > 0)
        guild.Donate(rival, items);
    const std::vector<Data> lines = habits["Lines"].Items();
    if (!lines.empty() && habit.Does(habits["TalkPercent"]))
        guild.Tell("CHAT",
                   {{"mid", rival},
                    {"msg", lines[static_cast<size_t>(habit.Roll(static_cast<int>(lines.size())))].Text()}});
}

namespace {

// Spends the day of each rival who comes late and whose moment has come.
void SpendLateDays(Guild& guild, int64_t until) {
    // Sorted by moment, and rivals with the same moment are all kept. They are gathered first
    // because the loop below erases from "late".
    std::multimap<int64_t, std::string> due;
    for (const auto& [rival, moment] : ObjectAt(guild.Notes(), "late")) {
        if (const int64_t time = Data(moment).Time(); time <= until) due.emplace(time, rival);
    }
    const int64_t present = guild.now;
    for (const auto& [time, rival] : due) {
        guild.now = time;
        // Erased before the day is spent, so that a rival is not played twice.
        ObjectAt(guild.Notes(), "late").erase(rival);
        SpendDay(guild, rival);
    }
    guild.now = present;
}

// Also mails the prizes that the guild has won since a member was last here.
void EndDay(Guild& guild) {
    // With the greatest possible time everybody still waiting is due, so no late rival is dropped
    // when the day ends.
    SpendLateDays(guild, std::numeric_limits<int64_t>::max());
    // Loops over a copy, so the notes may change while prizes are paid. Whoever belongs to another
    // guild by now gets nothing.
    for (const auto& [member, paid] : engine::JsonObject(ObjectAt(guild.Notes(), "paid"))) {
        Player& player = guild.world.Meet(member);
        if (OwnGuild(player) == guild.id) guild.PayPrizes(player);
    }
    guild.Notes().erase("paid");
    guild.Notes().erase("prizes");
}

void BeginDay(Guild& guild) {
    EndDay(guild);
    guild.BeginDay();
    const int latest = Habits(guild.world)["LateMinutes"].Number();
    std::vector<std::string> early;
    for (const Data member : guild.Members()) {
        const std::string rival = member["jid"].Text();
        if (!IsRival(rival)) continue;
        // Tomorrow's seed, because with today's the first roll here would be the same number that
        // SpendDay uses for attendance, and lateness would go along with it.
        Habit habit(guild.now + Day, rival);
        // Two of three outcomes mean early. The rest come 1 to LateMinutes minutes from now.
        if (habit.Roll(3) > 0) {
            early.push_back(rival);
        } else {
            ObjectAt(guild.Notes(), "late")[rival] = guild.now + (1 + habit.Roll(latest)) * Minute;
        }
    }
    for (const std::string& rival : early) SpendDay(guild, rival);
}

// When the clock has been put back since something was written here, nobody waits longer for that.
void FollowClock(Guild& guild) {
    // Entries of one moment are written with a second between them.
    constexpr int64_t Dense = 10 * Minute;
    // Positive when the clock stands before the last entry. Written at 12:00 and now 9:00 gives
    // three hours; five minutes would be below Dense and is ignored.
    const int64_t back = Data(guild.Notes())["lastWritten"].Time() - guild.now;
    if (back < Dense) return;
    BringForward(guild.Notes(), {"war", "raids", "nextSiege", "nextApplicant", "applied", "lastWritten"},
                 guild.now, back);
    BringForward(guild.Settings(), {"GW"}, guild.now, back);
}

// One of the rivals wishes each player well, once a day.
void Greet(Guild& guild, const Player& player) {
    const std::string member = MemberId(player);
    engine::JsonObject& greeted = ObjectAt(guild.Notes(), "greeted");
    // The number of the day is kept, not a time. It is noted before a rival is sought, so a player
    // whom nobody can wish well is not tried again that day.
    if (Data(greeted)[member].Time() == guild.now / Day) return;
    greeted[member] = guild.now / Day;
    for (const Data other : guild.Members()) {
        const std::string rival = other["jid"].Text();
        if (!IsRival(rival) || engine::Get<int>(guild.Today(rival), DayOf::MayWish) == 0) continue;
        return WishWell(guild, rival, member);
    }
}

// Forgets applicants who have found another guild meanwhile.
void ForgetOthers(Guild& guild) {
    for (const auto& [applicant, since] : engine::JsonObject(ObjectAt(guild.Notes(), "applied"))) {
        if (!OwnGuild(guild.world.Meet(applicant)).empty()) guild.Forget(applicant);
    }
}

// Free rivals come to a guild that a player leads, veterans and others in turn.
void LetRivalsApply(Guild& guild) {
    const Data habits = Habits(guild.world);
    // The first call only starts the wait. Later the next time counts from now, so a long absence
    // brings one applicant and not a crowd.
    const int64_t next = Data(guild.Notes())["nextApplicant"].Time();
    const int64_t wait = habits["ApplyMinutes"].Number() * Minute;
    if (next == 0) guild.Notes()["nextApplicant"] = guild.now + wait;
    if (next == 0 || next > guild.now) return;
    guild.Notes()["nextApplicant"] = guild.now + wait;
    // Some places stay free for players: with 30 places and 5 kept back, 20 members and 5
    // applicants already stop further rivals.
    const auto most =
        guild.world.OnlyRow("GuildInfo")["Base"]["MaxMember"].Number() - habits["PlacesForPlayers"].Number();
    const auto waiting = std::ssize(guild.Applicants());
    if (std::ssize(guild.Members()) + waiting >= most || waiting >= habits["MostRivalsApply"].Number())
        return;

    const bool wantsVeteran = Data(guild.Notes())["veteransTurn"].Number() == 0;
    guild.Notes()["veteransTurn"] = wantsVeteran ? 1 : 0;
    // Veterans have the ids from -FirstVeteran downwards. The kind whose turn it is sorts first
    // and the other follows, so somebody may come even when the wanted kind has run out.
    Query free(guild.world.database,
               "select id from player where id < 0 order by (id <= ?) = ? desc, id desc",
               {-FirstVeteran, wantsVeteran ? 1 : 0});
    while (free.Next()) {
        Player& rival = guild.world.Meet(free.Integer(0));
        if (!OwnGuild(rival).empty() || rival["Level"].Number() < guild["_RequiredLevel"].Number() ||
            Data(guild.Notes())["applied"][MemberId(rival)])
            continue;
        // With approval the rival waits for the leader; without it he joins at once and spends
        // today's day.
        if (guild["_IsApproval"].Number() > 0) return guild.Apply(rival);
        guild.Admit(rival);
        return SpendDay(guild, MemberId(rival));
    }
}

// A rival who leads admits players.
void LetRivalAdmit(Guild& guild) {
    const int64_t wait = Habits(guild.world)["AdmitMinutes"].Number() * Minute;
    for (const auto& [applicant, since] : engine::JsonObject(ObjectAt(guild.Notes(), "applied"))) {
        // IsFull is asked anew for each applicant, since every admission takes a place. Those who
        // are passed over stay on the list.
        if (Data(since).Time() + wait > guild.now || guild.IsFull()) continue;
        guild.Forget(applicant);
        guild.Admit(guild.world.Meet(applicant));
    }
}

// The file has been opened anew, or a rival's guild is founded: its last days are made up for.
void MakeUpPast(Guild& guild) {
    constexpr int Days = 3;
    for (const char* past : {"feed", "history", "lastWritten"}) guild.Notes().erase(past);
    const int64_t present = guild.now;
    for (int day = Days; day > 0; --day) {
        // Eight hours into each past day, oldest first: on day 100 these are days 97, 98 and 99.
        guild.now = (present / Day - day) * Day + 8 * Hour;
        BeginDay(guild);
    }
    guild.now = present;
    // The last made-up day still has late rivals and prizes open, which must be finished before
    // today begins.
    EndDay(guild);
}

// Each goes where most seats are left, so that everywhere some of all levels meet. The last seats are in no
// guild, and a guild that has a leader has its members already.
void Seat(World& world, int first, int last, std::vector<int> seats) {
    // Rivals without a seat form one more entry: for rivals 1 to 25 and seats {10, 8} it is 7. The
    // seats then add up to the number of rivals.
    seats.push_back(last - first + 1 - std::accumulate(seats.begin(), seats.end(), 0));
    for (int rival = first; rival <= last; ++rival) {
        // The first of equal entries wins. Seats {3, 2, 1} are taken in the order 1, 1, 2, 1, 2,
        // 3, where the third entry means no guild.
        const auto place = std::ranges::max_element(seats);
        --*place;
        if (place + 1 == seats.end()) continue;
        Guild guild(world, GuildId(place - seats.begin() + 1));
        Player& member = world.Meet(-rival);
        // The seat is used up even if nobody is admitted, so the others land in the same places
        // whichever guilds are new.
        if (guild.LeaderId().empty() && OwnGuild(member).empty()) guild.Admit(member);
    }
}

// The guilds' member lists decide: each rival found there gets the guild's id written back into
// his notes.
void SeatAgain(World& world) {
    for (Guild& guild : AllGuilds(world)) {
        guild.Complete();
        for (const Data member : guild.Members()) {
            if (!IsRival(member["jid"].Text())) continue;
            Player& rival = world.Meet(member["jid"].Text());
            rival.Notes()["guild"] = guild.id;
            rival.Save();
        }
    }
}

}  // namespace

void SettleGuilds(World& world) {
    // Rivals who were made anew go back to their places.
    SeatAgain(world);
    std::vector<int> veterans, others;
    std::vector<Guild> founded;
    // A guild's number is its place in this list, from 1. Seats are gathered for existing guilds
    // too, because Seat counts through all of them.
    for (const Data rules : world.Setting("Rivals")["Guilds"].Items()) {
        veterans.push_back(rules["Veterans"].Number());
        others.push_back(rules["Others"].Number());
        const auto number = static_cast<int>(veterans.size());
        if (IsGuild(world, GuildId(number))) continue;
        founded.push_back(Guild::Found(world,
                                       {{"Name", rules["Name"].Text()},
                                        {"@Notice", rules["Notice"].Text()},
                                        {"Avatar", rules["Avatar"].Number()},
                                        {"_RequiredLevel", rules["Level"].Number()},
                                        {"_IsApproval", rules["Approves"].Number()},
                                        {"_IsAutoBossStart", rules["StartsBoss"].Number()}},
                                       number));
    }
    if (founded.empty()) return;
    Seat(world, 1, FirstVeteran - 1, others);
    Seat(world, FirstVeteran, Rivals, veterans);
    const std::vector<Data> rules = world.Setting("Rivals")["Guilds"].Items();
    for (Guild& guild : founded) {
        // Members joined in the order of their levels.
        guild.SetRole(guild.Members().back()["jid"].Text(), Role::Leader);
        MakeUpPast(guild);
        // Set after the made-up days, so the number from the settings stands whatever those days
        // have earned.
        guild.Settings()["GuildPoint"] =
            rules[static_cast<size_t>(GuildNumber(guild.id) - 1)]["Points"].Number();
        // The others' day may have begun already.
        if (engine::Get<int>(world.Shared("guilds"), "day") == world.Today()) BeginDay(guild);
    }
}

void PassGuildDays(Player& asker) {
    World& world = asker.world;
    engine::JsonObject& state = world.Shared("guilds");
    if (engine::Get<int>(state, "day") != world.Today()) {
        state["day"] = world.Today();
        for (Guild& guild : AllGuilds(world)) BeginDay(guild);
    }
    const std::string own = OwnGuild(asker);
    // Somebody without a guild can still be admitted: the guilds he has asked are looked at, and
    // those led by a rival may answer.
    if (own.empty()) {
        for (Guild& guild : GuildsAskedBy(asker)) {
            FollowClock(guild);
            if (IsRival(guild.LeaderId())) LetRivalAdmit(guild);
        }
        return;
    }
    Guild guild(world, own);
    FollowClock(guild);
    guild.Refresh(asker);
    Greet(guild, asker);
    SpendLateDays(guild, guild.now);
    // Must come before any admission, or an applicant who has joined elsewhere could be admitted
    // here as well.
    ForgetOthers(guild);
    if (IsRival(guild.LeaderId())) {
        LetRivalAdmit(guild);
    } else {
        LetRivalsApply(guild);
    }
    guild.PayPrizes(asker);
}

}  // namespace devserver
