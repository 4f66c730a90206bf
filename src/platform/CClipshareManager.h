/*
 * Puts one scene component in front of the engine's screen recorder. It keeps no state of its own:
 * queries read the recorder's fields, setters write them, and the remaining calls are passed on to
 * it. StartRecording is the call that checks for support and sets the memory option itself.
 */
#pragma once

#include "engine/device/ScreenRecorder.h"
#include "engine/scene/Component.h"

// The one gate to the device's screen recorder. The game films replays with it, for the player to share.
class CClipshareManager : public engine::Component {
public:
    static void Init() { Instance(); }
    static CClipshareManager* Instance();

    bool IsSupported() const { return Recorder().isSupported; }
    bool IsRecordingSupported() const { return Recorder().canRecord; }
    bool IsReadyForRecording() const { return Recorder().isReady; }
    // True while paused as well, so pausing does not make the recorder look free.
    bool IsRecording() const { return Recorder().state != engine::ScreenRecorder::State::Idle; }
    bool IsPaused() const { return Recorder().state == engine::ScreenRecorder::State::Paused; }

    // Ends a recording that runs. Does nothing where the device cannot record.
    void StartRecording();
    void StopRecording();
    void PauseRecording() { Recorder().Pause(); }
    void ResumeRecording() { Recorder().Resume(); }
    void TakeThumbnail() { Recorder().TakeThumbnail(); }

    void PlayLastRecording() { Recorder().PlayLast(); }
    void ShowSharingModal() { Recorder().Share(); }
    void Show() { Recorder().Show(""); }
    void ShowWithPath(std::string_view path) { Recorder().Show(path); }

    void SetLowMemoryDevice(bool isLow) { Recorder().savesMemory = isLow; }
    void SetDisableSingleCoreDevices(bool disable) { Recorder().sparesSingleCores = disable; }
    void SetMaxRecordingMinutesLength(int minutes) { Recorder().longestMinutes = minutes; }
    void SetThumbnailTargetTexture(engine::Sprite* texture) { Recorder().thumbnail = texture; }
    // Replaces the value of a key that is already there.
    void SetMetadata(const std::string& key, std::string value) {
        Recorder().metadata[key] = std::move(value);
    }
    // Adds to what is set: keys that the map lacks keep their values.
    void SetMetadata(const std::map<std::string, std::string>& metadata);

private:
    // Fetched anew for each call, so no pointer to the recorder is held here.
    static engine::ScreenRecorder& Recorder() { return *engine::ScreenRecorder::Instance(); }
};
