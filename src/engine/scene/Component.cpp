#include "engine/scene/Component.h"

#include "engine/scene/Routines.h"
#include "engine/scene/SceneWorld.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    mEnabled = enabled;
    SceneWorld::Get().Refresh(this);
}

void Component::Destroy() { SceneWorld::Get().Destroy(this); }

void Component::StartRoutine(Routine routine, std::string_view name) {
    Routines::Start(this, std::move(routine), name);
}

void Component::StopRoutine(std::string_view name) { Routines::Stop(this, name); }

void Component::StopRoutines() { Routines::StopAll(this); }

void Component::FixedStep(float) { mSteps &= static_cast<uint8_t>(~Fixed); }
void Component::FrameStep(float) { mSteps &= static_cast<uint8_t>(~EachFrame); }
void Component::LateStep(float) { mSteps &= static_cast<uint8_t>(~Late); }

}  // namespace engine
