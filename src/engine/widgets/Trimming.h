#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// The timber, brass, cloth and parchment of the interface, drawn with the pen of the figures. Its parts are
// in `Art/Drawings/Trimmings.txt`; only what has to be as long as its place is written here.
class Trimming : public Widget {
public:
    enum class Form {
        Frame,       // around a card: beams for a board, studs for a small one, only an edge for a list's row
        SlimFrame,   // the same for a card with little padding
        LitFrame,    // and with a lantern; only the first one on the popup or panel in front has it
        ScrollMark,  // over a list that holds more than it shows
        Note,
        // Behind the label of the same object, unless that is empty.
        Ribbon,
        Sign,
        Medal  // for the ranks 1 to 3
    };
    Form form = Form::Frame;

    static constexpr float NarrowestRibbon = 300;

    Trimming() { hitTest = false; }

    void Paint(Painter& painter, const Rect& place) override;
    void PaintOver(Painter& painter, const Rect& place) override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void PaintFrame(Painter& painter, const Rect& place) const;
};

}  // namespace engine
