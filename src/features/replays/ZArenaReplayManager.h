#pragma once

#include "session/HubManager.h"
#include "session/connection/GameService.h"

// Moves replays between the device and the server's file service.
class ZArenaReplayManager final : public HubManager {
public:
    // Gets none for a failure or a refusal.
    using Completion = GameService::Completion;

    static constexpr const char* UPLOAD_REPLAY_SERVICE = "zlog";

    // `data` is the Base64 text of the file. The data of the answer is the key of the replay.
    void UploadReplay(const std::string& name, const std::string& data, Completion completion);
    // The data of the answer is the Base64 text of the file. A later download takes the answers of earlier
    // ones, too.
    void DownloadReplay(const std::string& name, Completion completion);
    // True when the replay's scene is being loaded.
    void DownloadAndPlay(const std::string& replaykey, engine::Callback<bool> onComplete);
    // False, and nothing happens, for a file that is no replay.
    static bool LaunchReplay(const std::string& path);

    // The arena's log of activities of that type.
    void QueryReplayData(Completion completion, const std::string& type);

private:
    void OnDownloaded(const ZClientV2::ZResponse* response);

    Completion mDownloadCompletion;
    engine::Callback<bool> OnComplete;
};
