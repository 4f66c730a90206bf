/*
 * Lays children out as cells of one size in rows and columns. The width report comes from the
 * fewest and the preferred columns, the height report from the rows needed at the width the group
 * then has, so a flexible grid needs its width before ReportHeight. PlaceHorizontally sets only
 * cell widths; PlaceVertically then settles columns and rows together and places the cells on both
 * axes.
 */
#include "engine/layout/GridGroup.h"

#include "engine/Enum.h"
#include "engine/Numbers.h"
#include "engine/scene/ComponentClass.h"

#include <algorithm>
#include <limits>

namespace engine {

// These lists repeat the enumerators by hand, so a new one must be added here too before it is
// described.
BOOST_DESCRIBE_ENUM(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)
BOOST_DESCRIBE_ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)

namespace {

// Rounds up, so a line that is partly filled counts: 7 cells at 3 in a line need 3 lines. inALine
// must be at least 1.
int LinesFor(int cells, int inALine) { return (cells + inALine - 1) / inALine; }

// Spacing lies only between cells: 3 cells of 100 with spacing 10 are 320 long.
float BlockLength(int cells, float cell, float spacing) {
    return static_cast<float>(cells) * (cell + spacing) - spacing;
}

}  // namespace

int GridGroup::FittingCells(Axis axis) const {
    const bool across = axis == Horizontal;
    const float spacing = across ? mSpacing.x : mSpacing.y;
    const float pitch = (across ? mCellSize.x : mCellSize.y) + spacing;
    // Cells that take up no length fit without limit. Callers cap this by the number of cells
    // before they reckon with it.
    if (pitch <= 0) return std::numeric_limits<int>::max();
    const float room = SizeOf(axis) - mPadding.Along(axis);
    // The last cell needs no spacing after it, so one spacing is added to the room: 320 + 10 over
    // a pitch of 110 gives 3. The small extra keeps rounding from losing a cell that just fits.
    return std::max(1, Floor((room + spacing + 0.001f) / pitch));
}

int GridGroup::LeastColumns() const {
    if (mConstraint == GridConstraint::Flexible) return 1;
    if (mConstraint == GridConstraint::FixedColumnCount) return ConstraintCount();
    // With a fixed number of rows, the cells decide the columns: 7 cells in 2 rows need 4.
    return LinesFor(static_cast<int>(LaidOut().size()), ConstraintCount());
}

int GridGroup::NeededRows() const {
    if (mConstraint == GridConstraint::FixedRowCount) return ConstraintCount();
    const int cells = static_cast<int>(LaidOut().size());
    if (mConstraint == GridConstraint::FixedColumnCount) return LinesFor(cells, ConstraintCount());
    // The cap keeps the largest int from overflowing the sum in LinesFor, and the max keeps the
    // divisor at 1 when there are no cells.
    return LinesFor(cells, std::min(FittingCells(Horizontal), std::max(cells, 1)));
}

void GridGroup::ReportWidth() {
    const int least = LeastColumns();
    // A flexible grid prefers to be about as many columns wide as it has rows: 7 cells ask for 3
    // columns.
    const int square = Ceil(std::sqrt(static_cast<float>(LaidOut().size())));
    const int preferred = mConstraint == GridConstraint::Flexible ? square : least;
    SetReport(Horizontal, {mPadding.Horizontal() + BlockLength(least, mCellSize.x, mSpacing.x),
                           mPadding.Horizontal() + BlockLength(preferred, mCellSize.x, mSpacing.x), -1});
}

void GridGroup::ReportHeight() {
    const float height = mPadding.Vertical() + BlockLength(NeededRows(), mCellSize.y, mSpacing.y);
    SetReport(Vertical, {height, height, -1});
}

// Only gives them their width: which column a cell lies in may depend on the height.
void GridGroup::PlaceHorizontally() {
    // The position 0 is provisional; PlaceVertically sets the real one.
    for (Rectangle* child : LaidOut()) PlaceChild(*child, Horizontal, 0, mCellSize.x);
}

void GridGroup::PlaceVertically() {
    const std::vector<Rectangle*> children = LaidOut();
    const int cells = static_cast<int>(children.size());
    if (cells == 0) return;
    int columns = FittingCells(Horizontal), rows = FittingCells(Vertical);
    if (mConstraint == GridConstraint::FixedColumnCount) {
        columns = ConstraintCount();
        rows = LinesFor(cells, columns);
    } else if (mConstraint == GridConstraint::FixedRowCount) {
        rows = ConstraintCount();
        columns = LinesFor(cells, rows);
    }
    const bool across = mStartAxis == Horizontal;
    // Unused columns or rows do not count, so 2 cells where 5 would fit are aligned as a block of
    // 2.
    const int inALine = std::min(across ? columns : rows, cells);
    // Never more lines than the cells fill: 5 cells at 3 in a line use 2 lines, even if 6 would
    // fit.
    const int lines = std::clamp(across ? rows : columns, 1, LinesFor(cells, inALine));
    const int usedColumns = across ? inALine : lines, usedRows = across ? lines : inALine;
    const float left = StartOffset(Horizontal, BlockLength(usedColumns, mCellSize.x, mSpacing.x));
    const float top = StartOffset(Vertical, BlockLength(usedRows, mCellSize.y, mSpacing.y));
    const bool fromRight = mStartCorner == GridCorner::UpperRight || mStartCorner == GridCorner::LowerRight;
    const bool fromBelow = mStartCorner == GridCorner::LowerLeft || mStartCorner == GridCorner::LowerRight;
    for (int i = 0; i < cells; ++i) {
        // Cell 5 with 3 in a line lies in column 2 and row 1 when lines run across, and in column
        // 1 and row 2 when they run down.
        int column = across ? i % inALine : i / inALine, row = across ? i / inALine : i % inALine;
        // Counting from the other side mirrors the index within the used block: column 0 of 3
        // becomes 2.
        if (fromRight) column = usedColumns - 1 - column;
        if (fromBelow) row = usedRows - 1 - row;
        Rectangle& child = *children[static_cast<size_t>(i)];
        PlaceChild(child, Horizontal, left + static_cast<float>(column) * (mCellSize.x + mSpacing.x),
                   mCellSize.x);
        PlaceChild(child, Vertical, top + static_cast<float>(row) * (mCellSize.y + mSpacing.y), mCellSize.y);
    }
}

void GridGroup::Describe(ClassTable<GridGroup>& table) {
    // The count is bound as it stands; code here reads it through ConstraintCount(), which raises
    // it to at least 1 so that LinesFor does not divide by 0.
    table.Field("CellSize", &GridGroup::mCellSize)
        .Field("Spacing", &GridGroup::mSpacing)
        .Field("Constraint", &GridGroup::mConstraint)
        .Field("StartCorner", &GridGroup::mStartCorner)
        .Field("StartAxis", &GridGroup::mStartAxis)
        .Field("ConstraintCount", &GridGroup::mConstraintCount)
        .Include<LayoutGroup>();
}

}  // namespace engine
