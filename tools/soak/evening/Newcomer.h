#pragma once

#include "support/Player.h"

#include <map>

class CUxButtonCharacter;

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
        // What a node took him at most, from his first try until he had won it: all that he did for its sake.
        double longestNodeSeconds = 0;
        // With spoils; those that made somebody of his party stronger, or brought somebody new.
        int homecomings = 0;
        int fruitfulHomecomings = 0;
        Deeds deeds;
    };

    using Player::Player;
    virtual ~Newcomer() = default;

    // From the start-up through the intro to the village, with the hero of that name.
    void Arrive(std::string_view firstHero);
    // Tries until the node of that number is won; false when he is too tired for that.
    bool Conquer(int node);
    // Up the road, as far as his energy carries him. Behind its end he goes back for spoils.
    void Travel();
    Tally TakeTally() { return std::exchange(mTally, {}); }
    static int LastNodeWon();
    // Of those whom he sends up the road.
    static int PartyPower();

protected:
    static constexpr int MostStars = 3;
    // Of a team.
    static constexpr int HeroPlaces = 3, PetPlaces = 2;
    // Of the road.
    static int LastNode();
    // Those of the nodes' numbers that say where they lie.
    static constexpr int MainRoad = 20000, Elites = 21000, Castles = 22000;
    static constexpr float ReadingSeconds = 4;
    // Between two looks at a battle.
    static constexpr float GlanceSeconds = 0.5f;

    // A tap after the time that a person needs to find it.
    Newcomer& Press(std::string_view what);
    // One of several things that look alike.
    Newcomer& Press(engine::SceneObject& one);
    // The first number in its text.
    int Number(std::string_view what);
    void Note(const std::string& deed) { ++mTally.deeds[deed]; }
    int Level() const { return mLevel; }
    void GoHome();
    // Claims, draws and raises whatever his last win allows.
    void SpendSpoils();

    // In the village, to everything that has a red mark.
    void RunErrands();
    bool IsMarked(std::string_view entry) const;
    // Whoever has left enough soul stones. A list shows the strongest first once it is filled again.
    void Summon();
    // On the rows of his company that show this part.
    static std::vector<std::string> NamesWith(std::string_view part);
    // A hero or pet of the list, with what it wears.
    void Open(const std::string& name);
    // To whom he has opened, up to that level.
    void GivePotions(const std::string& name, int level);
    static bool IsOpen(int nodeID);
    static int StarsAt(int nodeID);
    void OpenNode(int node);
    // On the node's screen: for so many battles more.
    bool HasEnergy(int battles = 1);
    // Whom a list offers for a team, the strongest first.
    std::vector<CUxButtonCharacter*> Offers() const;
    void PickStrongest(int places);
    // From the node's screen. Whether he won.
    bool Fight();
    // The same, without the way home.
    bool FightOut();
    void CastUltimates();
    // From the node's screen, ten times at most.
    void Raid();
    // Whoever was too weak fights where he can win. False when he is too tired.
    virtual bool Train(int lastWon);

    // Of the time that he has spent on the road, what no lost node has asked of him.
    double mSecondsElsewhere = 0;

private:
    // The village: Newcomer.Village.cpp

    void ClaimDailyGift();
    void ClaimQuests();
    void OpenGifts();
    void VisitLottery();
    void Draw(std::string_view button);

    // His heroes and pets: Newcomer.Heroes.cpp

    // Whether anybody has come, or grown by more than skills.
    bool TendCompany();
    void Tend(const std::string& name);
    void EquipAndPromote();
    void AddStars();
    void RaiseSkills();
    void FindCheer();

    bool TryUntilWon(int node);

    // The road: Newcomer.Battles.cpp

    // Of those whose turn it is; 0 when there is none.
    int LastNodeWith(int stars, int last);
    void PickParty();

    Tally mTally;
    int mLevel = 1;        // as he last saw it in the village
    int mNeededPower = 0;  // at the node that he has lost
    // At the node that he wants to win; 0 before his first try.
    double mFirstTry = 0, mSecondsAtNode = 0;
    // Somebody has joined since he chose his party.
    bool mHasNewFaces = true;
    bool mHasSpoils = false;
    bool mHasTickets = false;
    bool mTrainsOnOdd = false;
};
