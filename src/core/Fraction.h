#pragma once

// How far a bar is filled; `ofNothing` where there is no whole to fill.
constexpr float Fraction(int part, int whole, float ofNothing = 0) {
    return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : ofNothing;
}
