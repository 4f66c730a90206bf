/*
 * Reads one past attack: the two players, their new ranks and the battle for each node. The JSON
 * is nested deeper than the records, so small readers step into the inner objects and write to the
 * same flat record. A battle's outcome passes from LoadJSON through ReadResult to ReadUnits, which
 * also parts the defenders from their helpers. Teams are found by the index that each character
 * carries.
 */
#include "model/assault/ZAssaultHistoryInfo.h"

#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacterFixedData.h"

using engine::Json;
using engine::JsonField;

namespace {

using Battle = ZAssaultHistoryInfo::BattleInfo;

// Where a battle does not tell how many defended it.
constexpr int EverybodyDefends = 999;

// "Info" occurs twice in a battle: this one, beside "Result", names the node, and the one inside
// "Result" holds the units.
void ReadPlace(const Json& info, Battle& battle) {
    static const JsonField<Battle> Fields[] = {{"Node", &Battle::Node}};
    Reading::Nested(info, battle, Fields);
}

// The defenders stand first among the opponents, and their helpers behind them.
void ReadUnits(const Json& info, Battle& battle) {
    static const JsonField<Battle> Fields[] = {
        {"mc", &Battle::ListAttacker},
        {"npc", &Battle::ListDefender},
        {"replay", Reading::UnlessNull<&Battle::ReplayFile>},
    };
    Reading::Nested(info, battle, Fields);
    const Json* told = engine::Find(info, "num_def");
    const int defenders = told ? Reading::Value<int>(*told) : EverybodyDefends;
    std::vector<ZCharacterStatus>& opponents = battle.ListDefender;
    // With five opponents and a "num_def" of 3, the first three stay defenders and the last two
    // become helpers. The clamp keeps the iterator inside the list: 999 becomes 5 and leaves no
    // helpers, and a negative number makes everybody a helper.
    const auto firstHelper = opponents.begin() + std::clamp<ptrdiff_t>(defenders, 0, std::ssize(opponents));
    // The helpers must be copied before the erase below, which destroys them in the opponents'
    // list.
    battle.ListAssistant.assign(firstHelper, opponents.end());
    opponents.erase(firstHelper, opponents.end());
}

void ReadResult(const Json& result, Battle& battle) {
    static const JsonField<Battle> Fields[] = {{"status", &Battle::Status}, {"Info", ReadUnits}};
    Reading::Nested(result, battle, Fields);
}

void ReadDetails(const Json& extraData, ZAssaultHistoryInfo& attack) {
    static const JsonField<ZAssaultHistoryInfo> Fields[] = {
        {"WinRank", &ZAssaultHistoryInfo::WinnerNewRank}, {"LoseRank", &ZAssaultHistoryInfo::LoserNewRank},
        {"Attacker", &ZAssaultHistoryInfo::Attacker},     {"Defender", &ZAssaultHistoryInfo::Defender},
        {"BattleLog", &ZAssaultHistoryInfo::ListBattle},
    };
    // Empties the log first, so that details without a "BattleLog" do not keep the battles of an
    // earlier load.
    attack.ListBattle.clear();
    Reading::Nested(extraData, attack, Fields);
}

}  // namespace

std::optional<engine::ParseError> ZAssaultHistoryInfo::PlayerInfo::LoadJSON(const Json& data) {
    static const JsonField<PlayerInfo> Fields[] = {
        {"_ID", &PlayerInfo::_ID},
        {"Name", &PlayerInfo::Name},
        {"AccLevel", &PlayerInfo::AccountLevel},
        {"DefenseLevel", &PlayerInfo::DefenseLevel},
        {"ListCharacterData", &PlayerInfo::ListCharacterData},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::shared_ptr<ZCharacterFixedData> ZAssaultHistoryInfo::PlayerInfo::GetCharacter(int index) const {
    // Goes by the Index stored in the character, not by its position in the vector, so gaps in a
    // team do no harm.
    return FindBy(ListCharacterData, &ZCharacterFixedData::Index, index);
}

std::optional<engine::ParseError> Battle::LoadJSON(const Json& data) {
    static const JsonField<Battle> Fields[] = {
        {"ID", &Battle::_ID}, {"Info", ReadPlace}, {"Result", ReadResult}};
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZAssaultHistoryInfo::LoadJSON(const Json& data) {
    static const JsonField<ZAssaultHistoryInfo> Fields[] = {
        {"key", &ZAssaultHistoryInfo::Key},
        {"status", &ZAssaultHistoryInfo::Status},
        {"time", &ZAssaultHistoryInfo::Time},
        {"extraData", ReadDetails},
    };
    return engine::ReadRecord(data, *this, Fields);
}
