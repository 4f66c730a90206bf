#pragma once

#include "engine/layout/GridGroup.h"

// A grid whose cells have their designed size anew at every pass, or that of the whole screen.
class DesignedGrid : public engine::GridGroup {
public:
    engine::Vector2 fakeCellSize{100, 100};
    bool fillHorizontal = false;  // as wide as the screen
    bool fillVertical = false;
    bool isStretch = false;  // over its parent, instead of staying in the middle

    void PlaceHorizontally() override;

    static void Describe(engine::ClassTable<DesignedGrid>& table);

protected:
    void Created() override;

private:
    void TakeDesign();
};

// The grid of a CUxScrollView.
class CUxGridLayoutGroup : public DesignedGrid {
public:
    // As the last reports found them.
    int minColumns = 0;
    int minRows = 0;

    void ReportWidth() override;
    void ReportHeight() override;
};

// One that asks for no room: it lies in the size that it is given.
class CUxGridLayoutGroupV2 : public DesignedGrid {
public:
    void ReportWidth() override {}
    void ReportHeight() override;
};
