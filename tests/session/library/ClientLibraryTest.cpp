/*
 * Tests the client's shared services (configurations, controllers, rooms, messages, shop, profile
 * and request queues) against the fixture's web server. A test sets what a path returns, logs in
 * or calls a service, runs frames until a callback, a state or a log entry shows the end, and then
 * compares the posted forms. The log-in itself starts the fetching of messages, shop and profile,
 * so their results must be set before it. Requests to a controller's own address go over https
 * through SecureFront, which passes them on to the same server once its certificate is trusted.
 */
#include "core/crypto/ZCrypto.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "session/SessionFixture.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/library/ZGMManagerServer.h"
#include "session/library/ZGameConfig.h"
#include "session/library/ZMessage.h"
#include "session/library/ZRoomManager.h"
#include "session/library/ZShop.h"
#include "session/library/ZShopManager.h"
#include "session/library/ZUserProfile.h"
#include "support/TestLog.h"
#include "support/servers/SecureFront.h"

namespace ZClientV2 {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;
using ZCore::ZCrypto::CalculateMD5;

class ClientLibrary : public SessionFixture {
protected:
    // Clears the log after the wait, so the next wait for the same words needs a new entry. What
    // was logged earlier cannot be looked up after this call.
    void AwaitLog(const std::string& words) {
        EXPECT_TRUE(RunUntil([&] { return ZCore::ZLog::GetLog().find(words) != std::string::npos; }))
            << words;
        ZCore::ZLog::ClearLog();
    }
    // Until a request is on its way, and its answer has not been handled.
    void AwaitQuestion(const std::string& path, size_t count = 1) {
        EXPECT_TRUE(RunUntil([&] { return server.Forms(path).size() >= count; }));
    }
    ZGameController::ZGameControllerState ReportControllers(const std::string& answer) {
        using enum ZGameController::ZGameControllerState;
        ZGameController* list = ZGameController::GetInstance();
        server.SetResult("/get_controllers", answer);
        list->Refresh();
        // Refresh and Waiting are the passing states; whichever state follows them is the outcome.
        EXPECT_TRUE(RunUntil([&] { return list->State() != Refresh && list->State() != Waiting; }));
        return list->State();
    }
    void ReportController(const std::string& kind, const std::string& address) {
        // Doubled braces stand for single ones in the format. The entry is put in the "GSC" list
        // whatever its kind, as its m_Type is what it is looked up by. The ID is the number 1 here
        // and the text "1" when asked for.
        ReportControllers(engine::Format(
            R"({{"GSC": [{{"m_ID": 1, "m_Type": "{0}", "m_Address": "{1}", "m_NumRoomAlive": 0}}]}})", kind,
            address));
    }
    // The code and the text with which a queue answers a request.
    template <class Queue>
    std::pair<int, std::string> AskThrough(Queue& queue, const std::string& path) {
        std::optional<std::pair<int, std::string>> got;
        const auto keep = [&](const typename Queue::GMResponse& answer) {
            got.emplace(static_cast<int>(answer.ErrorCode), answer.Response);
        };
        using Request = typename Queue::GMRequest;
        queue.AddRequest(std::make_shared<Request>(Request{path, {this, keep}, {{"method", "greet"}}}));
        // The callback writes to a local variable, so the answer has to arrive before this method
        // returns.
        EXPECT_TRUE(RunUntil([&] { return got.has_value(); }));
        return got.value_or(std::pair(0, "no answer"));
    }
};

TEST_F(ClientLibrary, ConfigurationsAreFetchedOnceAndThenConfirmed) {
    std::vector<std::optional<std::string>> texts;
    const auto ask = [&](const std::string& name) {
        ZGameConfig::GetInstance()->GetConfig(name, {this, [&](const auto& text) { texts.push_back(text); }});
    };
    const auto answer = [&](const std::string& name, const std::string& text) {
        server.SetResult("/get_config", text);
        ask(name);
        // Counted after asking, so this relies on GetConfig never answering within the call
        // itself.
        const size_t before = texts.size();
        return RunUntil([&] { return texts.size() > before; }) ? texts.back() : "no answer";
    };

    // It waits for a log-in, and for the next when that one ends too early.
    server.SetResult("/get_config", "tides");
    ask("sea");
    Login("Lan");
    AwaitQuestion("/get_config");
    connector->Logout();
    Login("Mai");
    ASSERT_TRUE(RunUntil([&] { return !texts.empty(); }));
    // One text only: the question that the log-out cut short is asked again and does not answer a
    // second time.
    EXPECT_THAT(texts, ElementsAre("tides"));

    // "0" means that the client's copy is still good, so the text fetched before is handed out
    // again.
    EXPECT_EQ(answer("sea", "0"), "tides");
    // The checksum is taken of the Base64 form, not of the text: "dGlkZXM=" is "tides".
    EXPECT_EQ(server.Forms("/get_config").back(),
              "checksum=" + CalculateMD5("dGlkZXM=") + "&config_name=sea&token=token of Mai");
    // The same "0" for a name without a copy leaves nothing to hand out, hence no text at all.
    // "-1" below means an unknown name and gives an empty text and an error in the log.
    EXPECT_EQ(answer("sky", "0"), std::nullopt);
    ExpectError("Config Not Found sky");
    EXPECT_EQ(answer("sky", "-1"), "");
}

TEST_F(ClientLibrary, ControllersOfBothListsAreKept) {
    using enum ZGameController::ZGameControllerState;
    const ZGameController* list = ZGameController::GetInstance();
    Login("Lan");
    // An unreadable room count becomes 0, while an entry without one (c) or one that is no object
    // (7) is dropped. The rest of the list is still used and the refresh counts as complete.
    EXPECT_EQ(ReportControllers(R"({"GSC": [
        {"m_ID": "a", "m_Type": "GSC", "m_Address": "a:1", "m_NumRoomAlive": "many"},
        {"m_ID": "b", "m_Type": "GSC", "m_Address": "b:1", "m_NumRoomAlive": 4},
        {"m_ID": "c", "m_Type": "GSC", "m_Address": "c:1"}, 7],
        "GM": [{"m_ID": 9, "m_Type": "zrud_betagm", "m_Address": "g:1", "m_NumRoomAlive": 0}]})"),
              Complete);
    // Controller a is both the first and the emptiest, so this does not tell by which of the two
    // it is chosen.
    const auto first = list->ChoiceGameController("GSC"), second = list->GetGameController("b");
    ASSERT_THAT(list->GetGameControllerByType("GSC"), ElementsAre(first, second));
    EXPECT_EQ(std::tuple(first->ID, first->NumRoomAllive, second->NumRoomAllive), std::tuple("a", 0, 4));
    EXPECT_EQ(list->GetGameController("9")->URL("profile"), "https://g:1/profile");

    // An answer that is no object and an object without "GSC" end in different error states.
    EXPECT_EQ(ReportControllers("[]"), ErrorWhileRefreshing);
    EXPECT_EQ(ReportControllers(R"({"GM": []})"), ErrorWhileParseRefreshingData);
    ReportControllers(
        R"({"GSC": [{"m_ID": "b", "m_Type": "GSC", "m_Address": "b:2", "m_NumRoomAlive": 1}]})");
    // A known controller is updated in place, so a pointer taken earlier shows the new address.
    // Those missing from the new answer are removed, even 9, whose "GM" list was not sent at all.
    EXPECT_EQ(second->Address, "b:2");
    EXPECT_FALSE(list->GetGameController("a") || list->GetGameController("9"));
}

TEST_F(ClientLibrary, RoomsAreListed) {
    ZRoomManager& rooms = *ZRoomManager::GetInstance();
    int changes = 0;
    rooms.OnRoomListChange.Add(this, [&] { ++changes; });
    EXPECT_FALSE(rooms.RefreshRoomList());
    Login("Lan");
    // Custom information of the wrong kind (r1) is only left out, but a room without the field
    // (r2) is dropped, which leaves two of three.
    server.SetResult("/get_roomlist", R"([
        {"m_ID": "r1", "m_GameName": "duel", "m_GameVer": 3, "m_CustomInfo": 5},
        {"m_ID": "r2", "m_GameName": "duel", "m_GameVer": 3},
        {"m_ID": "r3", "m_GameName": "duel", "m_GameVer": 3, "m_CustomInfo": {"map": 1}}])");
    EXPECT_TRUE(rooms.RefreshRoomList());
    // The room list is still being fetched, and one such operation at a time is allowed.
    EXPECT_FALSE(rooms.QuickMatch(1, "duel", "3"));
    ASSERT_TRUE(RunUntil([&] { return changes == 1; }));
    EXPECT_THAT(server.Forms("/get_roomlist"), ElementsAre("query ={}&token=token of Lan"));
    ASSERT_EQ(rooms.GetAllRooms().size(), 2u);
    EXPECT_TRUE(!rooms.GetRoomByID("r1")->CustomInfo && rooms.GetRoomByID("r3")->CustomInfo);
}

TEST_F(ClientLibrary, RoomsAreFoundedOnlyAtAHostThatProvesWhoItIs) {
    ZRoomManager& rooms = *ZRoomManager::GetInstance();
    Login("Lan");
    EXPECT_FALSE(rooms.CreateRoom("duel", "3", {})) << "no host is known";
    SecureFront host(server.Address());
    ReportController("GSC", host.Address());
    // The call succeeds because a host is known. The connection then fails over the certificate,
    // so the callback is logged but no form reaches the server.
    EXPECT_TRUE(rooms.CreateRoom("duel", "3", {}));
    AwaitLog("CreateRoomCallback");
    EXPECT_THAT(server.Forms("/start_process"), ElementsAre());

    host.BeTrusted();
    server.Next("/start_process", {"room 4"});
    EXPECT_TRUE(rooms.CreateRoom("duel", "3", std::vector<std::string>{"a", "b", "c"}));
    // Refused while the room is being created; the last line shows that a match is possible again
    // afterwards.
    EXPECT_FALSE(rooms.QuickMatch(1, "duel", "3"));
    AwaitLog("CreateRoomCallback room 4");
    EXPECT_TRUE(rooms.CreateRoom("race", "4", {}));
    AwaitLog("CreateRoomCallback");
    // The attributes are joined by commas, and an empty list still sends "att=". The player's
    // token is not sent to the host.
    EXPECT_THAT(server.Forms("/start_process"),
                ElementsAre("game_name=duel&game_ver=3&keepallive_mode=http&att=a,b,c",
                            "game_name=race&game_ver=4&keepallive_mode=http&att="));
    EXPECT_TRUE(rooms.QuickMatch(1, "duel", "3"));
}

TEST_F(ClientLibrary, AQuickMatchAlwaysEnds) {
    ZRoomManager& rooms = *ZRoomManager::GetInstance();
    std::vector<std::pair<bool, std::string>> results;
    rooms.OnQuickMatchResult.Add(
        this, [&](bool found, const std::string& text) { results.emplace_back(found, text); });
    const auto match = [&](const std::string& ticket, const std::string& result, const auto& meanwhile) {
        server.SetResult("/mp_matching_request", ticket);
        server.SetResult("/mp_matching_result", result);
        results.clear();
        EXPECT_TRUE(rooms.QuickMatch(7, "duel", "3"));
        // Runs when the match has been accepted but before further frames, so what it does falls
        // into the middle of the match.
        meanwhile();
        EXPECT_TRUE(RunUntil([&] { return !results.empty(); }));
        return results;
    };
    Login("Lan");
    // Each frame counts as a quarter of a second, so the pauses between the checks pass with the
    // frames.
    engine::Frame::SetFixedSeconds(0.25f);

    // "-2" means that the room is not ready, and the match asks again. It gives up after the fifth
    // check with a failure of its own, as the five equal forms below show.
    EXPECT_THAT(match("0:t", "-2-Room Not Ready", [] {}),
                ElementsAre(Pair(false, "-1-Maximum Number Checking Result Reached")));
    EXPECT_EQ(server.Forms("/mp_matching_result"), std::vector<std::string>(5, "reqid=t&token=token of Lan"));
    EXPECT_THAT(server.Forms("/mp_matching_request"), ElementsAre("group=7&gamever=3&token=token of Lan"));
    // Of "0:t" only "t" is sent as the request's ID. Fetching the room list meanwhile does not
    // disturb the match.
    EXPECT_THAT(match("0:t", "room 4", [&] { rooms.RefreshRoomList(); }), ElementsAre(Pair(true, "room 4")));
    const auto failed = ElementsAre(Pair(false, "-1-Quick Match Request Failed"));
    // A reply without a ticket and a log-out on the way both end in the same failure, so a
    // listener is never left waiting.
    EXPECT_THAT(match("0", "room 4", [] {}), failed);
    EXPECT_THAT(match("0:t", "room 4", [&] { connector->Logout(); }), failed);
}

TEST_F(ClientLibrary, MessagesAreReadMarkedAndSent) {
    ZMessage& messages = *ZMessage::GetInstance();
    int refreshes = 0;
    messages.OnMessageRefresh.Add(this, [&] { ++refreshes; });
    EXPECT_FALSE(messages.SendMessageToUser("u2", "hello", Keep()));
    const std::string good =
        R"({"m_ID": 1, "m_CreateTime": "noon", "m_FormUserID": "u2", "m_Tag": "gift", "m_Status": "2", "m_Body": {"a":1}})";
    // The message is written to the log as an error, in the order ID, status, time, sender, body
    // and tag. Status "2" reads as Read, the same number that marking a message sends below.
    ExpectError(R"(1 : Read : noon : u2 : {"a":1} : gift)");
    // The same message twice is kept twice; nothing is merged by ID.
    server.SetResult("/get_message", "[" + good + "," + good + "]");
    Login("Lan");
    EXPECT_FALSE(messages.RefreshMessage()) << "the log-in has asked already";
    AwaitLog("MessageRefreshCallback");
    EXPECT_EQ(messages.GetMessageData().size(), 2u);

    ExpectError("Refresh Message Exception");
    // The second entry lacks its other fields. The message before it is kept, but the refresh is
    // not announced, so the count stays at 1 after two refreshes.
    server.SetResult("/get_message", "[" + good + R"(, {"m_ID": 2}])");
    EXPECT_TRUE(messages.RefreshMessage());
    AwaitLog("MessageRefreshCallback");
    EXPECT_EQ(messages.GetMessageData().size(), 1u);
    EXPECT_EQ(refreshes, 1);

    EXPECT_TRUE(messages.MarkedMessageAsRead("1", Keep()) &&
                messages.SendMessageToUser("u2", "thanks", Keep()));
    ASSERT_TRUE(RunUntil([&] { return answers.size() == 2; }));
    EXPECT_EQ(server.Forms("/get_message").at(0), "isattachment=0&status=1&token=token of Lan");
    EXPECT_THAT(server.Forms("/set_message_status"), ElementsAre("id=1&status=2&token=token of Lan"));
    EXPECT_THAT(server.Forms("/send_message"), ElementsAre("to=u2&content=thanks&token=token of Lan"));
}

TEST_F(ClientLibrary, TheShopKeepsItsDocument) {
    const std::string document = R"({"version": 3, "goods": [
        {"m_ID": "Oar", "m_CurrencyID": "gold", "m_Type": "tool", "m_Cat": "River", "m_Enable": true,
         "m_CanBuy": false, "m_Cost": 12, "m_Data": {"length": 2}},
        {"m_ID": "net", "m_CurrencyID": null, "m_Type": "trap", "m_Cat": "river", "m_Enable": true,
         "m_CanBuy": true, "m_Cost": 7, "m_Data": null}]})";
    ZShop& shop = *ZShop::GetInstance();
    server.SetResult("/get_shop", document);
    Login("Lan");
    AwaitLog("ShopRefreshCallback");
    ZShopManager& items = *ZShopManager::GetInstance();
    EXPECT_EQ(shop.GetProfileKey<int64_t>("version"), 3);
    // The type has to match: a number is not turned into text.
    EXPECT_EQ(shop.GetProfileKey<std::string>("version"), std::nullopt);
    // Categories and types are compared without regard to case, but IDs are exact, so "oar" finds
    // nothing.
    ASSERT_EQ(items.QueryItemByCat("RIVER").size(), 2u);
    // The net has null for its data, and a field asked of it gives 0.
    EXPECT_EQ(items.QueryItemByType("Trap").at(0)->GetDataField<int64_t>("length"), 0);
    EXPECT_EQ(items.QueryItemByID("Oar")->GetDataField<int64_t>("length"), 2);
    EXPECT_FALSE(items.QueryItemByID("oar"));

    ExpectError("RefreshItem Error");
    // The only 7 in the document is the net's cost. A cost that is not whole makes the reading
    // fail, and then the Oar is gone as well, though nothing was wrong with it.
    shop.LoadShopData(engine::ParseShared(engine::Replace(document, "7", "7.5")));
    EXPECT_FALSE(items.QueryItemByID("Oar"));

    // On the next start the device's copy is enough.
    connector->Logout();
    // Stands for the end of the program: shop and items refer to the old objects and must not be
    // used from here on. The new shop has to exist before the log-in that makes it fetch.
    shop.Owner()->DestroyNow();
    ZShopManager::Drop();
    ZShop::GetInstance();
    server.SetResult("/get_shop", "0");
    Login("Lan");
    AwaitLog("ShopRefreshCallback");
    EXPECT_EQ(ZShopManager::GetInstance()->QueryItemByCat("river").size(), 2u);
    // The first request has no copy to name. The second sends the MD5 of the document as the
    // server gave it, so the altered one loaded by hand has not replaced the stored copy.
    EXPECT_THAT(server.Forms("/get_shop"),
                ElementsAre(HasSubstr("checksum=&"), HasSubstr(CalculateMD5(document))));
}

TEST_F(ClientLibrary, TheProfileComesFromTheServerOrFromItsOwner) {
    ZUserProfile& profile = *ZUserProfile::GetInstance();
    int announced = 0;
    profile.OnUserProfileRefresh.Add(this, [&](const engine::SharedJson&) { ++announced; });
    // Set before the log-in, as that sends the first request, with this name as its filter.
    profile.GameName = "vorn";
    server.SetResult("/get_profile", R"({"Name": "Lan"})");
    Login("Lan");
    ASSERT_TRUE(RunUntil([&] { return profile.IsLoadingComplete(); }));
    EXPECT_EQ(profile.GetProfileKey<std::string>("Name"), "Lan");

    for (const auto& [code, kept] :
         {std::pair(200, "[]"), {500, "ZUserProfileState.ErrorWhileRefreshing 500"}}) {
        // Once set, this function is asked instead of the server, which is why /get_profile has a
        // single form at the end. The code is copied into it, so it does not depend on the loop's
        // variable.
        profile.ExternalProfileRequest = [code = code](const ZServerConnector::RequestCallback& completion) {
            completion(ZServerRequestTypeEnum::ZServiceProfile, code, "[]");
            return true;
        };
        profile.Refresh();
        RunFrames(3);
        // A successful answer is kept as it came, though "[]" is no profile and does not complete
        // the loading. After a failure the raw data holds the error's description instead.
        EXPECT_EQ(profile.ProfileRawData, kept);
        EXPECT_FALSE(profile.IsLoadingComplete());
    }
    EXPECT_EQ(announced, 1);
    EXPECT_THAT(server.Forms("/get_profile"), ElementsAre("filter=vorn&token=token of Lan"));
}

TEST_F(ClientLibrary, TheServersQueueAnswersEveryRequest) {
    using Queue = ZGMManagerServer;
    std::vector<std::pair<int, std::string>> got;
    const auto keep = [&](const Queue::GMResponse& answer) {
        got.emplace_back(static_cast<int>(answer.ErrorCode), answer.Response);
    };
    const auto add = [&](const std::string& path) {
        Queue::GetInstance()->AddRequest(
            std::make_shared<Queue::GMRequest>(Queue::GMRequest{path, {this, keep}}));
    };
    add("early");
    // Without a session the queue answers with 409 by itself instead of holding the request back.
    ASSERT_TRUE(RunUntil([&] { return got.size() == 1; }));

    Login("Lan");
    ExpectError("No answer from");
    server.SetResult("/data", "here");
    server.Next("/broken", {.status = 500});
    for (const char* path : {"data", "/broken", "/late"}) add(path);
    AwaitQuestion("/late");
    connector->Logout();
    ASSERT_TRUE(RunUntil([&] { return got.size() == 4; }));
    // The answers come in the order of the requests. A failed one (408) does not stop the queue,
    // and the log-out turns the one under way into 409. "data" and "/broken" show that the leading
    // slash may be left out.
    EXPECT_THAT(got, ElementsAre(Pair(409, ""), Pair(0, "here"), Pair(408, ""), Pair(409, "")));
    EXPECT_THAT(server.Forms("/data"), ElementsAre("service=zrud_betagm&token=token of Lan"));
}

TEST_F(ClientLibrary, ThePlainQueuesPostToAControllersOwnAddress) {
    // Makes the current controller reachable, so that the test can set it by hand.
    struct ServersQueue : ZGMManagerServer {
        using ZGMManagerServer::m_CurrentGM;
    };
    engine::SceneObject& object = *engine::SceneObject::Create("Queues");
    ZGMManagerClient& clients = *object.Add<ZGMManagerClient>();
    ServersQueue& servers = *object.Add<ServersQueue>();
    Login("Lan");
    // No controller is known yet, and the two queues report that with different codes.
    EXPECT_THAT(AskThrough(clients, "data"), Pair(410, ""));
    EXPECT_THAT(AskThrough(servers, "data"), Pair(409, ""));

    SecureFront host(server.Address());
    host.BeTrusted();
    // The clients' queue finds its controller by this type, while the servers' queue uses the one
    // assigned below.
    ReportController(ZGMManagerClient::GameName, host.Address());
    servers.m_CurrentGM = ZGameController::GetInstance()->GetGameController("1");
    server.Next("/data", {"for the client"});
    server.Next("/data", {"for the server"});
    EXPECT_THAT(AskThrough(clients, "/data"), Pair(0, "for the client"));
    EXPECT_THAT(AskThrough(servers, "data"), Pair(0, "for the server"));
    // Only the clients' queue adds the token; the servers' queue posts just the fields it was
    // given.
    EXPECT_THAT(server.Forms("/data"), ElementsAre("method=greet&token=token of Lan", "method=greet"));

    // The certificate is not made out to this name.
    servers.m_CurrentGM->Address = engine::Replace(host.Address(), "127.0.0.1", "localhost");
    // Trust in the certificate is not enough, as the host's name is compared too. The reason comes
    // back as the answer's text.
    EXPECT_THAT(AskThrough(servers, "data"), Pair(408, HasSubstr("certificate")));
}

}  // namespace
}  // namespace ZClientV2
