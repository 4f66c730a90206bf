/*
 * Asks the server for the event configuration, turns its text into records and answers lookups in
 * them. Refresh decides whether to ask; the answer comes back to OnGetOnlineConfigComplete, which
 * parses it and has Load empty the lists and fill them section by section. Events are handed the
 * manager while they load, so that the rows of their tasks can join its task list. A successful
 * load raises EventComplete last, so listeners find the new lists.
 */
#include "features/ZEventManager.h"

#include "features/ZEventManager.Events.h"
#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"

using engine::Json;
using Reading::Below;

namespace {

constexpr char LogName[] = "EVENT_CONFIG";

}  // namespace

void ZEventManager::Refresh(bool isForce, bool isFlushNow) {
    const ZUserProfile* profile = ZUserProfile::Instance();
    // The exchange sets the note back to 0, so one note leads to one request. It runs before
    // isForce is looked at, so a forced refresh uses up the note as well.
    const bool hasChanged = profile && std::exchange(profile->Notice().ConfigEvent, 0) > 0;
    if (isForce || hasChanged || IsNeedUpdate()) _OnGetOnlineConfig(isFlushNow);
}

bool ZEventManager::IsNeedUpdate() const { return std::ranges::any_of(mListEvent, &ZEvent::IsNeedUpdate); }

void ZEventManager::_OnGetOnlineConfig(bool isFlushNow) {
    ZServerManager::Instance()->GetOnlineConfig(
        "EVENT_CONFIG", {this, &ZEventManager::OnGetOnlineConfigComplete}, isFlushNow);
}

void ZEventManager::OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response) {
    if (!response.IsSuccess()) return EventComplete.Raise(false);
    if (!response.Data) return;
    const engine::SharedJson document = engine::ParseShared(engine::Get<std::string>(*response.Data, "d"));
    // Load clears the lists, so it is reached only with a parsed object; any other text leaves the
    // earlier events in place.
    if (!document || !engine::IsObject(*document)) return;
    Load(*document);
    EventComplete.Raise(true);
}

// The accepted ones, which join the list of all events as well.
template <class Kind>
ZEventManager::List<Kind> ZEventManager::LoadEvents(const Json& list) {
    List<Kind> accepted;
    for (const Json& data : engine::Items(list)) {
        auto event = std::make_shared<Kind>();
        if (event->LoadJSON(data, *this)) accepted.push_back(std::move(event));
    }
    // Both lists share the same records. This appends, so the order of the calls in Load is the
    // order of ListEvent.
    mListEvent.insert(mListEvent.end(), accepted.begin(), accepted.end());
    return accepted;
}

void ZEventManager::Load(const Json& document) {
    static const engine::JsonField<ZEventManager> Settings[] = {
        {"WhiteBoardURL", &ZEventManager::WhiteBoardURL},
        {"FacebookURL", &ZEventManager::FacebookURL},
        {"InviteGiftCode", &ZEventManager::InviteGiftCode},
        {"WebViewMode", &ZEventManager::WebViewMode},
    };
    mListEvent.clear();
    mListEventAnnouncement.clear();
    mListEventSwitch.clear();
    mListTask.clear();
    // Only a configuration that has this section gets to LoadAnnouncements, and so to the reload
    // of the tables there.
    if (const Json* announcements = engine::Find(document, "EventAnnouncement"))
        LoadAnnouncements(*announcements);
    LoadEvents<ZEventAchivement>(Below(document, "EventAchievement"));
    LoadEvents<ZEventLeaderboard>(Below(document, "EventLeaderboard"));
    LoadEvents<ZEventPromotionPack>(Below(document, "EventPromotionPack"));
    LoadEvents<ZEventBankChest>(Below(document, "EventBankChest"));
    LoadSwitches(Below(document, "MainMenuSwitch"));
    Reading::Answer(LogName, document, *this, Settings);
}

void ZEventManager::LoadAnnouncements(const Json& list) {
    mListEventAnnouncement = LoadEvents<ZEventAnnouncement>(list);
    // The exchange returns the old value: the first call finds false and leaves, as no
    // announcement can have touched the rows yet. Later calls find true and reload them.
    if (!std::exchange(mHadAnnouncements, true)) return;
    // Earlier ones may have written into the rows.
    CDataManager::Instance()->ListRewardInfo.Load(true);
    CDataManager::Instance()->ListShopItemInfo.Load(true);
    // These copies belong to the rows from before the reload. If they were kept, a later restore
    // could write old content over fresh rows.
    mOverriddenItems.clear();
    mOriginalRewards.clear();
}

void ZEventManager::LoadSwitches(const Json& list) {
    // The banners keep the server's order, and an entry of another type is passed over.
    for (const Json& data : engine::Items(list)) {
        const std::string type = engine::Get<std::string>(data, "Type");
        if (type == "MainMenu") {
            mListEventSwitch.push_back(Reading::NewRecord<ZEventSwitchMainMenu>(data));
        } else if (type == "Investment") {
            mListEventSwitch.push_back(Reading::NewRecord<ZEventSwitchInvestment>(data));
        }
    }
}

void ZEventManager::_AddTask(const Json& row) {
    auto task = std::make_shared<ZTaskInfo>();
    std::optional<engine::ParseError> error = task->LoadJSON(row);
    if (!error) error = task->LoadBankChests(Below(row, "ChestLevelData"));
    // A row that fails in either step is reported and left out, while the tasks added before it
    // stay.
    if (error) return Reading::ReportFault(LogName, {"task " + task->_ID + ", " + error->text});
    mListTask.push_back(std::move(task));
}

ZEventManager::List<ZEventManager::ZEvent> ZEventManager::GetListAvailableEvent() const {
    List<ZEvent> available;
    std::ranges::copy_if(mListEvent, std::back_inserter(available), &ZEvent::IsAvailable);
    return available;
}

std::shared_ptr<ZEventManager::ZEventSwitchInvestment> ZEventManager::GetInvestByID(
    std::string_view id) const {
    for (const auto& banner : mListEventSwitch) {
        const auto investment = std::dynamic_pointer_cast<ZEventSwitchInvestment>(banner);
        // The list holds banners of several kinds, and the cast gives null for those that are no
        // investment. If an ID occurs twice, the first banner wins.
        if (investment && investment->ID == id) return investment;
    }
    return nullptr;
}

std::optional<std::string> ZEventManager::MainEventURL() const {
    // No such banner gives nullopt, while a banner without a URL gives an empty string, so callers
    // can tell the two apart.
    const auto banner = FindBy(mListEventSwitch, &ZEventSwitch::Type, "MainMenu");
    return banner ? std::optional(banner->MainMenuURL) : std::nullopt;
}

std::shared_ptr<ZTaskInfo> ZEventManager::GetTaskInfo(std::string_view taskID) const {
    return FindByID(mListTask, taskID);
}

std::vector<std::string> ZEventManager::ListTaskID() const { return IDsOf(mListTask); }
