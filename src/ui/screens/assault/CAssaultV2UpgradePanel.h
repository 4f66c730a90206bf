#pragma once

#include "ui/framework/UxView.h"

class CUxBase;
struct AssaultPart;

// What the player can improve for the assault: his bases, the tower and the potions, each level by level.
class CAssaultV2UpgradePanel final : public UxPart {
public:
    CAssaultV2UpgradePanel(engine::SceneObject* root, CUxBase& screen);

    void SetActive(bool active);

private:
    void _Refresh();
    void ShowPart(const AssaultPart& part);
    void ShowPrice(std::string_view path, int price, int balance) const;
    void OnClickUpgrade(const AssaultPart& part);
    void OnUpgraded(const AssaultPart& part, int oldLevel, int gold);
    void Refuse(const Answer& answer);
    void HideEffects() const;

    CUxBase& mScreen;
};
