/*
 * Shows what a league pays for each range of ranks. Opening the panel marks the player's league
 * and then selects its tab; the tab handler turns an index into a league ID and loads that
 * league's rows. The ranges are cut first, so that a row lies within one zone of the league, and
 * the filled list is moved if the player's row is far down.
 */
#include "ui/screens/assault/CAssaultV2RewardPanel.h"

#include "data/CUserCache.Account.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/assault/LeagueCells.h"

namespace {

// Who is further down is brought into view.
constexpr int LastVisibleRow = 2;

// The ranges that are paid alike, cut where one zone of the league ends and the next begins.
std::vector<RankRange> RangesOf(const ZAssaultLeagueInfo& league) {
    std::vector<RankRange> ranges;
    const auto rewards = league.RewardInfo();
    if (!rewards) return ranges;
    for (const LeagueRankReward& reward : rewards->ListReward) {
        RankRange rest{reward.From, std::min(reward.To, league.MaxEntry)};
        // Each border is the last rank of its zone. With TopEntry 10, MaxEntry 100 and BotEntry 20
        // the borders are 10 and 80, so a reward for ranks 1 to 20 becomes 1-10 and 11-20. The
        // borders must rise, as rest only moves forward.
        for (const int border : {league.TopEntry, league.MaxEntry - league.BotEntry}) {
            if (rest.From > border || border >= rest.To) continue;
            ranges.push_back({rest.From, border});
            rest.From = border + 1;
        }
        // Drops a reward that starts beyond MaxEntry, since its end was capped below its start.
        if (rest.From <= rest.To) ranges.push_back(rest);
    }
    return ranges;
}

}  // namespace

CAssaultV2RewardPanel::CAssaultV2RewardPanel(engine::SceneObject* root)
    : UxPart(root), mBoardReward(Need<CUxScrollView>("Rewards//Scroll")) {
    mListLeague.Bind(Need("Leagues//List"), {{"1"}, {"2"}, {"3"}, {"4"}, {"5"}},
                     Own<int>([this](int index) { _LoadReward(index + 1); }));
    Hide();
}

void CAssaultV2RewardPanel::SetActive(bool active) {
    Show(active);
    if (!active) return;
    for (const auto& league : CDataManager::Instance()->ListAssaultLeagueInfo())
        Need("Leagues//List/" + engine::ToText(league->_ID) + "/Noti")
            .Show(league->_ID == Me().AssaultV2().LeagueID);
    // Tab indexes start at 0, league IDs at 1.
    mListLeague.Select(Me().AssaultV2().LeagueID - 1);
    CUserCache::SetAssaultV2RewardNoti(0);
}

void CAssaultV2RewardPanel::_LoadReward(int leagueID) {
    const auto league = CDataManager::Instance()->GetAssaultLeagueInfo(leagueID);
    if (!league) return;
    struct Row {
        RankRange ranks;
        int position;
    };
    std::vector<Row> rows;
    int own = -1;
    for (const RankRange& ranks : RangesOf(*league)) {
        const int position = static_cast<int>(rows.size());
        if (CUxAssaultV2LeagueReward::IsMine(*league, ranks)) own = position;
        rows.push_back({ranks, position});
    }
    // With 8 rows and own 5 this is 6/8 = 0.75; without an own row it is 0. It must be worked out
    // before rows is moved from.
    const float share = static_cast<float>(own + 1) / static_cast<float>(std::max<size_t>(rows.size(), 1));
    const auto show = [league](CUxAssaultV2LeagueReward& row, const Row& data) {
        row.SetData(*league, data.ranks, data.position);
    };
    mBoardReward->Fill<CUxAssaultV2LeagueReward>(this, std::move(rows), show, Own([this, own, share] {
                                                     if (own > LastVisibleRow)
                                                         mBoardReward->Move(share, share / 2);
                                                 }));
}
