/*
 * Loads the layout of a battle's node, and parses the gameplay settings. LoadLogicNode fetches the
 * node's text, ParseLogicNode parses it, and ReadLayout fills the config that belongs to whichever
 * match record is set, so that record must exist before the layout is loaded. A marker string is
 * moved along as reading proceeds, so that a failure can be logged with the place it came from.
 */
#include "tables/CDataManager.h"

#include "core/ZLog.h"
#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "match/CGameplayConfig.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "model/nodes/NodeValues.h"
#include "tables/ConfigFile.h"

using engine::Json;
namespace ZLog = ZCore::ZLog;

namespace {

std::string PathOf(std::string_view nodeID) { return "Configs/Nodes/" + std::string(nodeID); }

template <class Layout>
Layout& Renew(std::shared_ptr<Layout>& slot) {
    // The fresh object takes the slot before anything is read into it, so the old layout is gone
    // even if reading then throws.
    slot = std::make_shared<Layout>();
    return *slot;
}

void ReadSides(const Json& file, CArenaNodeConfig& layout, std::string& marker, const char* attackMarker,
               const char* defenceMarker) {
    // Set before each side is read, so that after an exception the marker names the side that
    // failed.
    marker = attackMarker;
    layout.ListPosTeamAttack = NodeValues::Places(NodeValues::Required(file, "ListPosAttacker"));
    marker = defenceMarker;
    layout.ListPosTeamDefense = NodeValues::Places(NodeValues::Required(file, "ListPosDefender"));
}

}  // namespace

bool CDataManager::LoadLogicNode(std::string_view nodeID) {
    const std::string path = PathOf(nodeID);
    const std::optional<std::string> content = CDlcUtility::GetConfig(path);
    if (!content)
        ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] LoadLogicNode(): Could not find file {0}.", path);
    ZLog::Log(ZLog::LOG_FUNCTION, path);
    // Also without a file, so that the layout of the last battle goes.
    return ParseLogicNode(content.value_or(""), nodeID);
}

bool CDataManager::ParseLogicNode(std::string_view content, std::string_view nodeID) {
    std::string marker = "node", fault = "not an object";
    const engine::SharedJson file = ConfigFile::Parse(content, &fault);
    const bool isObject = file && engine::IsObject(*file);
    try {
        // For unusable text an empty object is read instead. It takes the same branch, and so
        // replaces the old layout of this kind of battle.
        ReadLayout(isObject ? *file : *engine::ParseShared("{}"), marker);
        if (isObject) return true;
    } catch (const engine::ParseError& error) {
        // An error raised by the empty object is only a consequence, so the fault found earlier is
        // kept.
        if (isObject) fault = error.text;
    }
    engine::LogInfo(
        engine::Format("[CDataManager] ParseLogicNode({0}): Parsing error with exception value = {1}.",
                       nodeID, file && !isObject ? "node" : marker));
    // Empty content is what LoadLogicNode passes when it found no file, which it has already
    // logged.
    if (!content.empty()) ConfigFile::ReportFault(PathOf(nodeID), fault);
    return false;
}

void CDataManager::ReadLayout(const Json& file, std::string& marker) {
    // The first record that is set decides, and with none of these set the layout is read as a
    // hook node. ResetMatchInfo clears the records before each new battle, so that an earlier one
    // cannot win here.
    if (MultiMatchInfo) {
        ReadSides(file, Renew(MultiNodeConfig), marker, "pvp3", "pvp4");
    } else if (ArenaMatchV1Info) {
        ReadSides(file, Renew(ArenaV1Config), marker, "a1", "a2");
    } else if (RobberyMatchInfo) {
        ReadSides(file, Renew(RobberyConfig), marker, "r1", "r2");
    } else if (AssaultV2MatchInfo) {
        marker = "assault_v2";
        Renew(AssaultV2NodeConfig).LoadJSON(file);
    } else if (CastleMatchInfo) {
        marker = "castle";
        Renew(CastleNodeConfig).LoadJSON(file);
    } else if (BossMatchInfo) {
        Renew(BossNodeConfig).LoadJSON(file, marker);
    } else if (CampaignMatchInfo) {
        // The number of selected characters goes into the reading, so they must be in the record
        // before the layout is loaded.
        Renew(CampaignNodeConfig).LoadJSON(file, CampaignMatchInfo->SelectedCharacters.size(), marker);
    } else {
        Renew(HookNodeConfig).LoadJSON(file);
    }
}

void CDataManager::ParseGameplayConfig(std::string_view content) {
    // An existing object is filled again rather than replaced, so pointers handed out earlier see
    // the new values.
    if (!mGameplayConfig) mGameplayConfig = std::make_shared<CGameplayConfig>();
    std::string fault;
    // Read returns nothing on success and the place of the error otherwise. The object is kept
    // after an error, so the getter does not load it again by itself.
    if (const std::optional<std::string> marker = mGameplayConfig->Read(content, fault)) {
        engine::LogInfo(
            "[CDataManager] ParseGameplayConfig() : Parsing error with exception value = " + *marker + ".");
        ConfigFile::ReportFault("Configs/Gameplay/gameplay", fault);
    }
}
