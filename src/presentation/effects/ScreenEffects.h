#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <string>

// Components that work on the whole picture of a battle.

namespace engine {
class Camera;
}

// Keeps a second camera that copies the battlefield for effects that distort it: only at the highest quality,
// only while such an effect is shown, and less often while the battle's camera stands still. The engine's
// Haze trembles without a copy, so nobody sees it.
class DistortionMobile : public engine::Component {
public:
    // None outside a battle.
    static DistortionMobile* SInstance();

    // One more, one less effect needs the copy.
    void IncCount() { ++m_NumberActiveObject; }
    void DecCount() { --m_NumberActiveObject; }

    static void Describe(engine::ClassTable<DistortionMobile>& table);

protected:
    void Created() override;
    void FrameStep(float seconds) override;
    void Disabled() override;

private:
    // False without a battle camera.
    bool Initialize();
    void WatchCamera();
    // Asks for a copy so many times a second, whenever the camera is, or is not, static.
    engine::Routine Repeat(bool whenStatic, int perSecond);

    float TextureScale = 0.75f;  // of the screen
    int CullingMask = -17;       // all layers but 4
    int FPSWhenMoveCamera = 40;
    int FPSWhenStaticCamera = 20;

    engine::Ref<engine::Camera> cameraInstance;
    engine::Vector3 oldPosition;
    engine::Quaternion oldRotation;
    int frameCountWhenCameraIsStatic = 0;
    bool isStaticUpdate = false;
    bool canUpdateCamera = false;
    int m_NumberActiveObject = 0;
};

// On an effect that distorts: counts as a user of the copy while it is shown.
class CRequirePostEffect : public engine::Component {
protected:
    void Enabled() override;
    void Disabled() override;

private:
    engine::Ref<DistortionMobile> mCountedBy;
};

// Gives the battle's camera the colours of its scene.
class CChangeLUT : public engine::Component {
public:
    static void Describe(engine::ClassTable<CChangeLUT>& table);

protected:
    void Started() override;

private:
    std::string LutTextureName = "LUT_chap1";
};

// The place of a frame counter in a scene. Players never see one: it removes itself.
class CShowFPS : public engine::Component {
protected:
    void Created() override { Destroy(); }
};
