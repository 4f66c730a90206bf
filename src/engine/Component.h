#pragma once

#include <cstdint>
#include <string_view>

#include "engine/Object.h"

namespace engine {

class Routine;
class SceneObject;

// Something that a scene object can do. Derived classes override the steps they need.
//
// Enabled, disabled and the steps of a frame run only while the component is enabled and its object is shown;
// started comes before the first of them. Steps of one kind run in the order in which components were created.
class Component : public Object {
public:
    Component() = default;
    Component(const Component&) = delete;
    virtual ~Component() = default;

    // None only after the component was destroyed.
    SceneObject* Owner() const { return mOwner; }
    bool IsEnabled() const { return mEnabled; }
    void SetEnabled(bool enabled);
    // Takes it off its object.
    void Destroy();

    // Runs until it returns or its object is destroyed. A second one of the same name does not stop the first.
    void StartRoutine(Routine routine, std::string_view name = "");
    void StopRoutine(std::string_view name);
    void StopRoutines();

protected:
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Started() {}
    virtual void FixedStep(float seconds);
    virtual void FrameStep(float seconds);
    virtual void LateStep(float seconds);
    virtual void Disabled() {}
    virtual void Destroyed() {}
    // The application goes to the background, or comes back.
    virtual void ApplicationPause(bool begins);
    virtual void ApplicationQuit();

private:
    friend class SceneObject;
    friend class Scene;
    friend class Frame;

    SceneObject* mOwner = nullptr;
    bool mEnabled = true;
    bool mRunning = false;  // enabled, and shown
    bool mStarted = false;
    // Which steps the class overrides. The steps of this base clear their flag, so each is called in vain once.
    uint8_t mSteps = 0xFF;
};

}  // namespace engine
