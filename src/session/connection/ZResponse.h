#pragma once

#include "engine/Json.h"

#include <memory>
#include <string>

namespace ZClientV2 {

// The envelope around every answer of the game server.
class ZResponse {
public:
    // None when the text is no envelope.
    static std::shared_ptr<ZResponse> Parse(std::string_view text);
    // Stands for an answer that never came, or was none.
    static ZResponse Missing();

    bool IsSuccess() const { return Error == 0; }
    const std::string& GetTranslatedErrorMessage() const { return ErrorMessage; }
    // None when there is no data of that kind.
    const engine::JsonObject* DecodeDataAsDic() const;
    const engine::JsonArray* DecodeDataAsList() const;
    // The whole or partial profile in the answer to an action, or none.
    const engine::Json* ProfileDocument() const;
    // What that holds under a key, or none.
    const engine::Json* ProfilePart(std::string_view key) const;
    // The player has been shown the server's own words.
    void OnCustomDisplayHandleComplete() { hasCustomDisplayError = false; }

    // The object below a key, or an empty one.
    static engine::JsonObject GetKeyAsDic(const engine::JsonObject& map, std::string_view key);

    static constexpr int NoAnswer = -1;

    int Error = 0;
    std::string ErrorMessage;
    std::shared_ptr<const engine::Json> Data;  // none when the answer had none

    // An error that the server words itself, until it was shown.
    bool hasCustomDisplayError = false;
    std::string CustomDisplayErrorTitle;
    std::string CustomDisplayErrorMessage;

private:
    void ReadDisplayError();
};

}  // namespace ZClientV2
