#pragma once

class Player;

// What game and server hold together at this moment.
struct Memory {
    explicit Memory(const Player& player);

    int kilobytes;
    int objects;  // of the scene
};

// All that the process has taken from the system, gaps included. The sanitizers have a heap of their own, and
// it is 0.
int MegabytesTaken();
