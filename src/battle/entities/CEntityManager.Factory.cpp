/*
 * Builds entities from an EntityOrder through a table with one row of functions per EEntityType.
 * CreateObject picks the row, has it make the scene object and add the controller, then makes the
 * entity, runs its three setup calls and registers it with AddEntity. The order matters: an
 * input's setup looks for the controller on the scene object, and the registry sees the entity
 * after its setup. A missing scene object or a refusal by AddEntity ends the creation with null.
 */
#include "battle/entities/CEntityManager.h"

#include "battle/control/input/CInputControllerMP.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ReplayViewerControllers.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/CSkill.h"
#include "core/CGameUtility.Scene.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "match/CMatchManager.h"
#include "presentation/models/CLODUtility.h"
#include "presentation/models/CSkinnedMeshUtility.h"

using VORN::EEntityType;

namespace {

std::string ModelPath(const EntityOrder& order) { return "Prefabs/Characters/" + order.modelID; }

engine::SceneObject* MakeInputObject(const EntityOrder&) { return engine::SceneObject::Create("UserInput"); }

void AddInputController(engine::SceneObject& object, const EntityOrder& order) {
    if (order.isMultiplayer) {
        object.Add<CInputControllerMP>();
    } else {
        object.Add<CInputController>();
    }
}

engine::SceneObject* MakeNamedObject(const EntityOrder& order) {
    return engine::SceneObject::Create(order.id);
}

engine::SceneObject* MakeModel(const EntityOrder& order) {
    // A failed load and a failed Build both end in a null model, which CreateObject logs with the
    // path.
    const engine::TemplateAsset* look = CSkinnedMeshUtility::Instance()->LoadModel(ModelPath(order));
    engine::SceneObject* model = look ? look->Build() : nullptr;
    if (!model) return nullptr;
    // Text that gives no number counts as one star.
    const int star = engine::ParseNumber<int>(order.extraData).value_or(1);
    CLODUtility::HandleActionPhaseLOD(model, star, order.isBoss, true, false, "character");
    model->SetName(order.id);
    return model;
}

void AddCharacterController(engine::SceneObject& model, const EntityOrder& order) {
    // Replay is asked first, so an order marked both replay and multiplayer gets the replay
    // controller.
    if (order.isReplay) {
        model.Add<CReplayViewerCharacterController>();
    } else if (order.isMultiplayer) {
        model.Add<CCharacterControllerMP>();
    } else {
        model.Add<CCharacterController>();
    }
}

std::unique_ptr<CEntity> MakeInput(const EntityOrder& order, engine::SceneObject* object) {
    // The last two arguments are fixed, so the order's isServer and isRemote do not reach an
    // input.
    return std::make_unique<CInput>(order.type, order.id, object, true, false);
}

std::unique_ptr<CEntity> MakeCharacter(const EntityOrder& order, engine::SceneObject* object) {
    return std::make_unique<CCharacter>(order.type, order.id, object, order.isServer, order.isRemote,
                                        order.index);
}

void AddProjectileController(engine::SceneObject& object, const EntityOrder& order) {
    // In a replay the match mode picks the controller; order.isMultiplayer has no effect on
    // projectiles.
    if (!order.isReplay) {
        object.Add<CProjectileController>();
    } else if (CMatchManager::IsMPMode()) {
        object.Add<CReplayViewerProjectileControllerMP>();
    } else {
        object.Add<CReplayViewerProjectileController>();
    }
}

void AddSkillController(engine::SceneObject& object, const EntityOrder& order) {
    if (order.isReplay) {
        object.Add<CReplayViewerSkillController>();
    } else {
        object.Add<CSkillController>();
    }
}

// Makes a new entity on each call. Projectiles and skills share it because their constructors take
// the same five arguments.
template <class Entity>
std::unique_ptr<CEntity> MakePooled(const EntityOrder& order, engine::SceneObject* object) {
    return std::make_unique<Entity>(order.type, order.id, object, order.isServer, order.isRemote);
}

// By EEntityType. Runes are never created.
std::array<EntityKind, 5> EntityKinds{{
    {MakeInputObject, AddInputController, MakeInput},
    {MakeModel, AddCharacterController, MakeCharacter},
    {},
    {MakeNamedObject, AddProjectileController, MakePooled<CProjectile>},
    {MakeNamedObject, AddSkillController, MakePooled<CSkill>},
}};

}  // namespace

// The index is not checked, so the type must be one of the five rows. The row is replaced whole: a
// function left null in `kind` does not fall back to the earlier one.
void CEntityManager::SetKind(EEntityType type, const EntityKind& kind) {
    EntityKinds[static_cast<size_t>(type)] = kind;
}

const EntityKind& CEntityManager::Kind(EEntityType type) { return EntityKinds[static_cast<size_t>(type)]; }

CEntity* CEntityManager::CreateObject(const EntityOrder& order) {
    // Runes leave without a log line, unlike a type outside the table or a row without makeEntity.
    if (order.type == EEntityType::Rune) return nullptr;
    // The size is compared first because Kind indexes the table unchecked.
    if (static_cast<size_t>(order.type) >= EntityKinds.size() || !Kind(order.type).makeEntity) {
        engine::LogError("[CEntityManager] Could not create null EntityType Object");
        return nullptr;
    }
    // A copy, so that a SetKind during the creation cannot mix the functions of two rows.
    const EntityKind kind = Kind(order.type);
    const engine::Ref<engine::SceneObject> object = kind.makeObject(order);
    if (!object) {
        engine::LogError("[CEntityManager] Could not create Prefab[" + engine::EnumName(order.type) +
                         "] at " + ModelPath(order) + ".");
        return nullptr;
    }
    CGameUtility::OrganizeHierarchy("GameManager", order.type, object.Get());
    if (kind.addController) kind.addController(*object, order);

    std::unique_ptr<CEntity> made = kind.makeEntity(order, object.Get());
    // CInput needs this order: SetupConnection finds the controller, and SetupKind then sets the
    // team, which is passed on to that controller's radar.
    made->SetupConnection();
    made->SetupKind();
    made->RegisterObjectProperties();
    CEntity* entity = AddEntity(std::move(made));
    // AddEntity took ownership and has deleted the refused entity by now, so the scene object is
    // what remains.
    if (!entity) {
        // Its controller must not go on without it.
        if (object) object->Destroy();
        return nullptr;
    }
    if (order.type != EEntityType::Character) OnCreateEntity.Raise(*entity, order);
    return entity;
}
