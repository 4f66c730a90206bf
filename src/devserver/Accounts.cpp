#include "devserver/Accounts.h"

#include "devserver/Database.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/NewPlayer.h"
#include "devserver/Secrets.h"
#include "engine/Clock.h"
#include "engine/Text.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

constexpr int64_t TokenLife = 24 * 3600 * engine::TicksPerSecond;
constexpr size_t LongestName = 128, LongestPassword = 1024;

int64_t CreateAccount(Database& database, std::string_view kind, std::string_view name,
                      std::string_view password) {
    const std::string salt = NewSecret();
    Query created(database,
                  "insert into player (kind, name, salt, password, profile) values (?, ?, ?, ?, '')"
                  " returning id",
                  {kind, name, salt, HashPassword(password, salt)});
    created.Next();
    const int64_t player = created.Integer(0);
    created.Next();
    Run(database, "update player set profile = ? where id = ?",
        {engine::WriteJson(NewProfile(player)), player});
    return player;
}

int64_t FindOrCreateAccount(Database& database, const Form& form) {
    const std::string_view kind = form["type"], name = form["userName"], password = form["pass"];
    if (name.empty() || password.empty() || kind.size() + name.size() > LongestName ||
        password.size() > LongestPassword) {
        throw Refusal{400, "This is no user name or no password."};
    }
    Query known(database, "select id, salt, password from player where kind = ? and name = ?", {kind, name});
    if (!known.Next()) return CreateAccount(database, kind, name, password);
    if (!IsSameSecret(HashPassword(password, known.Text(1)), known.Text(2))) {
        throw Refusal{401, "Wrong user name or password."};
    }
    return known.Integer(0);
}

// Clients read their account's name from the third part of the token.
Json LogIn(const Call& call) {
    const int64_t player = FindOrCreateAccount(call.database, call.form);
    const int64_t now = engine::UtcNow(), ends = now + TokenLife;
    const std::string token = Base64(NewSecret() + "|" + engine::ToText(engine::ToUnixMilliseconds(ends)) +
                                     "|" + AccountId(player));
    Run(call.database, "delete from session where ends <= ?", {now});
    Run(call.database, "insert into session (token, player, ends) values (?, ?, ?)",
        {HashSecret(token), player, ends});
    return Json(token);
}

constexpr Method Methods[] = {{"zauth", "/auth", "login", Asker::Anyone, LogIn}};

}  // namespace

std::span<const Method> AccountMethods() { return Methods; }

int64_t FindPlayer(Database& database, std::string_view token) {
    Query session(database, "select player from session where token = ? and ends > ?",
                  {HashSecret(token), engine::UtcNow()});
    // The game knows a session that is over by these words.
    if (!session.Next()) throw Refusal{403, "Access Token Invalid"};
    return session.Integer(0);
}
