#pragma once

#include "realtime/CClientController.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine

// The way into a real-time match: the player joins a room, picks his heroes, and says that he is ready. When
// the room starts, the battle begins.
class CTestMP : public CUxBase {
public:
    // "127.0.0.1:7000": the room that it joins by itself. When it is empty, the player types the address.
    static inline std::string PanelArgs;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override;

private:
    enum class SceneState { Waiting, Connected, SelectHeroComplete, Disconnected };

    void SetScreenState(SceneState state);
    void TakeAddress();
    void OnClickConnect();
    void OnChoiceHeroClick();
    void OnClickUpdateHero();
    static void OnClickGo();

    void Instance_OnStatusChange(CClientController::ClientStatus status);
    void Instance_OnUserListChange(const std::vector<ZNetworkLayer::ZUser>& users);
    void Instance_OnGameRoomStart();

    engine::Bound<engine::InputField> mAddress, mPort, mHeroInfo;
    engine::Bound<engine::Label> mDebugText;
};
