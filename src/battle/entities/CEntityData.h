#pragma once

#include "battle/entities/EEntityDataFields.h"
#include "core/ZEventEmitter.h"

#include <map>
#include <string>

// The base of stat blocks: tells listeners once a step which stats have changed.
class CEntityData : public engine::Object {
public:
    using Listener = ZCore::ZEventEmitter::Handler;

    virtual ~CEntityData() = default;

    // Delivers the last value of every stat that has changed since the last step.
    virtual void FixedUpdate();
    virtual std::map<std::string, Value> GetObjectCurrentValue() const { return {}; }

    void RegisterOnDataChange(VORN::EEntityDataFields propertyName, const Listener& callback);
    void UnRegisterOnDataChange(VORN::EEntityDataFields propertyName, const Listener& callback);
    void OnPropertyChange(VORN::EEntityDataFields name, const Value& value);
    bool HasChange() const { return mIsDataChange; }

private:
    bool mIsDataChange = false;
    ZCore::ZEventEmitter mEventEmitter;
};
