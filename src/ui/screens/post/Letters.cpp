/*
 * Reads what a letter carries: its title and words in the player's language, the pictures and
 * amounts of its gift, whether the gems in it fit, and the call that claims it. The list of items
 * is packed into one text, which ReadItems takes apart both for the pictures and for the count of
 * gems. The mailbox and the opened letter both ask HasRoomFor before they claim with ClaimOf and
 * ArgumentsOf.
 */
#include "ui/screens/post/Letters.h"

#include "core/Value.h"
#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/gems/ZArtisan.h"
#include "model/items/ZItemInfo.h"
#include "session/connection/ZServerConnector.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Json;

namespace Letters {

namespace {

constexpr std::string_view ItemList = "ListItem";

// Holds views into the text that was split, so that text must outlive the entries.
struct ItemEntry {
    std::string_view id;
    std::string_view amount = "1";

    bool IsGem() const { return id.find("gem") != id.npos; }
};

// "itm_11@2|pot_001_01"
std::vector<ItemEntry> ReadItems(std::string_view list) {
    // The example gives itm_11 with amount 2 and pot_001_01 with the default 1. Entries without an
    // id, as after a trailing bar, are skipped.
    std::vector<ItemEntry> items;
    for (const std::string_view entry : engine::Split(list, '|')) {
        const std::vector<std::string_view> parts = engine::Split(entry, '@');
        if (parts[0].empty()) continue;
        items.push_back({parts[0]});
        if (parts.size() > 1) items.back().amount = parts[1];
    }
    return items;
}

// "gem_a@3|itm_11@2|gem_b" counts 3 + 1 = 4. An amount that is no number adds nothing.
int CountGems(const Letter& letter) {
    const Json* list = letter.ExtraData ? engine::Find(*letter.ExtraData, ItemList) : nullptr;
    int gems = 0;
    // The text is declared in the loop's head so that it lives as long as the entries that point
    // into it.
    for (const std::string text = list ? engine::Text(*list) : ""; const ItemEntry& item : ReadItems(text)) {
        if (item.IsGem()) gems += engine::ParseNumber<int>(item.amount).value_or(0);
    }
    return gems;
}

}  // namespace

std::string TitleOf(const Letter& letter) {
    if (!letter.Loc) return LoadKey(letter.Title);
    // The key ends in the lower-case name of the language. If it is missing, title_def is tried,
    // and then Title as a language key.
    const std::string own = "title_" + engine::ToLower(engine::EnumName(CLanguageManager::defaultLanguage));
    const Json* title = engine::Find(*letter.Loc, own);
    if (!title) title = engine::Find(*letter.Loc, "title_def");
    return title ? engine::Text(*title) : LoadKey(letter.Title);
}

std::string ContentOf(const Letter& letter) {
    if (!letter.Arg) return LoadKey(letter.Content);
    std::map<std::string, Value> values;
    for (const auto& [name, value] : engine::Members(*letter.Arg))
        values.emplace(std::string(name), engine::Text(value));
    // The arguments are filled in first, so the conversion of keys works on the text with their
    // values already in it.
    return CGameUtility::ConvertLocalizedKeysInString(
        CGameUtility::ExpandStringMacroWithLoc(LoadKey(letter.Content), values, "_loc."));
}

std::vector<Attachment> AttachmentsOf(const Letter& letter) {
    CDataManager* tables = CDataManager::Instance();
    std::vector<Attachment> attachments;
    // ExtraData must be set here, while CountGems accepts a letter without it.
    for (const auto& [name, value] : engine::Members(*letter.ExtraData)) {
        const std::string text = engine::Text(value);
        // This one member may become many attachments; any other becomes one, except VipPoint,
        // which is not shown.
        if (name == ItemList) {
            for (const ItemEntry& item : ReadItems(text)) {
                const auto info = tables->GetItemInfo(item.id);
                // An item that the tables do not know keeps its place and amount, without a
                // picture.
                attachments.push_back({info ? info->Avatar() : nullptr, std::string(item.amount)});
            }
        } else if (name != "VipPoint") {
            attachments.push_back(
                {CUxAssetManager::LoadAvatar(tables->GeneralInfo().Mapping.Map(name)), text});
        }
    }
    return attachments;
}

bool HasRoomFor(const Letter& letter) {
    const int gems = CountGems(letter);
    ZArtisan* artisan = ZArtisan::Instance();
    // With 98 gems and a limit of 100, two more fit and three do not. A letter without gems passes
    // even when the store is full.
    return gems < 1 || artisan->GemCount() + gems <= artisan->MaxGemContain();
}

EOnlineAction ClaimOf(const Letter& letter) {
    return letter.IsGlobalMessage ? EOnlineAction::MailGiftRecieveGlobal : EOnlineAction::MailGiftRecieve;
}

engine::JsonObject ArgumentsOf(const Letter& letter) {
    // The token is read when the claim is made, so it is the current one and not that of the time
    // the letter was loaded.
    return {{"msgID", letter.ID}, {"token", ZClientV2::ZServerConnector::GetInstance()->AccessToken()}};
}

}  // namespace Letters
