/*
 * Bakes the visible parts of a model into one mesh and one skin on the model itself. Combine moves
 * the model to the origin for the time of the merge, StartCombine gathers the parts and their
 * textures, and Merge appends part after part, then computes the bind poses. The part objects are
 * destroyed at the end, so a merged model can no longer change single parts.
 */
#include "presentation/models/CSkinnedMeshUtility.h"

#include "engine/Log.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Mesh.h"
#include "engine/world/Skin.h"

using engine::Mesh;
using engine::SceneObject;
using engine::Skin;

namespace {

constexpr std::string_view MainTexture = "_MainTex";
constexpr engine::Rect WholeTexture{0, 0, 1, 1};

engine::Sprite* TextureOf(const Skin* skin) {
    return skin->material ? skin->material->Texture(MainTexture) : nullptr;
}

// Adds a part as it stands in the world, with its texture at `place` of the whole one.
void Append(const Skin& part, const engine::Rect& place, Mesh& mesh, Skin& whole) {
    // Both counts are taken before anything is added, as they shift the part's own indexes. With
    // 100 vertices already there, its corner 5 becomes 105.
    const auto firstVertex = static_cast<int>(mesh.vertices.size());
    const auto firstBone = static_cast<int>(whole.bones.size());
    whole.bones.insert(whole.bones.end(), part.bones.begin(), part.bones.end());
    if (!part.mesh) return;
    for (Mesh::Vertex vertex : part.mesh->vertices) {
        // World space equals the model's own space only while the model stands unturned at the
        // origin, which Combine sees to.
        vertex.position = part.Owner()->ToWorld(vertex.position);
        // For a place with x 0.5 and width 0.5, a u of 0.5 becomes 0.5 + 0.5 * 0.5 = 0.75.
        vertex.uv = {place.x + place.width * vertex.uv.x, place.y + place.height * vertex.uv.y};
        for (int& bone : vertex.bones) bone += firstBone;
        mesh.vertices.push_back(vertex);
    }
    for (const int corner : part.mesh->triangles) mesh.triangles.push_back(firstVertex + corner);
}

Mesh::BindPose BindPoseOf(const SceneObject* bone, const SceneObject& model) {
    // A missing bone still gets a pose, so that poses and bones keep the same indexes.
    if (!bone) return {};
    return {model.ToLocal(bone->Position()), Inverse(model.Rotation()) * bone->Rotation()};
}

void Merge(std::span<Skin* const> parts, std::shared_ptr<engine::Atlas> atlas, Skin& whole) {
    const auto mesh = std::make_shared<Mesh>();
    for (const Skin* part : parts) {
        Append(*part, atlas ? atlas->PlaceOf(TextureOf(part)) : WholeTexture, *mesh, whole);
        // The first material found serves the whole mesh. It is a copy, so setting the atlas below
        // does not touch the part's material.
        if (!whole.material && part->material) whole.material = part->material->Copy();
    }
    for (const auto& bone : whole.bones) mesh->bindPoses.push_back(BindPoseOf(bone.Get(), *whole.Owner()));
    // There is a material here, because StartCombine gives up unless some part has a texture, and
    // a texture comes from a material.
    if (atlas) whole.material->SetTexture(MainTexture, atlas.get());
    // The material got a bare pointer; the mesh shares ownership and keeps the atlas alive.
    mesh->atlas = std::move(atlas);
    whole.mesh = mesh;
}

}  // namespace

bool CSkinnedMeshUtility::Combine(SceneObject& obj, int lod, std::string_view characterID,
                                  std::span<const int> skinIDs, bool isUsedAtlas, bool isCastShadow,
                                  bool isReceiveShadow) {
    // When a part is missing nothing is merged, but the parts attached before it stay on the
    // model.
    return LoadParts(obj, lod, characterID, skinIDs, {isCastShadow, isReceiveShadow}) &&
           Combine(obj, isUsedAtlas, isCastShadow, isReceiveShadow);
}

bool CSkinnedMeshUtility::Combine(SceneObject& obj, bool isUsedAtlas, bool isCastShadow,
                                  bool isReceiveShadow) {
    const engine::Vector3 position = obj.LocalPosition();
    const engine::Quaternion rotation = obj.LocalRotation();
    const engine::Vector3 scale = obj.LocalScale();
    obj.SetPosition({});
    obj.SetRotation({});
    obj.SetLocalScale(engine::Vector3::One());
    // The result is kept so that the old placement comes back after a failure too.
    const bool isMerged = StartCombine(obj, isUsedAtlas, isCastShadow, isReceiveShadow);
    obj.SetLocalPosition(position);
    obj.SetLocalRotation(rotation);
    obj.SetLocalScale(scale);
    return isMerged;
}

bool CSkinnedMeshUtility::StartCombine(SceneObject& obj, bool isUsedAtlas, bool isCastShadow,
                                       bool isReceiveShadow) {
    std::vector<Skin*> parts = obj.GetAllBelow<Skin>();
    std::erase_if(parts, [&](const Skin* part) {
        // The model's own skin is the target, not a part. Hidden parts are neither merged nor
        // destroyed.
        return part->Owner() == &obj || !part->Owner()->IsActiveInHierarchy();
    });
    std::vector<engine::Sprite*> textures;
    std::ranges::transform(parts, std::back_inserter(textures), TextureOf);
    std::erase(textures, nullptr);
    // Checked before the new skin is added, so a failure leaves the model as it was.
    if (textures.empty()) {
        engine::LogError("[CSkinnedMeshUtility] No material was found in " + obj.Name());
        return false;
    }
    Skin& whole = *obj.Add<Skin>();
    whole.castsShadow = isCastShadow;
    whole.receivesShadow = isReceiveShadow;
    Merge(parts, isUsedAtlas ? nullptr : std::make_shared<engine::Atlas>(textures), whole);
    // From the last, so that a part below another goes before it.
    std::for_each(parts.rbegin(), parts.rend(), [](const Skin* part) { part->Owner()->Destroy(); });
    return true;
}
