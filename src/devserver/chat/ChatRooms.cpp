/*
 * Keeps who has a place in the chat and works out which devices get which frame. A connection is
 * identified by its token, entered, and then heard frame by frame; Hear answers pings and passes
 * events on to public, guild or private lines. Leave must follow each Enter that returned true,
 * and no other, because it lowers the count that Enter raised. mPresent holds plain pointers to
 * chatters that the caller owns, so a chatter must stay at its address until it has left.
 */
#include "devserver/chat/ChatRooms.h"

#include "core/web/SocketIOPacket.h"
#include "devserver/Accounts.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Cards.h"
#include "devserver/game/world/Rivals.h"

namespace devserver {

namespace {

using engine::Json;
using engine::ToText;
using Kind = SocketIOPacket::Kind;

constexpr int LongestLine = 200;
constexpr int MostDevices = 5;

// The lines follow each other in their order, and begin again after the last one.
std::string RivalsLine(World& world, int64_t talk) {
    const Transaction reading(world.database);
    const std::vector<Data> lines = world.Setting("Rivals")["Talk"].Items();
    // The number of the talk picks the line: with 3 lines, talk 7 gives the one at index 1. An
    // empty list must be caught first, as there is no remainder by 0; the caller then says
    // nothing.
    return lines.empty() ? "" : lines[static_cast<size_t>(talk) % lines.size()].Text();
}

}  // namespace

std::optional<Chatter> ChatRooms::Identify(std::string_view target) const {
    constexpr std::string_view Path = "/socket.io/?";
    const std::optional<Form> query =
        target.starts_with(Path) ? Form::Read(target.substr(Path.size())) : std::nullopt;
    if (!query) return std::nullopt;
    const std::string_view token = (*query)["token"];
    try {
        const Transaction reading(mWorld.database);
        const Session session = FindSession(mWorld, token);
        return Chatter{.player = session.player, .token = std::string(token), .tokenEnds = session.ends};
    } catch (const Refusal&) {
        // A refused token ends as an empty result, like a wrong path, so callers have one case to
        // check.
        return std::nullopt;
    }
}

bool ChatRooms::Enter(Chatter& chatter) {
    // This creates the count at 0 for a first device. A refusal leaves no stray entry, since it
    // needs a count that is already at the limit.
    int& devices = mConnected[chatter.player];
    if (devices >= MostDevices) return false;
    ++devices;
    // Clients expect the handshake with its ping times before the connect packet, so these two go
    // out ahead of any line.
    chatter.send(SocketIOPacket::Write(Kind::Open, {{"sid", NewSecret()},
                                                    {"upgrades", engine::JsonArray()},
                                                    {"pingInterval", PingInterval * Second},
                                                    {"pingTimeout", PingTimeout * Second}}));
    chatter.send(SocketIOPacket::Write(Kind::Connect));

    Chatter*& present = mPresent[chatter.player];
    // If the present token ends at 100 and the new one at 90, the newcomer is the one displaced;
    // with 100 and 100 it takes the place. A displaced device stays connected and still counts.
    const bool isOutdated = present && present->tokenEnds > chatter.tokenEnds;
    const Chatter* displaced = isOutdated ? &chatter : std::exchange(present, &chatter);
    // It is not hung up on: it would come back by itself, again and again.
    if (displaced && displaced->token != present->token) {
        displaced->send(SocketIOPacket::Write(Kind::Error, "409 This account has logged in elsewhere."));
    }
    return true;
}

void ChatRooms::Leave(const Chatter& chatter) {
    // A displaced chatter must not remove the one that took its place.
    if (IsPresent(chatter)) mPresent.erase(chatter.player);
    if (--mConnected[chatter.player] == 0) mConnected.erase(chatter.player);
}

bool ChatRooms::IsPresent(const Chatter& chatter) const {
    const auto present = mPresent.find(chatter.player);
    return present != mPresent.end() && present->second == &chatter;
}

// The game learns of it with its next request.
void ChatRooms::ForgetExpired() {
    // Only the place is given up. The connection stays open and counts in mConnected until Leave.
    std::erase_if(mPresent, [now = mWorld.Now()](const auto& one) { return one.second->tokenEnds <= now; });
}

bool ChatRooms::Hear(Chatter& chatter, std::string_view frame) {
    // Comes first, so that a token that has just ended already fails the checks of presence below.
    ForgetExpired();
    const SocketIOPacket packet = SocketIOPacket::Parse(frame);
    if (packet.kind == Kind::Ping) {
        chatter.send(SocketIOPacket::Write(Kind::Pong));
        // A displaced device gets its pong, which keeps its connection alive, but does not make
        // the player count as here.
        if (!IsPresent(chatter)) return true;
        onPing(chatter.player);
        // Pings are the only clock for the rivals: while nobody present sends one, they are
        // silent.
        LetRivalTalk();
    }
    if (packet.kind == Kind::Event && IsPresent(chatter))
        OnEvent(chatter, packet.name, packet.argument.get());
    return packet.kind != Kind::Close && packet.kind != Kind::Disconnect;
}

bool ChatRooms::MaySpeak(Chatter& chatter) const {
    // Only whole seconds count. With no lines left and 3.5 seconds gone, 3 come back and the half
    // is dropped. A new chatter's lineTime of 0 gives a huge gain, which the limit cuts to
    // MostLines.
    const int64_t now = mWorld.Now(), gained = (now - chatter.lineTime) / Second;
    // Otherwise no line would come back until the clock had passed the old time again.
    if (gained < 0) chatter.lineTime = now;  // the clock was put back
    if (gained > 0) {
        chatter.lines = static_cast<int>(std::min<int64_t>(chatter.lines + gained, Chatter::MostLines));
        chatter.lineTime = now;
    }
    return chatter.lines > 0 && chatter.lines-- > 0;
}

void ChatRooms::OnEvent(Chatter& chatter, std::string_view name, Data argument) {
    // The prefix covers the three ways of speaking. A line is paid for here even if it is dropped
    // later for being empty or in the wrong room; joining and leaving cost nothing.
    if (name.starts_with("chat ") && !MaySpeak(chatter)) return;
    if (name == "chat message") {
        SayInPublic(chatter, argument);
    } else if (name == "chat group") {
        SayInRoom(chatter, argument["r"].Text(), argument["c"]);
    } else if (name == "chat single") {
        SayInPrivate(chatter, PlayerNumber(argument["t"].Text()), argument["c"]);
    } else if (name == "joinroom") {
        // Any name is taken here, since IsIn checks the membership whenever a line is said.
        chatter.room = argument.Text();
    } else if (name == "leaveroom" && chatter.room == argument.Text()) {
        chatter.room.clear();
    }
}

void ChatRooms::SayInPublic(const Chatter& from, Data content) const {
    const std::optional<engine::JsonObject> line = Line(from, content);
    if (!line) return;
    const std::string frame = Frame("public", GameName, AccountId(from.player), *line);
    // The sender gets the line through its own entry. Its `send` must not be called here, because
    // the chatter made up for a rival has none.
    for (const auto& [player, listener] : mPresent) listener->send(frame);
}

void ChatRooms::LetRivalTalk() {
    constexpr int64_t Pause = 5 * Minute;
    constexpr int Stride = 7;  // shares no divisor with their number, so each has a turn
    const int64_t talk = mWorld.Now() / Pause;
    // One talk for each span of five minutes, whoever pings: minute 12 belongs to talk 2. Spans
    // without a ping are skipped, not made up for.
    if (std::exchange(mTalks, talk) == talk) return;
    const std::string line = RivalsLine(mWorld, talk);
    // Rivals have the negative player numbers from -1 down to -Rivals. Talk 0 gives -1, and the
    // remainder keeps later ones in that range.
    if (!line.empty()) SayInPublic({.player = -1 - talk * Stride % Rivals}, Json{{"c", line}});
}

void ChatRooms::SayInRoom(const Chatter& from, const std::string& room, Data content) const {
    const std::optional<engine::JsonObject> line = Line(from, content);
    if (!line || !IsIn(from, room)) return;
    const std::string frame = Frame("public", room, AccountId(from.player), *line);
    for (const auto& [player, listener] : mPresent) {
        if (IsIn(*listener, room)) listener->send(frame);
    }
    // Passes on the text as Line has cleaned and cut it, not as it was sent.
    onGuildLine(from.player, engine::Get<std::string>(*line, "c"));
}

// Its sender sees it too, if it has reached somebody.
void ChatRooms::SayInPrivate(const Chatter& from, int64_t to, Data content) const {
    std::optional<engine::JsonObject> line = Line(from, content);
    if (!line || to == from.player || !mPresent.contains(to)) return;
    const Json listener = Card(to);
    (*line)["tname"] = Data(listener)["GameData"]["Name"].Text();
    // Both directions must name the same room, so the smaller number goes first: 7 to 3 and 3 to 7
    // both give 3, then 7.
    const auto [first, second] = std::minmax(from.player, to);
    const std::string room = "private_" + AccountId(first) + "_" + AccountId(second);
    const std::string frame = Frame("private", room, AccountId(from.player), *line);
    mPresent.at(to)->send(frame);
    from.send(frame);
}

void ChatRooms::Notify(int64_t player, const Json& content) {
    // No frame may have come in since a token ended, so the places are checked here too.
    ForgetExpired();
    const std::string frame = Frame("notice", GameName, "system", content);
    for (const auto& [present, listener] : mPresent) {
        if (player == Everybody || player == present) listener->send(frame);
    }
}

// Asked for every line: whoever has left the guild hears no more of it.
bool ChatRooms::IsIn(const Chatter& chatter, const std::string& room) const {
    if (chatter.room != room) return false;
    const Transaction reading(mWorld.database);
    Query member(mWorld.database, "select guild from player where id = ?", {chatter.player});
    const std::string guild = member.Next() ? member.Text(0) : "";
    // Without the check for an empty guild, a player in none would fit a room whose name ends in
    // "guild_".
    return !guild.empty() && room == std::string(GameName) + ".guild_" + guild;
}

std::optional<engine::JsonObject> ChatRooms::Line(const Chatter& from, Data content) const {
    std::string text = content["c"].Text();
    std::ranges::replace_if(
        text, [](unsigned char letter) { return letter < ' '; }, ' ');
    // Tested after control characters have become spaces, so a line of mere tabs or line breaks
    // counts as empty too. The text itself is not trimmed.
    if (engine::Trim(text).empty()) return std::nullopt;
    const Json card = Card(from.player);
    const Data sender = Data(card)["GameData"];
    return engine::JsonObject{{"n", sender["Name"].Text()},
                              {"c", engine::Cut16(text, LongestLine)},
                              {"v", ToText(sender["VIP"].Number())},
                              {"lv", ToText(sender["Level"].Number())},
                              {"avatarID", ToText(sender["Avatar"].Number())},
                              {"frameID", ToText(sender["Frame"].Number())}};
}

// The message travels as a text.
std::string ChatRooms::Frame(std::string_view event, std::string_view room, std::string_view from,
                             const Json& content) const {
    const Json message{{"r", room}, {"f", from}, {"t", mWorld.Now()}, {"c", content}};
    return SocketIOPacket::WriteEvent(event, Json(engine::WriteJson(message)));
}

Json ChatRooms::Card(int64_t player) const {
    const Transaction reading(mWorld.database);
    return CardOf(mWorld, player);
}

}  // namespace devserver
