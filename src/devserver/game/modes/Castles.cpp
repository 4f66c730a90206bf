#include "devserver/game/modes/Castles.h"

#include "devserver/game/modes/History.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Dates.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

constexpr char Mode[] = "castle_notice", Battles[] = "CastleHistoryIndividual";
constexpr char TotalBoard[] = "castle:total";
constexpr int64_t SiegeTime = 5 * Minute, Truce = 10 * Minute, BetweenSieges = 2 * Hour;
// So that rivals besiege the castles one after the other.
constexpr int64_t BetweenCastles = 40 * Minute;

std::string BoardOf(int64_t day) { return engine::Format("castle:{0}", day); }

JsonArray Write(const std::vector<Team>& teams) {
    JsonArray lists;
    for (const Team& team : teams) lists.push_back(JsonArray(team.begin(), team.end()));
    return lists;
}

std::vector<Team> Read(Data lists) {
    std::vector<Team> teams;
    for (const Data list : lists.Items()) {
        Team& team = teams.emplace_back();
        for (const Data id : list.Items()) team.push_back(id.Text());
    }
    return teams;
}

void AddFame(Player& lord, int fame, int64_t day) {
    // The clock may have gone back over midnight.
    if (day == lord.world.Now() / Day) day = lord.world.Today();
    for (const std::string& board : {std::string(TotalBoard), BoardOf(day)})
        SetScore(lord.world, board, lord.id, ScoreOf(lord.world, board, lord.id) + fame);
    if (lord.IsRival()) return;
    lord.profile["TotalCastleScore"] = ScoreOf(lord.world, TotalBoard, lord.id);
    JsonArray& days = ListAt(lord.Notes(), "fameDays");
    if (days.empty() || Data(days.back()).Time() != day) days.push_back(day);
}

// Pays for the last day that is over; earlier ones are forfeited.
void MailFame(Player& player) {
    if (!player["_server"]["fameDays"]) return;
    JsonArray& days = ListAt(player.Notes(), "fameDays");
    const int today = player.world.Today();
    // Those of a clock that ran ahead.
    EraseIf(days, [&](Data day) { return day.Time() > today; });
    const auto open = std::ranges::find_if(days, [&](Data day) { return day.Time() == today; });
    if (open == days.begin()) return;
    const int64_t last = Data(*std::prev(open)).Time();
    days.erase(days.begin(), open);
    const int rank = RankOf(player.world, BoardOf(last), player.id);
    Mail(player, {.title = "_mail_castleTitle",
                  .content = "_mail_castleWords",
                  .arguments = {{"place", rank}},
                  .gift = Reward::Read(PrizeOfRank(player.world.OnlyRow("CastleDailyReward"), rank))});
}

}  // namespace

Castle::Castle(World& world, std::string node)
    : mWorld(world),
      mNode(std::move(node)),
      mRow(world.Find("CastleNode", "_NodeID", mNode)),
      mState(world.Shared("castle:" + mNode)) {
    Require(bool(mRow), "There is no such castle.");
    const bool isLordGone = !LordID().empty() && !mWorld.Knows(PlayerNumber(LordID()));
    if (isLordGone) mState.clear();
    if (mState.empty()) Found();
}

void Castle::Found() {
    mState["due"] = mWorld.Now() + BetweenSieges + (mRow["Chapter"].Number() - 1) * BetweenCastles;
    // When only the castle's own document was lost, its lord still knows of it.
    Query lord(mWorld.database,
               "select id from player where id > 0"
               " and case when json_valid(profile) then json_extract(profile, ?) end is not null",
               {engine::Format("$.Castle.\"{0}\"", mNode)});
    if (lord.Next()) return SetLord(lord.Integer(0), mWorld.Now());
    if (mWorld.Setting("Castles")["Lords"][mNode]["StandsEmpty"].Number()) return;
    // So he already has a day's fame.
    SetLord(AnyRival().id, mWorld.Now() - Day);
}

void Castle::SetLord(int64_t lord, int64_t since) {
    constexpr size_t MostLords = 20;
    mState["lord"] = AccountId(lord);
    mState["since"] = since;
    mState["hours"] = 0;
    JsonArray& lords = ListAt(mState, "lords");
    lords.insert(lords.begin(), JsonObject{{"nodeID", mRow["_NodeID"].Number()},
                                           {"mejid", AccountId(lord)},
                                           {"time", DateText(since)}});
    if (lords.size() > MostLords) lords.pop_back();
}

std::string Castle::LordID() const { return Data(mState)["lord"].Text(); }

Player* Castle::Lord() const { return LordID().empty() ? nullptr : &mWorld.Meet(LordID()); }

bool Castle::IsHeldByRival() const { return PlayerNumber(LordID()) < 0; }

bool Castle::IsHeldBy(const Player& player) const { return LordID() == AccountId(player.id); }

std::vector<Team> Castle::Defenders() const {
    const Player* lord = Lord();
    if (!lord) return {};
    return lord->IsRival() ? DealTeams(*lord, TeamsOfSiege) : Read((*lord)["Castle"][mNode]["Defends"]);
}

JsonObject Castle::LordProfile() const {
    const Player* lord = Lord();
    return lord ? ProfileAt(*lord, mNode, Defenders(), Data(mState)["since"].Time()) : JsonObject();
}

// Rivals come at their hours, also when nobody watches.
int64_t Castle::BusyUntil(const Player& asker) const {
    const Data siege = Data(mState)["siege"];
    if (siege["by"].Text() != AccountId(asker.id) && siege["end"].Time() > mWorld.Now())
        return siege["end"].Time();
    const bool isRivalThere = !LordID().empty() && Due() <= mWorld.Now() && mWorld.Now() < Due() + SiegeTime;
    return isRivalThere ? Due() + SiegeTime : 0;
}

void Castle::Besiege(const Player& player) {
    const int64_t end = mWorld.Now() + SiegeTime;
    mState["siege"] = {{"by", AccountId(player.id)}, {"end", end}};
    mState["due"] = std::max(Due(), mWorld.Now() + Truce);
    Tell({{"t", "castlematchbegin"}, {"end", end}});
}

void Castle::Relieve() {
    mState.erase("siege");
    Tell({{"t", "castlematchend"}, {"st", "lose"}});
}

void Castle::Crown(Player& lord, const std::vector<Team>& defenders, int64_t time) {
    JsonObject notice{{"t", "castlematchend"}, {"st", "win"}, {"me", engine::Plain(lord["Name"].Text())}};
    if (Player* former = Lord()) {
        notice["tar"] = engine::Plain((*former)["Name"].Text());
        ObjectAt(former->profile, "Castle").erase(mNode);
    }
    mState.erase("siege");
    SetLord(lord.id, time);
    if (!lord.IsRival()) {
        ObjectAt(lord.profile, "Castle")[mNode] = {{"Begin", time}, {"Defends", Write(defenders)}};
        // Rivals leave him time to choose his guards, and the weaker one comes first.
        mState["due"] = time + BetweenSieges;
        mState["sieges"] = 0;
    }
    AddFame(lord, mRow["Value"].Number(), time / Day);
    // Old news would only keep the fresh ones waiting.
    if (time > mWorld.Now() - SiegeTime) Tell(std::move(notice));
}

void Castle::Tell(JsonObject notice) const {
    notice["nod"] = mRow["_NodeID"].Number();
    mWorld.Notify(Everybody, notice);
}

// Rivals make up for the sieges of a day. A player who was away owes only the last that is over.
int64_t Castle::Due() const {
    const int64_t longest = IsHeldByRival() ? Day : BetweenSieges + SiegeTime;
    const int64_t due = Data(mState)["due"].Time(), late = mWorld.Now() - longest - due;
    return late < 0 ? due : due + (late / BetweenSieges + 1) * BetweenSieges;
}

Player& Castle::AnyRival() const {
    const Data lords = mWorld.Setting("Castles")["Lords"][mNode];
    const int from = lords["From"].Number(1), to = lords["To"].Number(1);
    return RivalOfLevel(mWorld, from + mWorld.Roll(to - from + 1));
}

// Only when something has happened is the lord himself looked up.
void Castle::CatchUp() {
    // A clock that is put right may leap by years.
    constexpr int64_t MostHours = 30 * Day / Hour;
    if (LordID().empty()) return;
    // The clock may have been put back. Each castle keeps its hours.
    if (const int64_t wait = Due() - mWorld.Now(); wait > Day)
        mState["due"] = mWorld.Now() + BetweenSieges + wait % BetweenSieges;
    const int64_t since = Data(mState)["since"].Time(), held = (mWorld.Now() - since) / Hour;
    const int64_t counted = Data(mState)["hours"].Time();
    std::map<int64_t, int> fame;
    for (int64_t hour = std::max(counted, held - MostHours) + 1; hour <= held; ++hour)
        fame[(since + hour * Hour) / Day] += mRow["Value"].Number();
    for (const auto& [day, earned] : fame) AddFame(*Lord(), earned, day);
    // Hours that the clock shows again count once, unless it had run ahead by days.
    const bool wasAhead = held >= 0 && counted > held + Day / Hour;
    if (held > counted || wasAhead) mState["hours"] = held;
    while (IsHeldByRival() && IsSiegeOwed()) PassSiege();
}

void Castle::PassSiege() {
    constexpr int OnceIn = 3;
    const int64_t time = CountSiege();
    Player& rival = AnyRival();
    if (mWorld.Roll(OnceIn) == 0 && !IsHeldBy(rival)) Crown(rival, {}, time);
}

bool Castle::IsSiegeOwed() const { return Due() + SiegeTime <= mWorld.Now(); }

int64_t Castle::CountSiege() {
    const int64_t time = Due() + SiegeTime;
    mState["due"] = Due() + BetweenSieges;
    mState["sieges"] = Data(mState)["sieges"].Number() + 1;
    // By a clock that ran ahead, he has become lord on a day to come.
    mState["since"] = std::min(Data(mState)["since"].Time(), time);
    return time;
}

// A rival who is weaker than the lord, and the next time one who is stronger.
Player& Castle::Besieger(const Player& lord) const {
    constexpr int Weak = 70, Strong = 140;
    const int percent = Data(mState)["sieges"].Number() % 2 == 0 ? Weak : Strong;
    return RivalOfPower(mWorld, TeamPower(mWorld, lord.profile) * percent / 100);
}

void ClaimCastle(Player& player, const std::string& node) {
    if (!player.world.Find("CastleNode", "_NodeID", node)) return;
    Castle castle(player.world, node);
    if (!castle.Lord()) castle.Crown(player, std::vector<Team>(TeamsOfSiege), player.world.Now());
}

void AdvanceCastles(Player& asker) {
    for (const Data row : asker.world.Table("CastleNode").Items())
        Castle(asker.world, row["_NodeID"].Text()).CatchUp();
    MailFame(asker);
}

std::optional<Bout> NextSiege(Player& target) {
    for (const auto& [node, held] : target["Castle"].Members()) {
        const Castle castle(target.world, node);
        if (!castle.IsHeldBy(target) || !castle.IsSiegeOwed()) continue;
        const Player& rival = castle.Besieger(target);
        return Bout{.mode = Mode,
                    .seed = target.world.Roll(std::numeric_limits<int>::max()),
                    .attacker = ProfileAt(rival, node, DealTeams(rival, TeamsOfSiege)),
                    .defender = castle.LordProfile()};
    }
    return std::nullopt;
}

void SettleSiege(Player& target, const Bout& bout, const BoutResult& result) {
    const Data attacker = bout.attacker, defender = bout.defender;
    const std::string node = defender["Castle"].Members().front().first;
    Castle castle(target.world, node);
    // While they fought he may have lost it, or another player has come and the rival waits.
    if (!castle.IsHeldBy(target) || !castle.IsSiegeOwed()) return;
    Player& rival = target.world.Meet(attacker["_id"].Text());
    castle.CountSiege();
    BookAttack({.mode = Mode,
                .attacker = rival,
                .defender = target,
                .attackers = AllOf(Read(attacker["Castle"][node]["Defends"])),
                .defenders = AllOf(Read(defender["Castle"][node]["Defends"])),
                .attackerWins = result.attackerWins,
                .replay = result.replay,
                .time = target.world.Now(),
                .more = {{"nodeID", castle.Row()["_NodeID"].Number()}}});
    if (result.attackerWins) castle.Crown(rival, {}, target.world.Now());
    // Rivals attack last in a request, so this answer may hold the history from before.
    if (target.happenings.contains(Battles)) target.happenings[Battles] = ShowHistory(target, Mode);
}

JsonObject ProfileAt(const Player& player, const std::string& node, const std::vector<Team>& teams,
                     int64_t since) {
    JsonObject shown = ProfileOfTeam(player, AllOf(teams));
    shown["Castle"] = {{node, {{"Begin", since}, {"Defends", Write(teams)}}}};
    shown["TotalCastleScore"] = ScoreOf(player.world, TotalBoard, player.id);
    return shown;
}

Team AllOf(const std::vector<Team>& teams) {
    Team everybody;
    for (const Team& team : teams) everybody.insert(everybody.end(), team.begin(), team.end());
    return everybody;
}

}  // namespace devserver
