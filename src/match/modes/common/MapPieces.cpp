/*
 * Holds the three pieces of a map and the links between them, found in the scene by name and
 * counted from 1. The constructor leaves only the first piece showing, with all links hidden. The
 * quality functions then thin out what is drawn: one works on the whole scene, the other on a
 * single piece.
 */
#include "match/modes/common/MapPieces.h"

#include "core/CGameUtility.Scene.h"
#include "engine/Log.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/world/ColorGrading.h"
#include "engine/world/Skin.h"
#include "presentation/quality/ZAutoQualitySetting.h"

using engine::Bound;
using engine::SceneObject;
using Quality = ZAutoQualitySetting::EEnviromentQuality;

namespace {

constexpr int MostPieces = 3;

Quality ChosenQuality() { return ZAutoQualitySetting::GetInstance()->QualityEnviroment; }

// Stops the grass from waving and gives it a simpler way to be drawn. Grass without an animator,
// skin or material skips that part.
void StillGrass(SceneObject& grass, const char* shader) {
    if (auto* animator = grass.Get<engine::Animator>()) animator->SetEnabled(false);
    const auto* skin = grass.Get<engine::Skin>();
    if (skin && skin->material) skin->material->SetShader(shader);
}

}  // namespace

MapPieces::MapPieces() {
    for (int index = 1; index <= MostPieces; ++index) {
        const std::string number = engine::ToText(index);
        // Stored even when nothing was found, so that places in the list still match the numbers:
        // without piece2, piece3 remains the third entry.
        const Bound<> piece = mListPiece.emplace_back(engine::Scene::Find("piece" + number));
        const Bound<> link = mListLink.emplace_back(engine::Scene::Find("link" + number));
        if (!piece) engine::LogError("[CCampaignMode] Could not found piece " + number);
        // The last piece leads nowhere, so a missing link3 is no error.
        if (!link && index < MostPieces)
            engine::LogError("[CCampaignMode] Could not found linked piece " + number);
        if (index > 1) piece.Hide();
        link.Hide();
        OpenLink(index);
    }
}

Bound<> MapPieces::At(const Objects& objects, int index) {
    // Index 1 is the first entry; with three pieces, 0 and 4 give nothing. The signed size keeps a
    // negative index from turning into a huge one.
    return index >= 1 && index <= std::ssize(objects) ? objects[static_cast<size_t>(index - 1)] : nullptr;
}

void MapPieces::OpenLink(int index) const {
    if (auto* animator = Link(index)->Get<engine::Animator>()) animator->SetEnabled(true);
}

void MapPieces::HideAll() const {
    for (const Bound<>& link : mListLink) link.Hide();
    for (const Bound<>& piece : mListPiece) piece.Hide();
}

void MapPieces::_LoadGeneralEnviromentQuality() {
    // High keeps the scene as it was built. A quality between High and Low changes the grass only.
    if (ChosenQuality() == Quality::High) return;
    const bool isLow = ChosenQuality() == Quality::Low;
    for (SceneObject* grass : engine::Scene::FindAllTagged("waving grass"))
        StillGrass(*grass,
                   isLow ? "Unlit/Transparent (supports lightmap)" : "Vorn/Map/Transparent Depth Test");
    if (isLow)
        engine::May<engine::ColorGrading>(engine::Scene::FindTagged("MainCamera"), "")->SetEnabled(false);
}

void MapPieces::_LoadEnviromentForPiece(int index) const {
    const Bound<> piece = Piece(index);
    const Bound<> fewPlants = CGameUtility::FindObject(piece, "plants_low");
    const Bound<> manyPlants = CGameUtility::FindObject(piece, "plants_high");
    // Swapped only when both sets exist; a lone set stays as it is, so the piece does not end up
    // bare. Only Low shows the few plants.
    if (fewPlants && manyPlants) {
        fewPlants.Show(ChosenQuality() == Quality::Low);
        manyPlants.Show(ChosenQuality() != Quality::Low);
    }
    // Particles have a level of their own, so the effect can go while the many plants stay.
    if (ZAutoQualitySetting::GetInstance()->QualityEnviromentParticlesLevel ==
        ZAutoQualitySetting::EEnviromentParticles::Level3) {
        Bound<>(CGameUtility::FindObjectStartWith(piece, "Effect")).Hide();
    }
}
