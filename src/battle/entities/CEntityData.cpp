/*
 * Collects stat changes as they come in and hands them to the registered listeners together, once
 * per FixedUpdate.
 */
#include "battle/entities/CEntityData.h"

void CEntityData::FixedUpdate() {
    if (!mIsDataChange) return;
    // Lowered before the flush, so a listener that changes a stat raises it again for the next
    // step.
    mIsDataChange = false;
    mEventEmitter.FlushEmitDelay();
}

void CEntityData::RegisterOnDataChange(VORN::EEntityDataFields propertyName, const Listener& callback) {
    mEventEmitter.Register(static_cast<int>(propertyName), callback);
}

void CEntityData::UnRegisterOnDataChange(VORN::EEntityDataFields propertyName, const Listener& callback) {
    mEventEmitter.UnRegister(static_cast<int>(propertyName), callback);
}

void CEntityData::OnPropertyChange(VORN::EEntityDataFields name, const Value& value) {
    mIsDataChange = true;
    mEventEmitter.EmitDelay(static_cast<int>(name), value);
}
