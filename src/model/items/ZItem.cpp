/*
 * Keeps the count of one inventory stack and ties it to its row of the item table. Add and the two
 * comparisons reach the row through the virtual Info, so a class that overrides it also decides
 * which cap and experience they use.
 */
#include "model/items/ZItem.h"

#include "core/SaturatedSum.h"
#include "engine/Numbers.h"
#include "model/items/ZItemInfo.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

// An item without a row counts as 0. The subtraction runs in 64 bits and is then clamped, so a
// large difference keeps its sign.
int CompareBy(int ZItemInfo::*experience, const ZItem& first, const ZItem& second) {
    const auto experienceOf = [experience](const ZItem& item) {
        const std::shared_ptr<ZItemInfo> info = item.Info();
        return info ? *info.*experience : 0;
    };
    return engine::Saturate<int>(int64_t{experienceOf(first)} - experienceOf(second));
}

}  // namespace

std::shared_ptr<ZItemInfo> ZItem::Info() const { return RowOf(_ID); }

std::shared_ptr<ZItemInfo> ZItem::RowOf(std::string_view rowID) const {
    // Once a row is found, later calls return it whatever ID they pass. A failed lookup is not
    // kept and is tried again.
    if (!mItemInfo) mItemInfo = CDataManager::Instance()->GetItemInfo(rowID);
    return mItemInfo;
}

std::optional<engine::ParseError> ZItem::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZItem> Fields[] = {{"_ID", &ZItem::_ID}, {"Quantity", &ZItem::Quantity}};
    return engine::ReadRecord(data, *this, Fields);
}

engine::JsonObject& ZItem::SaveJSON(engine::JsonObject& into) const {
    into["_ID"] = _ID;
    into["Quantity"] = Quantity;
    return into;
}

void ZItem::Add(int count) {
    const std::shared_ptr<ZItemInfo> info = Info();
    // With a cap of 99, 95 plus 10 gives 99.
    if (info) Quantity = std::min(SaturatedSum(Quantity, count), info->MaxQuantity);
}

void ZItem::Remove(int count, const engine::Callback<bool>& callback) {
    if (Quantity >= count) Quantity = engine::Saturate<int>(int64_t{Quantity} - count);
    callback(false);
}

int ZItem::CompareExpHero::Compare(const ZItem& first, const ZItem& second) {
    return CompareBy(&ZItemInfo::ExpHero, first, second);
}

int ZItem::CompareExpPet::Compare(const ZItem& first, const ZItem& second) {
    return CompareBy(&ZItemInfo::ExpPet, first, second);
}
