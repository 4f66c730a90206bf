#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

enum class GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight };
enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };

// Its children are cells of one size.
class GridGroup : public LayoutGroup {
public:
    Vector2 CellSize() const { return mCellSize; }
    void SetCellSize(Vector2 size) { Set(mCellSize, size); }
    Vector2 Spacing() const { return mSpacing; }
    void SetSpacing(Vector2 spacing) { Set(mSpacing, spacing); }
    GridConstraint GetConstraint() const { return mConstraint; }
    void SetConstraint(GridConstraint constraint) { Set(mConstraint, constraint); }
    // At least 1, whatever a template says.
    int ConstraintCount() const { return std::max(1, mConstraintCount); }
    void SetConstraintCount(int count) { Set(mConstraintCount, count); }
    // Where the first cell lies.
    void SetStartCorner(GridCorner corner) { Set(mStartCorner, corner); }

    void ReportWidth() override;
    void ReportHeight() override;
    void PlaceHorizontally() override;
    void PlaceVertically() override;

    static void Describe(ClassTable<GridGroup>& table);

protected:
    // How many cells fit beside or below each other; at least one.
    int FittingCells(Axis axis) const;
    // What the reports are made of: the fewest columns, and the rows at the width that it has.
    int LeastColumns() const;
    int NeededRows() const;

    Vector2 mCellSize{100, 100};
    Vector2 mSpacing;
    GridConstraint mConstraint = GridConstraint::Flexible;
    int mConstraintCount = 2;
    GridCorner mStartCorner = GridCorner::UpperLeft;
    Axis mStartAxis = Horizontal;  // which way the next cell lies
};

}  // namespace engine
