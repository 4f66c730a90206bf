/*
 * Loads avatars and frames and decides whether the player may choose them. An account picture is
 * read in two passes over the same row, first its index and name, then its requirements.
 * Availability and expiry are worked out from the current player's profile at each call, so
 * nothing here has to be updated when the player gains a level or an item.
 */
#include "model/account/AvatarRows.h"

#include "model/Reading.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Json;

namespace {

// Null stands for the first level.
template <int PictureRequirements::*Level>
void ReadLevel(const Json& value, PictureRequirements& needs) {
    needs.*Level = Reading::Value<std::optional<int>>(value).value_or(1);
}

template <std::vector<std::string> PictureRequirements::*List>
void ReadIDs(const Json& value, PictureRequirements& needs) {
    // Null keeps the list as it is, which is empty in a new record.
    if (engine::IsNull(value)) return;
    std::vector<std::string> ids = Reading::Texts(value);
    // An empty text splits into one empty piece, which would otherwise count as an ID that the
    // player has to own.
    if (ids.front().empty()) ids.erase(ids.begin());
    needs.*List = std::move(ids);
}

}  // namespace

std::optional<engine::ParseError> PictureRequirements::LoadRequirements(const Json& data) {
    static const engine::JsonField<PictureRequirements> Fields[] = {
        {"RequiredAccountLevel", ReadLevel<&PictureRequirements::RequiredAccountLevel>},
        {"RequiredVIP", ReadLevel<&PictureRequirements::RequiredVIP>},
        {"RequiredCharacter", ReadIDs<&PictureRequirements::RequiredCharacters>},
        {"RequiredItem", ReadIDs<&PictureRequirements::RequiredItems>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// All requirements must hold at once, and an empty list asks for nothing. Without a player none
// are met.
bool PictureRequirements::AreMet() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player || player->Level() < RequiredAccountLevel || player->VIP()._VIP < RequiredVIP) return false;
    const auto hasCharacter = [player](const std::string& id) { return player->GetCharacter(id) != nullptr; };
    const auto hasItem = [player](const std::string& id) { return player->GetItem(id) != nullptr; };
    return std::ranges::all_of(RequiredCharacters, hasCharacter) &&
           std::ranges::all_of(RequiredItems, hasItem);
}

// Items that the player lacks, or whose expiry isn't positive, don't count. Expiries of 0, 500 and
// 300 give 300; with none left the result is NeverExpires.
int64_t PictureRequirements::FirstExpiry() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    int64_t first = ZAvatarInfo::NeverExpires;
    for (const std::string& id : RequiredItems) {
        if (!player || !player->GetItem(id)) continue;
        const int64_t expiry = player->GetItemExpiredTime(id);
        // NeverExpires is -1 and thus below every real date, so it needs its own test or no expiry
        // would ever replace it.
        if (expiry > 0 && (first == ZAvatarInfo::NeverExpires || expiry < first)) first = expiry;
    }
    return first;
}

std::optional<engine::ParseError> ZAvatarInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZAvatarInfo> Fields[] = {
        {"_Index", &ZAvatarInfo::_Index},
        {"Avatar", &ZAvatarInfo::PictureName},
    };
    return engine::ReadRecord(data, *this, Fields);
}

engine::Sprite* ZAvatarInfo::Avatar() const { return CUxAssetManager::LoadAvatar(PictureName); }

std::optional<engine::ParseError> ZFrameInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZFrameInfo> Fields[] = {
        {"_Index", &ZFrameInfo::_Index},
        {"Frame", &ZFrameInfo::PictureName},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// Frames are loaded by name through the same call as avatars.
engine::Sprite* ZFrameInfo::Frame() const { return CUxAssetManager::LoadAvatar(PictureName); }

std::optional<engine::ParseError> ZAccountAvatarInfo::LoadJSON(const Json& data) {
    // The base must be named, or this method would call itself. LoadJSON isn't virtual either:
    // called through a ZAvatarInfo pointer, it would leave the requirements at their defaults.
    if (auto error = ZAvatarInfo::LoadJSON(data)) return error;
    return LoadRequirements(data);
}

std::optional<engine::ParseError> ZAccountFrameInfo::LoadJSON(const Json& data) {
    // As with avatars, a fault in the picture's own keys ends the reading before the requirements.
    if (auto error = ZFrameInfo::LoadJSON(data)) return error;
    UnlockInfo = engine::Get<std::string>(data, "UnlockInfo");
    return LoadRequirements(data);
}
