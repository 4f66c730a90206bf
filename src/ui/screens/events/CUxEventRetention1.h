#pragma once

#include "ui/framework/UxView.h"

class CUxMainMenuEventRetention1;

// The notice board's page for the task with a deadline. The one on the main menu's banner does the work.
class CUxEventRetention1 final : public UxPart {
public:
    explicit CUxEventRetention1(engine::SceneObject* root) : UxPart(root) {}

    void SetData(CUxMainMenuEventRetention1& event);
    // Each frame while it is shown.
    void Refresh();

private:
    engine::Ref<CUxMainMenuEventRetention1> mEvent;
};
