/*
 * Runs the boot of the packages and then changes the scene. Started begins UpdateBoot, whose
 * completion event starts the delayed scene change and calls onBootComplete without waiting for
 * the delay.
 */
#include "data/ZDLCBoot.h"

#include "data/HubSlots.h"
#include "data/ZDLCManager.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"

void ZDLCBoot::Describe(engine::ClassTable<ZDLCBoot>& table) {
    table.Field("NextScene", &ZDLCBoot::NextScene).Field("DelaySeconds", &ZDLCBoot::DelaySeconds);
}

void ZDLCBoot::Started() {
    HubSlots::Instance()->startQuality();
    ZDLCManager* packages = ZDLCManager::Instance();
    // Has to be added before the routine starts: with an empty list UpdateBoot completes without
    // waiting for a single frame.
    packages->OnDLCBootComplete.Add(this, &ZDLCBoot::DLCManager_OnDLCBootComplete);
    StartRoutine(packages->UpdateBoot());
}

void ZDLCBoot::DLCManager_OnDLCBootComplete() {
    SwitchScene();
    HubSlots::Instance()->onBootComplete();
}

void ZDLCBoot::SwitchScene() { StartRoutine(DoSwitchScene()); }

engine::Routine ZDLCBoot::DoSwitchScene() {
    co_await engine::Seconds(static_cast<float>(DelaySeconds));
    engine::Scene::LoadAsync(NextScene);
}
