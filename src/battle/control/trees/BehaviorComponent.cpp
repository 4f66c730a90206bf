/*
 * Reads a box's parameters for a node, and turns a missing child or a ParseError into a plain
 * result, so that a parent can go on.
 */
#include "battle/control/trees/BehaviorComponent.h"

#include "battle/control/trees/IOData.h"
#include "engine/Json.h"

namespace ZBehaviorTree::Components {

const std::string& BehaviorComponent::GetMetaData(std::string_view key) const {
    const std::string* value = mNodeData ? mNodeData->FindInfo(key) : nullptr;
    if (!value) throw engine::ParseError{std::string(key) + " is missing"};
    return *value;
}

BehaviorReturnCode Ask(BehaviorComponent* child, float dt, BehaviorReturnCode onError) {
    try {
        return child ? child->Behave(dt) : onError;
    } catch (const engine::ParseError&) {
        // Exceptions of other types pass through to the caller.
        return onError;
    }
}

}  // namespace ZBehaviorTree::Components
