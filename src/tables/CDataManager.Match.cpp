/*
 * Sets up the record of the battle to be played, with its match ID, random seed, node and teams.
 * Each loader first clears the records of all kinds through ResetMatchInfo and then fills its own,
 * so the record that is set tells which kind of battle it is. The teams are kept apart from the
 * records, in FakeProfileA and FakeProfileB. The reset does not touch them, so a side that a
 * loader does not set stays as the previous battle left it.
 */
#include "tables/CDataManager.h"

#include "match/MatchRecords.h"
#include "match/replay/CReplayViewerInfo.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"

using engine::Json;

namespace {

// These kinds of battle are always fought on the same node.
constexpr int ArenaNode = 10001;
constexpr int AssaultNode = 10002;
constexpr int RobberyNode = 60001;

// Fills the fields that these record types share; the caller adds the rest. The node may be null,
// since GetNodeInfo only logs an ID it cannot find.
template <class Record>
std::shared_ptr<Record> NewRecord(std::string matchID, int randomSeed, std::shared_ptr<ZNodeInfo> node) {
    auto record = std::make_shared<Record>();
    record->MatchID = std::move(matchID);
    record->RandomSeed = randomSeed;
    record->NodeInfo = std::move(node);
    return record;
}

// A new profile of the document, or the player's own.
void SetTeam(std::shared_ptr<ZUserProfile>& team, const Json* document) {
    if (document) {
        // A new object is made each time because the slot may still hold the player's own profile
        // from an earlier battle, and updating that in place would overwrite the player's data.
        team = std::make_shared<ZUserProfile>();
        team->UpdateProfile(*document);
    } else {
        ZUserProfile* player = ZUserProfile::Instance();
        // This shares the player's live profile instead of copying it, so changes made through the
        // team reach the player. The profile must already be owned by a shared pointer.
        team = player ? player->shared_from_this() : nullptr;
    }
}

}  // namespace

// A new kind of record has to be cleared here too, or it would outlast its battle and ReadLayout
// could pick the wrong layout.
void CDataManager::ResetMatchInfo() {
    HookMatchInfo.reset();
    CampaignMatchInfo.reset();
    BossMatchInfo.reset();
    CastleMatchInfo.reset();
    AssaultV2MatchInfo.reset();
    ArenaMatchV1Info.reset();
    RobberyMatchInfo.reset();
    MultiMatchInfo.reset();
    ReplayViewerInfo.reset();
}

void CDataManager::LoadHookMatchInfo() {
    ResetMatchInfo();
    // The hook battle starts from a bare record: no match ID, seed, node or team is set here.
    HookMatchInfo = std::make_shared<CHookMatchInfo>();
}

void CDataManager::LoadCampaignMatchInfo(std::string matchID, int randomSeed, int nodeID,
                                         const std::vector<std::string>& selectedCharIDs,
                                         const Json* userProfileData) {
    ResetMatchInfo();
    CampaignMatchInfo = NewRecord<CCampaignMatchInfo>(std::move(matchID), randomSeed, GetNodeInfo(nodeID));
    CampaignMatchInfo->SetSelectedCharIDs(selectedCharIDs);
    // Without a document the player's own profile fights on side A.
    SetTeam(FakeProfileA, userProfileData);
}

void CDataManager::LoadCastleMatchInfo(std::string matchID, int castleNodeID, int randomSeed, int buffID,
                                       const Json* attackerProfile, const Json* defenderProfile) {
    ResetMatchInfo();
    std::shared_ptr<ZNodeInfo> node = GetNodeInfo(castleNodeID);
    // The castle row is looked up only if the node exists. Without a castle row the node keeps the
    // LogicID it has in the table.
    if (const auto castle = node ? GetCastleNodeInfo(castleNodeID) : nullptr) {
        // A copy: the table's own row keeps its logic for other battles.
        node = std::make_shared<ZNodeInfo>(*node);
        node->LogicID = castle->LogicID;
    }
    CastleMatchInfo = NewRecord<CCastleMatchInfo>(std::move(matchID), randomSeed, node);
    CastleMatchInfo->BuffID = buffID;
    SetTeam(FakeProfileA, attackerProfile);
    // Here a missing defender document puts the player's own profile on side B, whereas the arena
    // and robbery loaders leave that side as it was.
    SetTeam(FakeProfileB, defenderProfile);
}

void CDataManager::LoadBossMatchInfo(std::string matchID, int randomSeed, int nodeID, std::string bossID,
                                     const std::vector<std::string>& selectedCharacters,
                                     const Json* userProfileData) {
    ResetMatchInfo();
    BossMatchInfo = NewRecord<CBossMatchInfo>(std::move(matchID), randomSeed, GetNodeInfo(nodeID));
    BossMatchInfo->BossID = std::move(bossID);
    BossMatchInfo->SetSelectedCharacters(selectedCharacters);
    SetTeam(FakeProfileA, userProfileData);
}

void CDataManager::LoadAssaultV2MatchInfo(std::string matchID, int randomSeed,
                                          std::vector<std::string> selectedCharIDs,
                                          const Json* attackerProfile, const Json* defenderProfile) {
    ResetMatchInfo();
    AssaultV2MatchInfo =
        NewRecord<CAssaultV2MatchInfo>(std::move(matchID), randomSeed, GetNodeInfo(AssaultNode));
    // The selected IDs are taken by value and moved into the record, so the list is not copied
    // again.
    AssaultV2MatchInfo->SelectedCharIDs = std::move(selectedCharIDs);
    SetTeam(FakeProfileA, attackerProfile);
    SetTeam(FakeProfileB, defenderProfile);
}

void CDataManager::LoadArenaV1MatchInfo(std::string matchID, int randomSeed, const Json* userProfileData,
                                        const Json* enemyProfileData) {
    ResetMatchInfo();
    ArenaMatchV1Info = NewRecord<CArenaMatchV1Info>(std::move(matchID), randomSeed, GetNodeInfo(ArenaNode));
    SetTeam(FakeProfileA, userProfileData);
    // The test is needed because SetTeam would take a null document to mean the player.
    if (enemyProfileData) SetTeam(FakeProfileB, enemyProfileData);
}

void CDataManager::LoadRobberyMatchInfo(std::string matchID, int randomSeed, const Json* myProfileData,
                                        const Json* enemyProfileData) {
    ResetMatchInfo();
    RobberyMatchInfo = NewRecord<CRobberyMatchInfo>(std::move(matchID), randomSeed, GetNodeInfo(RobberyNode));
    SetTeam(FakeProfileA, myProfileData);
    // Only a profile newly made from a document is linked to its robbery part; the player's own is
    // left as it is. The link is a raw pointer and does not keep the profile alive.
    if (myProfileData) FakeProfileA->Robbery().SetUserProfile(FakeProfileA.get());
    if (!enemyProfileData) return;
    // The early return above means that side B always comes from a document here, so the link can
    // be set without another test.
    SetTeam(FakeProfileB, enemyProfileData);
    FakeProfileB->Robbery().SetUserProfile(FakeProfileB.get());
}

void CDataManager::LoadMultiMatchInfo(std::string matchID, int randomSeed, int nodeID) {
    // This loader sets no teams, and the caller chooses the node.
    ResetMatchInfo();
    MultiMatchInfo = NewRecord<CMultiMatchInfo>(std::move(matchID), randomSeed, GetNodeInfo(nodeID));
}

bool CDataManager::LoadReplayViewerInfo(std::string localPath) {
    ResetMatchInfo();
    const auto reader = std::make_shared<CReplayViewerInfo>();
    reader->LocalFilePath = std::move(localPath);
    // The reader is stored only once its data has loaded. The reset above has already emptied the
    // member, so the test below is true only for a successful load. A failed one still leaves all
    // earlier records cleared.
    if (reader->LoadData()) ReplayViewerInfo = reader;
    return ReplayViewerInfo != nullptr;
}
