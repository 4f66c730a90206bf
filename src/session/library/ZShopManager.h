#pragma once

#include "engine/Object.h"
#include "engine/Singleton.h"
#include "session/library/Documents.h"

namespace ZClientV2 {

// The items of the document that ZShop has announced last.
class ZShopManager : public engine::Singleton<ZShopManager>, public engine::Object {
public:
    struct ShopItem {
        const std::string& ToString() const { return ID; }
        // One of the further fields; the kind's default when it is missing or of another kind.
        template <class T>
        T GetDataField(std::string_view name) const {
            return Documents::Exactly<T>(Data, name).value_or(T());
        }

        std::string ID, CurrencyID, Type;
        std::string Cat;  // its category
        bool Enable = false, CanBuy = false;
        int Cost = 0;
        engine::SharedJson Data;  // an object, or none
    };
    using Items = std::vector<std::shared_ptr<ShopItem>>;

    ZShopManager();
    static ZShopManager* GetInstance() { return Instance(); }

    // A single bad item is logged, and leaves no items at all.
    void Refresh(const engine::SharedJson& rawData);

    // In any letter case.
    Items QueryItemByCat(std::string_view catName) const { return Query(&ShopItem::Cat, catName); }
    Items QueryItemByType(std::string_view type) const { return Query(&ShopItem::Type, type); }
    // The first with exactly that ID, or none.
    std::shared_ptr<ShopItem> QueryItemByID(std::string_view id) const {
        return Documents::WithID(m_Data, id);
    }

private:
    Items Query(std::string ShopItem::*field, std::string_view wanted) const;

    Items m_Data;
};

}  // namespace ZClientV2
