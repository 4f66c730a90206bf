#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Event.h"
#include "engine/Singleton.h"

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CCharacter;
class CEntity;
class CInput;
namespace engine {
class SceneObject;
}

// What is asked for when an entity is created. Only characters look at everything.
struct EntityOrder {
    VORN::EEntityType type;
    std::string id;
    std::string extraData;  // a character's stars
    std::string modelID;
    uint16_t index = 0;
    bool isControl = false;
    bool isServer = true;
    bool isRemote = false;
    bool isBoss = false;
    bool isMultiplayer = false;  // controllers of a real-time battle
    bool isReplay = false;       // controllers of the replay viewer
};

// How the entities of one kind are made.
struct EntityKind {
    // The scene object, with nothing on it yet; none when it cannot be had.
    engine::SceneObject* (*makeObject)(const EntityOrder& order) = nullptr;
    // Adds the controller, which has to be there before the entity.
    void (*addController)(engine::SceneObject& object, const EntityOrder& order) = nullptr;
    std::unique_ptr<CEntity> (*makeEntity)(const EntityOrder& order, engine::SceneObject* object) = nullptr;
};

// The entities of the battle: creates them, owns them, steps them in the order of their creation, and knows
// who stands where. Its lists belong to everybody: the modes fill and clear them.
class CEntityManager : public engine::Singleton<CEntityManager> {
public:
    using CharacterList = std::vector<CCharacter*>;
    static constexpr int LOOKUPTABLE_SIZE = 255;

    CEntityManager();
    ~CEntityManager();
    // Takes leave of all entities and forgets the registry.
    static void DestroyInstance();

    // None, and a line in the log, when it cannot be created or has no place in the table.
    CEntity* CreateObject(const EntityOrder& order);
    // Raised for each input, projectile and skill; the modes announce their characters themselves.
    engine::Event<CEntity&, const EntityOrder&> OnCreateEntity;
    // None, and a line in the log, when its number is taken or has no place in the table.
    CEntity* AddEntity(std::unique_ptr<CEntity> entity);
    // Takes it out of the table and of the lists of the player's side, assistants apart. It lives on until
    // the battle is over, because the other lists and whoever fights it still refer to it.
    void RemoveEntity(CEntity* entity);
    void UpdateLookupTable(CEntity* entity, bool isRemove);
    // Outlives the battles.
    static void SetKind(VORN::EEntityType type, const EntityKind& kind);
    static const EntityKind& Kind(VORN::EEntityType type);

    void FixedUpdate(float dt);
    // Tells every entity that it ends, and empties all lists.
    void Reset();

    // In the order of their creation.
    const std::vector<std::unique_ptr<CEntity>>& Entities() const { return mEntities; }
    CharacterList Characters;
    CharacterList OwnerCharacters, OwnerAssistants, OwnerHeroes, OwnerFusions, OwnerPets;
    CharacterList EnemyCharacters, EnemyAssistants, EnemyHeroes, EnemyFusions, EnemyPets;
    CCharacter* Ancient = nullptr;
    CCharacter* Tower = nullptr;

    // Into the list of its side, and that of the heroes or, for everybody else, the pets.
    void AddOwnerCharacter(CCharacter* entity);
    void AddEnemyCharacter(CCharacter* entity);
    // By the piece of the battle. Where nobody was set the answer is none or, unless `isAcceptNull`, an empty
    // list.
    std::deque<CharacterList> ListEnemyByPiece;
    void SetAlly(int pieceIndex, CCharacter* entity);
    void SetEnemy(int pieceIndex, CCharacter* entity);
    CharacterList* GetAllies(int pieceIndex);
    CharacterList* GetEnemies(int pieceIndex, bool isAcceptNull);

    // None for 0, and for numbers that nobody has.
    CEntity* FindEntityByUDID(uint16_t udid) const {
        return udid < LOOKUPTABLE_SIZE ? mLookupTable[udid] : nullptr;
    }
    CCharacter* FindEntityByIndex(uint16_t index) const;
    CInput* FindInputEntityByTeam(VORN::ETeam team) const;
    CEntity* FindEntityByName(std::string_view name) const;
    void FindEntitiesByType(VORN::EEntityType type, std::vector<CEntity*>& output) const;
    // These append to the list.
    void FilterCharacterByTeam(CharacterList& filter, VORN::ETeam team) const;
    void FilterActiveCharacterByTeam(CharacterList& filter, VORN::ETeam team) const;
    void FilterActiveCharacter(CharacterList& filter) const;
    int CountActiveCharacterByTeam(VORN::ETeam team) const;
    // -1, 0 or 1, by number.
    static int CompareEntity(const CEntity* entity, uint16_t udid);
    static int CompareEntity(const CEntity* a, const CEntity* b);

private:
    std::vector<std::unique_ptr<CEntity>> mEntities;
    std::vector<std::unique_ptr<CEntity>> mRemoved;
    // Of the step under way: who is next, and behind whom it ends.
    size_t mNext = 0;
    size_t mEnd = 0;
    std::array<CEntity*, LOOKUPTABLE_SIZE> mLookupTable{};
    std::deque<CharacterList> mAllyByPiece;
    CharacterList mNobody;
};
