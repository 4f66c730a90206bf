/*
 * Registers the hero panels and the cheer popup under the names that screens open them by, and
 * leaves the evolution popups to their own registration.
 */
#include "ui/screens/heroes/HeroScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/heroes/CCharacterSelectionPanel.h"
#include "ui/screens/heroes/CCheerHeroPopup.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"
#include "ui/screens/heroes/EvolutionPopups.h"

void RegisterHeroScreens() {
    RegisterPanel<CCharacterSelectionPanel>("CharacterSelectionPanel");
    RegisterPanel<CHeroInfoPanel>("HeroInfoPanel");
    RegisterPopup<CCheerHeroPopup>("CheerHeroPopup", "PopupCheerHero");
    RegisterEvolutionPopups();
}
