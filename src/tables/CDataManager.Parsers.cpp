/*
 * Turns the text of the difficulty, fate and mine files into the config objects held by the data
 * manager. Each public method makes sure its config exists, or requires it, and then passes a row
 * reader to the shared Parse function. Parse checks the JSON and its outer shape, runs the reader
 * and reports any fault with the last step the reader noted. The mine levels are stored inside the
 * mine config, so the mines have to be parsed before them.
 */
#include "tables/CDataManager.h"

#include "core/ZTextHelper.h"
#include "engine/Log.h"
#include "model/Reading.h"
#include "model/campaign/CFateInfoConfig.h"
#include "model/campaign/CNodeDifficultyConfig.h"
#include "model/mine/CMineConfig.h"
#include "tables/ConfigFile.h"

// The files of difficulty, fates and mines. A fault ends its file and keeps what was read; the log tells the
// step at which it happened.

using engine::Json;
using engine::ParseError;
using ZCore::ZTextHelper::Contains;

namespace {

using Step = std::string_view;

// What sets one file apart: the method name for the log, the file name for the fault report, the
// outer shape it must have, and the step to report when the text is not JSON at all.
struct Parser {
    std::string_view name;
    std::string_view file;
    bool (*hasShape)(const Json& file);
    Step stepForNoJson;
};

constexpr Parser Difficulty{"ParseNodeDifficultConfig", "NodeStatistical", engine::IsObject, "1"};
constexpr Parser Fates{"ParseFateInfoConfig", "FateInfo", engine::IsList, "1"};
constexpr Parser Mines{"ParseMineConfig", "Mine", engine::IsList, "0"};
constexpr Parser MineLevels{"ParseMineLevelConfig", "MineLevel", engine::IsList, "0"};

void ReportStop(const Parser& parser, Step step, std::string_view fault) {
    engine::LogInfo(engine::Format("[CDataManager] {0}() : Parsing error with exception value = {1}.",
                                   parser.name, step));
    // The fault is reported a second time with the path of the file, for example
    // "Configs/Database/Mine", because the log line above names only the method and the step.
    ConfigFile::ReportFault("Configs/Database/" + std::string(parser.file), fault);
}

// `read` gets a file of the right shape, and keeps the step up to date.
template <class Read>
void Parse(const Parser& parser, std::string_view content, Read read) {
    std::string why;
    const engine::SharedJson file = ConfigFile::Parse(content, &why);
    if (!file) return ReportStop(parser, parser.stepForNoJson, why);
    Step step = "0";
    if (!parser.hasShape(*file)) return ReportStop(parser, step, "not a list, or not an object");
    // The reader changes step through a reference, so after a fault it still holds the value set
    // just before the throw.
    if (const auto error = Reading::Try([&] { read(*file, step); })) ReportStop(parser, step, error->text);
}

// ---- Difficulty

bool IsPower(std::string_view key) { return Contains(key, "Pow"); }

// Without a dot, find gives npos and substr returns the whole text: "20001.b" becomes "20001", and
// "20001" stays as it is.
std::string_view BeforeDot(std::string_view text) { return text.substr(0, text.find('.')); }

// The key is "Pow_20001", perhaps with a dot and more behind it.
void AddNodePower(std::string_view key, const Json& power, CNodeDifficultyConfig& config) {
    const std::vector<std::string_view> pieces = engine::Split(key, '_');
    // The size is tested first because pieces[1] exists only if the key has an underscore. A node
    // that is already present makes emplace report false, which ends the file just as a malformed
    // key does.
    if (pieces.size() < 2 ||
        !config.NodePower.emplace(BeforeDot(pieces[1]), Reading::Value<int>(power)).second)
        throw ParseError{"not the power of a new node"};
}

void AddEnemies(std::string_view node, const Json& figures, CNodeDifficultyConfig& config) {
    // The details go in before the powers are read, so a bad power further down leaves this node
    // with details but no power text.
    config.NodeDetailInfo.emplace(node, engine::Share(Reading::Object(figures)));
    std::vector<std::string> enemies;
    for (const auto& [key, power] : engine::Members(figures)) {
        // Members "Pow_1": 50 and "Pow_2.x": 70 give "Pow_1-50" and "Pow_2-70", joined below to
        // "Pow_1-50|Pow_2-70". Other members are found only in the details.
        if (IsPower(key))
            enemies.push_back(engine::Format("{0}-{1}", BeforeDot(key), Reading::Value<int>(power)));
    }
    config.NodeEnemyPowerDic.emplace(node, engine::Join(enemies, "|"));
}

// ---- Fates

// The texts of a row. What it does not say is as in the row before.
struct FateRow {
    using Cell = std::optional<std::string>;

    // Name and avatar start as empty texts because AddFate dereferences them unchecked. The four
    // lists start without a value, so PartsOf can tell a list that no row has given yet from an
    // empty one.
    Cell name = "", avatar = "", teamA, teamB, abilities, descriptions;
};

void ReadFate(const Json& data, FateRow& row, Step& step) {
    constexpr auto Equals = [](std::string_view key, std::string_view word) { return key == word; };
    // The last two columns need an exact match: "FateAbilityDescription" contains "FateAbility",
    // so a looser test would write the description into the abilities too.
    static const struct {
        Step step;
        bool (*fits)(std::string_view key, std::string_view word);
        std::string_view word;
        FateRow::Cell FateRow::*cell;
    } Columns[] = {
        {"3", Contains, "TeamName", &FateRow::name},
        {"4", Contains, "TeamAvatar", &FateRow::avatar},
        {"5", Contains, "FateTeamA", &FateRow::teamA},
        {"6", Contains, "FateTeamB", &FateRow::teamB},
        {"7", Equals, "FateAbility", &FateRow::abilities},
        {"8", Equals, "FateAbilityDescription", &FateRow::descriptions},
    };
    step = "2";
    for (const auto& [key, value] : engine::Members(Reading::Object(data))) {
        for (const auto& column : Columns) {
            // The step is set before the test, so a value of the wrong type is reported under its
            // own column. After a row with members the step is always "8", and a fault in AddFate
            // is therefore logged with that number.
            step = column.step;
            if (column.fits(key, column.word)) row.*column.cell = Reading::Value<std::string>(value);
        }
    }
}

std::vector<std::string> PartsOf(const FateRow::Cell& cell) {
    if (!cell) throw ParseError{"a list is missing"};
    std::vector<std::string> parts;
    for (const std::string_view part : engine::Split(*cell, '|')) {
        // Empty pieces are dropped, so "1||2|" gives "1" and "2".
        if (!part.empty()) parts.emplace_back(part);
    }
    return parts;
}

// To all lists, or to none.
void AddFate(const FateRow& row, CFateInfoConfig& config) {
    // A row that leaves out its name still carries the previous one, so it is stopped here as
    // well.
    if (config.GetFateTeamByTeamName(*row.name)) throw ParseError{"a name stands twice"};
    // Everything that can reject the row happens before the first push_back. The lists below
    // therefore grow together, and one index means the same fate in each of them.
    CFateInfoConfig::FateTeam fate{PartsOf(row.teamA), PartsOf(row.teamB), {}, PartsOf(row.descriptions)};
    for (const std::string& id : PartsOf(row.abilities))
        fate.Ability.push_back(Reading::Number<uint32_t>(id));

    config.FateTeamNameList.push_back(*row.name);
    config.FateTeamAvatarList.push_back(*row.avatar);
    config.FateTeamAList.push_back(std::move(fate.TeamA));
    config.FateTeamBList.push_back(std::move(fate.TeamB));
    config.FateAbilityList.push_back(std::move(fate.Ability));
    config.FateAbilityDesList.push_back(std::move(fate.AbilityDes));
}

}  // namespace

void CDataManager::ParseNodeDifficultConfig(std::string_view content) {
    if (!mNodeDifficultyConfig) mNodeDifficultyConfig = std::make_shared<CNodeDifficultyConfig>();
    CNodeDifficultyConfig& config = *mNodeDifficultyConfig;
    Parse(Difficulty, content, [&config](const Json& file, Step& step) {
        step = "1";
        // Clearing waits until the text has proved to be an object, so an unreadable file leaves
        // the earlier figures in place. The object is overwritten rather than replaced, and
        // holders of the shared pointer see the new content.
        config = {};
        for (const auto& [key, value] : engine::Members(file)) {
            // At the top level a key with "Pow" gives the power of a node, and any other key is
            // itself a node with its enemies.
            if (IsPower(key)) {
                AddNodePower(key, value, config);
            } else {
                AddEnemies(key, value, config);
            }
        }
    });
}

void CDataManager::ParseFateInfoConfig(std::string_view content) {
    if (!mFateInfoConfig) mFateInfoConfig = std::make_shared<CFateInfoConfig>();
    Parse(Fates, content, [this](const Json& file, Step& step) {
        // The row lives outside the loop so that cells a row omits keep their value from the row
        // before. Nothing is cleared first: new fates are added to those already in the config.
        FateRow row;
        for (const Json& data : engine::Items(file)) {
            ReadFate(data, row, step);
            AddFate(row, *mFateInfoConfig);
        }
    });
}

void CDataManager::ParseMineConfig(std::string_view content) {
    if (!mMineConfig) mMineConfig = std::make_shared<CMineConfig>();
    CMineConfig& config = *mMineConfig;
    // The lists are emptied before the text is looked at, so a bad file leaves no old mines
    // behind.
    config.GoldDataList = config.ExpDataList = config.GemDataList = {};
    Parse(Mines, content, [&config](const Json& file, Step& step) {
        for (const Json& data : engine::Items(file)) {
            const auto row = Reading::Value<CMineData>(data);
            if (row.Type == "Gold") config.GoldDataList.push_back(row);
            if (row.Type == "EXP_Potion") config.ExpDataList.push_back(row);
            if (row.Type == "Gem") config.GemDataList.push_back(row);
            // The step is noted only after a row is done. A fault inside a row is thus reported
            // with the step of the row before it, or with "0" for the first row.
            step = row.Type.empty() ? "1" : "4";
        }
    });
}

void CDataManager::ParseMineLevelConfig(std::string_view content) {
    // Only ParseMineConfig creates the config here, so levels that arrive earlier have nowhere to
    // go and are reported instead.
    if (!mMineConfig) return ReportStop(MineLevels, "", "read before the mines");
    mMineConfig->MineLevelDataList.clear();
    Parse(MineLevels, content, [this](const Json& file, Step& step) {
        for (const Json& data : engine::Items(file)) {
            const auto row = Reading::Value<CMineLevelData>(data);
            if (row.Type == "Mine") mMineConfig->MineLevelDataList.push_back(row);
            step = row.Type.empty() ? "1" : "2";
        }
    });
}
