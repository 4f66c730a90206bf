#pragma once

#include "engine/scene/Component.h"

#include <string>

// The music of a screen, which its template names.
class CMenuMusicBG : public engine::Component {
public:
    // The screen calls it when it is entered.
    void OnPlay();

    static void Describe(engine::ClassTable<CMenuMusicBG>& table);

private:
    std::string FirstClip;   // plays once
    std::string SecondClip;  // repeats
};
