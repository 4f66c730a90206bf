/*
 * Keeps the objects of one template in two lists, free and occupied, each mirrored by a scene root
 * of its own. Use moves an object from free to occupied, or lets Create build one when nothing
 * fits, and Return moves it back. What differs between the kinds of pool, such as folder, naming
 * and component, comes from one row of the Kinds table. Entries whose object was destroyed
 * elsewhere read as null and are swept out before a list is used or copied.
 */
#include "presentation/pools/CPooler.h"

#include "data/CDlcUtility.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "match/CMatchManager.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/pools/CPoolerObjectAudio3D.h"
#include "presentation/pools/CPoolerObjectLineRenderer.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx.h"

using engine::SceneObject;
using PoolerType = CPoolerManager::PoolerType;

namespace {

template <class Component>
CPoolerObject* Equip(SceneObject& object) {
    return object.GetOrAdd<Component>();
}

std::string SameName(const std::string& id) { return id; }

// An id that is no number gives an empty name, which makes Template skip the lookup.
std::string ParticleName(const std::string& id) {
    const std::optional<int> number = engine::ParseNumber<int>(id);
    return number ? ZParticleUtility::GetPrefabNameByID(*number) : "";
}

struct PoolKind {
    const char* root;
    bool belongsToBattle;  // during one its root hangs below the battle's manager
    const char* folder;
    std::string (*templateName)(const std::string& id);
    CPoolerObject* (*equip)(SceneObject& object);
};

// By PoolerType.
constexpr PoolKind Kinds[] = {
    {"PoolerParticle", true, "Prefabs/Particles/", ParticleName, Equip<CPoolerObjectParticle>},
    {"PoolerUx", true, "Prefabs/Ux/", SameName, Equip<CPoolerObjectUx>},
    {"PoolerAudio3D", false, "Prefabs/", SameName, Equip<CPoolerObjectAudio3D>},
    {"PoolerLineRenderer", false, "Prefabs/LineRenderers/", SameName, Equip<CPoolerObjectLineRenderer>},
};

// The enum value is the index, so the rows must keep the order of PoolerType, and a new type needs
// a row at the same place.
const PoolKind& KindOf(PoolerType type) { return Kinds[static_cast<size_t>(type)]; }

// The root is found by name, so all pools of a kind share it. Without a battle it is created with
// no parent.
SceneObject& RootOf(const PoolKind& kind) {
    if (SceneObject* root = engine::Scene::Find(kind.root)) return *root;
    const CMatchManager* battle = kind.belongsToBattle ? CMatchManager::Existing() : nullptr;
    return *SceneObject::Create(kind.root, battle ? battle->Owner() : nullptr);
}

CPooler::Objects Living(CPooler::Objects objects) {
    std::erase(objects, nullptr);
    return objects;
}

}  // namespace

CPooler::CPooler(std::string id, PoolerType type) : m_IDPooler(std::move(id)), mType(type) {
    SceneObject& kindRoot = RootOf(KindOf(type));
    m_RootPoolerFree = MakeRoot(kindRoot, "Free", m_PoolerFree);
    m_RootPoolerOccupied = MakeRoot(kindRoot, "Occupied", m_PoolerOccupied);
}

// A pool "Row" gets the roots "RowFree" and "RowOccupied". For Ux a root of that name may already
// exist; its children then fill the list, so they are lent again rather than built anew.
SceneObject* CPooler::MakeRoot(SceneObject& kindRoot, const char* suffix, Objects& objects) const {
    const std::string name = m_IDPooler + suffix;
    SceneObject* left = mType == PoolerType::Ux ? kindRoot.FindChild(name) : nullptr;
    if (!left) return SceneObject::Create(name, &kindRoot);
    objects.assign(left->Children().begin(), left->Children().end());
    return left;
}

// Only a template that was found is remembered. After a failure each call looks again.
const engine::TemplateAsset* CPooler::Template() {
    if (mTemplateObject) return mTemplateObject.Get();
    const PoolKind& kind = KindOf(mType);
    const std::string name = kind.templateName(m_IDPooler);
    if (!name.empty()) mTemplateObject = CDlcUtility::GetPrefab(kind.folder + name);
    return mTemplateObject.Get();
}

SceneObject* CPooler::Create() {
    const engine::TemplateAsset* original = Template();
    if (!original) return nullptr;
    SceneObject* object = original->Build();
    object->SetActive(false);
    object->SetName(m_IDPooler);
    CPoolerObject* pooled = KindOf(mType).equip(*object);
    // CPoolerManager::Return finds the way back to this pool by this id.
    pooled->IDPooler = m_IDPooler;
    pooled->PoolerType = mType;
    HandOut(*object);
    return object;
}

// Returned objects are appended, so searching from the front finds the one that came back first. A
// free object that is visible in the scene is passed over.
SceneObject* CPooler::Use() {
    std::erase(m_PoolerFree, nullptr);
    const auto hidden =
        std::ranges::find_if(m_PoolerFree, [](const auto& object) { return !object->IsActiveInHierarchy(); });
    if (hidden == m_PoolerFree.end()) return Create();
    SceneObject* object = hidden->Get();
    m_PoolerFree.erase(hidden);
    HandOut(*object);
    return object;
}

void CPooler::HandOut(SceneObject& object) {
    object.SetParent(m_RootPoolerOccupied.Get());
    std::erase(m_PoolerOccupied, nullptr);
    m_PoolerOccupied.emplace_back(&object);
}

void CPooler::Return(SceneObject& objectOfPool) {
    objectOfPool.SetActive(false);
    objectOfPool.SetParent(m_RootPoolerFree.Get());
    // A second return of the same object ends here, so it is never listed twice or released twice.
    if (std::ranges::any_of(m_PoolerFree, [&](const auto& free) { return free == &objectOfPool; })) return;
    std::erase(m_PoolerOccupied, &objectOfPool);
    if (auto* pooled = objectOfPool.Get<CPoolerObject>()) pooled->Release();
    // The handles are ended before the free list takes its own, since that new entry would
    // otherwise be emptied too.
    objectOfPool.ForgetHandles();
    m_PoolerFree.emplace_back(&objectOfPool);
}

CPooler::Objects CPooler::PoolerFree() const { return Living(m_PoolerFree); }
CPooler::Objects CPooler::PoolerOccupied() const { return Living(m_PoolerOccupied); }
