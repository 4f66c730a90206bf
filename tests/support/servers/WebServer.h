#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// What the web server of a test was asked.
struct WebQuestion {
    std::string method;
    std::string path;                            // with what follows the question mark
    std::map<std::string, std::string> headers;  // by names in capital letters
    std::string body;
};

// What it answers, and how badly.
struct WebAnswer {
    std::string body;
    int status = 200;
    std::vector<std::pair<std::string, std::string>> headers;
    // Says nothing for so long. A test that ends does not wait for it.
    double delaySeconds = 0;
    // Hangs up after so many bytes of the body, though it promised all of them.
    size_t cutAfter = std::string::npos;
    // Sends the body over and over, until the client has had enough.
    bool endless = false;
};

// Answers a range request as servers do that know them.
WebAnswer Ranged(const WebQuestion& question, const std::string& content,
                 const std::string& version = "\"1\"");

// A real web server on loopback, for one test. Every connection takes one request, on a thread of its own.
class WebServer {
public:
    using Answer = std::function<WebAnswer(const WebQuestion&)>;

    // `answer` is called on other threads, one call at a time.
    explicit WebServer(Answer answer);
    WebServer(const WebServer&) = delete;
    ~WebServer();

    // "http://127.0.0.1:port" and the path.
    std::string Url(const std::string& path) const;
    // Everything that was asked so far.
    std::vector<WebQuestion> Questions() const;
    // How many connections are open at present.
    int Connections() const { return mOpen; }

private:
    void Listen();
    void Serve(int connection);
    void Send(int connection, const WebAnswer& answer) const;

    const Answer mAnswer;
    mutable std::mutex mLock;
    std::vector<WebQuestion> mQuestions;
    std::vector<std::thread> mServing;
    std::atomic<bool> mEnds = false;
    std::atomic<int> mOpen = 0;
    int mSocket = -1;
    int mPort = 0;
    std::thread mListening;
};
