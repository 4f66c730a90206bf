/*
 * Loads a player's robbery defence, the history of past robberies and a found victim, and answers
 * questions about them. Defenders are held as IDs only; GetCharacter and GetPower resolve them
 * through Owner(), which is the profile that was set or else the player's. The history judges each
 * battle from the side of the logged-in account, so its answers depend on ZAccount as well as on
 * the loaded data.
 */
#include "model/robbery/ZRobbery.h"

#include "model/constants/ZGeneralInfo.h"
#include "model/modes/TeamPower.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

void ReadTeam(const Json& value, ZRobbery& robbery) {
    // "7_12_30" gives three defenders. Empty text is not split, so the team stays empty, as
    // LoadJSON has cleared it.
    if (!engine::Text(value).empty()) robbery.DefenderIDs = Reading::Texts(value, '_');
}

// What cannot be read protects nobody.
void ReadProtection(const Json& value, ZRobbery& robbery) {
    // Zeroed first, so a failed read does not keep an older time. The result of ReadValue is
    // dropped, and the failure does not reach LoadJSON.
    robbery.ProtectionExpire = 0;
    engine::ReadValue(value, robbery.ProtectionExpire);
}

}  // namespace

std::optional<engine::ParseError> ZRobbery::History::LoadJSON(const Json& data) {
    static const engine::JsonField<History> Fields[] = {
        {"mejid", &History::AttackerID},
        {"targetjid", &History::DefenderID},
        {"reward", Reading::UnlessNull<&History::RewardData>},
        {"_revengeComplete", &History::DidRevenge},
    };
    // Reset because a history object can be loaded again with data that lacks the key.
    DidRevenge = false;
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return LoadBattle(data, Attacker, Defender);
}

bool ZRobbery::History::IsAttacker() const { return AttackerID == ZAccount::Instance()->_ID(); }

// A player who robbed and lost gets false, since they must also be the defender.
bool ZRobbery::History::IsLoseItem() const {
    return DefenderID == ZAccount::Instance()->_ID() && Status == "lose";
}

std::optional<engine::ParseError> ZRobbery::LoadJSON(const Json& data) {
    static const engine::JsonField<ZRobbery> Fields[] = {
        {"ListDefenseCharacterID", ReadTeam},
        {"_MatchingTimeOut", Reading::UnlessNull<&ZRobbery::MatchingTimeOut>},
        {"_CostLevel", &ZRobbery::CostLevel},
        {"_ProtectEnd", ReadProtection},
    };
    DefenderIDs.clear();
    // A null time is passed over by its reader, so this zero is what remains. CostLevel is not
    // reset here.
    MatchingTimeOut = 0;
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}

void ZRobbery::LoadJSONHistory(const Json& list) {
    // The notice is cleared whatever the list holds, and only when there is a profile to clear it
    // on.
    if (ZUserProfile* player = ZUserProfile::Instance()) player->Notice().RobberyHistory = 0;
    ListHistory = ReadHistory<History>(list, "RobHistory");
}

// Can still be null when no profile was set and the player's does not exist, so GetCharacter
// checks it.
const ZUserProfile* ZRobbery::Owner() const { return mUserProfile ? mUserProfile : ZUserProfile::Instance(); }

std::shared_ptr<ZCharacter> ZRobbery::GetCharacter(int index) const {
    // Negative places are ruled out before the cast to size_t, which would turn -1 into a huge
    // index. With three defenders, 0 to 2 are valid.
    if (!Owner() || index < 0 || index >= std::ssize(DefenderIDs)) return nullptr;
    return Owner()->GetCharacter(DefenderIDs[static_cast<size_t>(index)]);
}

int ZRobbery::GetPower() const { return TeamPower(Owner(), DefenderIDs); }

int ZRobbery::MatchingGold() const {
    return CDataManager::Instance()->GeneralInfo().Robbery.GetMatchingGold(CostLevel);
}

// Keeps the order of the history, and an opponent met twice is listed twice.
std::vector<std::string> ZRobbery::GetHistoryTargetIDs() const {
    std::vector<std::string> ids;
    for (const auto& battle : ListHistory) ids.push_back(battle->TargetID());
    return ids;
}

std::optional<engine::ParseError> ZRobberyMatch::LoadJSON(const Json& data) {
    static const engine::JsonField<ZRobberyMatch> Fields[] = {
        {"matchingUDID", &ZRobberyMatch::_ID},
        {"reward", &ZRobberyMatch::Reward},
        {"info", [](const Json& value, ZRobberyMatch& match) { ReadProfile(value, match.EnemyProfile); }},
    };
    // Both objects are made before reading, so they exist even if the data lacks "reward" or
    // "info". Those from an earlier load are not made anew here.
    if (!Reward) Reward = std::make_shared<ZReward>();
    if (!EnemyProfile) EnemyProfile = std::make_shared<ZUserProfile>();
    return Reading::Together(engine::ReadEachKey(data, *this, Fields));
}
