/*
 * Answers game questions with what a test has set. A question gets a new ticket, which keeps the
 * result that its path has at that moment, and /check_response later trades tickets for those
 * results. One lock guards the maps, which the test's calls and Answer share.
 */
#include "support/servers/ScriptedGameServer.h"

#include "engine/Json.h"

#include <boost/json.hpp>

namespace {

std::string DecodeForm(const std::string& body) {
    std::string text;
    for (size_t i = 0; i < body.size(); ++i) {
        if (body[i] == '%') {
            // Expects two hex digits after the percent sign: "t1%2Ct2" becomes "t1,t2".
            text += static_cast<char>(std::stoi(body.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            text += body[i] == '+' ? ' ' : body[i];
        }
    }
    return text;
}

}  // namespace

// mWeb is the last member, so it starts after the lock and the maps exist and goes before they do.
ScriptedGameServer::ScriptedGameServer()
    : mWeb([this](const WebQuestion& question) { return Answer(question); }) {}

std::string ScriptedGameServer::Address() const { return mWeb.Url("").substr(7); }

void ScriptedGameServer::SetResult(const std::string& path, const std::string& envelope) {
    const std::lock_guard guard(mLock);
    mResults[path] = envelope;
}

void ScriptedGameServer::SetWait(const std::string& rt) {
    const std::lock_guard guard(mLock);
    mWait = rt;
}

void ScriptedGameServer::Next(const std::string& path, WebAnswer answer) {
    const std::lock_guard guard(mLock);
    mNext[path].push_back(std::move(answer));
}

std::vector<std::string> ScriptedGameServer::Forms(const std::string& path) const {
    std::vector<std::string> forms;
    for (const WebQuestion& question : mWeb.Questions()) {
        if (question.path == path) forms.push_back(DecodeForm(question.body));
    }
    return forms;
}

WebAnswer ScriptedGameServer::Answer(const WebQuestion& question) {
    const std::lock_guard guard(mLock);
    // Looked at first for any path, so Next can replace an answer of /check_response too.
    std::deque<WebAnswer>& next = mNext[question.path];
    if (!next.empty()) {
        WebAnswer answer = std::move(next.front());
        next.pop_front();
        return answer;
    }
    if (question.path != "/check_response") {
        const std::string ticket = "t" + std::to_string(mTickets.size() + 1);
        std::string& result = mResults[question.path];
        if (result.empty()) result = R"({"err":0,"data":")" + question.path + "\"}";
        mTickets[ticket] = result;
        // The wait goes in without quotes: {"id":"t1","rt":0}.
        return {.body = R"({"id":")" + ticket + R"(","rt":)" + mWait + "}"};
    }
    engine::JsonArray results;
    const std::string form = DecodeForm(question.body);
    // Drops "ids=", which the form must begin with; an unknown ticket gets an empty result.
    for (const std::string_view ticket : engine::Split(std::string_view(form).substr(4), ',')) {
        results.push_back({{"s", 200}, {"t", ticket}, {"r", mTickets[std::string(ticket)]}});
    }
    return {.body = engine::WriteJson(results)};
}
