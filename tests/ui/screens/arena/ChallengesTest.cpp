/*
 * Challenges are made here away from the arena, by a tap on a portrait or from the profile popup.
 * The tests build a card for a user or a guild, hand it to the widget and tap through whatever
 * comes. A rival's name is taken from the server, while tickets and levels are set on the client
 * before the tap. The refusals (a bot, an unknown player, too low a level, no ticket) are each set
 * up so that they can be told apart from the way that leads to the choice of a team.
 */
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/scene/Scene.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuildVCard.h"
#include "model/profile/ZUserProfile.h"
#include "support/Documents.h"
#include "support/Player.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/arena/CUserProfilePopup.h"

namespace {

using Card = std::shared_ptr<const ZUserVCard>;

class Challenges : public testing::Test {
protected:
    // The name on the server may carry a prefix that ends in a colon, and what follows the first
    // colon is kept: "a:Bryn" gives "Bryn". Without a colon find returns npos, and npos + 1 wraps
    // to 0, so the whole name stays.
    Card CardOf(const char* rival) {
        std::string name;
        player.Server().GameWorld().Change(
            rival, [&](devserver::Player& account) { name = account["Name"].Text(); });
        return std::make_shared<ZUserVCard>(rival, name.substr(name.find(':') + 1), 20, 0, 1);
    }
    // The portrait is hung into the HUD of the canvas on top, over whatever panel is open. It is
    // set up, given its record and then refreshed, so that the tap falls on this record even if an
    // earlier one was shown before.
    Player& TapPortrait(const CUxButtonUser::Record& record, bool isBot = false) {
        const auto portrait = CUxButtonUser::FindOrTake(engine::Scene::Find("CanvasOnTop//HUD"));
        portrait->Init();
        portrait->SetData(record, isBot);
        portrait->Refresh();
        return player.Tap("SampleUser");
    }

    Player player{Profile().Level(10)};
};

TEST_F(Challenges, ATapOnAPortraitLeadsToTheDuelsTeam) {
    const auto unknown = std::make_shared<const ZUserVCard>("u99", "Nobody Atall", 20, 0, 1);
    const auto guild = std::make_shared<const ZGuildVCard>("g1", engine::Json(engine::JsonObject()));
    // One ticket is enough for the story, as the first three taps start no bout, and the last must
    // not end at the offer to buy.
    Me().SetField(ZUserProfile::EProperties::PkTicket, 1);
    // The rival is one the server knows, so it is the bot flag alone that turns the player away.
    EXPECT_EQ(TapPortrait(CardOf("r9"), true).Reads("Content"),
              "You knock, but this one does not come to the door.");
    player.Tap("Close");
    // A guild's card starts no duel: the main menu stays as it was, without a popup.
    EXPECT_EQ(TapPortrait(guild).Screen(), "MainMenuPanel");
    EXPECT_EQ(TapPortrait(unknown).Reads("Title"), "NOBODY THERE");
    player.Tap("Close");
    EXPECT_EQ(TapPortrait(CardOf("r9")).Screen(), "PKAttackTeamSelection2DPanel");
}

TEST_F(Challenges, BeginWithALevelAndATicket) {
    // Level 9 is the last that is refused. Below, the same tap at level 10 gets past this message
    // and meets the missing ticket instead.
    Receive(R"({"Level": 9})");
    EXPECT_EQ(TapPortrait(CardOf("r9")).Reads("Content"), "The arena and the market open at level 10.");
    player.Tap("Close");
    Receive(R"({"Level": 10})");
    Me().SetField(ZUserProfile::EProperties::PkTicket, 0);
    EXPECT_EQ(TapPortrait(CardOf("r9")).Tap("Buy").Settle().Screen(), "PKAttackTeamSelection2DPanel");
}

TEST_F(Challenges, TheProfilePopupShowsARivalAndLooksHimUp) {
    const Card card = CardOf("r9");
    const auto show = [&] {
        const auto popup = ShowPopup<CUserProfilePopup>("UserProfilePopup");
        popup->SetData(card);
        player.Settle();
    };
    Me().SetField(ZUserProfile::EProperties::PkTicket, 0);
    show();
    EXPECT_EQ(player.Picture("Rival").Reads("PopupUserProfile/Name"), card->Name);
    EXPECT_EQ(player.Tap("PK").Reads("Title"), "NO TICKET LEFT");
    EXPECT_TRUE(player.Tap("Yes").Sees("PopupChangeCurrency"));
    // Going back closes the exchange and leaves the profile open, so the next tap on PK needs no
    // new popup.
    player.PressBack().Settle();

    Me().SetField(ZUserProfile::EProperties::PkTicket, 1);
    player.Tap("PK").Settle();
    // The rival has been looked up and stands ready as the opponent, and the popup has made way.
    EXPECT_EQ(CDataManager::Instance()->FakeProfileB->Name(), card->Name);
    EXPECT_FALSE(player.Sees("PopupUserProfile"));
}

}  // namespace
