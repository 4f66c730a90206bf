#include "devserver/FrontDesk.h"

#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "devserver/game/world/World.h"
#include "engine/Text.h"
#include "engine/device/Files.h"

#include <boost/json.hpp>

#include <set>

namespace devserver {

using engine::WriteJson;

namespace {

// A short answer counts as this many bytes, so that their number is bounded too.
constexpr size_t LeastWeight = 16 << 10, MostWeight = 64 << 20;
// No client asks for so long.
constexpr int64_t LifeOfAnswer = 10 * Minute;
constexpr size_t MostTicketsAtOnce = 256;
// Behind so many bytes no further answer goes along. The client asks again for what is missing.
constexpr size_t EnoughAtOnce = 1 << 20;
// The answer is there at once. A client that fails to get it tries again after twice as long, and so on.
constexpr int WaitMilliseconds = 40;

// What anybody may fetch, each kind from a folder of its own: "/pictures/pouch.png".
struct Shelf {
    std::string_view path, ending;
    const char *folder, *type;
};
constexpr Shelf Shelves[] = {{"/pictures/", ".png", "Server/Pictures", "image/png"},
                             {"/pages/", ".html", "Server/Pages", "text/html"}};

std::optional<std::string> Take(const Shelf& shelf, std::string_view name) {
    const auto isPlain = [](char letter) { return letter == '.' || (letter >= 'a' && letter <= 'z'); };
    if (!std::ranges::all_of(name, isPlain) || !name.ends_with(shelf.ending)) return std::nullopt;
    return engine::ReadFile(engine::GameFolders().content / shelf.folder / name);
}

size_t WeightOf(const std::string& answer) { return std::max(answer.size(), LeastWeight); }

}  // namespace

FrontDesk::FrontDesk(World& world, std::string address) : mWorld(world), mAddress(std::move(address)) {}

WebReply FrontDesk::Get(std::string_view path) const {
    // All content comes with the game.
    if (path == "/content/Android/info.txt") return {.body = R"({"dlc":[]})"};
    // The game adds who asks.
    path = path.substr(0, path.find('?'));
    for (const Shelf& shelf : Shelves) {
        if (!path.starts_with(shelf.path)) continue;
        if (const auto found = Take(shelf, path.substr(shelf.path.size())))
            return {.body = *found, .type = shelf.type};
    }
    return {.status = 404, .body = "There is nothing here."};
}

WebReply FrontDesk::Post(std::string_view path, std::string_view body) {
    const std::optional<Form> form = Form::Read(body);
    if (!form) return {.status = 400, .body = "This is no form."};
    if (path == "/directory") return {.body = Directory()};
    if (path == "/check_response") return CheckTickets(*form);
    Envelope answer = Answer(mWorld, path, *form);
    if (answer.isDirect) return {.body = std::move(answer.text)};
    return {.body = IssueTicket(answer.asker, std::move(answer.text))};
}

std::string FrontDesk::Directory() const {
    const std::string chat =
        engine::Replace(mAddress, "http:", "ws:") + "/socket.io/?EIO=3&transport=websocket";
    engine::JsonObject directory{{"DLC", mAddress + "/content"}, {"Push", chat}};
    const Transaction turn(mWorld.database);
    for (const auto& [key, value] : mWorld.Setting("Directory").Members()) directory[key] = *value.Raw();
    return WriteJson(directory);
}

std::string FrontDesk::IssueTicket(int64_t asker, std::string answer) {
    const std::string ticket = NewSecret();
    const std::lock_guard guard(mLock);
    Pile& pile = mPiles[asker];
    const int64_t now = mWorld.Now();
    while (!pile.tickets.empty() && now - pile.tickets.front().issued > LifeOfAnswer) ForgetOldest(pile);
    pile.tickets.push_back({ticket, now});
    pile.weight += WeightOf(answer);
    mWeight += WeightOf(answer);
    mAnswers[ticket] = std::move(answer);
    MakeRoom();
    return WriteJson({{"id", ticket}, {"rt", WaitMilliseconds}});
}

// Whoever takes the most room gives way, so a flood of questions costs nobody else an answer.
void FrontDesk::MakeRoom() {
    while (mWeight > MostWeight) {
        const auto heaviest =
            std::ranges::max_element(mPiles, {}, [](const auto& one) { return one.second.weight; });
        ForgetOldest(heaviest->second);
        if (heaviest->second.tickets.empty()) mPiles.erase(heaviest);
    }
}

void FrontDesk::ForgetOldest(Pile& pile) {
    const size_t weight = WeightOf(mAnswers.extract(pile.tickets.front().id).mapped());
    pile.tickets.pop_front();
    pile.weight -= weight;
    mWeight -= weight;
}

WebReply FrontDesk::CheckTickets(const Form& form) const {
    const std::vector<std::string_view> tickets = engine::Split(form["ids"], ',');
    if (tickets.size() > MostTicketsAtOnce) return {.status = 400, .body = "These are too many tickets."};
    return {.body = WriteJson(Collect(tickets))};
}

engine::JsonArray FrontDesk::Collect(const std::vector<std::string_view>& tickets) const {
    const std::lock_guard guard(mLock);
    engine::JsonArray answers;
    std::set<std::string_view> answered;  // a long answer is not sent hundreds of times for a short question
    size_t size = 0;
    for (const std::string_view ticket : tickets) {
        if (size >= EnoughAtOnce) break;
        if (!answered.insert(ticket).second) continue;
        const auto found = mAnswers.find(ticket);
        const bool isKnown = found != mAnswers.end();
        answers.push_back({{"s", isKnown ? 200 : 404}, {"r", isKnown ? found->second : ""}, {"t", ticket}});
        if (isKnown) size += found->second.size();
    }
    return answers;
}

}  // namespace devserver
