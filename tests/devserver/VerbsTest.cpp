/*
 * Tests the rules that the game modes share: matches, tickets, histories, mail, rewards, rivals
 * and teams. The game's functions are called directly inside Change, and the guest's requests are
 * used where the client's view matters. What a direct change did is seen by the guest only after
 * it has asked the server again. Several tests move the world's clock to reach a deadline instead
 * of waiting for it. A new guest made on the same server address plays the same account with a
 * younger log-in.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/History.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/world/Mail.h"
#include "devserver/game/world/Rivals.h"

namespace {

using namespace devserver;
using engine::JsonArray, engine::JsonObject;

// What all modes share.
class Verbs : public ServerFixture {
protected:
    // What the action is refused with, or 0.
    int Try(const std::function<void(Player&)>& change) {
        try {
            // The refusal is caught outside Change, so Change itself sees the exception and
            // doesn't take the work for finished.
            Change(change);
        } catch (const Refusal& refusal) {
            return refusal.error;
        }
        return 0;
    }
};

TEST_F(Verbs, ABattleKnowsItsTargetAndEndsOnTheDayOfItsStart) {
    // At 10:00 this moves the clock by 24 - 10 - 1 = 13 hours, to 23:00. After 23:00 the sum is
    // negative and the clock goes back to 23:00 of the same day.
    world.MoveClock(Day - world.Now() % Day - Hour);  // an hour before midnight
    std::string match;
    // Pays one gold only if the match still names r12 as its target, so the balance shows both
    // that the terms were kept and how often they were paid.
    const auto end = [&](EndCodes codes) {
        return Try([&](Player& player) {
            CloseMatch(
                player, "rob", match,
                [&](Data terms) { player.Receive("Gold", terms["target"].Text() == "r12" ? 1 : 0); }, codes);
        });
    };
    // No match has been opened and the id is still empty, so the code for an unknown match is due.
    EXPECT_EQ(end({.unknown = 4092}), 4092);
    Change([&](Player& player) {
        match = OpenMatch(player, "rob", {}, &world.Meet("r12")).id;
        EXPECT_TRUE(IsUnderAttack(world.Meet("r12"), "rob"));
        EXPECT_FALSE(IsUnderAttack(world.Meet("r12"), "pk"));
    });
    // After six minutes the target no longer counts as under attack, while the attacker still
    // counts as fighting.
    world.MoveClock(6 * Minute);
    Change([&](Player& player) {
        EXPECT_FALSE(IsUnderAttack(world.Meet("r12"), "rob"));
        EXPECT_TRUE(IsFighting(player));
    });
    // The second ending is answered like the first but pays nothing: 10,000 + 1 = 10,001.
    for (int repeated = 0; repeated < 2; ++repeated) EXPECT_EQ(end({}), 0);
    guest.Load();
    EXPECT_EQ(guest.Number("Gold"), 10'001);
    Change([](Player& player) { EXPECT_FALSE(IsFighting(player)); });
    // 23:06 becomes 00:06 of the next day, and now even the match that was already closed is
    // refused.
    world.MoveClock(Hour);
    EXPECT_EQ(end({.ofAnEarlierDay = 4093}), 4093);
}

TEST_F(Verbs, WhoeverIsSoonLoggedOutPaysForNoBattle) {
    Change([](Player& player) {
        player.AddCharacter("h2");
        // The lost battle that RobRevenge refers to by its replay, night1.
        AddHistory(
            player, "rob",
            {{"replay", "night1"}, {"mejid", "r12"}, {"targetjid", AccountId(player.id)}, {"status", "lose"}},
            Cause::Others);
    });
    const JsonObject duel{{"targetjid", "r12"}, {"attackChars", "h2"}}, revenge{{"replayID", "night1"}};
    // The guest's log-in is now just over 22 hours old. That is too old for the two offers but not
    // yet for ArenaStart, which is refused an hour later.
    world.MoveClock(22 * Hour + Minute);
    // What another device has doesn't help this one.
    Guest other(server->Address());
    for (const char* offer : {"RobMatching", "RobRevenge"})
        EXPECT_EQ(guest.Act(offer, revenge), 403) << offer;
    EXPECT_EQ(guest.Act("ArenaStart", duel), 0);
    world.MoveClock(Hour);
    other.Load();
    const int tickets = other.Number("PkTicket");
    // The first action of the batch stays done although the second is refused: the defence is set,
    // but no ticket, gold or diamond is gone.
    EXPECT_EQ(guest.ActAll({{{"name", "ActionArenaSetDefend"}, {"args", {{"heroes", "h2"}}}},
                            {{"name", "ActionArenaStart"}, {"args", duel}}}),
              403);
    other.Load();
    EXPECT_EQ(other.At("Arena/ListDefenseCharacterID"), "h2");
    EXPECT_EQ(other.Number("PkTicket"), tickets);
    EXPECT_EQ(other.Number("Gold"), 10'000);
    EXPECT_EQ(other.Number("Diamond"), 100);
    // The same revenge succeeds with the younger log-in, so the refusal above was due to the
    // guest's log-in and not to the history.
    EXPECT_EQ(other.Act("RobRevenge", revenge), 0);
}

TEST_F(Verbs, ATicketRestsUntilItsTimeIsUpOrPaid) {
    const auto fight = [&] { return Try([](Player& player) { player.UseTicket("RobberyTicket", 4090); }); };
    EXPECT_EQ(fight(), 0);
    EXPECT_EQ(fight(), 4090);
    // Ending the rest early costs ten diamonds, 100 - 10 = 90, and the next fight is possible at
    // once.
    EXPECT_EQ(guest.Act("ResetBlock", {{"name", "RobberyTicket"}}), 0);
    EXPECT_EQ(guest.Number("Diamond"), 90);
    EXPECT_EQ(guest.Number("_CurrencyBlock/RobberyTicket"), 0);
    EXPECT_EQ(fight(), 0);
    // After three minutes the rest is over by itself, so the reset is answered with 0 but costs
    // nothing.
    world.MoveClock(3 * Minute);
    EXPECT_EQ(guest.Act("ResetBlock", {{"name", "RobberyTicket"}}), 0);
    EXPECT_EQ(guest.Number("Diamond"), 90);
    EXPECT_EQ(fight(), 0);
    // Gold has no rest to end. This too is answered with 0 and leaves the 90 diamonds alone.
    EXPECT_EQ(guest.Act("ResetBlock", {{"name", "Gold"}}), 0);
    // Three fights have succeeded so far, and these two use up the remaining tickets.
    for (int left = 2; left > 0; --left) {
        world.MoveClock(3 * Minute);
        EXPECT_EQ(fight(), 0);
    }
    EXPECT_EQ(guest.Act("ResetBlock", {{"name", "RobberyTicket"}}), 0);
    EXPECT_EQ(guest.Number("Diamond"), 90) << "nobody pays for a rest without another ticket";
}

TEST_F(Verbs, AHistoryKeepsTwentyRowsAndLightsItsBadgeUntilItIsRead) {
    Change([](Player& player) {
        // What the player did himself goes into the history without lighting the badge.
        AddHistory(player, "rob", {{"row", 0}}, Cause::Himself);
        EXPECT_FALSE(player["_server"]["badges"]["rob"]);
        // With row 0 this makes 21 rows, one too many. The oldest is dropped and row 20 comes
        // first.
        for (int row = 1; row <= 20; ++row) AddHistory(player, "rob", {{"row", row}}, Cause::Others);
    });
    guest.Act("DeviceResume");
    EXPECT_EQ(guest.Number("_notice/rob"), 1);
    // Loading shows the badge but doesn't put it out, however often it is done. Only ShowHistory
    // does that.
    for (int logIn = 0; logIn < 2; ++logIn) {
        guest.Load();
        EXPECT_EQ(guest.data.at_pointer("/etc/_notice/rob"), 1);
    }
    Change([](Player& player) {
        const JsonArray rows = ShowHistory(player, "rob");
        EXPECT_EQ(rows.size(), 20u);
        EXPECT_EQ(rows.front().at("row"), 20);
    });
    guest.Load();
    EXPECT_EQ(guest.data.at_pointer("/etc/_notice/rob"), 0);
}

TEST_F(Verbs, AGiftStaysAndAnyOtherLetterIsGoneAfterAWeek) {
    // Leaves the letters in guest.data, where the test goes on to read the prize.
    const auto titles = [&] {
        guest.Ask("/message", "me", {}, "zmessage");
        std::vector<std::string> found;
        for (const engine::Json& letter : guest.data.as_array())
            found.push_back(engine::Get<std::string>(letter, "m_Title"));
        return found;
    };
    Change([](Player& player) {
        // Mailed again after the prize, this recurring letter is still listed only once, and at
        // the place of the later one, since the newest come first.
        Mail(player, {.title = "cup", .tags = {"tournament", "tournament_init"}, .recurs = true});
        Mail(player,
             {.title = "prize", .arguments = {{"place", 3}}, .gift = {{{"Gold", 5}}, {"itm_11", "itm_11"}}});
        Mail(player, {.title = "cup", .tags = {"tournament", "tournament_init"}, .recurs = true});
    });
    EXPECT_EQ(titles(), (std::vector<std::string>{"cup", "prize", "_mail_welcomeTitle", "_mail_rulesTitle"}));
    // Refers into the guest's last answer, so the guest must not ask again while this is in use.
    const engine::Json& prize = guest.data.at(1);
    EXPECT_EQ(prize.at("m_Tag"), (JsonArray{"reward", "gift"}));
    EXPECT_EQ(prize.at_pointer("/m_Body/arg/place"), 3);
    // The two separate itm_11 have been gathered into one entry with the count 2.
    EXPECT_EQ(prize.at_pointer("/m_Body/extra"), R"({"Gold":5,"ListItem":"itm_11@2"})");
    // Two of the four letters are left. The cup is gone, so the prize is now the first.
    world.MoveClock(8 * Day);
    Guest later(server->Address());
    later.Ask("/message", "me", {}, "zmessage");
    ASSERT_EQ(later.data.as_array().size(), 2u);
    EXPECT_EQ(later.Act("RecieveGift", {{"msgID", later.data.at(0).at("_id")}}), 0);
    EXPECT_EQ(later.Number("ListItem/itm_11"), 2);
}

TEST_F(Verbs, ARewardGivesGemsTabletsAndPotionsToo) {
    Change([](Player& player) {
        // In ListItem a bar separates the items and @ gives a number, so this means two gems and
        // one tablet.
        player.Grant(Reward::Read(
            JsonObject{{"AssaultHP", 2}, {"TrainingPoint", 20}, {"ListItem", "gem_ice@2|rcp_3"}}));
        player.Grant(Reward::Read(JsonObject{{"GuildPoint", 5}}));  // without a guild
    });
    guest.Load();
    EXPECT_EQ(guest.Number("Assault/HP/Quantity"), 2);
    EXPECT_EQ(guest.Number("TrainingPoint"), 20);
    const JsonArray gems = guest.At("Gem").as_array();
    ASSERT_EQ(gems.size(), 2u);
    // Each gem is an entry of its own with its own id, not one entry with a count.
    EXPECT_NE(gems[0].at("_id"), gems[1].at("_id"));
    // Compared as text, so the order of the skills counts too.
    EXPECT_EQ(engine::WriteJson(gems[0].at("data").at("skill")),
              R"([{"skillID":100002,"offset":1},{"skillID":100001,"offset":1},{"skillID":100004,"offset":1},)"
              R"({"skillID":100005,"offset":1},{"skillID":100003,"offset":1}])");
    EXPECT_EQ(guest.At("Tablet").at(0).at("type"), "rcp_3");
}

TEST_F(Verbs, RivalsHaveRostersAndGuildsAndNeverLose) {
    std::map<std::string, int> members;
    Change([&](Player&) {
        for (int number = 1; number <= Rivals; ++number) {
            // Rivals have negative numbers: -60 is the one known as r60.
            Player& rival = world.Meet(-number);
            const auto level = static_cast<size_t>(rival["Level"].Number());
            // At level 14 this is 3 + 14 / 4 = 6 heroes. From level 24 on the limit of nine holds.
            EXPECT_EQ(rival["ListHero"].Items().size(), std::min<size_t>(3 + level / 4, 9));
            EXPECT_EQ(rival["ListPet"].Items().size(), level < 14 ? 2u : level < 21 ? 3u : 4u);
            ++members[rival["_server"]["guild"].Text()];
            // Paid by every rival, yet r60 still has its 10,000 in the next change.
            rival.Pay("Gold", 1);
        }
        EXPECT_EQ(devserver::Guild(world, "g1")["Name"].Text(), "The Lamplighters");
    });
    // 17 + 16 + 12 + 10 + 5 = 60, so each rival is counted once, those without a guild under the
    // empty name.
    EXPECT_EQ(members, (std::map<std::string, int>{{"", 17}, {"g1", 16}, {"g2", 12}, {"g3", 10}, {"g4", 5}}));
    Change([&](Player&) { EXPECT_EQ(world.Meet("r60").Balance("Gold"), 10'000); });

    EXPECT_EQ(guest.Act("GetLeaderboard", {{"name", "guild_gp"}, {"pageNo", 0}, {"pageSize", 10}}), 0);
    EXPECT_EQ(guest.At("Leaderboard_guild_gp/data").as_array().size(), 4u);
    EXPECT_EQ(guest.At("Leaderboard_guild_gp/me"), nullptr);
}

TEST_F(Verbs, TeamsAreTheBestFiveOrDealtLikeCards) {
    Change([](Player& player) {
        for (const char* id : {"h1", "h2", "h3", "h5", "p1", "p2", "p3"}) player.AddCharacter(id);
        player.Character("h5")["Level"] = 9;
        player.Character("p3")["Level"] = 9;
        EXPECT_EQ(BestFive(player), (Team{"h5", "h2", "h1", "p3", "p1"}));
        // The cards are dealt there and back: h5, h2 and h1 go to teams one, two and three, then
        // p3, p1 and p2 to three, two and one, and h3 to team one again.
        EXPECT_EQ(DealTeams(player, 3), (std::vector<Team>{{"h5", "p2", "h3"}, {"h2", "p1"}, {"h1", "p3"}}));
        // Has no result to compare. A refusal would leave the test as an exception.
        player.CheckTeam(Team{"p1", "p2"});
        EXPECT_EQ(ProfileOfTeam(player, {"h3"}).at("ListHero").as_array().size(), 1u);

        ObjectAt(player.profile, "Rob")["ListDefenseCharacterID"] = "h5_p3_p1";
        // Losing a character also takes it out of a saved defence, and the others keep their
        // order.
        player.RemoveCharacter("p3");
        EXPECT_EQ(player["Rob"]["ListDefenseCharacterID"].Text(), "h5_p1");
    });
}

// A rival takes ten gold, at once and for ever.
constexpr Attack Thief[] = {
    {[](Player& target) -> std::optional<Bout> {
         // The first function sets up the battle, r60 against the target with seed 7. The second
         // settles it once the referee has decided.
         return Bout{"rob", 7, ProfileOfTeam(target.world.Meet("r60"), {}), ProfileOfTeam(target, {})};
     },
     [](Player& target, const Bout&, const BoutResult& result) {
         // Gold is lost only if the attacker wins, but the replay is noted either way.
         if (result.attackerWins) target.Pay("Gold", 10);
         target.happenings["replay"] = result.replay;
     }}};

TEST_F(Verbs, OthersHaveTheirTurnWhileTheRefereeWatchesABattle) {
    world.referee = [&](const Bout& bout) {
        EXPECT_EQ(bout.seed, 7);
        // Changes the same player while his battle is being decided, which works only if
        // FightRivals doesn't hold on to the world while the referee is busy.
        Change([](Player& player) {
            player.Receive("Gold", 5);
            // Must return without a battle, or the referee would be called from within itself
            // without end.
            FightRivals(player, Thief);  // not a second one
        });
        return BoutResult{true, "recorded"};
    };
    Change([](Player& player) {
        player.Receive("Gold", 100);
        FightRivals(player, Thief);
        // 10,000 + 100 + 5 - 10: neither the gold received before the battle nor that received
        // during it is lost.
        EXPECT_EQ(player.Balance("Gold"), 10'095);
        EXPECT_EQ(player.happenings.at("replay"), "recorded");
    });
    // A referee may also give no result. Something must then still stand under the replay, since
    // at() needs the key.
    world.referee = [](const Bout&) { return std::nullopt; };
    Change([](Player& player) {
        FightRivals(player, Thief);
        EXPECT_NE(player.happenings.at("replay"), "recorded");
    });
}

}  // namespace
