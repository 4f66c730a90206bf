/*
 * Brings profiles kept as JSON objects from one version to the next, and builds a new profile from
 * a template. Each step logs itself through Announce and then edits the object in place, mostly
 * with data from the table of its update. No step checks or writes "_Ver", so the caller has to
 * choose the steps that fit the profile and run them in order, once each: a second run would
 * append the same heroes or soul stones again.
 */
#include "model/profile/ProfileVersions.h"

#include "core/CGameUtility.Random.h"
#include "core/ZLog.h"
#include "data/CUserCache.Account.h"
#include "model/arena/ZArena.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "tables/ConfigFile.h"

#include <boost/json.hpp>

using engine::Json;
using engine::JsonObject;
namespace ZLog = ZCore::ZLog;

namespace ProfileVersions {
namespace {

// Returns a copy, so callers can change the result without touching the shared table. A table that
// is missing or is not an object gives null.
Json ReadObject(const std::string& table) {
    const engine::SharedJson json = ConfigFile::Read("Configs/Database/" + table);
    return json && json->is_object() ? *json : Json();
}

// The start is a FormatValue because a step may cover two versions, as "33/34" does.
void Announce(engine::FormatValue from, int to, std::string_view what = "") {
    ZLog::Log(ZLog::LOG_EXCEPTION, "Update version from {0} to {1}{2}", from, to, what);
}

// Made when the profile has no such list.
engine::JsonArray& ListOf(JsonObject& profile, std::string_view key) {
    // The index operator adds a null when the key is absent; emplace_array then turns that, or any
    // other value that is no array, into an empty list.
    Json& list = profile[key];
    return list.is_array() ? list.get_array() : list.emplace_array();
}

void TakeFromUpdate(JsonObject& profile, int version, std::string_view key) {
    // Kept in a local because Find returns a pointer into it. When the update lacks the key, the
    // profile keeps what it had.
    const Json update = GetDataVersion(version);
    if (const Json* value = engine::Find(update, key)) profile[key] = *value;
}

// Serves steps of a single version, since the start it logs is version - 1. Heroes go to the end
// of the list with no look at those already owned.
void AddNewHeroes(JsonObject& profile, int version) {
    Announce(version - 1, version);
    const Json update = GetDataVersion(version);
    const Json* heroes = engine::Find(update, "NewHero");
    if (!heroes) return;
    for (const Json& hero : engine::Items(*heroes)) ListOf(profile, "ListHero").push_back(hero);
}

void GiveEveryHero(JsonObject& profile, std::string_view key, const Json& value) {
    for (Json& hero : ListOf(profile, "ListHero")) {
        // emplace does nothing when the key exists, so a hero that already has a value keeps it.
        if (hero.is_object()) hero.get_object().emplace(key, value);
    }
}

// Of each group, whose IDs are joined by '|'.
void KeepOneOfEach(engine::JsonArray& characters, std::initializer_list<std::string_view> groups) {
    // One ID is drawn per group, and a character stays only if its ID was drawn. With h5, h13 and
    // h8 picked, h2 goes, and so does a hero that no group names.
    std::set<std::string_view> picked;
    for (const std::string_view group : groups)
        picked.insert(CGameUtility::RandomInArray(engine::Split(group, '|')));
    const auto isLeftOut = [&](const Json& character) {
        return !picked.contains(engine::Get<std::string>(character, "_ID"));
    };
    characters.erase(std::remove_if(characters.begin(), characters.end(), isLeftOut), characters.end());
}

// For the numbers from 1 to `last`; of each at least one, and fewer than `limit`.
void GiveSoulStones(JsonObject& profile, std::string_view idPattern, int last, int limit) {
    for (int number = 1; number <= last; ++number) {
        JsonObject stones;
        // The number completes the ID: 7 in "sou_h{0}" makes "sou_h7". Each stack is appended as a
        // new entry, not added to one already in the list.
        ZItem(engine::Format(idPattern, number), CGameUtility::RandomInRange(1, limit)).SaveJSON(stones);
        ListOf(profile, "ListItem").push_back(stones);
    }
}

}  // namespace

Json GetDataVersion(int version) { return ReadObject("_update_v" + engine::ToText(version)); }

JsonObject GetDefaultProfile() {
    ZLog::Log(ZLog::LOG_EXCEPTION, "New profile with version {0}", ZUserProfile::PROFILE_VERSION);
    const Json pattern = ReadObject("UserProfileTemplate");
    // Without a usable template the profile starts empty. Version and name are set afterwards, so
    // they win over those of the template.
    JsonObject profile = pattern.is_object() ? pattern.get_object() : JsonObject();
    profile["_Ver"] = ZUserProfile::PROFILE_VERSION;
    profile["Name"] = ZAccount::Instance()->_Username();
    return profile;
}

void ConvertVersion0_1(JsonObject& profile) {
    Announce(0, 1, ": random hero");
    KeepOneOfEach(ListOf(profile, "ListHero"),
                  {"h2|h3|h5|h15|h16|h17|h18|h19", "h4|h13|h14", "h1|h6|h7|h8|h9|h10|h11|h12"});
    KeepOneOfEach(ListOf(profile, "ListPet"), {"p1|p2|p3|p4"});
}

void ConvertVersion1_2(JsonObject& profile) {
    Announce(1, 2, ": add data ArenaV2");
    TakeFromUpdate(profile, 2, "Arena2");
}

void ConvertVersion2_3(JsonObject& profile) {
    Announce(2, 3, ": edit data ArenaV2");
    // The whole object of update 3 becomes the value here, while the step before took a single key
    // out of its update.
    profile["Arena2"] = GetDataVersion(3);
}

void ConvertVersion3_4(JsonObject& profile) { AddNewHeroes(profile, 4); }

void ConvertVersion30_31(JsonObject& profile) {
    Announce(30, 31);
    TakeFromUpdate(profile, 31, "VIP");
    TakeFromUpdate(profile, 31, "VORN");
}

void ConvertVersion31_32(JsonObject& profile) { AddNewHeroes(profile, 32); }

void ConvertVersion32_33(JsonObject& profile) {
    Announce(32, 33);
    GiveEveryHero(profile, "SkillExtra", "");
}

// Changes no data; the step exists in the log alone.
void ConvertVersion33_35(JsonObject&) { Announce("33/34", 35); }

void ConvertVersion35_36(JsonObject& profile) {
    Announce(35, 36);
    GiveEveryHero(profile, "GemTablet", nullptr);
}

void ConvertVersion36_37(JsonObject& profile) {
    Announce(36, 37);
    TakeFromUpdate(profile, 37, "SkillPoint");
}

void ConvertVersion37_38(JsonObject& profile) {
    Announce(37, 38);
    TakeFromUpdate(profile, 38, "VORN");
}

void ConvertVersion38_40(JsonObject& profile) {
    Announce("38/39", 40);
    TakeFromUpdate(profile, 38, "VORN");
    profile["Diamond"] = 9999;
}

void ConvertVersion40_41(JsonObject& profile) { AddNewHeroes(profile, 41); }

void ConvertVersion41_42(JsonObject& profile) { AddNewHeroes(profile, 42); }

void ConvertVersion42_43(JsonObject& profile) { AddNewHeroes(profile, 43); }

void ConvertVersion43_44(JsonObject& profile) {
    constexpr int FirstPetFile = 4401, PetFiles = 6;
    Announce(43, 44);
    // The remainder runs from 0 to 5, so one of the tables 4401 to 4406 is taken: a draw of 14
    // leaves 2 and picks 4403.
    TakeFromUpdate(profile, FirstPetFile + CGameUtility::RandomInRange(1, 100) % PetFiles, "ListPet");

    // Looked up only after "ListPet" is in place, because adding a key to the object can move its
    // values and leave an earlier pointer dangling.
    Json* stored = profile.if_contains("Arena");
    // A profile without an arena also leaves the attack team in CUserCache as it is.
    if (!stored) return;
    ZArena arena;
    arena.LoadJSON(*stored);
    arena.SetDefenseTeam({"h1"});
    *stored = arena.SaveJSON();
    CUserCache::SetPKTeamAttack({"h1"});
}

void ConvertVersion44_45(JsonObject& profile) {
    Announce(44, 45);
    profile["RaidTicket"] = 100;
}

void ConvertVersion45_46(JsonObject& profile) {
    Announce(45, 46, ": free soul stone & raid ticket");
    // Replaces the tickets that the step to 45 set; it does not add to them.
    profile["RaidTicket"] = CGameUtility::RandomInRange(100, 200);
    GiveSoulStones(profile, "sou_h_{0:D3}", 19, 200);
}

void ConvertVersion46_47(JsonObject& profile) {
    Announce(46, 47, ": free soul stone");
    GiveSoulStones(profile, "sou_h{0}", 19, 100);
    GiveSoulStones(profile, "sou_p{0}", 5, 200);
}

}  // namespace ProfileVersions
