/*
 * Fills the entity manager's two lists of current fighters from the teams filed by round, so that
 * code reading those lists meets one round at a time.
 */
#include "match/modes/castle/SiegeTeams.h"

#include "battle/entities/CEntityManager.h"

void SiegeTeams::FaceOff(size_t round) {
    CEntityManager* entities = CEntityManager::Instance();
    const auto number = static_cast<int>(round);
    // A round may have no list of allies, and then nobody stands on the attacker's side.
    const CEntityManager::CharacterList* attackers = entities->GetAllies(number);
    entities->OwnerCharacters = attackers ? *attackers : CEntityManager::CharacterList();
    entities->EnemyCharacters = *entities->GetEnemies(number, false);
}

void SiegeTeams::Dismiss() {
    CEntityManager::Instance()->OwnerCharacters.clear();
    CEntityManager::Instance()->EnemyCharacters.clear();
}

std::vector<CCharacter*> SiegeTeams::OnField() {
    const CEntityManager* entities = CEntityManager::Instance();
    std::vector<CCharacter*> everybody = entities->OwnerCharacters;
    everybody.insert(everybody.end(), entities->EnemyCharacters.begin(), entities->EnemyCharacters.end());
    return everybody;
}
