#include "devserver/game/player/Views.h"

#include "devserver/game/player/Player.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonArray;
using engine::JsonObject;

// How a key travels when it has changed.
enum class Travel {
    Whole,
    Always,   // whole, and also unchanged: the client spends it ahead of the server
    Members,  // those of the object that have changed; gone is 0
    Entries,  // those of the list that have changed, by their ID
    Never,
};

struct KeyRule {
    std::string_view key;
    Travel travel = Travel::Whole;
    std::string_view as;      // another name, under which the client merges it
    std::string_view id;      // of an entry
    std::string_view goneAs;  // the list that names the entries that are gone
};

constexpr KeyRule KeyRules[] = {
    {"Gold", Travel::Always},
    {"Diamond", Travel::Always},
    {"Energy", Travel::Always},
    {"SkillPoint", Travel::Always},
    {"RaidTicket", Travel::Always},
    {"LGTicket", Travel::Always},
    {"LDTicket", Travel::Always},
    {"ListItem", Travel::Members},
    {"_CurrencyBlock", Travel::Members},
    {"_CurrencyRefill", Travel::Members},
    {"EvTaskLimit", Travel::Members},
    {"Campaign", Travel::Whole, "LiteCampaign"},
    {"ShopPack", Travel::Whole, "LiteShopPack"},
    {"ListHero", Travel::Entries, "LiteListHero", "_ID"},
    {"ListPet", Travel::Entries, "LiteListPet", "_ID"},
    {"Gem", Travel::Entries, "LiteGem", "_id", "LiteGem"},
    {"Tablet", Travel::Entries, "LiteTablet", "_id", "LiteTablet"},
    {"ListTask", Travel::Entries, "", "_ID", "DeleteTask"},
    {"ListEvTask", Travel::Entries, "", "_ID", "DeleteTask"},
    {"ListEvBank", Travel::Entries, "", "_ID", "DeleteTask"},
    {"ListEvPromo", Travel::Entries, "", "_ID", "DeleteTask"},
    {"Tutorial", Travel::Never},  // the client is often further than the server
    {"CRUSADE", Travel::Never},   // the client would append it
    {"_server", Travel::Never},
};

constexpr std::string_view PublicKeys[] = {
    "_id",     "Name", "Level",  "Avatar", "Frame", "VIP",    "TotalPower", "ListHero",
    "ListPet", "Gem",  "Tablet", "Arena",  "Rob",   "Castle", "Assault",    "TotalCastleScore"};

KeyRule RuleOf(std::string_view key) {
    const auto found = std::ranges::find(KeyRules, key, &KeyRule::key);
    KeyRule rule = found == std::end(KeyRules) ? KeyRule{key} : *found;
    if (rule.as.empty()) rule.as = key;
    return rule;
}

enum class Told { WhatChanged, Everything };

// Writes the differences of one key.
struct Teller {
    bool IsNews(Data now, Data before) const {
        return told == Told::Everything || !before.Raw() || *now.Raw() != *before.Raw();
    }

    void TellMembers(const KeyRule& rule, Data now, Data before) const {
        for (const auto& [key, value] : now.Members()) {
            if (IsNews(value, before[key])) ObjectAt(partial, rule.as)[key] = *value.Raw();
        }
        for (const auto& [key, value] : before.Members()) {
            if (!now[key]) ObjectAt(partial, rule.as)[key] = 0;
        }
    }

    void TellEntries(const KeyRule& rule, Data now, Data before) const {
        std::map<std::string, Data> known;
        for (const Data entry : before.Items()) known[entry[rule.id].Text()] = entry;
        for (const Data entry : now.Items()) {
            const std::string id = entry[rule.id].Text();
            if (IsNews(entry, known[id])) ListAt(partial, rule.as).push_back(*entry.Raw());
            known.erase(id);
        }
        if (rule.goneAs.empty()) return;
        for (const auto& [id, entry] : known)
            ListAt(partial, rule.goneAs).push_back({{rule.id, id}, {"_remove", 1}});
    }

    void Tell(const KeyRule& rule, Data now, Data before) const {
        if (rule.travel == Travel::Members) return TellMembers(rule, now, before);
        if (rule.travel == Travel::Entries) return TellEntries(rule, now, before);
        if (rule.travel == Travel::Always || (rule.travel == Travel::Whole && IsNews(now, before)))
            partial[rule.as] = *now.Raw();
    }

    JsonObject& partial;
    Told told;
};

JsonObject Differences(const Player& player, const JsonObject& seen, Told told) {
    JsonObject partial;
    const Teller teller{partial, told};
    for (const auto& [key, value] : player.profile) teller.Tell(RuleOf(key), value, seen.if_contains(key));
    for (const auto& [key, value] : player.happenings) partial[key] = value;
    return partial;
}

}  // namespace

JsonObject WholeProfile(const Player& player) {
    // In the middle of the first assault. Whoever left it then could never go on from there.
    constexpr int InAssault = 210'000, AfterAssault = 230'000;
    JsonObject whole = player.profile;
    if (player["Tutorial"].Number() == InAssault) whole["Tutorial"] = AfterAssault;
    whole.erase("_server");
    return whole;
}

JsonObject PartialProfile(const Player& player, const JsonObject& seen) {
    return Differences(player, seen, Told::WhatChanged);
}

JsonObject CorrectingProfile(const Player& player, const JsonObject& seen) {
    JsonObject partial = Differences(player, seen, Told::Everything);
    // It may have crafted, bought or put on what the server has never counted.
    for (const Data item : player.world.Table("ItemInfo").Items()) {
        ObjectAt(partial, "ListItem").emplace(item["_ID"].Text(), 0);
        for (const auto& [stat, points] : item["Attributes"].Members()) {
            for (Json& hero : ListAt(partial, "LiteListHero"))
                ObjectAt(hero.as_object(), "BonusAttribute").emplace(stat, 0);
        }
    }
    return partial;
}

JsonObject PublicProfile(const Player& player) {
    JsonObject shown;
    for (const std::string_view key : PublicKeys) {
        if (player[key]) shown[key] = *player[key].Raw();
    }
    return shown;
}

}  // namespace devserver
