/*
 * Carries out one query with a curl easy handle. Begin opens the part file if the answer goes to
 * one, and sets the options; while curl runs, the static callbacks gather headers, put the answer
 * into the body or the part file, and report progress. End turns the outcome into status and
 * error, or clears the attempt so that Begin can be called again. The first error text that is set
 * is the one kept at the end.
 */
#include "engine/device/HttpTransfer.h"

#include "engine/Text.h"

#include <fmt/format.h>

namespace engine {

namespace {

constexpr long ConnectSeconds = 15;
// A connection on which nothing moves for so long is dead.
constexpr long SilentSeconds = 30;
constexpr long LongestRedirection = 5;

enum Status { PartialContent = 206, FirstRedirection = 300, FirstFailure = 400, RangeNotSatisfiable = 416 };

bool HasControlCharacter(std::string_view text) {
    // Compared as unsigned, so that the bytes of UTF-8 letters, negative as plain chars, are let
    // through.
    return std::any_of(text.begin(), text.end(), [](char c) { return static_cast<unsigned char>(c) < ' '; });
}

int StatusOf(CURL* handle) {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

}  // namespace

HttpTransfer::~HttpTransfer() { Close(); }

// May be called repeatedly. The handle goes first because curl does not copy the header lines it
// was given.
void HttpTransfer::Close() {
    if (mHandle) curl_easy_cleanup(mHandle);
    mHandle = nullptr;
    curl_slist_free_all(mHeaderLines);
    mHeaderLines = nullptr;
    mPart.reset();
}

CURL* HttpTransfer::Begin() {
    for (const auto& [name, value] : mQuery.headers) {
        if (HasControlCharacter(name) || HasControlCharacter(value))
            error = "a header has more than one line";
    }
    if (!mQuery.file.empty()) {
        mPart.emplace(mQuery.file);
        if (!mPart->Open()) error = "cannot write " + mQuery.file;
    }
    if (!error.empty()) return nullptr;
    mHandle = curl_easy_init();
    if (!mHandle) {
        error = "no transfer possible";
        return nullptr;
    }
    SetRoute();
    SetListeners();
    SetForm();
    SetHeaders();
    return mHandle;
}

void HttpTransfer::SetRoute() {
    curl_easy_setopt(mHandle, CURLOPT_URL, mQuery.url.c_str());
    curl_easy_setopt(mHandle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(mHandle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // As for the websockets, the system may name the certificates that are trusted.
    if (const char* trusted = std::getenv("SSL_CERT_FILE"))
        curl_easy_setopt(mHandle, CURLOPT_CAINFO, trusted);
    // Following stays on even when it is unwanted: with a limit of 0 curl reports a redirection as
    // an error, while with following off it would count as a success.
    curl_easy_setopt(mHandle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(mHandle, CURLOPT_MAXREDIRS, mQuery.followsRedirections ? LongestRedirection : 0L);
    curl_easy_setopt(mHandle, CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    // Less than one byte a second for the whole silent time ends the transfer. There is no limit
    // on the total time, so a large file may take long.
    curl_easy_setopt(mHandle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(mHandle, CURLOPT_LOW_SPEED_TIME, SilentSeconds);
    // Curl must not use signals for its timeouts in a program with several threads.
    curl_easy_setopt(mHandle, CURLOPT_NOSIGNAL, 1L);
    // Letting go must not wait for a name look-up.
    curl_easy_setopt(mHandle, CURLOPT_QUICK_EXIT, 1L);
}

void HttpTransfer::SetListeners() {
    curl_easy_setopt(mHandle, CURLOPT_ERRORBUFFER, mErrorText);
    curl_easy_setopt(mHandle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(mHandle, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(mHandle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(mHandle, CURLOPT_WRITEFUNCTION, OnPiece);
    curl_easy_setopt(mHandle, CURLOPT_WRITEDATA, this);
    // Without this curl does not call OnProgress, which also notices that the transfer was
    // dropped.
    curl_easy_setopt(mHandle, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(mHandle, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(mHandle, CURLOPT_XFERINFODATA, this);
}

void HttpTransfer::SetForm() {
    if (!mQuery.post && mQuery.form.empty()) return;
    for (const auto& [name, value] : mQuery.form) {
        if (!mForm.empty()) mForm += '&';
        mForm += UrlEncode(name) + '=' + UrlEncode(value);
    }
    curl_easy_setopt(mHandle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(mForm.size()));
    // Curl keeps only the pointer, so the text has to live in a member and stay unchanged while
    // the handle runs. Setting it also makes the request a POST.
    curl_easy_setopt(mHandle, CURLOPT_POSTFIELDS, mForm.c_str());
}

void HttpTransfer::SetHeaders() {
    const auto add = [this](const std::string& line) {
        mHeaderLines = curl_slist_append(mHeaderLines, line.c_str());
    };
    // A large form is sent at once, not after a second of asking whether it may come.
    add("Expect:");
    // Curl's way to send a header without a value is "Name;", as "Name:" would remove the header.
    for (const auto& [name, value] : mQuery.headers) add(value.empty() ? name + ";" : name + ": " + value);
    if (mPart && mPart->Size() > 0) {
        // With 1000 bytes at hand this asks for "bytes=1000-", counted from 0 and so the first
        // missing one.
        add(fmt::format("Range: bytes={}-", mPart->Size()));
        // If the server's file has changed, it then sends the whole of it with 200 instead of a
        // range that would not fit.
        if (!mPart->Version().empty()) add("If-Range: " + mPart->Version());
    }
    curl_easy_setopt(mHandle, CURLOPT_HTTPHEADER, mHeaderLines);
}

bool HttpTransfer::End(CURLcode result) {
    status = StatusOf(mHandle);
    // An answer without a body never reaches OnPiece, so its place is decided here; an empty file
    // is finished like others.
    if (result == CURLE_OK && !mPlaced && !PlaceAnswer()) result = CURLE_WRITE_ERROR;
    if (status == RangeNotSatisfiable && mPart && mPart->Size() > 0 && mPart->Restart("")) {
        // The part is no part of what the server has now.
        Close();
        headers.clear();
        body.clear();
        // SetForm appends, so a second attempt would otherwise send the form twice.
        mForm.clear();
        mPlaced = false;
        return false;
    }
    if (result == CURLE_OK && mIntoFile && !mPart->Finish()) result = CURLE_WRITE_ERROR;
    // A text set by a callback, such as for an answer too large, says more than curl's write error
    // and is kept.
    if (result != CURLE_OK && error.empty()) error = *mErrorText ? mErrorText : curl_easy_strerror(result);
    if (error.empty() && status >= FirstFailure) error = fmt::format("the server answered {}", status);
    if (error.empty()) progress = 1;
    return true;
}

std::string HttpTransfer::Header(const char* name) const {
    const auto found = headers.find(name);
    return found == headers.end() ? "" : found->second;
}

bool HttpTransfer::ContinuesPart() const {
    // The dash belongs to the comparison: for a size of 100, "bytes 1000-" must not match.
    return Header("CONTENT-RANGE").starts_with(fmt::format("bytes {}-", mPart->Size()));
}

bool HttpTransfer::PlaceAnswer() {
    mPlaced = true;
    const int answered = StatusOf(mHandle);
    // Answers from 300 on go to the body, so that an error page does not end up in the file.
    mIntoFile = mPart && answered < FirstRedirection;
    if (!mIntoFile) return true;
    if (answered == PartialContent) {
        if (!ContinuesPart()) error = "the server sent another part than the missing one";
        mContinuedFrom = mPart->Size();
        return error.empty();
    }
    // If-Range accepts only strong tags. A weak one begins with W/ and not with a quote, and is
    // left out.
    const std::string version = Header("ETAG");
    return mPart->Restart(version.starts_with('"') ? version : "");
}

size_t HttpTransfer::OnHeader(char* line, size_t, size_t size, void* transfer) {
    auto& headers = static_cast<HttpTransfer*>(transfer)->headers;
    const std::string_view text(line, size);
    // Every answer on the way begins with its status; only the last one counts.
    if (text.starts_with("HTTP/")) headers.clear();
    const size_t colon = text.find(':');
    // The status line and the empty line at the end have no colon. Returning less than the size
    // would make curl abort.
    if (colon == text.npos) return size;
    std::string& value = headers[ToUpper(Trim(text.substr(0, colon)))];
    // A header that comes twice, with "a" and then "b", becomes "a, b".
    if (!value.empty()) value += ", ";
    value += Trim(text.substr(colon + 1));
    return size;
}

size_t HttpTransfer::OnPiece(char* piece, size_t, size_t size, void* transfer) {
    auto& self = *static_cast<HttpTransfer*>(transfer);
    if (!self.mPlaced && !self.PlaceAnswer()) return 0;
    const uint64_t before = self.mIntoFile ? self.mPart->Size() : self.body.size();
    // Continued bytes count too: the limit is for the whole file, not for this answer alone.
    if (before + size > self.mQuery.largestAnswer) {
        self.error = "the answer is too large";
        if (self.mIntoFile) self.mPart->Restart("");
        return 0;
    }
    if (self.mIntoFile) return self.mPart->Append({piece, size}) ? size : 0;
    self.body.append(piece, size);
    return size;
}

int HttpTransfer::OnProgress(void* transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    auto& self = *static_cast<HttpTransfer*>(transfer);
    const auto before = static_cast<double>(self.mContinuedFrom);
    if (total > 0) {
        // Curl counts only what this answer brings. With 1000 bytes from before and 1000 of 4000
        // arrived, this gives 2000 / 5000 = 0.4.
        self.progress =
            static_cast<float>((before + static_cast<double>(now)) / (before + static_cast<double>(total)));
    }
    // Anything but 0 makes curl abort the transfer.
    return self.dropped ? 1 : 0;
}

}  // namespace engine
