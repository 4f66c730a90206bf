#pragma once

#include "../evening/Newcomer.h"
#include "Purses.h"

#include <vector>

// What he did each day, how far he got, and what came and went of each currency.
class Diary {
public:
    void EndDay(const Newcomer::Tally& tally, double minutes, const Purses& purses);
    // Whether he did something of that kind on any day.
    bool Tells(std::string_view deed) const;
    // A column for each day.
    void Print() const;

private:
    void Write(const std::string& line, const std::string& entry);

    std::vector<std::string> mLines;
    std::map<std::string, std::vector<std::string>> mEntries;  // by line, of each day
    std::map<std::string, Purses::Purse> mPurses;              // last evening
    Newcomer::Deeds mDeeds;
};
