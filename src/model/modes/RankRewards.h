#pragma once

#include "model/Reading.h"

#include <algorithm>

// Modes pay by rank. Their rows name each range of ranks by a word and its two ends: "Rank|4|10".

// Both ends are included.
struct RankRange {
    bool Holds(int rank) const { return From <= rank && rank <= To; }

    int From = 0;
    int To = 0;
};

// The range that a key names; none for a key of another shape. Throws for an end that is no number.
std::optional<RankRange> RankRangeOf(std::string_view key, std::string_view word);

// The ranges of one row, the best ranks first. A `Reward` is a RankRange that can `Read` its value.
template <class Reward>
class RankRewards {
public:
    using RankReward = Reward;

    // The first range that holds the rank, or none.
    const Reward* GetReward(int rank) const {
        const auto holdsIt = [rank](const Reward& reward) { return reward.Holds(rank); };
        const auto found = std::ranges::find_if(ListReward, holdsIt);
        return found != ListReward.end() ? &*found : nullptr;
    }

    std::vector<Reward> ListReward;

protected:
    std::optional<engine::ParseError> LoadRanges(const engine::Json& row, std::string_view word = "Rank") {
        const auto add = [&](const engine::JsonMember& member) { Add(member, word); };
        return Reading::Together(Reading::EachMember(row, add));
    }

private:
    void Add(const engine::JsonMember& member, std::string_view word) {
        const std::optional<RankRange> range = RankRangeOf(member.key, word);
        if (!range) return;
        Reward reward;
        reward.From = range->From;
        reward.To = range->To;
        reward.Read(member.value);
        const auto place = std::ranges::upper_bound(ListReward, reward.From, {}, &Reward::From);
        ListReward.insert(place, std::move(reward));
    }
};
