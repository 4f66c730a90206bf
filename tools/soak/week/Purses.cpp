/*
 * Books each currency's gains and losses by comparing its amount at every late step with the one
 * before. Only the net change between two steps is seen, and nothing is booked while there is no
 * profile.
 */
#include "Purses.h"

#include "engine/Enum.h"
#include "engine/scene/SceneObject.h"
#include "model/profile/ZUserProfile.h"

Purses& Purses::Watch() {
    engine::SceneObject* object = engine::SceneObject::Create("Purses");
    object->SurviveSceneLoads();
    return *object->Add<Purses>();
}

void Purses::LateStep(float) {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    const auto note = [this](std::string_view currency, int amount) {
        const auto [found, isNew] =
            mPurses.try_emplace(std::string(currency), Purse{.holds = amount, .earned = amount});
        Purse& purse = found->second;
        // The exchange stores the new amount and returns the old: 100 falling to 70 gives -30, so
        // 30 is spent. A new purse already holds the amount, so its change is 0 and the opening
        // amount counts as earned.
        const int change = amount - std::exchange(purse.holds, amount);
        (change > 0 ? purse.earned : purse.spent) += std::abs(change);
    };
    for (const engine::EnumEntry& currency : engine::EnumEntries<ZUserProfile::EProperties>())
        note(currency.name, player->GetField(static_cast<ZUserProfile::EProperties>(currency.value)));
    note("RaidTicket", player->RaidTicket());
}
