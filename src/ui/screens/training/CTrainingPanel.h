#pragma once

#include "ui/framework/CUxBase.h"

class CTrainingPanel_Attribute;
class CTrainingPanel_AutoLog;
class CTrainingPanel_TrainingAuto;
class CTrainingPanel_TrainingLevel;
class CTrainingPanel_TrainingLevelUp;
class CTrainingPanel_TrainingManual;

// The drill barn, where health, damage and skill power of one hero are trained: once, with a result that the
// player takes or leaves, or many times in a row. Its views tell it what has happened, and it tells the
// others.
class CTrainingPanel final : public CUxBase {
public:
    CTrainingPanel();
    ~CTrainingPanel() override;

    void OnManualTraining();
    void OnAutoTraining();
    void OnTrainingLevelUp();

    void ShowManualView();
    // A result that waits is dropped.
    void ShowAutoView();
    void ShowLevelUpView();

    // The size of an automatic run, which the views forget with each scene.
    size_t AutoPack = 0;

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { OnClickBack(); }
    void OnClickBack();

    std::unique_ptr<CTrainingPanel_Attribute> mAttributeView;
    std::unique_ptr<CTrainingPanel_TrainingLevel> mTrainingLevelView;
    std::unique_ptr<CTrainingPanel_TrainingLevelUp> mTrainingLevelUpView;
    std::unique_ptr<CTrainingPanel_TrainingManual> mTrainingManualView;
    std::unique_ptr<CTrainingPanel_TrainingAuto> mTrainingAutoView;
    std::unique_ptr<CTrainingPanel_AutoLog> mAutoLogView;
};
