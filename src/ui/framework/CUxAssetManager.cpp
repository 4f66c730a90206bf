/*
 * Turns the names of interface pictures and materials into assets. Most loaders only choose a path
 * prefix and pass it with the name to Load, which asks CDlcUtility and keeps a handle in
 * HandedOut, so that callers can work with plain pointers. LoadAtlas_General goes another way: it
 * searches the sheet of the content packages first and then resolves a single file. The loaders
 * for stars and map nodes translate a state into a name and use these two ways. ReleaseTexture
 * drops the kept handles, after which a pointer from Load is good only while something else holds
 * its asset.
 */
#include "ui/framework/CUxAssetManager.h"

#include "battle/entities/BattleTypes.h"
#include "core/CGameUtility.Scene.h"
#include "data/CDlcUtility.h"
#include "data/ZDLCManager.h"
#include "engine/Singleton.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "model/nodes/NodeTypes.h"
#include "presentation/models/CSkinnedMeshUtility.h"

namespace CUxAssetManager {

namespace {

using engine::Material;
using engine::Sprite;
using VORN::EElemental;
using VORN::ENodeState;
using VORN::ENodeType;

constexpr std::string_view LOAD_AVATAR_PATH = "Textures/Ux/Avatar/";
// Load joins prefix and name as they are, so a prefix may end inside a file name. Hero "1001"
// becomes "Textures/Ux/Avatar/ava_1001", the same picture that LoadAvatar finds for "ava_1001".
// Items share this prefix, so a hero and an item with equal IDs would share a picture.
constexpr std::string_view LOAD_ICONHERO_PATH = "Textures/Ux/Avatar/ava_";
constexpr std::string_view LOAD_ICONITEM_PATH = "Textures/Ux/Avatar/ava_";
constexpr std::string_view LOAD_SKILLID_PATH = "Textures/Ux/Avatar/ava_skill_";
constexpr std::string_view LOAD_ICONSTATUS_PATH = "Textures/Ux/IconStatus/";
constexpr std::string_view LOAD_BORDERICON_PATH = "Textures/Ux/SpriteUI/Icon/ItemBorder/ItemBorder_";
constexpr std::string_view LOAD_QUALITY_PATH = "Atlas/UnitQuality/";
constexpr std::string_view LOAD_ATLAS_GENERAL = "Atlas/Atlas_General/";
constexpr std::string_view LOAD_BACKGROUNDLOADING_PATH = "Atlas/BackgroundLoading/";
constexpr std::string_view LOAD_GRADE_PATH = "Atlas/Atlas_Grade/";
constexpr std::string_view LOAD_WORLD_MAP = "Atlas/Atlas_WorldMap/";
constexpr std::string_view LOAD_NODE_PATH = "Materials/Maps/";
constexpr std::string_view LOAD_NODE_PATH2 = "Materials/Ux/";
constexpr std::string_view GeneralSheet = "Atlas/Atlas_General/Atlas_General";

// Serves both Get2DGray and the completed extra nodes of the campaign.
constexpr std::string_view Gray = "2D_Gray";
constexpr std::string_view EmptyStar = "Icon_star02_b";

// Also decides which elements have a frame: LoadElementFrame asks for one only if the element has
// a row here. A new row therefore needs both pictures.
constexpr std::pair<EElemental, std::string_view> ElementMarks[] = {
    {EElemental::Fire, "Iconmini_ingame_fire"},           {EElemental::Ice, "Iconmini_ingame_ice"},
    {EElemental::Lightning, "Iconmini_ingame_lightning"}, {EElemental::Poison, "Iconmini_ingame_poison"},
    {EElemental::Arcane, "Iconmini_ingame_arcane"},
};

// A type without a row gets the empty name, and so no picture.
constexpr std::pair<ENodeType, std::string_view> CrusadeNodes[] = {
    {ENodeType::Crusade_Normal, "Node_Normal"},       {ENodeType::Crusade_Ancient, "Node_Ancient"},
    {ENodeType::Crusade_Rune, "Node_Rune"},           {ENodeType::Crusade_Hard, "Node_Hard"},
    {ENodeType::Crusade_Tower, "Node_Tower"},         {ENodeType::Crusade_Boss, "Node_Boss"},
    {ENodeType::Crusade_Treasure, "Node_Treasure_1"},
};

// "" for a key that the table lacks.
template <class Key, size_t Count>
std::string_view NameOf(const std::pair<Key, std::string_view> (&table)[Count], Key key) {
    // Compares the first half of each pair with the key. A linear search will do for tables of
    // this size.
    const auto* found = std::ranges::find(table, key, &std::pair<Key, std::string_view>::first);
    return found == std::end(table) ? "" : found->second;
}

// An asset stays loaded for as long as a handle refers to it.
struct HandedOut : engine::Singleton<HandedOut> {
    // Keyed by the asset itself, so loading the same picture twice keeps one handle and not two.
    std::unordered_map<const engine::Asset*, engine::Ref<engine::Asset>> CacheSprite;
    // Apart from the map, because ReleaseTexture clears the map and leaves this one alone.
    engine::Ref<Material> m2DGray;
};

// Finds an asset by prefix and name and keeps it loaded. A failure is not remembered, so the next
// call with that name asks again.
template <class T = Sprite>
T* Load(std::string_view folder, std::string_view name) {
    // Without this an empty name would ask for the bare prefix. NameOf relies on it: an element
    // without a mark ends here as no picture.
    if (name.empty()) return nullptr;
    T* asset = CDlcUtility::GetPrefab<T>(std::string(folder).append(name));
    if (asset) HandedOut::Instance()->CacheSprite[asset] = asset;
    return asset;
}

}  // namespace

Sprite* LoadAvatar(std::string_view name) { return Load(LOAD_AVATAR_PATH, name); }
Sprite* LoadHeroIcon(std::string_view heroID) { return Load(LOAD_ICONHERO_PATH, heroID); }
Sprite* LoadItemIcon(std::string_view itemID) { return Load(LOAD_ICONITEM_PATH, itemID); }
Sprite* LoadItemUI(std::string_view name) { return LoadItemIcon(name); }
Sprite* LoadSkillIcon(std::string_view skillID) { return Load(LOAD_SKILLID_PATH, skillID); }
Sprite* LoadIconStatus(std::string_view name) { return Load(LOAD_ICONSTATUS_PATH, name); }
Sprite* LoadAvatarElement(EElemental element) { return LoadAvatar(NameOf(ElementMarks, element)); }
Sprite* LoadElementFrame(EElemental element) {
    // The mark itself is not used; it only tells whether the element has pictures at all.
    const bool hasOne = !NameOf(ElementMarks, element).empty();
    return hasOne ? LoadQuality("ElementFrame_" + engine::EnumName(element)) : nullptr;
}
Sprite* LoadQuality(std::string_view name) { return Load(LOAD_QUALITY_PATH, name); }
Sprite* LoadGrade(std::string_view name) { return Load(LOAD_GRADE_PATH, name); }
Sprite* LoadBorderIcon(std::string_view borderID) { return Load(LOAD_BORDERICON_PATH, borderID); }
Sprite* LoadBGLoading(std::string_view name) { return Load(LOAD_BACKGROUNDLOADING_PATH, name); }
Sprite* LoadWorldMap(std::string_view name) { return Load(LOAD_WORLD_MAP, name); }
Sprite* LoadAtlas_General2(std::string_view spriteName) { return Load(LOAD_ATLAS_GENERAL, spriteName); }

// Only content packages bring a sheet; the game's own general pictures are single ones.
Sprite* LoadAtlas_General(std::string_view spriteName) {
    // Reached with an empty name by LoadNodeStatus for a type that CrusadeNodes lacks.
    if (spriteName.empty()) return nullptr;
    const std::vector<engine::Asset*> sheet = CDlcUtility::GetSpriteFromDLC(GeneralSheet);
    // The sheet goes first, so a picture from a content package takes the place of the game's own
    // of the same name. The cast relies on the sheet holding sprites.
    if (engine::Asset* found = CGameUtility::GetSpriteInMultipleSprite(sheet, spriteName)) {
        return static_cast<Sprite*>(found);
    }
    return engine::ResolveAsset<Sprite>(std::string(LOAD_ATLAS_GENERAL).append(spriteName));
}

Sprite* LoadStarStatus(bool isEnable) { return LoadAtlas_General(isEnable ? "Star_normal" : EmptyStar); }

Sprite* LoadWorldMapStarStatus(bool isEnable) { return LoadStarStatus(isEnable); }

// Index 2 gives "Star_elite_2"; the index is not checked, and one without a picture gives none.
Sprite* LoadWorldMapEliteStarStatus(int eliteIndex) {
    return LoadAtlas_General("Star_elite_" + engine::ToText(eliteIndex));
}

// A star not yet won looks the same as in the normal mode, so the index counts only when isEnable
// is set.
Sprite* LoadEliteStarStatus(bool isEnable, int eliteIndex) {
    return isEnable ? LoadWorldMapEliteStarStatus(eliteIndex) : LoadAtlas_General(EmptyStar);
}

// Unknown comes before the type, so that a hidden node does not give away its kind. The two
// campaign types turn grey for opposite reasons: a main node while it is unavailable, an extra
// node once it is completed. Crusade nodes look the same in every other state.
Sprite* LoadNodeStatus(ENodeType type, ENodeState state) {
    if (state == ENodeState::Unknown) return LoadAtlas_General("Node_Unknown");
    if (type == ENodeType::Campaign_Main) {
        return LoadAtlas_General2(state == ENodeState::Unavailable ? "WorldMap_Node2_gray"
                                                                   : "WorldMap_Node2");
    }
    if (type == ENodeType::Campaign_Extra) {
        return LoadAtlas_General2(state == ENodeState::Completed ? "WorldMap_Node1_gray" : "WorldMap_Node1");
    }
    return LoadAtlas_General(NameOf(CrusadeNodes, type));
}

// Follows LoadNodeStatus, with two differences: a main node keeps one material in every known
// state, and crusade nodes have none.
Material* LoadMaterialNodeStatus(ENodeType type, ENodeState state) {
    if (state == ENodeState::Unknown) return LoadMaterialNodeV2Status("cp1_unknown");
    if (type == ENodeType::Campaign_Main) return LoadMaterialNodeV2Status("WorldMap_Node2_M");
    if (type != ENodeType::Campaign_Extra) return nullptr;
    return LoadMaterialNodeV2Status(state == ENodeState::Completed ? Gray : "WorldMap_Node1_M");
}

Material* LoadMaterialNodeStatus(std::string_view nodeStatus) {
    return Load<Material>(LOAD_NODE_PATH, nodeStatus);
}

Material* LoadMaterialNodeV2Status(std::string_view nodeStatus) {
    return Load<Material>(LOAD_NODE_PATH2, nodeStatus);
}

// Loaded at the first call and kept from then on, also across ReleaseTexture. If loading fails the
// handle stays empty, and the next call tries again.
Material* Get2DGray() {
    engine::Ref<Material>& gray = HandedOut::Instance()->m2DGray;
    if (!gray) gray = LoadMaterialNodeV2Status(Gray);
    return gray.Get();
}

// The curtain holds its picture itself.
void ReleaseTexture() {
    HandedOut::Instance()->CacheSprite.clear();
    ClearCaches();
    // Existing is asked, and not Instance, so that clearing does not create a manager that has
    // nothing to clear.
    if (ZDLCManager* packages = ZDLCManager::Existing()) packages->ClearCacheSpriteAndTexture();
    if (CSkinnedMeshUtility* models = CSkinnedMeshUtility::Existing()) models->ClearCache();
}

}  // namespace CUxAssetManager
