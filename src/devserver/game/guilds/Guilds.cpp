/*
 * Keeps each guild as one shared JSON document, which Guild changes in place through a pointer.
 * Membership is written on two sides, in the guild's member list and in the player's notes, and
 * OwnGuild accepts it only when they agree; Admit and Remove change both. Points run from Attend
 * and Donate through Earn, which caps them by member and day, to AddPoints, which feeds the board
 * and queues the prizes that PayPrizes mails later. A member's present day is the front entry of
 * his "History", so Today needs that list filled. An empty document stands for a guild that has
 * ended.
 */
#include "devserver/game/guilds/Guilds.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Cards.h"
#include "devserver/game/world/Dates.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

// DaysKept counts the present day too: today's record and up to three before it.
constexpr size_t LongestFeed = 60, LongestHistory = 80, HistoryPage = 20, DaysKept = 4;
constexpr std::string_view BotPrefix = "gb_";

// "g3" becomes "guild:g3". CountGuilds searches for this prefix, so both must change together; the
// record "guilds" has no colon there and does not match.
std::string DocumentOf(const std::string& id) { return "guild:" + id; }

// How many were ever founded. When the record of it is lost, the guilds themselves tell.
int CountGuilds(World& world) {
    JsonObject& all = world.Shared("guilds");
    if (!all.contains("count")) {
        Query founded(world.database, "select count(*) from shared where name glob 'guild:*'");
        founded.Next();
        all["count"] = founded.Integer(0);
    }
    return engine::Get<int>(all, "count");
}

// Asks the database and not a loaded Player, so it sees what was last saved. That is the player's
// side alone; Membership then checks it against the guild's list.
std::string GuildWith(World& world, int64_t player) {
    Query member(world.database, "select guild from player where id = ?", {player});
    return member.Next() ? member.Text(0) : "";
}

// What the guild has written down of a member; nothing for anybody else.
Data Membership(World& world, const std::string& guild, int64_t player) {
    if (!IsGuild(world, guild)) return {};
    const std::vector<Data> members = Data(world.Shared(DocumentOf(guild)))["m_MemberList"].Items();
    const auto found =
        std::ranges::find(members, player, [](Data one) { return PlayerNumber(one["jid"].Text()); });
    return found == members.end() ? Data() : *found;
}

Data Limits(World& world) { return world.OnlyRow("GuildInfo")["Base"]; }

// The predicate holds a view of the name, so the text must outlive the search. A temporary, as in
// Remove, lasts just long enough: to the end of the full expression.
auto Named(std::string_view member) {
    return [member](Data one) { return one["jid"].Text() == member; };
}

// The newest entry stands in front, so cutting the end drops the oldest: a feed of 60 grows to 61
// and loses its last.
void AddFirst(JsonArray& list, JsonObject entry, size_t most) {
    list.insert(list.begin(), std::move(entry));
    if (list.size() > most) list.resize(most);
}

// Whoever has done something in another guild today does not do it again here.
JsonObject NewRecord(int64_t now, Data done = {}) {
    const int attends = done["attend"] ? 0 : 1;
    // Rounds down to the start of the day and adds one, so records made at different hours of a
    // day carry the same time.
    return {{DayOf::Time, now / Day * Day + 1},
            {DayOf::Points, 0},
            {DayOf::MayAttend, attends},
            {DayOf::MayTakeRewards, attends},
            {DayOf::RewardsTaken, JsonArray()},
            {DayOf::MayWish, done["wish"] ? 0 : 1},
            {DayOf::MayReply, done["reply"] ? 0 : 1}};
}

// Mission, MissionProgress and Donate take the last entry, so the real mission has to stay at the
// back.
JsonArray FirstMission(World& world) {
    const Data mission = world.Find("GuildTaskInfo", "Type", "donate");
    // Clients never read the first of them.
    return {{{"_ID", ""}}, {{"_ID", mission["_ID"].Text()}, {"Count", 0}, {"Status", "doing"}}};
}

// Clients keep what they are not told, even when it was said of their former guild.
void NameWhatIsMissing(JsonObject& shown) {
    // Here emplace adds a key only where it is absent, so real values stay. View passes a copy,
    // and these defaults never reach the stored document.
    shown.emplace("m_PendingList", JsonArray());
    JsonObject& data = ObjectAt(shown, "m_Data");
    data.emplace("@Notice", "");
    data.emplace("GuildPoint", 0);
    JsonObject& boss = ObjectAt(data, "GBoss");
    for (const auto& [key, value] : JsonObject{{"enable", false}, {"pack", 0}, {"_time", 0}})
        boss.emplace(key, value);
    ObjectAt(ObjectAt(data, "_Stat"), "_daily").emplace("GuildPoint", 0);
    JsonObject& war = ObjectAt(data, "GW");
    war.emplace("Rank", -1);
    war.emplace("Battle", JsonObject{{"bid", ""}, {"state", "idle"}, {"end", 0}});
}

}  // namespace

std::string GuildId(int64_t guild) { return "g" + engine::ToText(guild); }

int64_t GuildNumber(std::string_view id) {
    const int64_t guild = id.empty() ? 0 : engine::ParseNumber<int>(id.substr(1)).value_or(0);
    // Writing the number back and comparing refuses other spellings: even if "x3" is read as 3,
    // GuildId(3) is "g3", so the answer is 0.
    return GuildId(guild) == id ? guild : 0;
}

bool IsGuild(World& world, const std::string& id) {
    const int64_t number = GuildNumber(id);
    // An ended guild keeps its number, but its document has been cleared and fails the last test.
    // The range is tested first, so documents are looked up only for numbers that were given out.
    return number > 0 && number <= CountGuilds(world) && !world.Shared(DocumentOf(id)).empty();
}

std::string OwnGuild(const Player& player) {
    const std::string id = player["_server"]["guild"].Text();
    // The player's note can outlast the membership, for instance when the guild has ended, so the
    // guild must list him as well.
    return Membership(player.world, id, player.id) ? id : "";
}

Guild GuildOf(const Player& player) {
    const std::string id = OwnGuild(player);
    Require(!id.empty(), "You have no guild.", 404);
    return Guild(player.world, id);
}

Guild GuildLedBy(const Player& player, std::initializer_list<std::string_view> roles) {
    Guild guild = GuildOf(player);
    Require(std::ranges::count(roles, guild.RoleOf(MemberId(player))) > 0,
            "Your role in the guild does not allow that.", 408);
    return guild;
}

std::string MemberId(const Player& player) {
    const int opens = player.world.Find("UnlockProgression", "ID", "Unlock_Guild")["Lv"].Number();
    // Only a rival below the level of "Unlock_Guild" gets the prefix; a real player keeps the
    // plain account ID at every level.
    const bool isBot = player.IsRival() && player["Level"].Number() < opens;
    return std::string(isBot ? BotPrefix : "") + AccountId(player.id);
}

bool IsRival(std::string_view member) { return PlayerNumber(member) < 0; }

// Kept with the player and not in a guild, so that changing guilds does not bring the day's deeds
// back: Admit hands them to NewRecord. The first call on another day replaces the whole object.
JsonObject& GuildDeeds(Player& player) {
    JsonObject& deeds = ObjectAt(player.Notes(), "guildDeeds");
    if (engine::Get<int>(deeds, "day") != player.world.Today()) deeds = {{"day", player.world.Today()}};
    return deeds;
}

std::vector<Guild> AllGuilds(World& world) {
    std::vector<Guild> guilds;
    for (int guild = 1; guild <= CountGuilds(world); ++guild) {
        // Ended guilds leave gaps in the numbers, and the constructor would refuse them with an
        // error instead of skipping them.
        if (IsGuild(world, GuildId(guild))) guilds.emplace_back(world, GuildId(guild));
    }
    return guilds;
}

std::vector<Guild> GuildsAskedBy(const Player& player) {
    std::vector<Guild> guilds;
    for (const Data id : player["_server"]["applied"].Items()) {
        // A guild may have ended since the player applied. Without this test the constructor would
        // refuse, and one old application would fail the whole call.
        if (IsGuild(player.world, id.Text())) guilds.emplace_back(player.world, id.Text());
    }
    return guilds;
}

JsonObject GuildOnCard(World& world, int64_t player) {
    const std::string id = GuildWith(world, player);
    // Without a guild the ID is empty, which IsGuild turns down, so the membership and then the
    // card are empty too.
    const Data membership = Membership(world, id, player);
    if (!membership) return {};
    return {{"Name", Guild(world, id)["Name"].Text()}, {"Role", membership["role"].Text()}};
}

int64_t LastVisitToGuild(World& world, int64_t player) {
    return Membership(world, GuildWith(world, player), player)["data"]["_lastActiveTime"].Time();
}

Guild::Guild(World& world, const std::string& id) : world(world), id(id), now(world.Now()) {
    Require(IsGuild(world, id), "There is no such guild.", 404);
    // This is the address of the shared document and no copy: what one Guild object changes,
    // another with the same ID sees.
    mDocument = &world.Shared(DocumentOf(id));
}

Guild Guild::Found(World& world, JsonObject settings, int number) {
    const int last = CountGuilds(world);
    // With 5 founded, number 0 gives guild 6 and a count of 6. Founding a lost guild 3 anew leaves
    // the count at 5.
    if (number == 0) number = last + 1;
    // Must come before the constructor below, because IsGuild refuses numbers above the count.
    world.Shared("guilds")["count"] = std::max(last, number);
    const std::string id = GuildId(number);
    // Only a default: a name that came with the settings stays. Guild "g6" would be "Guild 6".
    settings.emplace("Name", "Guild " + id.substr(1));
    settings["ListTask"] = FirstMission(world);
    world.Shared(DocumentOf(id)) = {{"_id", id}, {"m_Data", std::move(settings)}};
    Guild guild(world, id);
    SetScore(world, "guild_gp", GuildNumber(id), guild["GuildPoint"].Number());
    return guild;
}

void Guild::Complete() {
    JsonArray& members = ListAt(*mDocument, "m_MemberList");
    EraseIf(members, [this](Data one) { return !world.Knows(PlayerNumber(one["jid"].Text())); });
    // The guild ends with its last member, as in Remove. Going on would write settings into the
    // cleared document, and one that is not empty counts as a guild.
    if (members.empty()) return mDocument->clear();
    for (Json& member : members) {
        JsonArray& days = ListAt(ObjectAt(member.as_object(), "data"), "History");
        // Today takes the front of this list without asking whether there is one.
        if (days.empty()) days.push_back(NewRecord(now));
    }
    // Mission and Donate take the last entry unasked, so the list must not stay empty.
    if ((*this)["ListTask"].Items().empty()) Settings()["ListTask"] = FirstMission(world);
    // A war of which nothing else is known is over.
    if ((*this)["GW"]["Battle"]["bid"].Text() != Data(Notes())["war"]["id"].Text())
        ObjectAt(Settings(), "GW").erase("Battle");
}

bool Guild::Has(std::string_view member) const { return !RoleOf(member).empty(); }

bool Guild::IsFull() const { return std::ssize(Members()) >= Limits(world)["MaxMember"].Number(); }

std::string Guild::RoleOf(std::string_view member) const {
    const std::vector<Data> members = Members();
    const auto found = std::ranges::find_if(members, Named(member));
    return found == members.end() ? "" : (*found)["role"].Text();
}

int Guild::Count(std::string_view role) const {
    return static_cast<int>(std::ranges::count(Members(), role, [](Data one) { return one["role"].Text(); }));
}

void Guild::Admit(Player& newcomer, std::string_view role) {
    Require(OwnGuild(newcomer).empty(), "You have a guild already.", 4090);
    Require(!IsFull(), "This guild is full.");
    newcomer.Notes()["guild"] = id;
    // Withdraws the newcomer's applications everywhere, this guild included. It has to happen
    // before "applied" is erased, since GuildsAskedBy reads that list.
    for (Guild& other : GuildsAskedBy(newcomer)) other.Forget(MemberId(newcomer));
    newcomer.Notes().erase("applied");
    // So that whoever looks for the members in the file finds this one.
    newcomer.Save();

    const std::string member = MemberId(newcomer);
    JsonArray& members = ListAt(*mDocument, "m_MemberList");
    members.push_back({{"jid", member}, {"role", Role::Member}, {"data", JsonObject()}});
    // Of the day that has begun, also when the clock has gone back over midnight.
    const int64_t today = std::max(now, world.Today() * Day);
    ObjectAt(members.back().as_object(), "data")["History"] =
        JsonArray{NewRecord(today, GuildDeeds(newcomer))};
    (*mDocument)["m_MemberCount"] = members.size();
    // SetRole sorts the list and may move the newcomer, so whatever relies on members.back() has
    // to be done before. It also notes a new leader in "m_Leader".
    if (role != Role::Member) SetRole(member, role);
    Refresh(newcomer);
    Tell("JOIN", {{"mid", member}});
    Write("JOIN", {{"mid", member}});
}

// Takes the member off both sides and saves at once, so that GuildWith no longer finds him.
// "m_Leader" stays as it is; SetRole is what changes it.
void Guild::Remove(Player& member) {
    JsonArray& members = ListAt(*mDocument, "m_MemberList");
    EraseIf(members, Named(MemberId(member)));
    (*mDocument)["m_MemberCount"] = members.size();
    member.Notes().erase("guild");
    member.Save();
    if (!members.empty()) return;
    // No board can show it any more.
    Run(world.database,
        "delete from score where member = ? and (board in ('guild_gp', 'gw1') or board glob 'boss:guild_*')",
        {GuildNumber(id)});
    // From now on IsGuild denies this guild. Nothing may be told or written through this object
    // afterwards: a new note would fill the document, and the guild would seem to exist again.
    mDocument->clear();
}

// The reference points into the member list, so it must not be kept across Admit, Remove or
// SetRole, which move or erase entries.
JsonObject& Guild::MemberRecord(std::string_view member) {
    JsonArray& members = ListAt(*mDocument, "m_MemberList");
    const auto found = std::ranges::find_if(members, Named(member));
    Require(found != members.end(), "That is no member of your guild.");
    return found->as_object();
}

void Guild::SetRole(std::string_view member, std::string_view role) {
    MemberRecord(member)["role"] = role;
    // The former leader's role is not touched here; a change of leader takes a second call for
    // him.
    if (role == Role::Leader) (*mDocument)["m_Leader"] = member;
    // Clients keep this order.
    std::ranges::stable_sort(ListAt(*mDocument, "m_MemberList"), {}, [](Data one) {
        // The sort key is the place in this list: 0 for the leader, 1 for an elder, and 2, the
        // end, for others. The stable sort leaves equals in their former order.
        constexpr std::string_view Order[] = {Role::Leader, Role::Elder};
        return std::ranges::find(Order, one["role"].Text()) - std::begin(Order);
    });
}

// Leaves three traces: the pending list that clients read, the time in the server's notes, and the
// guild's ID with the applicant. Forget removes the first two, while Admit erases the applicant's
// list as a whole.
void Guild::Apply(Player& applicant) {
    const std::string member = MemberId(applicant);
    JsonArray& applicants = ListAt(*mDocument, "m_PendingList");
    Require(std::ranges::none_of(applicants, Named(member)), "You have applied already.", 4091);
    applicants.push_back({{"jid", member}, {"data", {{"Level", applicant["Level"].Number()}}}});
    ObjectAt(Notes(), "applied")[member] = now;
    ListAt(applicant.Notes(), "applied").emplace_back(id);
}

void Guild::Forget(std::string_view applicant) {
    EraseIf(ListAt(*mDocument, "m_PendingList"), Named(applicant));
    ObjectAt(Notes(), "applied").erase(applicant);
}

// Takes the front record whatever its date, so it is today's only once BeginDay has run for the
// day.
JsonObject& Guild::Today(std::string_view member) {
    return ListAt(ObjectAt(MemberRecord(member), "data"), "History").front().as_object();
}

void Guild::BeginDay() {
    for (Json& member : ListAt(*mDocument, "m_MemberList")) {
        JsonArray& days = ListAt(ObjectAt(member.as_object(), "data"), "History");
        JsonObject today = NewRecord(now);
        // Somebody still waits for an answer to a wish.
        if (const Data last = days.empty() ? Data() : Data(days.front());
            last[DayOf::WishedBy] && !last[DayOf::HasReplied]) {
            // Moves the wish into the new record, where it can still be answered. The values are
            // read before the old keys are erased, because `last` looks at the same record.
            today[DayOf::WishedBy] = last[DayOf::WishedBy].Text();
            today[DayOf::WishedByLevel] = last[DayOf::WishedByLevel].Number(1);
            for (const std::string_view key : {DayOf::WishedBy, DayOf::WishedByLevel})
                days.front().as_object().erase(key);
        }
        AddFirst(days, std::move(today), DaysKept);
    }
    // Starting from 0 lets the day's marks in AddPoints be reached again.
    ObjectAt(ObjectAt(Settings(), "_Stat"), "_daily")["GuildPoint"] = 0;
}

void Guild::Refresh(const Player& member) {
    constexpr int64_t Rounded = 10 * Minute;
    ObjectAt(MemberRecord(MemberId(member)), "data")["Level"] = member["Level"].Number();
    // Rounds down to ten minutes: a visit at 14:37 is noted as 14:30, and further ones until 14:40
    // change nothing.
    NoteVisit(MemberId(member), now / Rounded * Rounded);
}

void Guild::NoteVisit(std::string_view member, int64_t time) {
    ObjectAt(MemberRecord(member), "data")["_lastActiveTime"] = time;
}

void Guild::Earn(std::string_view member, int points) {
    JsonObject& today = Today(member);
    const int most = Limits(world)["MemberMaxPointPerDay"].Number() - engine::Get<int>(today, DayOf::Points);
    // With a limit of 100 and 90 earned today, 25 points become 10. The inner max keeps the upper
    // bound from falling below the lower one, for which clamp is undefined.
    const int earned = std::clamp(points, 0, std::max(most, 0));
    Increase(today, DayOf::Points, earned);
    AddPoints(earned);
}

// Knows no daily limit, so Donate can add a mission's points here in full.
void Guild::AddPoints(int points) {
    JsonObject& today = ObjectAt(ObjectAt(Settings(), "_Stat"), "_daily");
    const int before = engine::Get<int>(today, "GuildPoint");
    Increase(Settings(), "GuildPoint", points);
    Increase(today, "GuildPoint", points);
    // The board counts all that was ever earned.
    const int64_t number = GuildNumber(id);
    SetScore(world, "guild_gp", number, ScoreOf(world, "guild_gp", number) + points);
    for (const Data mark : world.Table("GuildTaskInfo").Items()) {
        const int from = mark["Turn"].Number();
        // Pays a mark only when this step crosses it: at a Turn of 500, going from 480 to 510
        // pays, and the next step starts at 510 and does not.
        if (mark["Note"].Text() == "daily_energy" && before < from && before + points >= from)
            AddPrize("_mail_guildDay", mark["Reward"]);
    }
}

// Changes the guild's record only; GuildDeeds, which carries the deed into another guild, is not
// touched here.
void Guild::Attend(std::string_view member) {
    JsonObject& today = Today(member);
    Require(engine::Get<int>(today, DayOf::MayAttend) > 0, "You have attended today.", 409);
    today[DayOf::MayAttend] = 0;
    Earn(member, world.Setting("Guilds")["Points"]["Attend"].Number());
    Tell("ATTEND", {{"mid", member}});
}

int Guild::Attendances() const {
    return static_cast<int>(std::ranges::count_if(Members(), [](Data member) {
        const std::vector<Data> days = member["data"]["History"].Items();
        // Whoever came after attending in another guild today has a 0 as well and is counted.
        return !days.empty() && days.front()[DayOf::MayAttend].Number() == 0;
    }));
}

Data Guild::Mission() const {
    return world.Find("GuildTaskInfo", "_ID", (*this)["ListTask"].Items().back()["_ID"].Text());
}

int Guild::MissionProgress() const { return (*this)["ListTask"].Items().back()["Count"].Number(); }

void Guild::Donate(std::string_view member, int items) {
    // Fetched before the task moves on to its next ID, so that points, prize and title below are
    // those of the finished mission.
    const Data mission = Mission();
    JsonObject& task = ListAt(Settings(), "ListTask").back().as_object();
    Increase(task, "Count", items);
    Earn(member, items * world.Setting("Guilds")["Points"]["DonateItem"].Number());
    Tell("DONATE", {{"mid", member}, {"count", items}});
    // Items beyond the goal earn points but are not carried over: at 45 of 50, a gift of 10
    // finishes the mission, and the next one starts at 0.
    if (MissionProgress() < mission["Turn"].Number()) return;
    task["_ID"] = mission["NextTask"].Text();
    task["Count"] = 0;
    AddPoints(mission["GuildPoint"].Number());
    AddPrize("_mail_guildMission", mission["Reward"]);
    Tell("MISSION", {{"mid", member}, {"mission", "_loc." + mission["Title"].Text()}});
}

void Guild::AddPrize(std::string_view title, Data reward) {
    ListAt(Notes(), "prizes").push_back({{"title", title}, {"reward", *reward.Raw()}});
}

void Guild::PayPrizes(Player& member) {
    const std::vector<Data> prizes = Data(Notes())["prizes"].Items();
    Json& paid = ObjectAt(Notes(), "paid")[AccountId(member.id)];
    const auto from = static_cast<size_t>(Data(paid).Number());
    // "paid" tells how many prizes from the start of the list this account has had: with 3 prizes
    // and 1 paid, the last two are mailed. The min covers a list that is now shorter than that
    // number. New prizes must therefore go to the end.
    for (const Data prize : std::span(prizes).subspan(std::min(from, prizes.size()))) {
        // The text's key follows from the title's: "_mail_guildDay" goes with
        // "_mail_guildDayContent".
        const std::string title = prize["title"].Text();
        Mail(member, {.title = title,
                      .content = title + "Content",
                      .sender = (*this)["Name"].Text(),
                      .tags = {"guild"},
                      .gift = Reward::Read(prize["reward"])});
    }
    paid = prizes.size();
}

void Guild::Tell(std::string_view kind, JsonObject details) {
    details["time"] = now;
    // Copies the details, because the notice below moves them away; the two steps cannot change
    // places.
    AddFirst(ListAt(Notes(), "feed"), {{"message", kind}, {"meta", details}}, LongestFeed);
    const Json notice{{"t", "ghistory"}, {"k", kind}, {"d", std::move(details)}};
    for (const Data member : Members()) {
        // Rivals have numbers below 0 and get no notice.
        if (const int64_t player = PlayerNumber(member["jid"].Text()); player > 0)
            world.Notify(player, notice);
    }
}

void Guild::Write(std::string_view kind, JsonObject details) {
    // Clients take entries of the same second for one.
    const int64_t last = Data(Notes())["lastWritten"].Time(), written = std::max(now, last + Second);
    // Three entries written at 12:00:00 are dated 12:00:00, 12:00:01 and 12:00:02, so dates may
    // run a little ahead of the clock.
    Notes()["lastWritten"] = written;
    AddFirst(ListAt(Notes(), "history"),
             {{"message", kind}, {"timestamp", DateText(written)}, {"meta", std::move(details)}},
             LongestHistory);
}

JsonArray Guild::Feed(int64_t from, int64_t to) const {
    JsonArray entries;
    for (const Data entry : Data(*mDocument)["_server"]["feed"].Items()) {
        const int64_t time = entry["meta"]["time"].Time();
        if (from <= time && time <= to) entries.push_back(*entry.Raw());
    }
    return entries;
}

JsonArray Guild::History(int page) const {
    const std::vector<Data> all = Data(*mDocument)["_server"]["history"].Items();
    // Pages count from 0: page 1 holds entries 20 to 39. A page past the end starts at the end and
    // comes out empty.
    const size_t first = std::min(static_cast<size_t>(page) * HistoryPage, all.size());
    JsonArray entries;
    for (const Data entry : std::span(all).subspan(first, std::min(HistoryPage, all.size() - first)))
        entries.push_back(*entry.Raw());
    return entries;
}

JsonObject Guild::View() const {
    // Works on a copy, so dropping the server's notes and adding defaults leaves the guild itself
    // alone.
    JsonObject shown = *mDocument;
    shown.erase("_server");
    NameWhatIsMissing(shown);
    return shown;
}

JsonObject Guild::Sign() const {
    JsonObject shown = View();
    // "m_MemberCount" remains, so outsiders still learn the size.
    shown.erase("m_MemberList");
    shown.erase("m_PendingList");
    return shown;
}

void AddGuildPoints(Player& player, int points) {
    // Having no guild is no error here, so this asks OwnGuild and not GuildOf, which would refuse.
    if (const std::string id = OwnGuild(player); !id.empty())
        Guild(player.world, id).Earn(MemberId(player), points);
}

void TellGuildOfFriend(const Player& player, std::string_view character) {
    if (const std::string id = OwnGuild(player); !id.empty())
        Guild(player.world, id).Tell("MEMBER_SUMMON", {{"mid", MemberId(player)}, {"charid", character}});
}

}  // namespace devserver
