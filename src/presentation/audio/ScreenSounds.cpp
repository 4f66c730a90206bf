// The components with which templates name their music and their sounds.
#include "presentation/audio/ScreenSounds.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/audio/CAudioPlayAudioOnEnable.h"
#include "presentation/audio/CMenuMusicBG.h"
#include "tables/CDataManager.h"

void PlayUiSound(std::string_view sound) {
    CAudioManager::Instance()->PlaySFX2D(CDataManager::SFX_UI_BASE_PATH, sound, false);
}

bool IsUiSoundPlaying(std::string_view sound) {
    const engine::SceneObject* sources = CAudioManager::Instance()->Owner();
    return std::ranges::any_of(sources->GetAllBelow<engine::AudioSource>(), [sound](const auto* source) {
        return source->IsPlaying() && source->clip && source->clip->Name() == sound;
    });
}

void CMenuMusicBG::OnPlay() {
    const std::string_view folder = CDataManager::BGM_MUSIC_BASE_PATH;
    CAudioManager::Instance()->PlayMusic2D(folder, FirstClip, folder, SecondClip);
}

void CMenuMusicBG::Describe(engine::ClassTable<CMenuMusicBG>& table) {
    table.Field("FirstClip", &CMenuMusicBG::FirstClip).Field("SecondClip", &CMenuMusicBG::SecondClip);
}

// Screens are hidden as soon as they are built, so only what is still there in a frame is heard.
void CAudioPlayAudioOnEnable::FrameStep(float) {
    if (!std::exchange(mIsNew, false)) return;
    for (const std::string& sound : SFX2D) PlayUiSound(sound);
}

void CAudioPlayAudioOnEnable::Describe(engine::ClassTable<CAudioPlayAudioOnEnable>& table) {
    table.Field("SFX2D", &CAudioPlayAudioOnEnable::SFX2D);
}
