#pragma once

#include "engine/scene/Component.h"

#include <vector>

class CEntity;

// Blobs on the ground, or the shadows that a light casts.
enum class EShadowQuality { Low, High };

// Keeps a blob under every character that stands on the field. A battle scene carries it.
class ZShadowManager : public engine::Component {
public:
    // None when the scene has none.
    static ZShadowManager* Instance();

    // Set by the graphics quality; a change is applied in the next fixed step.
    EShadowQuality m_CurrentQuality = EShadowQuality::High;

    void CreateShadow(CEntity* target);
    // Creeps keep theirs.
    void SetActiveShadow(bool active);
    void UpdateShadow();

protected:
    void Created() override;
    void Started() override;
    void FixedStep(float seconds) override;
    void FrameStep(float) override { UpdateShadow(); }
    void Destroyed() override;

private:
    struct Shadow {
        engine::Ref<CEntity> character;
        engine::Ref<engine::SceneObject> blob;
        engine::Ref<engine::SceneObject> pelvis;  // of its model, once it has been looked for
    };

    void SwitchLight();

    std::vector<Shadow> m_Shadow;
    engine::Ref<engine::SceneObject> m_ShadowRoot;
    engine::Ref<engine::SceneObject> light;
    EShadowQuality m_LastQuality = EShadowQuality::High;
};
