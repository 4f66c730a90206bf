/*
 * Registers the scripted opening battle as a match mode and loads what it needs. The mode takes
 * its record from the data manager when it is made, and the loading plan then brings in the
 * config, the scene, both line-ups, effects, speech bubbles, the storyline and the input, step by
 * step. The plan closes with StartShow, which sets the playing state and so hands control over to
 * the show. Fighters get a huge health and the player's control is disabled, since the script
 * leads the battle.
 */
#include "match/modes/intro/CHookMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/CGameUtility.Random.h"
#include "data/CUserCache.h"
#include "engine/Log.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/CameraDolly.h"
#include "match/modes/common/Fighters.h"
#include "match/modes/intro/HookCamera.h"
#include "match/modes/intro/HookWords.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "presentation/BuildPrefab.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "tables/CDataManager.h"

using VORN::ETeam;

namespace {

// So that only the script decides who falls.
constexpr float EndlessHealth = 10'000'000;
constexpr int PreloadBatch = 5;

CDataManager& Data() { return *CDataManager::Instance(); }

void LoadCharacter(const std::shared_ptr<CNodeCharacterInfo>& unit, ETeam team) {
    const std::shared_ptr<CCharacterData> data = Data().GetCharacterData(unit->Base.ID, true);
    // The health goes into the data before the fighter is made with it. Without data the fighter
    // is still asked for, with none passed on.
    if (data) data->SetHP(EndlessHealth);
    CCharacter* character =
        Fighters::LoadCharacter(unit, {.team = team, .lookAt = engine::Vector3(), .data = data});
    // A fighter that could not be made is left out, and the rest of the line-up still loads.
    if (!character) return;
    Fighters::Enlist(*character);
    if (character->FilledChase) character->FilledChase->Owner()->SetActive(false);
}

// A template on the upper canvas, hidden, by its component.
template <class Words>
Words* BuildWords(std::string_view path) {
    engine::SceneObject* canvas = engine::Scene::Find("CanvasOnTop");
    // A missing canvas is logged and the building goes on without a parent. The answer is null
    // only when the prefab itself cannot be built.
    if (!canvas) engine::LogError("missing CanvasOnTop");
    engine::SceneObject* built = BuildPrefab(path, canvas);
    if (!built) return nullptr;
    // The component is added if the prefab does not bring it along.
    Words* words = built->GetOrAdd<Words>();
    words->Init();
    built->SetActive(false);
    built->SetSiblingIndex(0);  // below popups and the curtain
    return words;
}

}  // namespace

void RegisterHookMode() {
    RegisterMatchMode({.order = VORN::EModeRow::Hook,
                       .isPrepared = [] { return Data().HookMatchInfo != nullptr; },
                       .name = [] { return std::string("Hook"); },
                       .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CHookMode>(); },
                       .hud = HudParts(),
                       .startDelay = 0,
                       .hasOwnCamera = true});
    engine::RegisterComponent<CameraDolly>("CameraDolly");
    engine::RegisterComponent<CHookCameraEvent>("CHookCameraEvent");
    engine::RegisterComponent<CHookSkybox>("CHookSkybox");
    engine::RegisterComponent<TestCutScene>("TestCutScene");
    engine::RegisterComponent<CBubbleTalk>("CBubbleTalk");
    engine::RegisterComponent<CHookStoryline>("CHookStoryline");
}

CHookMode::CHookMode() : mRecord(Data().HookMatchInfo) {}

CHookMode* CHookMode::Instance() { return CMatchManager::Mode<CHookMode>(); }

std::vector<BattleMode::LoadingStep> CHookMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    // A step that answers false is not finished and is called again; Once wraps one that has no
    // answer of its own. Ending has to stay last, because it sets State to Playing.
    return {{Beginning, [this] { return SetUp(); }},
            {Config, [this] { return mLoader.LoadConfig(mRecord->NodeID); }},
            {Map, [] { return BattleLoader::LoadPaths("ArenaScene01"); }},
            {CharTeamA, [this] { return LoadTeam(ETeam::TeamA); }},
            {CharTeamB, [this] { return LoadTeam(ETeam::TeamB); }},
            {Skill, [this] { return mLoader.LoadSkill(); }},
            {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
            {Projectile, BattleLoader::LoadProjectile},
            {Particle, [this] { return mLoader.LoadParticle(PreloadBatch); }},
            {Particle, BattleLoader::LoadWeather},
            {Text, [this] { return LoadTexts(); }},
            {BubbleTalk, [this] { return LoadBubbleTalks(); }},
            {Storyline, [this] { return LoadStoryline(); }},
            {LineRenderer, [this] { return mLoader.LoadLineRenderer(); }},
            {FSM, [this] { return mLoader.LoadFSM(PreloadBatch); }},
            {Audio, [this] { return mLoader.LoadAudio(mRecord->BGM); }},
            {UserInput, [this] { return LoadUserInput(); }},
            {Ending, Once([this] { StartShow(); })}};
}

bool CHookMode::SetUp() {
    CUserCache::SetGameMode(VORN::EGameMode::Hook);
    // Set in the first step, ahead of all loading, so that the random numbers start from the
    // record's seed in each showing.
    CGameUtility::SetRandomSeed(mRecord->RandomSeed);
    return true;
}

bool CHookMode::LoadTeam(ETeam team) {
    const CHookNodeConfig& layout = *Data().HookNodeConfig;
    // Any team but TeamA gets the enemy's line-up. Both lists come from the one node config, not
    // from the player's own characters.
    const LineUp& units = team == ETeam::TeamA ? layout.MyCharacters : layout.EnemyCharacters;
    return mLoader.OneByOne(units.size(), [&](size_t index) { LoadCharacter(units[index], team); });
}

bool CHookMode::LoadTexts() {
    // The flag is touched only once the texts are loaded; until then the step answers false and
    // comes round again. After that, the pooled texts are switched off for the show.
    if (!mLoader.LoadText()) return false;
    CPoolerManager::Instance()->isShowText = false;
    return true;
}

bool CHookMode::LoadBubbleTalks() {
    mBubbleTalkLeft = BuildWords<CBubbleTalk>("Prefabs/PlayScene/BubbleTalk_Left");
    mBubbleTalkRight = BuildWords<CBubbleTalk>("Prefabs/PlayScene/BubbleTalk_Right");
    // Both bubbles share one handler, so a click on either has the same effect.
    mBubbleTalkLeft->SetAction({this, &CHookMode::_OnClickTalk});
    mBubbleTalkRight->SetAction({this, &CHookMode::_OnClickTalk});
    return true;
}

bool CHookMode::LoadStoryline() {
    mHookStoryline = BuildWords<CHookStoryline>("Prefabs/Tutorials/Hook_Storyline");
    return true;
}

bool CHookMode::LoadUserInput() {
    mInputController = BattleLoader::LoadUserInput();
    // Input may be none, and the step counts as finished either way.
    if (mInputController) mInputController->DisableControl(true);
    return true;
}

void CHookMode::StartShow() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        // Everything on the panel is hidden before the panel itself is shown, so the usual battle
        // display does not appear. Without a panel there is no skip action, but the camera and the
        // states below are still set.
        overlay->HideAllUI();
        CMatchManager::ShowPlayPanel();
        overlay->SetSkip({this, &CHookMode::_OnClickSkip});
    }
    CMatchManager::Cameras()->Place(Data().GameplayConfig()->Only1PieceCameraPosition);
    CMatchManager::Cameras()->Adjust("Vorn");
    PlayingState = VORN::EMatchPlaying::Beginning;
    // From here the mode counts as playing, so whatever the show needs must be in place above.
    State = VORN::EMatchState::Playing;
}
