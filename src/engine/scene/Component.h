#pragma once

#include "engine/Object.h"

#include <cstdint>

namespace engine {

class Routine;
class SceneObject;
template <class T>
class ClassTable;

// Something that a scene object can do. Derived classes override the steps they need.
//
// Enabled, disabled and the steps of a frame run only while the component is enabled and its object is shown;
// started comes before the first of them. Steps of one kind run in the order in which components were
// created.
class Component : public Object {
public:
    Component() = default;
    Component(const Component&) = delete;
    virtual ~Component() = default;

    // None only after the component was destroyed.
    SceneObject* Owner() const { return mOwner; }
    bool IsEnabled() const { return mEnabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its object shown.
    bool IsActiveNow() const { return mRunning && !mDestroyed; }
    // Takes it off its object.
    void Destroy();

    // Runs until it returns or its object is destroyed.
    void StartRoutine(Routine routine);
    void StopRoutines();

protected:
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Started() {}
    virtual void FixedStep(float seconds);
    virtual void FrameStep(float seconds);
    virtual void LateStep(float seconds);
    virtual void Disabled() {}
    // Its object is still there, but nobody else sees it any more.
    virtual void Destroyed() {}
    // The application goes to the background, or comes back; the player leaves. Hidden and disabled
    // components are told as well.
    virtual void ApplicationPause(bool /*begins*/) {}
    virtual void ApplicationQuit() {}

private:
    friend class SceneWorld;
    enum Step : uint8_t { Fixed = 1, EachFrame = 2, Late = 4 };

    SceneObject* mOwner = nullptr;
    uint32_t mSerial = 0;  // the order of creation
    bool mEnabled = true;
    bool mCreated = false;
    bool mRunning = false;  // enabled, and its object shown
    bool mStarted = false;
    bool mDestroyed = false;  // nobody sees it any more, but its last steps may still come
    // Which steps the class overrides. The steps of this base strike theirs out, so each is called in vain
    // once.
    uint8_t mSteps = Fixed | EachFrame | Late;
};

}  // namespace engine
