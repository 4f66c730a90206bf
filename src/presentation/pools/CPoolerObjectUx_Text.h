#pragma once

#include "presentation/pools/CPoolerObjectUx.h"

namespace engine {
class Animator;
class CanvasGroup;
class Font;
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
    // Before something opens over which none may rise.
    static void ReturnAll();

    static void Describe(engine::ClassTable<CPoolerObjectUx_Text>& table);

protected:
    void Enabled() override;
    void LateStep(float seconds) override;
    void Disabled() override;

private:
    // Lifts and fades the words as far as the animation has come.
    void Pose();
    // A number that hardly counts beside the blows of this battle: the steady ticks of a fire.
    bool IsTrifle() const;
    // By how much it has to begin lower, so as not to rise behind the buttons of the overlay.
    float TooHigh() const;
    // Rises above the younger texts that would cover it. A trifle is not seen where it would cover more than
    // trifles.
    void MakeRoom(float seconds);
    // Of the words, on the canvas.
    engine::Vector3 Middle() const;
    void StandAt(engine::Vector3 place);

    engine::Vector3 mPlace;  // before they rise; asking its object would lay out the whole canvas
    float mRise = 0;         // how high they get, in canvas units
    float mRoom = 0;         // how far others may push them up before nobody sees them any more
    float mLift = 0;         // on top of that, for other texts
    engine::Vector3 mRisen;  // both together, by now
    engine::Vector2 mExtent;
    bool mIsTrifle = false;
    bool mIsInTheWay = false;
    engine::Ref<engine::Animator> mAnimator;
    engine::Ref<engine::CanvasGroup> mFade;
    engine::Ref<engine::Font> mFont;
    engine::Ref<engine::SceneObject> Target;
    engine::Ref<engine::Label> Text;
    engine::Ref<engine::Camera> UICamera;  // none in the menus
};
