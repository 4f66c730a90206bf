#pragma once

#include "ui/framework/UxView.h"

class CRobberyPanel;
class TicketBlock;

// The first tab of the robbery: who guards the player's larder, how long nobody may rob it, and the search
// for somebody else's.
class CRobberyMainPanel final : public UxPart {
public:
    CRobberyMainPanel(engine::SceneObject* root, CRobberyPanel& screen);
    ~CRobberyMainPanel() override;

    void SetActive(bool active);
    void UpdateProtectionExpiration() const;
    // Midnight brings the price of a search down.
    void _RefreshButtonMatching();
    // Looks for somebody to rob, unless the ticket rests.
    void OnClickMatching();

private:
    void _RefreshDefenseTeam();

    CRobberyPanel& mParentPanel;
    std::unique_ptr<TicketBlock> mBlock;
    engine::Color mColorAvailable;
};
