#pragma once

#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"

class CUxScrollView;

// What the ranks of a league earn when its season ends, and where they go.
class CAssaultV2RewardPanel final : public UxPart {
public:
    explicit CAssaultV2RewardPanel(engine::SceneObject* root);

    void SetActive(bool active);

private:
    void _LoadReward(int leagueID);

    UxTabs mListLeague;
    engine::Bound<CUxScrollView> mBoardReward;
};
