#pragma once

#include "engine/Event.h"
#include "engine/Json.h"
#include "session/HubManager.h"

namespace ZClientV2 {
class ZResponse;
}
class ZRewardInfo;
class ZShopItemInfo;
class ZTaskInfo;

// The events that the server has announced: the online configuration "EVENT_CONFIG". Each load makes new
// records; those that screens hold stay as they were.
class ZEventManager final : public HubManager {
public:
    enum class EEventType { Announcement, Achivement, Leaderboard, PromotionPack, BankChest };
    enum class EAchievmentType { Invidual, Guild };

    // ZEventManager.Events.h has these.
    class ZEvent;
    class ZEventAnnouncement;
    class ZEventAchivement;
    class ZEventLeaderboard;
    class ZEventPromotionPack;
    class ZEventBankChest;
    class ZEventSwitch;
    class ZEventSwitchMainMenu;
    class ZEventSwitchInvestment;

    template <class Record>
    using List = std::vector<std::shared_ptr<Record>>;

    // Unless forced, it asks only when the profile has noted that the configuration has changed, or the
    // player has come to meet the condition of an event.
    void Refresh(bool isForce, bool isFlushNow);
    bool IsNeedUpdate() const;
    // "d" of the data is the text of the configuration.
    void OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response);
    // With true after a load, with false when the answer was a failure.
    engine::Event<bool> EventComplete;

    // Of all kinds, in the order of loading.
    const List<ZEvent>& ListEvent() const { return mListEvent; }
    List<ZEvent> GetListAvailableEvent() const;
    const List<ZEventAnnouncement>& ListEventAnnouncement() const { return mListEventAnnouncement; }

    // The banners of the main menu.
    const List<ZEventSwitch>& ListEventSwitch() const { return mListEventSwitch; }
    std::shared_ptr<ZEventSwitchInvestment> GetInvestByID(std::string_view id) const;
    std::optional<std::string> MainEventURL() const;

    // The rows that events have made for the player's tasks.
    std::shared_ptr<ZTaskInfo> GetTaskInfo(std::string_view taskID) const;
    std::vector<std::string> ListTaskID() const;

    // Screens call these before they show a row: it gets the prices and bonuses of the announcements that are
    // open now, and loses those of others. With `isReload` an override replaces what a reward gives.
    void UpdateEventAnnouncementForShopItem(const std::shared_ptr<ZShopItemInfo>& item);
    void UpdateEventAnnouncementForReward(const std::shared_ptr<ZRewardInfo>& reward, bool isReload);
    // Whether an open announcement is about all shop items with that tag.
    bool CheckShopSale(std::string_view tag) const;

    // A configuration that does not name these leaves them as they are.
    std::string WhiteBoardURL;
    std::string FacebookURL;
    std::string InviteGiftCode;
    std::string WebViewMode = "popup";  // with any other, pages open in the system's browser

private:
    // What an override has loaded over: the shop item as it was, and the rewards that it reloaded.
    struct OverriddenItem {
        std::shared_ptr<const ZShopItemInfo> original;
        List<ZRewardInfo> rewards;
    };

    void _OnGetOnlineConfig(bool isFlushNow);
    void Load(const engine::Json& document);
    template <class Kind>
    List<Kind> LoadEvents(const engine::Json& list);
    void LoadAnnouncements(const engine::Json& list);
    void LoadSwitches(const engine::Json& list);
    void _AddTask(const engine::Json& row);

    void Override(const std::shared_ptr<ZShopItemInfo>& item, const engine::Json& data);
    void Override(const std::shared_ptr<ZRewardInfo>& reward, const engine::Json& data);
    void Restore(const std::shared_ptr<ZShopItemInfo>& item);
    void Restore(const std::shared_ptr<ZRewardInfo>& reward);

    bool mHadAnnouncements = false;
    List<ZEvent> mListEvent;
    List<ZEventAnnouncement> mListEventAnnouncement;
    List<ZEventSwitch> mListEventSwitch;
    List<ZTaskInfo> mListTask;
    std::map<std::shared_ptr<ZShopItemInfo>, OverriddenItem> mOverriddenItems;
    std::map<std::shared_ptr<ZRewardInfo>, std::shared_ptr<const ZRewardInfo>> mOriginalRewards;
};
