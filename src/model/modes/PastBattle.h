#pragma once

#include "model/Reading.h"

class ZUserProfile;

// What the histories of assault, castle and robbery all tell of a battle.
struct PastBattle {
    std::string ReplayID;
    std::string Status;  // "win" or "lose"
    int64_t Time = 0;    // a local date

protected:
    // Each side gets a profile of its own, as it was in that battle.
    std::optional<engine::ParseError> LoadBattle(const engine::Json& data, std::shared_ptr<ZUserProfile>& me,
                                                 std::shared_ptr<ZUserProfile>& target);
};

// Applies a document to a profile, which is made when there is none yet.
void ReadProfile(const engine::Json& document, std::shared_ptr<ZUserProfile>& profile);

// Logs the entries of a list that could not be read.
void ReportBadEntries(std::string_view listName, const std::vector<engine::ParseError>& errors);

// The entries of a history, in the server's order. A bad one is logged and left out.
template <class Entry>
std::vector<std::shared_ptr<Entry>> ReadHistory(const engine::Json& list, std::string_view listName) {
    std::vector<std::shared_ptr<Entry>> entries;
    ReportBadEntries(listName, Reading::GoodRows(list, entries));
    return entries;
}
