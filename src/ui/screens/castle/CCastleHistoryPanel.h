/*
 * Declares the siege history, a tab that adds only its list and row texts to the shared one.
 */
#pragma once

#include "ui/screens/common/BattleHistoryTab.h"

// The player's sieges, and those of his castles.
class CCastleHistoryPanel final : public BattleHistoryTab {
public:
    // `before` is the panel that this one replaces, null for the first.
    CCastleHistoryPanel(engine::SceneObject* root, const engine::Callback<>& seen,
                        const CCastleHistoryPanel* before);

private:
    std::vector<Battle> Load(const boost::json::value* list) override;
    void ShowMore(engine::SceneObject& row, const Battle& battle) override;
};
