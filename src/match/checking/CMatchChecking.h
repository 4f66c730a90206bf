#pragma once

#include "match/checking/CheckingTypes.h"
#include "match/checking/ZSimpleHTTPServer.h"

#include <array>
#include <optional>

// Lets another machine have a recorded battle checked: it names the replay's address and gets a ticket, the
// replay is fetched and judged, and with the ticket it collects the verdict, once.
//
// The judging is not done here. A checker takes the replays with NextReplay, and reports each with
// CheckingComplete. All that is public belongs to the main thread.
class CMatchChecking final : public ZSimpleHTTPServer {
public:
    static constexpr int REQUEST_LIMIT = 3;
    // Real seconds for which a ticket waits for its checker, and a verdict for its requester.
    static constexpr double TicketLifetime = 300;

    // Replays are fetched only from these hosts, each with its port if it has one: "files.example.net:8443".
    CMatchChecking(uint16_t port, std::vector<std::string> replayHosts, std::string address = Loopback);
    ~CMatchChecking() override { Stop(); }

    // Also begins the downloads, and frees the tickets whose time is over.
    void Update() override;
    // A failed download is checked like any other text.
    void DownloadComplete(int status, const std::string& text, int ticket);

    // The replay whose turn it is, once it has come. Its ticket does not expire before the verdict.
    std::optional<std::string> NextReplay();
    void CheckingComplete(bool isCorrect);

private:
    struct Slot {
        std::optional<std::string> replay;  // none while it is free, "" during the download
        bool isDownloaded = false;          // a file may be empty, too
        VORN::EGameCheckResponse result{};
        std::optional<std::string> addressToFetch;
        std::optional<double> deadline;  // none until the download begins, and while the checker has it
    };

    std::string Process(const Request& request) override;
    std::string RequestCheck(const Query& query);
    VORN::EGameCheckResponse Remind(const Query& query);
    bool IsAllowed(std::string_view address) const;
    void Download(int ticket);
    void FreeOverdue();
    Slot& SlotOf(int ticket) { return mSlots[static_cast<size_t>(ticket)]; }

    const std::vector<std::string> mReplayHosts;
    std::mutex mLock;  // of all below
    std::array<Slot, REQUEST_LIMIT> mSlots;
    int mCurrentIndex = -1;   // the last ticket that was handed out
    int mCompleteIndex = -1;  // and the last that was checked
    bool mIsFree = true;      // the checker has nothing to do
};
