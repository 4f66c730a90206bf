/*
 * Fills the records of real-money offers from JSON. Each LoadJSON hands engine::ReadRecord a table
 * that pairs a key with a member or a reading function, and passes on the error it gets back.
 * ZIAPInfo keeps its three lists as shared JSON and reads no rows out of them itself.
 * ZSubscription has a second step after the table, because its daily rewards are spread over
 * numbered keys.
 */
#include "model/shop/PurchaseRows.h"

#include "model/Reading.h"

using engine::Json;

namespace {

// No table is believed beyond this.
constexpr int MostSubscriptionDays = 3660;

// The member is a template argument, so each list gets a plain function that fits the field table
// without carrying any state.
template <engine::SharedJson ZIAPInfo::*List>
void ReadList(const Json& value, ZIAPInfo& catalogue) {
    catalogue.*List = engine::Share(Reading::List(value));
}

}  // namespace

std::optional<engine::ParseError> ZIAPInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZIAPInfo> Fields[] = {
        {"PackInfo", ReadList<&ZIAPInfo::PackInfo>},
        {"StoreInfo", ReadList<&ZIAPInfo::StoreInfo>},
        {"ProductInfo", ReadList<&ZIAPInfo::ProductInfo>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZPackInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZPackInfo> Fields[] = {
        {"PackInfoID", &ZPackInfo::PackInfoID},   {"PackType", &ZPackInfo::PackType},
        {"StoreInfoID", &ZPackInfo::StoreInfoID}, {"StoreImageURL", &ZPackInfo::StoreImageURL},
        {"TimeStart", &ZPackInfo::TimeStart},     {"TimeEnd", &ZPackInfo::TimeEnd},
        {"Available", &ZPackInfo::Available},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZStoreInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZStoreInfo> Fields[] = {
        {"StoreInfoID", &ZStoreInfo::StoreInfoID},
        {"ProductInfoID", &ZStoreInfo::ProductInfoID},
        {"RewardID", &ZStoreInfo::RewardID},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZProductInfo::LoadJSON(const Json& data) {
    // Key and member differ in name here: ProductID is filled from "Android".
    static const engine::JsonField<ZProductInfo> Fields[] = {
        {"ProductInfoID", &ZProductInfo::ProductInfoID},
        {"Android", &ZProductInfo::ProductID},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZIAPPackPriceMapping::LoadJSON(const Json& data) {
    static const engine::JsonField<ZIAPPackPriceMapping> Fields[] = {
        {"ID", &ZIAPPackPriceMapping::ID},
        {"Price", &ZIAPPackPriceMapping::Price},
        {"Currency", &ZIAPPackPriceMapping::Currency},
        {"Source", &ZIAPPackPriceMapping::Source},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZSubscription::LoadJSON(const Json& data) {
    static const engine::JsonField<ZSubscription> Fields[] = {
        {"IsShowed", &ZSubscription::IsShowed},
        {"SubscriptionID", &ZSubscription::SubscriptionID},
        {"Icon", &ZSubscription::Icon},
        {"StoreInfoID", &ZSubscription::StoreInfoID},
        {"Title", &ZSubscription::Title},
        {"Description", &ZSubscription::Description},
        {"BuySuccessDescription", &ZSubscription::BuySuccessDescription},
        {"TotalDay", &ZSubscription::TotalDay},
    };
    // The days are appended below, so without this a second load would add its days behind the old
    // ones. After an error the list stays empty.
    Day.clear();
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    // TotalDay has to be read by now, as it sets how many keys are asked for. With 3, "Day 1" to
    // "Day 3" go to Day[0] to Day[2]; with 0 or less there are no days, and 5000 stops at 3660.
    // Every turn appends one text, with "null" as the fallback, so day n stays at place n - 1.
    for (int day = 1; day <= std::min(TotalDay, MostSubscriptionDays); ++day) {
        Day.push_back(engine::Get<std::string>(data, "Day " + engine::ToText(day), "null"));
    }
    return std::nullopt;
}
