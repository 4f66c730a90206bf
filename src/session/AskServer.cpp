/*
 * Queues the action on the account and flushes at once; the answer is then passed on as a bare
 * pointer, whether the server accepted or refused.
 */
#include "session/AskServer.h"

#include "session/ZAccount.h"

void AskServer(EOnlineAction action, const engine::JsonObject& arguments, ServerAnswered answered) {
    ZAccount* account = ZAccount::Instance();
    account->AddOnlineAction(action, arguments);
    account->FlushAction({account, [account, answered = std::move(answered)](bool) {
                              // Held here, because whoever hears it may send again.
                              const std::shared_ptr<ZClientV2::ZResponse> answer =
                                  account->LastFlushActionResponse;
                              // The pointer is sure to be good only during this call, so a
                              // receiver must not keep it.
                              answered(answer.get());
                          }});
}
