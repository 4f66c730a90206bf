#pragma once

#include "engine/scene/Component.h"

#include <string>

// Stands in the first scene: takes the content packages that ship with the game into use, and goes on to the
// next scene.
class ZDLCBoot : public engine::Component {
public:
    std::string NextScene = "StartingupScene";
    int DelaySeconds = 2;

    void SwitchScene();

    static void Describe(engine::ClassTable<ZDLCBoot>& table);

protected:
    void Started() override;

private:
    void DLCManager_OnDLCBootComplete();
    engine::Routine DoSwitchScene();
};
