/*
 * Reads, writes and changes the health and fury that a unit keeps between fights.
 */
#include "model/heroes/ZCharacterStatus.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonField;
using engine::ParseError;

std::optional<ParseError> ZCharacterStatus::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterStatus> Fields[] = {
        {"ID", &ZCharacterStatus::mID},
        {"Index", &ZCharacterStatus::mIndex},
        {"HP", &ZCharacterStatus::mHP},
        {"Fury", &ZCharacterStatus::mFury},
    };
    return ReadRecord(data, *this, Fields);
}

engine::JsonObject ZCharacterStatus::SaveJSON() const {
    engine::JsonObject data;
    // A unit known by its ID keeps index -1 and an enemy has no ID, so each is saved under its own
    // kind of key. Place 0 is valid and is written.
    if (!mID.empty()) data["ID"] = mID;
    if (mIndex >= 0) data["Index"] = mIndex;
    data["HP"] = mHP;
    data["Fury"] = mFury;
    return data;
}

// Caps from above alone: 1.3 becomes 1, while -0.2 stays.
void ZCharacterStatus::SetHP(float hp) { mHP = std::min(hp, 1.0f); }

void ZCharacterStatus::SetFury(float fury) { mFury = std::min(fury, 1.0f); }

void ZCharacterStatus::SetValues(float hp, float fury) {
    SetHP(hp);
    SetFury(fury);
}
