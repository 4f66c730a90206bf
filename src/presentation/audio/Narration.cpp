/*
 * Plays a narration clip only after finding it in the DLC or among the built-in assets, so a name
 * without a clip never reaches the audio manager.
 */
#include "presentation/audio/Narration.h"

#include "data/CDlcUtility.h"
#include "engine/world/AudioClip.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"

void Narrate(std::string_view name) {
    constexpr engine::AssetKind Kind = engine::AudioClip::Kind;
    const std::string path = CDataManager::SFX_TUTORIAL_BASE_PATH + std::string(name);
    if (CDlcUtility::GetResourceFromDLC(path, Kind) || engine::AssetStore::BuiltIn().Load(path, Kind))
        CAudioManager::Instance()->PlayVoice2D(CDataManager::SFX_TUTORIAL_BASE_PATH, name, false);
}
