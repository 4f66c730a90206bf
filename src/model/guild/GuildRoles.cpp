/*
 * Turns a guild role into the text that the player's language has for it.
 */
#include "model/guild/GuildRoles.h"

#include "data/CLanguageManager.h"

std::string GuildRoles::NameOf(std::string_view role) {
    if (role == Admin) return CLanguageManager::LoadKey("_g_txtAdmin");
    return CLanguageManager::LoadKey(role == Senior ? "_g_txtSenior" : "_g_txtJunior");
}
