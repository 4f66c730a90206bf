/*
 * Queues an action with the account, flushes at once, and passes the response kept there to the
 * stored completion.
 */
#include "features/ActionSender.h"

#include "session/ZAccount.h"

void ActionSender::Send(EOnlineAction action, const engine::JsonObject& arguments, Completion completion) {
    ZAccount::Instance()->AddOnlineAction(action, arguments);
    // Stored before the flush, so that OnFlushed finds it.
    mActionCallback = std::move(completion);
    ZAccount::Instance()->FlushAction({this, &ActionSender::OnFlushed});
}

void ActionSender::OnFlushed(bool) {
    // Held here, because the completion may flush again.
    const std::shared_ptr<ZClientV2::ZResponse> answer = ZAccount::Instance()->LastFlushActionResponse;
    mActionCallback(answer.get());
}
