/*
 * Brings players together in rooms, each a helper program of its own. FindFor picks a room or
 * opens one and notes the player as its guest. A new room has no port yet; it posts its port to
 * the server, Hear takes that in and invites the guests who wait. Whoever comes later is invited
 * by FindFor at once. One lock guards the rooms throughout.
 */
#include "devserver/MatchRooms.h"

#include "devserver/Form.h"
#include "devserver/Helper.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "devserver/game/world/World.h"

#include <boost/json.hpp>
#include <unistd.h>

namespace devserver {

namespace {

constexpr size_t MostRooms = 8, Players = 2;

// "OK" means only that a room is found or starting; its address follows in a notice.
engine::Json FindRoom(Call& call) { return engine::Json(call.world.findRoom(call.player) ? "OK" : "FULL"); }

constexpr Method Methods[] = {{"zrud_hub", "/hub", "matching", Asker::Player, FindRoom}};

// "OK@@id@@1@@{...}"
engine::SharedJson ReadPost(std::string_view data) {
    // What stands before the first brace is skipped; without a brace there is no news.
    const size_t begin = data.find('{');
    return begin == data.npos ? nullptr : engine::ParseShared(data.substr(begin));
}

}  // namespace

MatchRooms::MatchRooms(std::string address, Notify notify)
    : mAddress(std::move(address)), mNotify(std::move(notify)) {}

// Defined here because destroying a room needs the whole Helper type, which the header only
// declares.
MatchRooms::~MatchRooms() = default;

bool MatchRooms::FindFor(int64_t player) {
    const std::lock_guard guard(mLock);
    // Rooms whose program has ended go first, else they would count towards MostRooms and could be
    // handed out.
    std::erase_if(mRooms, [](const auto& room) { return !room->program->IsRunning(); });
    Room* room = FindFreeFor(player);
    if (!room) room = Open();
    if (!room) return false;
    room->guests.insert(player);
    if (room->port != 0) Invite(*room, player);
    return true;
}

// Guests are never taken off the list. With guests 7 and 9 a free room is full for 12, who needs
// another, but 7 may return.
MatchRooms::Room* MatchRooms::FindFreeFor(int64_t player) {
    const auto room = std::ranges::find_if(mRooms, [=](const auto& one) {
        return one->isFree && (one->guests.size() < Players || one->guests.contains(player));
    });
    return room == mRooms.end() ? nullptr : room->get();
}

MatchRooms::Room* MatchRooms::Open() {
    if (mRooms.size() == MostRooms) return nullptr;
    auto room = std::make_unique<Room>();
    room->id = NewSecret();
    const std::string link = mAddress + std::string(Path);
    std::vector<std::string> options{"-parent", std::to_string(getpid()), "-roomid", room->id, "-startuplink",
                                     link,      "-keepallivelink",        link};
    options.insert(options.end(), Options.begin(), Options.end());
    room->program = Helper::Start("vorn_room", std::move(options));
    // A room joins the list only once its program has started, so each one there has a helper.
    return room->program ? mRooms.emplace_back(std::move(room)).get() : nullptr;
}

void MatchRooms::Hear(const Form& form) {
    const engine::SharedJson news = ReadPost(form["data"]);
    const std::lock_guard guard(mLock);
    const auto room = std::ranges::find(mRooms, form["id"], [](const auto& one) { return one->id; });
    if (!news || room == mRooms.end()) return;
    const engine::Json* port = engine::Find(*news, "port");
    // The room is free only if this post says true; a post without "free" closes it to FindFor.
    const engine::Json* isFree = engine::Find(*news, "free");
    (*room)->isFree = isFree && *isFree == engine::Json(true);
    // Once a port is known, later posts change only whether the room is free, and nobody is
    // invited twice by them.
    if (!port || (*room)->port != 0) return;
    (*room)->port = engine::ParseNumber<uint16_t>(engine::Text(*port)).value_or(0);
    for (const int64_t player : (*room)->guests) Invite(**room, player);
}

// Both callers hold mLock, so mNotify must not call back into this object: the mutex cannot be
// locked twice by one thread.
void MatchRooms::Invite(const Room& room, int64_t player) const {
    mNotify(player, {{"t", "pk_matching_res"}, {"ip", "127.0.0.1"}, {"port", room.port}});
}

std::span<const Method> RoomMethods() { return Methods; }

}  // namespace devserver
