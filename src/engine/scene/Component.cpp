/*
 * Passes a component's requests on to SceneWorld and Routines, and holds the default steps.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Routines.h"
#include "engine/scene/SceneWorld.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    mEnabled = enabled;
    SceneWorld::Get().Refresh(this);
}

void Component::Destroy() { SceneWorld::Get().Destroy(this); }

void Component::StartRoutine(Routine routine) { Routines::Start(this, std::move(routine)); }

void Component::StopRoutines() { Routines::StopAll(this); }

// Clears its own bit only: 7 becomes 6. An override that calls this version strikes out its own
// step too.
void Component::FixedStep(float) { mSteps &= static_cast<uint8_t>(~Fixed); }
void Component::FrameStep(float) { mSteps &= static_cast<uint8_t>(~EachFrame); }
void Component::LateStep(float) { mSteps &= static_cast<uint8_t>(~Late); }

}  // namespace engine
