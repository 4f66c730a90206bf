/*
 * Trains three values of a hero against payment, either one roll at a time or in a series.
 * HeroTraining leaves its result in the player's notes, and the hero changes only when
 * HeroTrainingAccept takes it from there; HeroTrainingAuto decides by a filter and writes to the
 * hero itself. Both use Drill, which finds the mode, takes the payment and rolls. Experience
 * gathered by paying lets HeroTrainingLevelUp raise the training level, and with it the limits of
 * the values.
 */
#include "devserver/actions/Actions.h"

// The drill barn: health, damage and skill power, trained by chance.
namespace devserver {

namespace {

using engine::JsonArray;
using engine::JsonObject;

// Each has a text of its own in the client.
constexpr int FewPoints = 4101, FewMoney = 4102, NothingToKeep = 4103, NotReady = 4104;

// Health, damage and skill power, in the order of the screens.
using Values = std::array<int, 3>;
// Same order as Values: Train finds the table row for values[i] by Attributes[i], and the client's
// filter follows it too.
constexpr std::string_view Attributes[] = {"HP", "Damage", "SkillPower"};

// As heroes and answers have them: damage counts in every element.
template <class Value>
JsonObject Named(const std::array<Value, 3>& values) {
    // Serves single numbers as well as the logs of a series. The values 10, 4 and 7 become HP 10,
    // five kinds of damage of 4 each and skill power 7.
    JsonObject named{{"HP", values[0]}, {"SkillPower_Physical", values[2]}};
    for (const char* damage :
         {"Damage_Arcane", "Damage_Fire", "Damage_Ice", "Damage_Lightning", "Damage_Poison"})
        named[damage] = values[1];
    return named;
}

Values Trained(const JsonObject& hero) {
    // One element is enough to read the damage back, since Named writes the same value to all
    // five.
    const Data values = Data(hero.if_contains("Train"));
    return {values["HP"].Number(), values["Damage_Arcane"].Number(), values["SkillPower_Physical"].Number()};
}

// A player who has no training level yet counts as level 1.
int LevelOf(const Player& player) { return std::max(player["Training"]["Lv"].Number(), 1); }

Data LevelRow(const Player& player) {
    return player.world.Find("HeroTrainingLevel", "TrainingLevel", LevelOf(player));
}

// A mode of training, as it is for this player.
class Drill {
public:
    Drill(Player& player, Data packID) : mPlayer(player) {
        // packID picks from these by number, from 1: 2 gives "Bonus_High", and 3 depends on the
        // player's VIP row. The same name is a column in the general table, for price and chances,
        // and in the attributes table, for the size of a step.
        const std::string modes[] = {"Normal", "High", "Vip" + player.VipRow()["TrainningBonusVip"].Text()};
        mName = "Bonus_" + modes[packID.NumberIn(1, std::size(modes)) - 1];
        for (const Data row : player.world.Table("HeroTrainingGeneral_V3").Items()) {
            if (row[mName]) mMode = row[mName];
        }
    }

    // Each training also counts for the training level, whatever becomes of its result.
    void Pay(int times) const {
        mPlayer.Pay("TrainingPoint", times * LevelRow(mPlayer)["RequiredTrainingPoint"].Number(), FewPoints);
        mPlayer.Pay(mMode["Currency"].Text(), int64_t{times} * mMode["Price"].Number(), FewMoney);
        Increase(ObjectAt(mPlayer.profile, "Training"), "Exp", times);
    }

    Values Train(Values values) const {
        for (size_t i = 0; i < values.size(); ++i) {
            const Data row = mPlayer.world.Find("HeroTrainingAttributes_V3", "Attribute", Attributes[i]);
            const std::vector<std::string> limits = row["LevelLimit"].Pieces();
            // Past the end of the list the last limit holds: at training level 7 with five limits,
            // the fifth. The list needs at least one entry, because level - 1 is used as an index.
            const auto level = std::min(static_cast<size_t>(LevelOf(mPlayer)), limits.size());
            const int limit = engine::ParseNumber<int>(limits[level - 1]).value_or(0);
            // Rolled anew for each attribute, so one may fall while another rises. With a base of
            // 5 and a limit of 100, two steps take 98 to 100, and one step back takes 3 to 0.
            values[i] = std::clamp(values[i] + RollSteps() * row[mName]["Base"].Number(), 0, limit);
        }
        return values;
    }

private:
    // One back, one forward or two.
    int RollSteps() const {
        const Data chances = mMode["Phase"].Items().front();
        // A and B are shares of Max, and the rest belongs to the double step. With A 30, B 50 and
        // Max 100, rolls below 30 go back, 30 to 79 go one forward and 80 to 99 go two.
        const int roll = mPlayer.world.Roll(chances["Max"].Number());
        if (roll < chances["A"].Number()) return -1;
        return roll < chances["A"].Number() + chances["B"].Number() ? 1 : 2;
    }

    Player& mPlayer;
    std::string mName;
    Data mMode;
};

void HeroTraining(Player& player, Data arguments) {
    const std::string id = arguments["heroID"].Text();
    const JsonObject& hero = player.Character(id);
    const Drill drill(player, arguments["packID"]);
    drill.Pay(1);
    const JsonObject result = Named(drill.Train(Trained(hero)));
    // There is one place for a pending result, so another training replaces it, whichever hero it
    // was for.
    player.Notes()["training"] = {{"hero", id}, {"result", result}};
    player.happenings["TrainValue"] = result;
}

void HeroTrainingAccept(Player& player, Data) {
    const Data pending = player["_server"]["training"];
    Require(static_cast<bool>(pending), "There is no result to keep.", NothingToKeep);
    player.Character(pending["hero"].Text())["Train"] = *pending["result"].Raw();
    // Erased after the copy, so that a result can be kept once and no more.
    player.Notes().erase("training");
}

void HeroTrainingAuto(Player& player, Data arguments) {
    constexpr int MostTimes = 50;
    JsonObject& hero = player.Character(arguments["heroID"].Text());
    const int times = arguments["number"].NumberIn(1, MostTimes);
    const std::vector<std::string> watched = arguments["filter"].Pieces();
    Require(watched.size() >= std::size(Attributes), "It is not clear which results to keep.");
    const Drill drill(player, arguments["packID"]);
    // The whole series is paid for in advance, including the rounds whose results are dropped.
    drill.Pay(times);

    Values values = Trained(hero);
    JsonArray kept;
    std::array<JsonArray, 3> log;
    for (int time = 0; time < times; ++time) {
        const Values result = drill.Train(values);
        bool isKept = true;
        for (size_t i = 0; i < result.size(); ++i) {
            // A watched value that falls drops the whole round, even if the others rose; a value
            // that is not watched may fall. With the flags 1, 0, 0 only a loss of health counts.
            if (watched[i] == "1" && result[i] < values[i]) isKept = false;
            log[i].emplace_back(result[i]);
        }
        kept.emplace_back(isKept);
        // The next round starts from the last result kept. The log has the dropped ones too, and
        // "keep" tells them apart by position.
        if (isKept) values = result;
    }
    hero["Train"] = Named(values);
    // A single result still waiting was rolled from the old values; accepting it now would
    // overwrite this series.
    player.Notes().erase("training");
    JsonObject report = Named(log);
    report["keep"] = std::move(kept);
    player.happenings["AutoTrainLog"] = std::move(report);
}

void HeroTrainingLevelUp(Player& player, Data) {
    const Data row = LevelRow(player);
    const int next = LevelOf(player) + 1;
    // There must be a row for the next level, but experience and price come from the row of the
    // present one. Experience is not used up here, so ExpRequire is measured against the running
    // total.
    Require(player.world.Find("HeroTrainingLevel", "TrainingLevel", next) &&
                player["Training"]["Exp"].Number() >= row["ExpRequire"].Number(),
            "The next training level is still out of reach.", NotReady);
    player.Pay(row["LevelUpCurrency"].Text(), row["LevelUpPrice"].Number(), FewMoney);
    ObjectAt(player.profile, "Training")["Lv"] = next;
}

constexpr Action Actions[] = {
    {"HeroTraining", HeroTraining},
    {"HeroTrainingAccept", HeroTrainingAccept},
    {"HeroTrainingAuto", HeroTrainingAuto},
    {"HeroTrainingLevelUp", HeroTrainingLevelUp},
};

}  // namespace

std::span<const Action> TrainingActions() { return Actions; }

}  // namespace devserver
