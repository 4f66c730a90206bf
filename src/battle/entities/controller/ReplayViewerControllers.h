#pragma once

#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CProjectileController.h"
#include "battle/skills/CSkillController.h"

// The controllers of a battle that is only shown: in every frame they bring the models nearer to where the
// entities are said to be. Nobody thinks, aims or strikes.

class CReplayViewerCharacterController final : public CCharacterController {
public:
    CReplayViewerCharacterController();
    void ManualFixupdate() override {}

    float ReplayInterpolation = 0;  // units a second
    // It walks a little faster, so as not to fall behind. The gameplay configuration may set it.
    float DEFAULT_INTERPOLATE_ADJUST = 1.28f;

protected:
    void FrameStep(float seconds) override;
};

class CReplayViewerProjectileController final : public CProjectileController {
public:
    void ManualFixupdate() override {}
    // It flies at that entity from now on; without one, where its own entity is.
    void SetData(const CEntity* target, int speed);
    void StopChase() { SetData(nullptr, 0); }
    // For files of older forms.
    void SetupPath_Deprecated(const CEntity* target, float duration, int profileID, int idTranjectory);
    // One step of its flight.
    void Update(float seconds);

    float ReplayInterpolation = 0;  // units a frame

protected:
    void FrameStep(float seconds) override { Update(seconds); }

private:
    engine::Ref<engine::SceneObject> mTarget;
    int mSpeed = 0;  // units a second
};

class CReplayViewerProjectileControllerMP final : public CProjectileController {
public:
    void ManualFixupdate() override {}

    float ReplayInterpolation = 0;  // units a frame

protected:
    void FrameStep(float seconds) override;
};

class CReplayViewerSkillController final : public CSkillController {
public:
    void ManualFixupdate() override {}
};
