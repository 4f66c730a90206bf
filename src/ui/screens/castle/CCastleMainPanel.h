#pragma once

#include "core/ZTimer.h"
#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"

class CUxScrollView;

// The castles of a chapter, or those of the player, with their lords.
class CCastleMainPanel final : public UxPart {
public:
    explicit CCastleMainPanel(engine::SceneObject* root);

    void SetActive(bool active);
    void OnUpdateUx(float seconds);

private:
    void _SetChapter(int chapter);
    void _OnCastleGetOwnerLayout(const std::vector<int>& nodeIDs);
    void _OnCastleGetOwnerLayoutComplete(const Answer& answer);
    void _Refresh();

    UxTabs mChapters;  // the player's own come first
    engine::Bound<CUxScrollView> mBoardCastle;
    ZCore::ZTimer mTimer;
};
