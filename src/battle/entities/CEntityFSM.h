#pragma once

#include "battle/entities/fsm/IFSMEditorInterface.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// For inspection: finds the state machine of the object that it stands on.
class CEntityFSM final : public engine::Component {
public:
    // None when no component of the object has one.
    IFSMEditorInterface* GetFSMObject() const { return Owner()->Get<IFSMEditorInterface>(); }
};
