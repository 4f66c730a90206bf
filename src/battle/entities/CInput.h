#pragma once

#include "battle/control/input/CInputCommandList.h"
#include "battle/entities/CEntity.h"

class CInputController;

// A team's side of what its player does in a battle: the commands that wait, and the gauge that pays for
// moves. Its controller does the work.
class CInput final : public CEntity {
public:
    using CEntity::CEntity;

    void SetupConnection() override;
    void SetupKind() override;
    void RegisterObjectProperties() override;
    void SetTeam(VORN::ETeam team) override;

    CInputController* GetInputController() const { return mController.Get(); }
    // Whether the player at this device commands the team.
    bool IsControlActive() const { return mCanControl; }
    void SetControlActive(bool active) { mCanControl = active; }

    // The command gauge: its value, the moves that this pays for, and how full the next one is.
    float GetCommandSkillValue() const { return mCommandSkillValue; }
    void SetCommandSkillValue(float value) { mCommandSkillValue = value; }
    int GetTurnToMove() const override { return mTurnToMove; }
    void SetTurnToMove(int value) override;
    float GetCommandSkillUIValue() const override { return mCommandSkillUIValue; }
    void SetCommandSkillUIValue(float value) override;
    // Shows the last two.
    void RefreshUI();

    const CInputCommandList& GetInputCommand() const { return mCommands; }
    const std::vector<CInputCommand*>& GetListInputCommand() const { return mCommands.Commands; }
    CInputCommand* GetLastInputCommand() const { return mCommands.GetLastCommand(); }
    void AddInputCommand(CInputCommand& cmd);
    // The caller returns it to the pool.
    void RemoveInputCommand(const CInputCommand& cmd) { mCommands.RemoveCommand(cmd); }
    void ResetInputCommand() { mCommands.Clear(); }

    // Carries out the commands that the team's player has sent, up to the first that is faulty or is meant
    // for a character of another team. The caller makes sure that the sender is that player.
    void OnMPInputCommand(ZNetworkLayer::ZMessageBuffer& message);

private:
    template <class T>
    using Property = ZNetworkLayer::ZObjectProperties<T>;

    std::optional<std::string> PlayReceived(ZNetworkLayer::ZMessageBuffer& message);

    CInputCommandList mCommands;
    Property<engine::Ref<CInputCommandList>> mInputCommandList{"InputCommandList", &mCommands};
    Property<int32_t> mTurnToMove{"TurnToMove", 0};
    Property<float> mCommandSkillUIValue{"CommandSkillUIValue", 0};
    float mCommandSkillValue = 0;
    engine::Ref<CInputController> mController;
    bool mCanControl = true;
};
