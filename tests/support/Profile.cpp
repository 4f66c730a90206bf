/*
 * Collects changes to an account as functions, because the account does not exist yet when a test
 * writes its profile. ApplyTo runs them in the order in which they were added, so a later word
 * overrides an earlier one.
 */
#include "support/Profile.h"

#include "devserver/game/modes/Campaign.h"
#include "devserver/game/player/Player.h"

using Account = devserver::Player;

Profile::Profile() { Set("Tutorial", "410000").Hero("h2"); }

Profile& Profile::Level(int level) { return Set("Level", engine::ToText(level)); }

Profile& Profile::Has(std::string currency, int amount) {
    // Receives the difference: with a balance of 10,000, an amount of 500 makes it -9,500.
    return With([=](Account& account) { account.Receive(currency, amount - account.Balance(currency)); });
}

Profile& Profile::Item(std::string itemID, int count) {
    return With([=](Account& account) { account.AddItem(itemID, count); });
}

Profile& Profile::Hero(std::string characterID, int level) {
    return With([=](Account& account) {
        if (!account.Owns(characterID)) account.AddCharacter(characterID);
        account.Character(characterID)["Level"] = level;
    });
}

Profile& Profile::Won(int lastNodeID) {
    constexpr int FirstNodeID = 20001, AllStars = 3;
    return With([=](Account& account) {
        // Both ends count: 20003 notes three wins, and a number below 20001 notes none.
        for (int id = FirstNodeID; id <= lastNodeID; ++id)
            devserver::NoteWin(account, account.world.Row("NodeInfo", engine::ToText(id)), AllStars);
    });
}

Profile& Profile::Learning(int progress) {
    // Replaces the tutorial step that the constructor has set.
    return Set("Tutorial", engine::ToText(progress)).Set("_Stat", R"({"_sum": {"rename": 1}})");
}

Profile& Profile::Set(std::string key, std::string json) {
    // Parsed only when applied, so malformed JSON throws there and not here.
    return With([=](Account& account) { account.profile[key] = boost::json::parse(json); });
}

Profile& Profile::With(Change change) {
    mChanges.push_back(std::move(change));
    return *this;
}

void Profile::ApplyTo(Account& player) const {
    for (const Change& change : mChanges) change(player);
}
