/*
 * Builds characters from a menu template and numbered part templates, at once or through callbacks
 * in a later frame. Both ways meet in Attach, which hangs a part below the model and ties its skin
 * to the model's bones by a text stored beside the part. The part's number stays its object name,
 * and by it the later calls find, list and replace parts. Paths loaded at once gather in
 * m_AssetCache until ClearCache hands them back.
 */
#include "presentation/models/CSkinnedMeshUtility.h"

#include "data/CDlcUtility.h"
#include "data/ZDLCManager.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/world/Skin.h"
#include "presentation/models/CLODUtility.h"

using engine::Ref;
using engine::SceneObject;
using engine::TemplateAsset;

namespace {

std::string MenuModelPath(std::string_view charID) {
    return engine::Format("{0}{1}_shop", CSkinnedMeshUtility::PATH_CHAR, charID);
}

std::string PartPath(std::string_view folder, int lod, int id) {
    // Folder "h3", detail 2 and part 3121 give "Prefabs/Skins/h3/LOD2/3121".
    return engine::Format("{0}{1}/LOD{2}/{3}", CSkinnedMeshUtility::PATH_SKIN, folder, lod, id);
}

struct Part {
    int id;
    SceneObject* object;
};

std::vector<Part> PartsOf(const SceneObject& model) {
    std::vector<Part> parts;
    for (SceneObject* child : model.Children()) {
        // Bones and other children have names that are no numbers and are passed over.
        if (const auto id = engine::ParseNumber<int>(child->Name())) parts.push_back({*id, child});
    }
    return parts;
}

// "bones:spine1,arm_l," names two; what follows the last comma does not count.
void BindBones(engine::Skin& skin, std::string_view list, SceneObject& model) {
    // Without a colon, find gives npos, and adding 1 wraps to 0, so the whole text is the list.
    std::vector<std::string_view> names = engine::Split(list.substr(list.find(':') + 1), ',');
    // A list without a comma names no bone, and the skin keeps those it came with.
    if (names.size() < 2) return;
    names.pop_back();
    skin.bones.clear();
    for (const std::string_view name : names) {
        // A name that is not found still takes its place as an empty entry, since the mesh
        // addresses bones by index.
        skin.bones.emplace_back(CSkinnedMeshUtility::FindBoneTransform(name, model));
    }
}

}  // namespace

TemplateAsset* CSkinnedMeshUtility::LoadModel(std::string_view path) {
    // Noted before the load, so a path that turns out missing is in the list as well.
    m_AssetCache.emplace_back(path);
    return CDlcUtility::GetPrefab(path);
}

void CSkinnedMeshUtility::ClearCache() {
    ZDLCManager* packages = ZDLCManager::Existing();
    // The list is emptied even when the packages are already gone and there is nothing to tell.
    for (const std::string& path : std::exchange(m_AssetCache, {})) {
        if (packages) packages->ClearCache(path);
    }
}

void CSkinnedMeshUtility::RequestMenuModel(std::string_view charID, ModelCallback built) {
    const std::string path = MenuModelPath(charID);
    // The path is held by value, because this runs after the function has returned.
    const auto arrived = [path, built](engine::Asset* asset, const std::shared_ptr<void>&) {
        const auto* original = dynamic_cast<TemplateAsset*>(asset);
        if (!original) return engine::LogError(path + " is not found");
        // From here the model belongs to the receiver of the callback, which has to show or
        // destroy it.
        SceneObject* model = original->Build();
        model->SetActive(false);
        built(model);
    };
    CDlcUtility::GetPrefabAcsync(path, {this, arrived});
}

void CSkinnedMeshUtility::LoadAcsync(std::string_view charLogicID, int star, bool isCastShadow,
                                     bool isReceiveShadow, ModelCallback callback) {
    const auto dress = [=](SceneObject* model) {
        // Whoever asked for it has left meanwhile.
        if (!callback) return model->Destroy();
        CLODUtility::HandleMenuLOD(model, star, isCastShadow, isReceiveShadow, "Default");
        callback(model);
    };
    RequestMenuModel(charLogicID, {this, dress});
}

void CSkinnedMeshUtility::LoadAcsync(int lod, std::string_view charLogicID, std::vector<int> IDs,
                                     const PartLook& look, ModelCallback callback) {
    // The folder is copied into a string, as the view may no longer be valid when the model
    // arrives.
    const auto addParts = [this, lod, folder = std::string(charLogicID), IDs, look,
                           callback](SceneObject* model) {
        // Without parts partDone would never run, and the caller would wait for ever.
        if (IDs.empty()) return callback(model);
        // Shared by the copies of partDone. With three parts it goes 3, 2, 1, 0, and the last to
        // arrive reports the model, whatever the order.
        const auto awaited = std::make_shared<size_t>(IDs.size());
        const auto partDone = [awaited, whole = Ref<SceneObject>(model), callback] {
            // If the model was destroyed while its parts were loading, the caller hears nothing.
            if (--*awaited == 0 && whole) callback(whole.Get());
        };
        for (const int id : IDs) LoadAcsync(*model, PartPath(folder, lod, id), look, {this, partDone});
    };
    RequestMenuModel(charLogicID, {this, addParts});
}

void CSkinnedMeshUtility::LoadAcsync(SceneObject& obj, const std::string& path, const PartLook& look,
                                     engine::Callback<> callback) {
    const auto arrived = [this, model = Ref<SceneObject>(&obj), path, look, callback](
                             engine::Asset* asset, const std::shared_ptr<void>&) {
        const auto* part = dynamic_cast<TemplateAsset*>(asset);
        if (part && model) Attach(*model, *part, path, look);
        // Runs for a missing part too, or the count of the caller above would never reach 0.
        callback();
    };
    CDlcUtility::GetPrefabAcsync(path, {this, arrived});
}

SceneObject* CSkinnedMeshUtility::Load(int lod, std::string_view charID, std::span<const int> IDs,
                                       const PartLook& look) {
    const TemplateAsset* original = LoadModel(MenuModelPath(charID));
    if (!original) return nullptr;
    SceneObject* model = original->Build();
    if (LoadParts(*model, lod, charID, IDs, look)) return model;
    // Takes along the parts that were attached before the missing one.
    model->Destroy();
    return nullptr;
}

bool CSkinnedMeshUtility::LoadParts(SceneObject& obj, int lod, std::string_view charID,
                                    std::span<const int> IDs, const PartLook& look) {
    // Stops at the first missing part and leaves the earlier ones attached; cleaning up is left to
    // the caller.
    return std::ranges::all_of(IDs, [&](int id) { return Load(obj, PartPath(charID, lod, id), look); });
}

bool CSkinnedMeshUtility::Load(SceneObject& obj, const std::string& path, const PartLook& look) {
    const TemplateAsset* part = LoadModel(path);
    if (part) Attach(obj, *part, path, look);
    return part != nullptr;
}

void CSkinnedMeshUtility::Attach(SceneObject& obj, const TemplateAsset& part, const std::string& path,
                                 const PartLook& look) {
    SceneObject* copy = part.Build(&obj);
    // PartsOf reads the part's number from this name, so it must be exactly that of the template.
    copy->SetName(part.Name());
    copy->SetLayer(CLODUtility::LayerNamed(look.layer));
    auto* skin = copy->Get<engine::Skin>();
    // The shadow settings of the look apply only to a skin added here; a part that brings its own
    // keeps its own settings.
    if (!skin) {
        skin = copy->Add<engine::Skin>();
        skin->castsShadow = look.isCastShadow;
        skin->receivesShadow = look.isReceiveShadow;
    }
    m_AssetCache.push_back(path + "_bone");
    // Bones are looked up in the whole model, so it must have its skeleton before parts are
    // attached.
    BindBones(*skin, CDlcUtility::GetConfig(path + "_bone").value_or(""), obj);
    skin->rootBone = obj.FindChild("spine1");
}

void CSkinnedMeshUtility::Change(SceneObject& obj, int lod, int clothesID, const PartLook& look) {
    // 3121 fills slot 3121 / 10 % 10 = 2, so a worn 3021 is replaced. If that slot is empty, the
    // new part is not put on.
    const int worn = GetSkinnedMeshID(obj, GetComponentID(clothesID));
    if (worn != -1) Change(obj, lod, worn, clothesID, look);
}

void CSkinnedMeshUtility::Change(SceneObject& obj, int lod, int fromID, int toID, const PartLook& look) {
    // Found before the new part is attached, because with equal numbers both would bear the same
    // name. The old one goes only after the load has succeeded, so a missing part leaves the model
    // dressed.
    SceneObject* worn = obj.FindChild(engine::ToText(fromID));
    if (worn && Load(obj, PartPath(engine::ToText(GetHeroID(toID)), lod, toID), look)) worn->Destroy();
}

SceneObject* CSkinnedMeshUtility::FindBoneTransform(std::string_view name, SceneObject& obj) {
    return obj.Name() == name ? &obj : obj.FindDescendant(name);
}

std::string CSkinnedMeshUtility::GetSkinnedMeshesString(const SceneObject& obj) {
    std::vector<std::string> names;
    // Hidden parts are listed too, unlike in GetSkinnedMeshIDs.
    for (const Part& part : PartsOf(obj)) names.push_back(part.object->Name());
    return engine::Join(names, "_");
}

std::vector<int> CSkinnedMeshUtility::GetSkinnedMeshIDs(const SceneObject& obj) {
    std::vector<int> ids;
    for (const Part& part : PartsOf(obj)) {
        if (part.object->IsActive()) ids.push_back(part.id);
    }
    return ids;
}

int CSkinnedMeshUtility::GetSkinnedMeshID(const SceneObject& obj, int componentID) {
    for (const Part& part : PartsOf(obj)) {
        // The first match in the order of the children counts, even if it is hidden.
        if (GetComponentID(part.id) == componentID) return part.id;
    }
    return -1;
}
