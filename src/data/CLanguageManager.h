#pragma once

#include "data/SettingTypes.h"
#include "engine/Text.h"

#include <string>
#include <string_view>

class CUxTextUtility;

// Texts of the player's language, by their keys.
namespace CLanguageManager {

// The language that was loaded last.
inline VORN::ELanguage defaultLanguage = VORN::ELanguage::VI;

// Makes it the player's language, for the next start too.
void LoadLanguage(VORN::ELanguage language);
void LoadDefaultLanguage();
bool IsLanguageLoaded();
// The key itself when the language has no text for it.
std::string LoadKey(std::string_view key);
// With its braces filled: LoadKey("_mail_gifts", count).
template <class... Values>
std::string LoadKey(std::string_view key, const Values&... values) {
    return engine::Format(LoadKey(key), values...);
}

// Labels that change with the language.
void AddLocalize(CUxTextUtility* label);
void RemoveLocalize(CUxTextUtility* label);
void RemoveAllLocalize();
// Shows everything that is on the screen in the present language.
void RefreshLocalize();

}  // namespace CLanguageManager
