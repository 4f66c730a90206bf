/*
 * Shows a mode's past battles, split into attacks and defences. Opening the tab either asks the
 * server or uses the battles already known, and both ways lead to TakeHistory, which loads the
 * battles and selects the tab. The tab's callback then filters and fills the rows. Closing stores
 * the time at which this visit took its list, so new defences keep their marks during the visit
 * and lose them by the next one.
 */
#include "ui/screens/common/BattleHistoryTab.h"

#include "core/ZSystem.h"
#include "model/modes/PastBattle.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Replays.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/lists/CUxScrollView.h"

#include <boost/json.hpp>

namespace {

int64_t UnixTimeOf(const PastBattle& battle) {
    return ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(battle.Time);
}

}  // namespace

BattleHistoryTab::BattleHistoryTab(engine::SceneObject* root, const Source& source,
                                   const engine::Callback<>& seen, const BattleHistoryTab* before)
    : UxPart(root),
      mSource(source),
      mSeen(seen.Weak()),
      mBoard(Need<CUxScrollView>("Scroll")),
      mList(before ? before->mList : List::Defences) {
    // The number is the tab's place in the Bind call below: 0 is "TabAttack" and 1 "TabDefense",
    // which must match the order of List. The choice is stored first because ShowList filters by
    // it.
    const auto select = [this](int list) {
        mList = static_cast<List>(list);
        ShowList();
    };
    mLists.Bind(root, {{"TabAttack"}, {"TabDefense"}}, Own<int>(select));
    // Starts hidden, else the first SetActive(true) would return early as no change.
    Hide();
}

void BattleHistoryTab::SetActive(bool active) {
    if (active == Owner()->IsActive()) return;
    Show(active);
    if (!active) {
        // Still -1 when no list was taken in this visit; then the old seen time stays, and the
        // defences remain new.
        if (mNewHistoryTime > 0) mSource.setSeenTime(mNewHistoryTime);
        return;
    }
    mNewHistoryTime = -1;
    const bool hasNews = Me().Notice().*mSource.notice > 0;
    mBattles.empty() || hasNews ? Ask() : TakeHistory(nullptr);
}

// Without an answer the rows stay as they were, and the next visit asks again.
void BattleHistoryTab::Ask() {
    const auto answered = [this](const Answer& answer) {
        const engine::Json* list = answer.ProfilePart(mSource.key);
        if (!list) return;
        Me().Notice().*mSource.notice = 0;
        TakeHistory(list);
    };
    Send(mSource.action, {}, answered, [] {});
}

void BattleHistoryTab::TakeHistory(const boost::json::value* list) {
    mBattles = Load(list);
    mLists.Select(static_cast<int>(mList));
    // Once in a visit: a further list replaces the rows, but keeps the first time and does not
    // clear the badge again.
    if (mNewHistoryTime != -1) return;
    mNewHistoryTime = ZTimeManager::GetServerTimeNow();
    mSource.setBadge(0);
    mSeen();
}

void BattleHistoryTab::ShowList() {
    std::vector<Battle> shown;
    std::ranges::copy_if(mBattles, std::back_inserter(shown), [this](const Battle& battle) {
        return battle.isAttack == (mList == List::Attacks);
    });
    May("Nothing").Show(shown.empty());
    // Looks through all battles, not the filtered ones, so the mark is right while the attacks are
    // shown too.
    Need("TabDefense/Noti").Show(HasNewDefences());
    mBoard->Fill<engine::SceneObject>(this, std::move(shown),
                                      [this](engine::SceneObject& row, const Battle& battle) {
                                          ShowBattle(row, battle);
                                          ShowMore(row, battle);
                                      });
}

bool BattleHistoryTab::HasNewDefences() const {
    return std::ranges::any_of(mBattles, std::bind_front(&BattleHistoryTab::IsNew, this));
}

bool BattleHistoryTab::IsNew(const Battle& battle) const {
    // A defence at exactly the seen time still counts as new.
    return !battle.isAttack && UnixTimeOf(*battle.record) >= mSource.seenTime();
}

void BattleHistoryTab::ShowBattle(engine::SceneObject& row, const Battle& battle) {
    const bool isWon = battle.record->Status == "win";
    engine::Need(&row, "Win").Show(isWon);
    engine::Need(&row, "Lose").Show(!isWon);
    engine::Need(&row, "Noti").Show(IsNew(battle));
    SetText(row, "Info/Time", ZTimeManager::GetStringTimeAgo(UnixTimeOf(*battle.record)));

    CUxButtonUser::ShowIn(engine::Need(&row, "Avatar"), battle.opponent);
    // The handler holds its own copy of the ID and does not depend on the battle outliving this
    // call.
    OnTap(engine::Need<CUxButton>(&row, "Replay"), [id = battle.record->ReplayID] { Replays::Play(id); });
}
