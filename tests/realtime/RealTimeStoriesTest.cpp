#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/MatchRooms.h"
#include "match/CMatchManager.h"
#include "realtime/CClientController.h"
#include "support/Sparring.h"
#include "support/Player.h"
#include "support/Sight.h"
#include "support/TestLog.h"

namespace {

using namespace std::chrono_literals;

// A player of the real game, who is sent to real rooms.
class Sparring : public Player {
public:
    Sparring() : Player(Profile().Level(10).Hero("h3").Hero("h18").Hero("h5")) {
        devserver::MatchRooms::Options = {"-patient", "yes", "-alone", "0"};
        ExpectError("pk_matching_res");
        ExpectError("Send Loading Complete");
        ExpectError("canRetry");
        surroundings = Surroundings::Begin();
        surroundings->partner = &partner;
    }
    ~Sparring() { devserver::MatchRooms::Options.clear(); }

    Sparring& FindRoom() {
        Tap("ChatBox").Type("PopupChat/ChatBox", "!pvpmatch").Tap("Send");
        WaitFor("TestMPPanel/Update");
        return *this;
    }
    Sparring& Choose() {
        Tap("Matching");
        WaitFor("InventoryItem");
        // By their names, the cells are all alike.
        int place = 0;
        for (engine::SceneObject* cell : Sight::Find("InventoryItem")) cell->SetName("Hero" + std::to_string(place++));
        Tap("Hero0").Tap("Hero1").Tap("Hero2").Tap("Confirm").Tap("Update");
        return *this;
    }
    static int Port() { return CClientController::Instance()->ServerPort; }

    SparringPartner partner;
    Surroundings* surroundings = nullptr;
};

TEST(RealTimeStories, FromTheChatToTheResultAndHome) {
    Sparring player;
    player.FindRoom().Choose();
    player.partner.Join(Sparring::Port());
    player.Tap("Go");
    player.WaitUntil(CMatchManager::IsPlaying);
    player.surroundings->pause = 1ms;
    player.WaitUntil(CMatchManager::IsEnding, 1000);
    player.WaitFor("Retry").Tap("Close").WaitFor("MainMenuPanel");
}

}  // namespace
