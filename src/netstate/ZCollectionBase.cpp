/*
 * Takes a collection off its object state when it is destroyed, and drops pending changes when it
 * may no longer be sent.
 */
#include "netstate/ZCollectionBase.h"

#include "netstate/ZObjectState.h"

namespace ZNetworkLayer {

ZCollectionBase::~ZCollectionBase() {
    if (mState) mState->UnRegister(this);
}

void ZCollectionBase::SetReadOnly(bool readOnly) {
    // Asked before the flag is set: HasChange() is false for a read-only collection, and the log
    // would stay.
    if (HasChange() && readOnly) ForgetChanges();
    mReadOnly = readOnly;
}

void ZCollectionBase::SetEnable(bool enable) {
    if (HasChange() && !enable) ForgetChanges();
    mEnable = enable;
}

}  // namespace ZNetworkLayer
