/*
 * Turns the announced shop document into one flat list of items and answers queries on it. The
 * constructor subscribes Refresh to ZShop's event; Refresh rebuilds the list through ReadItems,
 * ReadItem and Field, where a ParseError at any depth stops the whole reading.
 */
#include "session/library/ZShopManager.h"

#include "core/ZLog.h"
#include "engine/Numbers.h"
#include "session/library/ZShop.h"

namespace ZClientV2 {

using namespace ZCore;
using engine::Json;
using engine::ParseError;

namespace {

// Texts and objects may be null.
template <class T>
T Field(const Json& item, const std::string& key) {
    // A missing key is an error even for texts and objects; only a null there becomes an empty
    // value. For numbers and flags a null gets no such default.
    const Json* value = engine::Find(item, key);
    if (!value) throw ParseError{"[ShopItem]Missing Key " + key};
    if (!std::is_arithmetic_v<T> && engine::IsNull(*value)) return T();
    std::optional<T> read = Documents::Exactly<T>(*value);
    if (!read) throw ParseError{"[ShopItem]Wrong kind of value under " + key};
    return std::move(*read);
}

ZShopManager::ShopItem ReadItem(const Json& item) {
    ZShopManager::ShopItem read;
    read.ID = Field<std::string>(item, "m_ID");
    read.CurrencyID = Field<std::string>(item, "m_CurrencyID");
    read.Type = Field<std::string>(item, "m_Type");
    read.Cat = Field<std::string>(item, "m_Cat");
    read.Enable = Field<bool>(item, "m_Enable");
    read.CanBuy = Field<bool>(item, "m_CanBuy");
    // Read in 64 bits and then limited to the range of int: 3000000000 becomes 2147483647.
    read.Cost = engine::Saturate<int>(Field<int64_t>(item, "m_Cost"));
    read.Data = Field<engine::SharedJson>(item, "m_Data");
    return read;
}

ZShopManager::Items ReadItems(const engine::SharedJson& document) {
    if (!document) throw ParseError{"there is no document"};
    ZShopManager::Items items;
    // The lists of all members are joined into one, and the member names are not kept.
    for (const auto& [name, list] : engine::Members(*document)) {
        for (const Json& item : engine::Items(list)) {
            items.push_back(std::make_shared<ZShopManager::ShopItem>(ReadItem(item)));
        }
    }
    return items;
}

}  // namespace

ZShopManager::ZShopManager() { ZShop::GetInstance()->OnShopDataRefresh.Add(this, &ZShopManager::Refresh); }

void ZShopManager::Refresh(const engine::SharedJson& rawData) {
    m_Data.clear();
    try {
        m_Data = ReadItems(rawData);
    } catch (const ParseError& error) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[ZShopManager] RefreshItem Error {0}", error.text);
    }
}

ZShopManager::Items ZShopManager::Query(std::string ShopItem::*field, std::string_view wanted) const {
    // Copies the pointers, not the items: the result outlives a later Refresh, but shares its
    // items with m_Data.
    Items found = m_Data;
    std::erase_if(
        found, [&](const auto& item) { return !engine::Equal(*item.*field, wanted, engine::Case::Ignore); });
    return found;
}

}  // namespace ZClientV2
