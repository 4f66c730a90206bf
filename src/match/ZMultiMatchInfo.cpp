/*
 * Fills a match from the keys "0" and "1" for the teams and "_mid" for its id; hero entries that
 * are not objects are skipped.
 */
#include "match/ZMultiMatchInfo.h"

#include "engine/Json.h"
#include "model/heroes/ZCharacter.h"

using engine::Json;

namespace {

ZMultiMatchInfo::HeroList ReadHeroes(const Json& list) {
    ZMultiMatchInfo::HeroList heroes;
    for (const Json& hero : engine::Items(list)) {
        if (engine::IsObject(hero)) heroes.push_back(std::make_shared<ZCharacter>(hero));
    }
    return heroes;
}

}  // namespace

void ZMultiMatchInfo::LoadJSON(const Json& data) {
    const Json* teamA = engine::Find(data, "0");
    const Json* teamB = engine::Find(data, "1");
    if (teamA) mListCharacterTeamA = ReadHeroes(*teamA);
    if (teamB) mListCharacterTeamB = ReadHeroes(*teamB);
    // This copies pointers, so both teams then share the same ZCharacter objects.
    if (teamA && !teamB) mListCharacterTeamB = mListCharacterTeamA;
    if (teamB && !teamA) mListCharacterTeamA = mListCharacterTeamB;
    if (const Json* id = engine::Find(data, "_mid")) MatchID = engine::Text(*id);
}
