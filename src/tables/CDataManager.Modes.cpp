/*
 * Answers lookups in the crusade, boss, castle, arena and assault tables, and assembles the
 * assault V2 data on first use. A typical getter hands a key member and a value to a row list and
 * returns what the list finds. The V2 data is different: its accessor triggers a loader that reads
 * one main row and several lists into a fresh object. That object becomes visible to callers only
 * when every part has loaded.
 */
#include "tables/CDataManager.h"

#include "model/arena/ArenaRows.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultInfo.h"
#include "model/assault/ZAssaultV2Info.h"
#include "model/boss/BossRows.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/crusade/CrusadeRows.h"

namespace {

constexpr char AssaultLoader[] = "AssaultV2Info";

// False when the file is missing.
template <class Row>
bool LoadAssaultPart(const char* file, Rows<Row>& rows) {
    Table<Row> table(file, AssaultLoader);
    // The rows are assigned before the load is checked, so a missing file still overwrites the
    // caller's list. That does no harm as long as the target is an object that is dropped on
    // failure.
    rows = table();
    return table.IsLoaded();
}

}  // namespace

std::shared_ptr<ZCrusadePackageInfo> CDataManager::GetCrusadePackageInfo(int pack) {
    return ListCrusadePackageInfo.Find(&ZCrusadePackageInfo::_Pack, pack);
}

std::shared_ptr<ZCrusadeRequirementInfo> CDataManager::GetCrusadeRequirementInfo(int id) {
    return ListCrusadeRequirementInfo.Find(&ZCrusadeRequirementInfo::_ID, id);
}

std::shared_ptr<ZBossPackageInfo> CDataManager::GetBossPackageInfo(int pack) {
    return ListBossPackageInfo.Numbered(&ZBossPackageInfo::_Pack, pack);
}

std::shared_ptr<ZBossInfo> CDataManager::GetBossInfo(std::string_view id) {
    return ListBossInfo.Find(&ZBossInfo::ID, id);
}

std::shared_ptr<ZBossGuildRewardInfo> CDataManager::GetBossGuildRewardInfo(int guildRank) {
    // Reward rows cover ranges of ranks, so a test on the range replaces the usual comparison with
    // one key.
    return ListBossGuildRewardInfo.FindIf(
        [guildRank](const RankRange& guilds) { return guilds.Holds(guildRank); });
}

std::shared_ptr<ZCastleNodeInfo> CDataManager::GetCastleNodeInfo(int nodeID) {
    return ListCastleNodeInfo.Find(&ZCastleNodeInfo::_ID, nodeID);
}

std::shared_ptr<ZCastleBuffInfo> CDataManager::GetCastleBuffInfo(int id) {
    return ListCastleBuffInfo.Find(&ZCastleBuffInfo::_ID, id);
}

std::shared_ptr<ZCastleWorshipInfo> CDataManager::GetCastleWorshipInfo(int id) {
    return ListCastleWorshipInfo.Find(&ZCastleWorshipInfo::_ID, id);
}

// Arena defence levels are read from the assault info, and the result is null when there is none.
std::shared_ptr<ZAssaultDefenseInfo> CDataManager::GetArenaDefenseInfo(int defenseLevel) {
    const std::shared_ptr<ZAssaultInfo>& assault = AssaultInfo();
    return assault ? assault->GetDefenseInfo(defenseLevel) : nullptr;
}

std::shared_ptr<ZAssaultV2Info> CDataManager::AssaultV2Info() {
    // A failed load leaves the member null, so the next call tries the files again.
    if (!mAssaultV2Info) LoadAssaultV2Info();
    return mAssaultV2Info;
}

void CDataManager::LoadAssaultV2Info() {
    const auto main = SingleTable<ZAssaultV2Info::MainInfo>("AssaultV2", AssaultLoader)();
    if (!main) return;
    auto info = std::make_shared<ZAssaultV2Info>();
    info->Main = *main;
    // The chain stops at the first part that is missing, and the later files are then not read.
    const bool isWhole =
        LoadAssaultPart("AssaultV2Base", info->ListBase) &&
        LoadAssaultPart("AssaultV2Tower", info->ListTower) && LoadAssaultPart("AssaultV2HP", info->ListHP) &&
        LoadAssaultPart("AssaultV2FP", info->ListFP) && LoadAssaultPart("AssaultV2RP", info->ListRP);
    // Publishing comes last, so no caller can get an object with some lists unfilled.
    if (isWhole) mAssaultV2Info = std::move(info);
}

std::shared_ptr<ZAssaultLeagueInfo> CDataManager::GetAssaultLeagueInfo(int id) {
    return ListAssaultLeagueInfo.Find(&ZAssaultLeagueInfo::_ID, id);
}

std::shared_ptr<ZAssaultLeagueRewardInfo> CDataManager::GetAssaultLeagueRewardInfo(int id) {
    return ListAssaultLeagueRewardInfo.Find(&ZAssaultLeagueRewardInfo::_ID, id);
}

std::shared_ptr<ZArenaV1Generation> CDataManager::GetArenaGeneration(std::string_view id) {
    return mListArenaV1Generation.Find(&ArenaSeason::GenerationID, id);
}

std::shared_ptr<ZArenaV2Generation> CDataManager::GetArena2Generation(std::string_view id) {
    return mListArenaV2Generation.Find(&ArenaSeason::GenerationID, id);
}

std::shared_ptr<ZPKMessage> CDataManager::GetPKMessageByID(std::string_view id) {
    return ListPKMessage.Find(&ZPKMessage::ID, id);
}
