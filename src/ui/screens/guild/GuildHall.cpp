/*
 * Gives the guild screens shared access to the guild manager, the rules, player cards and the way
 * back. Little is stored here: calls ask the managers anew, and lookups that find nothing return
 * null for the caller to check.
 */
#include "ui/screens/guild/GuildHall.h"

#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/guild/CGuildPanel.h"

ZGuildManager& GuildHall::Requests() { return *ZServerManager::Find<ZGuildManager>(); }

const ZGuildInfo& GuildHall::Rules() {
    // Stands in while no rules are loaded. Being static, it keeps the returned reference valid.
    static const ZGuildInfo None;
    const auto& rules = CDataManager::Instance()->GuildInfo();
    return rules ? *rules : None;
}

void GuildHall::QueryCards(const std::vector<std::string>& players,
                           engine::Callback<const Cards&> completion) {
    using Found = ZVCardManager::Found<ZUserVCard>;
    ZVCardManager* cards = ZServerManager::Find<ZVCardManager>();
    cards->QueryUserVCards(players, {cards, [completion = std::move(completion)](const Found& found) {
                                         completion(found.cards);
                                     }});
}

std::shared_ptr<ZUserVCard> GuildHall::CardOf(std::string_view player) {
    return ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(player);
}

const CGuildPanel* GuildHall::Panel() { return CUxManager::Instance()->GetPanel<CGuildPanel>("GuildPanel"); }

std::shared_ptr<ZGuild::MemberHistory> GuildHall::MyDay() {
    // MyInfo may be null, for which callers get no history.
    const auto me = Me().Guild().MyInfo;
    return me ? me->GetTodayHistory() : nullptr;
}

void GuildHall::GoBack(CUxBase& screen) {
    CUxManager* screens = CUxManager::Instance();
    // Both flows are taken out first, then the screen is pushed, so that it is the newest entry
    // when GoBack runs.
    for (const char* other : {"GuildPanel", "GuildsPanel"}) {
        if (screens->CheckFlowExist(other)) screens->PopFlow(other);
    }
    screens->PushFlow(&screen);
    screens->GoBack();
}
