#pragma once

#include "ui/framework/UxView.h"

class CTrainingPanel;

// The account's training level, and how far the next one is.
class CTrainingPanel_TrainingLevel : public UxPart {
public:
    CTrainingPanel_TrainingLevel(engine::SceneObject* root, CTrainingPanel& panel);

    void Reload() const;
    // Whether the experience for the next level is there.
    static bool IsEnoughEXP();
};

// What the next level brings, and its price.
class CTrainingPanel_TrainingLevelUp : public UxPart {
public:
    CTrainingPanel_TrainingLevelUp(engine::SceneObject* root, CTrainingPanel& panel);

    void Reload() const;

private:
    void OnClickLevelUp();

    CTrainingPanel& m_pTrainingPanel;
};
