/*
 * Sends one matching request to the hub and reduces the answer to yes or no for the caller.
 */
#include "features/ZPVPMatching.h"

#include "session/ZServerManager.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/connection/ZResponse.h"

using ZClientV2::ZGMManagerClient;

void ZPVPMatching::FindRoom(const engine::Callback<bool>& callback) {
    const auto request = std::make_shared<ZGMManagerClient::GMRequest>();
    request->RequestPath = "/hub";
    request->Payload = {{"method", "matching"}, {"queueID", ZServerManager::GAMENAME}};
    request->OverrideService = "zrud_hub";
    // The handler holds its own copy of the callback, so the caller's may be gone by then. An
    // unreadable answer, one without data and a text other than "OK" all come out as false.
    request->Callback = {this, [callback](const ZGMManagerClient::GMResponse& response) {
                             const auto answer = ZClientV2::ZResponse::Parse(response.Response);
                             callback(answer && answer->Data && engine::Text(*answer->Data) == "OK");
                         }};
    ZGMManagerClient::GetInstance()->AddRequest(request);
}
