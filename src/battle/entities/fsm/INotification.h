#pragma once

struct CStateInfo;

// Hears what a state machine does.
class INotification {
public:
    // `previous` is none when the machine begins.
    virtual void DoEnter(const CStateInfo& state, const CStateInfo* previous) = 0;
    // Once per update, for a state whose StateFunction is "False"; for any other it is DoExcuteFunction.
    virtual void DoUpdate(const CStateInfo& state, float dt) = 0;
    virtual void DoExcuteFunction(const CStateInfo& state, float dt) = 0;
    virtual void DoExit(const CStateInfo& state) = 0;
    virtual void DoBeginEvent() = 0;
    virtual void DoEndEvent() = 0;

protected:
    ~INotification() = default;
};
