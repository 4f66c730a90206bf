#pragma once

#include "ui/framework/CUxBase.h"

// Holds the battle until the player goes on or leaves.
class CPausePopup final : public CUxBase {
public:
    void SetAction(engine::Callback<> quit, engine::Callback<> play, engine::Callback<> close);
};
