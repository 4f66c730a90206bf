#pragma once

#include "engine/Component.h"

class CSpecialCharEffectCompoment;

// On the scene object "UserInput": turns the player's touches into orders for the heroes.
class CInputController : public engine::Component {
public:
    // The cinematic of ultimates; may be none.
    CSpecialCharEffectCompoment* SpecialCharEffectComponent() const;
};
