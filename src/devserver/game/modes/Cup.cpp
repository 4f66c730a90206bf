/*
 * Moves a player's tournament through its states by the clock, whenever it is called. AdvanceCup
 * repeats Step until nothing is due: from no state to INIT, then PREPARE and BATTLE for each
 * round, then END, and back to no state. All of it is kept in the shared JSON object that CupOf
 * returns, so each call goes on where the last one stopped. In BATTLE the cup waits for the
 * player's own match, which NextCupBattle offers and SettleCupBattle notes one battle at a time;
 * DecideMatch plays the others.
 */
#include "devserver/game/modes/Cup.h"

#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::JsonArray;
using engine::JsonObject;

constexpr char Mode[] = "cup";
// Three rounds bring 8 players down to 4, 2 and 1. With 2 wins needed, a match has at most 3
// battles, one for each team of a side.
constexpr int Players = 8, Rounds = 3, WinsNeeded = 2;
// A cup opened at 12:00 enters PREPARE at 12:10 and BATTLE at 12:12, and the player can fight from
// 12:13.
constexpr int64_t UntilFirstRound = 10 * Minute, ToPrepare = 2 * Minute, ToFight = Minute;
// UntilForgotten is the longest wait of all states. AdvanceCup relies on that when it bounds
// "next".
constexpr int64_t UntilForgotten = 30 * Minute, BetweenCups = 10 * Minute;

std::string StateOf(const JsonObject& cup) { return Data(cup)["state"].Text(); }

void Enter(JsonObject& cup, const char* state, int64_t until) {
    cup["state"] = state;
    cup["next"] = until;
}

// The score is not stored but counted from the battles each time, so the two cannot disagree.
int ScoreOf(Data match, const char* side) {
    const std::vector<Data> battles = match["battles"].Items();
    return static_cast<int>(
        std::ranges::count(battles, side, [](Data battle) { return battle["win"].Text(); }));
}

bool IsDecided(Data match) { return std::max(ScoreOf(match, "A"), ScoreOf(match, "B")) == WinsNeeded; }

// Holds only for a decided match: at 1 to 1 it would name b.
int WinnerOf(Data match) { return match[ScoreOf(match, "A") == WinsNeeded ? "a" : "b"].Number(); }

// One of which a part was lost cannot go on.
bool IsWhole(Data cup) {
    const auto isPlace = [](Data place) { return 1 <= place.Number() && place.Number() <= Players; };
    const auto isWhole = [&](Data match) {
        const std::vector<Data> battles = match["battles"].Items();
        // A battle whose "win" is neither A nor B makes the sum fall short: a score of 1 to 0 with
        // 2 battles noted means that something was lost.
        return isPlace(match["a"]) && isPlace(match["b"]) &&
               ScoreOf(match, "A") + ScoreOf(match, "B") == std::ssize(battles);
    };
    return cup["players"].Items().size() == Players && std::ranges::all_of(cup["matches"].Items(), isWhole);
}

// Places in the bracket count from 1, and the player has the first.
Player& PlayerAt(World& world, const JsonObject& cup, int place) {
    return world.Meet(Data(cup)["players"].Items().at(static_cast<size_t>(place - 1)).Text());
}

// In the order of the matches, which keeps the order of the bracket. Every match of the round must
// be decided.
std::vector<int> WinnersOf(const JsonObject& cup, int round) {
    std::vector<int> winners;
    for (const Data match : Data(cup)["matches"].Items()) {
        if (match["round"].Number() == round) winners.push_back(WinnerOf(match));
    }
    return winners;
}

// Whoever stands side by side meets.
void BeginRound(JsonObject& cup, int round) {
    std::vector<int> places(Players);
    std::iota(places.begin(), places.end(), 1);
    // If 1, 4, 5 and 8 have won the first round, 1 meets 4 and 5 meets 8 in the second.
    if (round > 1) places = WinnersOf(cup, round - 1);
    cup["round"] = round;
    for (size_t match = 0; match + 1 < places.size(); match += 2) {
        const std::string id = engine::Format("{0}.{1}.{2}", Data(cup)["id"].Text(), round, match / 2 + 1);
        ListAt(cup, "matches")
            .push_back({{"id", id}, {"round", round}, {"a", places[match]}, {"b", places[match + 1]}});
    }
    // Counts from the end of the state before, not from now. If INIT ended an hour ago, PREPARE
    // and BATTLE are over as well, and one call of AdvanceCup catches up with both.
    Enter(cup, "PREPARE", Data(cup)["next"].Time() + ToPrepare);
}

void NoteBattle(JsonObject& match, const Team& teamA, const Team& teamB, const BoutResult& result,
                int64_t time) {
    ListAt(match, "battles")
        .push_back({{"win", result.attackerWins ? "A" : "B"},
                    {"replay", result.replay},
                    {"time", time},
                    {"teamA", engine::Join(teamA, "|")},
                    {"teamB", engine::Join(teamB, "|")}});
}

// Among rivals a die decides.
void DecideMatch(World& world, const JsonObject& cup, JsonObject& match) {
    const Player& a = PlayerAt(world, cup, Data(match)["a"].Number());
    const Player& b = PlayerAt(world, cup, Data(match)["b"].Number());
    const std::vector<Team> teamsA = TeamsForCup(a), teamsB = TeamsForCup(b);
    // NoteBattle changes the score that IsDecided reads, so this ends after 2 or 3 battles and the
    // index stays below TeamsInCup. A match that is already decided is left as it is, which lets
    // Step pass those of earlier rounds too.
    for (size_t battle = 0; !IsDecided(match); ++battle) {
        const Team &teamA = teamsA[battle], &teamB = teamsB[battle];
        const bool wins =
            WinsByDie(world, TeamPower(world, a.profile, teamA), TeamPower(world, b.profile, teamB));
        NoteBattle(match, teamA, teamB, {wins, ReplayKey(a)}, world.Now());
    }
}

// The match of the present round in which the player stands, if it is not decided.
JsonObject* OpenMatchOf(JsonObject& cup) {
    for (engine::Json& entry : ListAt(cup, "matches")) {
        const Data match = entry;
        const bool isHis = match["a"].Number() == 1;  // the first place never changes sides
        if (isHis && match["round"].Number() == Data(cup)["round"].Number() && !IsDecided(match))
            return &entry.as_object();
    }
    return nullptr;
}

// Only a decided match that the first place has lost puts the player out; an open one does not
// count against him.
bool IsStillIn(const JsonObject& cup) {
    const std::vector<Data> matches = Data(cup)["matches"].Items();
    return std::ranges::none_of(matches, [](Data match) {
        return match["a"].Number() == 1 && IsDecided(match) && WinnerOf(match) != 1;
    });
}

void SendPrize(const Player& player, const JsonObject& cup) {
    // One for each number of rounds that he can have won.
    const Reward prizes[] = {
        {.amounts = {{"Gold", 800}}},
        {.amounts = {{"Gold", 1500}, {"Diamond", 5}}},
        {.amounts = {{"Gold", 2500}, {"Diamond", 15}}},
        {.amounts = {{"Gold", 4000}, {"Diamond", 30}}, .items = std::vector<std::string>(4, "sou_almighty")}};
    size_t wins = 0;
    // The first place is among the winners of each round that he has won. Two rounds won and the
    // final lost make 2, and so prizes[2].
    for (int round = 1; round <= Rounds; ++round) wins += std::ranges::count(WinnersOf(cup, round), 1) > 0;
    Mail(player, {.title = "_mail_cupPrizeTitle",
                  .content = engine::Format("_mail_cupPrize{0}", wins),
                  .tags = {"tournament"},
                  .gift = prizes[wins]});
}

void Open(Player& player, JsonObject& cup) {
    World& world = player.world;
    const int number = Data(cup)["number"].Number() + 1;
    const std::string id = engine::Format("{0}-{1}", AccountId(player.id), number);
    const int level = std::min(player["Level"].Number(), Rivals / RivalsALevel);
    JsonArray players{AccountId(player.id)};
    // For level 20 the rivals are of levels 14 to 20, in the places 2 to 8, so the first opponent
    // is the one of the lowest level.
    for (int behind = Players - 2; behind >= 0; --behind)
        players.push_back(engine::Json(AccountId(RivalOfLevel(world, level - behind).id)));
    cup = {{"id", id}, {"number", number}, {"created", world.Now()}, {"round", 0}, {"players", players}};
    Enter(cup, "INIT", world.Now() + UntilFirstRound);
    Mail(player, {.title = "_mail_cupTitle",
                  .content = "_mail_cupWords",
                  .tags = {"tournament", "tournament_init"},
                  .details = {{"tour_id", id}},
                  .recurs = true});
    world.Notify(player.id, "ut");
}

// Takes the cup one step on; false when nothing is due. A night's absence leads through all rounds at once.
bool Step(Player& player, JsonObject& cup) {
    World& world = player.world;
    const std::string state = StateOf(cup);
    const int64_t due = Data(cup)["next"].Time();
    const int round = Data(cup)["round"].Number();
    if (due > world.Now()) return false;
    if (state.empty()) {
        Open(player, cup);
    } else if (state == "INIT") {
        BeginRound(cup, 1);
    } else if (state == "PREPARE") {
        Enter(cup, "BATTLE", due + ToFight);
    } else if (state == "END") {
        // The number outlives the cup, so that the next one gets another id. As the state is gone,
        // Step comes to Open once the pause is over.
        cup = {{"number", Data(cup)["number"].Number()}, {"next", world.Now() + BetweenCups}};
    } else {
        // However late it is, the cup stays here until the player has fought out his match. Once
        // he has lost one he stands in none of the later rounds, and they run through without him.
        if (OpenMatchOf(cup)) return false;
        for (engine::Json& match : ListAt(cup, "matches")) DecideMatch(world, cup, match.as_object());
        if (round < Rounds) {
            BeginRound(cup, round + 1);
        } else {
            // Counts from now, unlike the rounds, so that the result can be seen for the full half
            // hour even after a long absence.
            Enter(cup, "END", world.Now() + UntilForgotten);
            SendPrize(player, cup);
        }
    }
    return true;
}

}  // namespace

JsonObject& CupOf(Player& player) { return player.world.Shared("cup:" + AccountId(player.id)); }

void AdvanceCup(Player& asker) {
    const int opens = asker.world.Find("UnlockProgression", "ID", "Unlock_Arena")["Lv"].Number();
    if (asker["Level"].Number() < opens) return;
    JsonObject& cup = CupOf(asker);
    // Dropping everything but the number takes the state away too, so Step begins a new cup
    // instead of going on with a damaged one.
    if (!StateOf(cup).empty() && !IsWhole(cup)) cup = {{"number", Data(cup)["number"].Number()}};
    // The clock may have been put back.
    const int64_t latest = asker.world.Now() + UntilForgotten;
    // No state lasts longer than this, so a later end comes from a clock that ran ahead. Without
    // the bound the cup would stand still until that time.
    if (Data(cup)["next"].Time() > latest) cup["next"] = latest;
    while (Step(asker, cup)) {
    }
    const bool isAhead = StateOf(cup) == "INIT" || StateOf(cup) == "PREPARE";
    SetBadge(asker, "tour", isAhead && IsStillIn(cup) ? 1 : 0);
}

std::vector<Team> TeamsForCup(const Player& player) {
    std::vector<Team> teams;
    for (const Data team : player["_server"]["cupTeams"].Items()) teams.push_back(team.Pieces());
    // A choice of fewer or more teams is neither filled up nor cut: all of them are dealt instead.
    return teams.size() == TeamsInCup ? teams : DealTeams(player, TeamsInCup);
}

void ChooseTeamsForCup(Player& player, const std::vector<Team>& teams) {
    JsonArray chosen;
    for (const Team& team : teams) chosen.push_back(engine::Json(engine::Join(team, "|")));
    player.Notes()["cupTeams"] = std::move(chosen);
}

std::optional<Bout> NextCupBattle(Player& player) {
    JsonObject& cup = CupOf(player);
    // The fight opens when the minute of BATTLE is over, not when it begins. AdvanceCup leaves the
    // cup in this state for as long as the player's match is open.
    const bool isDue = StateOf(cup) == "BATTLE" && Data(cup)["next"].Time() <= player.world.Now();
    const JsonObject* match = isDue ? OpenMatchOf(cup) : nullptr;
    if (!match) return std::nullopt;
    // The number of battles noted is the index of the next team. After a win and a defeat it is 2,
    // and both sides send their third team.
    const size_t battle = Data(*match)["battles"].Items().size();
    const Player& rival = PlayerAt(player.world, cup, Data(*match)["b"].Number());
    return Bout{.mode = Mode,
                .seed = player.world.Roll(std::numeric_limits<int>::max()),
                .attacker = ProfileOfTeam(player, TeamsForCup(player)[battle]),
                .defender = ProfileOfTeam(rival, TeamsForCup(rival)[battle])};
}

void SettleCupBattle(Player& player, const Bout& bout, const BoutResult& result) {
    JsonObject* match = OpenMatchOf(CupOf(player));
    if (!match) return;
    // Read from the profiles that have fought, because the teams chosen for the cup may have
    // changed since the bout was made.
    const auto teamOf = [](Data profile) { return profile["Arena"]["ListDefenseCharacterID"].Pieces('_'); };
    NoteBattle(*match, teamOf(bout.attacker), teamOf(bout.defender), result, player.world.Now());
    // Must follow the note: a battle that decides the match lets Step play the others and begin
    // the next round at once. After any other battle Step stops at the open match.
    AdvanceCup(player);
}

}  // namespace devserver
