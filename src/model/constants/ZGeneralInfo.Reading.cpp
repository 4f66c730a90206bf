/*
 * Fills ZGeneralInfo from one JSON document with a key for each section. LoadJSON walks the table
 * Sections; its rows mostly lead to ReadSection, which walks that section's own table of keys and
 * members. Values that need more than a plain copy, such as colours, unlock rules, lists and
 * reveal times, have small readers named in those tables. Errors are gathered on both levels and
 * handed back as one. To add a plain setting, add the member and a row in its section's table.
 */
#include "model/constants/ZGeneralInfo.h"

#include "engine/HexColor.h"
#include "model/Reading.h"

using engine::Json;
using engine::JsonField;

namespace {

using Account = ZGeneralInfo::AccountInfo;
using Arena = ZGeneralInfo::ArenaInfo;
using Artisan = ZGeneralInfo::ArtisanInfo;
using Assault = ZGeneralInfo::AssaultInfoV2;
using Boss = ZGeneralInfo::BossInfo;
using Campaign = ZGeneralInfo::CampaignInfo;
using Castle = ZGeneralInfo::CastleInfo;
using Chat = ZGeneralInfo::ChatInfo;
using Crusade = ZGeneralInfo::CrusadeInfo;
using Power = ZGeneralInfo::PowerInfo;
using Robbery = ZGeneralInfo::RobberyInfo;
using TeamSize = ZGeneralInfo::TeamSize;

// White for what is no colour.
engine::Color ColorOf(const Json& value) {
    const std::string text = engine::Text(value);
    // The "#" is required and is cut off before parsing. Text without it, or with digits that
    // cannot be parsed, gives the default colour and no error.
    if (!text.starts_with('#')) return {};
    return engine::ParseHexColor(text.substr(1)).value_or(engine::Color());
}

template <auto Member, class Section>
void ReadColor(const Json& value, Section& section) {
    section.*Member = ColorOf(value);
}

// A zone has two colours under two keys, and Row says which of them this key fills.
template <auto Zone, size_t Row>
void ReadZoneColor(const Json& value, Assault& assault) {
    (assault.*Zone)[Row] = ColorOf(value);
}

// Reads one feature's unlock rule into three members of the account section. The members are
// template arguments, so automatic skills and both speeds share this code while each gets its own
// table of fields.
template <auto Level, auto VIP, auto Hint>
void ReadUnlock(const Json& value, Account& account) {
    static const JsonField<Account> Fields[] = {{"Level", Level}, {"VIP", VIP}, {"Des", Hint}};
    // Both start at 1 at each reading, so a key left out does not keep an older value: {"Level":
    // 20} gives level 20 and VIP 1. The hint is not reset.
    account.*Level = 1;
    account.*VIP = 1;
    Reading::Nested(value, account, Fields);
}

void ReadStarterHeroes(const Json& themes, Account& account) {
    // The list is replaced, not added to, so reading the settings twice does not double the
    // heroes. Each key is a hero and its value that hero's number.
    account.StaterHeroes.clear();
    for (const auto& [hero, theme] : engine::Members(Reading::Object(themes))) {
        account.StaterHeroes.push_back({std::string(hero), Reading::Value<int>(theme)});
    }
}

void ReadLotteryPacks(const Json& list, Account& account) {
    using Pack = Account::LotteryPack;
    using enum engine::Presence;
    // These four keys are marked Required, unlike those of the sections below: a pack without one
    // of them is an error.
    static const JsonField<Pack> Fields[] = {
        {"ID", &Pack::ID, Required},
        {"Level", &Pack::Level, Required},
        {"VIPSEE", &Pack::VIPSEE, Required},
        {"VIPBUY", &Pack::VIPBUY, Required},
    };
    account.LotteryPacks.clear();
    for (const Json& entry : engine::Items(list)) {
        // A fresh pack for each entry, so nothing carries over from the one before.
        Pack pack;
        Reading::Nested(entry, pack, Fields);
        account.LotteryPacks.push_back(pack);
    }
}

// The last time of a short list holds for the teams behind it.
void ReadRevealTimes(const Json& list, Castle& castle) {
    const auto times = engine::Items(list);
    // An empty list leaves the times as they were; it also has no last entry for the loop to fall
    // back on.
    if (times.empty()) return;
    for (size_t team = 0; team < castle.ShowDefenseTeamTimes.size(); ++team) {
        // With three teams, a list of 60000 and 120000 gives 60000, 120000 and 120000. Times
        // beyond the number of teams are ignored.
        castle.ShowDefenseTeamTimes[team] = Reading::Value<int>(times[std::min(team, times.size() - 1)]);
    }
}

// The limits of a team, kept apart because several sections share them. ReadSection adds them to a
// section's own keys, so they need no rows in the tables below.
const JsonField<TeamSize> TeamFields[] = {
    {"MaxNumHero", &TeamSize::MaxNumHero},
    {"MaxNumPet", &TeamSize::MaxNumPet},
};

// "AutoSkill", "SpeedX2" and "SpeedX3" are objects of their own, and each fills a level, a VIP
// level and a hint.
const JsonField<Account> AccountFields[] = {
    {"LimitLevel", &Account::LimitLevel},
    {"LimitGrade", &Account::LimitGrade},
    {"RenameDiamond", &Account::RenameDiamond},
    {"AutoSkill", ReadUnlock<&Account::AutoLevel, &Account::AutoVIP, &Account::AutoDes>},
    {"SpeedX2", ReadUnlock<&Account::X2Level, &Account::X2VIP, &Account::X2Des>},
    {"SpeedX3", ReadUnlock<&Account::X3Level, &Account::X3VIP, &Account::X3Des>},
    {"StarterHeroes", ReadStarterHeroes},
    {"LotteryPack", ReadLotteryPacks},
};

const JsonField<Arena> ArenaFields[] = {
    {"TurnsPerDay", &Arena::TurnsPerDay},     {"MatchTimeMs", &Arena::MatchTimeMs},
    {"RequiredLevel", &Arena::RequiredLevel}, {"TurnsRegenTime", &Arena::TurnsRegenTime},
    {"FOW_16_9", &Arena::FOW_16_9},           {"FOW_3_2", &Arena::FOW_3_2},
};

// Zone colours come in pairs: "ColorRankUp" fills row 0 of its member and "ColorRankUp2" row 1.
// The three line colours are single.
const JsonField<Assault> AssaultFields[] = {
    {"PieceTimeMS", &Assault::PieceTimeMs},
    {"PieceWidth", &Assault::PieceWidth},
    {"UsingItemTime", &Assault::UsingItemTime},
    {"MatchingGoldCost", Reading::AsNumberPieces<&Assault::MatchingGoldCost>},
    {"MaxBaseLevel", &Assault::MaxBaseLevel},
    {"MatchTicketCost", &Assault::MatchTicketCost},
    {"MatchingResetTime", &Assault::MatchingResetTime},
    {"ColorRankUp", ReadZoneColor<&Assault::ColorRankUp, 0>},
    {"ColorRankUp2", ReadZoneColor<&Assault::ColorRankUp, 1>},
    {"ColorRankStay", ReadZoneColor<&Assault::ColorRankStay, 0>},
    {"ColorRankStay2", ReadZoneColor<&Assault::ColorRankStay, 1>},
    {"ColorRankDown", ReadZoneColor<&Assault::ColorRankDown, 0>},
    {"ColorRankDown2", ReadZoneColor<&Assault::ColorRankDown, 1>},
    {"ColorRankUpLine", ReadColor<&Assault::ColorRankUpLine>},
    {"ColorRankStayLine", ReadColor<&Assault::ColorRankStayLine>},
    {"ColorRankDownLine", ReadColor<&Assault::ColorRankDownLine>},
};

const JsonField<Robbery> RobberyFields[] = {
    {"MatchTimeMs", &Robbery::MatchTimeMs},
    {"MatchTicketCost", &Robbery::MatchTicketCost},
    {"MatchingGoldCost", Reading::AsNumberPieces<&Robbery::MatchingGoldCost>},
    {"RevengeDiamondCost", &Robbery::RevengeDiamondCost},
    {"FOW_16_9", &Robbery::FOW_16_9},
    {"FOW_3_2", &Robbery::FOW_3_2},
};

const JsonField<Campaign> CampaignFields[] = {
    {"LimitChapter", &Campaign::LimitChapter},         {"PieceTimeMs", &Campaign::PieceTimeMs},
    {"SwitchingSpeed", &Campaign::SwitchingSpeed},     {"SlowSpeed", &Campaign::SlowSpeed},
    {"EliteDefaultTurn", &Campaign::EliteDefaultTurn}, {"FOW_4_3", &Campaign::FOW_4_3},
};

const JsonField<Crusade> CrusadeFields[] = {
    {"RequiredLevel", &Crusade::RequiredLevel},
    {"MacthTimeMs", &Crusade::MacthTimeMs},
    {"StartDiamond", &Crusade::StartDiamond},
    {"RevivalDiamond", &Crusade::RevivalDiamond},
    {"FOW_4_3", &Crusade::FOW_4_3},
};

const JsonField<Boss> BossFields[] = {
    {"MatchTimeMs", &Boss::MatchTimeMs},
    {"RegisterGuildPoint", &Boss::RegisterGuildPoint},
    {"HealthBarSprites", &Boss::HealthBarSprites},
};

// "ShowDefenseTeamTimeMs" is a list with a time for each team; ZCastle::Node::IsShowDefense
// compares these with how long a castle has been held.
const JsonField<Castle> CastleFields[] = {
    {"PieceTimeMs", &Castle::PieceTimeMs},
    {"ShowDefenseTeamTimeMs", ReadRevealTimes},
    {"DefenseHourToNotiCastleLord", &Castle::DefenseHourToNotiCastleLords},
};

const JsonField<Chat> ChatFields[] = {
    {"GlobalDelaySecond", &Chat::GlobalDelaySecond}, {"GuildDelaySecond", &Chat::GuildDelaySecond},
    {"ColorMyName", ReadColor<&Chat::ColorMyName>},  {"ColorUserName", ReadColor<&Chat::ColorUserName>},
    {"ColorSystem", ReadColor<&Chat::ColorSystem>},
};

const JsonField<Power> PowerFields[] = {
    {"Factor", &Power::Factor},
    {"ScoreHP", &Power::ScoreHP},
    {"ScoreATK", &Power::ScoreATK},
    {"MinPower", &Power::MinPower},
    {"WeightHPRegen", &Power::WeightHPRegen},
    {"WeightHPLeech", &Power::WeightHPLeech},
    {"AverageDEF", &Power::AverageDEF},
    {"DefaultATS", &Power::DefaultATS},
    {"FactorATK", &Power::FactorATK},
    {"ScoreSP", &Power::ScoreSP},
    {"DefaultFR", &Power::DefaultFR},
    {"WeightUlti", &Power::WeightUlti},
    {"WeightSkill", &Power::WeightSkill},
    {"WeightRecipe", &Power::WeightRecipe},
};

const JsonField<Artisan> ArtisanFields[] = {
    {"LockGemLevelUp", &Artisan::LockGemLevelUp},
};

// Reads one section in place. Section picks the member of ZGeneralInfo and Fields its table; as a
// template argument the table must be an object with static storage, which is why the tables stand
// at namespace level.
template <auto Section, const auto& Fields>
void ReadSection(const Json& value, ZGeneralInfo& general) {
    auto& section = general.*Section;
    std::vector<engine::ParseError> errors = engine::ReadEachKey(Reading::Object(value), section, Fields);
    // True only for sections that have a MaxNumHero. For them the same JSON object is read a
    // second time, now for the team limits, and those errors join the first ones.
    if constexpr (requires { section.MaxNumHero; }) {
        std::ranges::move(engine::ReadEachKey<TeamSize>(value, section, TeamFields),
                          std::back_inserter(errors));
    }
    // Checked only at the end, so a bad key does not keep the team limits from being read.
    Reading::Check(Reading::Together(errors));
}

// This section has no fixed keys: it is read whole into the map from names to pictures that
// MappingInfo::Map searches.
void ReadPictures(const Json& value, ZGeneralInfo& general) {
    engine::ReadValue(value, general.Mapping.Avatar);
}

// The keys are the document's and need not match the members: "Rob" fills Robbery and "Avatar"
// fills Mapping. A new section needs its own table above and a row here.
const JsonField<ZGeneralInfo> Sections[] = {
    {"Account", ReadSection<&ZGeneralInfo::Account, AccountFields>},
    {"Arena", ReadSection<&ZGeneralInfo::Arena, ArenaFields>},
    {"AssaultV2", ReadSection<&ZGeneralInfo::AssaultV2, AssaultFields>},
    {"Rob", ReadSection<&ZGeneralInfo::Robbery, RobberyFields>},
    {"Campaign", ReadSection<&ZGeneralInfo::Campaign, CampaignFields>},
    {"Crusade", ReadSection<&ZGeneralInfo::Crusade, CrusadeFields>},
    {"Boss", ReadSection<&ZGeneralInfo::Boss, BossFields>},
    {"Castle", ReadSection<&ZGeneralInfo::Castle, CastleFields>},
    {"Avatar", ReadPictures},
    {"Chat", ReadSection<&ZGeneralInfo::Chat, ChatFields>},
    {"Power", ReadSection<&ZGeneralInfo::Power, PowerFields>},
    {"Artisan", ReadSection<&ZGeneralInfo::Artisan, ArtisanFields>},
};

}  // namespace

// Sections are read one by one, and what went wrong in them comes back as a single error. An error
// therefore does not mean that nothing was read: good sections may already hold new values.
std::optional<engine::ParseError> ZGeneralInfo::LoadJSON(const Json& data) {
    return Reading::Together(engine::ReadEachKey(data, *this, Sections));
}
