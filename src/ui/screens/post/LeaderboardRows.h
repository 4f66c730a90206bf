#pragma once

#include "model/leaderboards/ZLeaderboard.h"
#include "ui/framework/UxView.h"
#include "ui/framework/cells/CUxButtonUser.h"

// Who stands on a board: a player or a guild.
struct BoardEntry {
    using Record = ZLeaderboard::Record;
    struct Fact {
        std::string_view key;  // of its label
        std::string value;
    };

    // Without a card a player is shown as the board knows him.
    static BoardEntry Of(const Record& record, std::shared_ptr<ZUserVCard> card);
    static BoardEntry Of(const Record& record, const std::shared_ptr<ZGuildVCard>& card);
    static BoardEntry OfMe(const Record& record);
    static BoardEntry OfMyGuild(const Record& record);

    int rank = 0, score = 0;
    std::string name;
    std::vector<Fact> facts;
    CUxButtonUser::Record portrait;
    // None on the player's own row below the title.
    std::shared_ptr<ZUserVCard> player;
    std::shared_ptr<ZGuildVCard> guild;
};

// A row of most boards: three facts, of which the last is the score. A tap shows the player's card.
class CUxLeaderboardItem final : public UxRow {
public:
    void Show(const BoardEntry& entry, std::string_view scoreKey);
};

// A row of the boss boards: the damage, beside the highest of all. A tap tells what the rank earns.
class CUxLeaderboardItem2 final : public UxRow {
public:
    void Show(const BoardEntry& entry, int highest);
    // Looks the player up for a duel.
    void OnClickProfile();

private:
    void OnClickReward();

    BoardEntry mEntry;
};
