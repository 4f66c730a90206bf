/*
 * Looks up the panels of a scene and drives its curtain, the object at "CanvasOnTop/Fade", through
 * states of an animator. FadeIn, FadeOut and Cover all go through Play, which finds the animator
 * on first use and sets hitTest on the curtain's CanvasGroup. IsCovered reads that same flag back,
 * so it does not depend on how far an animation has come.
 */
#include "ui/framework/CUxScene.h"

#include "core/CGameUtility.Scene.h"
#include "engine/drawing/Window.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "ui/framework/CUxBase.h"

namespace {

engine::SceneObject* FindCurtain() { return engine::Scene::Find("CanvasOnTop/Fade"); }

}  // namespace

CUxBase* CUxScene::Find(std::string_view panelName) const {
    for (const std::shared_ptr<CUxBase>& panel : ListPanel) {
        // ListPanel keeps empty entries for panels that do not exist, so the pointer is tested
        // before the name.
        if (panel && panel->Name == panelName) return panel.get();
    }
    return nullptr;
}

void CUxScene::FadeIn() { Play("FadeIn", true); }

void CUxScene::FadeOut() { Play("FadeOut", false); }

void CUxScene::Cover() { Play("Covered", true); }

bool CUxScene::IsFadeInDone() const { return CGameUtility::CheckAnimationDone(AnimFade, "FadeIn"); }

bool CUxScene::IsFadeOutDone() const { return CGameUtility::CheckAnimationDone(AnimFade, "FadeOut"); }

bool CUxScene::IsCovered() const {
    const auto curtain = engine::May<engine::CanvasGroup>(AnimFade.Owner(), "");
    return curtain && curtain->hitTest;
}

void CUxScene::SetImage(engine::Sprite* picture) {
    if (!ImageFade) ImageFade = engine::May<engine::Image>(FindCurtain(), "//Theme");
    ImageFade->SetSprite(picture);
}

void CUxScene::Play(std::string_view state, bool takesTaps) {
    if (!AnimFade) AnimFade = engine::May<engine::Animator>(FindCurtain(), "");
    // Without a curtain nothing below happens: no flag is set and BeginScreen is not called.
    if (!AnimFade) return;
    AnimFade.Show();
    AnimFade->Continue(state);
    // True from FadeIn or Cover until FadeOut, which clears it as the curtain starts to lift and
    // not when it has gone.
    AnimFade.Owner()->GetOrAdd<engine::CanvasGroup>()->hitTest = takesTaps;
    // The picture on the curtain may be new, and rows and lessons may have come since the screen was entered.
    engine::Window::BeginScreen();
}
