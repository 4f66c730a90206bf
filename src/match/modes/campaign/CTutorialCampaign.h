#pragma once

#include "engine/Object.h"

// The script of a battle that teaches. The campaign asks it ten times a second, in this order; the first yes
// holds the fight until the player has done what the lesson shows.
class CTutorialCampaign : public engine::Object {
public:
    virtual ~CTutorialCampaign() = default;

    virtual bool CheckUltimate() { return false; }
    virtual bool CheckMove() { return false; }
    virtual bool CheckTarget() { return false; }
    // A piece is won or lost, perhaps in the middle of a lesson.
    virtual void OnEndPiece() = 0;
};
