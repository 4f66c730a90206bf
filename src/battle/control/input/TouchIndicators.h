#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

#include <cstdint>
#include <optional>

class CCharacter;
namespace engine {
class Material;
class SceneObject;
class Skin;
}  // namespace engine

// The effects that show a gesture, by their numbers in the table of particles.
namespace TouchParticles {

constexpr uint16_t Ready = 1, Chosen = 2, Aim = 3, Forecast = 4, Marker = 30;
// The profile of Chosen that is the target circle.
constexpr uint16_t AtFinger = 2;

}  // namespace TouchParticles

// A ring or a marker on the ground: a pooled effect, which goes back in the colour that it came in. While it
// is not shown, nothing happens to it.
class TouchIndicator {
public:
    // How far a character's ring reaches.
    static float RadiusOf(const CCharacter& character);

    bool IsShown() const { return bool(mEffect); }
    // Under a character and as large as it needs; or following an anchor. Nothing when it is shown already.
    void ShowUnder(CCharacter& character, uint16_t particleID);
    void ShowAt(engine::SceneObject* anchor, uint16_t particleID, uint16_t profileID, CCharacter& owner);
    void Hide();
    // From 0 to 1, of the opacity that it came with.
    void SetOpacity(float share);
    // Turns the particles of its child "Low".
    void PointAt(engine::Vector3 point);

private:
    void Take(engine::SceneObject* effect, float size);

    engine::Ref<engine::SceneObject> mEffect;
    engine::Color mColor;
    std::optional<float> mShare;  // of its opacity, once that was set
};

// The line around a character whom the finger has chosen: light blue for the player's, red for an enemy.
class TouchOutline {
public:
    // In place of the one it was around. Nothing for a character without a skin.
    void Show(const CCharacter& character, bool isEnemy);
    // The character gets its own material back.
    void Hide();

private:
    engine::Ref<engine::Skin> mSkin;
    engine::Ref<engine::Material> mOwnMaterial;
};
