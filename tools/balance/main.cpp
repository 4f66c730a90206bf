// Fights the campaign, the bouts of the arena, robberies, assaults, sieges and the guild's boss with the
// teams that players will have, and prints wins and times beside their targets.
#include "Battle.h"
#include "engine/Text.h"

#include <fmt/format.h>

#include <thread>

namespace {

constexpr int FirstNodeID = 20000, FirstEliteID = 21000;
constexpr float LatestFirstUltimate = 20;
constexpr int SwapNode = 14;
constexpr float MostSwapChange = 0.2f;

struct Range {
    float least = 0, most = 0;

    bool Holds(float value) const { return value >= least && value <= most; }
    std::string Text() const { return fmt::format("{:.0f}-{:.0f}", least, most); }
};

// One line of the table.
struct Trial {
    std::string team;
    int nodeID;
    Team members;
    std::optional<Range> wins = {};     // percent
    std::optional<Range> seconds = {};  // the median of the battles that were won
    std::vector<int> rivals = {};       // the levels of the neighbours who defend, in turn

    // The teams of neighbours are others each time. One of them also attacks, unless there is a party.
    Battle WithSeed(int seed) const {
        if (rivals.empty()) return {members, {}, nodeID, seed};
        const int rival = rivals[static_cast<size_t>(seed) % rivals.size()];
        const auto attackers = IsCastle(nodeID) ? Teams::Garrison : Teams::Neighbours;
        const auto defenders = nodeID == AssaultNode ? Teams::Household : attackers;
        const bool isParty = members.size() > 1;
        return {isParty ? members : attackers(members.front().level, seed), defenders(rival, -seed), nodeID,
                seed};
    }
};

struct Target {
    const char* team;
    Team (*muster)(int node);
    int firstNode, lastNode;
    Range wins;
    std::optional<Range> seconds = {};
};

// Node 5 is lost on purpose. The steep end of the road is measured day by day.
const Target Targets[] = {
    {"untouched", Teams::Untouched, 2, 4, {90, 100}, Range{50, 90}},
    {"untouched", Teams::Untouched, 6, 8, {90, 100}, Range{50, 90}},
    {"untouched", Teams::Untouched, 9, 12, {20, 80}},
    {"untouched", Teams::Untouched, 13, 16, {0, 9}},
    {"kept-up", Teams::KeptUp, 9, 17, {85, 100}, Range{55, 90}},
    {"even", Teams::Even, 9, 17, {90, 100}, Range{60, 90}},
};

// The days of the first week on which a player should win what holds him the evening before.
struct Climb {
    int day;
    std::vector<int> nodes;
};
const Climb Climbs[] = {{2, {18}}, {3, {19, 20}}, {4, {21}}, {5, {22, 23}}, {6, {24}}};

// A first hero, and the others of its role.
const std::pair<const char*, std::vector<const char*>> Roles[] = {
    {"h2", {"h5", "h7", "h10"}}, {"h18", {"h1", "h6", "h11"}}, {"h3", {"h8", "h9", "h26"}}};
// They have no first hero to be measured against, and take the nuker's place.
constexpr const char* Supporters[] = {"h4", "h12", "h13", "h14"};

struct Tally {
    float wins = 0;
    float seconds = 0;
    float firstUltimates = 0;
    bool areAllFought = true;
};

float Median(std::vector<float> values) {
    std::ranges::sort(values);
    return values.empty() ? 0 : values[values.size() / 2];
}

Tally Count(std::span<const Outcome> outcomes) {
    std::vector<float> seconds, ultimates;
    for (const Outcome& outcome : outcomes) {
        if (outcome.isWon) seconds.push_back(outcome.seconds);
        if (outcome.lastFirstUltimate > 0) ultimates.push_back(outcome.lastFirstUltimate);
    }
    return {100 * static_cast<float>(seconds.size()) / static_cast<float>(outcomes.size()), Median(seconds),
            Median(ultimates), std::ranges::all_of(outcomes, &Outcome::isFought)};
}

class Table {
public:
    Table(int seeds, int processes, std::vector<std::string> wanted)
        : mSeeds(seeds), mProcesses(processes), mWanted(std::move(wanted)) {
        fmt::print("{:<12}{:>6}{:>8}{:>9}{:>9}{:>8}{:>11}\n", "team", "node", "wins %", "target", "seconds",
                   "target", "ultimates");
    }

    // Nothing when the command line has left it out.
    void Show(const Trial& trial) {
        if (IsWanted(trial)) Print(trial, Measure(trial));
    }

    Tally Measure(const Trial& trial) const { return Count(Fight(trial)); }

    // Nobody wins against the guild's boss: it counts how long a team stands, and how much it hurts him.
    void ShowRace(const Trial& trial, Range score) {
        if (!IsWanted(trial)) return;
        std::vector<float> seconds, scores;
        bool isMet = true;
        for (const Outcome& outcome : Fight(trial)) {
            seconds.push_back(outcome.seconds);
            scores.push_back(static_cast<float>(outcome.score));
            isMet &= outcome.isFought && !outcome.isWon;
        }
        isMet &= trial.seconds->Holds(Median(seconds)) && score.Holds(Median(scores));
        mMisses += !isMet;
        fmt::print("{:<12}{:>6}{:>8}{:>9}{:>9.0f}{:>8}  score {:.0f}, {}{}\n", trial.team, trial.nodeID, "",
                   "", Median(seconds), trial.seconds->Text(), Median(scores), score.Text(),
                   isMet ? "" : "  missed");
    }

    bool IsWanted(const Trial& trial) const {
        const std::string name = fmt::format("{}:{}", trial.team, trial.nodeID);
        return mWanted.empty() || std::ranges::any_of(mWanted, [&](const std::string& words) {
                   return name.find(words) != name.npos;
               });
    }

    int Misses() const { return mMisses; }

private:
    std::vector<Outcome> Fight(const Trial& trial) const {
        std::vector<Battle> battles;
        for (int seed = 1; seed <= mSeeds; ++seed) battles.push_back(trial.WithSeed(seed));
        return FightAll(battles, mProcesses);
    }

    void Print(const Trial& trial, const Tally& tally) {
        const bool isMet = (!trial.wins || trial.wins->Holds(tally.wins)) &&
                           (!trial.seconds || trial.seconds->Holds(tally.seconds)) &&
                           tally.firstUltimates <= LatestFirstUltimate;
        mMisses += !isMet || !tally.areAllFought;
        fmt::print("{:<12}{:>6}{:>8.0f}{:>9}{:>9.0f}{:>8}{:>11.0f}{}{}\n", trial.team, trial.nodeID,
                   tally.wins, trial.wins ? trial.wins->Text() : "", tally.seconds,
                   trial.seconds ? trial.seconds->Text() : "", tally.firstUltimates, isMet ? "" : "  missed",
                   tally.areAllFought ? "" : "  with errors");
    }

    const int mSeeds, mProcesses;
    const std::vector<std::string> mWanted;
    int mMisses = 0;
};

// Whichever hero the player picks has to win the first node alone, and the next ones with Dorrowin.
void ShowPicks(Table& table) {
    const Target& first = Targets[0];
    for (const char* hero : {"h2", "h3", "h18"})
        table.Show({std::string("alone ") + hero, FirstNodeID + 1, {{hero}}, first.wins, first.seconds});
    for (int node = first.firstNode; node <= first.lastNode; ++node) {
        const Team team = Teams::Swapped(first.muster(node), "h18", "h3");
        table.Show({"picked h3", FirstNodeID + node, team, first.wins, first.seconds});
    }
}

void ShowNodes(Table& table) {
    for (const Target& target : Targets) {
        for (int node = target.firstNode; node <= target.lastNode; ++node)
            table.Show({target.team, FirstNodeID + node, target.muster(node), target.wins, target.seconds});
    }
}

void ShowClimb(Table& table) {
    for (const auto& [day, nodes] : Climbs) {
        for (const int node : nodes) {
            table.Show({fmt::format("day {}", day), FirstNodeID + node, Teams::OnDay(day), Range{70, 100}});
            table.Show(
                {fmt::format("day {}", day - 1), FirstNodeID + node, Teams::OnDay(day - 1), Range{0, 70}});
        }
    }
}

// The elites fill the days between, and some more. Node 5 has none. A lesson leads to the first of them, for
// whoever has just come to the level at which they open.
void ShowElites(Table& table) {
    constexpr int Level = 11;
    table.Show({fmt::format("level {}", Level), FirstEliteID + 1, Teams::KeptUp(Level), Range{90, 100}});
    constexpr int DayOf[] = {0, 1, 1, 1, 0, 1, 1, 1, 2, 2, 2, 2, 3, 3, 4, 4, 5, 6, 8, 8, 9, 10, 11, 12};
    for (int node = 1; const int day : DayOf) {
        const int nodeID = FirstEliteID + node++;
        if (day > 0) table.Show({fmt::format("day {}", day), nodeID, Teams::OnDay(day), Range{50, 90}});
    }
}

// The crusade's errands, at the levels at which they open.
void ShowErrands(Table& table) {
    constexpr int FirstErrandID = 50100, Errands = 3;
    for (int errand = 0; errand < Errands; ++errand) {
        int node = FirstErrandID + 100 * errand;
        for (const int level : {15, 20, 25}) {
            table.Show({"kept-up", ++node, Teams::KeptUp(level), Range{85, 100}, Range{55, 90}});
            table.Show({"untouched", node, Teams::Untouched(level), Range{0, 29}});
        }
    }
}

void ShowSwaps(Table& table) {
    const Trial first{"swap", FirstNodeID + SwapNode, Teams::Even(SwapNode)};
    if (!table.IsWanted(first)) return;
    const float seconds = table.Measure(first).seconds;
    const Range near{seconds * (1 - MostSwapChange), seconds * (1 + MostSwapChange)};
    const auto show = [&](const char* leaves, const std::string& joins, std::optional<Range> target) {
        table.Show({joins + " swap", first.nodeID, Teams::Swapped(first.members, leaves, joins), {}, target});
    };
    for (const auto& [leaves, others] : Roles) {
        for (const char* joins : others) show(leaves, joins, near);
    }
    for (const char* joins : Supporters) show("h3", joins, {});
}

void ShowBouts(Table& table) {
    constexpr int Green = 10001, Level = 15;
    for (const auto& [name, node] : {std::pair<std::string, int>("bout", Green), {"raid", OrchardNode}}) {
        table.Show({name, node, {{.level = Level}}, Range{35, 65}, Range{25, 45}, {Level}});
        table.Show({name + ", +5", node, {{.level = Level + 5}}, Range{90, 100}, {}, {Level}});
    }
}

// Each takes his neighbour's bases without a potion.
void ShowAssaults(Table& table) {
    const auto show = [&](int level, int theirs, Range wins, std::optional<Range> seconds = {}) {
        table.Show({fmt::format("gates {}:{}", level, theirs),
                    AssaultNode,
                    {{.level = level}},
                    wins,
                    seconds,
                    {theirs}});
    };
    show(9, 5, {85, 100}, Range{0, 55});
    show(14, 9, {70, 100});
    show(20, 15, {70, 100});
    show(9, 9, {0, 24});
    show(15, 15, {0, 24});
    show(30, 21, {60, 90});
}

// The weakest rivals of a war, who have the levels 18 to 21. They defend with the bases of seven tenths of
// that.
void ShowWar(Table& table) {
    table.Show({"war", AssaultNode, Teams::KeptUp(18), Range{60, 80}, {}, {12, 13, 14, 14}});
}

// Before a castle can be besieged, its node is won as an elite. Its lords have the levels that the server
// chooses.
void ShowCastles(Table& table) {
    constexpr int NodesLater = 3;
    const std::vector<int> lords[] = {{9, 10, 11, 12}, {13, 14, 15, 16}, {17, 18, 19, 20}};
    for (size_t castle = 0; castle < std::size(CastleNodes); ++castle) {
        const int node = CastleNodes[castle], comesAt = node % 1000 + NodesLater, level = lords[castle][1];
        table.Show({"castle", node, Teams::KeptUp(comesAt), Range{70, 100}});
        table.Show({"siege", node, {{.level = level}}, Range{35, 65}, Range{20, 40}, {level}});
        table.Show({"prepared", node, Teams::Company(comesAt), Range{60, 90}, {}, lords[castle]});
        table.Show({"unprepared", node, Teams::KeptUp(comesAt), Range{0, 40}, {}, lords[castle]});
    }
}

// The scores are within a quarter of those of equal rivals.
void ShowBoss(Table& table) {
    table.ShowRace({"boss", BossNode, Teams::KeptUp(16), {}, Range{60, 90}}, {17700, 29600});
    table.ShowRace({"boss, +14", BossNode, Teams::KeptUp(30), {}, Range{90, 91}}, {0, 1000000});
}

}  // namespace

int main(int count, char** arguments) {
    int seeds = 100;
    int processes = static_cast<int>(std::thread::hardware_concurrency());
    std::vector<std::string> wanted;
    for (int index = 1; index < count; ++index) {
        const std::string_view word = arguments[index];
        const bool hasNext = index + 1 < count;
        const auto next = [&] { return engine::ParseNumber<int>(arguments[++index]).value_or(0); };
        if (word == "--seeds" && hasNext) {
            seeds = next();
        } else if (word == "--jobs" && hasNext) {
            processes = next();
        } else {
            wanted.emplace_back(word);
        }
    }
    if (seeds < 1 || processes < 1) {
        fmt::print(stderr, "--seeds and --jobs take a number of 1 or more.\n");
        return EXIT_FAILURE;
    }

    Table table(seeds, processes, wanted);
    ShowPicks(table);
    ShowNodes(table);
    ShowClimb(table);
    ShowElites(table);
    ShowErrands(table);
    ShowSwaps(table);
    ShowBouts(table);
    ShowAssaults(table);
    ShowWar(table);
    ShowCastles(table);
    ShowBoss(table);
    fmt::print("Targets missed: {}\n", table.Misses());
    return table.Misses() == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
