/*
 * Shows pings at named children of a group and hides them when their timers run out. Update has to
 * be called for the timers to move.
 */
#include "match/hud/WarningSpots.h"

#include "core/CGameUtility.Battle.h"
#include "engine/scene/SceneObject.h"
#include "presentation/BuildPrefab.h"

void WarningSpots::SetWarningV2(std::string_view spot, float seconds) {
    // A spot gets its mark on first use, and the map keeps it for later warnings.
    Mark& mark = mBySpot[std::string(spot)];
    Show(mark, spot, mark.timer.IsDone() ? seconds : mark.timer.GetExistTime());
}

void WarningSpots::Show(Mark& mark, std::string_view spot, float seconds) {
    mWarningGroup.Show(CGameUtility::isUpdateActionPhase);
    engine::SceneObject* place = mWarningGroup->FindChild(spot);
    // For an unknown spot the mark is hidden and its timer left alone.
    if (!place) return mark.effect.Hide();
    if (!mark.effect) mark.effect = BuildPrefab("Prefabs/Ux/FXPing", place);
    if (mark.effect && mark.effect->Parent() != place) mark.effect->SetParent(place);
    mark.effect.Show();
    mark.timer.SetCountDown(seconds);
}

void WarningSpots::Update(float seconds) {
    mSingle.Update(seconds);
    for (auto& [spot, mark] : mBySpot) mark.Update(seconds);
}

void WarningSpots::Mark::Update(float seconds) {
    timer.Update(seconds);
    if (timer.IsJustDone()) effect.Hide();
}
