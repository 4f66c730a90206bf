#pragma once

#include "engine/Math.h"

#include <string_view>
#include <vector>

namespace engine {

// How a part of an effect moves while that lasts: "0 up=300 turn=-90; .2 fast; .8; 1 shown=0". A key is its
// second and what differs from rest, or behind "and" from the key before it.
class Course {
public:
    struct Key {
        float second = 0;
        float x = 0, up = 0, ahead = 0;  // from its place, in units of the field
        float size = 1;
        float turn = 0;  // in degrees, clockwise
        float shown = 1;
        // How it comes there: it sets off slowly and arrives at full speed, or the other way round.
        bool fast = false, soft = false;
        bool again = false;  // behind the last key it goes on from here

        Vector3 Offset() const { return {x, up, ahead}; }
    };

    Course() = default;
    // Faulty words are logged.
    explicit Course(std::string_view words);

    Key At(float seconds) const;

private:
    std::vector<Key> mKeys;
    float mRound = -1;  // the second from which it repeats itself, if it does
};

}  // namespace engine
