/*
 * Stores letters as JSON in the mail table, lists them for the client and hands out their gifts.
 * Mail and WelcomeByMail both write through Store, but only Mail passes over rivals and notifies
 * the receiver. A gift of one's own is taken by deleting its letter. A gift for everybody stands
 * in GAME_CONFIG instead, so the profile notes who has taken it.
 */
#include "devserver/game/world/Mail.h"

#include "devserver/Methods.h"
#include "devserver/actions/Actions.h"
#include "devserver/game/world/Dates.h"

namespace devserver {

namespace {

using engine::Json;

Json Mailbox(Call& call) {
    engine::JsonArray letters;
    // Newest first. A letter that cannot be read comes back as an empty object and is left out.
    // The row's id goes along as "_id", and ReceiveGift looks for it as "msgID".
    Query mail(call.world.database, "select id, letter from mail where player = ? order by id desc limit 100",
               {call.player});
    while (mail.Next()) {
        engine::JsonObject letter = ReadObject(mail.Text(1));
        if (letter.empty()) continue;
        letter["_id"] = mail.Text(0);
        letters.push_back(std::move(letter));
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
    // Deleting and reading are one statement, so a second request for the same letter finds
    // nothing. The player's id in the condition keeps others from taking it. An id that is no
    // number becomes 0.
    Query mail(player.world.database, "delete from mail where id = ? and player = ? returning letter",
               {letter, player.id});
    const engine::JsonObject gift = mail.Next() ? ReadObject(mail.Text(0)) : engine::JsonObject();
    Require(!gift.empty(), "This gift has been taken already.");
    GrantGiftOf(player, gift);
}

// A gift that stands in GAME_CONFIG. Every player may take it once.
void ReceiveGlobalGift(Player& player, Data arguments) {
    const std::string id = arguments["msgID"].Text();
    const std::vector<Data> gifts = player.world.Setting("GAME_CONFIG")["Gifts"].Items();
    const auto letter = std::ranges::find(gifts, id, [](Data gift) { return gift["_id"].Text(); });
    // An unknown id gets the same answer as a gift already taken. Whatever stands below the id
    // counts as taken unless it is null.
    Require(letter != gifts.end() && !player["GlobalGift"][id], "This gift has been taken already.");
    // Dates in this form sort as texts.
    const std::string expiry = (*letter)["m_ExpireTime"].Text();
    Require(expiry.empty() || DateText(player.world.Now()) <= expiry, "This gift has expired.");
    ObjectAt(player.profile, "GlobalGift")[id] = player.world.Now();
    GrantGiftOf(player, *letter);
}

void Store(const Player& to, const Letter& letter) {
    constexpr int64_t LifeOfLetter = 7 * Day;
    World& world = to.world;
    const engine::JsonObject gift = letter.gift.WriteCounted();
    // A letter with a gift gets 0 here, which nullif stores as null. ForgetOldLetters compares
    // with <=, which does not hold for null, so the gift waits until it is taken.
    const int64_t now = world.Now(), ends = gift.empty() ? now + LifeOfLetter : 0;
    engine::JsonArray tags(letter.tags.begin(), letter.tags.end());
    if (!gift.empty()) tags.push_back("gift");
    // The details go in first, so the letter's own content, gift and arguments win over equal
    // keys.
    engine::JsonObject body = letter.details;
    body["content"] = letter.content;
    body["extra"] = boost::json::serialize(gift);
    if (!letter.arguments.empty()) body["arg"] = letter.arguments;
    engine::JsonObject written{{"m_Title", letter.title},
                               {"m_Tag", std::move(tags)},
                               {"m_Meta", {{"vcard", {{"m_Name", letter.sender}}}}},
                               {"m_Body", std::move(body)},
                               {"m_CreateTime", DateText(now)}};
    if (ends > 0) written["m_ExpireTime"] = DateText(ends);
    // This has to come before the insert, or the new letter would go too. json_extract fails on
    // damaged JSON, so the case lets such rows give null, and they stay.
    if (letter.recurs) {
        Run(world.database,
            "delete from mail where player = ?"
            " and case when json_valid(letter) then json_extract(letter, '$.m_Title') end = ?",
            {to.id, letter.title});
    }
    Run(world.database, "insert into mail (player, letter, ends) values (?, ?, nullif(?, 0))",
        {to.id, engine::WriteJson(written), ends});
}

constexpr Method Methods[] = {{"zmessage", "/message", "me", Asker::Player, Mailbox}};
constexpr Action Actions[] = {{"RecieveGift", ReceiveGift}, {"RecieveGiftGlobal", ReceiveGlobalGift}};

}  // namespace

std::span<const Method> MailMethods() { return Methods; }
std::span<const Action> MailActions() { return Actions; }

void Mail(const Player& to, const Letter& letter) {
    if (to.IsRival()) return;
    Store(to, letter);
    to.world.Notify(to.id, "newMessage");
}

void WelcomeByMail(const Player& newcomer) {
    for (const Data letter : newcomer.world.Setting("Welcome").Items()) {
        Store(newcomer, {.title = letter["title"].Text(),
                         .content = letter["content"].Text(),
                         .gift = Reward::Read(letter["gift"])});
    }
}

engine::Json WithLettersFor(Player& reader) {
    const std::string firstDay = DateText(engine::Get<int64_t>(reader.Notes(), "since"));
    const Data shared = reader.world.Setting("GAME_CONFIG");
    if (!shared) return nullptr;
    // The setting is shared by all readers, so the dates are changed in a copy.
    Json configuration = *shared.Raw();
    for (const char* kind : {"News", "Gifts"}) {
        Json* letters = configuration.as_object().if_contains(kind);
        if (!letters) continue;
        for (Json& letter : letters->as_array()) {
            Json& date = letter.as_object()["m_CreateTime"];
            // For an account begun on 2024-03-01, a letter of 2024-01-10 gets the first day of the
            // account, while one of 2024-04-02 keeps its date. A missing date reads as "" and
            // becomes the first day as well.
            date = std::max(Data(date).Text(), firstDay);
        }
    }
    return configuration;
}

void ForgetOldLetters(Player& asker) {
    Run(asker.world.database, "delete from mail where ends <= ?", {asker.world.Now()});
}

}  // namespace devserver
