#pragma once

#include "support/Player.h"

#include <map>

// A simple player on his first evening. He does only what a finger can do, and knows only what the screen
// tells him: he follows the red marks, takes his strongest into battle, casts every ultimate as it comes, and
// fights earlier nodes when he loses. Between his errands he stands in the village.
class Newcomer : public Player {
public:
    // How often he has done each thing.
    using Deeds = std::map<std::string, int>;
    // What he has been through since he was last asked.
    struct Tally {
        int attempts = 0;  // at the node that he wants to win
        int repeats = 0;   // of earlier ones
        int raids = 0;
        // With spoils; those that made somebody of his party stronger, or brought somebody new.
        int homecomings = 0;
        int fruitfulHomecomings = 0;
        Deeds deeds;
    };

    // From the start-up through the intro to the village, with the hero of that name.
    void Arrive(std::string_view firstHero);
    // Tries until the node of that number is won; false when he gives up.
    bool Conquer(int node);
    Tally TakeTally() { return std::exchange(mTally, {}); }

private:
    static constexpr float ReadingSeconds = 4;

    // A tap after the time that a person needs to find it.
    Newcomer& Press(std::string_view what);
    // The first number in its text.
    int Number(std::string_view what);
    void Note(const std::string& deed) { ++mTally.deeds[deed]; }
    void GoHome();
    // Claims, draws and raises whatever his last win allows.
    void SpendSpoils();

    // The village: Newcomer.Village.cpp

    // Everything that has a red mark.
    void RunErrands();
    bool IsMarked(std::string_view entry) const;
    void ClaimDailyGift();
    void ClaimQuests();
    void OpenGifts();
    void VisitLottery();
    void Draw(std::string_view button);

    // His heroes and pets: Newcomer.Heroes.cpp

    // Whether anybody has come, or grown by more than skills.
    bool TendCompany();
    void Summon();
    void Tend(const std::string& name);
    void GivePotions(const std::string& name);
    void EquipAndPromote();
    void AddStars();
    void RaiseSkills();
    void FindCheer();

    // The road: Newcomer.Battles.cpp

    // Earlier nodes, until the account has that level.
    void Train(int lastWon, int level);
    // Of those whose turn it is; 0 when there is none.
    int LastNodeWith(int stars, int last);
    void OpenNode(int node);
    void ExpectEnergy();
    void PickParty();
    void PickStrongest(int places);
    // From the node's screen. Whether he won.
    bool Fight(int node);
    void CastUltimates();
    void Raid();

    Tally mTally;
    int mLevel = 1;  // as he last saw it in the village
    // Somebody has joined since he chose his party.
    bool mHasNewFaces = true;
    std::map<int, int> mStars;  // by node
    bool mHasSpoils = false;
    bool mHasTickets = false;
    bool mTrainsOnOdd = false;
};
