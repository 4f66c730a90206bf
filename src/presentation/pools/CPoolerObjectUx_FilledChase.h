#pragma once

#include "presentation/pools/HealthBar.h"

namespace engine {
class Image;
class Sprite;
class Tween;
}  // namespace engine

// The health bar above a character, with the icons of its buffs. Those of the player's heroes flash when
// health is low.
class CPoolerObjectUx_FilledChase : public HealthBar {
public:
    void Init() override;
    void UpdatePoolerObject() override;
    void Release() override;
    void OnCharacterHPChange() override;
    void AnimSliderChase();

    // Green for the player's team, else red. The character's figure shows the same side.
    void SetTeam(VORN::ETeam team) override;
    void SetVisible(bool active);
    // False keeps it hidden from the next step on.
    void SetManualVisible(bool active) { isManualVisible = active; }
    // Without the focus it is dimmed.
    void SetFocus(bool value);

    // An icon that is added twice stands there once, and has to be removed twice. The first four are shown.
    void AddStatusIcon(engine::Sprite* icon, uint8_t enumID);
    void RemoveStatusIcon(uint8_t iconID);
    void RemoveStatusIcon(const engine::Sprite* icon);

    static void Describe(engine::ClassTable<CPoolerObjectUx_FilledChase>& table);

private:
    struct StatusIcon {
        engine::Ref<engine::Sprite> icon;
        int count = 0;
        uint8_t enumID = 0;
    };

    void StartFlash();
    // Where bars would cover each other, the upper one moves up.
    void GiveWay();
    bool IsBelow(const CPoolerObjectUx_FilledChase& other) const;
    float Height() const;
    // Drops the icons that nobody needs any more, and shows the others.
    void CheckStatusIcon();

    engine::Ref<engine::SceneObject> Background, Grid;
    engine::Ref<engine::Image> Fill_1;  // the flash
    engine::Ref<engine::Image> Fill_2;  // the delayed fill
    engine::Ref<engine::Image> Fill_3;  // the current one
    engine::Ref<engine::Tween> Fill_1_Tween;
    std::vector<engine::Ref<engine::Image>> Icons;
    std::vector<StatusIcon> statusIcon;

    engine::Ref<engine::Camera> MainCamera, UICamera;
    // Where they stood when the bar was last placed.
    std::optional<engine::Vector3> lastTargetPos;
    engine::Vector3 lastUICameraPos;
    bool isManualVisible = true;

    engine::Vector3 mPlace;  // above its character
    float mLift = 0;
    int mNumber = 0;  // the later it came, the higher
};
