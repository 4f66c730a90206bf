/*
 * Checks that the client and the development server hold the same idea of a player. The client's
 * live profile and a fresh one filled from the server's account go through the same conversion to
 * JSON, which is flattened into named texts and compared in both directions. A difference is thus
 * reported by name, and both sides must gain any new figure together. The three checks build on
 * each other: compare now, compare after a request that reached the server, and compare again
 * after a restart.
 */
#include "support/Agreement.h"

#include "devserver/DevServer.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/player/Views.h"
#include "model/account/Currencies.h"
#include "model/account/ZStats.h"
#include "model/account/ZVIP.h"
#include "model/arena/ZArena.h"
#include "model/assault/ZAssaultV2.h"
#include "model/campaign/ZCampaign.h"
#include "model/castle/ZCastle.h"
#include "model/crusade/ZCrusade.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/guild/ZGuild.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/mine/ZMine.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInvestment.h"
#include "model/training/ZTraining.h"
#include "session/AskServer.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "support/Player.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;
using engine::ToText;
using Account = devserver::Player;

namespace {

// Every figure under a name of its own: "Heroes h2 Star". What is 0 or empty is left out.
using Figures = std::map<std::string, std::string>;

// Walks down objects and arrays, adding each key or place to the name: {"Heroes": {"h2": {"Star":
// 3}}} notes "Heroes h2 Star" as "3". Entries left out still count in an array, so {0, 5} notes
// only place 1. Since zeros are dropped, a missing figure and a zero one agree.
void Note(Figures& figures, const std::string& name, const Json& value) {
    const std::string below = name.empty() ? "" : name + " ";
    if (value.is_object()) {
        for (const auto& [key, member] : value.get_object()) Note(figures, below + std::string(key), member);
    } else if (value.is_array()) {
        int place = 0;
        for (const Json& entry : value.get_array()) Note(figures, below + ToText(place++), entry);
    } else if (const std::string text = engine::Text(value); text != "" && text != "0" && text != "False") {
        figures[name] = text;
    }
}

template <class List>
JsonArray ListOf(const List& entries) {
    return JsonArray(entries.begin(), entries.end());
}

JsonObject StatsOf(const StatBonus& bonus) {
    JsonObject stats;
    for (const auto& [stat, points] : bonus) stats[stat] = points;
    return stats;
}

JsonObject BalancesOf(const ZUserProfile& profile) {
    JsonObject balances{{"RaidTicket", profile.RaidTicket()}, {"SkillPoint", profile.SkillPoint().Quantity}};
    // Goes through the enumerators as Boost.Describe lists them, so a balance added to that
    // description is compared without a change here.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ZUserProfile::EProperties>>(
        [&](auto balance) { balances[balance.name] = profile.GetField(balance.value); });
    return balances;
}

JsonObject WaitsOf(const ZUserProfile& profile) {
    JsonObject waits;
    // For each ticket, place 0 is the time from the block and place 1 the time from the refill.
    for (const char* ticket : {"LGTicket", "LDTicket", "VideoAdsTicket", "PkTicket", "ArenaTicket",
                               "RobberyTicket", "CastleTicket", "CrusadeTicket", "BossTicket"})
        waits[ticket] = {profile.CurrencyBlock().GetBlockTime(ticket),
                         profile.CurrencyRefill().GetBlockTime(ticket)};
    return waits;
}

Json ItemOf(const ZItem& item) {
    // Gems and tablets are compared by their own traits, other items by number alone. An item with
    // quantity 0 is later dropped by Note and so equals one that is missing.
    if (const auto* gem = dynamic_cast<const ZGem*>(&item))
        return {gem->Info()->_ID, gem->Level, gem->Rare, gem->BonusRate, gem->isEquiped};
    if (const auto* tablet = dynamic_cast<const ZRecipe*>(&item))
        return {tablet->Info()->_ID, tablet->Level, tablet->isEquiped};
    return item.Quantity;
}

JsonObject ItemsOf(const ZUserProfile& profile) {
    JsonObject items;
    for (const auto& item : profile.ListItem()) items[item->_ID] = ItemOf(*item);
    return items;
}

JsonObject CharactersOf(const ZUserProfile::Characters& characters) {
    JsonObject all;
    for (const auto& character : characters) {
        const CGemTabletData& tablet = character->GemTabletData();
        // Refers into the stored entry, so the additions land in the result; it must not be used
        // after another character has been added. SaveJSON has to give an object, or get_object
        // throws.
        JsonObject& one = (all[character->_ID()] = character->SaveJSON()).get_object();
        // From here on come values that are asked of the character and put beside or over what its
        // saved form holds.
        one["Quality"] = character->Quality();
        one["Train"] = StatsOf(character->GetTrainingBonus());
        one["Cheer"] = StatsOf(character->GetCheerBonus());
        one["GemTablet"] = {ListOf(tablet.ListGemID()), tablet.RecipeID(), ListOf(tablet.ListAbilityID()),
                            ListOf(tablet.ListAbilityLevel())};
    }
    return all;
}

JsonObject TasksOf(ZUserProfile& profile) {
    JsonObject tasks;
    for (const auto& task : profile.ListTask()) {
        // The client adds those of subscriptions, and sorts out what can no longer be done.
        if (task->IsSubscriptionQuest) continue;
        // The client may have marked a task invalid that is still being done for the server, so
        // both are written as being done.
        const std::string status = task->Status == "invalid" ? ZTask::DOING_TAG : task->Status;
        tasks[task->_ID] = {status, task->CountTarget, task->CountLimit, task->TimeToLive, task->BeginDayNo};
    }
    // Offers and subscriptions share the object with the tasks, so an equal ID would overwrite the
    // earlier entry.
    for (const auto& offer : profile.ListTaskInvestment())
        tasks[offer->_ID] = {offer->CountExistedReward, offer->EndAvailableTime()};
    for (const auto& [subscription, state] : profile.Subscription()) tasks[subscription] = state;
    return tasks;
}

JsonObject MarketOf(const ZUserProfile& profile) {
    JsonObject stalls;
    for (const char* name :
         {"normal", "guild", "greenMarket", "blackMarket", "vip", "lottery", "assault", "challenge"}) {
        const auto stall = profile.GetShopPack(name);
        // A stall that one side lacks is left out here and shows up as a difference only if the
        // other side has it.
        if (!stall) continue;
        // The reset time takes place 0, then each ware takes two: the ware at index 2 has its ID
        // at 5 and whether it can be bought at 6.
        JsonArray wares{stall->ResetTime};
        for (int place = 0; place < std::ssize(stall->ListItems); ++place) {
            wares.push_back(stall->ListItems[static_cast<size_t>(place)]->_ID);
            wares.push_back(stall->CanBuyItemAtIndex(place));
        }
        stalls[name] = std::move(wares);
    }
    return stalls;
}

JsonObject CampaignOf(const ZCampaign& campaign) {
    JsonObject nodes{{"Highest", {campaign.HighestChapter, campaign.HighestNodeID}}};
    // The word "open" keeps a node without stars visible, as its 0 alone would be dropped.
    for (const auto& node : campaign.ListAvailableNode) nodes[ToText(node->_ID)] = {"open", node->Star};
    // The prefix keeps an elite node apart from an ordinary one with the same number.
    for (const auto& elite : campaign.ListEliteActvieNode)
        nodes["tries " + ToText(elite->_ID)] = {elite->Turn, elite->ResetTimes};
    return nodes;
}

JsonObject AssaultOf(ZAssaultV2& assault) {
    JsonArray teams;
    // Bases count from 1 but the array from 0, so "Teams 0" is the team of base 1.
    for (int base = 1; base <= assault.BaseLevel; ++base)
        teams.push_back(ListOf(assault.GetDefenderIDs(base)));
    return {
        {"League", {assault.LeagueID, assault.LeagueRank, assault.LeagueEndTime}},
        {"Yard", {assault.BaseLevel, assault.TowerLevel, assault.HPLevel, assault.FPLevel, assault.RPLevel}},
        {"Potions", {assault.HPQuantity(), assault.FPQuantity(), assault.RPQuantity()}},
        {"CostLevel", assault.CostLevel},
        {"Teams", std::move(teams)}};
}

JsonObject CastlesOf(const ZCastle& castle) {
    JsonObject castles{{"Fame", castle.Fame}};
    for (const auto& node : castle.ListNode)
        castles[ToText(node->_ID)] = {node->BeginTime, ListOf(node->Team1), ListOf(node->Team2),
                                      ListOf(node->Team3)};
    return castles;
}

JsonObject GuildOf(const ZGuild& guild) {
    JsonObject members;
    for (const auto& member : guild.ListMember) {
        // A member may have no history for today. That gives 0 and false, the same as a history in
        // which nothing was done.
        const auto today = member->GetTodayHistory();
        members[member->_ID] = {member->Role, member->Level, today ? today->GuildPoint : 0,
                                today && today->IsReceived, today && today->IsReplied};
    }
    // Applicants are compared by place, so their order matters; members are kept by ID, so theirs
    // does not.
    JsonArray applicants;
    for (const auto& applicant : guild.ListCandidate) applicants.emplace_back(applicant->_ID);
    return {{"_ID", guild._ID},
            {"Sign", {guild.Name(), guild.Notice, guild.LeaderID}},
            {"Settings", {guild.IsApproval, guild.RequiredLevel, guild.IsBossAutoRegister}},
            {"Points", {guild.GuildPoint, guild.GuildPointToday, guild.CurrentMissionProgress}},
            {"Boss", {guild.Boss.IsEnable, guild.Boss.Pack, guild.Boss.EndTime}},
            {"War", {guild.War.Rank, guild.War._ID, guild.War.State, guild.War.EndTime}},
            {"Members", std::move(members)},
            {"Applicants", std::move(applicants)}};
}

// Without "Tutorial", in which the client is often further.
Figures FiguresOf(ZUserProfile& profile) {
    const ZStats& stats = profile.Stats();
    const ZArena& arena = profile.Arena();
    const ZRobbery& robbery = profile.Robbery();
    // Boost.JSON makes an object of a braced list whose entries are all pairs with text in front,
    // and an array of other lists. So "Account" is a key, and the level, second in its list, is
    // noted as "Account 1".
    const Json whole{
        {"Account",
         {profile.FullName(), profile.Level(), profile.Exp(), profile.AvatarID(), profile.FrameID()}},
        {"Codes", {profile.RefCode(), profile.RefCodeTo(), profile.RefCodeCount()}},
        {"VIP", {profile.VIP()._VIP, profile.VIP().Exp}},
        {"Balances", BalancesOf(profile)},
        {"Waits", WaitsOf(profile)},
        {"Stats", {stats.Sum.CountRename, stats.Sum.LoginDay, stats.Daily.GetDailyRefill("LGTicket")}},
        {"Items", ItemsOf(profile)},
        {"Heroes", CharactersOf(profile.ListHero())},
        {"Pets", CharactersOf(profile.ListPet())},
        {"Tasks", TasksOf(profile)},
        {"Market", MarketOf(profile)},
        {"Campaign", CampaignOf(profile.Campaign())},
        {"Mine", profile.Mine().SaveJSON()},
        {"Arena", {arena.Rank, arena.Turns, arena.NextTime, ListOf(arena.ListDefenseCharacterID)}},
        {"Robbery", {robbery.CostLevel, robbery.ProtectionExpire, ListOf(robbery.DefenderIDs)}},
        {"Assault", AssaultOf(profile.AssaultV2())},
        {"Castles", CastlesOf(profile.Castle())},
        {"Crusade", profile.Crusade().SaveJSON()},
        {"Guild", GuildOf(profile.Guild())},
    };
    Figures figures;
    Note(figures, "", whole);
    return figures;
}

// As the player's screens would show it now.
Figures ClientFigures() {
    ZUserProfile& own = *ZUserProfile::Instance();
    // Energy and skill points grow with time, so they are brought up to now before they are read.
    // Without information on the VIP level there is no maximum, and the skill points stay as they
    // are.
    ZServerManager::UpdateEnergy();
    if (const auto vip = own.VIP().Info()) own.SkillPoint().Regenerate(vip->MaxSkillPoint);
    Figures figures = FiguresOf(own);
    // Training is not part of the profile and is noted apart. The order, level before experience,
    // must be the same in ServerFigures.
    Note(figures, "Training", {ZTraining::Instance()->TrainingLevel, ZTraining::Instance()->TrainingExp});
    return figures;
}

// What a client would know that logs in now.
Figures ServerFigures(Account& account) {
    // A new profile, so nothing that the client has gathered can hide a gap in what the server
    // sends.
    const auto profile = std::make_shared<ZUserProfile>();
    profile->UpdateProfile(devserver::WholeProfile(account));
    // The guild is not taken from the whole profile but passed in like the result of an action,
    // and only if the player has one.
    if (const std::string guild = devserver::OwnGuild(account); !guild.empty())
        profile->UpdateActionResults({{"guild", devserver::Guild(account.world, guild).View()}});
    Figures figures = FiguresOf(*profile);
    Note(figures, "Training", {account["Training"]["Lv"].Number(), account["Training"]["Exp"].Number()});
    return figures;
}

void ExpectSame(const Figures& ours, const Figures& theirs, const std::string& when) {
    // Lists the figures of one side that the other lacks or has with another value. Called both
    // ways round: a level of 5 against 6 appears in both lists, a figure missing on one side only
    // in the other's.
    const auto add = [](std::string& to, const Figures& from, const Figures& other) {
        for (const auto& [name, value] : from) {
            const auto found = other.find(name);
            if (found == other.end() || found->second != value) to += "\n  " + name + ": " + value;
        }
    };
    std::string own, others;
    add(own, ours, theirs);
    add(others, theirs, ours);
    EXPECT_TRUE(own.empty() && others.empty())
        << when << ", the client has" << own << "\nand should have" << others;
}

}  // namespace

void ExpectAgreement(Player& player) {
    const Figures client = ClientFigures();
    // The callback refers to local variables, so it has to run before Change returns.
    player.Server().GameWorld().Change(ZUserProfile::Instance()->ID(), [&](Account& account) {
        ExpectSame(client, ServerFigures(account), "On " + player.Screen());
    });
}

void ExpectAgreementAfterContact(Player& player) {
    // Empty until the answer is in, then true only for a success; no answer at all counts as a
    // failure.
    std::optional<bool> isHeard;
    AskServer(EOnlineAction::GameResume, {},
              {ZServerManager::Instance(),
               [&](const ZClientV2::ZResponse* answer) { isHeard = answer && answer->IsSuccess(); }});
    // The completion writes to the local variable above, so this wait must see it through.
    player.WaitUntil([&] { return isHeard.has_value(); });
    // After a failed contact the client may be behind the server, so nothing is compared.
    if (isHeard.value_or(false)) ExpectAgreement(player);
}

void ExpectAgreementAfterRestart(Player& player) {
    ExpectAgreementAfterContact(player);
    // Taken after the contact, so that what the answer changed is not mistaken for an effect of
    // the restart.
    const Figures before = ClientFigures();
    player.Restart();
    // First the client is compared with itself, which shows what the restart lost or altered, and
    // then with the server.
    ExpectSame(ClientFigures(), before, "After a restart");
    ExpectAgreement(player);
}
