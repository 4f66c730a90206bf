/*
 * Lays out the zone in which characters fight, as two corner objects on the ground that the
 * resting camera looks at. GetBehaviourBoundary picks the configured offsets for the shape of the
 * screen, and UpdateBehaviourBoundary places the corners and hands them to the living characters
 * of both sides. Characters who join later have no part in it until the next call.
 */
#include "match/FightingZone.h"

#include "battle/control/input/FieldRays.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/rules/Ground.h"
#include "core/CGameUtility.Text.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Collider.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "tables/CDataManager.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr float ShapeTolerance = 0.01f;
// A window can be drawn to any shape.
constexpr std::string_view AnyShape = "any";
constexpr float CornerScale = 20;

// Compares the ratio of the sides, not the pixels: 1366 by 768 is about 1.779 and fits "16:9",
// about 1.778. A shape that is not two numbers does not fit.
bool FitsScreen(std::string_view shape) {
    if (shape == AnyShape) return true;
    const engine::Vector2 screen = engine::Input::ScreenSize();
    const std::optional<engine::Vector2> sides = CGameUtility::ConvertStringToVector2(shape, ':');
    return sides && std::abs(screen.x / screen.y - sides->x / sides->y) < ShapeTolerance;
}

Vector3 GroundInView(const SceneObject& field) {
    const BattleCameras* cameras = CMatchManager::Cameras();
    const std::optional<engine::Ray> view = cameras ? cameras->RestingView() : std::nullopt;
    // Without cameras or a resting view, the ground at the field's own position serves instead.
    if (!view) return OnGround(field.Position());
    // The last one, as somebody may stand in the way.
    const auto hits = engine::CastRayThrough(*view, RayReach, 1u << BattleLayers::WalkableMap);
    return OnGround(hits.empty() ? field.Position() : hits.back().point);
}

void PlaceCorner(engine::Ref<SceneObject>& corner, const char* name, Vector3 place, Vector3 turn) {
    // The corners are made once and moved by later calls, so no second pair appears.
    if (!corner) corner = SceneObject::Create(name);
    corner->SetPosition(place);
    corner->SetLocalScale(Vector3::One() * CornerScale);
    corner->SetRotation(engine::Quaternion::FromEuler(turn));
}

}  // namespace

std::optional<FightingZone::Boundary> FightingZone::GetBehaviourBoundary() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    if (!config) return std::nullopt;
    // The first usable entry wins, so one for "any" shape hides those behind it. An entry with
    // unreadable text or fewer than three vectors is passed over for the next.
    for (const auto& [shape, text] : config->APBehaviourBoundary) {
        if (!FitsScreen(shape)) continue;
        // Spaces become underscores, so "-5 0 -3|5 0 3|0 45 0" splits into three vectors.
        const auto row = CGameUtility::ConvertStringToArrayVector3(engine::Replace(text, " ", "_"), '|', '_');
        if (row && row->size() >= 3) return Boundary{(*row)[0], (*row)[1], (*row)[2]};
    }
    return std::nullopt;
}

void FightingZone::UpdateBehaviourBoundary(const SceneObject* field) {
    const std::optional<Boundary> boundary = GetBehaviourBoundary();
    // Without a field or a fitting boundary, the corners and the characters' lists stay as they
    // were.
    if (!field || !boundary) return;
    const Vector3 ground = GroundInView(*field);
    // The configured corners are offsets: ground at 10, 0, 4 and an offset of -5, 0, -3 give 5, 0,
    // 1.
    PlaceCorner(LeftBot, "LeftBotPos", ground + boundary->lowerLeft, boundary->turn);
    PlaceCorner(RightTop, "RightTopPos", ground + boundary->upperRight, boundary->turn);

    const CEntityManager* entities = CEntityManager::Instance();
    for (const auto* side : {&entities->OwnerCharacters, &entities->EnemyCharacters}) {
        for (const CCharacter* character : *side) {
            const CCharacterController* controller = character->CharController();
            // The dead are passed over and keep the list they had.
            if (controller && !character->IsDead())
                controller->RadaComponent()->BoundaryList = {LeftBot, RightTop};
        }
    }
}
