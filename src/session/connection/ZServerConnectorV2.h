#pragma once

#include "session/connection/ZServerConnector.h"

namespace ZClientV2 {

// The server answers a question with a ticket: an ID and a waiting time. The connector keeps the tickets,
// asks for the answers of all that are due in one transfer, and gives a ticket up after six vain checks.
class ZServerConnectorV2 : public ZServerConnector {
public:
    // Names client version and system nowhere.
    bool Login(SNSType type, const std::string& userName, const std::string& password,
               const std::string& gameName, const FormData::Value& cp, const FormData::Value& os,
               RequestCallback callback) override;

protected:
    void FixedStep(float seconds) override;
    void Send(const std::string& url, FormData form, ZServerConnector::ZServerRequest request) override;

private:
    enum class RequestState { None, WaitingResponse, Complete };

    struct ZServerRequest : ZServerConnector::ZServerRequest {
        void RaiseResponse(int code, const std::string& text);
        void IncFailedTime() { ++FailedTime; }
        bool CanRetry() const { return FailedTime < 6; }
        // Waits twice as long as before.
        void Retry();
        void WaitForCheck();

        std::string URL;
        int64_t Sent = 0;  // real milliseconds, as the other times
        RequestState State = RequestState::None;
        std::string ResponeTicket;
        int RT = 0;  // the wait before the next check
        int64_t TimeToCheck = 0;
        int FailedTime = 0;  // vain checks
    };
    using RequestPointer = std::shared_ptr<ZServerRequest>;

    void _ZServerRequestCallback(int code, const std::string& text, const std::shared_ptr<void>& request);
    void _ProccessTicket(int code, const std::string& text, const RequestPointer& request);
    bool AreOver(const std::vector<RequestPointer>& requests) const;
    void _ProcessQueue();
    void _GetResponse(const std::string& tickets);
    void _ZServerCheckResponseCallback(int code, const std::string& text);
    // False for anything that is no answer to a check.
    bool TakeResults(const std::string& text);
    void TakeResult(int status, const std::string& text, const std::string& ticket);
    void _GatherResult(const std::string& text, const ZServerRequest& request);
    void CheckRetry(const RequestPointer& request);
    std::vector<RequestPointer>::iterator GetCheckingRequestByTicket(std::string_view ticket);
    // A check's answer without what only the players who log in may know.
    std::string ForLog(const std::string& text);

    std::vector<RequestPointer> m_CheckingRequest;      // the check under way
    std::deque<RequestPointer> m_WaitingToCheckTicket;  // in the order of their arrival
    int64_t m_CheckSent = 0;
};

}  // namespace ZClientV2
