#pragma once

#include "ui/framework/UxView.h"

namespace engine {
class InputField;
}
class CUxButton;

// The arena's tab of the bouts: who defends the player's corner, and whom he calls out.
class CArenaV1SinglePanel final : public UxPart {
public:
    explicit CArenaV1SinglePanel(engine::SceneObject* root);

    void Refresh();

private:
    void _RefreshPK();
    void _RefreshHistory();
    void _RefreshDefenseTeam();
    static void OnClickSetupParty();
    void OnClickHistory();
    void OnClickPK();

    engine::Bound<engine::InputField> mInput;
    engine::Bound<CUxButton> mPK;
};
