/*
 * Plays guild life through requests of several guests: joining, founding, ranks, donations,
 * wishes, points and applications. Where a test needs a state that would take long to earn,
 * world.Change writes it into the stored player or guild. A guest does not learn of such a change
 * by itself, so GuildOf loads afresh, and pointsOf reads the stored guild. Tests that cross into
 * another day use new guests under the same names.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/world/Turn.h"

namespace {

using devserver::Guild, devserver::Player;
using testing::HasSubstr;

// Both players start with the level and the diamonds that joining and founding ask for, so a
// refusal in a test has another reason.
class GuildActions : public ServerFixture {
protected:
    GuildActions() {
        for (Guest* each : {&guest, &other}) {
            world.Change(each->id, [](Player& player) {
                player.profile["Level"] = 20;
                player.Receive("Diamond", 1000);
            });
        }
    }

    // The whole guild, as a log-in brings it.
    static engine::Json GuildOf(Guest& member, std::string_view key) {
        // Without a new log-in the guest would still hold what it was last told, and a change made
        // by another member would go unseen. A key that the guild lacks gives null.
        member.Load();
        const engine::Json* value = engine::Find(member.data.at("guild"), key);
        return value ? *value : nullptr;
    }
    static std::string Text(const Guest& of, const std::string& path) {
        return devserver::Data(of.At(path)).Text();
    }

    Guest other{server->Address(), "other"};
};

TEST_F(GuildActions, ANeighboursGuildTakesWhoeverFitsAndPaysForComing) {
    EXPECT_EQ(guest.Act("GuildSuggest", {{"isTut", 0}}), 0);
    ASSERT_EQ(guest.At("guild").as_array().size(), 4u);
    EXPECT_EQ(guest.Act("GuildJoin", {{"guildName", "g1"}}), 0);
    EXPECT_EQ(guest.At("guild/m_Data/Name"), "The Lamplighters");
    // Joining takes effect at once here, with no leader's approval: sixteen members and the guest.
    EXPECT_EQ(guest.At("guild/m_MemberCount"), 17);
    EXPECT_EQ(guest.Act("GuildAttendence"), 0);
    EXPECT_EQ(guest.Act("GuildAttendence"), 409);
    const int gold = guest.Number("Gold");
    EXPECT_EQ(guest.Act("GuildAttendenceReward", {{"checkpoint", 1}}), 0);
    EXPECT_NE(guest.At("RewardInfo"), nullptr);
    // Equal is allowed, as the reward need not contain gold. That there is one was checked through
    // RewardInfo.
    EXPECT_GE(guest.Number("Gold"), gold);
    EXPECT_EQ(guest.Act("GuildAttendenceReward", {{"checkpoint", 1}}), 4092);

    // The newer history is asked for by a span of time, the older one by pages, of which the first
    // holds twenty entries.
    EXPECT_EQ(guest.Act("GuildHistoryV2", {{"fromTime", 0}, {"toTime", world.Now()}}), 0);
    EXPECT_THAT(engine::WriteJson(guest.At("ghistoryv2")), HasSubstr("CHAT"));
    EXPECT_EQ(guest.Act("GuildHistory", {{"page", 0}}), 0);
    EXPECT_EQ(guest.At("ghistory").as_array().size(), 20u);
}

TEST_F(GuildActions, AFoundedOneIsLedByItsFounderAlone) {
    EXPECT_EQ(guest.Act("GuildCreate"), 0);
    EXPECT_EQ(Text(guest, "guild/m_Leader"), guest.id);
    const std::string guild = Text(guest, "guild/_id");
    // In a founded guild, joining is merely an application. It is accepted once, a second is
    // refused while the first waits, and membership begins with the leader's approval.
    EXPECT_EQ(other.Act("GuildJoin", {{"guildName", guild}}), 0);
    EXPECT_EQ(other.Act("GuildJoin", {{"guildName", guild}}), 4091);
    EXPECT_EQ(guest.Act("GuildApprove", {{"memberjid", other.id}}), 0);
    EXPECT_EQ(other.Act("GuildGet"), 0);
    EXPECT_EQ(Text(other, "guild/_id"), guild);

    // Each of these is sent by a plain member with arguments that name real targets or new values,
    // so that the 408 comes from the rank. Some are aimed at the leader himself.
    const std::pair<const char*, engine::JsonObject> OfLeaders[] = {
        {"GuildApprove", {{"memberjid", "r1"}}},
        {"GuildReject", {{"memberjid", "r1"}}},
        {"GuildRole", {{"memberjid", guest.id}, {"role", "junior"}}},
        {"GuildKick", {{"memberjid", guest.id}}},
        {"GuildChangeName", {{"name", "Mutineers"}}},
        {"GuildChangeAvatar", {{"avatarID", 2}}},
        {"GuildUpdateSetting", {{"limitLV", 30}, {"isApprove", false}, {"isAutoBossStart", true}}},
        {"GuildUpdateNotice", {{"notice", "Mine"}}}};
    // Taken through the leader's log-in before and after, so the comparison covers the server's
    // state and not just the refusals.
    const engine::Json before = GuildOf(guest, "m_Data");
    for (const auto& [action, arguments] : OfLeaders) EXPECT_EQ(other.Act(action, arguments), 408) << action;
    EXPECT_EQ(GuildOf(guest, "m_Data"), before);

    // A leader may not leave while others remain. Once the last of them is removed, the same
    // request succeeds.
    EXPECT_EQ(guest.Act("GuildLeave"), 409);
    EXPECT_EQ(guest.Act("GuildKick", {{"memberjid", other.id}}), 0);
    EXPECT_EQ(other.Act("DeviceResume"), 0);
    // The removed member must be told of an empty guild. The text alone might not tell an empty id
    // from a missing one, so its presence is checked first.
    EXPECT_NE(other.At("guild/_id"), nullptr);
    EXPECT_EQ(Text(other, "guild/_id"), "");
    EXPECT_EQ(guest.Act("GuildLeave"), 0);
    // Having just left, the player cannot join another guild yet, but may found a new one.
    EXPECT_EQ(guest.Act("GuildJoin", {{"guildName", "g1"}}), 450);
    EXPECT_EQ(guest.Act("GuildCreate"), 0);
}

TEST_F(GuildActions, MembersWorkAndWishTogether) {
    guest.Act("GuildJoin", {{"guildName", "g1"}});
    other.Act("GuildJoin", {{"guildName", "g1"}});
    // Three items for the mission, stones to summon h1 with, and a known mission q1 in place of
    // the last one in the guild's list.
    world.Change(guest.id, [](Player& player) {
        player.AddItem("itm_11", 3);
        player.AddItem("sou_h1", 30);
        devserver::ListAt(Guild(player.world, "g1").Settings(), "ListTask").back() = {
            {"_ID", "q1"}, {"Count", 50}, {"Status", "doing"}};
    });
    // The donated items travel as JSON text within the arguments: for a count of 4 it reads
    // {"itm_11": 4}.
    const auto give = [&](const char* mission, int count) {
        return guest.Act("GuildDonateItem",
                         {{"taskID", mission}, {"donateItems", engine::Format(R"({"itm_11": {0}})", count)}});
    };
    EXPECT_EQ(give("q1", 4), 400);
    EXPECT_EQ(give("q2", 3), 400);
    // The three items are still there after two refusals, so those took nothing. They bring 15
    // coins, five for each.
    EXPECT_EQ(give("q1", 3), 0);
    EXPECT_EQ(guest.Number("GuildCoin"), 15);
    EXPECT_EQ(guest.Number("ListItem/itm_11"), 0);
    // A wish for the same person and level counts once, and so does the reply to it.
    EXPECT_EQ(guest.Act("GuildSendWish", {{"targetID", other.id}, {"levelID", 1}}), 0);
    EXPECT_EQ(guest.Act("GuildSendWish", {{"targetID", other.id}, {"levelID", 1}}), 400);
    EXPECT_EQ(other.Act("GuildReplyWish", {{"levelID", 1}}), 0);
    EXPECT_EQ(other.Act("GuildReplyWish", {{"levelID", 1}}), 400);
    // What one member does outside the guild shows in its history, here as the other member reads
    // it.
    EXPECT_EQ(guest.Act("HeroSummon", {{"charID", "h1"}}), 0);
    EXPECT_EQ(other.Act("GuildHistoryV2", {{"fromTime", 0}, {"toTime", world.Now()}}), 0);
    EXPECT_THAT(engine::WriteJson(other.At("ghistoryv2")), HasSubstr("MEMBER_SUMMON"));
}

TEST_F(GuildActions, WhoComesOnThreeDaysBecomesAnElder) {
    guest.Act("GuildJoin", {{"guildName", "g1"}});
    for (int day = 1; day <= 3; ++day) {
        world.MoveClock(24 * 60 * 60 * devserver::Second);
        // A log-in lasts a day, so each morning needs a new one. Without a name it is the same
        // player as guest, whose role is checked below.
        Guest today(server->Address());
        EXPECT_EQ(today.Act("GuildAttendence"), 0);
        // The role changes with the third attendance: Member after the first and second, Elder
        // after the third.
        const auto roleOf = [&](Player& player) {
            EXPECT_EQ(Guild(player.world, "g1").RoleOf(guest.id),
                      day < 3 ? devserver::Role::Member : devserver::Role::Elder);
        };
        world.Change(guest.id, roleOf);
    }
}

TEST_F(GuildActions, OnTheSecondDayAllIsEarnedAnew) {
    const std::string names[] = {"guest", "other", "third"};
    Guest third(server->Address(), names[2]);
    guest.Act("GuildCreate");
    const std::string id = Text(guest, "guild/_id");
    for (Guest* elder : {&other, &third}) {
        // Admitted directly as elders, which spares the applications and the days of attendance.
        world.Change(elder->id,
                     [&](Player& player) { Guild(player.world, id).Admit(player, devserver::Role::Elder); });
    }
    EXPECT_EQ(other.Act("GuildKick", {{"memberjid", third.id}}), 408) << "only the leader removes an elder";

    const auto pointsOf = [&](const Guest& member) {
        int points = 0;
        // Inside Change the stored guild can be read for the current day, without an action that
        // might itself earn points.
        world.Change(member.id, [&](Player& player) {
            points = engine::Get<int>(Guild(player.world, id).Today(member.id), devserver::DayOf::Points);
        });
        return points;
    };
    const auto titleOf = [](const engine::Json& letter) {
        return engine::Get<std::string>(letter, "m_Title");
    };
    // They come on some day, and all earn more than counts. The third mark of the bar is out of reach.
    const auto spendDay = [&](int prizes) {
        // New log-ins each time, as those of the first day no longer hold on the second.
        std::vector<std::unique_ptr<Guest>> members;
        for (const std::string& name : names)
            members.push_back(std::make_unique<Guest>(server->Address(), name));
        Guest& first = *members.front();
        // Also true on the second day, although everybody reached the limit on the first: points
        // are counted by day.
        EXPECT_EQ(pointsOf(first), 0);
        EXPECT_EQ(first.Act("GuildAttendence"), 0);
        EXPECT_EQ(first.Act("GuildSendWish", {{"targetID", other.id}, {"levelID", 1}}), 0);
        EXPECT_EQ(pointsOf(first), 70 + 10) << "the reward for a wish counts, too";
        for (const auto& member : members)
            world.Change(member->id, [](Player& player) { devserver::AddGuildPoints(player, 1000); });
        // A member counts for at most 100 a day. The first already has 80, so 20 of the 1000 still
        // count, and three members make 300.
        EXPECT_EQ(GuildOf(first, "m_Data").at("_Stat").at("_daily").at("GuildPoint"), 3 * 100);
        for (const auto& member : members) {
            EXPECT_EQ(member->Act("GuildGet"), 0);
            member->Ask("/message", "me", {}, "zmessage");
            // Letters stay in the box, so the expected number is the total so far: one after the
            // first day, two after the second.
            EXPECT_EQ(std::ranges::count(member->data.as_array(), "_mail_guildDay", titleOf), prizes);
        }
    };
    spendDay(1);
    // Moves to the next midnight: at 23:00 by one hour, and at midnight itself by a whole day, so
    // the date is sure to change.
    world.MoveClock(devserver::Day - world.Now() % devserver::Day);
    spendDay(2);
}

TEST_F(GuildActions, RivalsApplyToAFoundedGuild) {
    guest.Act("GuildCreate");
    // Five visits two minutes apart. By the last one, ten minutes after the founding, three rivals
    // have applied.
    for (int minutes = 0; minutes < 10; minutes += 2) {
        world.MoveClock(2 * 60 * devserver::Second);
        guest.Act("GuildGet");
    }
    const engine::Json waiting = GuildOf(guest, "m_PendingList");
    ASSERT_EQ(waiting.as_array().size(), 3u);
    // The applicant is not known beforehand, so the id comes from the list. Founder and rival then
    // make two members.
    EXPECT_EQ(
        guest.Act("GuildApprove", {{"memberjid", devserver::Data(waiting.as_array()[0])["jid"].Text()}}), 0);
    EXPECT_EQ(guest.At("guild/m_MemberCount"), 2);
}

}  // namespace
