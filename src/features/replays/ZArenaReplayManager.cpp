/*
 * Sends replays to the server, fetches them and plays them. DownloadAndPlay stores its callback
 * and goes through DownloadReplay to OnDownloaded, which writes a temporary file and has
 * LaunchReplay open it. The upload goes directly to the HTTP service, the other requests through
 * the connector or GameService. There is one place each for a download's completion and for the
 * callback of a replay to play, so downloads should follow one another.
 */
#include "features/replays/ZArenaReplayManager.h"

#include "core/ZFileHelper.h"
#include "core/crypto/ZCrypto.h"
#include "core/web/ZHttpService.h"
#include "engine/device/Files.h"
#include "match/replay/CReplayViewerInfo.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "session/connection/ZServerConnector.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

using namespace ZClientV2;

namespace {

// Folds a refused answer into none, so completions need a single check.
const ZResponse* IfSuccess(const ZResponse* response) {
    return response && response->IsSuccess() ? response : nullptr;
}

}  // namespace

void ZArenaReplayManager::UploadReplay(const std::string& name, const std::string& data,
                                       Completion completion) {
    const std::string url =
        ZServerManager::DEFAULT_ZSERVER_PROTOCOL + "://" + ZServerManager::DEFAULT_ZSERVER_ADDRESS + "/files";
    // This request does not pass through ZServerConnector::Request, so the form itself carries the
    // token, which DownloadReplay does not have to name.
    FormData form{{"apiMode", "V2"},
                  {"service", UPLOAD_REPLAY_SERVICE},
                  {"method", "upload"},
                  {"key", name},
                  {"content", ZCore::ZCrypto::Base64(data)},
                  {"token", ZServerConnector::GetInstance()->AccessToken()}};
    const auto onAnswer = [completion](int, const std::string& answer, const std::shared_ptr<void>&) {
        // The parsed response lives until the end of this statement; a completion must copy what
        // it wants to keep.
        completion(IfSuccess(ZResponse::Parse(answer).get()));
    };
    ZHttpService::GetInstance()->AddRequest(
        {url, ZHttpService::HTTPRequestMethod::POST, std::move(form), {this, onAnswer}});
}

void ZArenaReplayManager::DownloadReplay(const std::string& name, Completion completion) {
    mDownloadCompletion = std::move(completion);
    const auto onAnswer = [this](ZServerRequestTypeEnum, int, const std::string& answer) {
        mDownloadCompletion(IfSuccess(ZResponse::Parse(answer).get()));
    };
    ZServerConnector::GetInstance()->Request(
        "/files", {{"service", UPLOAD_REPLAY_SERVICE}, {"method", "download"}, {"key", name}},
        {this, onAnswer});
}

void ZArenaReplayManager::DownloadAndPlay(const std::string& replaykey, engine::Callback<bool> onComplete) {
    OnComplete = std::move(onComplete);
    DownloadReplay(replaykey, {this, &ZArenaReplayManager::OnDownloaded});
}

void ZArenaReplayManager::OnDownloaded(const ZResponse* response) {
    const std::string path = engine::GameFolders().temporary / "tmpDownload.txt";
    // The steps stop at the first that fails: without data no file is written, and without a file
    // no scene is started. The callback then gets false.
    const bool plays = response && response->Data &&
                       ZCore::ZFileHelper::WriteFileFromBase64(path, engine::Text(*response->Data)) &&
                       LaunchReplay(path);
    // OnComplete is emptied before the call, so the callback may start another DownloadAndPlay
    // without its new callback being wiped afterwards.
    std::exchange(OnComplete, nullptr)(plays);
}

bool ZArenaReplayManager::LaunchReplay(const std::string& path) {
    CDataManager* tables = CDataManager::Instance();
    // The file has to be loaded first, because the scene's ID is read from what it fills.
    if (!tables->LoadReplayViewerInfo(path)) return false;
    CUxManager::Instance()->SwitchPlayScene(tables->ReplayViewerInfo->SceneID);
    return true;
}

void ZArenaReplayManager::QueryReplayData(Completion completion, const std::string& type) {
    GameService::Ask("/arena", {{"method", "activity_log"}, {"type", type}},
                     {this, [completion](const ZResponse* response) { completion(IfSuccess(response)); }});
}
