/*
 * Sets up a battle that runs without anyone at the controls. A bout is first made into a match
 * record: its attacker becomes the player and its mode picks the loader. Then the scene is loaded
 * and frames are advanced until the match plays; from there on the caller advances them and asks
 * IsDecided.
 */
#include "referee/Unattended.h"

#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/BattleMode.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

namespace Unattended {

namespace {

constexpr const char* GuildBoss = "b2";

// Gives 0 for a castle that is not found or has no buff.
int BuffOf(int castleID) {
    const auto castle = CDataManager::Instance()->GetCastleNodeInfo(castleID);
    const auto buff = castle ? castle->BuffInfo() : nullptr;
    return buff ? buff->_ID : 0;
}

// Each loader leaves its record in a field of CDataManager, and the reference points there, so the
// caller does not own it. The campaign, boss and assault loaders are given the party, the others
// are not. A mode without a case of its own is loaded as an arena match.
const MatchRecord& RecordOf(const Bout& bout) {
    using enum VORN::EGameMode;
    CDataManager& data = *CDataManager::Instance();
    switch (bout.mode) {
        case Campaign:
        case Crusade:
            data.LoadCampaignMatchInfo("", bout.seed, bout.nodeID, bout.party, nullptr);
            return *data.CampaignMatchInfo;
        case Boss:
            data.LoadBossMatchInfo("", bout.seed, bout.nodeID, GuildBoss, bout.party, &bout.attacker);
            return *data.BossMatchInfo;
        case Robbery:
            data.LoadRobberyMatchInfo("", bout.seed, &bout.attacker, bout.defender);
            return *data.RobberyMatchInfo;
        case AssaultV2:
        case GuildWar:
            data.LoadAssaultV2MatchInfo("", bout.seed, bout.party, &bout.attacker, bout.defender);
            return *data.AssaultV2MatchInfo;
        case Castle:
            data.LoadCastleMatchInfo("", bout.nodeID, bout.seed, BuffOf(bout.nodeID), &bout.attacker,
                                     bout.defender);
            return *data.CastleMatchInfo;
        default:
            data.LoadArenaV1MatchInfo("", bout.seed, &bout.attacker, bout.defender);
            return *data.ArenaMatchV1Info;
    }
}

}  // namespace

// The player's profile and the mode are set before the record is loaded. The other Begin touches
// neither and takes them as they are.
bool Begin(const Bout& bout) {
    const auto player = std::make_shared<ZUserProfile>();
    player->CreateInstance();
    player->UpdateProfile(bout.attacker);
    CUserCache::SetGameMode(bout.mode);
    return Begin(RecordOf(bout));
}

bool Begin(const MatchRecord& record) {
    // At 0.025 s a step this allows 25 seconds of game time. A match that does not play by then is
    // given up.
    constexpr int MostLoadingSteps = 1000;
    if (!record.NodeInfo) return false;
    engine::Scene::Load(record.NodeInfo->SceneID);
    CUxManager::Init("PlayScene01");  // its name for any battle, until it has switched to one
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    for (int step = 0; step < MostLoadingSteps && !CMatchManager::IsPlaying(); ++step)
        engine::Frame::Advance(StepSeconds);
    if (!CMatchManager::IsPlaying()) return false;
    CPlayPanel::Current()->SetAuto(true);
    // Numbers and health bars would only follow the fighters across a screen that nobody sees.
    CPoolerManager& pools = *CPoolerManager::Instance();
    // The switches belong to the shared pool manager, and nothing here turns them on again after
    // the battle.
    pools.isShowText = pools.isShowBar = false;
    return true;
}

// Asks the current match, so it belongs after a Begin that returned true.
bool IsDecided() { return CMatchManager::Mode<BattleMode>()->IsDecided(); }

}  // namespace Unattended
