/*
 * Plays whole matches through the game's own screens, against rooms that run as programs of their
 * own. A test gets its room by a word typed into the chat or starts one itself and types its port,
 * and may seat a partner there first. Then it begins the battle, which is mostly fought to its end
 * and checked against what the partner was told by the room. The room's options are shared by the
 * whole process, so they are set and cleared with the player.
 */
#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "devserver/MatchRooms.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Slider.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/ZMultiMatchInfo.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "realtime/CClientController.h"
#include "session/connection/ZServerConnector.h"
#include "support/Finger.h"
#include "support/NewDevice.h"
#include "support/Player.h"
#include "support/Program.h"
#include "support/Sight.h"
#include "support/Sparring.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <unistd.h>

#include <csignal>

namespace {

using namespace std::chrono_literals;
using VORN::ETeam;

// A player of the real game, who is sent to real rooms.
class Sparring : public Player {
public:
    Sparring() : Player(Profile().Level(10).Hero("h3").Hero("h18").Hero("h5")) {
        // Both are logged in a sound match.
        ExpectError("Send Loading Complete");
        ExpectError("canRetry");
        AllowErrors("pk_matching_res");
        // These options are static, so they hold for the rooms asked for by chat until the
        // destructor clears them. An OwnRoom gets its options from its own constructor instead.
        devserver::MatchRooms::Options = {"-patient", "yes", "-alone", "0"};
    }
    // The partner is a member here and would be destroyed before the base class gets its turn, so
    // the game has to be ended in this destructor and not left to Player's.
    ~Sparring() {
        EndGame();  // before its partner is gone
        devserver::MatchRooms::Options.clear();
    }

    Sparring& AskForRoom() {
        Tap("ChatBox").Type("PopupChat/ChatBox", "!pvpmatch");
        // A new program starts, and no game runs faster than that.
        surroundings->pause = 25ms;
        Tap("Send").WaitFor("TestMPPanel/Update");
        surroundings->pause = 1ms;
        return *this;
    }
    // Joins a room that already runs, by typing its port, where AskForRoom has one started. Both
    // end at the same panel, so Begin can follow either.
    Sparring& EnterRoom(int port) {
        Tap("ChatBox").Type("PopupChat/ChatBox", "!testmp").Tap("Send").WaitFor("TestMPPanel/Connect");
        Type("Port", std::to_string(port)).Tap("Connect").WaitFor("TestMPPanel/Update");
        return *this;
    }
    Sparring& Begin() {
        Tap("Update").Tap("Go").WaitFor("SkillV2_1");
        return *this;
    }
    // He waits there, ready.
    Sparring& Seat(SparringPartner& guest, int port, std::string_view heroes = "h5,h6,h4") {
        surroundings->partner = &guest;
        guest.Join(port, heroes);
        // The list of users is searched as plain text, so the wait ends once a ready user stands
        // anywhere in it.
        WaitUntil([&] { return guest.Guest().users.find(R"("ready":true)") != std::string::npos; });
        return *this;
    }
    // By the room's word, and by what this player reads.
    Sparring& FightToTheEnd() {
        // The particles are counted only after the result has shown and a further wait has passed,
        // so that the last effects have time to run out.
        WaitUntil(CMatchManager::IsEnding, 1000).WaitFor("Retry").Wait(3).Picture("End");
        EXPECT_TRUE(
            std::ranges::none_of(Sight::AllShown<CPoolerObjectParticle>(), &CPoolerObjectParticle::isAlive));
        // The side has to be looked up, as it depends on who came first: a player who enters after
        // his partner fights for TeamB.
        const ETeam ours = CDataManager::Instance()->MultiMatchInfo->OpponentInfo->MyTeam;
        hasWon = Sees("YOU WIN");
        // Adds up what the other side has left. A sum of 0 means that none of them has any health
        // left.
        healthOfEnemies = 0;
        for (const CCharacter* character : CEntityManager::Instance()->Characters) {
            if (character->GetTeam() != ours) healthOfEnemies += character->GetHealth();
        }
        // A partner who never joined may have no winner to tell. Then the screen's word stands
        // alone and this comparison is left out.
        if (partner.Winner()) {
            EXPECT_EQ(hasWon, ETeam(*partner.Winner()) == ours);
        }
        // The room's figures must match this client's for each entity the partner heard of. With
        // no figures the loop checks nothing.
        for (const auto& [udid, health] : partner.health)
            EXPECT_EQ(CEntityManager::Instance()->FindEntityByUDID(udid)->GetHealth(), health);
        // Places count from 0 but the buttons from 1, so the hero at place 0 is compared with the
        // bar under SkillV2_1.
        for (size_t place = 0; place < CEntityManager::Instance()->OwnerHeroes.size(); ++place) {
            const auto bar = engine::Need<engine::Slider>(engine::Scene::Find("Canvas/Play"),
                                                          "SkillV2_" + engine::ToText(place + 1) + "/Heath");
            EXPECT_FLOAT_EQ(bar->Value(), OwnHero(place).GetHealthPercentage());
        }
        // This leaves the battle for the main menu, so everything that reads characters or bars
        // has to come before it.
        Tap("Close").WaitFor("MainMenuPanel");
        return *this;
    }
    // Uses at(), so a place without a hero throws instead of reading past the end.
    static CCharacter& OwnHero(size_t place) { return *CEntityManager::Instance()->OwnerHeroes.at(place); }

    SparringPartner partner;
    Surroundings* surroundings = Surroundings::Begin();
    bool hasWon = false;
    int healthOfEnemies = 0;
};

// With a port of its own, for whoever types it.
struct OwnRoom : Program {
    // The first line the program prints must be its port. Reading it also holds the test back
    // until the room has spoken, and stoi throws if the line doesn't start with a number.
    OwnRoom() : Program("vorn_room", {"-patient", "yes"}, STDOUT_FILENO), port(std::stoi(ReadLine())) {}
    const int port;
};

TEST(RealTimeStories, FromTheChatToTheResultAndHome) {
    Sparring player;
    // The trip to the shop and back comes while a room is already asked for: the Matching button
    // must still be there afterwards and lead to the choice of heroes.
    player.AskForRoom().Tap("Diamond").WaitFor("IAPPanel").Settle().Tap("HUDBack").WaitFor("Matching");
    player.Tap("Matching").WaitFor("HeroPickItem");
    // By their names, the cells are all alike.
    int place = 0;
    for (engine::SceneObject* cell : Sight::Find("HeroPickItem"))
        cell->SetName("Hero" + std::to_string(place++));
    player.Tap("Hero3").Tap("Hero1").Tap("Hero2").Tap("Hero0").Tap("Confirm");
    EXPECT_EQ(player.Reads("HeroInfo"), "h3,h18,h5");

    // The room was started by the chat, so its port is known only from the client. The guest
    // brings one hero, which makes 3 + 1 = 4 characters in the battle.
    player.Seat(player.partner, CClientController::Instance()->ServerPort, "h6").Begin();
    EXPECT_EQ(CEntityManager::Instance()->OwnerHeroes.size(), 3);
    EXPECT_EQ(CEntityManager::Instance()->Characters.size(), 4);
    player.FightToTheEnd();
    EXPECT_TRUE(player.hasWon) << "Three against one";
    EXPECT_EQ(player.healthOfEnemies, 0);
}

TEST(RealTimeStories, TheSecondComerFightsFromTheOtherSide) {
    OwnRoom room;
    Sparring player;
    // The partner is seated before the player enters, and this order is what puts the player in
    // TeamB, on the side where x is above 0.
    player.Seat(player.partner, room.port).EnterRoom(room.port).Begin();
    EXPECT_EQ(Sparring::OwnHero(0).GetTeam(), ETeam::TeamB);
    EXPECT_GT(Sparring::OwnHero(0).GetPosition().x, 0);
    player.FightToTheEnd();
}

TEST(RealTimeStories, OrdersReachTheHostAndItsBattleTheScreen) {
    Sparring player;
    // No partner is seated, so the player is alone in the room and TeamA's input is his own.
    player.AskForRoom().Begin();
    CCharacter& hero = Sparring::OwnHero(0);
    const CInput& hand = *CEntityManager::Instance()->FindInputEntityByTeam(ETeam::TeamA);
    // His picture follows him, and is there once he has begun to fight.
    const auto isShownWhereHeIs = [&] {
        return Distance(hero.SceneObject()->Position(), hero.GetPosition()) < 5;
    };
    // All three turns must be there before the order is given, because the next wait takes the
    // fall from 3 to 2 as proof that the order has arrived.
    player.WaitUntil([&] { return hand.GetTurnToMove() == 3 && isShownWhereHeIs(); });

    // Away from the fight, where nobody would go by himself.
    const engine::Vector3 corner{-300, 0, 60};
    // Finger is handed a way to step the game, so that frames can pass between touching, dragging
    // and lifting.
    Finger([&] { player.Step(); }).Touch(hero).DragTo(corner).Lift();
    player.WaitUntil([&] { return hand.GetTurnToMove() == 2; });
    // The picture is what is measured here, so the order must have come back from the host as
    // movement on the screen. Within 60 of the corner is near enough.
    player.WaitUntil([&] { return Distance(hero.SceneObject()->Position(), corner) < 60; });

    player.WaitUntil([] { return !Sight::AllShown<CPoolerObjectUx_Text>().empty(); }).Picture("Numbers");
    EXPECT_FALSE(player.Sees("XSpeed") || player.Sees("Buttons/Auto")) << "they would do nothing";
    player.WaitUntil([&] { return hero.IsFuryFull(); }, 100);
    // Whoever is stunned is not heard.
    for (int tap = 0; tap < 20 && hero.IsFuryFull(); ++tap) player.Tap("SkillV2_1").Wait(0.5f);
    EXPECT_FALSE(hero.IsFuryFull());
    player.Picture("Ultimate");
    player.FightToTheEnd();
}

TEST(RealTimeStories, AfterALostConnectionARoomCanBeAskedForAgain) {
    ExpectError("No answer from");
    AllowErrors("pk_matching_res");
    // A plain Player is used because Sparring expects errors that only a match that has been
    // loaded brings, and here the first request gets no room at all.
    Player player(Profile().Level(10));
    Surroundings::Begin()->pause = 25ms;
    const auto ask = [&] { player.Tap("ChatBox").Type("PopupChat/ChatBox", "!pvpmatch").Tap("Send"); };
    // Points the connector at a port of this machine where no answer is expected, so that the
    // first request fails.
    ZClientV2::ZServerConnector::GetInstance()->SetServer("http", "127.0.0.1:1");
    ask();
    player.WaitFor("CONNECTION LOST").Tap("Close").LogIn().Wait(10).Settle();
    ask();
    player.WaitFor("TestMPPanel/Update");
}

TEST(RealTimeStories, ALonePlayerMeetsHisOwnTeamAgainAndAgain) {
    Sparring player;
    player.AskForRoom().Begin();
    const CEntityManager& entities = *CEntityManager::Instance();
    // Alone in the room, he faces his own heroes, so the first two characters bear the same name
    // although they are two entities.
    EXPECT_EQ(entities.Characters.at(0)->Name(), entities.Characters.at(1)->Name());
    player.FightToTheEnd();
    // A second match in the same session shows that nothing left over from the first one stands in
    // the way.
    player.AskForRoom().Begin();
}

TEST(RealTimeStories, WhoIsLeftAloneWinsAndWithoutARoomThereIsNoMatch) {
    Sparring player;
    OwnRoom first;
    player.Seat(player.partner, first.port).EnterRoom(first.port).Begin();
    // The partner goes once the battle has begun, so the player must win without beating anybody's
    // heroes.
    player.partner.Leave();
    player.FightToTheEnd();
    EXPECT_TRUE(player.hasWon);

    // One that ends under their feet.
    auto second = std::make_unique<OwnRoom>();
    SparringPartner other;
    player.Seat(other, second->port).EnterRoom(second->port).Begin();
    second->End(SIGTERM);
    player.WaitFor("DISCONNECTED").Tap("Retry").WaitFor("MainMenuPanel");

    // One that ends while the battle is still loading.
    OwnRoom third;
    SparringPartner early;
    player.Seat(early, third.port).EnterRoom(third.port).Tap("Update");
    bool hasStarted = false;
    CClientController::Instance()->OnGameRoomStart.Add(player.surroundings, [&] { hasStarted = true; });
    // The room has to end after it has called the start and before the battle is up. Waiting for
    // the signal, and not for a button of the battle, hits that gap.
    player.Tap("Go").WaitUntil([&] { return hasStarted; });
    third.End(SIGTERM);
    player.WaitFor("DISCONNECTED").Picture("LostWhileLoading").Tap("Retry").WaitFor("MainMenuPanel");

    // One that has no place.
    OwnRoom fourth;
    SparringPartner left, right;
    player.Seat(left, fourth.port).Seat(right, fourth.port);
    // EnterRoom can't be used here: it waits for the panel of a player who got in, and both places
    // are already taken by left and right.
    player.Tap("ChatBox").Type("PopupChat/ChatBox", "!testmp").Tap("Send").WaitFor("TestMPPanel/Connect");
    player.Type("Port", std::to_string(fourth.port)).Tap("Connect").WaitFor("Dialog1Button");
    EXPECT_THAT(player.Reads("Dialog1Button/Content"), testing::HasSubstr("no place for you"));
    player.Tap("Close").Tap("HUDBack").WaitFor("MainMenuPanel");
}

}  // namespace
