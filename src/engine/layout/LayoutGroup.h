#pragma once

#include "engine/widgets/Widget.h"

#include <vector>

namespace engine {

class Rectangle;

enum class Axis { Horizontal, Vertical };

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    float Horizontal() const { return left + right; }
    float Vertical() const { return top + bottom; }
    float Along(Axis axis) const { return axis == Axis::Horizontal ? Horizontal() : Vertical(); }
};

// Places the children of its object by a rule of its own. A pass reports the width that it needs, then the
// height, then places the children horizontally, then vertically. A changed child, size or setting only asks
// for the next pass; reports may also be called directly.
class LayoutGroup : public Widget {
public:
    // What it needs along an axis. Flexible is its share of spare room, -1 for none.
    struct Report {
        float minimum = 0;
        float preferred = 0;
        float flexible = -1;
    };

    const Padding& GetPadding() const { return mPadding; }
    // Where the block of children lies when there is room: 0, 0.5 or 1 from the left and from the top.
    void SetChildAlignment(Vector2 alignment) { Set(mAlignment, alignment); }

    virtual void ReportWidth() = 0;
    virtual void ReportHeight() = 0;
    virtual void PlaceHorizontally() = 0;
    virtual void PlaceVertically() = 0;
    const Report& GetReport(Axis axis) const { return mReports[static_cast<size_t>(axis)]; }

    void Paint(Painter&, const Rect&) override {}
    float WantedWidth() const override { return mReports[0].preferred; }
    float HeightAt(float) const override { return mReports[1].preferred; }

    static void Describe(ClassTable<LayoutGroup>& table);

    // The pass over all groups at and below an object whose layout is stale.
    static void ReportAll(const SceneObject& object);
    static void PlaceAll(const SceneObject& object);

protected:
    using enum Axis;
    LayoutGroup() { hitTest = false; }

    // Children that are active and not ignored, in their order.
    std::vector<Rectangle*> LaidOut() const;
    float SizeOf(Axis axis) const;
    void SetReport(Axis axis, Report report) { mReports[static_cast<size_t>(axis)] = report; }
    // Where a block of that length begins, from the left or from the top.
    float StartOffset(Axis axis, float length) const;
    // From the left or from the top.
    void PlaceChild(Rectangle& child, Axis axis, float offset, float length);
    // What a child needs along an axis: its layout element, its widgets, or the size that it has.
    static float NeedOf(const Rectangle& child, Axis axis);

    // Stores a setting and asks for a pass when it is another one.
    template <class T>
    void Set(T& setting, const T& value) {
        if (setting == value) return;
        setting = value;
        Relayout();
    }

    Padding mPadding;
    Vector2 mAlignment;

private:
    Report mReports[2];
};

}  // namespace engine
