/*
 * Each question becomes a request to ZGMManagerClient, with the asker's completion travelling
 * along as CustomData. OnAnswer serves them all: it parses the text, sets the clock and then calls
 * that completion.
 */
#include "session/connection/GameService.h"

#include "session/ZTimeManager.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/connection/ZResponse.h"

using ZClientV2::ZGMManagerClient;
using ZClientV2::ZResponse;

namespace GameService {

namespace {

void OnAnswer(const ZGMManagerClient::GMResponse& answer) {
    const bool wasSent = answer.ErrorCode == ZGMManagerClient::GMErrorCode::Success;
    const std::shared_ptr<ZResponse> response = wasSent ? ZResponse::Parse(answer.Response) : nullptr;
    if (response) ZTimeManager::SyncOnlineTime(*response);
    // The cast is unchecked, so it must name the very type that Ask stores. The envelope is held
    // by the local pointer above, so a completion must not keep the raw one it gets.
    const auto completion = std::static_pointer_cast<Completion>(answer.Request->CustomData);
    (*completion)(response.get());
}

}  // namespace

void Ask(std::string path, ZClientV2::FormData payload, Completion completion) {
    ZGMManagerClient::GetInstance()->AddRequest(std::make_shared<ZGMManagerClient::GMRequest>(
        ZGMManagerClient::GMRequest{.RequestPath = std::move(path),
                                    .Callback = OnAnswer,
                                    .Payload = std::move(payload),
                                    .CustomData = std::make_shared<Completion>(std::move(completion))}));
}

}  // namespace GameService
