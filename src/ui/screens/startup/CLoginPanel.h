#pragma once

#include "session/SNSType.h"
#include "session/connection/ZServerRequestTypeEnum.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
}

// The ways in: as this device's guest, by name and password, or with the publisher's account. A new player
// goes on to the intro, everybody else to the main menu.
class CLoginPanel : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override;

private:
    void ShowFields(bool shown);
    // The line of versions, and the chosen server.
    void RefreshBuildInfo();
    void OnShowSelectServerPopup();
    // One tap of the hidden sequence.
    void OnClickDebugServer(char letter);

    void OnClickLogin();
    void OnClickGuestLogin();
    void CreateGuest();
    void LogInAsGuest();
    void OnClickWin32Login() { ShowFields(true); }
    void OnShowLoginPopup();
    void OnClickTAVILogin();
    void FacebookSdk_OnLoginResult(bool success, const std::string& token);

    void DoLogin(ZClientV2::SNSType type, const std::string& userName, const std::string& password);
    void OnLoginComplete(ZClientV2::ZServerRequestTypeEnum, int status, const std::string& text);
    void OnAccountComplete(bool success);
    void RememberLogin();

    engine::Bound<engine::InputField> mUsername, mPassword;
    engine::Bound<CUxButton> mTAVILogin;
    std::string mEnterCode;  // the letters of the hidden sequence so far
};
