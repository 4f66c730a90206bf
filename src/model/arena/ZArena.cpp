/*
 * Loads and saves a player's arena standing, whose defence team travels as one text with "_"
 * between the slots, or as "null" for no team.
 */
#include "model/arena/ZArena.h"

#include "model/Reading.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

constexpr char TeamKey[] = "ListDefenseCharacterID";
constexpr char NoTeam[] = "null";

void ReadTeam(const Json& value, ZArena& arena) {
    // The word counts as well as a real null; split like a team, it would give one slot with the
    // ID "null".
    const bool isNone = engine::IsNull(value) || engine::Text(value) == NoTeam;
    // Empty pieces stay, since they mark empty slots: "12__7" gives three slots with nobody in the
    // middle.
    arena.SetDefenseTeam(isNone ? std::vector<std::string>() : Reading::Texts(value, '_'));
}

}  // namespace

std::optional<engine::ParseError> ZArena::LoadJSON(const Json& data) {
    static const engine::JsonField<ZArena> Fields[] = {
        {"Rank", &ZArena::Rank},
        {"Turns", &ZArena::Turns},
        {"NextTime", &ZArena::NextTime},
        {TeamKey, ReadTeam},
    };
    // ReadTeam does not run without its key, so the old team has to go here.
    if (!engine::Find(data, TeamKey)) ListDefenseCharacterID.clear();
    return engine::ReadRecord(data, *this, Fields);
}

engine::JsonObject ZArena::SaveJSON() const {
    const std::string team =
        ListDefenseCharacterID.empty() ? NoTeam : engine::Join(ListDefenseCharacterID, "_");
    return {{"Turns", Turns}, {"NextTime", NextTime}, {TeamKey, team}};
}

std::vector<std::shared_ptr<ZCharacterInfo>> ZArena::ListDefenseCharacter() const {
    Rows<ZCharacterInfo> rows;
    for (const std::string& id : ListDefenseCharacterID)
        rows.push_back(CDataManager::Instance()->GetCharacterInfo(id));
    return rows;
}

int ZArena::GetDefenseTeamPower() const {
    return TeamPower(ZUserProfile::Instance(), ListDefenseCharacterID);
}
