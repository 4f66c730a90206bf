/*
 * Fills the page of a race from two sources: the event's own prizes, which are there at once, and
 * the leaderboard, which may have to be asked for. Open lays out the prizes, then reuses the board
 * in the profile or loads it. Both ways meet in _OnQuerryUsers, which gets the players' cards
 * before _RefreshLeaderboard draws. The drawing reads mPrizes, the prize rows and the cards, so it
 * has to come last.
 */
#include "ui/screens/events/EventRace.h"

#include "core/CGameUtility.Text.h"
#include "core/ZLog.h"
#include "data/CLanguageManager.h"
#include "features/ZEventManager.Events.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/journal/Quests.h"

#include <boost/json.hpp>

using engine::Format;
using engine::ToText;

namespace {

constexpr int BestPlaces = 3;

// "r4-10", also without the letter. An end that cannot be read leaves a range that holds no rank.
RankRange RanksOf(std::string_view key) {
    // "r4-10" becomes 4 to 10. A single rank needs both ends too, as in "r1-1": "r5" alone is
    // logged and gives 5 to -1, and "r4-x" gives 4 to 0. There the end lies below the start, which
    // is what keeps the range empty.
    std::string_view ranks = key;
    if (ranks.starts_with('r')) ranks.remove_prefix(1);
    const std::vector<std::string_view> ends = engine::Split(ranks, '-');
    const auto first = engine::ParseNumber<int>(ends[0]);
    const auto last = ends.size() > 1 ? engine::ParseNumber<int>(ends[1]) : std::nullopt;
    if (!first || !last) {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "[Leaderboard Event] Reward Format is Wrong: \"{0}\"",
                         key);
    }
    return {first.value_or(0), first && ends.size() > 1 ? last.value_or(0) : -1};
}

void ShowPrize(engine::SceneObject* cells, const RacePrize* prize) {
    ZReward reward;
    const bool isRead = prize && prize->reward && !reward.LoadJSON(*prize->reward);
    Quests::ShowWhatFits(cells, isRead ? ListRewards(reward) : std::vector<RewardEntry>());
}

}  // namespace

void CUxEventLeaderboardTop::SetData(const std::shared_ptr<ZUserVCard>& card,
                                     const ZLeaderboard::Record& record, const RacePrize* prize) {
    const auto portrait = CUxButtonUser::FindOrTake(Need("Avatar"));
    portrait->Init();
    portrait->SetData(card);
    portrait->Refresh();
    SetText("Rank", ToText(record.Rank));
    SetText("Name", engine::Plain(CGameUtility::ConvertName(card->Name)));
    SetText("Progress", ToText(record.Score));
    const auto own = Me().Leaderboard().Event();
    Need("CurrentRank").Show(own && own->Rank == record.Rank);
    ShowPrize(Need("Rewards"), prize);
}

void CUxEventLeaderboardReward::SetData(const RacePrize& prize) {
    // Only the range is kept, cut out of the prize. SetRank tests it later, so SetData has to come
    // first.
    mRanks = prize;
    const std::string ranks =
        prize.From == prize.To ? ToText(prize.From) : Format("{0}-{1}", prize.From, prize.To);
    SetText("Rank", CLanguageManager::LoadKey("_main_txtRank") + " " + ranks);
    ShowPrize(Need("Rewards"), &prize);
}

EventRace::EventRace(engine::SceneObject* root)
    : UxPart(root), mRewards(Need<CUxScrollView>("EventLeaderboard_Reward")) {}

void EventRace::Open(std::shared_ptr<const ZEventManager::ZEventLeaderboard> race) {
    mEvent = std::move(race);
    // Both stay hidden until _RefreshLeaderboard, or the places and ranks of the race shown before
    // would stand here while the answer is awaited.
    Need("EventLeaderboard_Top").Hide();
    Need("Own").Hide();
    LoadPrizes();
    const ZLeaderboard& board = Me().Leaderboard();
    // The profile's event board may hold another race, so it counts only if it was loaded for this
    // one. Without an own entry, or with an empty list, it is asked for again.
    const bool isAtHand =
        mLeaderboardID == mEvent->LeaderboardID && board.Event() && !board.ListEvent().empty();
    if (isAtHand) return _OnQuerryUsers(false);
    _OnLeaderboardLoad();
}

void EventRace::LoadPrizes() {
    mPrizes.clear();
    for (const auto& [ranks, reward] : mEvent->Reward) mPrizes.push_back({RanksOf(ranks), reward});
    mRewards->Fill<CUxEventLeaderboardReward>(this, mPrizes,
                                              [](CUxEventLeaderboardReward& row, const RacePrize& prize) {
                                                  row.SetData(prize);
                                                  // 0 stands for no rank: no row is marked until the
                                                  // player's own is known.
                                                  row.SetRank(0);
                                              });
}

void EventRace::_OnLeaderboardLoad() {
    // A refusal does nothing: the prizes stay, the places and the own rank stay hidden, and
    // mLeaderboardID is not touched, so the next Open of this race asks again.
    Send(EOnlineAction::GetLeaderboard,
         {{"name", "event:" + mEvent->LeaderboardID},
          {"pageNo", 0},
          {"pageSize", BestPlaces},
          {"meID", Me().ID()}},
         &EventRace::_OnLeaderboardLoadComplete, [] {});
}

void EventRace::_OnLeaderboardLoadComplete(const Answer& answer) {
    // Not before: after a refusal the records at hand are still those of another race.
    mLeaderboardID = mEvent->LeaderboardID;
    ZLeaderboard& board = Me().Leaderboard();
    const std::string name = "event:" + mLeaderboardID;
    if (const engine::Json* best = answer.ProfilePart("Leaderboard_" + name)) board.LoadEvent(*best);
    if (const engine::Json* ranks = answer.ProfilePart("CheckRank_" + name)) board.LoadEventByRank(*ranks);
    board.EventUpdateTime = ZTimeManager::GetServerTimeNow();
    _OnQuerryUsers(true);
}

void EventRace::_OnQuerryUsers(bool isForceUpdate) {
    auto* cards = ZServerManager::Find<ZVCardManager>();
    const ZLeaderboard::IDs ids = Me().Leaderboard().GetEventIDs(std::numeric_limits<int>::max());
    // After a fresh load the cached cards of these players are dropped first, so that the query
    // does not answer from them.
    if (isForceUpdate) cards->RemoveUserVCards(ids);
    cards->QueryUserVCards(ids,
                           Await<const ZVCardManager::Found<ZUserVCard>&>(&EventRace::_RefreshLeaderboard));
}

void EventRace::_RefreshLeaderboard() {
    const auto own = Me().Leaderboard().Event();
    Need("Own").Show();
    SetText("Own/MyProgress/Value", own ? ToText(own->Score) : "");
    SetText("Own/MyRank/Value", own ? ToText(own->Rank) : "");
    for (int rank = 1; rank <= BestPlaces; ++rank) ShowPlace(rank);
    for (const CUxScrollView::Item& row : mRewards->GetListItems())
        engine::Need<CUxEventLeaderboardReward>(row.Get(), "")->SetRank(own ? own->Rank : 0);
    Need("EventLeaderboard_Top").Show();
}

void EventRace::ShowPlace(int rank) {
    const auto place = Need<CUxEventLeaderboardTop>(Format("EventLeaderboard_Top/Place_{0}", rank));
    const auto record = Me().Leaderboard().GetEvent(rank);
    const auto card =
        record ? ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(record->_ID) : nullptr;
    // A place that nobody holds, or whose player has no card at hand, is hidden rather than left
    // with old data.
    place.Show(card != nullptr);
    if (!card) return;
    // If ranges overlap, the first that holds the rank wins. With prizes for 1-1 and 2-3, places 2
    // and 3 both get the second. SetData does not keep the pointer into mPrizes, so LoadPrizes may
    // clear the list later.
    const auto prize =
        std::ranges::find_if(mPrizes, [rank](const RacePrize& each) { return each.Holds(rank); });
    place->SetData(card, *record, prize == mPrizes.end() ? nullptr : &*prize);
}
