#pragma once

#include "ui/framework/CUxBase.h"

// A panel to which the search for an item can lead the player. When he goes back, the search goes on where he
// left it; when he leaves in any other way, it is over.
class SearchStop : public CUxBase {
protected:
    void OnBack() override;
    bool OnInvisible() override;

    // For panels with a way back of their own.
    void KeepGetItemFlow() { mKeepGetItemFlow = true; }

private:
    bool mKeepGetItemFlow = false;
};
