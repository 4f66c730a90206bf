#pragma once

#include "session/library/ZGameController.h"

namespace ZClientV2 {

// The twin of ZGMManagerClient for a server process: one request is under way at a time, and one answer
// reaches its completion in each fixed step. It has no events, so every request is answered, failures too.
//
// The one there is, is a ZGMManagerServerV2. This class alone posts to a game controller's own address.
class ZGMManagerServer : public engine::Component {
public:
    enum class GMErrorCode { Success = 0, TimeOut = 408, GMNotFound = 409, UnknowError = -1 };
    enum class GMManagerState { None, Waiting };

    struct GMRequest;
    struct GMResponse {
        std::shared_ptr<GMRequest> Request;
        std::string Response;  // "" when there was none
        GMErrorCode ErrorCode = GMErrorCode::Success;
    };
    struct GMRequest {
        std::string RequestPath;
        engine::Callback<const GMResponse&> Callback;
        FormData Payload;
    };
    using RequestPointer = std::shared_ptr<GMRequest>;

    static inline std::string GameName = "GM_VORN";

    static ZGMManagerServer* GetInstance();
    static void Init() { GetInstance(); }

    void AddRequest(RequestPointer request) { m_RequestQueue.push_back(std::move(request)); }
    // None, unless a derived class has chosen one: an address that is given from outside has no effect.
    std::shared_ptr<ZGameController::GameController> GetGMController() const { return m_CurrentGM; }
    void SetServerGM(std::string_view /*address*/) {}

protected:
    void FixedStep(float seconds) override;
    virtual void _ProcessRequest(const RequestPointer& request);
    // Answers at once that nobody takes it.
    static void Refuse(const RequestPointer& request);
    void OnAnswer(const RequestPointer& request, int code, const std::string& text);

    std::shared_ptr<ZGameController::GameController> m_CurrentGM;
    GMManagerState m_ProcessingState = GMManagerState::None;

private:
    void HttpRequestCallback(int code, const std::string& text, const std::shared_ptr<void>& request);

    std::deque<RequestPointer> m_RequestQueue;
    std::deque<GMResponse> m_ResponseQueue;
};

// Sends through the connector, which knows server and tickets.
class ZGMManagerServerV2 final : public ZGMManagerServer {
    void FixedStep(float seconds) override;
    void _ProcessRequest(const RequestPointer& request) override;
    void OnGMRequestCallback(ZServerRequestTypeEnum type, int code, const std::string& text);

    RequestPointer m_ProcessingRequest;
    int mSentUnder = 0;  // its log-in
};

}  // namespace ZClientV2
