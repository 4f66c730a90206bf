/*
 * Shows the guild's past events page by page under a row for each day. A page passes through three
 * steps: _OnGuildHistory asks for it, TakePage appends its entries to mListHistory and asks for
 * the players' cards, and _LoadInfo makes rows for the entries beyond mCountLoaded. OnUpdateUx
 * asks for the next page when the list is pulled far enough, and mCooldownLoad keeps these
 * requests apart.
 */
#include "ui/screens/guild/CGuildHistoryPanel.h"

#include "engine/Clock.h"
#include "engine/widgets/ScrollRect.h"
#include "features/ZGuildManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

#include <set>

namespace {

constexpr int Pages = 4;
// How far the list has to be pulled for the page after this one.
constexpr float Pull[Pages] = {-0.1f, -0.02f, -0.01f, 0};
constexpr int FramesToAnswer = 120, FramesToRead = 30;

int WeekdayOf(int64_t time) { return engine::ToDate(time).weekday; }

}  // namespace

CGuildHistoryPanel::CGuildHistoryPanel(CGuildPanel& hall, engine::SceneObject* root)
    : GuildTab(hall, root), mBoard(Need<CUxScrollView>("Scroll")) {}

void CGuildHistoryPanel::OnVisible() {
    // Without a pending refresh the list stays as it was, with its pages and place.
    if (!std::exchange(mIsRefresh, false)) return;
    mPage = -1;
    mListHistory.clear();
    mBoard->RemoveAllItem();
    mCountLoaded = 0;
    _OnGuildHistory();
}

void CGuildHistoryPanel::OnUpdateUx() {
    if (mCooldownLoad > 0) {
        --mCooldownLoad;
        return;
    }
    // Indexed by the last page that came: after page 0 the list must go below -0.1, after page 2
    // below -0.01. The clamp covers -1 before the first page and Pages after the last.
    const float pull = Pull[std::clamp(mPage, 0, Pages - 1)];
    if (!IsWaiting() && Need<engine::ScrollRect>("Scroll")->Vertical() < pull) _OnGuildHistory();
}

void CGuildHistoryPanel::_OnGuildHistory() {
    if (mPage + 1 >= Pages) return;
    mCooldownLoad = FramesToAnswer;
    GuildHall::Requests().GuildHistory(
        mPage + 1, AwaitAnswer(&CGuildHistoryPanel::TakePage, &CGuildHistoryPanel::OnRefused));
}

void CGuildHistoryPanel::OnRefused(const Answer& answer) {
    constexpr int NotInGuild = 404;
    answer.Error == NotInGuild ? CGuildPanel::OutGuild() : mHall.OnRefused(answer);
}

void CGuildHistoryPanel::TakePage(const Answer& answer) {
    const engine::Json* entries = answer.ProfilePart("ghistory");
    // mPage has not moved yet, so the next pull asks for the same page again.
    if (!entries) return;
    ++mPage;
    // A later page may begin with what the last one ended with.
    const std::optional<int64_t> last =
        mListHistory.empty() ? std::nullopt : std::optional(mListHistory.back().Time);
    bool isEmpty = true;
    for (const engine::Json& data : engine::Items(*entries)) {
        isEmpty = false;
        ZHistory entry;
        entry.LoadJSON(data);
        // Compared with the end of the earlier pages, not with the entry before: if they ended at
        // 500, a page with 500 and 480 adds only 480.
        if (!last || entry.Time < *last) mListHistory.push_back(std::move(entry));
    }
    if (isEmpty) {
        // An empty page ends the chronicle: with mPage at 4, _OnGuildHistory returns at once until
        // OnVisible starts anew.
        mPage = Pages;
        return;
    }
    std::set<std::string> players;
    for (const ZHistory& entry : mListHistory) players.insert({entry.ID, entry.TargetID});
    players.erase("");
    GuildHall::QueryCards({players.begin(), players.end()},
                          Await<const GuildHall::Cards&>(&CGuildHistoryPanel::_LoadInfo));
}

CUxGuildHistory* CGuildHistoryPanel::AddRow() {
    engine::SceneObject* row = CPoolerManager::Instance()->UseUx("GuildHistory");
    mBoard->AddItem(row);
    return row ? row->Get<CUxGuildHistory>() : nullptr;
}

void CGuildHistoryPanel::_LoadInfo() {
    const bool isFirstPage = mCountLoaded == 0;
    CUxGuildHistory* emptyDay = nullptr;
    for (; mCountLoaded < mListHistory.size(); ++mCountLoaded) {
        const ZHistory& entry = mListHistory[mCountLoaded];
        if (mCountLoaded == 0 || WeekdayOf(entry.Time) != WeekdayOf(mLastDay)) {
            mLastDay = entry.Time;
            if ((emptyDay = AddRow())) emptyDay->SetTime(entry.Time);
        }
        CUxGuildHistory* row = AddRow();
        // An event that the row cannot tell keeps its place in the list but is hidden, and does
        // not count as content for its day.
        const bool isTold = row && row->SetEvent(entry);
        if (row) row->Owner()->SetActive(isTold);
        if (isTold) emptyDay = nullptr;
    }
    // No date stands at the end of the list with nothing below it.
    if (emptyDay) emptyDay->Owner()->SetActive(false);
    mBoard->Reposition();
    if (isFirstPage) mBoard->MoveToStartInstance();
    // Replaces what is left of the 120 frames, so the next pull counts 30 frames after the rows
    // appear.
    mCooldownLoad = FramesToRead;
}
