#pragma once

#include "engine/scene/Component.h"

#include <string>

// On a button that shows a teammate of a hero: who it is.
class CTeammate final : public engine::Component {
public:
    std::string TeammateID;
};
