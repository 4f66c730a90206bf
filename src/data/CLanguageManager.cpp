/*
 * Keeps one table of texts by key, read from the JSON configuration of a language, and looks up
 * keys in it. A lookup that finds the table empty first loads the language stored in CUserCache.
 * Loading does not redraw labels: RefreshLocalize must follow for those on the screen to change.
 */
#include "data/CLanguageManager.h"

#include "data/CDlcUtility.h"
#include "data/CUserCache.h"
#include "data/CUxTextUtility.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/templates/Caption.h"

#include <boost/json.hpp>

namespace CLanguageManager {

namespace {

struct Languages : engine::Singleton<Languages> {
    // The next start finds it as the first did.
    ~Languages() { defaultLanguage = VORN::ELanguage::VI; }

    engine::JsonObject table;
    std::string fault;  // the last that was told: a table that stays empty is read again for each text
    std::vector<engine::Ref<CUxTextUtility>> labels;
};

}  // namespace

void LoadLanguage(VORN::ELanguage language) {
    Languages& languages = *Languages::Instance();
    languages.table.clear();
    const std::string path = "Configs/Localization/" + engine::ToLower(engine::EnumName(language));
    std::string fault;
    // A missing configuration reads as "{}", so it leaves the table empty without an error; only
    // text that does not parse sets the fault.
    std::optional<engine::Json> read = engine::ParseJson(CDlcUtility::GetConfig(path).value_or("{}"), &fault);
    if (read && read->is_object()) languages.table = std::move(read->get_object());
    // The exchange remembers the new fault while comparing it with the last, so the same one is
    // logged once in a row.
    if (!read && std::exchange(languages.fault, fault) != fault) engine::LogError(path + ": " + fault);
    defaultLanguage = language;
    CUserCache::SetDefaultLanguage(language);
}

void LoadDefaultLanguage() { LoadLanguage(CUserCache::GetDefaultLanguage()); }

bool IsLanguageLoaded() { return !Languages::Instance()->table.empty(); }

std::string LoadKey(std::string_view key) {
    if (!IsLanguageLoaded()) LoadDefaultLanguage();
    const engine::Json* text = engine::Find(Languages::Instance()->table, key);
    // A JSON null counts as no text and gives the key back.
    return text && !text->is_null() ? engine::Text(*text) : std::string(key);
}

void AddLocalize(CUxTextUtility* label) { Languages::Instance()->labels.emplace_back(label); }

// Takes out one entry, so a label that was added twice stays registered once.
void RemoveLocalize(CUxTextUtility* label) {
    auto& labels = Languages::Instance()->labels;
    const auto found = std::ranges::find(labels, label);
    if (found != labels.end()) labels.erase(found);
}

void RemoveAllLocalize() { Languages::Instance()->labels.clear(); }

void RefreshLocalize() {
    // A label that is shown anew may register others.
    const std::vector<engine::Ref<CUxTextUtility>> labels = Languages::Instance()->labels;
    for (const engine::Ref<CUxTextUtility>& label : labels) {
        if (label) label->LocalizeText();
    }
    // The captions of templates follow.
    engine::SetTranslator([](std::string_view key) { return LoadKey(key); });
}

}  // namespace CLanguageManager
