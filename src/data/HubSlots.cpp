/*
 * Fills every slot, so that calling one early does not throw std::bad_function_call.
 */
#include "data/HubSlots.h"

HubSlots::HubSlots()
    : accountID([] { return ""; }),
      gameName([] { return "RUD_BETA"; }),
      startQuality([] {}),
      onBootComplete([] {}) {}
