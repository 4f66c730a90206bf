/*
 * Switches parts of an effect on and off by particle quality, by level and by distance from the
 * main camera, scrolls textures and gives objects a random turn. Started gathers what later calls
 * work on: the level objects for SetLevel and UpdateEffect, and the material for LateStep. Until
 * it has run, those calls find nothing to change.
 */
#include "presentation/effects/EffectScripts.h"

#include "engine/Random.h"
#include "engine/drawing/Material.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/Camera.h"
#include "engine/world/LineRenderer.h"
#include "engine/world/Skin.h"
#include "presentation/quality/ZAutoQualitySetting.h"

using engine::SceneObject;

void ShowQualityVariants(SceneObject* low, SceneObject* medium, SceneObject* high) {
    if (!low || !medium || !high) return;
    using enum ZAutoQualitySetting::EParticleSystem;
    const auto quality = ZAutoQualitySetting::GetInstance()->QualityParticleSystemLevel;
    // The layers add up instead of replacing each other: low is on at every quality, and at Medium
    // the second joins it.
    low->SetActive(true);
    medium->SetActive(quality >= Medium);
    high->SetActive(quality >= High);
}

void CEffectQualitySelected::Enabled() {
    // The flag is set before the check and is also a described field, so an object loaded with it
    // already true skips the check.
    if (!std::exchange(alreadyCheckLOD, true)) CheckQualityOk();
}

void CEffectQualitySelected::CheckQualityOk() {
    ShowQualityVariants(Owner()->FindDescendant("Low"), Owner()->FindDescendant("Medium"),
                        Owner()->FindDescendant("High"));
}

void CEffectQualitySelected::Describe(engine::ClassTable<CEffectQualitySelected>& table) {
    table.Field("AlreadyCheckLOD", &CEffectQualitySelected::alreadyCheckLOD);
}

void ZEffectController::Started() {
    // Each name takes a slot even when its child is not found, so that an index here matches the
    // same index in SetLevel's array of three.
    for (const char* name : {"Level1", "Level2", "Level3"}) m_Level.emplace_back(Owner()->FindChild(name));
}

void ZEffectController::SetLevel(bool level1, bool level2, bool level3) {
    const bool shown[] = {level1, level2, level3};
    for (size_t index = 0; index < m_Level.size(); ++index) {
        if (m_Level[index]) m_Level[index]->SetActive(shown[index]);
    }
}

void ZEffectController::UpdateEffect() {
    const engine::Camera* camera = engine::Camera::Main();
    for (const auto& level : m_Level) {
        if (!camera || !level || !level->IsActiveInHierarchy()) continue;
        for (SceneObject* member : level->Children()) {
            const engine::Vector3 way = member->Position() - camera->Owner()->Position();
            // Both sides are squares, which saves a root: 200000 stands for about 447 units. A
            // member exactly at the limit stays visible.
            member->SetActive(Dot(way, way) <= static_cast<float>(distance));
        }
    }
}

void ZEffectController::Describe(engine::ClassTable<ZEffectController>& table) {
    table.Field("Distance", &ZEffectController::distance);
}

void UVTextureScrolling::Started() {
    const auto takeMaterialOf = [this](auto* shape) {
        if (!shape || !shape->material) return;
        renderer = shape;
        // The copy keeps the moving offset away from other objects that use the same material.
        // With both a skin and a line, the line wins because it is taken last.
        mMaterial = shape->material = shape->material->Copy();
    };
    takeMaterialOf(Owner()->Get<engine::Skin>());
    takeMaterialOf(Owner()->Get<engine::LineRenderer>());
}

void UVTextureScrolling::LateStep(float seconds) {
    constexpr float Period = 10;
    const engine::Vector2 moved = uvOffset + uvAnimationRate * seconds;
    // Wrapping at a whole number keeps the offset small, so it does not lose precision, and a
    // repeating texture shows no jump: 10.25 becomes 0.25.
    uvOffset = {std::fmod(moved.x, Period), std::fmod(moved.y, Period)};
    if (renderer && renderer->IsEnabled()) mMaterial->SetTextureOffset(textureName, uvOffset);
}

void UVTextureScrolling::Describe(engine::ClassTable<UVTextureScrolling>& table) {
    table.Field("TextureName", &UVTextureScrolling::textureName)
        .Field("UVAnimationRate", &UVTextureScrolling::uvAnimationRate);
}

void RandomRotation::Enabled() {
    constexpr float Third = 120;
    // The remainder is 0, 1 or 2, so the turn is 0, 120 or 240 degrees; a draw of 7 gives 120. It
    // is added to the present rotation, so turns pile up over repeated showings.
    const float degrees = static_cast<float>(engine::Random(0, 10) % 3) * Third;
    Owner()->SetRotation(engine::Quaternion::FromAxis(engine::Vector3::Up(), degrees) * Owner()->Rotation());
}
