/*
 * Spreads the loading of a battle over many short calls. A step is called until it answers true;
 * mLoadingFrame counts its calls, and Advance sets the count back for the next step. Steps must
 * therefore run one after the other, never in turns. The preloading parts also share mList: each
 * fills it on its first call and then works through it in batches with the pooler.
 */
#include "match/modes/common/BattleLoader.h"

#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "data/CDlcUtility.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Landscape.h"
#include "match/modes/common/Fighters.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/pools/CPoolerProjectile.h"
#include "presentation/pools/CPoolerSkill.h"
#include "presentation/pools/ZTextAP.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"

namespace {

CDataManager& Data() { return *CDataManager::Instance(); }

// Needs two names, as in "a|b", and ignores further ones. With fewer, the old clips are still
// dropped but no music is started.
void StartMusic(std::string_view music) {
    CAudioManager* audio = CAudioManager::Instance();
    audio->ClearAllMusicClip();
    const std::vector<std::string_view> clips = engine::Split(music, '|');
    if (clips.size() < 2) return;
    audio->StopMusic2D(true);
    audio->PlayMusic2D(CDataManager::BGM_MUSIC_BASE_PATH, clips[0], CDataManager::BGM_MUSIC_BASE_PATH,
                       clips[1]);
}

// The first blow must not wait until the letters of its number are read.
void LoadFonts() {
    for (const auto& style : Data().ListTextAP()) {
        if (!style->Font.empty()) CDlcUtility::GetTextFont(style->Font);
    }
}

}  // namespace

// Every sliced step ends its call here. A step that returned true without it in a later frame
// would leave its count behind, and the next one would start in the middle.
bool BattleLoader::Advance(bool isDone) {
    mLoadingFrame = isDone ? 0 : mLoadingFrame + 1;
    return isDone;
}

// For a count of 3 the calls do 0, 1 and 2, and the third answers true. A count of 0 does no work
// and is finished at once. The count must stay the same from call to call.
bool BattleLoader::OneByOne(size_t count, const std::function<void(size_t)>& work) {
    if (mLoadingFrame < count) work(mLoadingFrame);
    return Advance(mLoadingFrame + 1 >= count);
}

// The last part notes a layout that could not be loaded in mHasFailed; the step itself still ends
// as finished.
bool BattleLoader::LoadConfig(std::string_view logicID) {
    const std::function<void()> parts[] = {
        [] { Data().LoadGameplayConfig(false); },
        [] { Data().LoadSkillConfig(false); },
        [&] { mHasFailed = !Data().LoadLogicNode(logicID); },
    };
    return OneByOne(std::size(parts), [&](size_t part) { parts[part](); });
}

bool BattleLoader::LoadPaths(std::string_view sceneID) {
    PathFindSystem::GetInstance("NodeGraph_" + std::string(sceneID));
    return true;
}

// The last two digits of the ID choose the stretch of land: 103 gives 4700 + 5580 * 2 = 15860, and
// so does any other ID that ends in 03.
void BattleLoader::PlaceInLand(const ZNodeInfo& node) {
    // In canvas units. They were chosen by eye: neighbours look different.
    constexpr float FirstNode = 4700, NextNode = 5580;
    // What stands around an arena or a castle was arranged for one place.
    if (node.Type == VORN::ENodeType::Arena || Data().GetCastleNodeInfo(node._ID)) return;
    // The IDs of a node and its elite end alike.
    engine::Landscape::BeginAt(FirstNode + NextNode * static_cast<float>(node._ID % 100 - 1));
}

// Twelve characters make three calls, of 5, 5 and 2. Ten also make three, the last one with
// nobody. The extra batch covers the remainder, and the start of a batch never passes the end of
// the list, which must keep its size meanwhile. Without skill data there is nothing to do.
bool BattleLoader::InFives(std::span<CCharacter* const> characters,
                           const std::function<void(CCharacter&)>& work) {
    constexpr size_t Batch = 5;
    if (Data().ListSkillComponentData().empty()) return true;
    return OneByOne(characters.size() / Batch + 1, [&](size_t batch) {
        const std::span<CCharacter* const> rest = characters.subspan(batch * Batch);
        for (CCharacter* character : rest.first(std::min(Batch, rest.size()))) work(*character);
    });
}

bool BattleLoader::LoadSkill() {
    CPoolerSkill::GetInstance();
    return InFives(CEntityManager::Instance()->Characters, Fighters::LoadSkills);
}

// Without an owner there are no tablets to read, and the step counts as finished.
bool BattleLoader::LoadExtraSkill(std::span<CCharacter* const> heroes, const ZUserProfile* owner) {
    return !owner || InFives(heroes, [&](CCharacter& hero) { Fighters::LoadTabletSkills(hero, *owner); });
}

bool BattleLoader::LoadNativeSkill() {
    return InFives(CEntityManager::Instance()->Characters, Fighters::StartPassiveSkills);
}

// Runs its parts in order, one call at a time, and mAppearancePart remembers the current one
// between calls. The lambdas may refer to the arguments, as they are built anew and used within
// the same call. Once it has answered true it must not be called again, since the index then
// stands behind the last part.
bool BattleLoader::LoadAppearance(std::string_view music, int particleBatch, int lineRendererBatch) {
    const std::function<bool()> parts[] = {
        LoadProjectile,
        [&] { return LoadParticle(particleBatch); },
        [&] { return LoadText(); },
        [&] { return LoadLineRenderer(lineRendererBatch); },
        [&] { return LoadFSM(); },
        [&] { return LoadAudio(music); },
    };
    if (parts[mAppearancePart]()) ++mAppearancePart;
    return mAppearancePart == std::size(parts);
}

bool BattleLoader::LoadProjectile() {
    CPoolerProjectile::GetInstance();
    // Their first use reads the tables.
    ZParticleUtility::GetInfoProjectile(0);
    ZParticleUtility::GetEntityProjectile("0");
    return true;
}

// Replaces the list of the part before, so that one must be finished. The characters must be
// loaded by now, since their names choose what is added.
void BattleLoader::Gather(const std::function<PreloadList(const CCharacter&)>& listOf, PreloadList first) {
    mList = std::move(first);
    for (const CCharacter* character : CEntityManager::Instance()->Characters)
        mList.MergePreloadList(listOf(*character));
}

// The pooler answers true while more is left, hence the negation. With a batch of 4, the third
// call of a part begins at 8. A part that spends its first calls on other work names them in
// firstStep, so that its own count begins at 0.
bool BattleLoader::Preload(Preloader preloader, int batch, size_t firstStep) {
    const int begin = static_cast<int>(mLoadingFrame - firstStep) * batch;
    return Advance(!(CPoolerManager::Instance()->*preloader)(mList, begin, batch));
}

// The list is gathered on the first call alone, since the later ones continue in it by position.
// It starts with what every battle needs under "default".
bool BattleLoader::LoadParticle(int batch) {
    if (mLoadingFrame == 0) {
        Gather([](const CCharacter& character) { return Data().GetPreloadParticles(character.Name()); },
               Data().GetPreloadParticles("default"));
    }
    return Preload(&CPoolerManager::PreloadParticles, batch);
}

bool BattleLoader::LoadWeather() {
    const auto level = ZAutoQualitySetting::GetInstance()->QualityEnviromentParticlesLevel;
    engine::SceneObject* weather = engine::Scene::Find("Effect");
    // Level3 is the one level that hides the object; at the others it stays as the scene has it.
    if (weather && level == ZAutoQualitySetting::EEnviromentParticles::Level3) weather->SetActive(false);
    return true;
}

bool BattleLoader::LoadText(int batch) {
    if (mLoadingFrame == 0) {
        mList = Data().GetPreloadUx();
        LoadFonts();
    }
    return Preload(&CPoolerManager::PreloadTexts, batch);
}

bool BattleLoader::LoadLineRenderer(int batch) {
    if (mLoadingFrame == 0)
        Gather([](const CCharacter& character) { return Data().GetPreloadLineRenderer(character.Name()); });
    return Preload(&CPoolerManager::PreloadLineRenderers, batch);
}

bool BattleLoader::LoadFSM(int batch) {
    if (mLoadingFrame == 0)
        Gather([](const CCharacter& character) { return Data().GetPreloadFSM(character.Name()); });
    return Preload(&CPoolerManager::PreloadFSM, batch);
}

// Call 0 changes the music, call 1 empties the sound clips and gathers the new list, and from call
// 2 on the sounds are loaded. Emptying has to come before loading, or the new clips would go with
// the old.
bool BattleLoader::LoadAudio(std::string_view music) {
    enum Step : size_t { Music, Clear, Sounds };
    if (mLoadingFrame >= Sounds) return Preload(&CPoolerManager::PreloadSFX, Everything, Sounds);
    if (mLoadingFrame == Music) {
        StartMusic(music);
    } else {
        CAudioManager::Instance()->ClearAllSFXClip();
        CAudioManager::Instance()->ClearAllVoiceClip();
        Gather([](const CCharacter& character) {
            return Data().GetPreloadSfx(character.Name(), character.GetCharacterData()->GetModel());
        });
    }
    return Advance(false);
}

CInputController* BattleLoader::LoadUserInput(bool isMultiplayer) {
    const auto* input =
        static_cast<CInput*>(CEntityManager::Instance()->CreateObject({.type = VORN::EEntityType::UserInput,
                                                                       .id = "input",
                                                                       .isControl = true,
                                                                       .isMultiplayer = isMultiplayer}));
    // Null when no input object could be made, so callers have to check.
    return input ? input->GetInputController() : nullptr;
}
