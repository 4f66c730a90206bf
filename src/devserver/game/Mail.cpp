/*
 * Letters are rows of the mail table, each a JSON text with its gift nested inside as a second
 * JSON text. Mail writes a row and notifies the receiver, Mailbox lists the rows, and ReceiveGift
 * deletes one and grants what it held. Gifts from the configuration have no row, so the profile
 * notes by id which of them were taken.
 */
#include "devserver/game/Mail.h"

#include "devserver/Methods.h"
#include "devserver/actions/Actions.h"
#include "devserver/game/Dates.h"

namespace devserver {

namespace {

using engine::Json;

Json Mailbox(Call& call) {
    engine::JsonArray letters;
    Query mail(call.world.database, "select id, letter from mail where player = ? order by id desc limit 100",
               {call.player});
    while (mail.Next()) {
        letters.push_back(engine::ParseJson(mail.Text(1)).value());
        // The stored letter lacks its own id; ReceiveGift expects it back as "msgID".
        letters.back().as_object()["_id"] = mail.Text(0);
    }
    return letters;
}

// A letter carries its gift as a JSON text.
void GrantGiftOf(Player& player, Data letter) {
    const Json gift = engine::ParseJson(letter["m_Body"]["extra"].Text()).value_or(nullptr);
    player.happenings["RewardInfo"] = player.Grant(Reward::Read(gift));
}

void ReceiveGift(Player& player, Data arguments) {
    const int64_t letter = engine::ParseNumber<int64_t>(arguments["msgID"].Text()).value_or(0);
    // Deleting and reading in one statement lets a letter pay only once. A second try, or somebody
    // else's letter, finds no row and is refused.
    Query mail(player.world.database, "delete from mail where id = ? and player = ? returning letter",
               {letter, player.id});
    Require(mail.Next(), "This gift has been taken already.");
    GrantGiftOf(player, engine::ParseJson(mail.Text(0)).value());
}

// One of the game's configuration, which every player may take once.
void ReceiveGlobalGift(Player& player, Data arguments) {
    const std::string id = arguments["msgID"].Text();
    const std::vector<Data> gifts = player.world.Setting("GAME_CONFIG")["Gifts"].Items();
    const auto letter = std::ranges::find(gifts, id, [](Data gift) { return gift["_id"].Text(); });
    // An id that the configuration does not list gets the same refusal as a gift already taken.
    Require(letter != gifts.end() && !player["GlobalGift"][id], "This gift has been taken already.");
    // Dates in this form sort as texts.
    const std::string expiry = (*letter)["m_ExpireTime"].Text();
    // An empty expiry means that the gift does not expire.
    Require(expiry.empty() || DateText(player.world.Now()) <= expiry, "This gift has expired.");
    // The time of taking is the mark that the check above looks for.
    ObjectAt(player.profile, "GlobalGift")[id] = player.world.Now();
    GrantGiftOf(player, *letter);
}

constexpr Method Methods[] = {{"zmessage", "/message", "me", Asker::Player, Mailbox}};
constexpr Action Actions[] = {{"RecieveGift", ReceiveGift}, {"RecieveGiftGlobal", ReceiveGlobalGift}};

}  // namespace

std::span<const Method> MailMethods() { return Methods; }
std::span<const Action> MailActions() { return Actions; }

void Mail(const Player& to, std::string_view title, std::string_view content, const Reward& gift) {
    // Without a gift the letter has no "gift" tag, and its "extra" holds an empty object.
    const engine::JsonObject extra = gift.Write();
    const Json letter{{"m_Title", title},
                      {"m_Tag", extra.empty() ? engine::JsonArray() : engine::JsonArray{"gift"}},
                      {"m_Body", {{"content", content}, {"extra", boost::json::serialize(extra)}}},
                      {"m_CreateTime", DateText(to.world.Now())}};
    Run(to.world.database, "insert into mail (player, letter) values (?, ?)",
        {to.id, engine::WriteJson(letter)});
    to.world.Notify(to.id, "newMessage");
}

}  // namespace devserver
