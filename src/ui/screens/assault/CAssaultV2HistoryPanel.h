#pragma once

#include "ui/screens/common/BattleHistoryTab.h"

// The player's past assaults, and what each did to his rank.
class CAssaultV2HistoryPanel final : public BattleHistoryTab {
public:
    CAssaultV2HistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen,
                           const CAssaultV2HistoryPanel* before);

private:
    std::vector<Battle> Load(const boost::json::value* list) override;
    void ShowMore(engine::SceneObject& row, const Battle& battle) override;
};
