/*
 * Works out where a rank leads when a season ends, and puts leagues, prizes and colours on screen.
 * ZoneOf is the base: NextLeague builds on it, and the colour functions take a zone such as it
 * gives. League data and colours come from CDataManager; where no fitting row is found, the
 * functions that show something leave the display unchanged.
 */
#include "ui/screens/assault/Leagues.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/constants/ZGeneralInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

namespace Leagues {

namespace {

const ZGeneralInfo::AssaultInfoV2& Settings() { return CDataManager::Instance()->GeneralInfo().AssaultV2; }

}  // namespace

void Show(engine::SceneObject* icon, int leagueID) {
    auto league = CDataManager::Instance()->GetAssaultLeagueInfo(leagueID);
    if (!league) league = CDataManager::Instance()->GetAssaultLeagueInfo(ZAssaultV2::FirstLeague);
    if (!league) return;
    engine::Need<engine::Image>(icon, "Image")->SetSprite(league->Image());
    engine::Need<engine::Label>(icon, "League")->SetText(league->Name());
}

// The top is tested first, so it wins if the zones overlap. With TopEntry 10, MaxEntry 100 and
// BotEntry 20, ranks up to 10 go up, 11 to 80 stay and 81 onwards go down.
Zone ZoneOf(const ZAssaultLeagueInfo& league, int rank) {
    if (rank <= league.TopEntry) return Zone::Up;
    return rank > league.MaxEntry - league.BotEntry ? Zone::Down : Zone::Stay;
}

int NextLeague(const ZAssaultLeagueInfo& league, int rank) {
    switch (ZoneOf(league, rank)) {
        // Relies on league IDs that follow one another without gaps: from league 3, up is 4 and
        // down is 2. At either end the player keeps the league he has.
        case Zone::Up: return league._ID + (league.IsFinalLeague() ? 0 : 1);
        case Zone::Down: return std::max(league._ID - 1, ZAssaultV2::FirstLeague);
        case Zone::Stay: break;
    }
    return league._ID;
}

void ShowPrizes(engine::SceneObject* prizes, const ZAssaultLeagueInfo& league, int rank) {
    const auto rewards = league.RewardInfo();
    const LeagueRankReward* reward = rewards ? rewards->GetReward(rank) : nullptr;
    if (!reward) return;
    engine::Need<engine::Label>(prizes, "//Gold/Value")->SetText(engine::ToText(reward->Gold));
    engine::Need<engine::Label>(prizes, "//AGold/Value")->SetText(engine::ToText(reward->AGold));
    engine::Need<engine::Label>(prizes, "//Diamond/Value")->SetText(engine::ToText(reward->Diamond));
}

void ShowNext(engine::SceneObject* prizes, int leagueID) {
    // Unlike Show, this puts no first league in place of an unknown one.
    const auto league = CDataManager::Instance()->GetAssaultLeagueInfo(leagueID);
    if (!league) return;
    engine::Need<engine::Label>(prizes, "//League/Value")->SetText(league->Name());
    engine::Need<engine::Image>(prizes, "//League/Image")
        ->SetSprite(CUxAssetManager::LoadAvatar("ava_League" + engine::ToText(leagueID)));
}

engine::Color ColorOf(Zone zone, int row) {
    const auto& colors = zone == Zone::Up     ? Settings().ColorRankUp
                         : zone == Zone::Down ? Settings().ColorRankDown
                                              : Settings().ColorRankStay;
    // Wraps round the list: with two colours, rows 0 and 2 share the first. The list must not be
    // empty.
    return colors[static_cast<size_t>(row) % colors.size()];
}

engine::Color LineColorOf(Zone zone) {
    if (zone == Zone::Up) return Settings().ColorRankUpLine;
    return zone == Zone::Down ? Settings().ColorRankDownLine : Settings().ColorRankStayLine;
}

}  // namespace Leagues
