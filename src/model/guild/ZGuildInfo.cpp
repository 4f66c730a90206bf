/*
 * Reads the tables of guild rules and guild tasks into plain fields and answers lookups in them.
 * Lists of keys tie the JSON to the members, and Figure covers numbers that lie one object deeper.
 * The readers of single parts hand their errors to the caller, while ZGuildInfo::LoadJSON reports
 * them and carries on. Rewards and the marks of the day's bar come from CDataManager when asked
 * for, so those tables must be loaded by then.
 */
#include "model/guild/ZGuildInfo.h"

#include "core/ZLog.h"
#include "model/FindByID.h"
#include "model/PriceAt.h"
#include "model/Reading.Answers.h"
#include "tables/CDataManager.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;
using AttendanceReward = ZGuildInfo::AttendanceInfo::RewardInfo;
namespace ZLog = ZCore::ZLog;

namespace {

// A number within an object of its own: "Price": {"Gold": 500}.
template <class Record>
struct Figure {
    // Views, not copies: the text must outlive the row, as the literals used here do.
    std::string_view group, key;
    int Record::*member;
};

// Reads on past a bad value, and adds it to the errors that there are so far.
template <class Record, size_t N>
std::optional<ParseError> ReadFigures(const Json& data, Record& record, const Figure<Record> (&figures)[N],
                                      std::vector<ParseError> errors = {}) {
    for (const auto& [group, key, member] : figures) {
        // The group goes in front of the error because a key such as "Gold" occurs in several
        // groups.
        if (const auto error = JsonField<Record>(key, member).ReadFrom(Reading::Below(data, group), record))
            errors.push_back({engine::Format("{0}: {1}", group, error->text)});
    }
    return Reading::Together(errors);
}

// "v_<VIP level>_<reward ID>".
AttendanceReward::VIPReward ReadVIPReward(std::string_view text) {
    const std::vector<std::string_view> parts = engine::Split(text, '_');
    // "v_3_120" has three parts and gives VIP 3 and reward 120; the first part is not compared
    // with "v". Text of another shape gives zeros, and the caller still adds that entry, so the
    // ones after it keep their index.
    if (parts.size() == 3) return {Reading::Number(parts[1]), Reading::Number(parts[2])};
    ZLog::Log(ZLog::LOG_EXCEPTION, "Wrong Guild Attendence Format");
    return {};
}

// Its key is "<from>|<to>"; one of another shape is passed over.
void AddAttendanceReward(const engine::JsonMember& member, ZGuildInfo& table) {
    const std::vector<std::string_view> range = engine::Split(member.key, '|');
    if (range.size() != 2) return;
    AttendanceReward row{.From = Reading::Number(range[0]), .To = Reading::Number(range[1])};
    // With a MaxMember of 30, "10|50" becomes 10 to 30. The cap comes from the section "Base",
    // which must have been read before; while it is 0 the row keeps its own end, or else every row
    // would end at 0.
    if (table.Base.MaxMember > 0) row.To = std::min(row.To, table.Base.MaxMember);
    for (const std::string& text : Reading::TextsOfList(member.value))
        row.VIPRewards.push_back(ReadVIPReward(text));
    table.Attendance.ListReward.push_back(std::move(row));
}

void ReadAttendance(const Json& section, ZGuildInfo& table) {
    // Rows are appended one by one, so without this a second load would double them.
    table.Attendance.ListReward.clear();
    const auto add = [&](const engine::JsonMember& member) { AddAttendanceReward(member, table); };
    const std::vector<ParseError> errors = Reading::EachMember(Reading::Below(section, "Reward"), add);
    // The keys are text, and as text "10|19" would come before "5|9"; From is compared as a
    // number.
    std::ranges::sort(table.Attendance.ListReward, {}, &AttendanceReward::From);
    // Comes last, so that the good rows are stored and sorted before the errors are dealt with.
    Reading::Check(Reading::Together(errors));
}

void ReadNextTask(const Json& value, ZGuildTaskInfo& task) {
    const std::string id = engine::Text(value);
    // The table may write the end of a chain as the text "null"; kept as it is, it would pass for
    // the ID of a task.
    task.NextID = id == "null" ? "" : id;
}

}  // namespace

std::optional<ParseError> ZGuildInfo::BaseInfo::RenameInfo::LoadJSON(const Json& data) {
    static const JsonField<RenameInfo> Fields[] = {
        {"GuildLevel", &RenameInfo::GuildLevel},
        {"GuildPoint", &RenameInfo::GuildPoint},
        {"Diamond", &RenameInfo::Diamond},
    };
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}

std::optional<ParseError> ZGuildInfo::BaseInfo::LoadJSON(const Json& data) {
    static const JsonField<BaseInfo> Fields[] = {
        {"CreateDiamond", &BaseInfo::CreateDiamond},
        {"MaxMember", &BaseInfo::MaxMember},
        {"MaxSenior", &BaseInfo::MaxSenior},
        {"MemberMaxPointPerDay", &BaseInfo::MemberMaxPointPerDay},
        {"Rename", &BaseInfo::Rename},
    };
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}

// The index is a place in the list, not a VIP level: with entries for VIP 0 and VIP 3, index 1
// gives 3 and index 2 gives -1. The miss cannot be 0, which is a level an entry may have.
int AttendanceReward::GetVIPAtIndex(int index) const {
    return index >= 0 && index < std::ssize(VIPRewards) ? VIPRewards[static_cast<size_t>(index)].VIP : -1;
}

std::shared_ptr<ZRewardInfo> AttendanceReward::GetRewardInfoAtIndex(int index) const {
    if (index < 0 || index >= std::ssize(VIPRewards)) return nullptr;
    // The row keeps only the ID, so the reward is looked up at each call and its table may be
    // loaded after this one.
    return CDataManager::Instance()->GetRewardInfo(VIPRewards[static_cast<size_t>(index)].RewardID);
}

std::optional<ParseError> ZGuildInfo::WarInfo::LoadJSON(const Json& data) {
    static constexpr Figure<WarInfo> Figures[] = {
        {"RegisterCondition", "NumValidMember", &WarInfo::RegisterNumValidMember},
        {"Register", "GuildPoint", &WarInfo::RegisterGuildPoint},
    };
    static const JsonField<WarInfo> Fields[] = {
        {"FreeAttack", &WarInfo::FreeAttack},
        {"DiamondForRevenge", &WarInfo::DiamondForRevenge},
        {"DiamondForExtraAttacks", &WarInfo::DiamondForExtraAttacks},
    };
    // The argument is worked out first: the flat keys are read, and their errors start the list to
    // which the figures add theirs. A bad flat key thus does not keep the figures from being read.
    return ReadFigures(data, *this, Figures, engine::ReadEachKey(data, *this, Fields));
}

int ZGuildInfo::WarInfo::GetDiamondForExtraAttack(int turn) const {
    // With prices of 20, 40 and 60, a member who has bought five times still pays 60.
    return PriceAt(DiamondForExtraAttacks, turn);
}

// ReplyInfo uses this as it is. WishInfo hides it with its own and calls it by name; as it is not
// virtual, a wish read as a PackInfo would miss its own rewards.
std::optional<ParseError> ZGuildInfo::PackInfo::LoadJSON(const Json& data) {
    static const JsonField<PackInfo> Fields[] = {
        {"_Level", &PackInfo::_Level},
        {"Name", &PackInfo::Name},
        {"Avatar", &PackInfo::Avatar},
    };
    static constexpr Figure<PackInfo> Figures[] = {
        {"Price", "Gold", &PackInfo::PriceGold},
        {"Price", "Diamond", &PackInfo::PriceDiamond},
        {"MyReward", "Energy", &PackInfo::MyRewardEnergy},
        {"MyReward", "RaidTicket", &PackInfo::MyRewardRaidTicket},
        {"MyReward", "GuildPoint", &PackInfo::MyRewardGuildPoint},
    };
    return ReadFigures(data, *this, Figures, engine::ReadEachKey(data, *this, Fields));
}

std::optional<ParseError> ZGuildInfo::WishInfo::LoadJSON(const Json& data) {
    static constexpr Figure<WishInfo> Figures[] = {
        {"ReplyReward", "Energy", &WishInfo::ReplyRewardEnergy},
        {"PartnerReward", "Gold", &WishInfo::PartnerRewardGold},
        {"PartnerReward", "Diamond", &WishInfo::PartnerRewardDiamond},
    };
    // An error in the shared part ends the read, and the wish's own rewards keep the values they
    // had.
    if (auto error = PackInfo::LoadJSON(data)) return error;
    return ReadFigures(data, *this, Figures);
}

std::optional<ParseError> ZGuildInfo::LoadJSON(const Json& data) {
    // "Base" and "War" are records, "Attendence" has a function of its own, and the two lists
    // leave out their bad rows. The keys are matched as text, so their spelling must stay that of
    // the table.
    static const JsonField<ZGuildInfo> Sections[] = {
        {"Base", &ZGuildInfo::Base},
        {"Attendence", ReadAttendance},
        {"War", &ZGuildInfo::War},
        {"Wish", Reading::AsGoodRows<&ZGuildInfo::ListWish>},
        {"Reply", Reading::AsGoodRows<&ZGuildInfo::ListReply>},
    };
    for (const ParseError& error : engine::ReadEachKey(data, *this, Sections)) {
        Reading::ReportFault("GuildInfo", error);
    }
    // The errors were reported above, so the caller sees a table that has loaded, even if parts of
    // it are still 0.
    return std::nullopt;
}

std::shared_ptr<ZGuildInfo::WishInfo> ZGuildInfo::GetWishInfo(int level) const {
    // Compares the row's own _Level, so neither the order of the list nor gaps in the levels
    // matter.
    return FindBy(ListWish, &WishInfo::_Level, level);
}

std::shared_ptr<ZGuildInfo::ReplyInfo> ZGuildInfo::GetReplyInfo(int level) const {
    return FindBy(ListReply, &ReplyInfo::_Level, level);
}

// Needs no ZGuildInfo, as the marks are the Turn of certain tasks. Those with 300, 100 and 200
// give 100, 200, 300; equal ones are all kept.
std::vector<int> ZGuildInfo::GetGuildPointTargets() {
    std::vector<int> targets;
    for (const auto& task : CDataManager::Instance()->ListGuildTaskInfo()) {
        if (task->Note == "daily_energy") targets.push_back(task->Turn);
    }
    std::ranges::sort(targets);
    return targets;
}

std::optional<ParseError> ZGuildTaskInfo::LoadJSON(const Json& data) {
    using Task = ZGuildTaskInfo;
    static const JsonField<Task> Fields[] = {
        {"_ID", &Task::ID},         {"Type", &Task::Type},
        {"Title", &Task::Title},    {"Des", &Task::Description},
        {"NextTask", ReadNextTask}, {"Target", &Task::Target},
        {"Note", &Task::Note},      {"GuildPoint", &Task::GuildPoint},
        {"Turn", &Task::Turn},      {"Reward", &Task::Reward},
    };
    // {"DonateReward": {"GuildCoin": 5}} sets GuildCoinForDonate to 5.
    static constexpr Figure<Task> Figures[] = {{"DonateReward", "GuildCoin", &Task::GuildCoinForDonate}};
    return ReadFigures(data, *this, Figures, engine::ReadEachKey(data, *this, Fields));
}
