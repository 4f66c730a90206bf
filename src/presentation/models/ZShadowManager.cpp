/*
 * Keeps a flat blob on the ground under each registered character, or lets a scene light cast the
 * shadows instead. m_CurrentQuality decides between the two: Started derives it from the quality
 * setting, and FixedStep compares it with m_LastQuality to notice a later change. CreateShadow
 * adds one entry for a character, and UpdateShadow then moves or hides its blob. The engine-wide
 * castsShadows switch is changed along with the light, so Destroyed turns it on again.
 */
#include "presentation/models/ZShadowManager.h"

#include "battle/entities/CEntity.h"
#include "data/CDlcUtility.h"
#include "engine/drawing/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/quality/ZAutoQualitySetting.h"

using engine::SceneObject;

namespace {

constexpr float BlobScale = 60;

engine::Ref<ZShadowManager> instance;

// Whether the name of the character's model holds one of these letters.
bool IsNamedWith(const CEntity& character, std::string_view letters) {
    // find_first_of accepts any single letter of the set at any place in the name. "cp" therefore
    // matches a name with a c or a p, not only one with the pair. A character without a model
    // never matches.
    const SceneObject* model = character.SceneObject();
    return model && model->Name().find_first_of(letters) != std::string::npos;
}

}  // namespace

ZShadowManager* ZShadowManager::Instance() { return instance.Get(); }

void ZShadowManager::Created() { instance = this; }

void ZShadowManager::Started() {
    const bool isReal =
        ZAutoQualitySetting::GetInstance()->DynamicShadow == ZAutoQualitySetting::EDynamicShadow::Real;
    m_CurrentQuality = isReal ? EShadowQuality::High : EShadowQuality::Low;
    light = engine::Scene::Find("Shadow Light");
    // With both values equal the first fixed step sees no change, which is why SwitchLight is
    // called directly here.
    m_LastQuality = m_CurrentQuality;
    SwitchLight();
}

void ZShadowManager::Destroyed() {
    if (engine::Quality* quality = engine::Quality::Existing()) quality->castsShadows = true;
}

void ZShadowManager::SwitchLight() {
    const bool isOn = m_CurrentQuality == EShadowQuality::High;
    if (light) light->SetActive(isOn);
    engine::Quality::Instance()->castsShadows = isOn;
}

void ZShadowManager::FixedStep(float) {
    // exchange stores the new quality and yields the old one, so the code below runs once for each
    // change.
    if (std::exchange(m_LastQuality, m_CurrentQuality) == m_CurrentQuality) return;
    SetActiveShadow(m_CurrentQuality == EShadowQuality::Low);
    SwitchLight();
}

void ZShadowManager::CreateShadow(CEntity* target) {
    if (!IsEnabled() || !target || target->GetEntityType() != VORN::EEntityType::Character) return;
    const engine::TemplateAsset* original = CDlcUtility::GetPrefab("Prefabs/Shadow/ShadowPrefab");
    if (!original) return;
    if (!m_ShadowRoot) m_ShadowRoot = SceneObject::Create("ZShadow");
    SceneObject* blob = original->Build(m_ShadowRoot.Get());
    blob->SetName(target->Name());
    blob->SetLocalScale(engine::Vector3::One() * BlobScale);
    // Creeps and pets have a blob at every quality.
    blob->SetActive(m_CurrentQuality == EShadowQuality::Low || IsNamedWith(*target, "cp"));
    m_Shadow.push_back({target, blob});
}

// A blob hidden here for a dead or confined character comes back by itself only at low quality or
// for a creep. The pelvis is looked up when first needed and kept in the entry; until one is
// found, the search is repeated and the character's own position serves.
void ZShadowManager::UpdateShadow() {
    for (auto& [character, blob, pelvis] : m_Shadow) {
        if (!blob) continue;
        if (!character || !character->IsAlive() || character->IsConfine()) {
            blob->SetActive(false);
            continue;
        }
        if (m_CurrentQuality == EShadowQuality::Low || character->IsCreep()) blob->SetActive(true);
        if (!blob->IsActive()) continue;
        if (!pelvis) pelvis = CGameUtility::FindDummy(character.Get(), EDummyType::Pelvis);
        const engine::Vector3 above = pelvis ? pelvis->Position() : character->GetPosition();
        // The height stays 0, so the blob remains on the ground plane while the body above it
        // rises or falls.
        blob->SetPosition({above.x, 0, above.z});
    }
}

void ZShadowManager::SetActiveShadow(bool active) {
    for (const auto& [character, blob, pelvis] : m_Shadow) {
        if (character && blob && !IsNamedWith(*character, "c")) blob->SetActive(active);
    }
}
