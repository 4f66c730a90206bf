#pragma once

#include "engine/drawing/Painter.h"

// How the interface looks, all in one place: a style for every kind of box and text. Colours: Palette.h.
namespace engine {

// A painted box. What can be pressed has a face on it, which is lit from above, leaves the lower end of the
// box free, and sinks when pressed.
struct BoxLook {
    BoxStyle box;
    BoxStyle face;
    float depth = 0;  // how much shorter the face is; 0 without one
};

}  // namespace engine

namespace engine::Look {

BoxLook Background();
BoxLook Card();
BoxLook InsetCard();
// The ground below cards lets the place behind it through; bare lines need a dark one.
BoxLook List();
BoxLook DarkList();
BoxLook Input();
BoxLook Bubble(bool own);

BoxLook Button(Color color);
BoxLook Button();
BoxLook Primary();
BoxLook Tab(bool current);
BoxLook Close();
// The arrows at the left and right edge.
BoxLook Round();

BoxLook Counter();
BoxLook Badge(Color color);
BoxLook Badge();
BoxLook Pill();
// A bar's groove. Its layers are white boxes, because code gives the images their colours.
BoxLook Bar();
BoxLook Fill();

// Cells: an empty place, and the frame around a picture.
BoxLook Cell();
BoxLook Frame(Color color);

// Over other things: the whole screen behind a popup, what is not to be had, what is chosen.
BoxLook Dim();
BoxLook Dark();
BoxLook Lit();

TextStyle Title();
TextStyle Big();
TextStyle Head();
TextStyle Text();
TextStyle Small();
TextStyle Paragraph();
// On buttons and tabs. A gold button has dark letters.
TextStyle Caption();
TextStyle PrimaryCaption();

}  // namespace engine::Look
