#include "devserver/Methods.h"

#include "devserver/Accounts.h"
#include "devserver/Database.h"
#include "devserver/Form.h"
#include "engine/Log.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

constexpr std::span<const Method> (*Groups[])() = {AccountMethods, ProfileMethods};

const Method& FindMethod(std::string_view path, const Form& form) {
    for (const auto group : Groups) {
        for (const Method& method : group()) {
            if (method.path == path && method.name == form["method"] && method.service == form["service"]) {
                return method;
            }
        }
    }
    const std::string asked = engine::WriteJson({form["service"], path, form["method"]});
    engine::LogWarning("the game asks for something that this server does not know: " + asked.substr(0, 200));
    throw Refusal{404, "This server cannot do that."};
}

Json Do(Database& database, std::string_view path, const Form& form) {
    const Method& method = FindMethod(path, form);
    Transaction transaction(database);
    Call call{database, form};
    if (method.asker == Asker::Player) call.player = FindPlayer(database, form["token"]);
    Json data = method.run(call);
    transaction.Commit();
    return data;
}

}  // namespace

std::string Answer(Database& database, std::string_view path, const Form& form) {
    try {
        return engine::WriteJson({{"err", 0}, {"data", Do(database, path, form)}});
    } catch (const Refusal& refusal) {
        return engine::WriteJson({{"err", refusal.error}, {"reason", refusal.reason}});
    } catch (const std::exception& error) {
        engine::LogError(std::string("the server failed: ") + error.what());
        return engine::WriteJson({{"err", 500}, {"reason", "The server could not do that."}});
    }
}
