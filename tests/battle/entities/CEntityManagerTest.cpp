/*
 * Exercises the registry of entities and what a CEntity does in a fixed step: carrying out orders,
 * following its scene object and telling data listeners. The fixture swaps the factories for
 * projectiles and characters, so that projectiles become Arrow objects and characters need no
 * model or controller. Numbers, registry, pool and clock are static state, which Clean resets
 * before and after each test. Entities come from CreateObject and are then stepped directly,
 * through CEntityManager or through CVORN.
 */
#include "app/Registration.h"
#include "battle/entities/CAction.h"
#include "battle/entities/CEntityData.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/EntityClasses.h"
#include "battle/entities/EntityProperty.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/CVORN.h"
#include "netstate/ZMessageBuffer.h"
#include "support/TestLog.h"

#include <boost/json.hpp>

namespace {

using VORN::EEntityDataFields;
using VORN::EEntityType;

// A projectile that writes down what happens to it.
class Arrow final : public CEntity {
public:
    using CEntity::CEntity;

    std::string log;
    // Matches the element given below, so that asking for the general Damage leads to this value.
    ZNetworkLayer::ZObjectProperties<float> ice{"Damage_Ice", 12};
    // Asks for one further order from within OnNewAction; std::exchange clears it, or each step
    // would bring a new one.
    bool repeats = false;
    // Removed while orders are being handled, which is in the middle of the manager's step. The
    // arrow does not own it.
    CEntity* victim = nullptr;

    void SetupConnection() override { log += "connected "; }
    void SetupKind() override { log += "set up "; }
    void RegisterObjectProperties() override {
        // The base class goes first so that its properties keep the leading places; a test below
        // expects Team at index 3.
        CEntity::RegisterObjectProperties();
        RegisterObjectState(ice, true);
        // The entity has no data block unless one is set here, and the test of data listeners
        // needs it.
        mEntityData = std::make_shared<CEntityData>();
        log += "registered ";
    }
    VORN::EElemental GetElement() const override { return VORN::EElemental::Ice; }
    void OnNewAction(const std::vector<CAction*>& actions) override {
        log += std::to_string(actions.size()) + " orders ";
        if (victim) CEntityManager::Instance()->RemoveEntity(victim);
        if (std::exchange(repeats, false)) AddAction(CAction::Create(VORN::EAction::SKILL_UNSPAWN));
    }
};

class EntityTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterGame();
        Clean();
        // Kept for TearDown. The changed kind starts as a copy, so everything except makeEntity
        // works as it does in the game.
        arrowKind = CEntityManager::Kind(EEntityType::Projectile);
        EntityKind kind = arrowKind;
        kind.makeEntity = [](const EntityOrder& order,
                             engine::SceneObject* object) -> std::unique_ptr<CEntity> {
            return std::make_unique<Arrow>(order.type, order.id, object, true, false);
        };
        CEntityManager::SetKind(EEntityType::Projectile, kind);
        EntityKind character = characterKind = CEntityManager::Kind(EEntityType::Character);
        // A bare scene object named after the order's id replaces the usual one, and without a
        // controller the character stands alone.
        character.makeObject = [](const EntityOrder& order) { return engine::SceneObject::Create(order.id); };
        character.addController = nullptr;
        CEntityManager::SetKind(EEntityType::Character, character);
    }
    void TearDown() override {
        // The table of kinds is shared beyond this fixture, so later tests would get arrows and
        // bare characters if these were not put back.
        CEntityManager::SetKind(EEntityType::Projectile, arrowKind);
        CEntityManager::SetKind(EEntityType::Character, characterKind);
        Clean();
    }
    // The manager goes before the pool from which its entities' orders were taken. CEntity::Reset
    // restarts the numbering, so the first entity of each test has UDID 1, which many expectations
    // rely on.
    static void Clean() {
        CEntityManager::DestroyInstance();
        CVORN::DestroyInstance();
        CAction::Reset();
        CEntity::Reset();
        engine::Frame::Reset();
    }

    // Goes through the manager like any other creation, so the result may be null and belongs to
    // the manager, not to the test.
    static CEntity* Create(EEntityType type, std::string id) {
        return CEntityManager::Instance()->CreateObject({.type = type, .id = std::move(id)});
    }
    // The cast is valid because the kind for characters makes a CCharacter; nothing checks it at
    // run time.
    static CCharacter* CreateCharacter(std::string id) {
        return static_cast<CCharacter*>(Create(EEntityType::Character, std::move(id)));
    }

    EntityKind arrowKind, characterKind;
};

TEST_F(EntityTest, TheRegistryCreatesAndFindsEntities) {
    ExpectError("Could not create");
    ExpectError("No place for UDID 255");
    CEntityManager& manager = *CEntityManager::Instance();
    struct : engine::Object {
    } recorder;
    std::string recorded;
    // The recorder only identifies the listener; the text is collected through the captured
    // reference.
    manager.OnCreateEntity.Add(&recorder,
                               [&](CEntity& entity, const EntityOrder&) { recorded += entity.Name() + " "; });
    CEntity* input = Create(EEntityType::UserInput, "input");
    // A failed creation uses up no number: the arrow after it gets 2 and the hero 3.
    EXPECT_EQ(Create(EEntityType::Rune, "rune"), nullptr);
    auto* arrow = static_cast<Arrow*>(Create(EEntityType::Projectile, "arrow"));
    const CCharacter* hero = CreateCharacter("h001");
    EXPECT_EQ(arrow->log, "connected set up registered ");
    // The hero has been created by now but is not in the text, so characters are not announced
    // through this event.
    EXPECT_EQ(recorded, "input arrow ");
    EXPECT_EQ(arrow->SceneObject()->Parent()->Name(), "Entity.Projectile");
    EXPECT_EQ(Create(EEntityType{9}, "no such kind"), nullptr);

    EXPECT_EQ(manager.FindEntityByUDID(0), nullptr);
    EXPECT_EQ(manager.FindEntityByUDID(1), input);
    EXPECT_EQ(manager.FindEntityByUDID(2), arrow);
    EXPECT_EQ(manager.FindEntityByName("h001"), hero);
    // Indices count characters alone: the hero has index 0 although the input and the arrow came
    // earlier.
    EXPECT_EQ(manager.FindEntityByIndex(0), hero);
    EXPECT_EQ(manager.FindInputEntityByTeam(VORN::ETeam::TeamA), input);
    EXPECT_EQ(manager.FindInputEntityByTeam(VORN::ETeam::TeamB), nullptr);

    // There are 254 numbers. Who gets none leaves nothing behind in the scene.
    for (int i = 4; i < 255; ++i) ASSERT_TRUE(Create(EEntityType::Projectile, "arrow"));
    EXPECT_EQ(Create(EEntityType::Projectile, "one too many"), nullptr);
    EXPECT_EQ(engine::Scene::Find("one too many"), nullptr);

    // Both calls are needed for a fresh start, one for the registered entities and one for their
    // numbers.
    CEntityManager::DestroyInstance();
    CEntity::Reset();
    EXPECT_EQ(Create(EEntityType::UserInput, "input")->UDID(), 1);
}

TEST_F(EntityTest, CharactersStandInLists) {
    CEntityManager& manager = *CEntityManager::Instance();
    CCharacter* creep = CreateCharacter("c001");
    CCharacter* hero = CreateCharacter("h001");
    manager.AddOwnerCharacter(creep);
    manager.AddEnemyCharacter(hero);
    // The same kind of call sorts by character: c001 lands among the pets and h001 among the
    // heroes.
    EXPECT_EQ(manager.OwnerPets, CEntityManager::CharacterList{creep});
    EXPECT_TRUE(manager.OwnerHeroes.empty());
    EXPECT_EQ(manager.EnemyHeroes, CEntityManager::CharacterList{hero});

    // Setting place 3 extends the list to the places 0 to 3.
    manager.SetEnemy(3, hero);
    EXPECT_EQ(manager.ListEnemyByPiece.size(), 4u);
    EXPECT_EQ(*manager.GetEnemies(3, true), CEntityManager::CharacterList{hero});
    // With true a missing place gives null, with false an empty list. A negative place gives null
    // as well.
    EXPECT_EQ(manager.GetEnemies(5, true), nullptr);
    EXPECT_TRUE(manager.GetEnemies(5, false)->empty());
    EXPECT_EQ(manager.GetAllies(-1), nullptr);

    hero->SetTeam(VORN::ETeam::TeamB);
    creep->SceneObject()->SetActive(false);
    // The list already holds the creep, to show that matches are appended and earlier entries are
    // kept.
    CEntityManager::CharacterList found{creep};
    manager.FilterActiveCharacterByTeam(found, VORN::ETeam::TeamB);
    EXPECT_EQ(found, (CEntityManager::CharacterList{creep, hero}));
    EXPECT_EQ(manager.CountActiveCharacterByTeam(VORN::ETeam::Neutral), 0);
}

TEST_F(EntityTest, WhoeverIsRemovedIsNoLongerFoundOrStepped) {
    CEntityManager& manager = *CEntityManager::Instance();
    CCharacter* hero = CreateCharacter("h001");
    auto* arrow = static_cast<Arrow*>(Create(EEntityType::Projectile, "arrow"));
    auto* last = static_cast<Arrow*>(Create(EEntityType::Projectile, "last"));
    manager.AddOwnerCharacter(hero);
    manager.SetEnemy(0, hero);
    // The arrow removes the hero while the manager walks through its entities. The last arrow must
    // still get its order in the same step, so the removal may not upset the walk.
    arrow->victim = hero;
    arrow->AddAction(CAction::Create(VORN::EAction::SKILL_UNSPAWN));
    last->AddAction(CAction::Create(VORN::EAction::SKILL_UNSPAWN));
    manager.FixedUpdate(0.025f);
    EXPECT_TRUE(last->log.ends_with("1 orders "));
    EXPECT_EQ(manager.FindEntityByUDID(1), nullptr);
    EXPECT_EQ(manager.FindEntityByUDID(2), arrow);
    EXPECT_TRUE(manager.Characters.empty() && manager.OwnerCharacters.empty() && manager.OwnerHeroes.empty());
    // A stepped entity would copy this position from its scene object. The hero keeps the old one,
    // which shows that it is no longer stepped, though the object itself is still alive.
    hero->SceneObject()->SetPosition({1, 0, 0});
    manager.FixedUpdate(0.025f);
    // Others may still refer to it.
    EXPECT_EQ(manager.GetEnemies(0, true)->front()->GetPosition(), engine::Vector3());

    // With true the entity is taken out of the lookup; this can be done without removing it.
    manager.UpdateLookupTable(arrow, true);
    EXPECT_EQ(manager.FindEntityByUDID(2), nullptr);
}

TEST_F(EntityTest, ScenesTellWhoAppearsWhere) {
    // The class is looked up by name and dereferenced unchecked, so registration has to come
    // first.
    RegisterEntityClasses();
    engine::SceneObject* place = engine::SceneObject::Create("Place");
    auto* property = place->Add<EntityProperty>();
    const engine::ComponentClass& table = *engine::FindComponentClass("EntityProperty");
    // Enumerators are written by name in the JSON text, lists as arrays; SetField tells whether
    // the value was accepted.
    EXPECT_TRUE(table.SetField(*property, "CharacterType", *engine::ParseJson("\"Enemies\""), *place));
    EXPECT_TRUE(table.SetField(*property, "Buffs", *engine::ParseJson("[\"shield\"]"), *place));
    EXPECT_EQ(property->CharacterType, CharacterType::Enemies);
}

TEST_F(EntityTest, OrdersAreCarriedOutOnce) {
    auto* arrow = static_cast<Arrow*>(Create(EEntityType::Projectile, "arrow"));
    // Drops the words from the creation, so that the log holds orders alone.
    arrow->log.clear();
    for (int i = 0; i < 3; ++i) arrow->AddAction(CAction::Create(VORN::EAction::SKILL_UNSPAWN));
    arrow->repeats = true;
    // The first step hands over three orders together and adds one more, the second delivers that
    // one, and the last two find nothing to do.
    for (int step = 0; step < 4; ++step) CVORN::Instance()->FixedUpdate(0.025f);
    // What is ordered meanwhile waits for the next step.
    EXPECT_EQ(arrow->log, "3 orders 1 orders ");
    EXPECT_TRUE(arrow->GetActionList().Commands.empty());
}

TEST_F(EntityTest, PropertiesFollowTheSceneObject) {
    CEntity* arrow = Create(EEntityType::Projectile, "arrow");
    engine::SceneObject* object = arrow->SceneObject();
    // A shift this small does not count as a move.
    object->SetPosition({1e-6f, 0, 0});
    arrow->FixedUpdate(0.025f);
    EXPECT_EQ(arrow->GetPosition(), engine::Vector3());
    object->SetPosition({1, 2, 3});
    // Fractions are cut off, not rounded: 359.7 gives 359, where rounding would give 360.
    object->SetRotation(engine::Quaternion::FromEuler({0, 359.7f, 0}));
    arrow->FixedUpdate(0.025f);
    EXPECT_EQ(arrow->GetPosition(), (engine::Vector3{1, 2, 3}));
    EXPECT_EQ(arrow->GetViewAngle(), 359);
    // Slightly below zero is nearly a full turn, about 359.999999, and must become 0 and not 359.
    object->SetRotation(engine::Quaternion::FromEuler({0, -1e-6f, 0}));
    arrow->FixedUpdate(0.025f);
    EXPECT_EQ(arrow->GetViewAngle(), 0);
    // Going through a quaternion and back costs some precision. Plain cutting could turn a yaw of
    // 90 into 89, so every whole degree is tried.
    for (int yaw = 0; yaw < 360; ++yaw) {
        object->SetRotation(engine::Quaternion::FromEuler({0, static_cast<float>(yaw), 0}));
        arrow->FixedUpdate(0.025f);
        EXPECT_EQ(arrow->GetViewAngle(), yaw);
    }

    // In this mode the entity no longer follows its object: the object stays where it was, and the
    // next step does not overwrite the position set here.
    arrow->IsReplayMode = true;
    arrow->SetPosition({4, 5, 6});
    EXPECT_EQ(object->Position(), (engine::Vector3{1, 2, 3}));
    arrow->FixedUpdate(0.025f);
    EXPECT_EQ(arrow->GetPosition(), (engine::Vector3{4, 5, 6}));
}

TEST_F(EntityTest, StatsAreReachedByFieldAndByName) {
    CEntity* arrow = Create(EEntityType::Projectile, "arrow");
    EXPECT_EQ(arrow->GetObjectState().FindProperty("Team"), arrow->GetObjectState().Properties()[3]);
    EXPECT_EQ(arrow->GetPropertyValue(EEntityDataFields::Damage), Value(12.f));
    EXPECT_FALSE(arrow->GetPropertyValue(EEntityDataFields::HP));
    // Writing to the general Damage does not reach the ice value: with the modifier it is 12 + 3 =
    // 15, not 5 + 3 = 8.
    arrow->SetPropertyValue(EEntityDataFields::Damage, 5);
    const CEntity::Modifier modifier = arrow->GetPropertyModifier("Damage_Ice", false);
    modifier->SetValue(3);
    EXPECT_EQ(arrow->GetPropertyValue(EEntityDataFields::Damage_Ice), Value(15.f));
    EXPECT_EQ(arrow->GetPropertyBaseValue(EEntityDataFields::Damage_Ice), Value(12.f));
    // The modifier is identified by the handle received above, and removing it brings back the
    // base value.
    arrow->RemovePropertyModifier("Damage_Ice", modifier);
    EXPECT_EQ(arrow->GetPropertyValue(EEntityDataFields::Damage_Ice), Value(12.f));
    // Null for a property that takes no modifier, such as a position, and for a name that does not
    // exist.
    EXPECT_EQ(arrow->GetPropertyModifier("m_Position", false), nullptr);
    EXPECT_EQ(arrow->GetPropertyModifier("Armour", false), nullptr);
}

TEST_F(EntityTest, OnlyCharactersHaveAStatus) {
    CEntity* arrow = Create(EEntityType::Projectile, "arrow");
    // For other entities the call is harmless and reports a count of 0.
    EXPECT_EQ(arrow->AddStun(), 0);
    EXPECT_FALSE(arrow->IsStun());
    // The table is indexed by the number of the status, so its rows must keep the order of
    // EStatus. These samples would notice a row that was added or moved in only one of the two.
    for (const auto& [status, property] :
         {std::pair(VORN::EStatus::Stun, "StunCount"),
          std::pair(VORN::EStatus::IgnoreDamageLight, "IgnoreDamageLightCount"),
          std::pair(VORN::EStatus::Hypnotize, "HypnotizeValue")}) {
        EXPECT_STREQ(VORN::StatusCounters[static_cast<size_t>(status)].property, property);
    }
}

TEST_F(EntityTest, StatBlocksTellTheLastValueOnceAStep) {
    CEntity* arrow = Create(EEntityType::Projectile, "arrow");
    struct : engine::Object {
    } listener;
    std::string heard;
    arrow->GetEntityData()->RegisterOnDataChange(
        EEntityDataFields::HP, {&listener, [&](const Value& value) { heard += value.Text() + " "; }});
    // Changes are held back until the next step: 1 is overwritten by 2 before anyone hears of it,
    // and the second step has nothing left to tell.
    arrow->GetEntityData()->OnPropertyChange(EEntityDataFields::HP, 1);
    arrow->GetEntityData()->OnPropertyChange(EEntityDataFields::HP, 2);
    EXPECT_EQ(heard, "");
    arrow->FixedUpdate(0.025f);
    arrow->FixedUpdate(0.025f);
    EXPECT_EQ(heard, "2 ");
}

}  // namespace
