#pragma once

#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

// What the chosen character is good at, and its stats, with the share of its gems in green.
class CHeroInfoAttributeBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;
    void OnEnter() override;
};

// The story of the chosen character.
class CHeroInfoStoryBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;
    void OnEnter() override;
};
