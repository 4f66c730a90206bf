/*
 * Runs web transfers on one worker thread around a curl multi handle, and converts text to and
 * from its URL form. A started query becomes an HttpTransfer that the worker and the game's
 * HttpHandle share: it waits in a locked list until the thread is woken, begins it and drives it
 * to its end. The two sides then speak through atomics: the thread sets `done` once the results
 * are in place, and the handle sets `dropped` when the game lets go.
 */
#include "engine/device/Http.h"

#include "engine/Singleton.h"
#include "engine/device/HttpTransfer.h"

#include <curl/curl.h>
#include <signal.h>

#include <charconv>
#include <mutex>
#include <thread>

namespace engine {

namespace {

// Milliseconds; transfers that run and Wake() end it earlier.
constexpr int LongestSleep = 60'000;

using TransferPointer = std::shared_ptr<HttpTransfer>;

// Runs all transfers on one thread, name look-ups and files included, so that no frame ever waits for them.
class HttpWorker : public Singleton<HttpWorker> {
public:
    HttpWorker();
    ~HttpWorker();

    void Start(TransferPointer transfer);
    // The one call on the multi handle that other threads may make while the worker uses it. If no
    // poll is sleeping, the next one returns at once, so no wake-up is lost.
    void Wake() { curl_multi_wakeup(mTransfers); }

    bool IsBusy() const;

private:
    void Run();
    void DropUnwanted();
    void BeginNew();
    void Begin(const TransferPointer& transfer);
    void TakeResults();

    CURLM* const mTransfers;
    mutable std::mutex mLock;
    std::vector<TransferPointer> mNew;                  // under the lock
    std::vector<TransferPointer> mRunning;              // the thread's own
    // Weak, so that being listed here does not keep an ended transfer and its body alive.
    std::vector<std::weak_ptr<HttpTransfer>> mStarted;  // under the lock
    std::atomic<bool> mEnds = false;
    // Declared last, because members are initialised in this order and Run uses the others from
    // its first moment.
    std::thread mThread;
};

CURLM* NewTransfers() {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    return ready == CURLE_OK ? curl_multi_init() : nullptr;
}

HttpWorker::HttpWorker() : mTransfers(NewTransfers()), mThread(&HttpWorker::Run, this) {}

HttpWorker::~HttpWorker() {
    mEnds = true;
    Wake();
    mThread.join();
    // After the join this thread may touch the worker's own list. Transfers still in mNew have no
    // handle yet; they too must be marked done, or whoever holds one would wait forever.
    mRunning.insert(mRunning.end(), mNew.begin(), mNew.end());
    for (const TransferPointer& transfer : mRunning) {
        curl_multi_remove_handle(mTransfers, transfer->Handle());
        transfer->Close();
        transfer->error = "the game has ended";
        transfer->done = true;
    }
    curl_multi_cleanup(mTransfers);
}

bool HttpWorker::IsBusy() const {
    const std::lock_guard guard(mLock);
    return std::ranges::any_of(mStarted, [](const auto& started) {
        const TransferPointer transfer = started.lock();
        return transfer && !transfer->done && !transfer->dropped;
    });
}

void HttpWorker::Start(TransferPointer transfer) {
    {
        const std::lock_guard guard(mLock);
        // Forgets transfers that nobody holds any longer, which keeps the list from growing with
        // each start.
        std::erase_if(mStarted, [](const auto& started) { return started.expired(); });
        mStarted.push_back(transfer);
        mNew.push_back(std::move(transfer));
    }
    Wake();
}

void HttpWorker::Run() {
    // A server that hangs up must not end the game.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    // Blocked for this thread only; writing to a closed connection then fails with an error that
    // curl can report.
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    while (!mEnds) {
        DropUnwanted();
        BeginNew();
        int running = 0;
        curl_multi_perform(mTransfers, &running);
        TakeResults();
        // Sleeps until a socket is ready, curl's own timer is due or Wake() is called. Flags and
        // new transfers are looked at only at the top of the loop, so whoever changes them has to
        // wake it.
        curl_multi_poll(mTransfers, nullptr, 0, LongestSleep, nullptr);
    }
}

void HttpWorker::DropUnwanted() {
    std::erase_if(mRunning, [this](const TransferPointer& transfer) {
        if (!transfer->dropped) return false;
        // A handle must leave the multi handle before Close() cleans it up.
        curl_multi_remove_handle(mTransfers, transfer->Handle());
        transfer->Close();
        return true;
    });
}

void HttpWorker::BeginNew() {
    std::vector<TransferPointer> added;
    {
        const std::lock_guard guard(mLock);
        // Swapped out so that the lock is free again before Begin opens files; Start would
        // otherwise wait for the disk.
        added.swap(mNew);
    }
    for (const TransferPointer& transfer : added) {
        if (!transfer->dropped) Begin(transfer);
    }
}

void HttpWorker::Begin(const TransferPointer& transfer) {
    if (CURL* handle = transfer->Begin()) {
        curl_multi_add_handle(mTransfers, handle);
        mRunning.push_back(transfer);
    } else {
        transfer->Close();
        transfer->done = true;
    }
}

void HttpWorker::TakeResults() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(mTransfers, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Read before the handle is removed, since the message does not survive that.
        const CURLcode result = message->data.result;
        CURL* const handle = message->easy_handle;
        const auto found =
            std::find_if(mRunning.begin(), mRunning.end(),
                         [handle](const TransferPointer& transfer) { return transfer->Handle() == handle; });
        // A copy, because erasing takes away the list's own pointer while the transfer is still
        // needed below.
        const TransferPointer transfer = *found;
        mRunning.erase(found);
        curl_multi_remove_handle(mTransfers, handle);
        if (transfer->End(result)) {
            transfer->Close();
            // Set last: from here on the game reads error, body, headers and status without a
            // lock.
            transfer->done = true;
        } else {
            Begin(transfer);
            // The new handle has not been performed yet; this keeps the coming poll from delaying
            // it.
            Wake();
        }
    }
}

// What the game holds of a transfer.
class HttpHandle : public HttpRequest {
public:
    explicit HttpHandle(TransferPointer transfer) : mTransfer(std::move(transfer)) {}
    HttpHandle(const HttpHandle&) = delete;
    // Only leaves a note. The worker's own pointer keeps the transfer alive until its thread has
    // taken the handle out of curl.
    ~HttpHandle() override {
        mTransfer->dropped = true;
        if (HttpWorker* worker = HttpWorker::Existing()) worker->Wake();
    }

    bool Done() const override { return mTransfer->done; }
    float Progress() const override { return mTransfer->progress; }
    const std::string& Error() const override { return Result().error; }
    int Status() const override { return Result().status; }
    const std::string& Body() const override { return Result().body; }
    const std::map<std::string, std::string>& Headers() const override { return Result().headers; }

private:
    // Until the transfer is done the thread may be writing the results, so callers get an empty
    // transfer instead: status 0, no error, no body.
    const HttpTransfer& Result() const {
        static const HttpTransfer none{{}};
        return Done() ? *mTransfer : none;
    }

    const TransferPointer mTransfer;
};

HttpLine* chosenLine = nullptr;

}  // namespace

std::shared_ptr<HttpRequest> StartHttp(HttpQuery query) {
    return chosenLine ? chosenLine->Start(std::move(query)) : HttpLine().Start(std::move(query));
}

void SetHttpLine(HttpLine* line) { chosenLine = line; }

std::shared_ptr<HttpRequest> HttpLine::Start(HttpQuery query) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(query));
    HttpWorker::Instance()->Start(transfer);
    return std::make_shared<HttpHandle>(std::move(transfer));
}

bool IsHttpUnderWay() {
    const HttpWorker* worker = HttpWorker::Existing();
    return worker && worker->IsBusy();
}

std::string UrlEncode(std::string_view text) {
    static constexpr std::string_view Digits = "0123456789ABCDEF";
    static constexpr std::string_view Plain =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789*-._";
    std::string encoded;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (Plain.find(c) != Plain.npos) {
            encoded += c;
        } else if (c == ' ') {
            encoded += '+';
        } else {
            // A slash is 0x2F, so its halves 2 and 15 give "%2F". The unsigned byte matters: a
            // negative char would give an index outside the digits.
            encoded += {'%', Digits[byte >> 4], Digits[byte & 15]};
        }
    }
    return encoded;
}

std::optional<std::string> UrlDecode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            decoded += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        const char* const end = digits.data() + digits.size();
        // Both digits must be used up: "%4G" stops after the 4 and "%4" is too short, so each
        // gives none.
        if (digits.size() < 2 || std::from_chars(digits.data(), end, byte, 16).ptr != end)
            return std::nullopt;
        decoded += static_cast<char>(byte);
        i += 2;
    }
    return decoded;
}

}  // namespace engine
