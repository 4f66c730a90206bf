#include "referee/Unattended.h"

#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/BattleMode.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "ui/framework/CUxManager.h"

namespace Unattended {

bool Begin(const MatchRecord& record) {
    constexpr int MostLoadingSteps = 1000;
    engine::Scene::Load(record.NodeInfo->SceneID);
    CUxManager::Init("PlayScene01");  // its name for any battle, until it has switched to one
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    for (int step = 0; step < MostLoadingSteps && !CMatchManager::IsPlaying(); ++step)
        engine::Frame::Advance(StepSeconds);
    if (!CMatchManager::IsPlaying()) return false;
    CPlayPanel::Current()->SetAuto(true);
    return true;
}

bool IsDecided() { return CMatchManager::Mode<BattleMode>()->IsDecided(); }

}  // namespace Unattended
