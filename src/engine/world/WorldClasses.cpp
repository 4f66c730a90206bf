/*
 * Ties text to code, so that scenes and asset files can refer to classes by name. Component
 * classes are registered under the name that stands beside them, and file endings under small
 * loader functions. A loader gets the file's name and content and returns the finished asset, or
 * null with the reason in its last argument.
 */
#include "engine/world/WorldClasses.h"

#include "engine/assets/AssetLoader.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Material.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/ColorGrading.h"
#include "engine/world/Emblem.h"
#include "engine/world/Figure.h"
#include "engine/world/GroundMark.h"
#include "engine/world/Haze.h"
#include "engine/world/Landscape.h"
#include "engine/world/LineRenderer.h"
#include "engine/world/ParticleSystem.h"

namespace engine {

namespace {

// Decode gives no reason of its own when it fails, so a fixed one is filled in here; the null clip
// then goes back as a null asset.
std::unique_ptr<Asset> LoadClip(const std::string& name, std::string content, std::string& why) {
    std::unique_ptr<AudioClip> clip = AudioClip::Decode(name, std::move(content));
    if (!clip) why = "it holds no sound that can be read";
    return clip;
}

// Parse writes the reason itself, so nothing is added on failure.
std::unique_ptr<Asset> LoadMaterial(const std::string& name, std::string content, std::string& why) {
    return Material::Parse(name, content, why);
}

std::unique_ptr<Asset> LoadFont(const std::string& name, std::string content, std::string& why) {
    return Font::Parse(name, content, why);
}

}  // namespace

void RegisterWorldClasses() {
    RegisterComponent<AudioSource>("AudioSource");
    RegisterComponent<Camera>("Camera");
    RegisterComponent<Collider>("Collider");
    RegisterComponent<ColorGrading>("ColorGrading");
    RegisterComponent<Emblem>("Emblem");
    RegisterComponent<Figure>("Figure");
    RegisterComponent<GroundMark>("GroundMark");
    RegisterComponent<Haze>("Haze");
    RegisterComponent<Landscape>("Landscape");
    RegisterComponent<LineRenderer>("LineRenderer");
    RegisterComponent<ParticleSystem>("ParticleSystem");
    RegisterComponent<SceneryFill>("SceneryFill");
    RegisterComponent<SceneryRow>("SceneryRow");
    // Both sound endings share one loader, which is not told which of them matched.
    RegisterAssetLoader(AssetKind::Clip, ".ogg", LoadClip);
    RegisterAssetLoader(AssetKind::Clip, ".wav", LoadClip);
    RegisterAssetLoader(AssetKind::Material, ".mat", LoadMaterial);
    RegisterAssetLoader(AssetKind::Font, ".font", LoadFont);
}

}  // namespace engine
