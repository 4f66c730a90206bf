#pragma once

// What game and server hold together at this moment.
struct Memory {
    Memory();

    int kilobytes;
    int objects;  // of the scene
};
