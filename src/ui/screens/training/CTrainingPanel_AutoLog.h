#pragma once

#include "ui/framework/UxView.h"
#include "ui/screens/training/TrainedStats.h"

class CUxScrollView;

// What an automatic run has brought: a row for each training, and their sum.
class CTrainingPanel_AutoLog : public UxPart {
public:
    CTrainingPanel_AutoLog(engine::SceneObject* root, const engine::Callback<>& again);

    void Reload();

private:
    engine::Bound<CUxScrollView> m_scvLog;
};
