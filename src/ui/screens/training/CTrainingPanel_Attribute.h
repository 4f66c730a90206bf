#pragma once

#include "ui/framework/UxView.h"

class CSelectCharacterPopup;
class ZCharacter;

// The hero who is trained, with what he has gained so far and how far he can go; and the result that waits
// for the player's decision.
class CTrainingPanel_Attribute : public UxPart {
public:
    explicit CTrainingPanel_Attribute(engine::SceneObject* root);

    void Reload();
    // The same, and his power flares up.
    void ReloadPower();
    void SetWaitingSave(bool isWaiting);
    // Goes on at once, or if a result waits, when the player agrees to forget it.
    void GoOn(std::string_view questionKey, const engine::Callback<>& next);

    // From now on he is trained.
    void SelectHero(const std::shared_ptr<ZCharacter>& hero);
    void OnExit() { m_pSelectCharacterPopup = nullptr; }

private:
    void ActionChangeHero();
    void OpenHeroes();
    void OnClickAccept();

    std::shared_ptr<CSelectCharacterPopup> m_pSelectCharacterPopup;
};
