/*
 * Turns rows of the two item tables into fields and answers lookups on them. Each LoadJSON maps
 * keys to members, or to a Read function where the value needs converting, splitting or a
 * fallback. Texts, sprites and the star row are not stored here: the row keeps keys and IDs, and
 * the methods at the end resolve them through the managers when called.
 */
#include "model/items/ZItemInfo.h"

#include "core/ZLog.h"
#include "data/CLanguageManager.h"
#include "engine/Log.h"
#include "model/Reading.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::Json;

namespace {

constexpr int NoReward = -1;

void LogInvalid(std::string_view key, const ZItemInfo& item) {
    ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "[ItemInfo] {0} invalid format {1}", key, item._ID);
}

// An object without members becomes none, so whoever holds a pointer from here has at least one
// member to read.
engine::SharedJson FilledObjectOrNone(const Json& value) {
    return engine::Members(value).empty() ? nullptr : engine::Share(value);
}

// An unreadable type is logged and stored as `unknow`. Leaving the member's initial `all` would
// make the row look like the filter for every kind.
void ReadType(const Json& value, ZItemInfo& item) {
    const std::optional<VORN::EItemType> type = engine::As<VORN::EItemType>(value);
    if (!type) LogInvalid("Type", item);
    item.Type = type.value_or(VORN::EItemType::unknow);
}

// Six keys share this reader and each call appends, so a set's index is the order of the calls,
// not the number in its key. Read in order, "Attributes" lands at index 0 and "AttributesStar2" at
// index 2. GetExtraAttribute relies on that.
void ReadAttributes(const Json& value, ZItemInfo& item) {
    item.ListAttributesStar.push_back(*StatBonus::FromJson(Reading::Object(value)));
}

void ReadRecipe(const Json& value, ZItemInfo& item) {
    item.Recipe.clear();
    for (const auto& [material, count] : engine::Members(Reading::Object(value))) {
        item.Recipe.emplace_back(material, Reading::Value<int>(count));
    }
}

void ReadRewardID(const Json& value, ZItemInfo& item) {
    const std::optional<int> id = engine::As<int>(value);
    if (!id) LogInvalid("RewardID", item);
    item.RewardID = id.value_or(NoReward);
}

// The list is emptied first, so a pack without "ShopItemID" offers nothing instead of keeping
// earlier IDs.
void ReadGiftPack(const Json& value, ZItemInfo& item) {
    item.GiftShopItemIDList.clear();
    if (const Json* ids = engine::Find(value, "ShopItemID")) item.GiftShopItemIDList = Reading::Texts(*ids);
}

void ReadDropLocations(const Json& value, ZItemInfo& item) {
    for (const std::string& node : Reading::Texts(value)) {
        // Empty pieces are skipped before they reach the number parser. The rest are appended,
        // which relies on LoadJSON having emptied the list.
        if (!node.empty()) item.ListDropLocation.push_back(Reading::Number(node));
    }
}

void ReadExtraData(const Json& value, ZItemInfo& item) {
    // A value of the wrong kind is logged and leaves ExtraData as it was.
    if (!engine::IsObject(value))
        return engine::LogError("[ZItemInfo] Parse Json ExtraData Error: " + item._ID);
    item.ExtraData = FilledObjectOrNone(value);
}

void ReadRarityClass(const Json& value, ZItemStarInfo& row) {
    const auto type = engine::ParseEnum<ZItemStarInfo::EItemType>(engine::Text(value));
    // Unlike ReadType, this has no fallback: an unknown class throws with the offending text, and
    // ItemType is not touched.
    if (!type) throw engine::ParseError{"not a rarity class: " + engine::Text(value)};
    row.ItemType = *type;
}

}  // namespace

std::optional<engine::ParseError> ZItemStarInfo::LoadJSON(const Json& data) {
    // "RequiredPoint" packs its steps into one value split at underscores: "10_20_40" gives 10, 20
    // and 40.
    static const engine::JsonField<ZItemStarInfo> Fields[] = {
        {"ItemID", &ZItemStarInfo::ItemID},
        {"ItemType", ReadRarityClass},
        {"PointValue", &ZItemStarInfo::PointValue},
        {"RequiredPoint",
         [](const Json& value, ZItemStarInfo& row) { row.RequiredPointList = Reading::Numbers(value, '_'); }},
        {"RequiredGoldPerPoint", &ZItemStarInfo::RequiredGoldPerPoint},
        {"RequiredDiamondPerPoint", &ZItemStarInfo::RequiredDiamondPerPoint},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZItemInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZItemInfo> Fields[] = {
        {"_ID", &ZItemInfo::_ID},
        {"Name", &ZItemInfo::mName},
        {"AvatarID", &ZItemInfo::AvatarID},
        {"Description", &ZItemInfo::mDescription},
        {"Tag", &ZItemInfo::Tag},
        {"Type", ReadType},
        {"RequiredLevel", &ZItemInfo::RequiredLevel},
        {"RequiredVIP", &ZItemInfo::RequiredVIPLevel},
        {"MaxQuantity", &ZItemInfo::MaxQuantity},
        {"Attributes", ReadAttributes},
        {"Recipe", ReadRecipe},
        {"AttributesStar1", ReadAttributes},
        {"AttributesStar2", ReadAttributes},
        {"AttributesStar3", ReadAttributes},
        {"AttributesStar4", ReadAttributes},
        {"AttributesStar5", ReadAttributes},
        {"RewardID", ReadRewardID},
        {"GiftPackInfo", ReadGiftPack},
        {"DropLocation", ReadDropLocations},
        {"SellPrice", &ZItemInfo::SellPrice},
        {"SellCurrency", &ZItemInfo::SellCurrency},
        {"PotionExpHero", &ZItemInfo::ExpHero},
        {"PotionExpPet", &ZItemInfo::ExpPet},
        {"ExpireTime", &ZItemInfo::ValidTime},
        {"ExtraData", ReadExtraData},
        {"VIPInfo", [](const Json& value, ZItemInfo& item) { item.VIPInfo = FilledObjectOrNone(value); }},
        {"DirectInfo",
         [](const Json& value, ZItemInfo& item) { item.DirectionInfo = FilledObjectOrNone(value); }},
        {"GreenMaterial", &ZItemInfo::GreenMaterial},
        {"ItemFindInfo", &ZItemInfo::ItemFindInfo},
    };
    // Reset before the fields are read, so that neither a reward nor drop nodes from an earlier
    // load outlast a row that names none.
    RewardID = NoReward;
    ListDropLocation.clear();
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZItemInfo::Name() const { return CLanguageManager::LoadKey(mName); }
std::string ZItemInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }
engine::Sprite* ZItemInfo::Avatar() const { return CUxAssetManager::LoadAvatar(AvatarID); }

const ZItemInfo::AttributeSet* ZItemInfo::GetExtraAttribute(int star) const {
    // The fallback below needs index 0 to exist.
    if (ListAttributesStar.empty()) return nullptr;
    // MaxStar counts the set without stars too. With three sets, star 2 gives the last, while 3 or
    // -1 gives the first. The pointer leads into the vector, so it must not be kept across a
    // reload.
    return &ListAttributesStar[star >= 0 && star < MaxStar() ? static_cast<size_t>(star) : 0];
}

std::shared_ptr<ZItemStarInfo> ZItemInfo::starInfo() const {
    return CDataManager::Instance()->GetItemStarInfo(_ID);
}
