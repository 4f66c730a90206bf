#pragma once

#include "engine/art/Inking.h"

namespace engine {

// What somebody is drawn with: a line of `Art/Figures`, with its words turned into shapes. What it does not
// have is empty.
struct FigureLook {
    // A line that is missing or faulty is logged once, and shows as much as could be read. The plainest
    // `finery` is 0.
    static const FigureLook& Named(std::string_view name, int finery = 0);
    // Without what its hands hold.
    FigureLook Unarmed() const;

    Inking inking;
    // Chooses its moves. People fight as their weapon asks; "beast", "flier" and "rooted" are in one piece.
    std::string manner = "swung";
    bool isPerson = true;
    float size = 1;
    float height = 140;
    // What its portrait shows, measured from its feet with y down.
    Rect bust{-57, -163, 118, 118};

    std::string body, head, arm, leg;
    std::string weapon, shield;
    std::string back;  // a cape or a wing
};

}  // namespace engine
