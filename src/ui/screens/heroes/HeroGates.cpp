/*
 * Decides whether the player may use a feature yet, by comparing the account's level with the one
 * in the feature's unlock row.
 */
#include "ui/screens/heroes/HeroGates.h"

#include "data/CLanguageManager.h"
#include "model/account/AccountRows.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/dialogs/Dialogs.h"

std::shared_ptr<const ZUnlockProgression> FindLock(std::string_view feature) {
    const auto row = CDataManager::Instance()->GetUnlockProgression("Unlock_" + std::string(feature));
    const ZUserProfile* player = ZUserProfile::Instance();
    // With a row at level 10, a player of level 9 gets the row and one of level 10 gets none. A
    // missing row or player counts as open.
    return row && player && player->Level() < row->Level ? row : nullptr;
}

bool TellIfLocked(std::string_view feature) {
    const auto lock = FindLock(feature);
    if (lock) Dialogs::Tell(CLanguageManager::LoadKey(lock->CurrentInfo));
    return lock != nullptr;
}

bool IsInTutorial() {
    const ZUserProfile* player = ZUserProfile::Instance();
    return player && player->IsTutorial();
}
