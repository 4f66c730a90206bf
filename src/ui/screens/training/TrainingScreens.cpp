/*
 * Registers the training panel under one name and the character selection popup with two, and
 * keeps no state.
 */
#include "ui/screens/training/TrainingScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/training/CSelectCharacterPopup.h"
#include "ui/screens/training/CTrainingPanel.h"

void RegisterTrainingScreens() {
    RegisterPanel<CTrainingPanel>("TrainingPanel");
    RegisterPopup<CSelectCharacterPopup>("SelectCharacterPopup", "PopupSelectCharacter");
}
