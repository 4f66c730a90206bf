#include "devserver/Accounts.h"

#include "core/ZCrypto.h"
#include "devserver/Database.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/NewPlayer.h"
#include "devserver/Secrets.h"
#include "engine/Clock.h"
#include "engine/Text.h"

#include <boost/json.hpp>

using engine::Json;
using namespace ZCore::ZCrypto;

namespace {

constexpr int64_t TokenLife = 24 * 3600 * engine::TicksPerSecond;
constexpr size_t LongestName = 128, LongestPassword = 1024;

struct Login {
    std::string_view kind, name, password;
};

Login ReadLogin(const Form& form) {
    const Login login{form["type"], form["userName"], form["pass"]};
    if (login.name.empty() || login.password.empty() || login.kind.size() + login.name.size() > LongestName ||
        login.password.size() > LongestPassword) {
        throw Refusal{400, "This is no user name or no password."};
    }
    return login;
}

// A new one for a new account.
std::string FindSalt(Database& database, const Login& login) {
    Transaction transaction(database);
    Query known(database, "select salt from player where kind = ? and name = ?", {login.kind, login.name});
    return known.Next() ? known.Text(0) : NewSecret();
}

int64_t CreateAccount(Database& database, const Login& login, std::string_view salt, std::string_view hash) {
    Query created(database,
                  "insert into player (kind, name, salt, password, profile) values (?, ?, ?, ?, '')"
                  " returning id",
                  {login.kind, login.name, salt, hash});
    created.Next();
    const int64_t player = created.Integer(0);
    created.Next();
    Run(database, "update player set profile = ? where id = ?",
        {engine::WriteJson(NewProfile(player)), player});
    return player;
}

int64_t FindOrCreateAccount(Database& database, const Login& login, std::string_view salt, std::string hash) {
    Query known(database, "select id, salt, password from player where kind = ? and name = ?",
                {login.kind, login.name});
    if (!known.Next()) return CreateAccount(database, login, salt, hash);
    // Somebody else may have created it just now.
    if (known.Text(1) != salt) hash = HashPassword(login.password, known.Text(1));
    if (!IsSameSecret(hash, known.Text(2))) throw Refusal{401, "Wrong user name or password."};
    return known.Integer(0);
}

// Clients read their account's name from the third part of the token.
Json LogIn(const Call& call) {
    const Login login = ReadLogin(call.form);
    // Hashing is slow on purpose, so nobody waits for it.
    const std::string salt = FindSalt(call.database, login);
    const std::string hash = HashPassword(login.password, salt);
    Transaction transaction(call.database);
    const int64_t player = FindOrCreateAccount(call.database, login, salt, hash);
    const int64_t now = engine::UtcNow(), ends = now + TokenLife;
    const std::string token = Base64(NewSecret() + "|" + engine::ToText(engine::ToUnixMilliseconds(ends)) +
                                     "|" + AccountId(player));
    Run(call.database, "delete from session where ends <= ?", {now});
    Run(call.database, "insert into session (token, player, ends) values (?, ?, ?)",
        {CalculateSHA256(token), player, ends});
    transaction.Commit();
    return Json(token);
}

constexpr Method LoginMethods[] = {{"zauth", "/auth", "login", Asker::Anyone, LogIn}};

}  // namespace

std::span<const Method> AccountMethods() { return LoginMethods; }

int64_t FindPlayer(Database& database, std::string_view token) {
    Query session(database, "select player from session where token = ? and ends > ?",
                  {CalculateSHA256(token), engine::UtcNow()});
    // The game knows a session that is over by these words.
    if (!session.Next()) throw Refusal{403, "Access Token Invalid"};
    return session.Integer(0);
}
