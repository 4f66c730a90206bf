/*
 * Sends the chosen heroes to start a boss match and builds the match record from the answer. The
 * team is stored before the request, so that LastTeam can offer it again whatever the answer is.
 * Heroes travel both ways as one string of IDs joined by '|'.
 */
#include "ui/screens/boss/CBossAttackTeamSelection2DPanel.h"

#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

// A profile to fight with in place of the player's own; usually none.
const engine::Json* OtherProfile(const ZClientV2::ZResponse& answer) {
    const engine::Json* profile = answer.ProfilePart("extra");
    // An "extra" part that is not an object counts as none.
    return profile && engine::IsObject(*profile) ? profile : nullptr;
}

}  // namespace

ZGeneralInfo::TeamSize CBossAttackTeamSelection2DPanel::Size() const {
    return CDataManager::Instance()->GeneralInfo().Boss;
}

PickedTeam::IDs CBossAttackTeamSelection2DPanel::LastTeam() const { return CUserCache::GetBossTeamAttack(); }

void CBossAttackTeamSelection2DPanel::_OnClickYes() {
    CUserCache::SetBossTeamAttack(Team());
    Start(EOnlineAction::GuildBossMatchMissionStart, {{"heroes", engine::Join(Team(), "|")}}, "boss");
}

const MatchRecord* CBossAttackTeamSelection2DPanel::Prepare(const engine::Json& match, const Answer& answer) {
    const auto text = [&](std::string_view key) { return engine::Get<std::string>(match, key); };
    const std::optional<int> seed = engine::ParseNumber<int>(text("seed"));
    const std::optional<int> node = engine::ParseNumber<int>(text("nodeID"));
    const std::string heroes = text("heroes");
    // Checked before anything is stored, so an incomplete answer leaves the game mode and the
    // match data as they were.
    if (!seed || !node || text("_id").empty() || heroes.empty()) return nullptr;
    PickedTeam::IDs team;
    // The team is read from the answer, not from Team(); "a|b" gives two IDs, a and b.
    for (const std::string_view id : engine::Split(heroes, '|')) team.emplace_back(id);
    CUserCache::SetGameMode(VORN::EGameMode::Boss);
    CDataManager* data = CDataManager::Instance();
    data->LoadBossMatchInfo(text("_id"), *seed, *node, text("bossID"), team, OtherProfile(answer));
    return data->BossMatchInfo.get();
}
