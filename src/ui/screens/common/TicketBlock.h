#pragma once

#include "ui/framework/UxView.h"

class CUxCountDown;

// The wait between two battles of a mode, for which the server blocks its ticket. A count-down stands where
// the price does otherwise, and diamonds end it.
class TicketBlock : public UxPart {
public:
    struct Ticket {
        std::string_view currency;              // "ArenaTicket"
        std::string_view titleKey, contentKey;  // of the offer to end the wait; {0} is its price
        std::string_view mode;                  // for analytics; "" sends nothing
    };

    // The paths of the label that counts down, which has a CUxCountDown, and of what gives way to it. `freed`
    // runs with each Refresh that finds the ticket free, and when a wait ends.
    TicketBlock(engine::SceneObject* root, const Ticket& ticket, std::string_view countDown,
                std::string_view price, const engine::Callback<>& freed = nullptr);

    void Refresh();
    // For the button that starts a battle. While the ticket is blocked it offers to end the wait.
    bool Admit();

private:
    int SecondsLeft() const;
    void _OnClickYes();
    void Unblock(int diamonds);

    const Ticket mTicket;
    engine::Bound<CUxCountDown> mBlockTime;
    engine::Bound<> mPrice;
    engine::Callback<> mFreed;
};
