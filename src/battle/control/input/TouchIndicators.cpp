/*
 * Lends pooled particle effects to the touch rings and puts outlines on characters. A
 * TouchIndicator takes an effect from the pool, sizes, fades or turns it, and gives it back on
 * Hide. A TouchOutline swaps the skin's material for an outlined one and restores the old one on
 * Hide.
 */
#include "battle/control/input/TouchIndicators.h"

#include "battle/control/input/CTouchInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/drawing/Material.h"
#include "engine/world/ParticleSystem.h"
#include "engine/world/Skin.h"
#include "presentation/pools/CPoolerManager.h"

using engine::ParticleSystem;
using engine::SceneObject;

namespace {

constexpr float LeastRadius = 20;
constexpr float RoomAroundBody = 10;

constexpr engine::Color AllyOutlineColor{0.32f, 0.72f, 0.95f, 1};
constexpr engine::Color EnemyOutlineColor{1, 0, 0, 1};
constexpr float OutlineWidth = 0.00015f;
constexpr float OutlineLight = 0.75f;

// For each child its own system, or else that of its last child.
template <class Change>
void ForEachSystem(const SceneObject& effect, Change change) {
    for (const SceneObject* child : effect.Children()) {
        auto* system = child->Get<ParticleSystem>();
        if (!system && child->ChildCount() > 0) system = child->Children().back()->Get<ParticleSystem>();
        if (system) change(*system);
    }
}

}  // namespace

float TouchIndicator::RadiusOf(const CCharacter& character) {
    // A body radius of 16 gives 26; one of 5 gives 15 and is raised to 20, so small characters
    // keep a visible ring.
    return std::max(LeastRadius, character.GetCharacterData()->GetBodyRadius() + RoomAroundBody);
}

void TouchIndicator::ShowUnder(CCharacter& character, uint16_t particleID) {
    // A ring already shown stays where it is, even for another character; it has to be hidden
    // first. A radius of 26 gives particles of size 117.
    if (IsShown()) return;
    Take(CPoolerManager::Instance()->UseParticle(&character, particleID, 0, &character),
         RadiusOf(character) * CTouchInput::CIRCLE_SCALE_FACTOR);
}

void TouchIndicator::ShowAt(SceneObject* anchor, uint16_t particleID, uint16_t profileID, CCharacter& owner) {
    if (IsShown()) return;
    Take(CPoolerManager::Instance()->UseParticle(anchor, particleID, profileID, &owner),
         CTouchInput::DEFAULT_INDICATOR_SIZE);
}

// The pool sets the size back by itself.
void TouchIndicator::Take(SceneObject* effect, float size) {
    mEffect = effect;
    // Forgets the share of the previous effect; otherwise SetOpacity could take the same value for
    // already applied and skip it.
    mShare.reset();
    if (!effect) return;
    ForEachSystem(*effect, [&](ParticleSystem& system) {
        system.startSize = size;
        mColor = system.startColor;
    });
}

void TouchIndicator::Hide() {
    if (!IsShown()) return;
    // The effect goes back in its full colour. Returned faded, it could be lent out faded, and
    // Take would then remember that as its full colour.
    SetOpacity(1);
    CPoolerManager::Instance()->ReturnParticleInstance(std::exchange(mEffect, nullptr));
}

void TouchIndicator::SetOpacity(float share) {
    if (!IsShown() || mShare == share) return;
    mShare = share;
    // Reckoned from the remembered alpha, not the present one, so repeated fading does not add up:
    // 0.8 at a share of 0.5 is 0.4 each time.
    const engine::Color color = mColor.WithAlpha(mColor.a * share);
    ForEachSystem(*mEffect, [color](ParticleSystem& system) { system.startColor = color; });
}

void TouchIndicator::PointAt(engine::Vector3 point) {
    const SceneObject* pointer = IsShown() ? mEffect->FindChild("Low") : nullptr;
    if (!pointer) return;
    // In the effect's own space the angle is 0 straight along z and grows towards x; a point at x
    // = 1, z = 1 gives about 0.785 radians.
    const engine::Vector3 seen = mEffect->ToLocal(point);
    ForEachSystem(*pointer,
                  [seen](ParticleSystem& system) { system.startRotation = std::atan2(seen.x, seen.z); });
}

void TouchOutline::Show(const CCharacter& character, bool isEnemy) {
    // Restores the skin first. Shown twice on one character, the outlined material would otherwise
    // be remembered as his own.
    Hide();
    mSkin = character.SceneObject() ? engine::Skin::Of(*character.SceneObject()) : nullptr;
    if (!mSkin) return;
    const char* shader =
        isEnemy && (character.IsCreep() || character.IsPet()) ? "Vorn/OutlineCreep" : "Vorn/Outline";
    mOwnMaterial = mSkin->material;
    // A copy, so that the material kept for Hide stays unchanged, as does any other skin that
    // shares it.
    const engine::Ref<engine::Material> outlined =
        mOwnMaterial ? mOwnMaterial->Copy() : engine::Material::Create(shader);
    outlined->SetShader(shader);
    outlined->SetColor("_OutlineColor", isEnemy ? EnemyOutlineColor : AllyOutlineColor);
    outlined->SetFloat("_Outline", OutlineWidth);
    outlined->SetFloat("_LightFactor", OutlineLight);
    mSkin->material = outlined;
}

void TouchOutline::Hide() {
    if (mSkin) mSkin->material = mOwnMaterial;
    // With the skin forgotten, a second Hide does nothing.
    mSkin = nullptr;
}
