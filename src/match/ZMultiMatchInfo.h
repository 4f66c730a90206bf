#pragma once

#include "battle/entities/BattleTypes.h"

#include <boost/json/fwd.hpp>

#include <memory>
#include <string>
#include <vector>

class ZCharacter;

// A real-time match as its room describes it. Lists that the room does not name stay empty.
class ZMultiMatchInfo {
public:
    using HeroList = std::vector<std::shared_ptr<ZCharacter>>;

    explicit ZMultiMatchInfo(const boost::json::value& data) { LoadJSON(data); }
    // Missing keys leave what there is. When only one team is named, both are of its heroes.
    void LoadJSON(const boost::json::value& data);

    const HeroList& ListCharacterTeamA() const { return mListCharacterTeamA; }
    const HeroList& ListCharacterTeamB() const { return mListCharacterTeamB; }

    VORN::ETeam MyTeam = VORN::ETeam::TeamA;
    bool IsServer = false;  // this program hosts the match
    std::string MatchID;

private:
    HeroList mListCharacterTeamA, mListCharacterTeamB;
};
