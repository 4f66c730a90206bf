#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

class ZItemInfo;

// One stack of the player's inventory. Gems and tablets derive from it.
class ZItem : public engine::Object {
public:
    ZItem() = default;
    explicit ZItem(std::string id, int quantity = 0) : _ID(std::move(id)), Quantity(quantity) {}
    virtual ~ZItem() = default;

    // Its row of the item table, or none.
    virtual std::shared_ptr<ZItemInfo> Info() const;
    virtual std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject& SaveJSON(engine::JsonObject& into) const;

    void SetQuantity(int quantity) { Quantity = quantity; }
    // Up to the row's cap, without a lower bound; nothing without a row.
    void Add(int count);
    // Only when there are so many. The callback is told false either way.
    void Remove(int count, const engine::Callback<bool>& callback = nullptr);

    // Order potions by the experience that they give: below, at or above 0.
    struct CompareExpHero {
        static int Compare(const ZItem& first, const ZItem& second);
    };
    struct CompareExpPet {
        static int Compare(const ZItem& first, const ZItem& second);
    };

    std::string _ID;
    int Quantity = 0;

protected:
    // The row of that ID, kept once it is found.
    std::shared_ptr<ZItemInfo> RowOf(std::string_view rowID) const;

private:
    mutable std::shared_ptr<ZItemInfo> mItemInfo;
};
