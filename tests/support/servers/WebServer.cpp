/*
 * Serves HTTP on loopback with one listening thread and a further thread for each connection. A
 * connection is read as a single request, recorded, answered by the test's callback and closed.
 * The lock covers the record and the callback, while the flag for the end is polled by the
 * threads, so that the destructor can join them soon. Ranged() is a ready answer for callbacks
 * that serve downloads in parts.
 */
#include "support/servers/WebServer.h"

#include "engine/Text.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace {

// How long a thread may overlook that the test has ended.
constexpr int AttentionMilliseconds = 5;

// Appends whatever has arrived. False stands for a client that hung up, an error, or the receive
// timeout that Listen() sets.
bool Receive(int connection, std::string& text) {
    char piece[16384];
    const ssize_t size = recv(connection, piece, sizeof piece, 0);
    if (size <= 0) return false;
    text.append(piece, static_cast<size_t>(size));
    return true;
}

// send() may take only part of the text, so it goes on with the rest. MSG_NOSIGNAL turns a client
// that has gone into a return value; without it SIGPIPE would end the whole test process.
bool SendAll(int connection, std::string_view text) {
    while (!text.empty()) {
        const ssize_t sent = send(connection, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent <= 0) return false;
        text.remove_prefix(static_cast<size_t>(sent));
    }
    return true;
}

// Reads one request; false when the client hung up before its end.
bool ReadQuestion(int connection, WebQuestion& question) {
    std::string text;
    size_t end = 0;
    while ((end = text.find("\r\n\r\n")) == text.npos) {
        if (!Receive(connection, text)) return false;
    }
    const std::string head = engine::Replace(text.substr(0, end), "\r", "");
    const std::vector<std::string_view> lines = engine::Split(head, '\n');
    const std::vector<std::string_view> first = engine::Split(lines[0], ' ');
    if (first.size() < 2) return false;
    question.method = first[0];
    question.path = first[1];
    for (size_t i = 1; i < lines.size(); ++i) {
        // The upper bound keeps the start of the value within the line when there is no colon.
        const size_t colon = std::min(lines[i].find(':'), lines[i].size() - 1);
        question.headers[engine::ToUpper(lines[i].substr(0, colon))] =
            engine::Trim(lines[i].substr(colon + 1));
    }
    // What was read past the blank line is already the beginning of the body; 4 is the length of
    // "\r\n\r\n".
    question.body = text.substr(end + 4);
    // Without the header, the lookup adds an empty one to the question, the length is 0 and no
    // more is read.
    const auto length = engine::ParseNumber<size_t>(question.headers["CONTENT-LENGTH"]).value_or(0);
    while (question.body.size() < length) {
        if (!Receive(connection, question.body)) return false;
    }
    return true;
}

}  // namespace

WebServer::WebServer(Answer answer) : mAnswer(std::move(answer)) {
    mSocket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    // The port in the address is still 0, so the system chooses one, and getsockname writes it
    // back for Url().
    if (bind(mSocket, any, size) != 0 || listen(mSocket, 64) != 0 || getsockname(mSocket, any, &size) != 0) {
        throw std::runtime_error("no web server on loopback");
    }
    mPort = ntohs(address.sin_port);
    mListening = std::thread(&WebServer::Listen, this);
}

WebServer::~WebServer() {
    mEnds = true;
    // Listen() is what adds to mServing, so it has to end before the threads in there are walked
    // and joined.
    mListening.join();
    for (std::thread& serving : mServing) serving.join();
    close(mSocket);
}

std::string WebServer::Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(mPort) + path;
}

std::vector<WebQuestion> WebServer::Questions() const {
    const std::lock_guard guard(mLock);
    return mQuestions;
}

void WebServer::Listen() {
    while (!mEnds) {
        pollfd waiting{mSocket, POLLIN, 0};
        if (poll(&waiting, 1, AttentionMilliseconds) <= 0) continue;
        const int connection = accept(mSocket, nullptr, nullptr);
        if (connection < 0) continue;
        // So that no thread hangs on a client that stays silent, or no longer listens.
        const timeval patience{.tv_sec = 2, .tv_usec = 0};
        setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(connection, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        // Counted before the thread starts, so that Serve() cannot count down first.
        ++mOpen;
        mServing.emplace_back(&WebServer::Serve, this, connection);
    }
}

void WebServer::Serve(int connection) {
    WebQuestion question;
    if (ReadQuestion(connection, question)) {
        WebAnswer answer;
        {
            // Held during the callback too, which keeps the calls one at a time; a callback must
            // therefore not ask for Questions(). As the question is recorded before anything is
            // sent, a client that has its answer finds it there.
            const std::lock_guard guard(mLock);
            mQuestions.push_back(question);
            answer = mAnswer(question);
        }
        Send(connection, answer);
    }
    close(connection);
    --mOpen;
}

void WebServer::Send(int connection, const WebAnswer& answer) const {
    const auto begin = std::chrono::steady_clock::now() + std::chrono::duration<double>(answer.delaySeconds);
    while (std::chrono::steady_clock::now() < begin) {
        // A client that hangs up meanwhile ends the wait as well.
        pollfd client{connection, POLLIN, 0};
        if (mEnds || poll(&client, 1, AttentionMilliseconds) > 0) return;
    }
    std::string head = "HTTP/1.1 " + std::to_string(answer.status) + " -\r\nConnection: close\r\n";
    // An endless body has no length to announce; the client reads on until the connection closes.
    if (!answer.endless) head += "Content-Length: " + std::to_string(answer.body.size()) + "\r\n";
    for (const auto& [name, value] : answer.headers) head += name + ": " + value + "\r\n";
    if (!SendAll(connection, head + "\r\n")) return;
    // A body that is not endless goes out once, up to cutAfter, while the length above still names
    // all of it.
    do {
        if (!SendAll(connection, std::string_view(answer.body).substr(0, answer.cutAfter))) return;
    } while (answer.endless && !mEnds);
}

WebAnswer Ranged(const WebQuestion& question, const std::string& content, const std::string& version) {
    WebAnswer answer{.body = content, .headers = {{"ETag", version}}};
    const auto range = question.headers.find("RANGE");
    const auto condition = question.headers.find("IF-RANGE");
    if (range == question.headers.end()) return answer;
    // The client holds a part of another version, so it gets the whole content with status 200
    // instead of a rest that would not fit.
    if (condition != question.headers.end() && condition->second != version) return answer;
    // Skips the six characters of "bytes=", and stoul stops at the dash. For "bytes=4-" and ten
    // bytes of content, from is 4, the body is the last six bytes and the header says "bytes
    // 4-9/10". An end given in the request is not looked at.
    const size_t from = std::stoul(range->second.substr(6));
    if (from >= content.size()) return {.status = 416};
    answer.status = 206;
    answer.body = content.substr(from);
    answer.headers.emplace_back("Content-Range", "bytes " + std::to_string(from) + "-" +
                                                     std::to_string(content.size() - 1) + "/" +
                                                     std::to_string(content.size()));
    return answer;
}
