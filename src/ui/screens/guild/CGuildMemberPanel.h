#pragma once

#include "core/ZTimer.h"
#include "ui/screens/guild/GuildTab.h"

#include <optional>

class CUxGuildMember;
class CUxScrollView;
class ZUserVCard;

// Everybody in the guild, and who has attended today.
class CGuildMemberPanel final : public GuildTab {
public:
    CGuildMemberPanel(CGuildPanel& hall, engine::SceneObject* root);

    void OnUpdateUx(float seconds);
    // Fetches the guild first.
    void Reload();
    void Refresh();
    // The mark of a reward that waits.
    void RefreshNoti();

private:
    using Card = std::shared_ptr<ZUserVCard>;

    void OnVisible() override;
    void ShowMembers(std::vector<Card> cards);
    void ShowMember(CUxGuildMember& row, const Card& card);
    void _RefreshInfo();
    void _RefreshOnline();
    void OnClickAttend();
    // When the record began in which the player attends; 0 until the server has begun a new one.
    static int64_t BeginOfMyDay();
    // Today, for the player himself.
    static bool HasSomethingToDo();

    engine::Bound<CUxScrollView> mBoard;
    engine::Ref<CUxGuildMember> mMyGuildMember;
    std::optional<ZCore::ZTimer> mTimerBugTutorial;
    int64_t mShownDay = 0;
};
