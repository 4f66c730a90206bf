#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class InputField;
}

// The player types a name or draws one, has the server check that it is free, and saves it. Only the first
// change costs nothing.
class CChangeNamePopup : public CUxBase {
public:
    // Letters and digits of any script, blanks, and - _ [ ].
    static bool _CheckValidName(std::string_view text);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;

private:
    // What the one button does next.
    enum class Step { Idle, Check, Save };

    void _LoadInfo();
    void SetStep(Step step);
    void OnEndEditName(const std::string& text);
    void OnClickRandom();
    void OnClickCheck();
    void _OnAccountNameCheckComplete(const Answer& answer);
    void OnClickSave();
    void OnClickClose();

    engine::Bound<engine::InputField> mInput;
    engine::Bound<CUxButton> mConfirm;
    Step mStep = Step::Idle;
};
