/*
 * Checks how the server's JSON envelopes become responses: which texts count as one, how data and
 * reason are read, and when the reason is shown in the server's own words.
 */
#include "session/connection/ZResponse.h"

#include <boost/json.hpp>

namespace {

using ZClientV2::ZResponse;

TEST(ZResponse, ReadsEnvelopesOnly) {
    // An envelope needs an err that is a whole number or a text of one. 3000000000 is refused
    // because it exceeds 2147483647, the largest 32-bit int.
    for (const char* text : {"", "null", "[]", "{}", "nonsense", R"({"err":null})", R"({"err":"x"})",
                             R"({"err":3000000000})", R"({"data":1})"}) {
        EXPECT_EQ(ZResponse::Parse(text), nullptr) << text;
    }
    for (const char* text : {R"({"err":0})", R"({"err":"0"})"}) {
        const auto response = ZResponse::Parse(text);
        ASSERT_TRUE(response) << text;
        EXPECT_TRUE(response->IsSuccess());
        EXPECT_EQ(response->Data, nullptr);
        EXPECT_EQ(response->ErrorMessage, "");
    }
    // A reason that is a number is turned into text, and decoding data as the wrong kind gives
    // null.
    const auto failed = ZResponse::Parse(R"({"err":7,"data":{"a":[1]},"reason":12})");
    EXPECT_FALSE(failed->IsSuccess());
    EXPECT_EQ(failed->GetTranslatedErrorMessage(), "12");
    ASSERT_TRUE(failed->DecodeDataAsDic());
    EXPECT_EQ(failed->DecodeDataAsList(), nullptr);
    EXPECT_EQ(ZResponse::Parse(R"({"err":0,"data":[1]})")->DecodeDataAsList()->size(), 1u);
    // Data that is absent leaves a null pointer, but a written null is a value that holds null.
    EXPECT_TRUE(ZResponse::Parse(R"({"err":0,"data":null})")->Data->is_null());
}

// Error 9999 takes the first entry of the reason, whatever its language key. Exactly one bar
// splits it into title and message, so "a|b|c" stays whole as the message.
TEST(ZResponse, TakesTheServersOwnWords) {
    const struct {
        int error;
        const char* reason;
        bool shown;
        const char* title;
        const char* message;
    } cases[] = {
        {9999, R"({"vi":"Busy|Try later","en":"x"})", true, "Busy", "Try later"},
        {9999, R"({"z":"Try later"})", true, "", "Try later"},
        {9999, R"({"z":"a|b|c"})", true, "", "a|b|c"},
        {9999, "{}", false, "", ""},
        {9999, "no JSON", false, "", ""},
        {9998, R"({"z":"a|b"})", false, "", ""},
    };
    for (const auto& [error, reason, shown, title, message] : cases) {
        // The reason is itself JSON inside a string, so it is written by the library, which
        // escapes its quotes.
        const auto response =
            ZResponse::Parse(engine::WriteJson(engine::JsonObject{{"err", error}, {"reason", reason}}));
        ASSERT_TRUE(response);
        EXPECT_EQ(response->ErrorMessage, reason);
        EXPECT_EQ(response->hasCustomDisplayError, shown) << reason;
        EXPECT_EQ(response->CustomDisplayErrorTitle, title);
        EXPECT_EQ(response->CustomDisplayErrorMessage, message);
        // Lowers the flag and leaves the message in place.
        response->OnCustomDisplayHandleComplete();
        EXPECT_FALSE(response->hasCustomDisplayError);
        EXPECT_EQ(response->CustomDisplayErrorMessage, message);
    }
}

}  // namespace
