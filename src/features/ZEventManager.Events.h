#pragma once

#include "features/ZEventManager.h"
#include "session/ZServerManager.h"
#include "session/ZTimeConfig.h"

// What all events have: for whom they are, when they are open, and how they are shown. Each kind's LoadJSON
// says whether the event is accepted, and adds the rows of its tasks to the manager.
class ZEventManager::ZEvent {
public:
    // For this player: whether a window is open now, and whether one has ended.
    bool IsAvailable() const;
    bool IsExpired() const;
    // The player did not meet its condition when it was loaded, and does now.
    bool IsNeedUpdate() const;
    // The popup's texts in the player's language, else those for all; or none.
    const engine::Json* GetLocalizedDisplayDataPopup() const;

    EEventType EventType = EEventType::Announcement;
    ZTimeConfig TimeRange;
    std::string Place;  // where it is listed

    // All empty for a hidden event.
    std::string DisplayID;
    std::vector<std::string> EventPopupTaskIDs;
    engine::SharedJson DisplayDataEventPopup;  // its page in the events' popup
    engine::SharedJson DisplayDataMainMenu;    // its marks on the buttons of modes
    engine::SharedJson DisplayDataGameMode;    // its banner on their panels

protected:
    // False without a mode or a list of windows.
    bool LoadCommon(const engine::Json& data, EEventType type);

private:
    void LoadWindows(const engine::Json& mode, const engine::Json& windows);
    void LoadDisplay(const engine::Json& display);

    // Gone once the player has met it.
    mutable std::optional<ZServerManager::Filter> mFilter;
    bool mIsCheckFilterFirstTime = false;  // the player met it at the load
};

// An event that changes prices and rewards.
class ZEventManager::ZEventAnnouncement : public ZEvent {
public:
    bool LoadJSON(const engine::Json& data, ZEventManager& manager);
    // Whether it is about all shop items with that tag, open or not.
    bool CheckShopSale(std::string_view tag) const;

    // By "ShopItem.<ID>", "ShopItem.#<tag>", and the same for "RewardInfo"; or none.
    engine::SharedJson LogicDataOverride, LogicDataMultiplier;
};

// An event that gives the player tasks of its own.
class ZEventManager::ZEventAchivement : public ZEvent {
public:
    bool LoadJSON(const engine::Json& data, ZEventManager& manager);

    EAchievmentType Type = EAchievmentType::Invidual;
};

// An event in which players race for ranks.
class ZEventManager::ZEventLeaderboard : public ZEvent {
public:
    bool LoadJSON(const engine::Json& data, ZEventManager& manager);

    std::string LeaderboardID;
    engine::SharedJson LogicData;
    // By ranks such as "r1-3", in the server's order; none for what is no object.
    std::vector<std::pair<std::string, engine::SharedJson>> Reward;
};

// An event that sells packs, in limited numbers.
class ZEventManager::ZEventPromotionPack : public ZEvent {
public:
    bool LoadJSON(const engine::Json& data, ZEventManager& manager);

    EAchievmentType Type = EAchievmentType::Invidual;
};

// An event with a chest that grows, and pays out day by day.
class ZEventManager::ZEventBankChest : public ZEvent {
public:
    bool LoadJSON(const engine::Json& data, ZEventManager& manager);

    EAchievmentType Type = EAchievmentType::Invidual;
};

// A banner of the main menu.
class ZEventManager::ZEventSwitch {
public:
    virtual ~ZEventSwitch() = default;

    virtual void LoadJSON(const engine::Json& data);
    // Fetches its pictures, so that they are there when it is shown.
    virtual void PreloadWebTexture() const {}

    std::string Type;
    std::string MainMenuURL;  // "" for the game's own picture
    std::string Direct;       // the popup or panel that a tap opens, and its tab behind a '.'
};

class ZEventManager::ZEventSwitchMainMenu : public ZEventSwitch {
public:
    void PreloadWebTexture() const override;
};

// A banner that advertises one of the player's offers.
class ZEventManager::ZEventSwitchInvestment : public ZEventSwitch {
public:
    void LoadJSON(const engine::Json& data) override;
    void PreloadWebTexture() const override;

    std::string ID;
    std::string QuestURL;
};
