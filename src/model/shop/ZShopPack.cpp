/*
 * Keeps the shop's boards and tells which of their offers can be bought. The server counts offers
 * by their place in its own list, while ListItems leaves out those that the shop table lacks, so
 * mServerIndexes leads from one count to the other. Boards are shared and updated in place, so
 * whoever holds one sees its new offers after UpdateJSON.
 */
#include "model/shop/ZShopPack.h"

#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "model/Reading.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

constexpr int NoOffer = -1;

}  // namespace

std::optional<engine::ParseError> ZShopPack::ZShopPackItem::LoadJSON(const Json& data) {
    static const engine::JsonField<ZShopPackItem> Fields[] = {
        {"_ID", &ZShopPackItem::ID},
        {"ListItem", [](const Json& list, ZShopPackItem& board) { board.ReadOffers(list); }},
        {"ListBuy", Reading::AsTexts<&ZShopPackItem::mItemStatus>},
        {"ResetTime", Reading::AsDate<&ZShopPackItem::ResetTime>},
    };
    // This test comes before the clearing, so an entry without an ID leaves the board's offers as
    // they were. The lists must be emptied because ReadOffers appends.
    if (!engine::Find(data, "_ID")) return std::nullopt;
    ListItems.clear();
    mServerIndexes.clear();
    mItemStatus.clear();
    return engine::ReadRecord(data, *this, Fields);
}

void ZShopPack::ZShopPackItem::ReadOffers(const Json& list) {
    int serverIndex = 0;
    for (const std::string& id : Reading::TextsOfList(list)) {
        // The counter moves on for an unknown offer too. If the second of three is unknown,
        // ListItems holds two offers and mServerIndexes holds 0 and 2.
        if (auto offer = CDataManager::Instance()->GetShopItemByID(id)) {
            ListItems.push_back(std::move(offer));
            mServerIndexes.push_back(serverIndex);
        }
        ++serverIndex;
    }
}

int ZShopPack::ZShopPackItem::ServerIndexOf(int index) const {
    return index >= 0 && index < std::ssize(mServerIndexes) ? mServerIndexes[static_cast<size_t>(index)]
                                                            : NoOffer;
}

bool ZShopPack::ZShopPackItem::CanBuyItemAtIndex(int index) const {
    // The status is looked up by the server's place, not by index. A place beyond the end of
    // mItemStatus counts as not for sale, as does any text but "1".
    const int place = ServerIndexOf(index);
    return place != NoOffer && place < std::ssize(mItemStatus) &&
           mItemStatus[static_cast<size_t>(place)] == "1";
}

std::shared_ptr<ZShopPack::ZShopPackItem> ZShopPack::GetShopPackByName(std::string_view name) const {
    return FindBy(mPacks, &ZShopPackItem::ID, name);
}

std::optional<engine::ParseError> ZShopPack::LoadJSON(const Json& list) {
    mPacks.clear();
    return UpdateJSON(list);
}

std::optional<engine::ParseError> ZShopPack::UpdateJSON(const Json& list) {
    std::vector<engine::ParseError> errors;
    for (const Json& entry : engine::Items(list)) {
        const Json* id = engine::Find(entry, "_ID");
        // LoadJSON would ignore such an entry, and an empty board would be left in the list.
        if (!id) continue;
        std::shared_ptr<ZShopPackItem> board = GetShopPackByName(engine::Text(*id));
        // A new board joins mPacks before it is read, so it stays there even when its entry has an
        // error.
        if (!board) board = mPacks.emplace_back(std::make_shared<ZShopPackItem>());
        if (const auto error = board->LoadJSON(entry)) errors.push_back({board->ID + ": " + error->text});
    }
    return Reading::Together(errors);
}
