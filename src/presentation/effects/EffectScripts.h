#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

// Small components that templates put on effects. They change only the looks.

namespace engine {
class Camera;
class Material;
}  // namespace engine

// Shows as many layers of an effect as the quality allows. Unless there are all three, nothing changes.
void ShowQualityVariants(engine::SceneObject* low, engine::SceneObject* medium, engine::SceneObject* high);

// Does that with its descendants "Low", "Medium" and "High", when it is first shown.
class CEffectQualitySelected : public engine::Component {
public:
    void CheckQualityOk();

    static void Describe(engine::ClassTable<CEffectQualitySelected>& table);

protected:
    void Enabled() override;

private:
    bool alreadyCheckLOD = false;
};

// Switches the children "Level1" to "Level3" of an effect, and hides their members that are far away.
class ZEffectController : public engine::Component {
public:
    void SetLevel(bool level1, bool level2, bool level3);
    void UpdateEffect();

    static void Describe(engine::ClassTable<ZEffectController>& table);

protected:
    void Started() override;

private:
    int distance = 200000;  // squared, from the main camera
    std::vector<engine::Ref<engine::SceneObject>> m_Level;
};

// Moves a texture over the skin or the line of its object.
class UVTextureScrolling : public engine::Component {
public:
    static void Describe(engine::ClassTable<UVTextureScrolling>& table);

protected:
    void Started() override;
    void LateStep(float seconds) override;

private:
    std::string textureName = "_MainTex";
    engine::Vector2 uvAnimationRate{1, 0};  // a second
    engine::Vector2 uvOffset;
    engine::Ref<engine::Component> renderer;
    engine::Ref<engine::Material> mMaterial;  // the renderer's own
};

// Turns its object by a random number of thirds of a circle whenever it is shown.
class RandomRotation : public engine::Component {
protected:
    void Enabled() override;
};
