/*
 * Picks which of a model's prepared looks is shown. The two Handle functions choose a detail from
 * the quality settings and a skin from the stars, then hand both to _SwitchLOD. That hides every
 * look it knows, takes the best one present and lets _ActiveSkin set its shadows and layer before
 * showing it. A model without a usable look thus ends with its looks hidden.
 */
#include "presentation/models/CLODUtility.h"

#include "battle/entities/controller/BattleLayers.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Skin.h"
#include "model/heroes/ProgressionRows.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"

using engine::SceneObject;

namespace CLODUtility {

namespace {

constexpr int CoarsestDetail = 3;
// Has to reach the highest skin in the star table, since HideAllLooks stops here and a look beyond
// it would stay visible.
constexpr int Skins = 4;

bool HasLooks(const SceneObject* model) {
    // Heroes and pets are told by the first letter of the object's name, so renaming a model can
    // switch this off.
    return model && (model->Name().starts_with('h') || model->Name().starts_with('p'));
}

int SkinOfStar(int star) {
    const auto row = CDataManager::Instance()->GetCharacterStarInfo(star);
    // Stars without a row get skin 1, the one that BestLook also falls back on.
    return row ? row->Skin : 1;
}

SceneObject* Look(const SceneObject& model, int detail) {
    return model.FindChild(engine::Format("LOD_{0}", detail));
}

SceneObject* Look(const SceneObject& model, int detail, int skin) {
    return model.FindChild(engine::Format("LOD_{0}_{1}", detail, skin));
}

SceneObject* BestLook(const SceneObject& model, int targetLOD, int targetSkin) {
    // Earlier choices win. For detail 2 and skin 3 the order is LOD_2_3, LOD_2_1, then LOD_3_3,
    // LOD_3_1, LOD_3, and so on down to LOD_1. A plain LOD_2 therefore comes after the looks of
    // detail 3.
    std::vector<SceneObject*> choices{Look(model, targetLOD, targetSkin), Look(model, targetLOD, 1)};
    for (int detail = CoarsestDetail; detail >= 1; --detail) {
        choices.insert(choices.end(),
                       {Look(model, detail, targetSkin), Look(model, detail, 1), Look(model, detail)});
    }
    std::erase(choices, nullptr);
    return choices.empty() ? nullptr : choices.front();
}

void HideAllLooks(const SceneObject& model) {
    for (int detail = 1; detail <= CoarsestDetail; ++detail) {
        if (SceneObject* look = Look(model, detail)) look->SetActive(false);
        for (int skin = 1; skin <= Skins; ++skin) {
            if (SceneObject* look = Look(model, detail, skin)) look->SetActive(false);
        }
    }
}

}  // namespace

void HandleActionPhaseLOD(SceneObject* obj, int star, bool isBoss, bool isCastShadow, bool isReceiveShadow,
                          std::string_view layer) {
    if (!HasLooks(obj)) return;
    const int detail =
        isBoss ? static_cast<int>(ZAutoQualitySetting::GetInstance()->QualityCharacterLOD) : CoarsestDetail;
    _SwitchLOD(*obj, detail, SkinOfStar(star), isCastShadow, isReceiveShadow, layer);
}

void HandleMenuLOD(SceneObject* obj, int star, bool isCastShadow, bool isReceiveShadow,
                   std::string_view layer) {
    if (!HasLooks(obj)) return;
    const int detail = static_cast<int>(ZAutoQualitySetting::GetInstance()->QualityShopLOD);
    _SwitchLOD(*obj, detail, SkinOfStar(star), isCastShadow, isReceiveShadow, layer);
}

void _SwitchLOD(SceneObject& obj, int targetLOD, int targetSkin, bool isCastShadow, bool isReceiveShadow,
                std::string_view layer) {
    // Goes first, because _ActiveSkin shows one look and hides none.
    HideAllLooks(obj);
    const SceneObject* look = BestLook(obj, targetLOD, targetSkin);
    if (!look) return engine::LogError("[" + obj.Name() + "] is wrong LOD Format");
    _ActiveSkin(look->Get<engine::Skin>(), isCastShadow, isReceiveShadow, layer);
}

void _ActiveSkin(engine::Skin* skin, bool isCastShadow, bool isReceiveShadow, std::string_view layer) {
    if (!skin) return;
    skin->castsShadow = isCastShadow;
    skin->receivesShadow = isReceiveShadow;
    skin->Owner()->SetLayer(LayerNamed(layer));
    skin->Owner()->SetActive(true);
}

int LayerNamed(std::string_view layer) { return layer == "character" ? BattleLayers::Character : 0; }

}  // namespace CLODUtility
