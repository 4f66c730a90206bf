#pragma once

#include "engine/Json.h"
#include "engine/device/Http.h"

#include <boost/json.hpp>

// Talks to a game server without any of the game's own client.
class PlainClient {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    explicit PlainClient(std::string address) : mAddress(std::move(address)) {}

    static std::shared_ptr<engine::HttpRequest> Fetch(engine::HttpQuery query);
    // Null when no answer comes.
    engine::Json Post(const std::string& path, Fields fields) const;
    // Posts, and fetches the envelope with the ticket that it gets. Its "err" is 408 when no answer comes.
    engine::JsonObject Ask(const std::string& path, Fields fields) const;
    engine::JsonObject LogIn(const std::string& name, const std::string& password,
                             const std::string& kind = "anonymous") const;
    engine::JsonObject Load(const std::string& token) const;
    // Logs in and loads.
    engine::Json Profile(const std::string& name, const std::string& password) const;

private:
    const std::string mAddress;
};

// One who is logged in, for tests of the server's rules. What these operations answer is the envelope's
// "err".
//
//     EXPECT_EQ(guest.Act("SelItem", {{"itemID", "itm_11"}, {"quantity", 1}}), 0);
//     EXPECT_EQ(guest.Number("ListItem/itm_11"), 0);
class Guest {
public:
    explicit Guest(std::string address, const std::string& name = "guest");

    int Load();
    int Ask(const std::string& path, const std::string& method, PlainClient::Fields fields = {},
            const std::string& service = "zrud_betagm");
    // A list of {name, args}, or one action without the "Action" before its name.
    int ActAll(const engine::JsonArray& batch);
    int Act(const std::string& name, const engine::JsonObject& arguments = {});
    // The first offer of the store.
    int Buy(const std::string& orderID);

    // At a path in the profile of the last answer, whole or partial; null and -1 when it is not there.
    engine::Json At(const std::string& path) const;
    int Number(const std::string& path) const { return engine::As<int>(At(path)).value_or(-1); }

    const PlainClient client;
    const std::string token;
    std::string id;
    engine::Json data;  // of the last answer
};
