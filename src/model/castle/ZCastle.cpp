/*
 * Reads the castles a player holds and the player's past sieges, and answers questions about the
 * defenders. Castles arrive as an object keyed by node ID, each with the time it was taken and a
 * list of teams. Loading replaces a whole list, so pointers taken earlier go on showing the old
 * castles.
 */
#include "model/castle/ZCastle.h"

#include "model/FindByID.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/modes/ModeTimes.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

void ReadTeams(const Json& value, ZCastle::Node& node) {
    auto teams = Reading::Value<std::vector<std::vector<std::string>>>(value);
    // Missing teams become empty and surplus ones are dropped, so the three indexes below exist
    // whatever the length of the list.
    teams.resize(ZCastle::Node::TeamCount);
    node.Team1 = std::move(teams[0]);
    node.Team2 = std::move(teams[1]);
    node.Team3 = std::move(teams[2]);
}

// Each stands under the ID of its node.
std::shared_ptr<ZCastle::Node> ReadCastle(const engine::JsonMember& member) {
    auto castle = Reading::Value<std::shared_ptr<ZCastle::Node>>(member.value);
    // Node::LoadJSON reads no ID; without this line GetNode could not find the castle.
    castle->_ID = Reading::Number(member.key);
    return castle;
}

}  // namespace

std::optional<engine::ParseError> ZCastle::Node::LoadJSON(const Json& data) {
    static const engine::JsonField<Node> Fields[] = {
        {"Begin", &Node::BeginTime},
        {"Defends", ReadTeams},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::shared_ptr<ZCastleNodeInfo> ZCastle::Node::Info() const {
    return CDataManager::Instance()->GetCastleNodeInfo(_ID);
}

const std::vector<std::string>& ZCastle::Node::GetTeam(int team) const {
    if (team == 2) return Team2;
    return team == 3 ? Team3 : Team1;
}

std::string ZCastle::Node::GetCharID(int team, int index) const {
    const std::vector<std::string>& ids = GetTeam(team);
    return index >= 0 && index < std::ssize(ids) ? ids[static_cast<size_t>(index)] : "";
}

// Counts entries as they stand, so an empty ID would count too.
int ZCastle::Node::CountCharacter() const {
    return static_cast<int>(Team1.size() + Team2.size() + Team3.size());
}

// Empties the teams only. The ID and BeginTime stay, so the castle is still held, for as long as
// before.
void ZCastle::Node::Clear() {
    Team1.clear();
    Team2.clear();
    Team3.clear();
}

bool ZCastle::Node::IsShowDefense(int team) const {
    const auto& hiddenFor = CDataManager::Instance()->GeneralInfo().Castle.ShowDefenseTeamTimes;
    // Teams are numbered from 1 and the times from 0, so team 3 uses index 2. A number outside the
    // list counts as hidden.
    if (team < 1 || team > std::ssize(hiddenFor)) return false;
    // The time must have passed in full: with 60000 set, a team is still hidden at 60000
    // milliseconds and shown at 60001.
    return MillisecondsSince(BeginTime) > hiddenFor[static_cast<size_t>(team) - 1];
}

std::optional<engine::ParseError> ZCastle::History::LoadJSON(const Json& data) {
    static const engine::JsonField<History> Fields[] = {{"nodeID", &History::NodeID}};
    // The node comes first, and if it fails the two fighters are not read at all.
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return LoadBattle(data, Attacker, Defender);
}

bool ZCastle::History::IsAttacker() const {
    // False as well when no attacker was read.
    return Attacker && Attacker->ID() == ZAccount::Instance()->_ID();
}

std::optional<engine::ParseError> ZCastle::LoadJSON(const Json& data) {
    ListNode.clear();
    // The castle is read before it is added, so one that fails leaves no half-filled entry.
    const auto add = [this](const engine::JsonMember& castle) { ListNode.push_back(ReadCastle(castle)); };
    return Reading::Together(Reading::EachMember(data, add));
}

void ZCastle::LoadJSONHistory(const Json& list) {
    // Clears the player's notice before the list is read, whatever the list holds.
    if (ZUserProfile* player = ZUserProfile::Instance()) player->Notice().CastleHistory = 0;
    ListHistory = ReadHistory<History>(list, "CastleHistoryIndividual");
}

std::shared_ptr<ZCastle::Node> ZCastle::GetNode(int nodeID) const {
    return FindBy(ListNode, &Node::_ID, nodeID);
}

std::vector<int> ZCastle::NodeIDs() const {
    std::vector<int> ids;
    for (const auto& node : ListNode) ids.push_back(node->_ID);
    return ids;
}
