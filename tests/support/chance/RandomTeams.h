#pragma once

#include <cstdint>
#include <map>
#include <vector>

class Dice;

// Lets random teams of all characters fight at random levels, and notes which skills they cast.
class RandomTeams {
public:
    // A node of the campaign with other enemies, one of the other modes or a live match, then a brawl with
    // anybody on either side.
    void Fight(uint32_t seed);

    // In how many battles each was cast.
    const std::map<uint32_t, int>& SkillsCast() const { return mSkillsCast; }
    std::vector<uint32_t> SkillsNeverCast() const;

private:
    void FightNode(Dice& dice);
    void FightMode(size_t mode, Dice& dice);
    void FightLive(Dice& dice);
    void Brawl(Dice& dice);

    std::map<uint32_t, int> mSkillsCast;
};
