/*
 * Builds the description of a task from a table row, an event or a subscription, so that callers
 * can ask the same questions of each. LoadJSON sends each key to a member or to a small reader
 * that brings special forms into shape, such as "null" words and time windows. LoadBankChests must
 * follow it, since the chests count their days from the DayBegin read there. Titles are kept as
 * read and go through the language manager at each call, and rewards are looked up by RewardID in
 * the same way.
 */
#include "model/tasks/ZTaskInfo.h"

#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/Reading.Answers.h"
#include "model/shop/PurchaseRows.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

// The text "null" stands for none.
template <std::string ZTaskInfo::*Member>
void ReadWord(const Json& value, ZTaskInfo& task) {
    // Callers can thus test for an empty text alone. PopupInfoID does not pass through here, so
    // HasPopup() checks for "null" itself.
    engine::ReadValue(value, task.*Member);
    if (task.*Member == "null") (task.*Member).clear();
}

template <engine::SharedJson ZTaskInfo::*Member>
void ReadDocument(const Json& value, ZTaskInfo& task) {
    task.*Member = Reading::ObjectOrNone(value);
}

// "<begin>|<end>"; anything else is no window.
template <int64_t ZTaskInfo::*Begin, int64_t ZTaskInfo::*End>
void ReadWindow(const Json& value, ZTaskInfo& task) {
    // The pieces are views into this text, so it has to live as long as they are used.
    const std::string text = engine::Text(value);
    const std::vector<std::string_view> bounds = engine::Split(text, '|');
    // Split must give at least one piece, even for an empty text, for this index to hold.
    const auto begin = engine::ParseNumber<int64_t>(bounds[0]);
    const auto end = bounds.size() > 1 ? engine::ParseNumber<int64_t>(bounds[1]) : std::nullopt;
    // Both bounds are set or neither: "3600000|7200000" gives a window of one hour, while
    // "3600000" and "3600000|x" put NoTime in both, so no half of a window is left behind.
    task.*Begin = begin && end ? *begin : ZTaskInfo::NoTime;
    task.*End = begin && end ? *end : ZTaskInfo::NoTime;
}

// Any text but "0" means shown, an empty one too.
void ReadIsShowed(const Json& value, ZTaskInfo& task) { task.IsShowed = engine::Text(value) != "0"; }

std::vector<engine::SharedJson> ObjectsOf(const Json& list) {
    std::vector<engine::SharedJson> objects;
    for (const Json& item : engine::Items(list)) {
        // Other items are dropped without an error, so the result may be shorter than the list.
        if (engine::IsObject(item)) objects.push_back(engine::Share(item));
    }
    return objects;
}

void ReadDays(const Json& days, ZTaskInfo::ZBankChest& chest) {
    // Wider than int, so that counting on from a large DayBegin cannot overflow; the number is
    // clamped to int when it is used.
    int64_t nextDay = chest.DayBegin;
    for (const Json& day : engine::Items(days)) {
        // Days have no number of their own and are counted by position, before the check below. A
        // skipped entry therefore still uses up its day: three entries from DayBegin 5, the second
        // no object, leave 5 and 7 in DayCheckList.
        const int number = engine::Saturate<int>(nextDay++);
        if (!engine::IsObject(day)) continue;
        const Json* logic = engine::Find(day, "RewardLogic");
        // The logic and the display are stored only when present and of the right kind, while the
        // day number is stored for each object. An index therefore fits all three lists only as
        // long as no day lacks a part.
        if (logic && engine::IsObject(*logic)) chest.RewardLogicListByDay.push_back(engine::Share(*logic));
        const Json* display = engine::Find(day, "RewardDisplay");
        if (display && engine::IsList(*display)) chest.RewardDisplayListByDay.push_back(ObjectsOf(*display));
        chest.DayCheckList.push_back(number);
    }
}

}  // namespace

std::optional<engine::ParseError> ZTaskInfo::ZBankChest::LoadJson(const Json& data) {
    static const engine::JsonField<ZBankChest> Fields[] = {
        {"ChestLevel", &ZBankChest::ChestLevel},
        {"Turn", &ZBankChest::Turn},
        {"DirectButton", &ZBankChest::DirectBtn},
        {"Avatar", &ZBankChest::ChestAvatar},
        {"Day", ReadDays},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZTaskInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZTaskInfo> Fields[] = {
        {"RewardRankLabel", &ZTaskInfo::mRewardRankLabel},
        {"_ID", &ZTaskInfo::_ID},
        {"Icon", &ZTaskInfo::Icon},
        {"Type", &ZTaskInfo::Type},
        {"Place", &ZTaskInfo::Place},
        {"SignInAva", &ZTaskInfo::SignInAva},
        {"SignInQuantity", &ZTaskInfo::SignInQuantity},
        {"SignInVIP", &ZTaskInfo::SignInVIP},
        {"SignInMultiply", &ZTaskInfo::SignInMultiply},
        {"Title", &ZTaskInfo::mTitle},
        {"Des", &ZTaskInfo::mDes},
        {"Tag", ReadWord<&ZTaskInfo::Tag>},
        {"Target", ReadWord<&ZTaskInfo::Target>},
        {"Action", ReadWord<&ZTaskInfo::Action>},
        {"Mode", ReadWord<&ZTaskInfo::Mode>},
        {"Redirect", &ZTaskInfo::Redirect},
        {"RewardID", &ZTaskInfo::RewardID},
        {"Turn", &ZTaskInfo::Turn},
        {"Limit", &ZTaskInfo::Limit},
        {"TimeConditon", ReadWindow<&ZTaskInfo::TimeConditionBegin, &ZTaskInfo::TimeConditionEnd>},
        {"AppearTime", ReadWindow<&ZTaskInfo::TimeConditionAppearBegin, &ZTaskInfo::TimeConditionAppearEnd>},
        {"RawReward", ReadDocument<&ZTaskInfo::RawReward>},
        {"PopupInfoID", &ZTaskInfo::PopupInfoID},
        {"IsShowed", ReadIsShowed},
        {"info", ReadDocument<&ZTaskInfo::Info>},
        {"Display", ReadDocument<&ZTaskInfo::Display>},
        {"Price", ReadDocument<&ZTaskInfo::Price>},
        {"MaxServerPurchases", &ZTaskInfo::MaxServerPurchases},
        {"MaxIndividualPurchases", &ZTaskInfo::MaxIndividualPurchases},
        {"DayBegin", &ZTaskInfo::DayBegin},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZTaskInfo::LoadBankChests(const Json& list) {
    // A second load replaces the chests instead of adding to them.
    BankChestList.clear();
    for (const Json& level : engine::Items(list)) {
        // DayBegin is no key of a level; it has to be handed over before LoadJson, because
        // ReadDays starts from it.
        ZBankChest chest{.DayBegin = DayBegin};
        // The first error ends the loading. The levels before it stay in the list, the failed one
        // does not.
        if (auto error = chest.LoadJson(level)) return error;
        BankChestList.push_back(std::move(chest));
    }
    return std::nullopt;
}

std::shared_ptr<ZTaskInfo> ZTaskInfo::CreateNullTask() {
    auto placeholder = std::make_shared<ZTaskInfo>();
    placeholder->IsDummy = true;
    placeholder->EmptyDocuments();
    return placeholder;
}

void ZTaskInfo::LoadFromSubscription(const ZSubscription& sub, std::string_view subReward,
                                     std::string_view subDayNo, std::string_view subDayLeft) {
    Icon = sub.Icon;
    Type = "daily";
    mTitle = sub.Title;
    mDes = sub.Description;
    Place = Target = Action = Mode = "";
    // The bounds start at 0, which IsTimeConditionTask() takes for a window. Only NoTime makes the
    // claim active all day.
    TimeConditionBegin = TimeConditionEnd = NoTime;
    TimeConditionAppearBegin = TimeConditionAppearEnd = NoTime;
    SubscriptionID = sub.SubscriptionID;
    SubscriptionDayNo = subDayNo;
    SubscriptionReward = subReward;
    SubscriptionDayLeft = subDayLeft;
    // This compares texts: a subscription that is not marked as shown still appears while its days
    // left read anything but "0".
    IsShowed = sub.IsShowed == 1 || subDayLeft != "0";
    EmptyDocuments();
}

// One empty object serves all four, so a made task has documents without content instead of none,
// and GetLocalizedDisplayInfo() has something to search.
void ZTaskInfo::EmptyDocuments() { RawReward = Info = Display = Price = engine::ParseShared("{}"); }

std::string ZTaskInfo::Title() const { return CLanguageManager::LoadKey(mTitle); }
std::string ZTaskInfo::Description() const { return CLanguageManager::LoadKey(mDes); }
std::string ZTaskInfo::RewardRankLabel() const { return CLanguageManager::LoadKey(mRewardRankLabel); }

const Json* ZTaskInfo::GetLocalizedDisplayInfo() const {
    return Info ? Reading::InOwnLanguage(*Info) : nullptr;
}

std::shared_ptr<ZRewardInfo> ZTaskInfo::RewardInfo() const {
    return CDataManager::Instance()->GetRewardInfo(RewardID);
}

bool ZTaskInfo::IsInTimeActiveRange() const {
    // IsActiveNow() comes here only after IsTimeConditionTask() has ruled out NoTime; a direct
    // caller has to check that first.
    return ZCore::ZSystem::IsTimeOfDayInRange(TimeConditionBegin, TimeConditionEnd);
}

bool ZTaskInfo::IsInTimeConditionDisplay() const {
    return ZCore::ZSystem::IsTimeOfDayInRange(TimeConditionAppearBegin, TimeConditionAppearEnd);
}
