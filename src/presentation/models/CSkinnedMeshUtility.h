#pragma once

#include "engine/Callback.h"
#include "engine/Singleton.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
class TemplateAsset;
}  // namespace engine

// Loads the models of characters, whole or put together from parts.
class CSkinnedMeshUtility : public engine::Object, public engine::Singleton<CSkinnedMeshUtility> {
public:
    static constexpr std::string_view PATH_CHAR = "Prefabs/Characters/";
    static constexpr std::string_view PATH_SKIN = "Prefabs/Skins/";
    // Gets a hidden model, to place and to show. It does not run when the template is missing.
    using ModelCallback = engine::Callback<engine::SceneObject*>;

    // How the parts of a model are drawn.
    struct PartLook {
        bool isCastShadow = false;
        bool isReceiveShadow = false;
        std::string layer = "Default";
    };

    // The template, or none.
    engine::TemplateAsset* LoadModel(std::string_view path);
    // A hero for the menus, dressed by its stars, in a later frame.
    void LoadAcsync(std::string_view charLogicID, int star, bool isCastShadow, bool isReceiveShadow,
                    ModelCallback callback);
    // Lets the content packages forget all that was loaded here.
    void ClearCache();

    // Parts are children named by their number: 3121 belongs to hero 3 and animator 1, and fills slot 2.
    static int GetHeroID(int id) { return id / 1000; }
    static int GetAnimatorID(int id) { return id / 100 % 10; }
    static int GetComponentID(int id) { return id / 10 % 10; }

    // A menu model with these parts. None when it or one of them is missing.
    engine::SceneObject* Load(int lod, std::string_view charID, std::span<const int> IDs,
                              const PartLook& look);
    // The same in a later frame; missing parts are left out.
    void LoadAcsync(int lod, std::string_view charLogicID, std::vector<int> IDs, const PartLook& look,
                    ModelCallback callback);
    // Attaches one part. False when it is missing.
    bool Load(engine::SceneObject& obj, const std::string& path, const PartLook& look);
    void LoadAcsync(engine::SceneObject& obj, const std::string& path, const PartLook& look,
                    engine::Callback<> callback);
    // Puts a part in place of that of the same slot, or of a certain one.
    void Change(engine::SceneObject& obj, int lod, int clothesID, const PartLook& look);
    void Change(engine::SceneObject& obj, int lod, int fromID, int toID, const PartLook& look);

    // Merges the parts that are shown into one skin on the model itself; the first form attaches them before.
    // With `isUsedAtlas` their textures are one already. False when none has a texture.
    bool Combine(engine::SceneObject& obj, int lod, std::string_view characterID,
                 std::span<const int> skinIDs, bool isUsedAtlas, bool isCastShadow, bool isReceiveShadow);
    static bool Combine(engine::SceneObject& obj, bool isUsedAtlas, bool isCastShadow, bool isReceiveShadow);
    // The same where the model stands, instead of at the origin.
    static bool StartCombine(engine::SceneObject& obj, bool isUsedAtlas, bool isCastShadow,
                             bool isReceiveShadow);

    // The model itself, or its first descendant of that name.
    static engine::SceneObject* FindBoneTransform(std::string_view name, engine::SceneObject& obj);
    // "1011_1021"
    static std::string GetSkinnedMeshesString(const engine::SceneObject& obj);
    // Of the parts that are shown.
    static std::vector<int> GetSkinnedMeshIDs(const engine::SceneObject& obj);
    // The part in a slot, or -1.
    static int GetSkinnedMeshID(const engine::SceneObject& obj, int componentID);

private:
    // Builds a menu model in a later frame, hidden.
    void RequestMenuModel(std::string_view charID, ModelCallback built);
    bool LoadParts(engine::SceneObject& obj, int lod, std::string_view charID, std::span<const int> IDs,
                   const PartLook& look);
    void Attach(engine::SceneObject& obj, const engine::TemplateAsset& part, const std::string& path,
                const PartLook& look);

    std::vector<std::string> m_AssetCache;  // every path that was loaded at once
};
