// Profile and guild documents, whatever they hold: the player's own is applied and then used as screens use
// it; somebody else's changes nothing of the player's.
//
// Random bytes are seldom JSON and hardly ever hit a key, so the input also chooses values of a sound
// document and puts nonsense in their place.

#include "engine/Log.h"
#include "engine/device/Files.h"
#include "model/Reading.Answers.h"
#include "model/account/Currencies.h"
#include "model/arena/ZArenaV1HistoryInfo.h"
#include "model/assault/ZAssaultV2.h"
#include "model/castle/ZCastle.h"
#include "model/crusade/ZCrusade.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/guild/ZGuildWar.h"
#include "model/guild/ZHistory.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItem.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "model/skills/ZSkill.h"
#include "model/tasks/ZNotification.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInvestment.h"
#include "model/tournament/ZTournament.h"

#include <boost/json.hpp>

#include <cstdlib>

using engine::Json;
using Reading::Below;

namespace {

// The ids agree with each other on purpose: u1 is the player, the guild's leader and one side of
// the battles, and h2 is both an owned hero and a defender. Without that, lookups would fail early
// and the code behind them would not run. Damage can only land on values that stand here, so a key
// that the model newly reads should be added. The text must stay valid JSON, as its parse result
// is used without a check.
constexpr char Sound[] = R"({"Name": "s1:Ann", "_id": "u1", "Avatar": 1, "Frame": 1, "Level": 13, "Exp": 2,
    "Gold": 900, "Diamond": 500, "ArenaTicket": 1, "PkTicket": 1, "TotalCastleScore": 3,
    "_Stat": {"_sum": {"dailyBonus": 1, "loginDay": 2}, "_daily": {"shop_exchangeGold": 1}},
    "Energy": {"Quantity": 60, "BeginTime": 0}, "SkillPoint": {"Quantity": 5, "BeginTime": 0}, "VIP": {"_VIP": 1},
    "Assault": {"League": 1, "Rank": 3, "_CostLevel": 1, "BaseLevel": 1, "TowerLevel": 1, "HealthPotionLevel": 1,
                "HP": {"Quantity": 1, "BeginTime": 5}, "FP": 1, "Defends": [["h2", "p1"], null]},
    "Castle": {"22008": {"Begin": 5, "Defends": [["h2"]]}}, "Mine": {"GoldLevel": 2, "BeginGoldTime": 5, "GemReward": [{}]},
    "Rob": {"_CostLevel": 1, "ListDefenseCharacterID": "h2_p1", "_ProtectEnd": 5},
    "CRUSADE": {"CurrentLevelID": 115, "TotalReward": [{"Gold": 1, "ListItemID": "itm_11"}, {"Gold": 2}],
                "ListSelectedCharacterID": "h2", "ListNode": [{"_ID": 50101, "Characters": [{"HP": 1}]}]},
    "Arena": {"Turns": 5, "ListDefenseCharacterID": "h2_p1"},
    "Campaign": {"HighestNodeID": 20002, "ListNode": {"20001": 3}, "Status": {"21001": {"Turn": 3}}},
    "LiteCampaign": {"ListNode": {"20002": 0}},
    "ExpiredItem": {"itm_11": 5}, "ListItem": {"itm_11": 3, "sou_h2": 40, "sou_almighty": 9},
    "Training": {"Lv": 1, "Exp": 0}, "TrainValue": {"HP": 1}, "AutoTrainLog": {"keep": [true], "HP": [1]},
    "Gem": [{"_id": "gem1", "type": "gem_fire", "equip": true,
             "data": {"level": 4, "rare": 4, "skill": [{"skillID": 100001, "offset": 1}]}}],
    "LiteGem": [{"_id": "gem2", "_remove": 1}], "gemid": ["gem1"],
    "Tablet": [{"_id": "rcp1", "type": "rcp_1", "data": {"level": 1, "skill": [{"skillID": 200001, "offset": 1}]}}],
    "LiteTablet": [{"_id": "rcp1"}],
    "ListTask": [{"_ID": "m1001", "Count": 1, "Status": "doing", "RecivedGift": ["a"]}],
    "DeleteTask": [{"_ID": "d3"}], "ListEvTask": [{"_ID": "e1"}], "EvTaskLimit": {"e1": 1},
    "Offer": {"o1": {"count": 1, "beginTime": 1, "endTime": 2}}, "GlobalGift": {"g1": 1},
    "ShopPack": [{"_ID": "normal", "ListItem": [101], "ListBuy": [1], "ResetTime": "2024-05-01"}],
    "LiteShopPack": [{"_ID": "guild"}],
    "_CurrencyBlock": {"LGTicket": 5}, "_CurrencyRefill": {"LDTicket": 5},
    "Subs": {"s1": {"dayLeft": 3, "items": [{"d": 0, "r": 1}]}},
    "_notice": {"rob": 1, "conf": {"GAME_CONFIG": 1}},
    "ListHero": [{"_ID": "h2", "Level": 13, "Exp": 5, "Quality": 1, "Star": 3, "Grade": 1,
        "ItemStars": [0, 0, 0, 0, 0, 0], "Skills": [1, 1, 0, 0, 0], "CheerBonus": [null, {"HP": 20}],
        "Train": {"HP": 5, "Chance_Evasion": 0}, "BonusAttribute": {"HP": 120},
        "GemTablet": {"_v": 1, "Ability": {"100004": 1}, "Gem": [{"_id": "gem1"}],
                      "Tablet": {"_id": "rcp1", "level": 2}}}],
    "LiteListHero": [{"_ID": "h2", "Level": 14}], "ListPet": [{"_ID": "p1", "SkillUltimate": 1}],
    "RewardInfo": {"Gold": 1, "AccountExp": "1_2_6", "ListCharacterExp": "h2_1_2_60", "ListItemID": "itm_11@2",
                   "LiteGem": [{"_id": "gem1", "type": "gem_fire"}]},
    "ListVIPReward": [{}], "_AccLevelUp": [12], "_QuestDone": ["m1001"],
    "guild": {"_id": "g1", "m_Leader": "u1", "m_MemberCount": 2, "m_PendingList": [{"jid": "u3"}],
        "m_Data": {"Name": "Wicks", "Avatar": 1, "GuildPoint": 5, "_IsApproval": 1, "_Stat": {"_daily": {"GuildPoint": 1}},
            "ListTask": [{}, {"_ID": "q1", "Count": 1, "Status": "doing"}], "GBoss": {"enable": true, "pack": 1},
            "GW": {"Rank": 1, "Battle": {"bid": "w1", "state": "idle", "end": 5}}},
        "m_MemberList": [{"jid": "gb_1", "role": "junior"}, {"jid": "u1", "role": "junior",
            "data": {"Level": 13, "History": [{"_at": 5, "w_by": "gb_1", "atic": 0, "artic": 1, "atrc": [1]}]}}]},
    "ghistoryv2": [{"message": "KICK", "meta": {"mid": "u1", "targetid": "", "time": 5, "charid": "h2", "role": "senior"}}],
    "ghistory": {"message": "ROLE", "timestamp": "2024-05-01T12:00:00Z", "meta": {"from": "u1", "star": 1}},
    "GWBattle": {"id": "w1", "_end": 5, "Attack": {"u1": {"index": 0}}, "Defend": {"r1": {"index": 0, "block": ["u1"]}},
        "Log": [{"indexA": 0, "indexB": 0}], "History": {"TotalStar": 9, "Checkpoint": [3]}},
    "GWBattleLog": [{"revenge": false, "AttackInfo": {"u1": 1}}],
    "MyTour": "t1", "TourList": [{"_id": "t1", "m_State": "END", "m_CreateTime": "2024-05-01"}],
    "TourInfo": {"m_Round": 1, "m_Config": {}, "m_ListDisqualified": [2], "m_ListParticipate": [{"index": 1}]},
    "TourMatchInfo": {"_id": "m1", "m_Data": {"A": {"jid": "u1", "teams": ["h2"]},
        "Info": {"ScoreA": 1, "Result": [{"win": "A", "info": {"TeamA": {"ListHero": [{"_ID": "h2"}]}}}]}}},
    "Battles": [{"nodeID": 22008, "mejid": "u1", "targetjid": "r1", "status": "win", "time": "2024-05-01 12:00",
        "reward": {"Gold": 1}, "me": {"Name": "s1:Ann", "Assault": {"Rank": 2}, "ListHero": [{"_ID": "h2", "Level": 2}]},
        "target": {"Arena": {"ListDefenseCharacterID": "p1"}, "ListPet": [{"_ID": "p1"}]}}],
    "TourMatchList": [{"_id": "m1", "m_Round": 1, "m_IDA": 1}],
    "Leaderboard": {"me": {"rank": 2}, "data": [{"member": "r1", "rank": 1, "member_data": "s1:Hob"}]}})";

// Values that are wrong in kind, numbers at or near the limits of integer types, strings that
// resemble ids or packed lists but are cut short, and arrays longer or emptier than expected. It
// has to stay a JSON array that is not empty, because Damaged takes an index modulo its size.
constexpr char Nonsense[] =
    R"([null, true, -1, 0, 7, 101, 65535, 2147483647, -2147483648, 9223372036854775807,
    -9223372036854775807, 1e38, 0.5, "", "h", "h28", "p1", "sou", "../h2", "1|2||", "a@9999999", [], {}, [null],
    [1, 2, 3, 4, 5, 6, 7, 8], [{}, {}, {}, {}, {}, {}, {"_id": 1}], {"_ID": "h1", "_id": "gem1"}])";

// Lists a value before those inside it, depth first, so the first entry is the document itself.
// {"a": [1]} gives three entries: the object, the array and the 1. The pointers lead into the
// document and hold only until one of its values is replaced.
void CollectValues(Json& value, std::vector<Json*>& values) {
    values.push_back(&value);
    if (value.is_array()) {
        for (Json& item : value.get_array()) CollectValues(item, values);
    } else if (value.is_object()) {
        for (auto& member : value.get_object()) CollectValues(member.value(), values);
    }
}

// Three bytes a fault: two say where, one says what.
Json Damaged(std::span<const uint8_t> faults) {
    // The replacements are parsed once and only read; the document is parsed anew for each input,
    // as it is changed in place.
    static const engine::JsonArray Replacements = engine::ParseJson(Nonsense)->as_array();
    Json document = *engine::ParseJson(Sound);
    // One or two bytes left over are ignored, and with fewer than three in all the document stays
    // sound. The bytes 0, 1, 3 choose position 1, the value of Name, and put replacement 3, the
    // number 0, there.
    for (; faults.size() >= 3; faults = faults.subspan(3)) {
        // Collected again for each fault, because the last replacement may have destroyed values
        // that the old pointers led to. The list is never empty, since it holds at least the root,
        // so the modulo below cannot divide by zero. A later fault may also land inside an earlier
        // replacement.
        std::vector<Json*> values;
        CollectValues(document, values);
        *values[(faults[0] * 256u + faults[1]) % values.size()] =
            Replacements[faults[2] % Replacements.size()];
    }
    return document;
}

// Serves heroes and pets alike. The results are dropped: what counts is that the calls get through
// whatever levels, stars and skills the document left behind. AddExp comes in the middle, so the
// calls after it meet a character that has just gained experience.
void Use(ZCharacter& character) {
    character.UpdatePower(true);
    character.UpdateSortValue();
    character.AddExp(500);
    character.AdditionalData().ReCalculate();
    character.CheckMaxQualityStar();
    for (const auto& skill : character.ListSkill()) skill->CanLevelUp();
}

void UseGoods(ZUserProfile& profile) {
    // Each bundle is read into a reward of its own and then added, so that merging is tried as
    // well as reading, and the statistics are taken from the sum.
    ZReward total;
    for (const engine::SharedJson& bundle : profile.ListRewardJson()) {
        ZReward reward;
        reward.LoadJSON(*bundle);
        total.Add(reward);
    }
    total.GetItemStatistical();
    for (const auto& task : profile.ListTask()) task->IsDisplayQuest();
    for (const auto& offer : profile.ListTaskInvestment()) offer->SecondsOnSale();
    // Damage may have removed or renamed this pack, so it can be missing; in the sound document it
    // is there with one item.
    if (const auto board = profile.GetShopPack("normal")) board->CanBuyItemAtIndex(0);
    // The same key as in _CurrencyRefill of the sound document, so that undamaged input has an
    // entry to find.
    profile.CurrencyRefill().GetRemainingTimeMs("LDTicket");
}

// The profile is const, but its accessors give out modes that can be changed, which the loading of
// histories relies on too.
void UseModes(const ZUserProfile& profile) {
    ZAssaultV2& assault = profile.AssaultV2();
    assault.HPRegenTime();
    assault.HPQuantity();
    assault.MatchingGold();
    // The level comes from the document, so a damaged one asks for the power of a level far
    // outside the usual range.
    assault.GetPower(assault.BaseLevel);
    for (const auto& castle : profile.Castle().ListNode) castle->IsShowDefense(1);
    profile.Robbery().GetPower();
    profile.Robbery().MatchingGold();
    profile.Crusade().LevelInfo();
    profile.Crusade().GetTotalReward();
    profile.Mine().GetFullGoldMineTimeRemaining();
}

// The modes tell of their past battles in much the same words.
void UseHistories(const ZUserProfile& profile, const Json& battles) {
    // One array of battles is given to each mode in turn. A history has to be loaded before its
    // entries can be asked who attacked.
    profile.AssaultV2().LoadJSONHistory(battles);
    for (const auto& assault : profile.AssaultV2().ListHistory) assault->IsAttacker();
    profile.Castle().LoadJSONHistory(battles);
    for (const auto& siege : profile.Castle().ListHistory) siege->IsAttacker();
    profile.Robbery().LoadJSONHistory(battles);
    profile.Robbery().GetHistoryTargetIDs();
    // Nothing is kept of this list; reading it is the whole trial.
    ReadHistory<ZArenaV1HistoryInfo>(battles, "A1History");
}

// As the screens that have asked for these keys.
void UseGuild(const ZUserProfile& profile, const Json& document) {
    // The guild itself was filled when the profile took the document; the war and the activities
    // are loaded here from keys of their own.
    const ZGuild& guild = profile.Guild();
    guild.NextMission();
    guild.AvatarInfo();
    for (const auto& member : guild.ListMember) {
        member->GetHistory(1);
        // A member without an entry for today has no such history, hence the check.
        if (const auto today = member->GetTodayHistory()) today->IsHasAttendenceReward();
    }
    // The war and its log go in before the matches are asked for, since those are drawn from what
    // was loaded.
    profile.GuildWar().LoadJSON(Below(document, "GWBattle"));
    profile.GuildWar().LoadBattleHistory(Below(document, "GWBattleLog"));
    for (const auto& match : profile.GuildWar().GetMyMemberMatchs(0)) match->GetDefenderStar();
    profile.GuildActitity().LoadJSON(Below(document, "ghistoryv2"));
    for (const auto& activity : profile.GuildActitity().ListHistoryActivity()) {
        activity->ReplaceTexts();
        activity->Day();
    }
    // In the sound document this key holds a single object, where ghistoryv2 holds an array, and
    // another class reads it.
    ZHistory().LoadJSON(Below(document, "ghistory"));
}

// The first three loaders get the whole document, the match detail only what stands below its key.
// The current match is asked for last, when everything it could depend on has been loaded.
void UseRankings(const ZUserProfile& profile, const Json& document) {
    ZTournament tournament;
    tournament.LoadJSONGeneral(document);
    tournament.LoadJSONMainTour(document);
    tournament.LoadJSONMainTourMatches(document);
    tournament.LoadJSONMatchDetail(Below(document, "TourMatchInfo"));
    tournament.GetMyCurrentMatchID();
    // Both readers get the same ranking, so each also meets entries in the form meant for the
    // other.
    profile.Leaderboard().LoadEvent(Below(document, "Leaderboard"));
    profile.Leaderboard().LoadBossFight(Below(document, "Leaderboard"));
    profile.Leaderboard().NextBossFight();
}

// Puts gold, HeroNoti, the saved form of each hero and the item quantities into one text, so that
// two states can be compared as strings. A change elsewhere in the profile does not show, so
// whatever else must be watched has to be added here.
std::string Summary(const ZUserProfile& profile) {
    engine::JsonArray all = {profile.Gold(), profile.HeroNoti};
    for (const auto& hero : profile.ListHero()) all.push_back(hero->SaveJSON());
    for (const auto& item : profile.ListItem()) all.push_back(item->Quantity);
    return engine::WriteJson(all);
}

// What the player's documents store on the device must not end up in a real player's folder.
bool Prepare() {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    engine::Folders folders = engine::GameFolders();
    // Only the persistent folder is moved; the others stay, as the game's content is still read
    // from there.
    folders.persistent = std::filesystem::temp_directory_path() / "vorn-profile-fuzz";
    engine::SetGameFolders(folders);
    // There is a result only so that a static variable can be initialized with it, which makes the
    // call happen once.
    return true;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    [[maybe_unused]] static const bool isPrepared = Prepare();
    // Input that is JSON is used as it is, whatever its kind: a lone 7 becomes a document that is
    // just a number. Anything else is taken as a list of faults, and empty input gives the sound
    // document.
    const std::optional<Json> written = engine::ParseJson({reinterpret_cast<const char*>(data), size});
    const Json document = written ? *written : Damaged({data, size});

    const auto player = std::make_shared<ZUserProfile>();
    // Makes this profile the player's own. The one made further down never gets this call, and
    // that is what makes it somebody else's.
    player->CreateInstance();
    // The player starts with a sound document, so that there are heroes, items and gold that a
    // stranger's document could disturb.
    player->UpdateProfile(*engine::ParseJson(Sound));
    const std::string before = Summary(*player);
    // This has to come before the player takes the document too, or a change could no longer be
    // told from a rightful one.
    std::make_shared<ZUserProfile>()->UpdateProfile(document);
    if (Summary(*player) != before) std::abort();

    player->UpdateProfile(document);
    // The same document comes a second time, now to a profile that has taken it already, so its
    // ids can meet entries that exist.
    player->UpdateActionResults(document);
    player->CheckAvatarExpire();
    player->AddSkillPoint(1);
    player->AddReward(20001);
    // From here on the profile is used with what the updates and additions above made of it, so
    // these calls have to stay below them.
    for (const auto& hero : player->ListHero()) Use(*hero);
    for (const auto& pet : player->ListPet()) Use(*pet);
    ZNotification().ParseJSON(document);
    UseGoods(*player);
    UseModes(*player);
    UseHistories(*player, Below(document, "Battles"));
    UseGuild(*player, document);
    UseRankings(*player, document);
    return 0;
}
