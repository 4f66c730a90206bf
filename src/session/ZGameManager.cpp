/*
 * Asks the server for "GAME_CONFIG" when forced or when the profile's notice says so, and loads
 * the answer into ZServerConfig.
 */
#include "session/ZGameManager.h"

#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerConfig.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"

void ZGameManager::Refresh(bool isForce, bool isFlushNow) {
    const ZUserProfile* profile = ZUserProfile::Instance();
    const bool hasChanged = profile && profile->Notice().ConfigGame > 0;
    if (!isForce && !hasChanged) return;
    // Cleared on asking, not on the answer, so further unforced calls do not ask again meanwhile.
    if (profile) profile->Notice().ConfigGame = 0;
    ZServerManager::Instance()->GetOnlineConfig("GAME_CONFIG",
                                                {this, &ZGameManager::OnGetOnlineConfigComplete}, isFlushNow);
}

void ZGameManager::OnGetOnlineConfigComplete(const ZClientV2::ZResponse& response) {
    // After a refusal the present configuration stays in use.
    if (!response.IsSuccess() || !response.Data) return;
    ZServerConfig* configuration = ZServerConfig::CreateInstance();
    // "d" holds the document as text, so it is parsed a second time.
    const engine::SharedJson document = engine::ParseShared(engine::Get<std::string>(*response.Data, "d"));
    if (document) configuration->LoadJSON(*document);
}
