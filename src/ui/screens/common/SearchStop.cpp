/*
 * Ends the item search when the panel goes out of sight, unless KeepGetItemFlow was called first.
 */
#include "ui/screens/common/SearchStop.h"

#include "data/CUserCache.Account.h"
#include "ui/framework/CUxManager.h"

void SearchStop::OnBack() {
    KeepGetItemFlow();
    CUxManager::Instance()->GoBack();
}

bool SearchStop::OnInvisible() {
    // The exchange clears the flag, so it covers one disappearance only.
    if (!std::exchange(mKeepGetItemFlow, false)) CUserCache::SetDoShowGetItemFlow(0);
    return true;
}
