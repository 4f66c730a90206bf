/*
 * Reads an ability from JSON and prints those of its values that are present.
 */
#include "model/gems/GemAbility.h"

std::optional<engine::ParseError> GemAbility::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<GemAbility> Fields[] = {
        {"skillID", &GemAbility::skillID},
        {"offset", &GemAbility::offset},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string GemAbility::DebugText(size_t position) const {
    std::string text;
    // Tests for presence, not for the value: a skillID of 0 still gets its line. Position 0 is
    // shown as 1.
    if (skillID) text += engine::Format("Ability {0}: {1}\n", position + 1, *skillID);
    if (offset) text += engine::Format("Ability Offset {0}: {1}\n", position + 1, *offset);
    return text;
}
