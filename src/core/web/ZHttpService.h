#pragma once

#include "core/web/FormData.h"
#include "engine/Callback.h"
#include "engine/scene/Component.h"

#include <deque>
#include <functional>
#include <memory>

namespace engine {
class HttpRequest;
}

namespace ZClientV2 {

// The game's one road to web servers. Requests wait in a row, one transfer runs at a time, and each request
// is answered exactly once, in a fixed step. Only a transfer that nobody waits for lets the next one begin
// before it has ended.
class ZHttpService : public engine::Component {
public:
    enum class HTTPRequestMethod { GET, POST };

    // Gets 200 and the answer, or 408 and why there is none; then what the request carried with it.
    using HTTPCallback = engine::Callback<int, const std::string&, const std::shared_ptr<void>&>;

    struct HTTPRequestData {
        static constexpr int MAX_RETRY_TIME_LEFT = 2;

        HTTPRequestData(std::string url, HTTPRequestMethod method, HTTPCallback callback)
            : URL(std::move(url)), Method(method), Callback(std::move(callback)) {}
        HTTPRequestData(std::string url, HTTPRequestMethod method, FormData payload, HTTPCallback callback)
            : URL(std::move(url)), Method(method), Data(std::move(payload)), Callback(std::move(callback)) {}

        // The fields that are sent.
        std::vector<std::pair<std::string, std::string>> GetPayload() const;
        std::string GetMethod() const { return Method == HTTPRequestMethod::GET ? "get" : "post"; }

        std::string URL;
        HTTPRequestMethod Method;
        FormData Data;
        HTTPCallback Callback;
        int RetryTimes = MAX_RETRY_TIME_LEFT;  // for the caller: nothing is sent twice by itself
        bool FollowsRedirections = true;
        std::shared_ptr<void> CustomData;
        std::function<bool()> IsOver;  // whether nobody waits for the answer any more
    };

    // Real seconds that a transfer may take.
    static constexpr double LIMIT_HTTP_REQUEST_SEC = 20;
    // Bytes, packed and unpacked.
    static constexpr size_t LargestAnswer = 16 << 20;

    static ZHttpService* GetInstance();

    void AddRequest(HTTPRequestData request);

    // False while a transfer is under way.
    bool IsAvailble() const { return m_Availble; }
    void _SetLock() { m_Availble = false; }
    void _ReleaseLock() { m_Availble = true; }

protected:
    void FixedStep(float seconds) override;

private:
    struct ResponseData {
        int ResultCode;
        std::string Result;
        HTTPCallback Callback;
        std::shared_ptr<void> CustomData;
    };

    void _ResponseProcess();
    void _PerformRequest(HTTPRequestData request);
    engine::Routine WaitForRequest(HTTPRequestData request, std::shared_ptr<engine::HttpRequest> transfer);
    static std::string GZipDecode(const engine::HttpRequest& transfer);

    std::deque<HTTPRequestData> m_RequestQueue;
    std::deque<ResponseData> m_ResponseData;
    std::vector<std::pair<std::string, std::string>> m_Headers{{"Accept-Encoding", "gzip"}};
    bool m_Availble = true;
};

}  // namespace ZClientV2
