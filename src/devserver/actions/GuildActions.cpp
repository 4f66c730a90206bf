/*
 * Answers what players ask of guilds: founding, finding, joining and leaving one, its roles and
 * settings, and the daily attendance, wishes and donations. A handler that acts within a guild
 * gets it through GuildOf, or through GuildLedBy where a role is needed, and makes its checks
 * before it changes the guild. News goes out through guild.Tell, guild.Write or both, and the
 * player's own answer through player.happenings. The marks in guild.Today tie the daily deeds
 * together: SendWish leaves there what ReplyWish needs, and ClaimAttendance notes there which
 * rewards are taken.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Names.h"

// What members of guilds do, and what leads into one and out of it.
namespace devserver {

namespace {

// What clients tell apart.
constexpr int NoGuild = 404, NotAllowed = 408, HasOther = 409, MustWait = 450;
constexpr size_t MostListed = 20;

Data Rules(const Player& player, std::string_view section) {
    return player.world.OnlyRow("GuildInfo")[section];
}

// Asked for routinely. It is refused only to whoever believes to be in a guild.
void Get(Player& player, Data) {
    Require(!OwnGuild(player).empty() || player["_server"]["guildTold"].Text().empty(), "You have no guild.",
            NoGuild);
}

// Founding and joining both ask this. Approve does not ask it again of the newcomer.
void RequireOpen(const Player& player) {
    const Data row = player.world.Find("UnlockProgression", "ID", "Unlock_Guild");
    Require(player["Level"].Number() >= row["Lv"].Number(), "Guilds are not open to you yet.");
}

void RequireRested(const Player& player) {
    // GuildJoin holds the moment when the rest ends, not when it began. Leave sets it: with
    // RestSeconds 3600, whoever leaves at noon may join again from one o'clock on.
    Require(player["_CurrencyBlock"]["GuildJoin"].Time() <= player.world.Now(), "You have just left a guild.",
            MustWait);
}

void Create(Player& player, Data) {
    RequireOpen(player);
    Require(OwnGuild(player).empty(), "You have a guild already.", HasOther);
    // Paid before the guild is founded, so that a player without enough diamonds leaves no guild
    // without a leader behind.
    player.Pay("Diamond", Rules(player, "Base")["CreateDiamond"].Number());
    // A new guild takes nobody in without approval until its leader changes that in UpdateSetting.
    Guild guild = Guild::Found(
        player.world, {{"Avatar", 0}, {"_RequiredLevel", 1}, {"_IsApproval", 1}, {"_IsAutoBossStart", 0}});
    guild.Admit(player, Role::Leader);
}

void List(Player& player, const std::function<bool(const Guild&)>& fits) {
    engine::JsonArray list;
    for (const Guild& guild : AllGuilds(player.world)) {
        // Full guilds are left out, and those that fit come in the order of AllGuilds, up to
        // twenty. If none fits, an empty list is still sent.
        if (!guild.IsFull() && fits(guild) && list.size() < MostListed) list.push_back(guild.Sign());
    }
    player.happenings["guild"] = std::move(list);
}

void Suggest(Player& player, Data) {
    List(player, [](const Guild&) { return true; });
}

void Search(Player& player, Data arguments) {
    // Despite its name, "regex" is searched for as plain text, anywhere in the name and regardless
    // of case. An empty one is part of each name, so it finds the same guilds as Suggest.
    const std::string part = engine::ToLower(engine::Trim(arguments["regex"].Text()));
    List(player, [&](const Guild& guild) {
        return engine::ToLower(guild["Name"].Text()).find(part) != std::string::npos;
    });
}

void Join(Player& player, Data arguments) {
    RequireOpen(player);
    RequireRested(player);
    Require(OwnGuild(player).empty(), "You have a guild already.", 4090);
    Guild guild(player.world, arguments["guildName"].Text());
    Require(player["Level"].Number() >= guild["_RequiredLevel"].Number(),
            "This guild wants somebody of a higher level.");
    Require(!guild.IsFull(), "This guild is full.");
    // With approval switched on, the player is merely entered as an applicant and belongs to the
    // guild after Approve. The level and the room were checked above in both cases.
    if (guild["_IsApproval"].Number() > 0) {
        guild.Apply(player);
    } else {
        guild.Admit(player);
    }
}

void RequireApplicant(const Guild& guild, const std::string& applicant) {
    const auto isMeant = [&](Data one) { return one["jid"].Text() == applicant; };
    Require(std::ranges::any_of(guild.Applicants(), isMeant), "Nobody of that name has applied.", HasOther);
}

void Approve(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player, {Role::Leader, Role::Elder});
    const std::string applicant = arguments["memberjid"].Text();
    RequireApplicant(guild, applicant);
    guild.Forget(applicant);
    Player& newcomer = player.world.Meet(applicant);
    // Checked once more, because the applicant may have joined another guild while the application
    // was waiting.
    Require(OwnGuild(newcomer).empty(), "They have found another guild.", HasOther);
    guild.Admit(newcomer);
    if (newcomer.IsRival()) SpendDay(guild, applicant);
}

void Reject(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player, {Role::Leader, Role::Elder});
    const std::string applicant = arguments["memberjid"].Text();
    RequireApplicant(guild, applicant);
    guild.Forget(applicant);
}

void SetRole(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player);
    const std::string member = arguments["memberjid"].Text(), role = arguments["role"].Text(),
                      own = MemberId(player), before = guild.RoleOf(member);
    // An empty "before" means that the target is no member. The role comes as text from the
    // client, so it must be one of the three known ones before it is stored. Asking for the
    // present role is refused as well, so news of a change always means one.
    Require(!before.empty() && member != own && role != before &&
                (role == Role::Leader || role == Role::Elder || role == Role::Member),
            "That role cannot be given.");
    // Counted before the change: with MaxSenior 3, a third elder can be named and a fourth cannot.
    Require(role != Role::Elder || guild.Count(role) < Rules(player, "Base")["MaxSenior"].Number(),
            "The guild has enough elders.");
    guild.SetRole(member, role);
    // There is one leader.
    if (role == Role::Leader) guild.SetRole(own, Role::Member);
    // "prerole" was read before the change, as RoleOf would give the new role by now.
    const engine::JsonObject change{{"from", own}, {"to", member}, {"prerole", before}, {"role", role}};
    guild.Tell(role == Role::Member ? "ROLE_DOWN" : "ROLE_UP", change);
    guild.Write("ROLE", change);
}

void Kick(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player, {Role::Leader, Role::Elder});
    const std::string member = arguments["memberjid"].Text(), own = MemberId(player),
                      role = guild.RoleOf(member);
    Require(!role.empty() && member != own, "That is no member of your guild.");
    // Elders may remove plain members, and the leader may remove elders too. Nobody can remove the
    // leader, whose role fits neither case.
    Require(role == Role::Member || (role == Role::Elder && guild.RoleOf(own) == Role::Leader),
            "Your role in the guild does not allow that.", NotAllowed);
    // Whoever is removed hears of it, too.
    guild.Tell("KICK", {{"mid", own}, {"targetid", member}, {"neg", "1"}});
    guild.Write("KICK", {{"mid", own}, {"targetid", member}});
    guild.Remove(player.world.Meet(member));
}

void Leave(Player& player, Data) {
    Guild guild = GuildOf(player);
    const std::string own = MemberId(player);
    // Members counts the leader as well, so a size of 1 means that nobody is left to follow.
    // Otherwise SetRole has to name another leader first, which makes this one a member.
    Require(guild.RoleOf(own) != Role::Leader || guild.Members().size() == 1,
            "A leader names another before leaving.", HasOther);
    // The end of the rest, which RequireRested compares with the clock when the player wants to
    // join again.
    ObjectAt(player.profile, "_CurrencyBlock")["GuildJoin"] =
        player.world.Now() + Second * player.world.Setting("Guilds")["RestSeconds"].Number();
    // Told and written while the player still belongs to the guild, as in Kick.
    guild.Tell("LEAVE", {{"mid", own}, {"neg", "1"}});
    guild.Write("LEAVE", {{"mid", own}});
    guild.Remove(player);
}

std::string NameIn(Data arguments) { return std::string(engine::Trim(arguments["name"].Text())); }

bool IsGuildNameFree(World& world, const std::string& name) {
    // Whole names are compared regardless of case: "Wolves" blocks "wolves" but not "Wolves of the
    // North". The asking guild is among those compared, so its own name does not count as free.
    const auto isTaken = [small = engine::ToLower(name)](const Guild& guild) {
        return engine::ToLower(guild["Name"].Text()) == small;
    };
    return IsDecentName(world, name) && std::ranges::none_of(AllGuilds(world), isTaken);
}

void CheckName(Player& player, Data arguments) {
    // A taken name is an answer here, not a refusal. ChangeName uses the same trimming and the
    // same test.
    player.happenings["result"] = IsGuildNameFree(player.world, NameIn(arguments));
}

void ChangeName(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player);
    const std::string name = NameIn(arguments);
    const Data price = Rules(player, "Base")["Rename"];
    const int points = price["GuildPoint"].Number();
    // Tested again, since another guild may have taken the name after CheckName called it free.
    Require(IsGuildNameFree(player.world, name), "That name cannot be had.");
    Require(guild["GuildPoint"].Number() >= points, "Your guild has too few points.");
    // The leader pays the diamonds himself and the guild pays the points. Both the name and the
    // points are checked first, and the points are taken after Pay, which can still refuse.
    player.Pay("Diamond", price["Diamond"].Number());
    Increase(guild.Settings(), "GuildPoint", -points);
    guild.Settings()["Name"] = name;
    guild.Tell("CHANGE_NAME", {{"mid", MemberId(player)}});
    guild.Write("NAME", {{"mid", MemberId(player)}});
}

void ChangeAvatar(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player);
    const Data row = player.world.Find("AvatarGuildInfo", "_Index", arguments["avatarID"].Text());
    Require(static_cast<bool>(row), "There is no such sign.");
    // The row's own number is stored, not the text from the request.
    guild.Settings()["Avatar"] = row["_Index"].Number();
    guild.Tell("CHANGE_AVATAR", {{"mid", MemberId(player)}});
}

void UpdateSetting(Player& player, Data arguments) {
    Guild guild = GuildLedBy(player);
    // "true" in upper or lower case switches on. Anything else, a missing value included, gives 0,
    // so a request must carry both switches or it turns the other off.
    const auto isOn = [&](std::string_view key) {
        return engine::ToLower(arguments[key].Text()) == "true" ? 1 : 0;
    };
    // Kept between 1 and the highest level of an account, so that the guild does not ask for a
    // level that nobody can reach.
    guild.Settings()["_RequiredLevel"] = arguments["limitLV"].NumberIn(
        1, player.world.OnlyRow("GeneralInfo")["Account"]["LimitLevel"].Number());
    guild.Settings()["_IsApproval"] = isOn("isApprove");
    guild.Settings()["_IsAutoBossStart"] = isOn("isAutoBossStart");
    guild.Write("SETTING", {{"mid", MemberId(player)}});
}

void UpdateNotice(Player& player, Data arguments) {
    constexpr int LongestNotice = 120;
    Guild guild = GuildLedBy(player, {Role::Leader, Role::Elder});
    std::string notice(engine::Trim(arguments["notice"].Text()));
    // Line breaks, tabs and other control characters become spaces, so the notice stays on one
    // line. The letter is taken as unsigned because bytes of accented letters can be negative as
    // plain char and would then be replaced, too.
    std::ranges::replace_if(
        notice, [](unsigned char letter) { return letter < ' '; }, ' ');
    // Measured by Length16 and not in bytes, so that letters of several bytes do not use up the
    // room sooner.
    Require(engine::Length16(notice) <= LongestNotice, "That does not fit on the board.");
    guild.Settings()["@Notice"] = notice;
    guild.Tell("CHANGE_NOTICE", {{"mid", MemberId(player)}});
    guild.Write("NOTICE", {{"mid", MemberId(player)}});
}

void Attend(Player& player, Data) {
    Guild guild = GuildOf(player);
    const std::string member = MemberId(player);
    guild.Attend(member);
    GuildDeeds(player)["attend"] = 1;
    player.Count("guild_attend");
    // A rival who leads knows whom to rely on.
    engine::JsonObject& times = ObjectAt(guild.Notes(), "attended");
    Increase(times, member, 1);
    const bool isReliable =
        engine::Get<int>(times, member) >= player.world.Setting("Guilds")["AttendancesOfAnElder"].Number();
    // A negative number marks a rival as leader; guilds led by players choose their elders through
    // SetRole. The count above is compared with >=, so if the fifth attendance would suffice but
    // the elders' places are full, the sixth tries again.
    if (isReliable && PlayerNumber(guild.LeaderId()) < 0 && guild.RoleOf(member) == Role::Member &&
        guild.Count(Role::Elder) < Rules(player, "Base")["MaxSenior"].Number()) {
        guild.SetRole(member, Role::Elder);
        guild.Tell(
            "ROLE_UP",
            {{"from", guild.LeaderId()}, {"to", member}, {"prerole", Role::Member}, {"role", Role::Elder}});
    }
}

// The rows by how many have attended: those behind "10|20".
std::vector<std::pair<int, Data>> AttendanceRewards(const Player& player) {
    std::vector<std::pair<int, Data>> rows;
    // "10|20" gives 10, a key without a bar is read whole, and one that is no number gives 0.
    for (const auto& [range, rewards] : Rules(player, "Attendence")["Reward"].Members())
        rows.emplace_back(engine::ParseNumber<int>(range.substr(0, range.find('|'))).value_or(0), rewards);
    // Sorted as numbers, since as text "100|" would come before "20|". ClaimAttendance depends on
    // this order, because a checkpoint is a place in it.
    std::ranges::sort(rows, {}, &std::pair<int, Data>::first);
    return rows;
}

void ClaimAttendance(Player& player, Data arguments) {
    constexpr int TooFew = 4091, TakenAlready = 4092, AttendedElsewhere = 4095;
    Guild guild = GuildOf(player);
    engine::JsonObject& today = guild.Today(MemberId(player));
    Require(Data(today)[DayOf::MayTakeRewards].Number() > 0, "You have attended in another guild today.",
            AttendedElsewhere);
    const std::vector<std::pair<int, Data>> rows = AttendanceRewards(player);
    // Checkpoints count from 1, hence the - 1 below.
    const auto checkpoint =
        static_cast<size_t>(arguments["checkpoint"].NumberIn(1, static_cast<int>(rows.size())));
    const auto& [needed, rewards] = rows[checkpoint - 1];
    Require(guild.Attendances() >= needed, "Too few have attended today.", TooFew);
    // It is never longer than the highest that was claimed, or clients take the others for claimed, too.
    engine::JsonArray& claimed = ListAt(today, DayOf::RewardsTaken);
    // Grown just as far as needed: if the first was taken and the third is claimed, [1] becomes
    // [1, 0, 0] and then [1, 0, 1]. The second can still be claimed later, as its 0 shows.
    if (claimed.size() < checkpoint) claimed.resize(checkpoint, 0);
    Require(Data(claimed[checkpoint - 1]).Number() == 0, "This reward has been taken already.", TakenAlready);
    claimed[checkpoint - 1] = 1;
    Reward reward;
    // An entry has three pieces, the middle one being the lowest VIP level and the last the number
    // that is rolled: "x_3_77" rolls 77 from VIP 3 on. Players below VIP 1 count as 1. The entries
    // that fit are added up, and those with another number of pieces are passed over.
    for (const Data entry : rewards.Items()) {
        const std::vector<std::string> pieces = entry.Pieces('_');
        if (pieces.size() == 3 &&
            engine::ParseNumber<int>(pieces[1]).value_or(0) <= std::max(player.Vip(), 1))
            reward.Add(Reward::Roll(player.world, engine::ParseNumber<int>(pieces[2]).value_or(0)));
    }
    player.happenings["RewardInfo"] = player.Grant(reward);
}

// The row of that level, which the player's VIP allows and has paid for.
Data BuyPack(Player& player, std::string_view section, std::string_view vipKey, Data level) {
    for (const Data row : Rules(player, section).Items()) {
        if (row["_Level"].Number() != level.Number()) continue;
        // The VIP row says how high a level may be bought. The first is open to everybody, even
        // where that value is 0 or missing.
        Require(row["_Level"].Number() <= std::max(player.VipRow()[vipKey].Number(), 1),
                "Your VIP level does not allow that.");
        // A row may ask for both currencies.
        for (const char* currency : {"Gold", "Diamond"})
            player.Pay(currency, row["Price"][currency].Number());
        return row;
    }
    throw Refusal{400, "There is no such thing in this game."};
}

void SendWish(Player& player, Data arguments) {
    Guild guild = GuildOf(player);
    const std::string own = MemberId(player), target = arguments["targetID"].Text();
    Require(guild.Has(target) && target != own, "That is no member of your guild.");
    // One wish a day: MayWish is set to 0 below, after the pack has been paid for.
    Require(engine::Get<int>(guild.Today(own), DayOf::MayWish) > 0, "You have wished somebody well today.");
    const Data pack = BuyPack(player, "Wish", "GuildWish", arguments["levelID"]);
    const int level = pack["_Level"].Number();
    engine::JsonObject &today = guild.Today(own), &other = guild.Today(target);
    today[DayOf::MayWish] = 0;
    today[DayOf::WishedTo] = target;
    today[DayOf::WishedToLevel] = level;
    // A later wish replaces an earlier one that is still unanswered, so the reply goes by the
    // latest. Once the target has replied, the marks stay as they were, though the gift is still
    // mailed.
    if (!Data(other)[DayOf::HasReplied]) {
        other[DayOf::WishedBy] = own;
        other[DayOf::WishedByLevel] = level;
    }
    GuildDeeds(player)["wish"] = 1;
    player.Grant(Reward::Read(pack["MyReward"]));
    // The target need not be playing now, so the partner's share comes by mail, while the sender
    // gets his at once.
    Mail(player.world.Meet(target), {.title = "_mail_guildWish",
                                     .content = "_mail_guildWishContent",
                                     .sender = engine::Plain(player["Name"].Text()),
                                     .tags = {"guild"},
                                     .gift = Reward::Read(pack["PartnerReward"])});
    guild.Tell("WISH", {{"from", own}, {"to", target}});
    guild.Write("WISH", {{"from", own}, {"to", target}, {"level", level}});
}

void ReplyWish(Player& player, Data arguments) {
    Guild guild = GuildOf(player);
    const std::string own = MemberId(player);
    const Data today = guild.Today(own);
    // Three things must hold: somebody has wished, no reply has been given, and MayReply is still
    // above 0.
    Require(today[DayOf::WishedBy] && !today[DayOf::HasReplied] && today[DayOf::MayReply].Number() > 0,
            "Nobody waits for your answer.");
    const Data pack = BuyPack(player, "Reply", "GuildReply", arguments["levelID"]);
    Reward reward = Reward::Read(pack["MyReward"]);
    // The reward has two parts. Whoever was wished well at level 2 and replies at level 1 gets
    // MyReward of the first "Reply" row and ReplyReward of the "Wish" row of level 2.
    for (const Data wish : Rules(player, "Wish").Items()) {
        if (wish["_Level"].Number() == today[DayOf::WishedByLevel].Number())
            reward.Add(Reward::Read(wish["ReplyReward"]));
    }
    // Either mark prevents a second reply. HasReplied also keeps SendWish from overwriting the
    // wish that was answered.
    guild.Today(own)[DayOf::MayReply] = 0;
    guild.Today(own)[DayOf::HasReplied] = true;
    GuildDeeds(player)["reply"] = 1;
    player.Grant(reward);
    guild.Write("REPLY", {{"from", own}, {"level", pack["_Level"].Number()}});
}

void DonateItems(Player& player, Data arguments) {
    Guild guild = GuildOf(player);
    const Data mission = guild.Mission();
    // The client names the task that it showed, so that gifts do not go to a mission that has
    // since taken its place.
    Require(arguments["taskID"].Text() == mission["_ID"].Text(),
            "Your guild works on something else by now.");
    // The gifts come as JSON within a text, with counts by item. Text that cannot be read becomes
    // null, which has no members, and ends in the refusal after the loop.
    const engine::Json gifts = engine::ParseJson(arguments["donateItems"].Text()).value_or(nullptr);
    // What the mission still lacks. With Turn 50 and 45 done, 5 are wanted: of 3 and then 4
    // offered, the loop takes 3 and 2.
    const int wanted = mission["Turn"].Number() - guild.MissionProgress();
    int given = 0;
    for (const auto& [item, count] : Data(gifts).Members()) {
        Require(player.world.Row("ItemInfo", item)["Tag"].Text() == mission["Target"].Text(),
                "That is of no use for it.");
        // A neighbour may have given since he looked: he keeps what is no longer wanted.
        const int units = std::min(count.NumberIn(1, mission["Turn"].Number()), wanted - given);
        player.TakeItem(item, units);
        given += units;
    }
    // Reached with 0 when nothing was offered or the mission is already full. Without this, an
    // empty gift would count as a donation.
    Require(given > 0, "That is of no use for it.");
    const int coins = given * mission["DonateReward"]["GuildCoin"].Number();
    // The VIP bonus is in percent and rounded down: 50 coins with a bonus of 15 give 50 + 750 /
    // 100 = 57.
    const Reward thanks{
        .amounts = {{"GuildCoin", coins + coins * player.VipRow()["GuildCoinBonus"].Number() / 100}}};
    guild.Donate(MemberId(player), given);
    player.happenings["RewardInfo"] = player.Grant(thanks);
}

void History(Player& player, Data arguments) {
    // Pages are kept between 0 and 100. Feed answers by a span of time instead and under another
    // key, so the two replies cannot be exchanged.
    player.happenings["ghistory"] = GuildOf(player).History(arguments["page"].NumberIn(0, 100));
}

void Feed(Player& player, Data arguments) {
    player.happenings["ghistoryv2"] =
        GuildOf(player).Feed(arguments["fromTime"].Time(), arguments["toTime"].Time());
}

constexpr Action Actions[] = {
    {"GuildGet", Get},
    {"GuildCreate", Create},
    {"GuildSuggest", Suggest},
    {"GuildSearch", Search},
    {"GuildJoin", Join},
    {"GuildApprove", Approve},
    {"GuildReject", Reject},
    {"GuildRole", SetRole},
    {"GuildKick", Kick},
    {"GuildLeave", Leave},
    {"GuildCheckName", CheckName},
    {"GuildChangeName", ChangeName},
    {"GuildChangeAvatar", ChangeAvatar},
    {"GuildUpdateSetting", UpdateSetting},
    {"GuildUpdateNotice", UpdateNotice},
    {"GuildAttendence", Attend},
    {"GuildAttendenceReward", ClaimAttendance},
    {"GuildSendWish", SendWish},
    {"GuildReplyWish", ReplyWish},
    {"GuildDonateItem", DonateItems},
    {"GuildHistory", History},
    {"GuildHistoryV2", Feed},
};

}  // namespace

// The table lives as long as the program, so the span stays valid for whoever keeps it.
std::span<const Action> GuildActions() { return Actions; }

}  // namespace devserver
