/*
 * Builds a localized line for a chat record from its type and its two names, or "" for player chat
 * and types without a case.
 */
#include "ui/screens/common/ChatNews.h"

#include "data/CLanguageManager.h"
#include "engine/Text.h"
#include "features/chat/ZChatInfo.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Plain;

std::string ChatNews(const ZChatInfo& info, std::string_view key) {
    using enum ZChatInfo::EType;
    const std::string name = Plain(info.Name()), target = Plain(info.TargetName());
    // Glues the caller's prefix to the kind: "_c_txtHUD" with "GWMatchEnd" kinds gives
    // "_c_txtHUDGWMatchEndWin". The two connection lines use fixed keys and ignore the prefix.
    const auto text = [key](std::string_view kind) { return LoadKey(std::string(key) + std::string(kind)); };
    switch (info.Type()) {
        case Connected: return LoadKey("_c_txtConnected");
        case Disconnected: return LoadKey("_c_txtDisconnected");
        case Chat: return "";
        case SummonRareChar: {
            const auto hero = CDataManager::Instance()->GetCharacterInfo(info.StringContent());
            // A hero missing from the tables still gives a line, with name and star left blank.
            return Format(text("CharacterSummon"), name, hero ? hero->Name() : "",
                          hero ? engine::ToText(hero->DefaultStar()) : "");
        }
        case GWMatchBegin: return Format(text("GWMatchBegin"), name, target);
        case GWMatchEnd:
            // An amount of 0 or less picks the losing text; 1 or more the winning one.
            return Format(text(info.IntContent() < 1 ? "GWMatchEndLose" : "GWMatchEndWin"), name, target,
                          info.IntContent());
    }
    return "";
}
