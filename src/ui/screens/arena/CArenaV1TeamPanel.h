#pragma once

#include "ui/framework/UxView.h"
#include "ui/screens/arena/TournamentTeams.h"

class CArenaV1Panel;
class CUxScrollView;

// The player's teams for the cup, one a battle of a match. He edits one, or lets two change places.
class CArenaV1TeamPanel final : public UxPart {
public:
    CArenaV1TeamPanel(engine::SceneObject* root, CArenaV1Panel& arena);

    void OnVisible();
    // What the cup is waiting for.
    void ShowNotice(const std::string& notice) const {
        SetText("Notice/Text", notice);
        Need("Notice").Show(!notice.empty());
    }

private:
    // What the buttons on the rows are for.
    enum class Mode { None, Edit, SwapFrom, SwapTo };

    void SetMode(Mode mode);
    void _Refresh();
    void ShowTeamOf(engine::SceneObject& row, size_t team);
    void OnClickTeam(size_t team);
    void SetSwapTo(size_t team);

    engine::Bound<CUxScrollView> mBoard;
    Mode mMode = Mode::None;
    size_t mFromTeam = 0;
};
