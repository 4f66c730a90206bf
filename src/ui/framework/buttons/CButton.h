#pragma once

#include "engine/Callback.h"
#include "engine/scene/Bound.h"

#include <string>

class CUxButton;

// Gives a button three looks: its descendants "Disable", "Enable" and "Selected", as far as it has them.
class CButton : public engine::Object {
public:
    enum class EButtonState { Disable, Enable, Selected };

    CButton(engine::SceneObject* goButton, std::string strID);

    const std::string& ID() const { return m_strID; }
    EButtonState eState() const { return m_eState; }
    void SetState(EButtonState state);
    void SetActive(bool value) { m_goButton.Show(value); }
    // From now on its clicks, and nothing else, go to OnClick, unless it is disabled.
    void AddListener();
    void RemoveListener();

    engine::Callback<CButton&> OnClick;

private:
    std::string m_strID;
    engine::Bound<> m_goButton;
    engine::Bound<CUxButton> m_btn;
    EButtonState m_eState = EButtonState::Enable;
};
