/*
 * Replaces the whole selection with new level 1 units, in the order of the ids.
 */
#include "match/MatchRecords.h"

#include "model/nodes/CNodeCharacterInfo.h"

void PartyMatchRecord::Select(std::span<const std::string> ids) {
    SelectedCharacters.clear();
    for (const std::string& id : ids)
        SelectedCharacters.push_back(std::make_shared<CNodeCharacterInfo>(id, 1, 1, 1, 1));
}
