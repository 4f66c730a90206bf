/*
 * Names the service in the form, posts it through the connector and tells the base class at once
 * whether it was taken.
 */
#include "session/connection/ZGMManagerClientV2.h"

#include "session/connection/ZServerConnector.h"

namespace ZClientV2 {

void ZGMManagerClientV2::_ProcessRequest(const RequestPointer& request) {
    request->Payload.Set("service", request->OverrideService.value_or(GameName));
    // The connector joins address and path as they are, so "profile" has to become "/profile"
    // first.
    if (!request->RequestPath.starts_with('/')) request->RequestPath.insert(0, "/");
    const auto onAnswer = [this, request](ZServerRequestTypeEnum, int code, const std::string& text) {
        OnAnswer(request, code, text);
    };
    const bool accepted =
        ZServerConnector::GetInstance()->Request(request->RequestPath, request->Payload, {this, onAnswer});
    if (accepted) {
        OnSent(request);
    } else {
        Refuse(request);
    }
}

}  // namespace ZClientV2
