#include "data/HubSlots.h"

#include "data/CUserCache.h"

#include <cstdlib>

namespace {

// The sound groups start at full volume in every run.
void ApplySoundSettings() {
    CUserCache::SetVolumeMusic(CUserCache::GetVolumeMusic());
    CUserCache::SetVolumeSound(CUserCache::GetVolumeSound());
    CUserCache::SetMuteMusic(CUserCache::GetMuteMusic());
    CUserCache::SetMuteSound(CUserCache::GetMuteSound());
}

}  // namespace

HubSlots::HubSlots()
    : accountID([] { return ""; }),
      gameName([] { return "RUD_BETA"; }),
      startQuality([] {}),
      onBootComplete(ApplySoundSettings) {
    if (const char* address = std::getenv("VORN_CONTENT_ADDRESS")) contentAddress = address;
}
