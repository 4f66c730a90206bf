#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
}

// Redeems a gift code, and stays open for the next.
class CGiftCodePopup : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override { Close(); }

private:
    void SendGiftCode();
    void OnCodeAccepted(const Answer& answer);
    void OnCodeRefused(const Answer& answer);

    engine::Bound<engine::InputField> mGiftCode;
};

// Tells whether the account is linked to the publisher's, and opens a letter to the support.
class CCustomerServicesPopup : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override { LoadSnsStatus(); }
    void OnBack() override { Close(); }

private:
    void LoadSnsStatus();
};
