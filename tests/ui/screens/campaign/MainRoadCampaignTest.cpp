/*
 * Plays the campaign through its screens, from the map over a node and its party to the battle and
 * its result, and checks what can be read there, what the client's profile holds and how refusals
 * are told. Traveller starts from a prepared profile, saves a first party and opens the map, and
 * its battle helpers share one polling loop that acts while a match is playing. Some tests change
 * the account on the server alone, so that the client acts on stale numbers and must cope with a
 * refusal. Loot, map, party screen, exchange and languages follow after the road itself.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Rectangle.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "engine/world/Figure.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ProfileRecords.h"
#include "presentation/audio/CAudioManager.h"
#include "session/ZServerManager.h"
#include "support/Documents.h"
#include "support/Player.h"
#include "support/Road.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/campaign/Loot.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Seconds that Until gives a battle to reach its result. The newcomer's test borrows a third of
// it, 80 seconds, to show that a lesson stays on the screen.
constexpr float LongestBattle = 240;

// A player on the map of the campaign.
class Traveller : public Player {
public:
    // The party goes into the first of the saved slots, index 0, and must be there before the map
    // is opened. It is saved only if the base class has brought up a profile. An empty list leaves
    // the slot empty, which makes Fight ask for a team first.
    explicit Traveller(const Profile& profile, const CUserCache::IDs& party = {"h2"}) : Player(profile) {
        if (ZUserProfile::Instance()) CUserCache::SetCampaignTeamParty(party, 0);
        Tap("Campaign");
    }

    // Taps a portrait in the list of the party screen.
    Traveller& Pick(std::string_view characterID) {
        // The caller knows heroes by ID while Tap goes by the name of a scene object, so the row
        // that carries the ID lends its owner's name. An ID without a row taps nothing and reports
        // nothing here; the test notices by what it reads afterwards.
        for (const auto* row : Find("Characters")->GetAllBelow<CUxButtonCharacter>()) {
            if (row->Data()->_ID() == characterID) Tap("Characters/" + row->Owner()->Name());
        }
        return *this;
    }

    // To the end of the battle, with an ultimate whenever the first hero has one.
    Traveller& FightByHand() {
        // The heroes fight for themselves; at each glance of Until the first skill button is
        // tapped if it shows READY. No health is touched, so the outcome depends on the strength
        // of the party.
        return Until("PopupCampaignVictory", [this] {
            if (CanTap("SkillV2_1/READY")) Tap("SkillV2_1");
        });
    }
    // These save the time of a fight.
    Traveller& WinFirstPiece() {
        // Fells the foes of the piece that is current now and returns without waiting for a
        // result, so the battle goes on with the next piece. The wait comes first because the
        // field has to be in play before its fighters can be felled.
        WaitUntil(CMatchManager::IsPlaying);
        FellPiece(/*isOwnSide=*/false);
        return *this;
    }
    // Repeating the blow at every glance matters: a battle can have several pieces, and foes of a
    // later one are reached only once it has become the current one.
    Traveller& Win() {
        return Until("PopupCampaignVictory", [] { FellPiece(/*isOwnSide=*/false); });
    }
    // The mirror image of Win: the player's own fighters fall, whatever piece the battle has
    // reached.
    Traveller& Lose() {
        return Until("PopupCampaignDefeat", [] { FellPiece(/*isOwnSide=*/true); });
    }

    // Works on the server's copy of the account, found by the ID that the client knows. Tests use
    // it to let the two drift apart, for example to spend energy that the client still shows.
    void ChangeAccount(const Profile::Change& change) { Server().GameWorld().Change(Me().ID(), change); }

private:
    Traveller& Until(std::string_view result, const std::function<void()>& act) {
        constexpr float Glance = 0.25f;
        // At most 240 / 0.25 = 960 glances. The result is looked for before acting, and nothing is
        // done while no match is playing, so loading and the closing scenes run undisturbed.
        for (float seconds = 0; seconds < LongestBattle && !Sees(result); seconds += Glance) {
            if (CMatchManager::IsPlaying()) act();
            Wait(Glance);
        }
        // The loop also ends when its time is used up. Asking for the result once more covers that
        // case too, not just the one where it is already in sight.
        WaitFor(result);
        return *this;
    }

    static void FellPiece(bool isOwnSide) {
        CEntityManager* field = CEntityManager::Instance();
        // Read anew at each call, since the index moves on during the battle. It matters for foes
        // only; the player's own side is taken as a whole.
        const int piece = CMatchManager::Mode()->CurrentPieceIndex;
        for (CCharacter* fighter : isOwnSide ? field->OwnerCharacters : *field->GetEnemies(piece, false))
            fighter->SetHealth(0);
    }
};

bool IsMusicPlaying(std::string_view name) {
    // The order of the conditions counts: the clip is looked at only for a source that is playing
    // in the Music group. A source that has the right clip but is silent does not count.
    return std::ranges::any_of(Sight::AllShown<engine::AudioSource>(), [&](const auto* source) {
        return source->IsPlaying() && source->group == "Music" && source->clip->Name() == name;
    });
}

TEST(MainRoad, LeadsFromTheLobbyOverMapPartyAndBattleToTheNextNode) {
    // Whatever the dice say, he wins.
    const auto strengthen = [](devserver::Player& account) { account.Character("h2")["Grade"] = 5; };
    // The empty party is on purpose: the node then shows txtEmpty, and Fight leads to the party
    // screen instead of the battle.
    Traveller player(Profile().Set("Exp", "1").With(strengthen), {});
    EXPECT_EQ(player.Reads("Info/Title"), "1 · Reedmarsh");
    // Node_1 is still closed, as nothing has been won, so the tap must leave the player on the
    // map.
    EXPECT_EQ(player.Tap("Node_1").Screen(), "CampaignMapPanel");
    player.Tap("Node_0");
    EXPECT_EQ(player.Reads("Campaign/Name"), "Home Jetty");
    EXPECT_TRUE(player.Sees("txtEmpty"));

    // Asserted rather than expected, because the steps that follow tap things which exist on this
    // panel alone.
    ASSERT_EQ(player.Tap("Fight").Screen(), "TeamSelectionPanel");
    EXPECT_EQ(player.Tap("Go").Reads("Content"), "Somebody has to do it. Pick a hero first.");
    player.Tap("Close");
    // Go confirms the party and returns to the node; the second tap, on Fight there, starts the
    // battle.
    player.Pick("h2").Tap("Go").Tap("Fight");
    player.FightByHand();

    EXPECT_EQ(player.WaitFor("PopupUpAcc").Reads("TeamLvUpNext"), "2");
    player.Tap("Onward");
    // Closing the popup must also clear the remembered level-up, otherwise the same rise could be
    // announced again.
    EXPECT_FALSE(CUserCache::GetUserLevelUp());
    EXPECT_EQ(player.Reads("PopupCampaignVictory/Gold"), "+600");
    EXPECT_EQ(player.Reads("Items"), "1 1 1 2 2 2 20");
    EXPECT_TRUE(player.Sees("Char_0/Level up"));
    EXPECT_EQ(Me().RaidTicket(), 2);

    EXPECT_EQ(player.Tap("Next").Reads("Campaign/Name"), "Mud Flats");
    // IsMusicPlaying judges a single moment, so the lobby's music gets two seconds to take over
    // after the battle.
    player.Wait(2);
    EXPECT_TRUE(IsMusicPlaying("lobby_loop"));
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "CampaignMapPanel");
    EXPECT_TRUE(player.Sees("Node_0/star_1") && player.Sees("Node_1/Pointer"));
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "MainMenuPanel");
}

TEST(MainRoad, ANewcomersFirstBattleWaitsForTheUltimate) {
    Traveller player(Profile().Learning(20000));
    player.Tap("Node_0").Tap("Fight");
    // Only the first piece is felled, so that a battle is still going on in which the lesson about
    // the ultimate can appear. The long wait then shows that the lesson does not go away by
    // itself, but only with the tap on the skill.
    player.WinFirstPiece().WaitFor("Tut_Ulti").Picture("Lesson");
    EXPECT_TRUE(player.Wait(LongestBattle / 3).Sees("Tut_Ulti"));
    EXPECT_FALSE(player.Tap("SkillV2_1").Sees("Tut_Ulti"));
    player.Win().WaitFor("Tut_08");
}

TEST(MainRoad, TheLastWinOfAChapterTellsThatItIsLit) {
    Traveller player(Profile().Level(25).Won(20007));
    // Nodes are counted from zero within a chapter while IDs start at 20001, so Node_7 is 20008.
    // Winning 20007 is what opens it, and it is the last node of the first chapter.
    player.Tap("Node_7").Tap("Fight");
    EXPECT_THAT(player.Win().Reads("TheEnd"), HasSubstr("lanterns of Reedmarsh"));
    EXPECT_EQ(player.Tap("Next").Reads("Campaign/Name"), "Towpath");
}

TEST(MainRoad, WhoeverLosesAHeroHearsHowTheOtherStarsAreEarned) {
    Traveller player(Profile().Hero("h3"), {"h2", "h3"});
    // The list of own characters is indexed next, so the match has to be running with both heroes
    // on the field.
    player.Tap("Node_0").Tap("Fight").WaitUntil(CMatchManager::IsPlaying);
    CEntityManager::Instance()->OwnerCharacters[1]->SetHealth(0);
    EXPECT_THAT(player.Win().Reads("Fallen"), StartsWith("A star less"));
    // The second fight loses nobody, so the hint must be gone and not linger from the first
    // result.
    player.Tap("Again").Tap("Fight");
    EXPECT_FALSE(player.Win().Sees("Fallen"));
}

TEST(MainRoad, OnlyTheLastWinEndsTheTale) {
    // The profile has won up to the node before this one, which leaves the last but one as the
    // furthest that is open.
    const int lastButOne = Road::LastNodeID() - 1;
    Traveller player(Profile().Level(25).Won(lastButOne - 1));
    // The map opens at chapter 1, so a node in chapter 3 takes two taps on Next. Each slide gets a
    // second to come to rest before the next tap.
    for (int chapter = 1; chapter < Road::ChapterOf(lastButOne); ++chapter) player.Tap("Next").Wait(1);
    player.Picture("Map").Tap(Road::PlaceOf(lastButOne)).Tap("Fight");
    EXPECT_FALSE(player.Win().Sees("TheEnd"));
    player.Tap("Next").Tap("Fight").WaitUntil(CMatchManager::IsPlaying).Wait(1).Picture("LastBattle");
    EXPECT_THAT(player.Win().Reads("TheEnd"), HasSubstr("last lantern"));
    EXPECT_FALSE(player.Sees("PopupCampaignVictory/Next"));
}

TEST(MainRoad, TheNextDayBringsTheSameProgressFreshEnergyAndAGift) {
    // Exactly the price of one fight: 6 - 6 = 0, which makes the refill of the next day plain to
    // see.
    Traveller player(Profile().Level(12).Has("Energy", 6));
    player.Tap("Node_0").Tap("Fight");
    player.Win().Tap("Leave");
    EXPECT_EQ(player.Screen(), "CampaignMapPanel");
    EXPECT_EQ(Me().Energy().Quantity(), 0);

    // The client leaves its session before time moves. Server and client have clocks of their own
    // and both must advance by the same day; the client's counts seconds, hence the division.
    ZServerManager::Instance()->ReturnToStart();
    player.Server().GameWorld().MoveClock(devserver::Day);
    player.clock.Pass(devserver::Day / devserver::Second);
    player.LogIn().Tap("Campaign").Tap("Node_1");
    EXPECT_EQ(player.Reads("Campaign/Name"), "Mud Flats");
    EXPECT_FALSE(player.Sees("txtEmpty"));
    EXPECT_EQ(Me().Energy().Quantity(), 60);
    // One win on the first node pays 600 gold, so 10,000 became 10,600. The gift of the first day
    // then adds 2,000, which gives the 12600 read below.
    EXPECT_EQ(Me().Gold(), 10'600);
    player.Tap("HUDBack").Tap("HUDBack").WaitFor("Daily/Notification");
    EXPECT_EQ(player.Tap("Daily").Tap("Day 1").Tap("Confirm").Tap("Exit").Reads("Coin"), "12600");
}

// By the same hour a log-in is a day old, and over before the battle is.
TEST(MainRoad, WhoeverLeavesTheGameOpenWinsTheNextEveningToo) {
    Traveller player{Profile()};
    // 86,380 seconds pass, so the day is full 20 seconds later, while the battle is being fought.
    player.clock.Pass(24 * 3600 - 20);
    const int energy = Me().Energy().Quantity();
    player.Tap("Node_0").Tap("Fight").WaitFor("Your session has ended. Please log in again.");
    player.Tap("Close").LogIn().Tap("Campaign").Tap("Node_0").Tap("Fight");
    player.Win().Tap("Leave");
    EXPECT_TRUE(player.Sees("Node_0/star_1"));
    // Fight was tapped twice, yet energy is down by the price of a single battle: the one that the
    // end of the session cut off costs nothing in the end.
    EXPECT_EQ(Me().Energy().Quantity(), energy - 6);
}

TEST(MainRoad, ADefeatLeadsBackToItsNodeOrToTheMap) {
    Traveller player(Profile().Won(20002));
    // Node_2 is 20003, the furthest node that is open after 20002 was won.
    player.Tap("Node_2").Tap("Fight");
    EXPECT_EQ(player.Lose().Tap("Again").Reads("Campaign/Name"), "Stinger Reeds");
    player.Tap("Fight");
    EXPECT_EQ(player.Lose().Tap("Leave").Screen(), "CampaignMapPanel");
    // 60 - 2 * 6 = 48, so a defeat costs as much energy as a win. It also leaves the furthest node
    // where it was.
    EXPECT_EQ(Me().Energy().Quantity(), 48);
    EXPECT_EQ(Me().Campaign().HighestNodeID, 20003);
    EXPECT_EQ(player.PressBack().Screen(), "MainMenuPanel");
}

TEST(MainRoad, ARaidSpendsTicketsAndEnergyAndSumsUpItsFinds) {
    Traveller player(
        Profile().Level(20).Set("Exp", "150").Won(20001).Has("RaidTicket", 11).Has("Energy", 70));
    // Just 20001 is won, and a node can be raided only after that. Panel/Prev therefore steps back
    // from Node_1 to Node_0 before the raid.
    EXPECT_FALSE(player.Tap("Node_1").CanTap("Raid/Raid"));
    player.Tap("Panel/Prev").Tap("Raid 10").Tap("Onward");
    // Ten raids summed by kind: each number is ten times that of the single raid further down.
    // Gold and experience follow suit, with 10 * 600 = 6000 and 10 * 6 = 60.
    EXPECT_EQ(player.Reads("Battle"), "10 10 10 20 20 10");
    EXPECT_EQ(player.Reads("AmountGold"), "6000");
    EXPECT_EQ(player.Reads("AmountExp"), "60");
    player.Tap("Exit");

    // 11 - 10 = 1 ticket is left, enough for a single raid but not for the button that raids
    // several times.
    EXPECT_EQ(player.Reads("Raid/Amount"), "1");
    EXPECT_FALSE(player.CanTap("Raid_N"));
    EXPECT_EQ(player.Tap("Raid/Raid").Reads("Battle"), "1 1 1 2 2 1");
    // Ten from the first raid and one from the second, so the finds reach the profile and not just
    // the summary.
    EXPECT_EQ(Me().GetQuantityItem("itm_11"), 11);
    EXPECT_EQ(Me().Energy().Quantity(), 70 - 66 + 24);  // with a new level
}

TEST(MainRoad, WhoeverGoesOnTappingAgainRaidsNowhere) {
    Traveller player(Profile().Level(20).Won(20001).Has("RaidTicket", 11).Has("Energy", 100));
    player.Tap("Node_0").Tap("Fight");
    // Its left half; raids once lay there.
    const engine::Vector2 again = PlaceOf(player.Win(), "Again") - engine::Vector2(60, 0);
    // Taps Again and makes sure that the node with its raid button is up; the place it returns is
    // not needed. The poke below goes to where Again was on the result screen.
    PlaceOf(player.Tap("Again"), "Raid_N");
    const int tickets = Me().RaidTicket();
    Poke(player, again).Settle();
    EXPECT_EQ(Me().RaidTicket(), tickets);
}

TEST(MainRoad, AnEliteIsWonRaidedAndResetOnceADay) {
    Traveller player(Profile().Level(30).Won(20002).Has("RaidTicket", 9).Has("Energy", 200));
    player.Tap("Node_0").Tap("Elite");
    EXPECT_EQ(player.Reads("Turn"), "Tries today (3/3)");
    player.Tap("Fight");
    player.Win().Tap("Next");
    EXPECT_EQ(player.Reads("Campaign/Name"), "Mud Flats");
    EXPECT_TRUE(player.Sees("Camp_1/Active"));

    // Three tries a day, one of them spent on the fight, leave two, so the button offers Raid 2.
    // That uses them up and brings the offer of new tries.
    player.Tap("Panel/Prev").Tap("Raid 2").Tap("Exit").Picture("NoTries").Tap("New tries");
    EXPECT_THAT(player.Reads("Content"), HasSubstr("20 diamonds"));
    // Read while the question is still open, before Yes spends the diamonds.
    const int diamonds = Me().Diamond();
    EXPECT_EQ(player.Tap("Yes").Reads("Turn"), "Tries today (3/3)");
    EXPECT_EQ(Me().Diamond(), diamonds - 20);

    player.Tap("Raid 3").Tap("Exit");
    // The tries were bought back once already; when those three are used up too, the day has no
    // more to sell.
    EXPECT_THAT(player.Tap("New tries").Reads("Content"), HasSubstr("Come back tomorrow"));
}

TEST(MainRoad, AnEliteWithoutTriesLooksAsIfItRested) {
    Traveller player(Profile().Level(30).Won(20002));
    // Sets the client's own record and leaves the server alone. 21001 is the elite battle at
    // Node_0, whose normal battle is 20001.
    Me().Campaign().GetEliteNode(21001)->Turn = 0;
    const auto isGray = [&](std::string_view button) {
        return player.Find(button)->Get<CUxButton>()->IsGray();
    };
    player.Tap("Node_0").Tap("Elite").Picture("NoTries");
    EXPECT_TRUE(isGray("Panel/Campaign/Go"));
    // The gray button can still be tapped, so the test also checks that the tap leads nowhere,
    // here and in the party screen.
    EXPECT_EQ(player.Tap("Fight").Screen(), "CampaignNodeInfoPanel");
    player.Tap("Change");
    EXPECT_TRUE(isGray("TeamSelectionPanel/Fight"));
    EXPECT_EQ(player.Tap("Fight").Screen(), "TeamSelectionPanel");
    player.Tap("HUDBack").Tap("Camp_0");
    // The tries belong to the elite battle; back on the normal tab the button has its color again.
    EXPECT_FALSE(isGray("Panel/Campaign/Go"));
}

TEST(MainRoad, ABackFromElsewhereLeadsToTheNodeThatWasShown) {
    Traveller player(Profile().Level(12).Won(20008));
    player.Tap("Node_7").Tap("Panel/Next").Tap("Panel/Next");
    // Read from the screen instead of being written out, as the point is that the same node comes
    // back, whichever it is.
    const std::string name = player.Reads("Campaign/Name");
    for (const char* elsewhere : {"Dock/Heroes", "Dock/Journal"}) {
        player.Tap("HUDMenu").Tap(elsewhere).Tap("HUDBack");
        EXPECT_EQ(player.Reads("Campaign/Name"), name) << elsewhere;
    }
    CUxManager::Instance()->ShowPanelOfScene("CampaignNodeInfoPanel", /*dontDestroy=*/false);
    EXPECT_EQ(player.Settle().Reads("Campaign/Name"), name) << "in a scene that was built anew";
    // Two steps beyond Node_7 the node shown lies past the end of chapter 1. Leafing through nodes
    // does not move the map, in contrast to Next after a victory.
    EXPECT_EQ(player.Tap("HUDBack").Reads("Info/Title"), "1 · Reedmarsh") << "the map keeps its chapter";
}

TEST(MainRoad, AnEliteWaitsForItsLevelAndLockedTabsStayShut) {
    Traveller player(Profile().Level(10).Won(20001));
    // Both tabs are locked, so neither tap may move the selection away from the normal battle.
    player.Tap("Node_0").Tap("Elite II").Tap("Castle");
    EXPECT_TRUE(player.Sees("Camp_0/Active"));
    EXPECT_THAT(player.Tap("Elite").Tap("Fight").Reads("Content"), HasSubstr("level 11, and 1★"));
    // The next node has not been won, so its elite tab is shut and the panel must fall back from
    // Elite to the normal tab.
    player.Tap("Close").Tap("Panel/Next");
    EXPECT_TRUE(player.Sees("Camp_0/Active") && player.Sees("Camp_1/Disable"));
    EXPECT_EQ(player.Picture("Locked").Reads("Panel/Tabs"),
              "Normal Elite Level 11 · 3★ Elite II Not here Castle Not here");
}

TEST(MainRoad, TooLittleEnergyIsBoughtAndTheFightGoesOn) {
    Traveller player(Profile().Has("Energy", 5));
    player.Tap("Node_0").Tap("Fight");
    // Five energy do not pay for a fight that costs six, so the board opens in place of the
    // battle. It sells 60 energy for 20 diamonds: 5 + 60 = 65 and 100 - 20 = 80.
    EXPECT_EQ(player.Reads("Board"), "Buy energy 20 60 Bought today 0/3 Buy");
    EXPECT_EQ(player.Tap("Buy").Screen(), "CampaignNodeInfoPanel");
    EXPECT_EQ(Me().Diamond(), 80);
    EXPECT_EQ(Me().Energy().Quantity(), 65);
    EXPECT_EQ(CUserCache::GetEnergyExchangeFromDiamondEnergy(), 60);
    EXPECT_EQ(player.Tap("Fight").Screen(), "PlayPanel");
}

TEST(MainRoad, RaidTicketsAreBoughtWhereTheyAreSpent) {
    Traveller player(Profile().Won(20001).Level(20));
    EXPECT_FALSE(player.Tap("Node_0").Picture("NoTickets").CanTap("Raid/Raid"));
    EXPECT_THAT(player.Tap("Raid/Add").Picture("Exchange").Reads("Board"), StartsWith("Buy raid tickets"));
    // The amount is taken from the offer, so the test holds for any size of package. Text that is
    // no number becomes 0 and fails the check below.
    const int tickets = engine::ParseNumber<int>(player.Reads("RewardAmount")).value_or(0);
    player.Tap("Buy").Tap("Exit");
    EXPECT_GT(tickets, 0);
    EXPECT_EQ(player.Reads("Raid/Amount"), engine::ToText(tickets));
    EXPECT_TRUE(player.CanTap("Raid/Raid"));
}

TEST(MainRoad, ABattleThatTheServerRefusesLeavesThePlayerAtItsNode) {
    Traveller player(Profile().Hero("h3"));
    // The server's energy is spent while the client still shows enough, so Fight gets past the
    // client's own check and is turned down by the server.
    player.ChangeAccount([](devserver::Player& account) { account.Pay("Energy", 60); });
    player.Tap("Node_0").Tap("Fight");
    // h3 is at home while the party consists of h2 alone, which raises this question before the
    // battle. Yes sends the party as it is, No leads to the party screen.
    EXPECT_EQ(player.Reads("Title"), "ROOM FOR MORE");
    EXPECT_EQ(player.Tap("Yes").Reads("Title"), "SOMETHING WENT WRONG");
    EXPECT_EQ(player.Tap("Close").Tap("Fight").Tap("No").Screen(), "TeamSelectionPanel");
}

TEST(MainRoad, ASideNodeIsFoughtOnceAndThenPassedOver) {
    Traveller player(Profile().Level(12).Won(20004));
    EXPECT_FALSE(player.Sees("Node_4/DummyEffect/Lantern"));
    player.Tap("Node_4");
    EXPECT_FALSE(player.Sees("Elite") || player.Sees("RaidHint"));
    player.Tap("Fight");
    player.Win();
    EXPECT_FALSE(player.Sees("Again") || player.Sees("FX_Stars") || player.Sees("Tut_LockUlti"));
    EXPECT_EQ(player.Tap("Next").Reads("Campaign/Name"), "Eel Traps");
    // Going back from Eel Traps passes over the side node that was just won, and on the map a tap
    // no longer opens it.
    EXPECT_EQ(player.Tap("Panel/Prev").Reads("Campaign/Name"), "Snail Ford");
    EXPECT_EQ(player.Tap("HUDBack").Tap("Node_4").Screen(), "CampaignMapPanel");
    EXPECT_TRUE(player.Sees("Node_4/DummyEffect/Lantern"));
}

// The portraits of both come from one pool.
TEST(MainRoad, ThePartyAtANodeIsNotTheTeamThatWasChosenElsewhere) {
    Player player(Profile().Level(10).Hero("h3").Hero("p1").Won(20001));
    CUserCache::SetCampaignTeamParty({"h2", "h3", "p1"}, 0);
    player.Tap("PK").Tap("Single").Tap("Setup").Tap("Characters/SampleHeroV2");
    // The way leads through the other team screen first, so that portraits used there can be
    // handed out again for the party at the node.
    player.Tap("HUDBack").Tap("HUDBack").Tap("Campaign").Tap("Node_0");
    // A portrait that still answered taps as it did in the team screen would lead away from here
    // or open something.
    for (const engine::SceneObject* portrait : Sight::Find("Party/SampleHeroV2"))
        Poke(player, Sight::MiddleOf(*portrait)).Settle();
    EXPECT_EQ(player.Screen(), "CampaignNodeInfoPanel");
}

TEST(MainRoad, TellsThatSomebodyCouldStillJoinTheParty) {
    Traveller player(Profile().Hero("h3"));
    EXPECT_TRUE(player.Tap("Chap_1/Node_0").Settle().Sees("Setup/Noti"));
    // With h3 in the party nobody is left to join. The node is opened anew, so that the mark is
    // worked out again.
    CUserCache::SetCampaignTeamParty({"h2", "h3"}, 0);
    EXPECT_FALSE(player.Tap("HUDBack").Tap("Chap_1/Node_0").Settle().Sees("Setup/Noti"));
}

TEST(MainRoad, TheStripOfThePartyEndsWithTheLastPortrait) {
    Profile profile;
    for (const char* id : {"h1", "h3", "h4", "h5", "h6", "h7", "h8", "h9", "h10", "p1", "p2", "p3", "p4"})
        profile.Hero(id);
    Traveller player(profile);
    player.Tap("Chap_1/Node_0").Tap("Setup").Settle();
    const engine::SceneObject* strip = player.Find("TeamSelectionPanel/Characters");
    // Scrolls to the end at once and takes one step for the layout to follow, then measures from
    // the right edge of the strip to that of the last portrait shown. Rows that are not active are
    // left out, since they may still lie anywhere.
    const auto gapAtTheEnd = [&] {
        strip->Get<CUxScrollView>()->MoveToEndInstance();
        player.Step();
        float last = 0;
        for (const auto* row : strip->GetAllBelow<CUxButtonCharacter>())
            if (row->IsActiveNow()) last = std::max(last, row->Owner()->Rect()->OnCanvas().Right());
        return strip->Rect()->OnCanvas().Right() - last;
    };
    // The nine heroes added above fill more than the strip is wide, so at the end hardly any room
    // may be left behind the last. Four pets do not fill it, hence the large gap below.
    EXPECT_NEAR(gapAtTheEnd(), 0, 40);
    player.Picture("LastHero").Tap("Pet").Settle();
    EXPECT_GT(gapAtTheEnd(), 40) << "few pets stay at the left";
    player.Picture("Pets");
}

TEST(MainRoad, WhoHasGainedAStarStandsInNewFineryAmongTheParty) {
    Traveller player{Profile()};
    const auto wearsFinery = [&] { return player.Find("Slot_0")->FindDescendant("LOD_3_2")->IsActive(); };
    player.Tap("Chap_1/Node_0").Tap("Setup").Settle();
    EXPECT_FALSE(wearsFinery());
    player.Tap("HUDBack").Settle();
    // The star reaches the client's profile while the party screen is closed. Opening it again
    // must dress the hero anew instead of reusing the old look.
    Me().UpdateProfile(*engine::ParseShared(R"({"LiteListHero": [{"_ID": "h2", "Star": 3}]})"));
    player.Tap("Setup").Settle().Picture("Finery");
    EXPECT_TRUE(wearsFinery());
}

TEST(MainRoad, GoesOnIntoTheNextChapterAndEndsWithTheLast) {
    Traveller player(Profile().Level(30).Set("Exp", "20").Won(Road::LastNodeID() - 1));
    player.Tap("Chap_1/Node_7").Tap("Fight");
    // Next after the win leads into chapter 2, and the map follows: HUDBack arrives there and not
    // in chapter 1, where the fight began.
    EXPECT_EQ(player.Win().Tap("Next").Tap("HUDBack").Reads("Info/Title"), "2 · Frozen Weirs");
    player.Tap("Next").Wait(1).Tap(Road::PlaceOf(Road::LastNodeID())).Tap("Fight");
    EXPECT_FALSE(player.Win().Sees("Next"));
    EXPECT_EQ(player.Tap("Leave").Reads("Info/Title"), "3 · Wick Heights");
}

TEST(MainRoad, ANodeShowsItsLandAndItsFirstFoes) {
    Traveller player(Profile().Level(30).Won(20008));
    const auto land = [&] { return player.Find("Land")->Get<engine::Image>()->GetSprite(); };
    // Lists the looks of the figures that are active, so one left over from another node shows up
    // as a surplus foe. The order is left open by the comparisons.
    const auto foes = [&] {
        std::vector<std::string> looks;
        for (const engine::Figure* foe : player.Find("Foes")->GetAllBelow<engine::Figure>()) {
            if (foe->IsActiveNow()) looks.push_back(foe->look);
        }
        return looks;
    };
    player.Tap("Chap_1/Node_7");
    EXPECT_THAT(foes(), testing::UnorderedElementsAre("c13", "c3", "c4"));
    const engine::Sprite* marsh = land();
    player.Tap("Panel/Next");
    // The sprites are compared by address, so both must exist before being different means
    // anything.
    EXPECT_TRUE(marsh && land() && land() != marsh);
    player.Tap("HUDBack").Tap("Chap_1/Node_0");
    EXPECT_THAT(foes(), testing::UnorderedElementsAre("c1", "c3"));
}

TEST(Loot, IsCountedByKindAndMarksWhatThePlayerLooksFor) {
    Traveller player(Profile().Won(20001).Has("RaidTicket", 1).Level(30));
    player.Tap("Node_0").Tap("Raid/Raid");
    CUserCache::SetIDItemFind("itm_12");
    Loot loot;
    loot.SummaryReward(*engine::ParseShared(R"({"ListItemID": "itm_11|gem_fire|itm_12|itm_11|nothing",
        "ListCharacterID": "h3", "GraduatedItem": "itm_12@3|itm_13"})"));
    engine::SceneObject* grid = player.Find("Battle/Grid");
    // The raid has already laid its finds in this grid and Show adds behind them, so the new cells
    // are counted from here.
    const int raided = grid->ChildCount();
    loot.Show(grid, CUserCache::GetIDItemFind());
    player.Settle().Picture("Loot");

    // Six different names go in and four cells come out. itm_11 is listed twice and shows 2;
    // itm_12 counts once from the list and three times from the graduated items, 1 + 3 = 4. Its
    // cell comes right after that of itm_11, so gem_fire has none in between.
    ASSERT_EQ(grid->ChildCount(), raided + 4);
    EXPECT_EQ(Sight::TextOf(*grid->Child(raided)), "2");
    EXPECT_EQ(Sight::TextOf(*grid->Child(raided + 1)), "4");
    EXPECT_EQ(player.Find("Found")->Parent(), grid->Child(raided + 1));
    EXPECT_EQ(grid->Child(raided + 2)->Get<CUxButtonCharacter>()->Info()->_ID(), "h3");
    // Showing the sought item uses up the search, so the next loot is not marked for it again.
    EXPECT_EQ(CUserCache::GetIDItemFind(), "");
}

TEST(CampaignMap, SlidesThroughAllChaptersButOpensOnlyWhatWasReached) {
    Traveller player(Profile().Won(20010));
    EXPECT_FALSE(player.Sees("Previous"));
    EXPECT_TRUE(player.Sees("Next/Noti")) << "the road goes on there";
    player.Tap("Next").Wait(1).Picture("Weirs");
    EXPECT_FALSE(player.Sees("Next/Noti"));
    player.Tap("Next").Wait(1).Picture("Heights");
    EXPECT_EQ(player.Reads("Info/Title"), "3 · Wick Heights");
    EXPECT_FALSE(player.Sees("Next"));
    EXPECT_EQ(player.Tap("Chap_3/Node_0").Screen(), "CampaignMapPanel");

    player.Tap("Previous").Wait(1);
    // Chapter 2 starts at 20009, so 20011 is its Node_2. While the condition holds, even Node_0,
    // which has long been won, must not open; only the node asked for does.
    CUxManager::Instance()
        ->GetPanel<CCampaignMapPanel>("CampaignMapPanel")
        ->SetTutorialSelectNodeCondition(20011, true);
    EXPECT_EQ(player.Tap("Chap_2/Node_0").Screen(), "CampaignMapPanel");
    player.Tap("Chap_2/Node_2").Tap("Info/Next").Picture("Enemies");
    EXPECT_EQ(player.Find("GridEnemy")->ChildCount(), 5);
    EXPECT_EQ(player.Tap("HUDBack").Reads("Info/Title"), "2 · Frozen Weirs");
    EXPECT_FALSE(player.Sees("FXCloud_Left") || player.Sees("FXCloud_Right"));
}

// Nine characters at level 10, six heroes and three pets, so that a party of three and two can be
// overfilled with either kind. h9 is missing on purpose.
Profile Crowd() {
    Profile profile = Profile().Level(12).Won(20003);
    for (const char* id : {"h1", "h2", "h3", "h5", "h13", "h18", "p1", "p2", "p4"}) profile.Hero(id, 10);
    return profile;
}

TEST(PartyScreen, LinesUpThreeHeroesAndTwoPetsWithTheFrontFirst) {
    // A saved party with a hero the player does not own, an empty place and a duplicate. Just one
    // h2 may remain, which leaves room for two more heroes.
    Traveller player(Crowd(), {"h2", "h9", "", "h2"});
    player.Tap("Node_0").Tap("Elite").Tap("Change");
    EXPECT_EQ(player.Pick("h13").Pick("h1").Pick("h3").Reads("Content"), "A party has room for 3 heroes.");
    player.Tap("Close").Tap("Pets");
    player.Pick("p1").Pick("p2").Picture("Full");
    EXPECT_EQ(player.Pick("p4").Reads("Title"), "THE PARTY IS FULL");
    player.Tap("Close").Tap("Slot_1");
    // Slot_1 held p1. Taking it out moves those behind it up, so h1 stands there now and the fifth
    // place is empty.
    EXPECT_TRUE(player.Find("Slot_1")->FindPath("Pos/h1") && !player.Sees("Slot_4"));

    int power = 0;
    for (const char* id : {"h2", "h1", "p2", "h13"}) power += Me().GetCharacter(id)->Power();
    EXPECT_EQ(player.Reads("number"), engine::ToText(power));
    EXPECT_TRUE(player.Tap("Go").Sees("Camp_1/Active"));
    EXPECT_THAT(CUserCache::GetCampaignTeamParty(0), ElementsAre("h2", "h1", "p2", "h13"));
}

TEST(PartyScreen, KeepsOnlyWhatIsConfirmed) {
    Traveller player(Crowd());
    player.Tap("Node_0").Tap("Change");
    EXPECT_FALSE(player.Pick("h3").Sees("Left"));
    EXPECT_EQ(player.Tap("Right").Reads("txtParty"), "Party 2");
    EXPECT_EQ(player.PressBack().Reads("txtParty"), "Party 1");
    // Neither the hero picked nor the change to the second party survives going back; Go or Fight
    // would have been needed to keep them.
    EXPECT_THAT(CUserCache::GetCampaignTeamParty(0), ElementsAre("h2"));

    // Five parties form a ring, so the one before the first is the fifth, which is saved at index
    // 4.
    EXPECT_EQ(player.Tap("Party/Prev").Reads("txtParty"), "Party 5");
    player.Tap("Change");
    player.Pick("h5");
    player.Tap("Fight").WaitUntil(CMatchManager::IsPlaying);
    EXPECT_THAT(CUserCache::GetCampaignTeamParty(4), ElementsAre("h5"));
    EXPECT_THAT(CUserCache::GetCampaignTeamAttack(), ElementsAre("h5"));
    EXPECT_EQ(player.Win().Tap("Leave").Screen(), "CampaignMapPanel");
}

TEST(PartyScreen, LetsPetsGoAlone) {
    Traveller player(Crowd());
    // The tap on Slot_0 sends h2 home, so the party starts empty and consists of pets alone.
    player.Tap("Node_0").Tap("Change").Tap("Slot_0").Tap("Pets");
    player.Pick("p1").Pick("p2").Tap("Go").Tap("Fight").Tap("Yes");
    player.WaitUntil(CMatchManager::IsPlaying).Wait(2).Picture("Pets");
    EXPECT_TRUE(CEntityManager::Instance()->OwnerHeroes.empty());
    player.FightByHand().Tap("Again").Tap("Change").Tap("Fight").WaitUntil(CMatchManager::IsPlaying);
}

TEST(PartyScreen, AsksForEnergyAndLevelAsTheNodeDoes) {
    Traveller player(Crowd().Level(10).Has("Energy", 5));
    player.Tap("Node_0").Tap("Elite").Tap("Change");
    EXPECT_THAT(player.Tap("Fight").Reads("Content"), HasSubstr("level 11"));
    // With the level no longer in the way on the normal tab, the lack of energy is what stops the
    // fight. Buying it must keep the player in the party screen.
    player.Tap("Close").Tap("HUDBack").Tap("Camp_0").Tap("Change").Tap("Fight");
    EXPECT_THAT(player.Reads("Board"), StartsWith("Buy energy"));
    EXPECT_EQ(player.Tap("Buy").Screen(), "TeamSelectionPanel");
    player.Tap("Fight").WaitUntil(CMatchManager::IsPlaying);
}

TEST(Exchange, GetsDearerAndEndsWithTheDaysAllowance) {
    Player player(Profile().Has("Diamond", 50));
    player.Tap("Coin");
    // 10 + 20 + 20 = 50 diamonds, exactly what the profile holds. The fourth attempt meets the
    // day's limit of three.
    for (const char* price : {"10", "20", "20"}) {
        EXPECT_EQ(player.Reads("CostAmount"), price);
        player.Tap("Buy");
    }
    EXPECT_EQ(player.Reads("Chance"), "3/3");
    EXPECT_THAT(player.Tap("Buy").Reads("Content"), HasSubstr("VIP"));
    EXPECT_EQ(Me().Gold(), 25'000);
    EXPECT_EQ(CUserCache::GetDiamondExchangeToCoinDiamond(), 50);

    EXPECT_EQ(player.Tap("All right").Screen(), "IAPPanel");
    CUxManager::Instance()->ShowPopup("ShopChangeCurrencyPopup");
    EXPECT_THAT(player.Tap("Buy").Reads("Dialog1Button"), StartsWith("NOT ENOUGH"));
    EXPECT_TRUE(CAudioManager::Instance()->FindSfxObjectByName("sfx_button_unavailable"));
}

TEST(Exchange, ShowsASaleRoundedUp) {
    Player player{Profile()};
    // The sale runs from 0 to 86,400,000 milliseconds, the whole day, so it does not matter at
    // what hour the test runs. The client leaves and logs in again to learn of it.
    player.Server().GameWorld().ReplaceSetting("EVENT_CONFIG", R"({"EventAnnouncement": [
        {"mode": "daily", "time": ["0-86400000"], "logic": {"multiplier": {"ShopItem.2001": {"Price": 0.75}}}}]})");
    ZServerManager::ReturnToStart();
    player.LogIn().Tap("Coin");
    // 10 * 0.75 = 7.5, rounded up to 8.
    EXPECT_EQ(player.Reads("CostAmount"), "8");
    EXPECT_THAT(player.Reads("Sale"), HasSubstr("25"));
}

TEST(Exchange, ThatIsRefusedTakesBackWhatItShowedAhead) {
    Traveller player{Profile()};
    player.ChangeAccount([](devserver::Player& account) { account.Pay("Diamond", 95); });
    const auto shop = CUxManager::Instance()->ShowPopup<CShopChangeCurrencyPopup>("ShopChangeCurrencyPopup");
    shop->SetCatalog("exchangeRaidTicket");
    shop->SetBuyOnebyOne(true);
    ExpectError("You cannot pay for that.");
    EXPECT_THAT(player.Tap("Buy").Reads("Content"), HasSubstr("not been charged"));
    EXPECT_EQ(player.Tap("Confirm").Screen(), "CampaignMapPanel");
    // The server had 100 - 95 = 5 diamonds left. The client must end up with that number, and
    // without the ticket it had counted on.
    EXPECT_EQ(Me().Diamond(), 5);
    EXPECT_EQ(Me().RaidTicket(), 0);
}

// With VORN_PICTURES this leaves every screen of the road in each language, at 4:3.
class RoadInEveryLanguage : public testing::TestWithParam<VORN::ELanguage> {};

TEST_P(RoadInEveryLanguage, ShowsNoKeyOnANarrowScreen) {
    Traveller player(Crowd().Set("Exp", "79").Has("RaidTicket", 1), {"h2", "h1", "h3", "p1", "p2"});
    engine::Input::FeedScreen({2048, 1536}, 0);
    CLanguageManager::LoadLanguage(GetParam());
    CLanguageManager::RefreshLocalize();
    player.Settle().Picture("Map");
    // An underscore in a visible text is taken for a key that found no translation. The texts are
    // checked before each tap, so the screen that the last button of a list opens is not looked at
    // in that call.
    const auto tap = [&](std::initializer_list<std::string_view> buttons) {
        for (const std::string_view button : buttons) {
            for (const engine::SceneObject* root : engine::Scene::Roots())
                EXPECT_THAT(Sight::TextOf(*root), testing::Not(HasSubstr("_"))) << player.Screen();
            player.Tap(button);
        }
    };
    tap({"Node_0", "Setup", "HUDBack", "Raid/Raid", "Exit", "Exit", "Go"});
    player.Win();
    tap({"Retry", "Go"});
    player.Lose();
    tap({"Quit", "Coin", "Exit"});
}

// The same walk is run once for each of the three languages.
INSTANTIATE_TEST_SUITE_P(, RoadInEveryLanguage,
                         testing::Values(VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN));

}  // namespace
