/*
 * Reads a battlefield's grid from text and finds its nodes by row and column or by a point in the
 * world. Parse takes the header first, since it tells how many nodes follow and how far apart they
 * lie, and then a rank and a height for each node. The lookups rely on the order of reading: a
 * node stands in the list at row * columns + column.
 */
#include "battle/control/paths/NodeGrid.h"

#include "engine/Json.h"
#include "engine/Numbers.h"

#include <fmt/format.h>

namespace {

// Numbers with anything between them. Each takes the character that ends it along.
class NumberStream {
public:
    explicit NumberStream(std::string_view text) : mText(text) {}

    // Never negative: a minus is skipped like all else.
    int Integer() {
        SkipTo(Digits);
        const double value = ReadDigits().value;
        Take();
        return engine::Truncate(value);
    }

    // "-3.25," gives -(3 + 25 / 10^2) = -3.25 and also uses up the comma. Exponents are not
    // understood: "1e5" reads as 1, and the 5 is left for the next number.
    float Decimal() {
        SkipTo("-0123456789");
        const bool isNegative = mText.front() == '-';
        if (isNegative) Take();
        float value = static_cast<float>(ReadDigits().value);
        if (Take() == '.') {
            const Run fraction = ReadDigits();
            value += static_cast<float>(fraction.value / std::pow(10.0, fraction.length));
            Take();
        }
        return isNegative ? -value : value;
    }

private:
    static constexpr std::string_view Digits = "0123456789";
    struct Run {
        // A double, so that a long run of digits does not overflow while it is being added up.
        double value = 0;
        int length = 0;
    };

    void SkipTo(std::string_view beginnings) {
        const size_t begin = mText.find_first_of(beginnings);
        if (begin == mText.npos) throw engine::ParseError{"The text ends too early"};
        mText.remove_prefix(begin);
    }
    Run ReadDigits() {
        Run run;
        for (; !mText.empty() && Digits.find(mText.front()) != Digits.npos; ++run.length) {
            run.value = run.value * 10 + (Take() - '0');
        }
        return run;
    }
    char Take() {
        // The last number may end with the text itself, so running out here is no error; SkipTo
        // throws when a further number is wanted.
        if (mText.empty()) return '\0';
        const char taken = mText.front();
        mText.remove_prefix(1);
        return taken;
    }

    std::string_view mText;
};

void ReadHeader(NumberStream& numbers, NodeGrid& grid) {
    grid.nodeSize = numbers.Integer();
    for (float* extent : {&grid.minWidth, &grid.maxWidth, &grid.minHeight, &grid.maxHeight}) {
        *extent = numbers.Decimal();
    }
    grid.rows = numbers.Integer();
    grid.columns = numbers.Integer();
    // Under divides by the node size.
    if (grid.nodeSize == 0) throw engine::ParseError{"The nodes have no size"};
}

// The list grows with what the text really holds, whatever its header promises.
void ReadNodes(NumberStream& numbers, NodeGrid& grid) {
    // Multiplied in 64 bits, as the index times the size could overflow an int. With minWidth -10
    // and a size of 2, column 3 lies at x = -4.
    const auto offset = [&](int index) { return static_cast<float>(int64_t{index} * grid.nodeSize); };
    for (int row = 0; row < grid.rows && grid.columns > 0; ++row) {
        for (int column = 0; column < grid.columns; ++column) {
            ZNode node;
            node.ID = static_cast<int>(grid.nodes.size());
            // X is the row, which runs along the world's z, and Z is the column, which runs along
            // its x.
            node.X = row;
            node.Z = column;
            node.RankStatic = numbers.Integer();
            node.Position = {grid.minWidth + offset(column), numbers.Decimal(), grid.minHeight + offset(row)};
            grid.nodes.push_back(std::move(node));
        }
    }
}

}  // namespace

NodeGrid NodeGrid::Parse(std::string_view text) {
    NumberStream numbers(text);
    NodeGrid grid;
    try {
        ReadHeader(numbers, grid);
        ReadNodes(numbers, grid);
    } catch (const engine::ParseError& error) {
        // The key is the number of nodes that were read completely, so it is also the ID of the
        // node at which reading stopped.
        throw engine::ParseError{fmt::format("{}. Current key: {}", error.text, grid.nodes.size())};
    }
    return grid;
}

ZNode* NodeGrid::Find(int row, int column) {
    const bool isInside = row >= 0 && row < rows && column >= 0 && column < columns;
    return isInside ? &nodes[static_cast<size_t>(row * columns + column)] : nullptr;
}

ZNode& NodeGrid::Clamped(int row, int column) {
    return *Find(std::clamp(row, 0, rows - 1), std::clamp(column, 0, columns - 1));
}

ZNode& NodeGrid::Under(engine::Vector3 position) {
    const auto size = static_cast<float>(nodeSize);
    // With maxWidth 10 and a size of 2, x = -4.9 gives 5.1 / 2 = 2.55, rounded to column 3, whose
    // middle is at -4.
    return Clamped(engine::Round((position.z + maxHeight) / size),
                   engine::Round((position.x + maxWidth) / size));
}

void NodeGrid::SetNeighborRankDynamic(const ZNode& node, std::deque<ZNode*>& checking, int highestRank) {
    for (const Step step : {Step{0, 1}, {1, 0}, {0, -1}, {-1, 0}}) {
        ZNode* neighbour = Beside(node, step);
        // MAX_VALUE marks a node that no obstacle or rim has reached yet; skipping the others
        // keeps their ranks and stops the spreading from running in circles.
        if (!neighbour || neighbour->RankDynamic != ZNode::MAX_VALUE) continue;
        neighbour->RankDynamic = node.RankDynamic + 1;
        // Around a rank of 0 with a highest rank of 2, the rims get 1, 2 and 3, and the nodes with
        // 3 are no longer queued.
        if (node.RankDynamic < highestRank) checking.push_back(neighbour);
    }
}
