/*
 * Puts questions to a game server over HTTP. Each question takes two posts: the first brings a
 * ticket, the second, to /check_response, trades it for the envelope. PlainClient keeps only the
 * address; Guest adds the token of its login and the data of the last answer, which At reads.
 */
#include "support/servers/PlainClient.h"

#include "engine/device/Files.h"
#include "support/GameTime.h"

using namespace engine;

// Blocks until the request is done. On a timeout the test is marked as failed, but the request is
// returned all the same.
std::shared_ptr<HttpRequest> PlainClient::Fetch(HttpQuery query) {
    std::shared_ptr<HttpRequest> request = StartHttp(std::move(query));
    EXPECT_TRUE(AwaitInRealTime([&] { return request->Done(); }));
    return request;
}

Json PlainClient::Post(const std::string& path, Fields fields) const {
    const auto request = Fetch({.url = mAddress + path, .form = std::move(fields), .post = true});
    return ParseJson(request->Body()).value_or(nullptr);
}

JsonObject PlainClient::Ask(const std::string& path, Fields fields) const {
    const auto ticket = Get<std::string>(Post(path, std::move(fields)), "id");
    const Json answers = Post("/check_response", {{"ids", ticket}});
    // Covers a failed post as well, since Post gives null for it.
    if (!answers.is_array()) return {{"err", 408}};
    EXPECT_EQ(answers.at(0).at("s"), 200);
    EXPECT_EQ(Text(answers.at(0).at("t")), ticket);
    // "r" is JSON written as text inside the JSON answer, hence the second parse; as_object throws
    // when it holds anything but an object.
    return ParseJson(Text(answers.at(0).at("r"))).value_or(nullptr).as_object();
}

JsonObject PlainClient::LogIn(const std::string& name, const std::string& password,
                              const std::string& kind) const {
    return Ask("/auth", {{"service", "zauth"},
                         {"method", "login"},
                         {"type", kind},
                         {"userName", name},
                         {"pass", password},
                         {"gameName", "RUD_BETA"}});
}

JsonObject PlainClient::Load(const std::string& token) const {
    return Ask("/data", {{"method", "load"}, {"token", token}, {"service", "zrud_betagm"}});
}

Json PlainClient::Profile(const std::string& name, const std::string& password) const {
    return Load(Text(LogIn(name, password).at("data"))).at("data").at("profile").at("m_Data");
}

Guest::Guest(std::string address, const std::string& name)
    : client(std::move(address)), token(Text(client.LogIn(name, "secret").at("data"))) {
    // Has to come before the id is read, since At looks into the data that Load stores.
    EXPECT_EQ(Load(), 0);
    id = Text(At("_id"));
}

int Guest::Ask(const std::string& path, const std::string& method, PlainClient::Fields fields,
               const std::string& service) {
    fields.insert(fields.end(), {{"method", method}, {"token", token}, {"service", service}});
    JsonObject envelope = client.Ask(path, std::move(fields));
    // Replaced on errors too, so At never shows data from an earlier answer.
    data = envelope["data"];
    return Get<int>(envelope, "err");
}

int Guest::Load() { return Ask("/data", "load"); }

int Guest::ActAll(const JsonArray& batch) { return Ask("/profile", "action", {{"data", WriteJson(batch)}}); }

int Guest::Act(const std::string& name, const JsonObject& arguments) {
    return ActAll(JsonArray{JsonObject{{"name", "Action" + name}, {"args", arguments}}});
}

int Guest::Buy(const std::string& orderID) {
    const std::string catalogue = ReadFile(GameFolders().content / "Configs/Database/IAPInfo.txt").value();
    const Json offer = ParseJson(catalogue, nullptr, JsonComments::Allow).value().at(0).at("StoreInfo").at(0);
    const Json receipt = JsonObject{{"Payload", {{"orderID", orderID}, {"productId", "any"}}}};
    return Act("VipAddPoint", {{"storeinfoid", offer.at("StoreInfoID")}, {"receipt", WriteJson(receipt)}});
}

Json Guest::At(const std::string& path) const {
    boost::json::error_code error;
    // A whole profile keeps its fields under m_Data, a partial one directly under profile:
    // "ListItem/itm_11" is sought as /profile/m_Data/ListItem/itm_11, then as
    // /profile/ListItem/itm_11.
    const Json* found = data.find_pointer("/profile/m_Data/" + path, error);
    if (!found) found = data.find_pointer("/profile/" + path, error);
    return found ? *found : nullptr;
}
