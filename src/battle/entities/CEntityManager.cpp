/*
 * Keeps the registry of a battle: mEntities owns the entities, while the lookup table, the side
 * lists and the piece lists hold plain pointers to them. AddEntity enters an entity in the table
 * and, for a character, in Characters; the side and piece lists are filled by separate calls.
 * FixedUpdate walks mEntities with mNext and mEnd, which RemoveEntity corrects so that entities
 * may be removed in the middle of a step. Removed entities stay in mRemoved until Reset, which
 * keeps pointers to them valid.
 */
#include "battle/entities/CEntityManager.h"

#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Log.h"

namespace {

// Grows the deque up to the index and takes a negative index as 0. Index 3 on an empty deque makes
// four lists, of which 0 to 2 stay empty. Growing a deque at its end leaves its elements in place,
// so list pointers handed out earlier remain valid.
CEntityManager::CharacterList& OfPiece(std::deque<CEntityManager::CharacterList>& pieces, int index) {
    const auto place = static_cast<size_t>(std::max(index, 0));
    if (pieces.size() <= place) pieces.resize(place + 1);
    return pieces[place];
}

// Does not grow or clamp: a negative index or one past the end gives null, while a piece that
// OfPiece merely skipped over gives its empty list.
CEntityManager::CharacterList* FindPiece(std::deque<CEntityManager::CharacterList>& pieces, int index) {
    return index >= 0 && static_cast<size_t>(index) < pieces.size() ? &pieces[static_cast<size_t>(index)]
                                                                    : nullptr;
}

bool FightsFor(const CCharacter* character, VORN::ETeam team) {
    return character->IsAlive() && character->GetTeam() == team;
}

}  // namespace

CEntityManager::CEntityManager() = default;

CEntityManager::~CEntityManager() { Reset(); }

void CEntityManager::DestroyInstance() {
    // Those who take leave may still ask for it.
    if (CEntityManager* manager = Existing()) manager->Reset();
    Drop();
}

void CEntityManager::Reset() {
    // By index, with the size read again each turn, because an OnDestroy that adds an entity may
    // move the vector's storage.
    for (size_t i = 0; i < mEntities.size(); ++i) mEntities[i]->OnDestroy();
    for (CharacterList* list :
         {&Characters, &OwnerCharacters, &OwnerAssistants, &OwnerHeroes, &OwnerFusions, &OwnerPets,
          &EnemyCharacters, &EnemyAssistants, &EnemyHeroes, &EnemyFusions, &EnemyPets}) {
        list->clear();
    }
    mAllyByPiece.clear();
    ListEnemyByPiece.clear();
    Ancient = Tower = nullptr;
    mLookupTable = {};
    // The owners go after the lists and the table, so no pointer in those outlives its entity.
    mEntities.clear();
    mRemoved.clear();
    mNext = mEnd = 0;
}

CEntity* CEntityManager::AddEntity(std::unique_ptr<CEntity> entity) {
    const uint16_t udid = entity->UDID();
    // Valid numbers are 1 to 254: 0 stands for no entity, and the table ends at 254.
    if (udid == 0 || udid >= LOOKUPTABLE_SIZE) {
        engine::LogError("[CEntityManager] No place for UDID " + std::to_string(udid));
        return nullptr;
    }
    // On a refusal the entity is deleted with the parameter, so the caller must not use earlier
    // pointers to it.
    if (mLookupTable[udid]) {
        engine::LogError("Duplicate UDID " + std::to_string(udid));
        return nullptr;
    }
    UpdateLookupTable(entity.get(), false);
    if (CCharacter* character = CCharacter::From(entity.get())) Characters.push_back(character);
    // The returned pointer stays good when the vector grows, since only the unique_ptr moves.
    return mEntities.emplace_back(std::move(entity)).get();
}

void CEntityManager::RemoveEntity(CEntity* entity) {
    const auto found = std::find_if(mEntities.begin(), mEntities.end(),
                                    [entity](const auto& registered) { return registered.get() == entity; });
    // An entity that is not registered, or was removed before, changes nothing.
    if (found == mEntities.end()) return;
    for (CharacterList* list : {&Characters, &OwnerCharacters, &OwnerHeroes, &OwnerFusions, &OwnerPets}) {
        std::erase(*list, entity);
    }
    // Frees the number at once, so a new entity can take it while the removed one still exists.
    UpdateLookupTable(entity, true);
    const auto place = static_cast<size_t>(found - mEntities.begin());
    // Keeps a running step in line. With five entities and the one at place 2 running, mNext is 3
    // and mEnd is 5; if it removes itself they become 2 and 4, and the entity that moved from
    // place 3 to 2 comes next instead of being skipped.
    if (place < mNext) --mNext;
    if (place < mEnd) --mEnd;
    mRemoved.push_back(std::move(*found));
    mEntities.erase(found);
}

void CEntityManager::UpdateLookupTable(CEntity* entity, bool isRemove) {
    if (entity->UDID() < LOOKUPTABLE_SIZE) mLookupTable[entity->UDID()] = isRemove ? nullptr : entity;
}

void CEntityManager::FixedUpdate(float dt) {
    // Those created meanwhile wait for the next step.
    mEnd = mEntities.size();
    // mNext moves on before the call, so during it the running entity already counts as passed, as
    // RemoveEntity expects.
    for (mNext = 0; mNext < mEnd;) mEntities[mNext++]->FixedUpdate(dt);
}

// Duplicates are not checked: a second call lists the character twice, though RemoveEntity erases
// every copy from these lists.
void CEntityManager::AddOwnerCharacter(CCharacter* entity) {
    OwnerCharacters.push_back(entity);
    (entity->IsHero() ? OwnerHeroes : OwnerPets).push_back(entity);
}

void CEntityManager::AddEnemyCharacter(CCharacter* entity) {
    EnemyCharacters.push_back(entity);
    (entity->IsHero() ? EnemyHeroes : EnemyPets).push_back(entity);
}

void CEntityManager::SetAlly(int pieceIndex, CCharacter* entity) {
    OfPiece(mAllyByPiece, pieceIndex).push_back(entity);
}

void CEntityManager::SetEnemy(int pieceIndex, CCharacter* entity) {
    OfPiece(ListEnemyByPiece, pieceIndex).push_back(entity);
}

CEntityManager::CharacterList* CEntityManager::GetAllies(int pieceIndex) {
    return FindPiece(mAllyByPiece, pieceIndex);
}

CEntityManager::CharacterList* CEntityManager::GetEnemies(int pieceIndex, bool isAcceptNull) {
    CharacterList* enemies = FindPiece(ListEnemyByPiece, pieceIndex);
    if (enemies || isAcceptNull) return enemies;
    // All misses share this one list and callers can write to it, so it is emptied before each
    // use.
    mNobody.clear();
    return &mNobody;
}

// If several characters share an index, the first in Characters is returned.
CCharacter* CEntityManager::FindEntityByIndex(uint16_t index) const {
    for (CCharacter* character : Characters) {
        if (character->Index() == index) return character;
    }
    return nullptr;
}

CInput* CEntityManager::FindInputEntityByTeam(VORN::ETeam team) const {
    for (const auto& entity : mEntities) {
        if (entity->GetEntityType() != VORN::EEntityType::UserInput || entity->GetTeam() != team) continue;
        return dynamic_cast<CInput*>(entity.get());
    }
    return nullptr;
}

CEntity* CEntityManager::FindEntityByName(std::string_view name) const {
    for (const auto& entity : mEntities) {
        if (entity->Name() == name) return entity.get();
    }
    return nullptr;
}

void CEntityManager::FindEntitiesByType(VORN::EEntityType type, std::vector<CEntity*>& output) const {
    // Starts afresh, unlike the Filter methods, which append.
    output.clear();
    for (const auto& entity : mEntities) {
        if (entity->GetEntityType() == type) output.push_back(entity.get());
    }
}

void CEntityManager::FilterCharacterByTeam(CharacterList& filter, VORN::ETeam team) const {
    std::copy_if(Characters.begin(), Characters.end(), std::back_inserter(filter),
                 [team](const CCharacter* character) { return character->GetTeam() == team; });
}

void CEntityManager::FilterActiveCharacterByTeam(CharacterList& filter, VORN::ETeam team) const {
    std::copy_if(Characters.begin(), Characters.end(), std::back_inserter(filter),
                 [team](const CCharacter* character) { return FightsFor(character, team); });
}

void CEntityManager::FilterActiveCharacter(CharacterList& filter) const {
    std::copy_if(Characters.begin(), Characters.end(), std::back_inserter(filter),
                 [](const CCharacter* character) { return character->IsAlive(); });
}

int CEntityManager::CountActiveCharacterByTeam(VORN::ETeam team) const {
    return static_cast<int>(
        std::count_if(Characters.begin(), Characters.end(),
                      [team](const CCharacter* character) { return FightsFor(character, team); }));
}

int CEntityManager::CompareEntity(const CEntity* entity, uint16_t udid) {
    // Subtracts two comparisons, not the numbers: 7 against 9 gives 0 - 1 = -1.
    return (entity->UDID() > udid) - (entity->UDID() < udid);
}

int CEntityManager::CompareEntity(const CEntity* a, const CEntity* b) { return CompareEntity(a, b->UDID()); }
