#pragma once

#include "match/modes/common/TeamDuelMode.h"

class CArenaMatchV1Info;

// A bout on the green: the player's team against one that a neighbour has stored. The player sees the result
// first; the server hears of it when he closes that, perhaps with a message to the beaten neighbour.
class CArenaV1Mode final : public TeamDuelMode {
public:
    CArenaV1Mode();

private:
    std::vector<std::string> TeamOf(const ZUserProfile& player) const override;
    const CArenaNodeConfig& Layout() const override;
    std::optional<bool> Judge() const override;

    bool ShowPauseDialog() override;
    void _ClickButtonQuit() override;

    void _UpdateEnding(float dt) override;
    void _OnClickClose();
    void _OnClickMessage();
    // With the ID of the message, or without any.
    void OnRequestResult(const std::string& pokeID);
    void _OnArenaRequestResultComplete(bool isAccepted);

    const std::shared_ptr<const CArenaMatchV1Info> mRecord;
    bool mIsResultShown = false;
    bool mIsReported = false;
};

// Adds its row to the table of modes.
void RegisterArenaMode();
