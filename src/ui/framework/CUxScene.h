#pragma once

#include "engine/scene/Bound.h"
#include "ui/framework/UxTypes.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Animator;
class Image;
class Sprite;
}  // namespace engine
class CUxBase;

// One of the three scenes of the interface: its panels, and the curtain that falls between two of them.
class CUxScene {
public:
    enum class Kind { Startup, Lobby, Battle };

    // None when it has no such panel.
    CUxBase* Find(std::string_view panelName) const;

    // A missing curtain counts as having fallen, and as lifted.
    void FadeIn();
    void FadeOut();
    // Down at once.
    void Cover();
    bool IsFadeInDone() const;
    bool IsFadeOutDone() const;
    // Until it begins to lift.
    bool IsCovered() const;
    void SetImage(engine::Sprite* picture);

    Kind kind = Kind::Startup;
    std::string Name;  // also that of its scene file; for the battle, that of the last one
    UxSceneState State = UxSceneState::UnLoad;
    // First the default panel, last the bar; none for what the scene, or the game, does not have.
    std::vector<std::shared_ptr<CUxBase>> ListPanel;

private:
    void Play(std::string_view state, bool takesTaps);

    engine::Bound<engine::Animator> AnimFade;
    engine::Bound<engine::Image> ImageFade;
};
