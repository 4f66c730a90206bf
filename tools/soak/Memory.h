#pragma once

// What game and server hold together at this moment.
struct Memory {
    Memory();

    int kilobytes;
    int objects;  // of the scene
};

// All that the process has taken from the system, gaps included. The sanitizers have a heap of their own, and
// it is 0.
int MegabytesTaken();
