/*
 * Reads events from the server's configuration into typed objects. LoadCommon handles what they
 * share: filter, time windows and display data; each LoadJSON adds its own logic and returns false
 * if a needed part is missing. Achievements, packs and bank chests also become task rows, which
 * are handed to the manager under the key names that rows use. The event switches at the end are
 * simpler records with images that can be loaded ahead.
 */
#include "features/ZEventManager.Events.h"

#include "data/CGameUtility.Images.h"
#include "model/Reading.Answers.h"
#include "model/profile/ZUserProfile.h"

#include <boost/json.hpp>

using engine::Get;
using engine::Json;
using engine::JsonObject;
using Reading::Below;
using Reading::ObjectOrNone;

namespace {

constexpr char LogName[] = "EVENT_CONFIG";

// How a key of the configuration is called in a task's row.
struct RowKey {
    // With a single name the key stays as it is: {"info"} copies info to info, while {"id", "_ID"}
    // renames it.
    std::string_view from, to = from;
};
constexpr RowKey AchievementKeys[] = {
    {"id", "_ID"},
    {"isShowed", "IsShowed"},
    {"action", "Action"},
    {"target", "Target"},
    {"turn", "Turn"},
    {"limit", "Limit"},
    {"reward", "RawReward"},
    {"info"},
    {"rewardRankLabel", "RewardRankLabel"},
};
constexpr RowKey SignInKeys[] = {{"SignInAva"}, {"SignInQuantity"}, {"SignInVIP"}, {"SignInMultiply"}};
constexpr RowKey PackKeys[] = {
    {"id", "_ID"}, {"isShowed", "IsShowed"}, {"Reward", "RawReward"},    {"info"}, {"Display"},
    {"Price"},     {"MaxServerPurchases"},   {"MaxIndividualPurchases"},
};
constexpr RowKey BankChestKeys[] = {{"Action"}, {"Target"}, {"DayBegin"}};

void CopyKeys(const Json& from, std::span<const RowKey> keys, JsonObject& row) {
    for (const RowKey& key : keys) {
        // Nulls are skipped so that they do not overwrite a default that the row already has.
        if (const Json& value = Below(from, key.from); !value.is_null()) row[key.to] = value;
    }
}

// One without a daily window.
JsonObject NewRow() { return {{"Type", "event"}, {"TimeConditon", ""}, {"AppearTime", ""}}; }

// Without a profile the answer is no for every task, so events read before the profile is there
// add no achievement or pack rows.
bool PlayerHasTask(const Json& task) {
    const ZUserProfile* player = ZUserProfile::Instance();
    const std::string id = Get<std::string>(task, "id");
    return player && !id.empty() && player->GetTask(id);
}

JsonObject AchievementRow(const Json& task, std::string_view place) {
    JsonObject row = NewRow();
    row["Place"] = place;
    // These defaults must be set before CopyKeys, which replaces them where the task has values. A
    // task with a turn of 3 and no limit ends with Turn 3 and Limit -1.
    row["Turn"] = 1;
    row["Limit"] = -1;
    CopyKeys(task, AchievementKeys, row);
    // The bonuses all write to the same keys, so where two of them give the same one, the later
    // stays.
    for (const auto& [vip, bonus] : engine::Members(Below(task, "rewardVIP"))) {
        CopyKeys(Below(bonus, "display"), SignInKeys, row);
    }
    return row;
}

JsonObject PackRow(const Json& pack) {
    JsonObject row = NewRow();
    CopyKeys(pack, PackKeys, row);
    return row;
}

JsonObject BankChestRow(const Json& logic, std::string_view id) {
    engine::JsonArray levels;
    int position = 0;
    for (const Json& level : engine::Items(Below(logic, "ChestLevel"))) {
        // A level that names itself keeps its number.
        if (level.is_object()) levels.emplace_back(level).get_object().emplace("ChestLevel", position);
        // Counts skipped entries too, so a level's number is its place in the list: an object, a
        // null and an object give 0 and 2.
        ++position;
    }
    JsonObject row{{"_ID", id}, {"Type", "event"}, {"ChestLevelData", std::move(levels)}};
    CopyKeys(logic, BankChestKeys, row);
    return row;
}

ZEventManager::EAchievmentType TypeOf(const Json& event) {
    using enum ZEventManager::EAchievmentType;
    // Whatever is not "guild" counts as Invidual.
    return Get<std::string>(event, "type") == "guild" ? Guild : Invidual;
}

std::vector<std::string> TaskIDsIn(const Json& text) {
    // A text such as "a,b" gives two IDs; a value that is not a text gives none.
    return engine::As<std::string>(text) ? Reading::Texts(text, ',') : std::vector<std::string>();
}

// A null for an event that is hidden.
const Json& DisplayOf(const Json& event) {
    // Static, because a reference to it is returned.
    static const Json None;
    return Get<bool>(event, "hidden") ? None : Below(event, "display");
}

void Preload(const std::string& url) {
    // No callback is passed, as nobody waits for the image here.
    if (!url.empty()) CGameUtility::LoadImageFromURL(url, nullptr);
}

}  // namespace

bool ZEventManager::ZEvent::LoadCommon(const Json& data, EEventType type) {
    const Json* mode = engine::Find(data, "mode");
    const Json* windows = engine::Find(data, "time");
    // Checked before anything is written, so an event that is refused here has none of the shared
    // fields changed.
    if (!mode || !windows) return false;
    // Has to be set before LoadDisplay, which chooses by it where the task IDs come from.
    EventType = type;
    Place = Get<std::string>(data, "place");
    mFilter = ZServerManager::ParseFilter(Get<std::string>(data, "filter"));
    // Remembers whether the filter matched at loading, for IsNeedUpdate to compare with later.
    mIsCheckFilterFirstTime = ZServerManager::CheckValidFilter(mFilter);
    LoadWindows(*mode, *windows);
    LoadDisplay(DisplayOf(data));
    return true;
}

void ZEventManager::ZEvent::LoadWindows(const Json& mode, const Json& windows) {
    const std::optional<ZTimeConfig::TimeMode> knownMode = ZTimeConfig::ParseMode(engine::Text(mode));
    // With an unknown mode no window can be read, and the event is left without them.
    if (!knownMode) return;
    for (const std::string& window : Reading::TextsOfList(windows)) {
        const auto error = Reading::Try([&] { TimeRange.AddTimeRange(*knownMode, window); });
        // A faulty window is reported and the loop goes on, so one bad entry does not cost the
        // event its other windows.
        if (error) Reading::ReportFault(LogName, {"time: " + error->text});
    }
}

void ZEventManager::ZEvent::LoadDisplay(const Json& display) {
    DisplayID = Get<std::string>(display, "id");
    DisplayDataEventPopup = ObjectOrNone(Below(display, "popup"));
    DisplayDataMainMenu = ObjectOrNone(Below(display, "mainmenu"));
    DisplayDataGameMode = ObjectOrNone(Below(display, "gamemode"));
    // The task IDs belong to the popup, and the code below dereferences it.
    if (!DisplayDataEventPopup) return;
    // A bank chest's task is called as the event is.
    EventPopupTaskIDs = TaskIDsIn(
        EventType == EEventType::BankChest ? Below(display, "id") : Below(*DisplayDataEventPopup, "taskID"));
}

bool ZEventManager::ZEvent::IsAvailable() const {
    return ZServerManager::CheckValidFilter(mFilter) && TimeRange.CheckAvailable();
}

bool ZEventManager::ZEvent::IsExpired() const {
    // An event without windows does not count as expired, since any_of finds nothing in an empty
    // list.
    return ZServerManager::CheckValidFilter(mFilter) &&
           std::ranges::any_of(TimeRange.ListTimeRange(), &ZTimeConfig::TimeRange::IsExpired);
}

bool ZEventManager::ZEvent::IsNeedUpdate() const {
    // True once the filter matches now but did not at loading, as may happen when what it tests
    // has changed since.
    return !mIsCheckFilterFirstTime && ZServerManager::CheckValidFilter(mFilter);
}

const Json* ZEventManager::ZEvent::GetLocalizedDisplayDataPopup() const {
    return DisplayDataEventPopup ? Reading::InOwnLanguage(Below(*DisplayDataEventPopup, "info")) : nullptr;
}

bool ZEventManager::ZEventAnnouncement::LoadJSON(const Json& data, ZEventManager&) {
    const Json& logic = Below(data, "logic");
    // The logic is tested first, so that LoadCommon does not fill an event that is refused for
    // lack of it.
    if (!logic.is_object() || !LoadCommon(data, EEventType::Announcement)) return false;
    LogicDataOverride = ObjectOrNone(Below(logic, "override"));
    LogicDataMultiplier = ObjectOrNone(Below(logic, "multiplier"));
    return true;
}

bool ZEventManager::ZEventAchivement::LoadJSON(const Json& data, ZEventManager& manager) {
    const Json& logic = Below(data, "logic");
    if (!logic.is_object() || !LoadCommon(data, EEventType::Achivement)) return false;
    Type = TypeOf(data);
    for (const Json& task : engine::Items(Below(logic, "tasks"))) {
        // LoadCommon has set Place by now, and the row takes it over. Tasks that the player does
        // not have are left out, but the event itself still loads.
        if (PlayerHasTask(task)) manager._AddTask(AchievementRow(task, Place));
    }
    return true;
}

bool ZEventManager::ZEventLeaderboard::LoadJSON(const Json& data, ZEventManager&) {
    LogicData = ObjectOrNone(Below(data, "logic"));
    if (!LogicData || !LoadCommon(data, EEventType::Leaderboard)) return false;
    LeaderboardID = Get<std::string>(data, "id");
    for (const auto& [ranks, reward] : engine::Members(Below(*LogicData, "reward"))) {
        // Kept as a list of pairs, in the order in which Members yields them; a reward that is not
        // an object keeps its ranks with none beside them.
        Reward.emplace_back(ranks, ObjectOrNone(reward));
    }
    return true;
}

bool ZEventManager::ZEventPromotionPack::LoadJSON(const Json& data, ZEventManager& manager) {
    const Json& logic = Below(data, "logic");
    if (!logic.is_object() || !LoadCommon(data, EEventType::PromotionPack)) return false;
    Type = TypeOf(data);
    for (const Json& pack : engine::Items(Below(logic, "packs"))) {
        // Packs follow the same rule as achievements, but their rows carry no place, turn or
        // limit.
        if (PlayerHasTask(pack)) manager._AddTask(PackRow(pack));
    }
    return true;
}

bool ZEventManager::ZEventBankChest::LoadJSON(const Json& data, ZEventManager& manager) {
    if (!LoadCommon(data, EEventType::BankChest)) return false;
    Type = TypeOf(data);
    // Unlike the other kinds, a chest without logic still loads and merely adds no row. The row's
    // ID is DisplayID, which LoadCommon has to set first. No check is made whether the player has
    // the task.
    if (const Json& logic = Below(data, "logic"); logic.is_object())
        manager._AddTask(BankChestRow(logic, DisplayID));
    return true;
}

void ZEventManager::ZEventSwitch::LoadJSON(const Json& data) {
    Type = Get<std::string>(data, "Type");
    MainMenuURL = Get<std::string>(data, "MainMenuURL");
    Direct = Get<std::string>(data, "Direct");
}

void ZEventManager::ZEventSwitchMainMenu::PreloadWebTexture() const { Preload(MainMenuURL); }

void ZEventManager::ZEventSwitchInvestment::LoadJSON(const Json& data) {
    // The base reads the fields that all switches share, then the investment's own follow.
    ZEventSwitch::LoadJSON(data);
    ID = Get<std::string>(data, "ID");
    QuestURL = Get<std::string>(data, "QuestURL");
}

// Loads two images, the one for the main menu and the one for the quest; an empty address is
// passed over.
void ZEventManager::ZEventSwitchInvestment::PreloadWebTexture() const {
    Preload(MainMenuURL);
    Preload(QuestURL);
}
