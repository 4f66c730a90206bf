#pragma once

#include "ui/screens/common/BattleHistoryTab.h"

// The player's past robberies, and those of his own larder. A chest holds what was taken.
class CRobberyHistoryPanel final : public BattleHistoryTab {
public:
    CRobberyHistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen);

    // When somebody has come since the player last looked: all that is gone.
    void ShowLosses() const;

private:
    std::vector<Battle> Load(const boost::json::value* list) override;
    void ShowMore(engine::SceneObject& row, const Battle& battle) override;
    void _OnQuerryUsers();
};
