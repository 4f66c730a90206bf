/*
 * Reads one place of a line-up, its index and its hero, through a small table of keys.
 */
#include "model/heroes/ZCharacterFixedData.h"

#include "model/Reading.h"
#include "model/heroes/ZCharacter.h"

using engine::Json;
using engine::JsonField;
using engine::ParseError;

namespace {

void ReadHero(const Json& value, ZCharacterFixedData& slot) {
    const Json& hero = Reading::Object(value);
    if (slot.Data) {
        // The object stays the same, so everyone who shares this hero sees the new values.
        slot.Data->LoadJSON(hero);
    } else {
        slot.Data = std::make_shared<ZCharacter>(hero);
    }
}

}  // namespace

std::optional<ParseError> ZCharacterFixedData::LoadJSON(const Json& data) {
    static const JsonField<ZCharacterFixedData> Fields[] = {
        {"Index", &ZCharacterFixedData::Index},
        {"Data", ReadHero},
    };
    return ReadRecord(data, *this, Fields);
}
