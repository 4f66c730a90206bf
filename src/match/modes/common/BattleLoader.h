#pragma once

#include "tables/PreloadList.h"

#include <functional>

class CCharacter;
class CInputController;
class ZNodeInfo;
class ZUserProfile;

// The loaders that modes share. So that no frame stalls, each does a part of its work in one fixed step, and
// answers true when it has done the last.
class BattleLoader {
public:
    // One call of `work` a step, for 0 up to `count`: the way to load a team.
    bool OneByOne(size_t count, const std::function<void(size_t)>& work);

    // Gameplay constants, skills, and the node's layout.
    bool LoadConfig(std::string_view logicID);
    // The layout was missing or faulty, so there is no battle to fight.
    bool HasFailed() const { return mHasFailed; }
    // "NodeGraph_" and this scene.
    static bool LoadPaths(std::string_view sceneID);
    // The nodes of a road share its land, and each lies further along it.
    static void PlaceInLand(const ZNodeInfo& node);

    // The slots of all characters; the gem tablets of these heroes; then the passive skills start.
    bool LoadSkill();
    bool LoadExtraSkill(std::span<CCharacter* const> heroes, const ZUserProfile* owner);
    bool LoadNativeSkill();

    // All that follows, up to the sounds: how everybody appears.
    bool LoadAppearance(std::string_view music, int particleBatch = Everything, int lineRendererBatch = Few);
    static bool LoadProjectile();
    // Fill the pools with what the characters of the battle need, so many entries a step.
    bool LoadParticle(int batch = Everything);
    bool LoadText(int batch = Few);
    bool LoadLineRenderer(int batch = Few);
    bool LoadFSM(int batch = Everything);
    // The scene's "Effect" is left out on devices that are slow to draw.
    static bool LoadWeather();
    // Starts the music, "opening|loop", and loads the characters' sounds.
    bool LoadAudio(std::string_view music);

    // Creates the entity that takes the player's orders, and answers its controller.
    static CInputController* LoadUserInput(bool isMultiplayer = false);

private:
    static constexpr int Few = 5;
    static constexpr int Everything = 999;
    using Preloader = bool (CPoolerManager::*)(std::span<const CPoolerManager::PreloadItem>, int, int);

    // Counts a step of the loader that is at work.
    bool Advance(bool isDone);
    bool InFives(std::span<CCharacter* const> characters, const std::function<void(CCharacter&)>& work);
    bool Preload(Preloader preloader, int batch, size_t firstStep = 0);
    // Makes the list to preload from those of all characters.
    void Gather(const std::function<PreloadList(const CCharacter&)>& listOf, PreloadList first = {});

    size_t mLoadingFrame = 0;
    size_t mAppearancePart = 0;
    PreloadList mList;
    bool mHasFailed = false;
};
