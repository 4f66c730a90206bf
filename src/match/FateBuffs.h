#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <span>

class CCharacter;
class CFateInfoConfig;

// Characters who share a fate gain its abilities when all of them are alive as a fight begins, and keep them
// for the battle.
class FateBuffs {
public:
    // Among the player's side and these enemies. Nobody gains an ability twice.
    void UpdateFateBuff(const CFateInfoConfig& fates, std::span<CCharacter* const> enemies);

private:
    void Grant(CCharacter& character, std::span<const uint32_t> abilities);

    std::map<uint16_t, std::set<uint32_t>> mCharAddedSkillIDDic;  // by UDID
};
