/*
 * Starts and stops the device's recorder and fills in its metadata.
 */
#include "platform/CClipshareManager.h"

#include "engine/scene/ComponentSingleton.h"
#include "presentation/quality/ZAutoQualitySetting.h"

CClipshareManager* CClipshareManager::Instance() {
    return engine::OnlyComponent<CClipshareManager>("CClipshareManager");
}

void CClipshareManager::StartRecording() {
    if (!IsSupported() || !IsRecordingSupported()) return;
    SetLowMemoryDevice(ZAutoQualitySetting::GetInstance()->isLowMemDevice);
    // A recorder that is already running is ended first, so the new recording begins from idle.
    StopRecording();
    Recorder().Start();
}

void CClipshareManager::StopRecording() {
    // A paused recording counts as running and is stopped as well.
    if (IsRecording()) Recorder().Stop();
}

void CClipshareManager::SetMetadata(const std::map<std::string, std::string>& metadata) {
    for (const auto& [key, value] : metadata) SetMetadata(key, value);
}
