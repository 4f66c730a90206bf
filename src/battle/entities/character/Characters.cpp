/*
 * Small questions about characters, answered from the entity manager, the controller and the data
 * tables. The lookups give null or 0 for a missing entity, but the functions that take a character
 * read its data without a check, so it must have some.
 */
#include "battle/entities/character/Characters.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CCharacterController.h"
#include "tables/CDataManager.h"

CCharacter* FindCharacter(uint16_t udid) {
    return CCharacter::From(CEntityManager::Instance()->FindEntityByUDID(udid));
}

uint16_t UDIDOf(const CEntity* entity) { return entity ? entity->UDID() : 0; }

CCharacter* TargetOf(const CEntity& entity) { return CCharacter::From(entity.GetTargetEntity()); }

engine::Vector3 FacingOf(const CCharacter& character) {
    return character.GetRotation() * engine::Vector3::Forward();
}

// A character without a controller is in no state, so the answer is false.
bool IsInState(const CCharacter& character, std::string_view state) {
    return character.CharController() && character.CharController()->IsState(state);
}

bool IsMelee(const CCharacter& character) {
    return character.GetCharacterData()->GetCharacterAttackType() == VORN::ECharacterAttackType::Melee;
}

void FillFury(CCharacter& character) { character.SetFury(character.GetCharacterData()->GetFury()); }

std::optional<HeroPair> FindPair(std::span<CCharacter* const> heroes) {
    std::optional<HeroPair> found;
    // Both orders of a pair are tried, and the search runs on after a match. If A with B and B
    // with A are both mapped, the later one, B as alpha, is returned.
    for (CCharacter* alpha : heroes) {
        for (CCharacter* beta : heroes) {
            if (CDataManager::Instance()->GetCombinationSkillMapping(alpha->Name(), beta->Name()))
                found = {alpha, beta};
        }
    }
    return found;
}
