/*
 * Logs players in by kind, name and password, creates the account at the first log-in, and later
 * finds the session behind a token. LogIn fetches the salt in a short transaction, hashes without
 * holding a turn, then opens a Turn in which it looks the account up again, writes the session and
 * commits. The session table keeps the SHA-256 of a token instead of the token, so SessionKey and
 * FindSession must hash in the same way as LogIn.
 */
#include "devserver/Accounts.h"

#include "core/crypto/ZCrypto.h"
#include "devserver/Database.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Turn.h"
#include "engine/Clock.h"
#include "engine/Text.h"

#include <boost/json.hpp>

namespace devserver {

using engine::Json;
using namespace ZCore::ZCrypto;

namespace {

constexpr int64_t TokenLife = 24 * 3600 * engine::TicksPerSecond;
// The kind and the name share the first limit: "facebook" takes 8 of the 128 and leaves 120 for
// the name.
constexpr size_t LongestName = 128, LongestPassword = 1024;

// These are only views, so the form they come from must outlive them.
struct Login {
    std::string_view kind, name, password;
};

Login ReadLogin(const Form& form) {
    const Login login{form["type"], form["userName"], form["pass"]};
    constexpr std::string_view Kinds[] = {"anonymous", "email", "facebook", "tavi"};
    if (std::ranges::count(Kinds, login.kind) == 0) throw Refusal{400, "Nobody can log in this way."};
    if (login.name.empty() || login.password.empty() || login.kind.size() + login.name.size() > LongestName ||
        login.password.size() > LongestPassword) {
        throw Refusal{400, "This is no user name or no password."};
    }
    return login;
}

// The salt of the account's password, or a new one when there is no such account yet.
std::string FindSalt(Database& database, const Login& login) {
    // Nothing is written, so this ends without Commit, and the database is free again before the
    // hashing begins.
    Transaction transaction(database);
    Query known(database, "select salt from player where kind = ? and name = ?", {login.kind, login.name});
    return known.Next() ? known.Text(0) : NewSecret();
}

int64_t CreateAccount(World& world, const Login& login, std::string_view salt, std::string_view hash) {
    // The rivals have the numbers below 0.
    Query next(world.database, "select 1 + ifnull(max(id), 0) from player where id > 0");
    // With no players yet, max is null and the first account gets 1; after 7 comes 8.
    next.Next();
    const int64_t id = next.Integer(0);
    // The row comes first, because rows in mail and session must refer to a player that exists.
    Run(world.database,
        "insert into player (id, kind, name, salt, password, profile) values (?, ?, ?, ?, ?, '')",
        {id, login.kind, login.name, salt, hash});
    Player& player = world.Welcome(id);
    player.Notes()["since"] = world.Now();
    WelcomeByMail(player);
    if (world.onNewPlayer) world.onNewPlayer(player);
    return id;
}

int64_t FindOrCreateAccount(World& world, const Login& login, std::string_view salt, std::string hash) {
    Query known(world.database, "select id, salt, password from player where kind = ? and name = ?",
                {login.kind, login.name});
    if (!known.Next()) return CreateAccount(world, login, salt, hash);
    // Somebody else may have created it just now.
    if (known.Text(1) != salt) hash = HashPassword(login.password, known.Text(1));
    if (!IsSameSecret(hash, known.Text(2))) throw Refusal{401, "Wrong user name or password."};
    return known.Integer(0);
}

// Clients read their account's name from the third part of the token.
Json LogIn(Call& call) {
    const Login login = ReadLogin(call.form);
    // Hashing is slow on purpose, so nobody waits for it.
    const std::string salt = FindSalt(call.world.database, login);
    const std::string hash = HashPassword(login.password, salt);
    Turn turn(call.world);
    const int64_t player = FindOrCreateAccount(call.world, login, salt, hash);
    // The table keeps ticks, the token milliseconds.
    const int64_t now = engine::FromUnixMilliseconds(call.world.Now()), ends = now + TokenLife;
    const std::string token = Base64(NewSecret() + "|" + engine::ToText(engine::ToUnixMilliseconds(ends)) +
                                     "|" + AccountId(player));
    // A session that ends right now is over, which agrees with FindSession. Its row in seen goes
    // with it by cascade.
    Run(call.world.database, "delete from session where ends <= ?", {now});
    Run(call.world.database, "insert into session (token, player, ends) values (?, ?, ?)",
        {CalculateSHA256(token), player, ends});
    turn.Commit();
    call.player = player;
    return Json(token);
}

constexpr Method LoginMethods[] = {{"zauth", "/auth", "login", Asker::Anyone, LogIn}};

}  // namespace

std::span<const Method> AccountMethods() { return LoginMethods; }

std::string SessionKey(const Form& form) { return CalculateSHA256(form["token"]); }

Session FindSession(World& world, std::string_view token) {
    Query session(world.database, "select player, ends from session where token = ? and ends > ?",
                  {CalculateSHA256(token), engine::FromUnixMilliseconds(world.Now())});
    RequireLogIn(session.Next());
    // The end goes back from ticks to the milliseconds of the world's clock.
    return {session.Integer(0), engine::ToUnixMilliseconds(session.Integer(1))};
}

}  // namespace devserver
