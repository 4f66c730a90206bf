/*
 * Moves a profile between its database row and memory. Load fills a new Player through Read, which
 * completes the profile from the "NewPlayer" setting and, for all but rivals, lets time catch up.
 * Save writes only text that differs from mStored. News put off by one answer waits in the notes
 * inside the profile, so it is stored along with it.
 */
#include "devserver/game/player/Player.h"

#include "devserver/game/world/Cards.h"

// How a profile comes from the file and goes back to it.
namespace devserver {

namespace {

using engine::Json;
using engine::JsonObject;

// Lists grow, and objects take up each other's members.
void AddNews(JsonObject& to, std::string_view key, Json news) {
    Json& place = to[key];
    if (place.is_array() && news.is_array()) {
        for (Json& entry : news.get_array()) place.get_array().push_back(std::move(entry));
    } else if (place.is_object() && news.is_object()) {
        for (auto& [member, value] : news.get_object()) AddNews(place.get_object(), member, std::move(value));
    } else {
        // Plain values, or two of different kinds, do not merge: the later one replaces the
        // earlier.
        place = std::move(news);
    }
}

// A profile of an older version gets what it lacks.
void Complete(JsonObject& profile, Data start) {
    // A key that is there already keeps its value. Only the top level is compared, so an object
    // that the profile has is not filled up from within.
    for (const auto& [key, value] : start.Members()) profile.emplace(key, *value.Raw());
}

}  // namespace

std::unique_ptr<Player> Player::New(World& world, int64_t id) {
    std::unique_ptr<Player> player(new Player(world, id));
    Complete(player->profile, world.Setting("NewPlayer"));
    player->profile["_id"] = AccountId(id);
    player->profile["Name"] = FullName("Player " + engine::ToText(id));
    player->profile["_refCode"] = FriendsCode(id);
    return player;
}

std::unique_ptr<Player> Player::Load(World& world, int64_t id) {
    std::unique_ptr<Player> player(new Player(world, id));
    player->Read();
    return player;
}

void Player::Read() {
    Query stored(world.database, "select profile from player where id = ?", {id});
    Require(stored.Next(), "There is no such player.");
    mStored = stored.Text(0);
    std::optional<Json> read = engine::ParseJson(mStored);
    // Save returns early while this is false, so the damaged text is not overwritten by the
    // substitute profile.
    mIsReadable = read && read->is_object();
    // The others go on with somebody who has just come.
    if (!mIsReadable) read = New(world, id)->profile;
    profile = std::move(read->get_object());
    Complete(profile, world.Setting("NewPlayer"));
    if (!IsRival()) CatchUp();
}

void Player::Restore(JsonObject earlierProfile, JsonObject earlierHappenings) {
    profile = std::move(earlierProfile);
    happenings = std::move(earlierHappenings);
    // A serialized profile is never empty, so the next Save of a readable account finds a
    // difference and writes.
    mStored.clear();
}

void Player::Save() {
    if (!mIsReadable) return;
    std::string text = boost::json::serialize(profile);
    if (text == mStored) return;
    Run(world.database, "update player set profile = ? where id = ?", {text, id});
    WriteCard(world, id, profile);
    mStored = std::move(text);
}

void Player::PutOffNews() {
    JsonObject rest;
    for (auto& [key, value] : happenings) {
        if (IsNews(key)) {
            AddNews(ObjectAt(Notes(), "news"), key, std::move(value));
        } else {
            rest[key] = std::move(value);
        }
    }
    happenings = std::move(rest);
}

void Player::TakeUpNews() {
    // News of this request joins the earlier news first, behind it; otherwise the loop below would
    // overwrite a list under the same key.
    PutOffNews();
    for (auto& [key, news] : ObjectAt(Notes(), "news")) happenings[key] = std::move(news);
    Notes().erase("news");
}

}  // namespace devserver
