/*
 * Wraps a button object and switches its descendants to match one of three states. Clicks reach
 * OnClick once AddListener was called, and the state filters them.
 */
#include "ui/framework/buttons/CButton.h"

#include "engine/templates/Template.h"
#include "ui/framework/buttons/CUxButton.h"

CButton::CButton(engine::SceneObject* goButton, std::string strID)
    : m_strID(std::move(strID)), m_goButton(goButton), m_btn(engine::Need<CUxButton>(goButton, "")) {}

void CButton::SetState(EButtonState state) {
    m_eState = state;
    engine::May(m_goButton, "//Disable").Show(state == EButtonState::Disable);
    engine::May(m_goButton, "//Enable").Show(state == EButtonState::Enable);
    engine::May(m_goButton, "//Selected").Show(state == EButtonState::Selected);
}

void CButton::AddListener() {
    m_btn->onClick.Set(this, [this](const engine::PointerEvent*) {
        // The state is read at the click, so a SetState after AddListener counts without listening
        // again.
        if (m_eState != EButtonState::Disable) OnClick(*this);
    });
}

void CButton::RemoveListener() { m_btn->onClick.Clear(); }
