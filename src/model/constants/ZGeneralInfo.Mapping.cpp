/*
 * Turns the name of a currency into its picture or into the amount the player has. Pictures go
 * through the Avatar map, which ZGeneralInfo::LoadJSON fills; amounts are taken from the player's
 * profile at each call.
 */
#include "model/constants/ZGeneralInfo.h"

#include "model/assault/ZAssaultV2.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxAssetManager.h"

std::string ZGeneralInfo::MappingInfo::Map(std::string_view name) const {
    const auto found = Avatar.find(name);
    // A name without an entry stands for itself, so it is then used directly as the picture's
    // name.
    return found == Avatar.end() ? std::string(name) : found->second;
}

engine::Sprite* ZGeneralInfo::MappingInfo::GetCurrencyImageWithBoard(std::string_view name) const {
    return CUxAssetManager::LoadAvatar(Map(name));
}

engine::Sprite* ZGeneralInfo::MappingInfo::GetCurrencyImageWithoutBoard(std::string_view name) const {
    // A mapped name such as "GoldBoard" is tried as "Gold". If there is no such picture, the one
    // with the board is used.
    engine::Sprite* bare = CUxAssetManager::LoadAvatar(engine::Replace(Map(name), "Board", ""));
    return bare ? bare : GetCurrencyImageWithBoard(name);
}

int ZGeneralInfo::MappingInfo::GetValue(std::string_view type) const {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return 0;
    // The whole list is built before the search, so each call reads these amounts from the
    // profile, whichever is wanted. Guild points are 0 for a player whose guild has no ID.
    const std::pair<std::string_view, int> amounts[] = {
        {"AccountExp", player->Exp()},
        {"Gold", player->Gold()},
        {"AGold", player->AGold()},
        {"MGold", player->MGold()},
        {"LotteryPoint", player->LotteryPoint()},
        {"Diamond", player->Diamond()},
        {"GuildCoin", player->GuildCoin()},
        {"RaidTicket", player->RaidTicket()},
        {"AssaultTicket", player->AssaultTicket()},
        {"CrusadeTicket", player->CrusadeTicket()},
        {"BossTicket", player->BossTicket()},
        {"PKTicket", player->PkTicket()},
        {"Energy", player->GetField(ZUserProfile::EProperties::Energy)},
        {"GuildPoint", player->Guild()._ID.empty() ? 0 : player->Guild().GuildPoint},
        {"AssaultHP", player->AssaultV2().HPQuantity()},
        {"AssaultFP", player->AssaultV2().FPQuantity()},
        {"AssaultRP", player->AssaultV2().RPQuantity()},
    };
    for (const auto& [name, amount] : amounts) {
        if (name == type) return amount;
    }
    // An unknown name gives 0, which callers cannot tell from an amount that is used up.
    return 0;
}
