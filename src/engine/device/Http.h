#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// What to ask a web server for. Only http and https addresses are followed.
struct HttpQuery {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    // Posted as a form in this order; a GET when there is none.
    std::vector<std::pair<std::string, std::string>> form;
    bool post = false;
    // Otherwise a server that points elsewhere has failed.
    bool followsRedirections = true;
    size_t largestAnswer = 64u << 20;
    // When not empty the answer goes into this file, which appears once it is whole. An earlier attempt's
    // part of it is continued.
    std::string file;
};

// One transfer. It runs beside the game; ask it once a frame. Dropping it ends the transfer.
class HttpRequest {
public:
    virtual ~HttpRequest() = default;

    virtual bool Done() const = 0;
    // 0 to 1; 0 while the server has not told the size.
    virtual float Progress() const = 0;
    // Why it failed, statuses from 400 on included; empty when it succeeded.
    virtual const std::string& Error() const = 0;
    // The HTTP status, or 0 without an answer.
    virtual int Status() const = 0;
    // Exactly what came, not decoded.
    virtual const std::string& Body() const = 0;
    // By names in capital letters.
    virtual const std::map<std::string, std::string>& Headers() const = 0;
};

std::shared_ptr<HttpRequest> StartHttp(HttpQuery query);

// The way to the web servers. A test puts a worse one in its place.
class HttpLine {
public:
    virtual ~HttpLine() = default;
    virtual std::shared_ptr<HttpRequest> Start(HttpQuery query);
};
// None sets the device's line again. The line must outlive its use.
void SetHttpLine(HttpLine* line);

// Whether a transfer that somebody waits for has not ended. A game that is advanced by hand waits for them.
bool IsHttpUnderWay();

// As forms and addresses write text: "a b&" gives "a+b%26".
std::string UrlEncode(std::string_view text);
// And back; none for a faulty escape.
std::optional<std::string> UrlDecode(std::string_view text);

}  // namespace engine
