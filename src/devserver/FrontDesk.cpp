#include "devserver/FrontDesk.h"

#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "engine/Text.h"

#include <boost/json.hpp>

using engine::WriteJson;

namespace {

constexpr size_t MostAnswers = 4096;
constexpr size_t MostTicketsAtOnce = 256;
// The answer is there at once. A client that fails to get it tries again after twice as long, and so on.
constexpr int WaitMilliseconds = 40;

}  // namespace

FrontDesk::FrontDesk(Database& database, std::string address)
    : mDatabase(database), mAddress(std::move(address)) {}

WebReply FrontDesk::Get(std::string_view path) const {
    // All content comes with the game.
    if (path == "/content/Android/info.txt") return {.body = R"({"dlc":[]})"};
    return {.status = 404, .body = "There is nothing here."};
}

WebReply FrontDesk::Post(std::string_view path, std::string_view body) {
    const std::optional<Form> form = Form::Read(body);
    if (!form) return {.status = 400, .body = "This is no form."};
    if (path == "/directory") return {.body = Directory()};
    if (path == "/check_response") return CheckTickets(*form);
    return {.body = IssueTicket(Answer(mDatabase, path, *form))};
}

std::string FrontDesk::Directory() const {
    const std::string chat =
        engine::Replace(mAddress, "http:", "ws:") + "/socket.io/?EIO=3&transport=websocket";
    const engine::JsonArray servers{{{"logicname", GameName}, {"displayname", "Home"}, {"default", true}}};
    return WriteJson({{"DLC", mAddress + "/content"}, {"Push", chat}, {"ServerList", servers}});
}

std::string FrontDesk::IssueTicket(std::string answer) {
    if (mTickets.size() == MostAnswers) {
        mAnswers.erase(mTickets.front());
        mTickets.pop_front();
    }
    mTickets.push_back(NewSecret());
    mAnswers[mTickets.back()] = std::move(answer);
    return WriteJson({{"id", mTickets.back()}, {"rt", WaitMilliseconds}});
}

WebReply FrontDesk::CheckTickets(const Form& form) const {
    const std::vector<std::string_view> tickets = engine::Split(form["ids"], ',');
    if (tickets.size() > MostTicketsAtOnce) return {.status = 400, .body = "These are too many tickets."};
    engine::JsonArray answers;
    for (const std::string_view ticket : tickets) {
        const auto found = mAnswers.find(ticket);
        const bool isKnown = found != mAnswers.end();
        answers.push_back({{"s", isKnown ? 200 : 404}, {"r", isKnown ? found->second : ""}, {"t", ticket}});
    }
    return {.body = WriteJson(answers)};
}
