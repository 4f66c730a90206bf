#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
}

// The player's own invitation code, and the field for a friend's, which can be used once.
class CInviteCodePopup : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

private:
    void SetEntryOpen(bool isOpen);
    void OnClickSendRefCode();
    void OnCodeAccepted();
    void OnCodeRefused(const Answer& answer);
    static void GoAchievement();

    engine::Bound<engine::InputField> mRefCode;
    engine::Bound<CUxButton> mSendRefCode;
};

// A page that explains invitations.
class CInviteCodeRulePopup : public CUxBase {
protected:
    void OnInit() override;
    void OnBack() override { Close(); }
};
