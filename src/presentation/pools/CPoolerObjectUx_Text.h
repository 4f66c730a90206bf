#pragma once

#include "presentation/pools/CPoolerObjectUx.h"

namespace engine {
class Animator;
class CanvasGroup;
class Label;
}  // namespace engine

// A number or a word that rises above a character, or at a place. Its animation ends with ReturnText.
class CPoolerObjectUx_Text : public CPoolerObjectUx {
public:
    std::string Value;
    engine::Color Color;
    int Size = 0;
    std::string Anim;
    std::string Font;
    // Where it stands when it serves no entity.
    engine::Vector3 TargetPosition;
    // False lets it play unseen.
    bool isShowText = true;

    void Init() override;
    void UpdatePoolerObject() override;
    // Sets the value in its font.
    void LoadFont();
    void PlayAnim();
    void SetVisible(bool active);
    void ReturnText() { ReturnToPool(); }

    static void Describe(engine::ClassTable<CPoolerObjectUx_Text>& table);

protected:
    void LateStep(float) override { Pose(); }

private:
    // Lifts and fades the words as far as the animation has come.
    void Pose();

    float mRise = 0;  // how high they get, in canvas units
    engine::Ref<engine::Animator> mAnimator;
    engine::Ref<engine::CanvasGroup> mFade;
    engine::Ref<engine::SceneObject> Target;
    engine::Ref<engine::Label> Text;
    engine::Ref<engine::Camera> UICamera;  // none in the menus
};
