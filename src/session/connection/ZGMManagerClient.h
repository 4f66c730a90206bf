#pragma once

#include "core/web/FormData.h"
#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/scene/Component.h"

#include <deque>
#include <memory>

namespace ZClientV2 {

// The road from the game's own code to the game service: fill a request, hand it over and forget it. One
// request is under way at a time, and one answer reaches its completion in each fixed step.
//
// A request belongs to the log-in under which it was added. When that is over, it is answered with GMNotFound
// when its turn comes; the one that was under way, or whose answer still waits, is forgotten.
//
// The game always uses ZGMManagerClientV2. This class alone posts to a game controller's own address.
class ZGMManagerClient : public engine::Component {
public:
    enum class GMErrorCode {
        Success = 0,
        TimeOut = 408,
        TargetLocked = 409,
        GMNotFound = 410,
        UnknowError = -1
    };
    enum class GMManagerState { None, Waiting };

    struct GMRequest;
    struct GMResponse {
        std::shared_ptr<GMRequest> Request;
        std::string Response;  // "" when there was none
        GMErrorCode ErrorCode = GMErrorCode::Success;
    };
    // Not called when the connection or the log-in was lost: the events below tell that to everybody at once.
    using Completion = engine::Callback<const GMResponse&>;

    struct GMRequest {
        std::string RequestPath;  // "/profile"
        Completion Callback;
        FormData Payload;                            // "method" and what it needs
        std::optional<std::string> OverrideService;  // instead of the game service
        std::shared_ptr<void> CustomData;            // the caller's own
        int LoginNumber = 0;                         // set when it is added
    };

    static constexpr std::string_view ERR_ACCESSTOKENINVALID = "Access Token Invalid";
    static inline std::string GameName = "GM_VORN";

    static ZGMManagerClient* GetInstance();
    static void Init() { GetInstance(); }

    void AddRequest(std::shared_ptr<GMRequest> request);
    // Whether a request has no answer yet.
    bool IsBusy() const { return m_ProcessingRequest || !m_RequestQueue.empty(); }

    // Tells everybody, and answers true, when the answer says that the log-in has expired.
    bool CheckAccessTokenInvalid(const GMResponse& response);
    bool CheckRequestError(const GMResponse* response);

    engine::Event<> OnAccessTokenExpired;
    engine::Event<> OnRequestError;

protected:
    using RequestPointer = std::shared_ptr<GMRequest>;

    void FixedStep(float seconds) override;
    virtual void _ProcessRequest(const RequestPointer& request);
    // The request is under way, or answered at once because nobody takes it.
    void OnSent(const RequestPointer& request);
    void Refuse(const RequestPointer& request);
    void OnAnswer(const RequestPointer& request, int code, const std::string& text);

private:
    void ForgetOlderLogins();
    void HttpRequestCallback(int code, const std::string& text, const std::shared_ptr<void>& request);

    GMManagerState m_ProcessingState = GMManagerState::None;
    RequestPointer m_ProcessingRequest;
    std::deque<RequestPointer> m_RequestQueue;
    std::deque<GMResponse> m_ResponseQueue;
};

}  // namespace ZClientV2
