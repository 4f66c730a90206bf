#pragma once

#include "engine/Callback.h"
#include "engine/scene/Bound.h"

class CUxButton;
class ZCharacter;

// Shows a hero on a row of the template "CharacterSmall", for screens that let the player pick one.
class CCharacterSmall : public engine::Object {
public:
    enum class EButtonState { Disable, Enable, Selected, Ticked, SelectAndTick };

    CCharacterSmall(engine::SceneObject* root, std::shared_ptr<ZCharacter> hero);

    engine::SceneObject* Root() const { return m_goCharacter; }
    const std::shared_ptr<ZCharacter>& Character() const { return m_pCharacter; }
    // Both leave it enabled. Without a hero it keeps what it showed.
    void Refresh(std::shared_ptr<ZCharacter> hero);
    void Refresh();
    // A disabled or selected one takes no taps.
    void SetState(EButtonState state);
    bool IsSelected() const { return m_isSelected; }
    void SetSelected(bool isSelected);
    void SetActive(bool active) { m_goCharacter.Show(active); }
    // From now on its clicks, and nothing else, go to OnClick.
    void AddListener();
    void RemoveListener();

    engine::Callback<CCharacterSmall&> OnClick;

private:
    void ShowHero();

    engine::Bound<> m_goCharacter;
    engine::Bound<CUxButton> m_btnCharacter;
    std::shared_ptr<ZCharacter> m_pCharacter;
    bool m_isSelected = false;
};
