#pragma once

#include "engine/device/Http.h"
#include "engine/device/PartFile.h"

#include <curl/curl.h>

#include <atomic>
#include <optional>

namespace engine {

// One transfer as the worker sees it. The game only asks `done` and `progress`, may set `dropped`, and reads
// the rest once `done` is true.
class HttpTransfer {
public:
    explicit HttpTransfer(HttpQuery query) : mQuery(std::move(query)) {}
    ~HttpTransfer();

    // The handle to run; none when the query cannot be sent, and then `error` tells why.
    CURL* Begin();
    // Takes the result. False when the transfer has to begin anew.
    bool End(CURLcode result);
    // Lets go of connection and file.
    void Close();
    CURL* Handle() const { return mHandle; }

    std::atomic<bool> done = false;
    std::atomic<bool> dropped = false;
    std::atomic<float> progress = 0;

    std::string error;
    std::string body;
    std::map<std::string, std::string> headers;
    int status = 0;

private:
    // Where it may go, and how long that may take.
    void SetRoute();
    void SetListeners();
    void SetHeaders();
    void SetForm();
    // Decides at the first piece of the answer where it goes.
    bool PlaceAnswer();
    bool ContinuesPart() const;
    std::string Header(const char* name) const;

    static size_t OnHeader(char* line, size_t, size_t size, void* transfer);
    static size_t OnPiece(char* piece, size_t, size_t size, void* transfer);
    static int OnProgress(void* transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);

    const HttpQuery mQuery;
    CURL* mHandle = nullptr;
    curl_slist* mHeaderLines = nullptr;
    std::string mForm;
    std::optional<PartFile> mPart;
    uint64_t mContinuedFrom = 0;
    bool mPlaced = false;
    bool mIntoFile = false;
    char mErrorText[CURL_ERROR_SIZE] = {};
};

}  // namespace engine
