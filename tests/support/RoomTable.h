#pragma once

#include "realtime/server/GameRoomCompoment.h"
#include "realtime/server/ZFPSServer.h"
#include "support/GameTime.h"
#include "support/RoomGuest.h"

// A real room on loopback, and the guests that a test brings.
template <class Server = ZNetworkLayer::ZFPSServer>
class RoomTable {
public:
    template <class... Options>
    explicit RoomTable(Options... options) : server("RUDV2", 0, room, 10, options...) {
        server.Start();
    }

    // Everybody takes a step after the other, until it has come to that. False when it never does.
    bool Until(const std::function<bool()>& done) {
        return AdvanceUntil([&] {
            server.Update(step);
            for (RoomGuest* guest : guests) guest->client.Update(step);
            return done();
        });
    }
    // Long enough for a message to come and its answer to go.
    void Settle() {
        int steps = 0;
        EXPECT_TRUE(Until([&] { return ++steps > 20; }));
    }
    void Seat(RoomGuest& guest, const std::string& credential = "test:guest") {
        guests.push_back(&guest);
        guest.Join(server.GetServerPort(), credential);
        EXPECT_TRUE(Until([&] { return !guest.ownID.empty(); }));
    }

    // All guests get ready and load.
    void BeginBattle() {
        using Header = ZNetworkLayer::CommonMessageHeader;
        for (RoomGuest* guest : guests) guest->Say(Header::Ready);
        EXPECT_TRUE(Until([&] { return guests.back()->Heard(Header::Start) == 1; }));
        for (RoomGuest* guest : guests) guest->Say(Header::LoadingComplete);
        EXPECT_TRUE(Until([&] { return guests.back()->Heard(Header::GameStart) == 1; }));
    }

    float step = 0.001f;  // seconds
    ZNetworkLayer::GameRoomCompoment room{30'000};
    Server server;
    std::vector<RoomGuest*> guests;
};
