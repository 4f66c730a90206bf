#pragma once

#include "battle/entities/IVornFixupdate.h"
#include "core/ZTimer.h"
#include "engine/scene/Component.h"
#include "match/MatchTypes.h"

#include <memory>
#include <string>
#include <vector>

class BattleCameras;
class CPlayPanel;
class IMatchMode;
struct ModeRow;
namespace engine {
class Camera;
}

// The manager of a battle scene. When it is created it starts the mode whose match record is held, sets the
// cameras up, and from then on drives the battle in the fixed step; when it is destroyed, the battle is
// reset.
//
// What battle code asks and tells is static, and never starts a battle: outside one the answers are false or
// none, and nothing happens.
class CMatchManager final : public engine::Component {
public:
    CMatchManager();
    ~CMatchManager() override;
    // Starts the battle when there is none.
    static CMatchManager* Instance();
    static CMatchManager* Existing();

    static IMatchMode* Mode();
    template <class T>
    static T* Mode() {
        return dynamic_cast<T*>(Mode());
    }
    // The mode, when it is of that kind.
    static IMatchMode* HookMode() { return ModeOf(VORN::EModeRow::Hook); }
    static IMatchMode* BossMode() { return ModeOf(VORN::EModeRow::Boss); }
    // On the host, too.
    static IMatchMode* GetMultiMode();
    // "Hook", "Campaign_2", "Boss01".
    static std::string GameMode();

    static bool IsPlaying();
    static bool IsEnding();
    // A lesson holds the fight.
    static bool IsTutorial();
    static bool IsReplayMode() { return ModeOf(VORN::EModeRow::ReplayViewer) != nullptr; }
    // A real-time battle is prepared or fought; and another program, its host, decides what happens in it.
    static bool IsMPMode();
    static bool IsMPClient();
    // Latency, turn, last turn received and commands that wait; empty outside a real-time battle.
    static std::string GetDebugInfo();

    // Controllers take their turns in the order of adding, as long as they exist.
    template <class Controller>
    static void AddController(Controller* controller) {
        AddController(*controller, *controller);
    }
    static void AddController(IVornFixupdate& controller, const engine::Object& owner);
    // For all controllers that are active.
    static void SetAnimator(bool enable);

    static engine::Camera* MainCamera();
    static engine::Camera* UICamera();
    static engine::Camera* ClipshareCamera();
    // For the modes, which move them.
    static BattleCameras* Cameras();
    // The camera shakes for so many steps, unless it is shaking harder, and the device vibrates.
    static void ShakeIntensity(uint16_t intensity);

    // The overlay as the mode has it; or only its skip button, for a cut scene.
    static void ShowPlayPanel();
    static void HidePlayPanel();
    // Asks the mode to pause, which only one that is playing does.
    static void Quit();

    // Only the host calls these two, and so moves a real-time battle. The second is one fixed step.
    void MultiplayerGoToPlaying();
    void MultiplayerUpdateTurn(uint32_t turn, float gameTimeSec);
    uint32_t CurrentlyTurn() const { return mCurrentlyTurn; }

protected:
    void Created() override;
    void FixedStep(float seconds) override;
    void LateStep(float seconds) override;
    void Destroyed() override;

private:
    static IMatchMode* ModeOf(VORN::EModeRow row);
    // The overlay, when the mode has switches for it.
    static CPlayPanel* SwitchedPanel();
    void StartGame();
    void Init();
    void _ManualUpdateController();
    void Reset();

    std::unique_ptr<const ModeRow> mRow;
    std::shared_ptr<IMatchMode> mMode;
    std::string mGameMode;
    std::vector<engine::Ref<IVornFixupdate>> mListController;
    std::unique_ptr<BattleCameras> mCameras;
    ZCore::ZTimer mStartDelayTimer;
    uint32_t mCurrentlyTurn = 0;
};
