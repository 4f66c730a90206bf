/*
 * Puts the taps, waits and looks of a player together into longer steps, and reaches past the
 * client into the server's world where a story needs that. DoubleTap and Press get their spot from
 * PlaceOf, which waits until a tap would count, and then feed the pointer to the engine's input
 * directly. Functions that return the player can be chained.
 */
#include "support/StorySteps.h"

#include "devserver/DevServer.h"
#include "devserver/Referee.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "model/profile/ZUserProfile.h"
#include "support/Sight.h"
#include "ui/framework/UxView.h"

#include <boost/json.hpp>

using Account = devserver::Player;

void OnServer(Player& player, const Profile::Change& change) {
    player.Server().GameWorld().Change(ZUserProfile::Instance()->ID(), change);
}

void EmployReferee(Player& player) {
    // The referee is stored in the same world that it refers to.
    devserver::World& world = player.Server().GameWorld();
    // On a busy machine the story takes longer, and ends the same.
    world.referee = [&world](const devserver::Bout& bout) {
        return devserver::FightOut(world, bout, std::chrono::hours(1));
    };
}

Player& WaitForReplay(Player& player) {
    // The mode is asked for its panel only after replay mode is confirmed.
    return player.WaitUntil(
        [] { return CMatchManager::IsReplayMode() && CMatchManager::Mode()->PlayPanel(); });
}

Profile::Change Grown(std::string id, std::string key, int value) {
    // Captures copies, so the change can be applied after the arguments are gone.
    return [=](Account& account) { account.Character(id)[key] = value; };
}

engine::Vector2 PlaceOf(Player& player, std::string_view what) {
    const auto takesTaps = [&] {
        const engine::SceneObject* object = player.Find(what);
        return object && player.CanTap(what) && UxWork::TakesTaps(*object);
    };
    player.Settle().WaitUntil(takesTaps);
    // Asked again, because the wait may have ended without success. Then a default vector comes
    // back instead of the middle of an object that may not exist.
    return takesTaps() ? Sight::MiddleOf(*player.Find(what)) : engine::Vector2();
}

Player& Poke(Player& player, engine::Vector2 place) {
    // Down and up are fed in separate steps, so that the game sees both.
    for (const bool isDown : {true, false}) {
        engine::Input::FeedPointer(place, isDown);
        player.Step();
    }
    return player;
}

Player& DoubleTap(Player& player, std::string_view what, float pause) {
    // Looked up once: the second tap goes to the same spot, even if the first has changed the
    // screen.
    const engine::Vector2 place = PlaceOf(player, what);
    return Poke(Poke(player, place).Wait(pause), place).Settle();
}

Player& Press(Player& player, std::string_view what) {
    engine::Input::FeedPointer(PlaceOf(player, what), true);
    return player.Settle();
}

Player& PressReturn(Player& player) {
    engine::Input::FeedKey(engine::Input::Key::Return, true);
    player.Step();
    engine::Input::FeedKey(engine::Input::Key::Return, false);
    return player.Settle();
}

Player& OpenCollection(Player& player) {
    // When the dock cannot be tapped, the menu is opened first.
    if (!player.CanTap("Dock/Heroes")) player.Tap("HUDMenu");
    return player.Tap("Dock/Heroes");
}

Player& OpenHero(Player& player, std::string_view name) { return OpenCollection(player).Tap(name); }

Player& WatchReveal(Player& player) {
    constexpr int MostHeroes = 10;
    const auto isOver = [&] { return player.Sees("BG/Confirm"); };
    // Up to eleven rounds: ten to greet the heroes, and one more to wait for the confirm button
    // after the tenth.
    for (int heroes = 0; heroes <= MostHeroes && !isOver(); ++heroes) {
        player.WaitUntil([&] { return isOver() || player.Sees("ConfirmHero"); });
        if (!isOver()) player.Wait(0.6f).Picture("Hero").Tap("ConfirmHero");
    }
    return player.Picture("Prizes");
}
