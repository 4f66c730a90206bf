#pragma once

#include "match/IMatchMode.h"
#include "match/modes/multi/MultiPlayback.h"
#include "realtime/CClientController.h"

#include <deque>

// A real-time battle at the player's device. The battle is fought on its host: this mode shows what the host
// tells, sends the player's orders there, and ends when the host has given the result.
class CMultiMode final : public IMatchMode {
public:
    // The room sets them. They limit nothing here.
    static inline int MAX_TURN_BUFFER = 10;
    static inline int MIN_TURN_CONFIRM = 5;

    ~CMultiMode() override;

    void StartMatch() override;
    void FixedUpdate(float dt) override;
    bool StepsControllers() const override { return true; }
    CPlayPanel* PlayPanel() const override { return mPlayPanel.Get(); }
    void OnClientInput(CInput& input) override;
    std::string GetDebugInfo() const override;

private:
    using Command = BattlePlayback::Command;

    void _RegisterNetworkEvent();
    void _UnRegisterNetworkEvent();
    void Instance_OnStatusChange(CClientController::ClientStatus status);
    void Instance_OnLogicMessageRecieve(ZNetworkLayer::ZFPSMessageHeader header,
                                        ZNetworkLayer::ZReceivedMessage& message);
    void ClientAddToBuffer(ZNetworkLayer::ZReceivedMessage& message);
    static void _SendTurnConfirm(uint32_t turn);

    void _UpdateClientLoading();
    void _ProcessKeyFrame(const Command& command);
    void ProcessOnMatchStart();
    void HideLoading();
    void ProcessCharacterDie(const Command& command);

    void UpdateEnding();
    void ShowResult();
    // The words are language keys. Both buttons lead home.
    void ShowEnd(std::string_view title, std::string_view text, std::string_view first,
                 std::string_view second);
    void _Disconnect();
    void Leave();

    std::deque<Command> m_CmdBuffer;
    uint32_t ExeturnID = 0;     // the last turn that has come
    bool mHasLostRoom = false;  // told of in the next step, when there is a screen for it
    bool mHasShownResult = false;
    engine::Ref<CPlayPanel> mPlayPanel;
    MultiPlayback mPlayback;
};

void RegisterMultiMode();
