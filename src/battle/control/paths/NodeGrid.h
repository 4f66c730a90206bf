#pragma once

#include "battle/control/paths/ZNode.h"

#include <deque>
#include <string_view>

// The squares of a battlefield, as a text of "Configs/PathFind/" gives them.
struct NodeGrid {
    struct Step {
        int rows, columns;
    };

    int nodeSize = 0;
    // The world's x of the first column and z of the first row. Points are looked up by the maximums, so a
    // field has to lie evenly around the origin.
    float minWidth = 0, maxWidth = 0;
    float minHeight = 0, maxHeight = 0;
    int rows = 0, columns = 0;
    std::vector<ZNode> nodes;  // row by row

    // Throws engine::ParseError for a text that ends early or makes no sense.
    static NodeGrid Parse(std::string_view text);

    // None outside the grid.
    ZNode* Find(int row, int column);
    ZNode* Beside(const ZNode& node, Step step) { return Find(node.X + step.rows, node.Z + step.columns); }
    // These two move what lies outside to the border, and need a grid with nodes.
    ZNode& Clamped(int row, int column);
    ZNode& Under(engine::Vector3 position);

    // Gives an obstacle a rim: the free nodes on the four sides get the next dynamic rank, and wait in
    // `checking` for their own turn until the highest rank is reached.
    void SetNeighborRankDynamic(const ZNode& node, std::deque<ZNode*>& checking, int highestRank);
};
