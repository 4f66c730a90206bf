#include "data/ZDLCBoot.h"

#include "core/ZThread.h"
#include "data/CDlcUtility.h"
#include "data/HubSlots.h"
#include "data/ZDLCManager.h"
#include "engine/ComponentClass.h"
#include "engine/ComponentSingleton.h"
#include "engine/Routine.h"
#include "engine/Scene.h"

namespace {

// Moves the content on in every frame while nobody else does.
class ContentSteps : public engine::Component {
protected:
    void FrameStep(float seconds) override {
        if (HubSlots::Instance()->stepsContent) return;
        CDlcUtility::Update(seconds);
        ZDLCManager::Instance()->Update(seconds);
        ZCore::ZThread::Update();
    }
};

}  // namespace

void ZDLCBoot::Describe(engine::ClassTable<ZDLCBoot>& table) {
    table.Field("NextScene", &ZDLCBoot::NextScene).Field("DelaySeconds", &ZDLCBoot::DelaySeconds);
}

void ZDLCBoot::Started() {
    engine::OnlyComponent<ContentSteps>("ContentSteps");
    HubSlots::Instance()->startQuality();
    ZDLCManager* packages = ZDLCManager::Instance();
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
