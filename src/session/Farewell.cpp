/*
 * Lets the listeners add their last actions, then flushes the account if somebody is logged in;
 * nobody hears the answer.
 */
#include "session/Farewell.h"

#include "engine/Singleton.h"
#include "session/ZAccount.h"

namespace Farewell {

namespace {

struct Listeners : engine::Singleton<Listeners> {
    engine::Event<> onSay;
};

}  // namespace

engine::Event<>& OnSay() { return Listeners::Instance()->onSay; }

void Say() {
    OnSay().Raise();
    if (ZAccount::IsLoggedIn()) ZAccount::Instance()->FlushAction(nullptr);
}

}  // namespace Farewell
