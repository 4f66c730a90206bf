/*
 * Ties the checking service to the life of a scene object. Created remembers the component and
 * destroys its object when no replay hosts are named, Started builds the service, and FrameStep
 * drives it from then on. A service that fails to initialize is dropped, and later frames do
 * nothing.
 */
#include "match/checking/CCheckingManager.h"

#include "core/web/ZHttpService.h"
#include "engine/scene/ComponentClass.h"
#include "match/checking/CMatchChecking.h"

namespace {

engine::Ref<CCheckingManager> lastCreated;

}  // namespace

CCheckingManager::CCheckingManager() : mAddress(ZSimpleHTTPServer::Loopback) {}
// Defined here because the unique_ptr needs the complete CMatchChecking to delete it.
CCheckingManager::~CCheckingManager() = default;

void CCheckingManager::Describe(engine::ClassTable<CCheckingManager>& table) {
    table.Field("Port", &CCheckingManager::mPort)
        .Field("Address", &CCheckingManager::mAddress)
        .Field("ReplayHosts", &CCheckingManager::mReplayHosts);
}

CCheckingManager* CCheckingManager::Instance() { return lastCreated.Get(); }

void CCheckingManager::Created() {
    lastCreated = this;
    if (mReplayHosts.empty()) Owner()->Destroy();
}

void CCheckingManager::Started() {
    ZClientV2::ZHttpService::GetInstance();
    mService = std::make_unique<CMatchChecking>(mPort, mReplayHosts, mAddress);
    if (!mService->Initialize()) mService = nullptr;
}

void CCheckingManager::FrameStep(float) {
    if (mService) mService->Update();
}
