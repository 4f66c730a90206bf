#pragma once

#include "ui/framework/CUxBase.h"

// The main menu, for popups that lie over all of it.
class Village : public CUxBase {
public:
    // It rests while one does. Nothing happens while another panel is shown.
    static void SetCovered(bool isCovered);

protected:
    // The player sees it again.
    virtual void OnUncovered() = 0;
};
