#pragma once

#include "model/guild/ZHistory.h"
#include "ui/screens/guild/GuildTab.h"

class CUxGuildHistory;
class CUxScrollView;

// The guild's chronicle, by days. Whoever pulls the list past its end sees an older page.
class CGuildHistoryPanel final : public GuildTab {
public:
    CGuildHistoryPanel(CGuildPanel& hall, engine::SceneObject* root);

    void OnUpdateUx();
    // Begins anew when it is next shown.
    void SetRefresh(bool isRefresh) { mIsRefresh = isRefresh; }

private:
    void OnVisible() override;
    void _OnGuildHistory();
    void TakePage(const Answer& answer);
    void OnRefused(const Answer& answer);
    void _LoadInfo();
    CUxGuildHistory* AddRow();

    engine::Bound<CUxScrollView> mBoard;
    std::vector<ZHistory> mListHistory;
    size_t mCountLoaded = 0;  // of these, how many stand on the board
    int64_t mLastDay = 0;
    int mPage = -1;         // the last that came
    int mCooldownLoad = 0;  // frames
    bool mIsRefresh = true;
};
