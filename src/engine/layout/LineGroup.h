/*
 * Lays out children in a single line: the four overrides only name an axis, and two shared
 * routines compare it with the line's own direction.
 */
#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

// Its children stand side by side, or below each other.
class LineGroup : public LayoutGroup {
public:
    float Spacing() const { return mSpacing; }
    void SetSpacing(float spacing) { Set(mSpacing, spacing); }
    bool IsVertical() const { return mVertical; }
    void SetVertical(bool vertical) { Set(mVertical, vertical); }

    void ReportWidth() override { ReportAlong(Horizontal); }
    void ReportHeight() override { ReportAlong(Vertical); }
    void PlaceHorizontally() override { PlaceAlong(Horizontal); }
    void PlaceVertically() override { PlaceAlong(Vertical); }

    static void Describe(ClassTable<LineGroup>& table);

private:
    // Decides whether a shared routine lines the children up on its axis or handles each one by
    // itself.
    Axis Along() const { return mVertical ? Vertical : Horizontal; }
    void ReportAlong(Axis axis);
    void PlaceAlong(Axis axis);

    float mSpacing = 0;
    bool mVertical = false;
};

}  // namespace engine
