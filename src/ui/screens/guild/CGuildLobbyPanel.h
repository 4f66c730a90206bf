#pragma once

#include "core/ZTimer.h"
#include "model/guild/ZGuildActivity.h"
#include "ui/screens/guild/GuildTab.h"

#include <optional>

class CUxGuildActivity;
class CUxScrollView;

// The hall itself: the guild's sign and notice, the day's points, and a board on which the members talk and
// all news is pinned. New entries appear one by one, also while another tab is shown.
class CGuildLobbyPanel final : public GuildTab {
public:
    CGuildLobbyPanel(CGuildPanel& hall, engine::SceneObject* root);

    void OnUpdateUx(float seconds);
    // Fetches the guild, and then the board.
    void Reload();
    // The board alone, where it is out of date.
    void Refresh();
    // Now and then: others come, work and pin up notices while the player looks on, and a day ends.
    void FollowGuild();
    void RefreshAvatar() const;
    void RefreshNotice() const;

private:
    void OnVisible() override;
    void _LoadInfo() const;
    void _LoadGuildPoint() const;
    void _OnGuildActivityLoad();
    // What was refused leaves lines hidden, or with IDs in place of names.
    void LoadAgainLater();
    void _OnQuerryMembers();
    void ClearBoard();
    void _LoadHistoryActivities();
    void _LoadActivity(const std::shared_ptr<ZGuildActivity::ActivityInfo>& info);
    void _RefreshActivities();
    void RevealNext();
    void Reveal();
    void OnClickChangeAvatar();
    void OnClickChat();

    engine::Bound<CUxScrollView> mBoard;
    std::vector<engine::Ref<CUxGuildActivity>> mListGuildActivity;
    std::shared_ptr<ZGuildActivity::ActivityInfo> mLastGuildActivityInfo;
    std::shared_ptr<ZGuildActivity::ActivityInfo> mNextGuildActivityInfo;  // while its cards are fetched
    std::optional<ZCore::ZTimer> mChatTimer;  // while the player has to wait with the next line
    ZCore::ZTimer mActivityTimer;
    size_t mActivityIndex = 0;
    bool mIsUpdateOldActivity = false;  // the past has come, and is not shown yet
    bool mIsUpdateNewActivity = false;  // the board stands, and what is new may follow
};
