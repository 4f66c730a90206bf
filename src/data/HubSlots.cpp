#include "data/HubSlots.h"

#include <cstdlib>

HubSlots::HubSlots()
    : accountID([] { return ""; }),
      gameName([] { return "RUD_BETA"; }),
      startQuality([] {}),
      onBootComplete([] {}) {
    if (const char* address = std::getenv("VORN_CONTENT_ADDRESS")) contentAddress = address;
}
