#include "session/ZServerConfig.h"

#include "core/CGameUtility.Random.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "model/Reading.h"
#include "session/ZTimeManager.h"

using engine::Find;
using engine::Json;
using engine::JsonField;
using enum engine::Presence;

namespace {

using TimeMode = ZTimeConfig::TimeMode;
using Ticker = ZServerConfig::InGameNotificationInfo;
using PackageTime = ZServerConfig::PackageTime;

constexpr int64_t Year = 365 * 24 * 3600 * engine::TicksPerSecond;

auto ItemsOf(const Json& list) { return engine::Items(Reading::List(list)); }

void AddWindows(const Json& list, TimeMode mode, ZTimeConfig& windows) {
    for (const Json& window : ItemsOf(list)) windows.AddTimeRange(mode, engine::Text(window));
}

template <TimeMode Mode>
void ReadPacks(const Json& list, Ticker& ticker) {
    for (const Json& item : ItemsOf(list)) {
        Ticker::NotificationPack& pack = ticker.ListPack.emplace_back();
        for (const auto& [key, value] : engine::Members(Reading::Object(item))) {
            if (key == "time") {
                AddWindows(value, Mode, pack.TimeConfig);
            } else if (key == "def") {
                pack.DefaultNotification = {"def", Reading::TextsOfList(value)};
            } else {
                pack.ListNotification.push_back({std::string(key), Reading::TextsOfList(value)});
            }
        }
    }
}

// Figures that it does not name stay as they were.
Ticker ReadTicker(const Json& section, Ticker ticker) {
    static const JsonField<Ticker> Fields[] = {
        {"DelayTime", &Ticker::DelayTime},       {"TextMinSpeed", &Ticker::TextMinSpeed},
        {"TextMaxSpeed", &Ticker::TextMaxSpeed}, {"normal", ReadPacks<TimeMode::Normal>},
        {"daily", ReadPacks<TimeMode::Daily>},
    };
    ticker.ListPack.clear();
    Reading::Nested(section, ticker, Fields);
    return ticker;
}

int ReadGeneration(const Json& section) {
    const Json* generation = Find(Reading::Object(section), "Generation");
    return generation ? Reading::Value<int>(*generation) : 1;
}

std::vector<PackageTime> ReadPackages(const Json& section) {
    std::vector<PackageTime> packages;
    for (const auto& [number, value] : engine::Members(Reading::Object(section))) {
        PackageTime& package = packages.emplace_back();
        package.Pack = Reading::Number(number);
        const auto mode = ZTimeConfig::ParseMode(engine::Get<std::string>(Reading::Object(value), "mode"));
        if (const Json* windows = Find(value, "time"))
            AddWindows(*windows, mode.value_or(TimeMode::Normal), package);
    }
    return packages;
}

std::vector<ZServerConfig::CommunityEmail> ReadLetters(const Json& section) {
    using Letter = ZServerConfig::CommunityEmail;
    static const JsonField<Letter> Fields[] = {
        {"id", &Letter::id, Required},     {"title", &Letter::title, Required},
        {"body", &Letter::body, Required}, {"link", &Letter::link, Required},
        {"time", &Letter::time},           {"version", &Letter::version},
    };
    std::vector<Letter> letters;
    for (const Json& item : ItemsOf(section)) Reading::Nested(item, letters.emplace_back(), Fields);
    return letters;
}

ZServerConfig::ResetDailySignIn ReadSignIn(const Json& section) {
    const Json* end = Find(section, "end");
    if (!end) throw engine::ParseError{"end is missing"};
    return {Reading::ServerDate(*end), Reading::Number(engine::Get<std::string>(section, "gen"))};
}

ZServerConfig::LeagueAssault ReadLeague(const Json& section) {
    return {engine::Get<std::string>(Reading::Object(section), "Situation") == "On",
            engine::Get<std::string>(section, "TopLeague"), engine::Get<std::string>(section, "TabName")};
}

// The member changes only when all of its section is sound.
template <auto Member, auto Read>
void Section(const Json& section, ZServerConfig& config) {
    config.*Member = Read(section);
}

const std::vector<std::string>& SentencesForPlayer(const Ticker::NotificationPack& pack) {
    const std::string language = engine::EnumName(CLanguageManager::defaultLanguage);
    for (const Ticker::Notification& notification : pack.ListNotification) {
        const bool isUnderstood = engine::Equal(notification.Language, language, engine::Case::Ignore);
        if (isUnderstood && !notification.Scentences.empty()) return notification.Scentences;
    }
    return pack.DefaultNotification.Scentences;
}

}  // namespace

void ZServerConfig::LoadJSON(const Json& data) {
    static const JsonField<ZServerConfig> Sections[] = {
        {"InGameNotification",
         [](const Json& section, ZServerConfig& config) {
             config.mInGameNotification = ReadTicker(section, config.mInGameNotification);
         }},
        {"GuildWar", Section<&ZServerConfig::mGuildWarGeneration, ReadGeneration>},
        {"Boss", Section<&ZServerConfig::mListBossPackage, ReadPackages>},
        {"Crusade", Section<&ZServerConfig::mListCrusadePackage, ReadPackages>},
        {"CommunityEmail", Section<&ZServerConfig::mListCommunityEmail, ReadLetters>},
        {"ResetDailySignIn", Section<&ZServerConfig::mResetDailySignIn, ReadSignIn>},
        {"LeagueAssault", Section<&ZServerConfig::mLeagueAssault, ReadLeague>},
    };
    if (!engine::IsObject(data)) return;
    mListCommunityEmail.clear();
    for (const engine::ParseError& error : engine::ReadEachKey(data, *this, Sections)) {
        engine::LogError("GAME_CONFIG: " + error.text);
    }
    for (const CommunityEmail& letter : mListCommunityEmail) CUserCache::SetCommunityEmailTime(letter.time);
}

const PackageTime* ZServerConfig::GetCurrentBossPackagePack() const {
    const auto open = std::ranges::find_if(mListBossPackage, &PackageTime::CheckAvailable);
    return open == mListBossPackage.end() ? nullptr : &*open;
}

const PackageTime* ZServerConfig::GetNextBossPackagePack() const {
    const PackageTime* next = nullptr;
    int64_t limit = ZTimeManager::GetServerTimeNowAsDateTime() + Year;
    for (const PackageTime& package : mListBossPackage) {
        const std::optional<int64_t> begin = package.GetNextBeginTime();
        if (!begin || *begin >= limit) continue;
        next = &package;
        limit = *begin;
    }
    return next;
}

const PackageTime* ZServerConfig::GetCrusadePackage(int packID) const {
    const auto package = std::ranges::find(mListCrusadePackage, packID, &PackageTime::Pack);
    return package == mListCrusadePackage.end() ? nullptr : &*package;
}

bool ZServerConfig::CheckCrusadePackAvailble(int packID) const {
    const PackageTime* package = GetCrusadePackage(packID);
    return package && package->CheckAvailable();
}

std::optional<std::string> ZServerConfig::GetInGameNotification() const {
    for (const Ticker::NotificationPack& pack : mInGameNotification.ListPack) {
        const std::vector<std::string>& sentences = SentencesForPlayer(pack);
        if (pack.TimeConfig.CheckAvailable() && !sentences.empty())
            return CGameUtility::RandomInArray(sentences);
    }
    return std::nullopt;
}
